#pragma once
#include "Engine/Widgets/ImageView.h"
#include "Engine/Widgets/OffsetScrollView.h"

class IUniqueDialog;
class Layout;

// The picture of the whole land in a screen, which one drags and zooms. What lies on it stands where its tile is; a tap
// closes the screen and moves the map there. One rises from what the map looks at, and sinks to the place one taps.
class LandView : ScrollViewDelegate {
public:
    explicit LandView(IUniqueDialog& screen) : m_screen(screen) {}
    ~LandView();
    template <class Scales> // a group of the client's settings
    void build(Layout* holder, const Scales& scales)
    {
        build(holder);
        setZooms(scales.smallscale, scales.largescale, scales.minscale, scales.maxscale);
    }
    OffsetScrollView* view() const { return m_view.get(); }                   // null: it is not built
    Node* node() const { return m_view ? &m_view->getContainer() : nullptr; } // the land itself
    void put(Node* mark, Vec2 tile, int zOrder = 1);                          // taken from where it was
    Ref<ImageView> addPicture(
        Node& layer, const std::string& picture, float size, Vec2 tile); // a tap leads there
    // of the league, for those who lead it: on a battle map, or at home
    void addMembers(Node& layer, bool areAtWar);
    void openAt(float zoom);         // what the map looks at is in the middle
    void focusPos(float x, float y); // shares of the land
    void focusTile(Vec2 tile);
    static Vec2 placeOf(Vec2 tile);
    std::function<void()> zoomed;                      // its marks have their new size
    float getSmallZoom() const { return m_smallZoom; } // what its buttons zoom to
    float getLargeZoom() const { return m_largeZoom; }

private:
    void build(Layout* holder);
    void setZooms(float smallZoom, float largeZoom, float least, float most);
    void rise();
    void arrive();
    void sinkTo(Vec2 tile);
    void scrollViewDidZoom(OffsetScrollView& view) override; // marks and pictures keep their size
    IUniqueDialog& m_screen;
    Ref<OffsetScrollView> m_view;
    float m_markScale = 1, m_smallZoom = 1, m_largeZoom = 1;
};
