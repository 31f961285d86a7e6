/*
 * Scrolls a panel larger than its frame, by touch or by code, and reports to a callback which ends
 * it reaches. The inner panel hands changes of its place, size and row back to the view through
 * `m_view`, and the view corrects the place in `layOut` before the next drawing. Movement arrives
 * in `onScrolled`, which compares the ends now reached with those in `m_told` and reports only the
 * new ones. While the view clips, drawing goes through `getSeen`, which picks the children near
 * the frame.
 */
#include "Engine/Widgets/ScrollView.h"

#include "Engine/App/Director.h"
#include "Engine/Widgets/ScrollInner.h"

#include <cmath>

ScrollView::ScrollView() : ScrollView(make<Inner>()) {}

ScrollView::ScrollView(Ref<Inner> inner) : ScrollBase(inner)
{
    // The link is null while the base class is being built, so changes to the panel in that time
    // do not call into an unfinished view.
    inner->m_view = this;
}

ScrollView::~ScrollView()
{
    static_cast<Inner&>(getInner()).m_view = nullptr; // someone may still hold it
}

Layout& ScrollView::getInner() const
{
    return static_cast<Layout&>(getContainer());
}

void ScrollView::layOut()
{
    // A pull beyond the ends and a running glide are left alone; clamping here would fight them.
    if (isDragging() || isGliding()) return;
    const Vec2 within = clamped(getOffset());
    if (within != getOffset()) getInner().setPosition(within);
    // An end where the content already rests counts as told, so the next small move does not
    // report it as news.
    m_told = getReached();
}

// Scrolling by code

void ScrollView::scrollTo(ScrollEdge edge, float seconds, Easing easing)
{
    switch (edge) {
    case ScrollEdge::Top: return scrollToPercentY(0, seconds, easing);
    case ScrollEdge::Bottom: return scrollToPercentY(100, seconds, easing);
    case ScrollEdge::Left: return scrollToPercentX(0, seconds, easing);
    case ScrollEdge::Right: return scrollToPercentX(100, seconds, easing);
    }
}

static float at(float percent, float first, float last)
{
    // `first` may be the larger number. With an offset from -200 to 0, 25 percent gives -50 for x,
    // which starts at 0 on the left, and -150 for y, which starts at -200 at the top.
    return first + (last - first) * std::clamp(percent, 0.f, 100.f) / 100;
}

void ScrollView::scrollToPercentX(float percent, float seconds, Easing easing)
{
    const float x = at(percent, getMaxOffset().x, getMinOffset().x);
    // The other axis is clamped, so a panel pulled out sideways also comes back within its ends.
    setOffset({x, clamped(getOffset()).y}, seconds, easing);
}

void ScrollView::scrollToPercentY(float percent, float seconds, Easing easing)
{
    const float y = at(percent, getMinOffset().y, getMaxOffset().y);
    setOffset({clamped(getOffset()).x, y}, seconds, easing);
}

// Events

void ScrollView::setScrollFunction(ScrollFunction function)
{
    m_onScroll = std::move(function);
    Director::singleton().layOutBeforeDrawing(*this); // an empty list has something to tell it
}

void ScrollView::tell(ScrollEvent event)
{
    // The callback may drop the last reference to the view or set another function. This reference
    // and the copy of the function last until the call returns.
    const Ref<ScrollView> alive(this);
    if (const auto function = m_onScroll) function(*this, event);
}

unsigned ScrollView::getReached() const
{
    // Half a unit of tolerance: with a least y of -200, an offset of -199.6 still counts as the
    // top.
    static constexpr float kNear = 0.5f;
    const Vec2 at = getOffset(), least = getMinOffset(), most = getMaxOffset();
    unsigned reached = 0;
    // Each end takes the bit of its event number: top 1, bottom 2, left 4, right 8. If the least
    // and the greatest offset are equal, both ends of that axis are set.
    const auto add = [&](ScrollEvent event, bool is) { reached |= unsigned(is) << int(event); };
    if (getDirection() != ScrollDirection::Horizontal) {
        add(ScrollEvent::Top, at.y <= least.y + kNear);
        add(ScrollEvent::Bottom, at.y >= most.y - kNear);
    }
    if (getDirection() != ScrollDirection::Vertical) {
        add(ScrollEvent::Left, at.x >= most.x - kNear);
        add(ScrollEvent::Right, at.x <= least.x + kNear);
    }
    return reached;
}

void ScrollView::onDragBegan()
{
    ScrollBase::onDragBegan();
    // Forgetting what was told lets this touch report an end even if the content rested there
    // before.
    m_told = 0;
}

void ScrollView::onScrolled()
{
    // If only the top (1) was told and top and bottom (3) are reached now, the news is 2, the
    // bottom. An end that was left drops out of `m_told` and can be reported again.
    const unsigned reached = getReached(), news = reached & ~m_told;
    m_told = reached;
    tell(ScrollEvent::Scrolling);
    for (const auto event : {ScrollEvent::Top, ScrollEvent::Bottom, ScrollEvent::Left, ScrollEvent::Right})
        if (news & 1u << int(event)) tell(event);
}

