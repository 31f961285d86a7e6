/*
 * Keeps a panel's widgets in a list of their own beside the children, and places them one after
 * the other in that order. A change of type, gap, size or widgets places nothing at once: it asks
 * the director for a layout before the next drawing, and `layOut` does the work. A free panel
 * leaves its widgets where they are. The background is no child; it is drawn as a part and follows
 * the panel's size.
 */
#include "Engine/Widgets/Layout.h"

#include "Engine/App/Director.h"
#include "Engine/Widgets/PictureWidget.h"

#include <algorithm>
#include <unordered_map>

void Layout::setBackground(const std::string& picture)
{
    m_background = picture.empty() ? Ref<NineSlice>() : make<NineSlice>();
    if (m_background) {
        m_background->setPicture(picture);
        stretchAsFrame(*m_background, picture);
        m_background->setAnchorPoint({});
        m_background->setContentSize(getContentSize());
    }
    changed();
}

Node* Layout::getInnerRenderer()
{
    return m_background ? m_background.get() : Widget::getInnerRenderer();
}

void Layout::draw(Renderer& renderer, const Mat4& nodeToWorld)
{
    if (m_background) m_background->drawAsPart(renderer, nodeToWorld, getDisplayedColor());
}

void Layout::setClipping(bool clipping)
{
    m_clipping = clipping;
    changed();
}

// Rows

void Layout::setLayoutType(LayoutType type)
{
    m_type = type;
    onRowChanged();
}

void Layout::setGap(float gap)
{
    m_gap = gap;
    onRowChanged();
}

void Layout::onRowChanged()
{
    if (isRow()) Director::singleton().layOutBeforeDrawing(*this);
}

void Layout::addChild(Ref<Node> child, int z)
{
    // Listed first, while `child` still holds the node: the next line moves it away. Code that
    // runs as it enters also finds it in the list.
    if (auto* widget = dynamic_cast<Widget*>(child.get())) m_widgets.push_back(widget);
    Widget::addChild(std::move(child), z);
    onRowChanged();
}

// Adds the widget at the end, then moves it within the list; its z order stays as it was. An index
// that is too large puts it last: beside 3 others, 9 becomes 3.
void Layout::insertChild(Ref<Widget> child, size_t index)
{
    if (!child) return;
    Widget* widget = child.get();
    addChild(std::move(child), widget->getLocalZOrder());
    const auto at = std::find(m_widgets.begin(), m_widgets.end(), widget); // entering may have moved it
    if (at == m_widgets.end()) return;
    m_widgets.erase(at);
    m_widgets.insert(m_widgets.begin() + std::ptrdiff_t(std::min(index, m_widgets.size())), widget);
}

void Layout::onChildRemoved(Node& child)
{
    // Compared by address, so a child that is no widget matches nothing.
    std::erase(m_widgets, &child);
    onRowChanged();
}

void Layout::onChildResized(Widget&)
{
    onRowChanged();
}

void Layout::onSizeChanged()
{
    if (m_background) m_background->setContentSize(getContentSize());
    onRowChanged();
}

float Layout::getRowLength() const
{
    // Three widgets of 50 with a gap of 10 make 170. An empty list is handled apart, since size()
    // - 1 would wrap round to a huge number.
    float length = m_widgets.empty() ? 0 : m_gap * float(m_widgets.size() - 1);
    for (const Widget* widget : m_widgets)
        length += m_type == LayoutType::Vertical ? widget->getContentSize().h : widget->getContentSize().w;
    return length;
}

void Layout::setRow(bool centreAcross)
{
    const Size whole = getContentSize();
    float begun = 0; // from the top, or from where reading begins
    m_starts.clear();
    // Walks a copy, so that a change to the list while a widget is being moved cannot break the
    // loop.
    for (Widget* widget : std::vector(m_widgets)) {
        const Size size = widget->getContentSize();
        const Vec2 anchor = widget->isIgnoringAnchorForPosition() ? Vec2{} : widget->getAnchorPoint();
        Vec2 at = widget->getPosition();
        m_starts.push_back(begun);
        if (m_type == LayoutType::Vertical) {
            // y runs upwards, so the row is counted down from the top. In a panel 300 high, a
            // widget of 40 that follows one of 50 with a gap of 10 begins at 60; with an anchor of
            // 0.5 it stands at 300 - 60 - 20 = 220.
            at.y = whole.h - begun - size.h * (1 - anchor.y);
            if (centreAcross) at.x = (whole.w - size.w) / 2 + size.w * anchor.x;
            begun += size.h + m_gap;
        } else {
            at.x = begun + size.w * anchor.x;
            if (centreAcross) at.y = (whole.h - size.h) / 2 + size.h * anchor.y;
            begun += size.w + m_gap;
        }
        widget->setPosition(at);
    }
}

void Layout::layOut()
{
    if (isRow()) setRow();
}

void Layout::layOutChildren()
{
    // Goes first, so that the row is set with the sizes this leaves.
    Widget::layOutChildren();
    layOut();
}

// Cloning

Ref<Node> Layout::createCloneInstance() const
{
    return cloneInstance(*this);
}

void Layout::copyProperties(const Node& model)
{
    Widget::copyProperties(model);
    const auto& from = static_cast<const Layout&>(model);
    m_background = from.m_background ? static_cast<NineSlice*>(from.m_background->clone().get()) : nullptr;
    m_clipping = from.m_clipping;
    m_gap = from.m_gap;
    setLayoutType(from.m_type);
}

void Layout::copyChildren(const Node& model)
{
    std::unordered_map<const Widget*, Widget*> copies;
    for (const auto& child : model.getChildren()) {
        const auto copy = child->clone();
        addChild(copy);
        // A child that is no widget is filed under null with a null copy, and so stays out of the
        // list below.
        copies[dynamic_cast<const Widget*>(child.get())] = dynamic_cast<Widget*>(copy.get());
    }
    m_widgets.clear(); // in the order of the model's, which may differ from that of drawing
    for (const Widget* widget : static_cast<const Layout&>(model).m_widgets)
        if (Widget* copy = copies[widget]) m_widgets.push_back(copy);
}
