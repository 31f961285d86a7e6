#pragma once
#include "Base/Listening.h"
#include "Engine/Widgets/OffsetScrollView.h"
#include "Logic/GameReloadManager.h"
#include "Logic/Map/KingdomMap.h"
#include "UI/Foundation/Menus/ModelPopMenu.h"
#include "UI/Map/CMapNPCModel.h"

class CMarchModel;
class KingdomMapLine;
class MapBaseModel;
class MapCastleMovingModel;
class NodeTreeOrderDrawer;
namespace vellow {
class TMXTiledMap;
}

// The kingdom map on the screen: the tilted ground with what stands and marches there, the plates above, and the one open
// menu. It shows what KingdomMap knows. Models exist only for what is in view, a few are made in a frame.
class KingdomMapView final : public Single<KingdomMapView>,
                             public ScrollViewDelegate,
                             public IGameReloaded,
                             Listening {
public:
    KingdomMapView();
    ~KingdomMapView();
    void init();
    bool isOpen() const { return bool(m_scrollView); }
    void show(); // at the own castle
    void close();
    void OnGameReloaded() override { close(); }
    Signal<Vec2> moved; // the tile in the middle
    Signal<> menuChanged;

    void focusPos(Vec2 tile, float seconds = 0);
    // From a screen, which closes: enters the map, or another server's, and opens the menu of what stands there.
    void focusFromUI(int server, int x, int y);
    void openMenuAt(int x, int y);
    Vec2 getCenterPos() const { return m_centre; }
    void setZoom(float zoom);        // of the ground; larger is farther
    void followMarch(int64_t march); // 0: no longer
    // In a bubble above an object or a march: a head and words, or a face.
    void buildingSay(int64_t who, int head, int emoji, const std::string& text);

    // The one open menu. It hangs in the flat layer and follows what it belongs to.
    struct Menu {
        CPopMenuInfoVec buttons;
        Ref<Node> info;     // above the ring, or in its place where there are no buttons; may be none
        int64_t object = 0; // or march
        Vec2 tile;          // where there is neither
        std::function<void()> closed = {};
    };
    void openMenu(Menu menu);
    void removeMenu();
    bool hasMenu() const { return m_menu || m_panel; }
    MapBaseModel* findMapObj(int64_t id) const;
    void showMovingModel(int x, int y); // the own castle looks for a new place, until the menu is removed

private:
    class ScrollView;
    void buildGround();
    void scrollViewDidScroll(OffsetScrollView&) override { onMapMoved(); }
    void matchScale();
    void onMapMoved();
    void process(); // every frame
    void updateModels();
    void makeModel(const MapObject& object);
    void dropModel(int64_t id);
    void onObjectChanged(const MapObject& object);
    void onObjectGone(const MapObject& object, KingdomMap::Gone how);
    void onMarchChanged(const ModelMarchInfo& march);
    void onMarchGone(const ModelMarchInfo& march, bool atOnce);
    void arrive(int64_t march);
    void onPlacementEffect(Vec2 tile, int state, int attempt = 0);
    void dropMarch(int64_t march);

    // In KingdomMapView_Taps.cpp
    void onClicked(Vec2 screen);
    void menuOpened();
    void menuClosed();
    Node* menuNode() const { return m_menu ? m_menu : m_panel.get(); }
    void placeMenu() const;
    void showWholeMenu();

    struct March {
        Ref<CMarchModel> model;
        Ref<KingdomMapLine> line;
        bool hasArrived = false;
    };
    Ref<Node> m_root; // in the flat layer
    Ref<OffsetScrollView> m_scrollView;
    Ref<vellow::TMXTiledMap> m_map;
    Ref<NodeTreeOrderDrawer> m_plates;
    Node* m_ground = nullptr;
    std::unordered_map<int64_t, Ref<MapBaseModel>> m_models;
    std::unordered_map<int64_t, March> m_marches;
    ModelPopMenu* m_menu = nullptr;
    Ref<Node> m_panel; // a menu without a ring
    Ref<MapCastleMovingModel> m_moving; // in place of a menu
    Menu m_menuOf;
    MapWalkers m_walkers;
    int64_t m_speaker = 0; // a march that says something
    Vec2 m_centre, m_lastLooked;
    int64_t m_followed = 0;
    bool m_mustLook = false, m_isPlacing = false;
};
