#pragma once
#include "Base/Listening.h"
#include "Engine/Widgets/OffsetScrollView.h"
#include "Logic/GameReloadManager.h"
#include "Logic/Map/KingdomMap.h"
#include "UI/Foundation/Menus/ModelPopMenu.h"
#include "UI/Map/CMapNPCModel.h"
#include "UI/Map/MapDecorations.h"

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
    void focusFound(Vec2 tile); // what a search has found is marked, as soon as it is there
    void openMenuAt(int x, int y);
    void tap(int x, int y); // the same, as soon as the server has told what stands there
    Vec2 getCenterPos() const { return m_centre; }
    static std::string getOverview();                 // a picture of all the land that is looked at
    void setZoom(float zoom);                         // of the ground; larger is farther
    void followMarch(int64_t march, float ratio = 1); // 0: no longer; ratio: of the way, in each frame
    void showMarch(int64_t march);                    // goes there and opens its menu, as soon as it is seen
    void setFlash(int64_t march, bool on);            // its way
    Node* markTile(Vec2 tile);                        // a ring on the ground, until somebody removes it
    // What a tutorial points at: "menu_1" and "menu/icon" of the open ring, "dominion", "space,10,20". Null: none of these.
    Widget* findForGuide(const std::string& name);
    // In a bubble above an object or a march: a head and words, or a face.
    void buildingSay(int64_t who, int head, int emoji, const std::string& text);

    // The one open menu. It hangs in the flat layer and follows what it belongs to.
    struct Menu {
        CPopMenuInfoVec buttons;
        Ref<Node> info;     // above the ring, or in its place where there are no buttons; may be none
        int64_t object = 0; // or march
        Vec2 tile;          // where there is neither
        int64_t line = 0;   // a march's, on which the ring lies
        std::function<void()> closed = {};
        // The object has changed so much that its menu is made anew; none: it never is.
        std::function<bool(const MapObject& now)> isStale = {};
        bool isEmptyTile = false; // whatever comes there takes its place
    };
    void openMenu(Menu menu);
    void removeMenu();
    bool hasMenu() const { return m_menu || m_panel; }
    bool isPlacing() const { return bool(m_moving); } // see `showMovingModel`
    MapBaseModel* findMapObj(int64_t id) const;
    int64_t getMenuObject() const { return hasMenu() ? m_menuOf.object : 0; }
    // Lies over an object, a march or (0) a tile as a control would, for a tutorial that points at it. Null: it is not on
    // the map, or the map is on its way there.
    Widget* getFocus(int64_t id, Vec2 tile = {});
    bool isMoving() const; // somewhere by itself
    // The own castle looks for a new place, or a building of the league (`territory`), until the menu is removed.
    void showMovingModel(int x, int y, int territory = 0);

private:
    class ScrollView;
    void buildGround();
    void scrollViewDidScroll(OffsetScrollView&) override;
    void matchScale();
    void lookAt(Vec2 tile, float seconds = 0); // a menu stays
    void onMapMoved();
    void process(); // every frame
    void updateModels();
    void showWaiting();
    void makeModel(const MapObject& object);
    void dropModel(int64_t id);
    void onObjectChanged(const MapObject& object);
    void dropFallen(MapBaseModel& model);
    void onObjectGone(const MapObject& object, KingdomMap::Gone how);
    void checkMenu(const MapObject& changed);
    void onOwnCastleMoved();

    // In KingdomMapView_Marches.cpp
    static constexpr int kMapMusic = 2;
    void onMarchChanged(const ModelMarchInfo& march);
    void onMarchGone(const ModelMarchInfo& march, bool atOnce);
    void arrive(int64_t march);
    void fight(int64_t march, const MapObject& target);
    float findFallSec(const MapObject& beaten); // how long it still stands
    const MapObject* findTarget(int x, int y) const;
    void dropMarch(int64_t march);
    void onPlacementEffect(Vec2 tile, int state, int attempt = 0);
    void playMarchSound(int64_t march, bool plays);  // or ends it
    Ref<Node> showLordName(Node& march, int64_t id); // in a story
    void follow();

    // In KingdomMapView_Taps.cpp
    void onClicked(Vec2 screen);
    void menuOpened();
    void menuClosed();
    void highlight(bool on); // what the menu belongs to
    Node* menuNode() const { return m_menu ? m_menu : m_panel.get(); }
    void placeMenu() const;
    bool isBesideMenu(const MapObject& object) const; // there is no room for its name
    std::optional<Vec2> findPlace(int64_t id) const;  // of an object or a march, on the screen
    void placeFocus();
    void onFocusClicked();
    void showWholeMenu();

    struct March {
        Ref<CMarchModel> model;
        Ref<KingdomMapLine> line;
        Ref<Node> lordName; // of one in a story, until it fights
        bool hasArrived = false;
        int64_t fightsUntilMs = 0; // 0: it does not
    };
    Ref<Node> m_root; // in the flat layer
    Ref<OffsetScrollView> m_scrollView;
    Ref<vellow::TMXTiledMap> m_map;
    Ref<NodeTreeOrderDrawer> m_plates;
    Node* m_ground = nullptr;
    std::unordered_map<int64_t, Ref<MapBaseModel>> m_models;
    std::unordered_map<int64_t, March> m_marches;
    ModelPopMenu* m_menu = nullptr;
    Ref<Node> m_panel;                  // a menu without a ring
    Ref<MapCastleMovingModel> m_moving; // in place of a menu
    Menu m_menuOf;
    MapWalkers m_walkers;
    Ref<Widget> m_focus; // see getFocus
    int64_t m_focusOf = 0;
    Vec2 m_focusTile;
    MapDecorations m_decorations;
    std::map<int64_t, int64_t> m_fights; // over what, until when
    struct Falling {
        MapObject object;
        Ref<MapBaseModel> model;
        bool lies = false; // else it still stands
    };
    std::map<int64_t, Falling> m_falling; // beaten
    std::map<int64_t, uint32_t> m_marchSounds;
    Vec2 m_centre, m_lastLooked, m_found{-1, -1}, m_toOpen{-1, -1};
    int64_t m_followed = 0, m_awaited = 0; // marches; the menu of the second one opens when it comes
    float m_followRatio = 1;
    int64_t m_bareSinceMs = 0; // there is nothing in sight, and the server has been asked
    bool m_mustLook = false, m_isPlacing = false, m_isFollowing = false;
};

inline KingdomMapView& view()
{
    return KingdomMapView::singleton();
}