void ScrollView::onSnapBack(Vec2 beyond)
{
    // The top lies at the least y and the left at the greatest x, hence the opposite signs. A pull
    // at a corner reports both axes, the vertical one first.
    if (beyond.y != 0) tell(beyond.y < 0 ? ScrollEvent::BounceTop : ScrollEvent::BounceBottom);
    if (beyond.x != 0) tell(beyond.x > 0 ? ScrollEvent::BounceLeft : ScrollEvent::BounceRight);
}

// Cloning

Ref<Node> ScrollView::createCloneInstance() const
{
    return cloneInstance(*this);
}

void ScrollView::copyProperties(const Node& model)
{
    const auto& from = static_cast<const ScrollView&>(model);
    ScrollBase::copyProperties(model);
    m_onScroll = from.m_onScroll;
}

void ScrollView::copyChildren(const Node& model)
{
    // The model's panel is copied into the one this view already has, which keeps its own
    // `m_view`.
    static_cast<Inner&>(getInner()).copy(static_cast<const ScrollView&>(model).getInner());
}

// The inner panel

void ScrollView::Inner::setPosition(Vec2 position)
{
    Layout::setPosition(position);
    if (m_view) Director::singleton().layOutBeforeDrawing(*m_view); // it may lie out of bounds
}

void ScrollView::Inner::setContentSize(Size size)
{
    const Size before = getContentSize();
    if (size == before) return;
    Layout::setContentSize(size);
    // Places count from the bottom, so a growing panel must move down to keep its top still: from
    // height 500 to 700 it shifts by -200. The left edge needs no shift when the width changes.
    if (m_view) m_view->shiftContainer({0, before.h - size.h});
}

void ScrollView::Inner::onRowChanged()
{
    if (m_view) m_view->onInnerChanged();
    // In a list the view does the laying out, so the panel's own reaction is skipped.
    if (!m_isList) Layout::onRowChanged();
}

void ScrollView::Inner::copy(const Layout& model)
{
    copyProperties(model);
    copyChildren(model);
}

// Visits only what can be seen, so that a long list costs no more than a short one. What was left out meanwhile is
// told that its parent has moved.
void ScrollView::Inner::visit(Renderer& renderer, const Mat4& parent, bool parentMoved)
{
    // `getSeen` reads the view, so a panel without one must take the ordinary way.
    if (!m_view || !m_view->isClipping() || !isVisible()) return Layout::visit(renderer, parent, parentMoved);
    const Mat4 toWorld = parent * getNodeToParent();
    if (getCameraMask() & renderer.getCameraMask()) draw(renderer, toWorld);
    for (Node* child : getSeen())
        child->visit(renderer, toWorld, true);
}

std::vector<Node*> ScrollView::Inner::getSeen() const
{
    const Size view = m_view->getContentSize();
    const Vec2 at = getPosition();
    const auto& children = getChildren();
    const auto& widgets = getWidgets();
    const auto& starts = getRowStarts();
    std::vector<Node*> seen;
    // The quick way needs one start for each widget and no other children. Otherwise the starts
    // don't fit the children and each child is tested by its place.
    if (isRow() && starts.size() == widgets.size() && children.size() == widgets.size()) {
        // One more at both ends: items may have marks that stick out.
        const bool isVertical = getLayoutType() == LayoutType::Vertical;
        float begin = -at.x;
        // The distance scrolled past the top: height 1000, view 300 and y -600 give 100, so rows
        // starting from 100 up to 400 are in view.
        if (isVertical) begin = getContentSize().h + at.y - view.h;
        const float end = begin + (isVertical ? view.h : view.w);
        const auto first = std::upper_bound(starts.begin(), starts.end(), begin) - starts.begin();
        const auto last = std::lower_bound(starts.begin(), starts.end(), end) - starts.begin();
        // With rows of 100 and the range 100 to 400, `first` is 2 and `last` is 4, so rows 0 to 4
        // are taken: 1 to 3 and a neighbour on each side.
        for (size_t i = size_t(std::max<std::ptrdiff_t>(0, first - 2));
             i < std::min(widgets.size(), size_t(last) + 1); ++i)
            seen.push_back(widgets[i]);
        // Rows were gathered by place, but drawing goes by z order; equal ones keep their row
        // order.
        std::stable_sort(seen.begin(), seen.end(), [](const Node* a, const Node* b) {
            return a->getLocalZOrder() < b->getLocalZOrder();
        });
        return seen;
    }
    // Anywhere: generous, because children may hold things beyond their size; those without a size may hold any.
    for (const auto& child : children) {
        const Size size = child->getContentSize();
        const float width = size.w * std::abs(child->getScaleX()),
                    height = size.h * std::abs(child->getScaleY());
        // Width plus height exceeds the diagonal, so it covers the child at any rotation with its
        // anchor inside it. In a view 300 wide, a child of 40 by 20 is near while its x lies
        // between -360 and 660.
        const float reach = width + height;
        const Vec2 place = child->getPosition() + at;
        const bool isNear = place.x + reach > -view.w && place.x - reach < 2 * view.w &&
            place.y + reach > -view.h && place.y - reach < 2 * view.h;
        if (isNear || size == Size{}) seen.push_back(child.get());
    }
    return seen;
}
