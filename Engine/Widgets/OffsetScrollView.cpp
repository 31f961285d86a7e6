/*
 * Scrolls a container both ways and zooms it through its scale, while a delegate is told. Pinches,
 * direct calls and the timed zoom all end in `zoomAround`, which applies the limits and holds one
 * point of the view still. A drag that begins stops a timed zoom, and a timed zoom stops scrolling
 * before it starts.
 */
#include "Engine/Widgets/OffsetScrollView.h"

#include <algorithm>

OffsetScrollView::OffsetScrollView(Size view, Ref<Node> container)
    : ScrollBase(container ? std::move(container) : make<Node>())
{
    setAnchorPoint({});
    setDirection(ScrollDirection::Both);
    setFingers(2);
    setHearingWidgets(false);
    setPropagateTouches(false);
    setContentSize(view);
}

void OffsetScrollView::onScrollBegan()
{
    if (m_delegate) m_delegate->onScrollBegin(*this);
}

void OffsetScrollView::onScrolled()
{
    if (m_delegate) m_delegate->scrollViewDidScroll(*this);
}

void OffsetScrollView::onScrollEnded()
{
    if (m_delegate) m_delegate->onScrollEnd(*this);
}

// Zoom

void OffsetScrollView::setZoomLimits(float least, float most)
{
    m_minZoom = least;
    // Clamping needs limits in order, so a `most` below `least` is raised to it.
    m_maxZoom = std::max(least, most);
}

void OffsetScrollView::zoomAround(Vec2 centre, float zoom)
{
    const float before = getZoom();
    zoom = std::clamp(zoom, m_minZoom, m_maxZoom);
    // A zoom of 0 could not be divided by below.
    if (zoom == before || before == 0) return;
    const Ref<OffsetScrollView> alive(this);
    // The point of the content under `centre`, free of scale. With the centre at 100, the offset
    // at -50 and a zoom of 1 it is 150; at zoom 2 the offset becomes 100 - 300 = -200, which shows
    // 150 at 100 again, unless clamping shifts it.
    const Vec2 fixed = (centre - getOffset()) * (1 / before);
    getContainer().setScale(zoom);
    if (m_delegate) m_delegate->scrollViewDidZoom(*this);
    moveContainer(clamped(centre - fixed * zoom));
}

void OffsetScrollView::setZoom(float zoom)
{
    stopZooming();
    zoomAround({getContentSize().w / 2, getContentSize().h / 2}, zoom);
}

void OffsetScrollView::setZoom(float zoom, float seconds)
{
    if (seconds <= 0) return setZoom(zoom);
    stopScrolling();
    m_zooming = true;
    schedule("zoom", [this, from = getZoom(), zoom, seconds, elapsed = 0.f](float step) mutable {
        // Capped, so that the comparison below becomes exactly true and the last step ends at the
        // target.
        elapsed = std::min(seconds, elapsed + step);
        if (elapsed == seconds) stopZooming();
        const Vec2 centre{getContentSize().w / 2, getContentSize().h / 2};
        zoomAround(centre, from + (zoom - from) * elapsed / seconds);
    });
}

void OffsetScrollView::stopZooming()
{
    if (std::exchange(m_zooming, false)) unschedule("zoom");
}

void OffsetScrollView::onPinched(float factor, Vec2 centre)
{
    zoomAround(centre, getZoom() * factor);
}

void OffsetScrollView::onDragBegan()
{
    stopZooming();
    ScrollBase::onDragBegan();
}

void OffsetScrollView::onDragEnded(Vec2 speed)
{
    const Ref<OffsetScrollView> alive(this);
    if (hasMoved() && m_delegate) m_delegate->onDeaccelerateScrolling(*this);
    // During a timed zoom the speed is dropped, so that no rolling works against it.
    ScrollBase::onDragEnded(m_zooming ? Vec2() : speed);
}

void OffsetScrollView::onExit()
{
    ScrollBase::onExit();
    stopZooming();
}

// Cloning

Ref<Node> OffsetScrollView::createCloneInstance() const
{
    return cloneInstance(*this);
}

void OffsetScrollView::copyProperties(const Node& model)
{
    const auto& from = static_cast<const OffsetScrollView&>(model);
    setZoomLimits(from.m_minZoom, from.m_maxZoom);
    ScrollBase::copyProperties(model);
}
