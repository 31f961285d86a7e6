/*
 * Shows items as the row of the scroll view's inner panel. A change of the panel or of the view's
 * size only marks the list as dirty and asks for a layout before the next drawing. `layOut` then
 * makes the panel long enough, arranges the items and clears the mark, so that several changes can
 * share one pass.
 */
#include "Engine/Widgets/ListView.h"

#include "Engine/App/Director.h"
#include "Engine/Widgets/ScrollInner.h"

#include <algorithm>

ListView::ListView()
{
    static_cast<Inner&>(getInner()).m_isList = true;
    setDirection(ScrollDirection::Vertical);
}

void ListView::setDirection(ScrollDirection direction)
{
    ScrollView::setDirection(direction);
    const bool isHorizontal = direction == ScrollDirection::Horizontal;
    getInner().setLayoutType(isHorizontal ? LayoutType::Horizontal : LayoutType::Vertical);
}

// Items

Widget* ListView::getItem(size_t index) const
{
    return index < getItems().size() ? getItems()[index] : nullptr;
}

std::optional<size_t> ListView::getIndex(const Node* item) const
{
    const auto at = std::find(getItems().begin(), getItems().end(), item);
    if (at == getItems().end()) return {};
    return size_t(at - getItems().begin());
}

void ListView::removeItem(size_t index)
{
    if (Widget* item = getItem(index)) item->removeFromParent();
}

void ListView::setItemModel(Ref<Widget> model)
{
    m_model = std::move(model);
    // The member already holds the model here, so it outlives its removal from the list.
    if (m_model && getIndex(m_model.get())) m_model->removeFromParent();
}

Widget* ListView::addDefaultItem()
{
    return insertDefaultItem(getItems().size());
}

Widget* ListView::insertDefaultItem(size_t index)
{
    // `copy` keeps the clone alive until the list has taken it; the caller gets a plain pointer.
    const auto copy = m_model ? m_model->clone() : Ref<Node>();
    auto* item = dynamic_cast<Widget*>(copy.get());
    if (item) insertItem(item, index);
    return item;
}

// Layout

void ListView::onInnerChanged()
{
    m_isDirty = true;
    Director::singleton().layOutBeforeDrawing(*this);
}

void ListView::onSizeChanged()
{
    ScrollView::onSizeChanged();
    onInnerChanged();
}

void ListView::forceLayout()
{
    m_isDirty = true;
    layOut();
}

void ListView::layOut()
{
    if (m_isDirty) {
        auto& inner = static_cast<Inner&>(getInner());
        const Size view = getContentSize();
        const float length = inner.getLength();
        // The panel is never shorter than the view: in a view 500 high, items of 200 give 500 and
        // items of 800 give 800.
        if (inner.getLayoutType() == LayoutType::Vertical)
            inner.setContentSize({view.w, std::max(view.h, length)});
        else
            inner.setContentSize({std::max(view.w, length), view.h});
        inner.arrange();
        // Cleared last, so that a mark set by the resizing or arranging above does not cause
        // another pass.
        m_isDirty = false;
    }
    ScrollView::layOut();
    // Those who load what is missing at the top begin with this.
    if (getScrollFunction() && !std::exchange(m_hasToldEmpty, true) && getItems().empty())
        tell(ScrollEvent::Top);
}

void ListView::layOutChildren()
{
    ScrollView::layOutChildren();
    forceLayout();
}

// Cloning

Ref<Node> ListView::createCloneInstance() const
{
    return cloneInstance(*this);
}

void ListView::copyProperties(const Node& model)
{
    ScrollView::copyProperties(model);
    // The model is shared, not cloned; new items are copies of it anyway.
    m_model = static_cast<const ListView&>(model).m_model;
}
