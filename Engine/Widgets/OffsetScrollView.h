#pragma once
#include "Engine/Widgets/ScrollBase.h"

class OffsetScrollView;

// Hears what an offset scroll view does. All optional.
class ScrollViewDelegate {
public:
    virtual void scrollViewDidScroll(OffsetScrollView& /*view*/) {}
    virtual void scrollViewDidZoom(OffsetScrollView& /*view*/) {}
    virtual void onDeaccelerateScrolling(OffsetScrollView& /*view*/) {} // fingers that moved it are gone
    virtual void onScrollBegin(OffsetScrollView& /*view*/) {}
    virtual void onScrollEnd(OffsetScrollView& /*view*/) {}

protected:
    ~ScrollViewDelegate() = default;
};

// For maps and tables: scrolls both ways and zooms. It follows fingers on itself; those on widgets inside reach it
// through touch wrappers.
class OffsetScrollView : public ScrollBase {
public:
    explicit OffsetScrollView(Size view = {}, Ref<Node> container = {}); // null: one of its own
    void setDelegate(ScrollViewDelegate* delegate) { m_delegate = delegate; }

    // The zoom is the container's scale. What is in the middle of the view stays there.
    void setZoom(float zoom);
    void setZoom(float zoom, float seconds);
    float getZoom() const { return getContainer().getScaleX(); }
    void setZoomLimits(float least, float most);
    float getMinZoom() const { return m_minZoom; }
    void onExit() override;

protected:
    void onScrollBegan() override;
    void onScrolled() override;
    void onScrollEnded() override;
    void onPinched(float factor, Vec2 centre) override;
    void onDragBegan() override;
    void onDragEnded(Vec2 speed) override;
    Ref<Node> createCloneInstance() const override;
    void copyProperties(const Node& model) override;

private:
    void zoomAround(Vec2 centre, float zoom);
    void stopZooming();
    ScrollViewDelegate* m_delegate = nullptr;
    float m_minZoom = 1, m_maxZoom = 1;
    bool m_zooming = false;
};
