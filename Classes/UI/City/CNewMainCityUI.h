#pragma once
#include "Logic/CUserManager.h"
#include "UI/City/BuildingLook.h"
#include "UI/City/CBuildingModel.h"
#include "UI/City/CityFolk.h"
#include "UI/City/CityMovers.h"

class CMainCityBuilding;
class ModelPopMenu;
class OffsetScrollView;

// What stands on the city's ground and can be tapped: a slot for each building, the ring of buttons around one, locked
// areas. It scrolls with the ground, keeps no state of the game, and redraws what the managers say has changed.
class CNewMainCityUI final : public IBaseUIComponent, IUserListener {
public:
    explicit CNewMainCityUI(OffsetScrollView& view);
    void bindController() override;
    void initController() override;
    void onBackGroundClick();
    void onScrollBegin() { showNames(true); }
    void onScrollEnd() { showNames(false); }
    void onZoomed();

    Widget* getBuildingLay(int position) const; // its slot; null: the layout has none
    Widget* getTapArea(int position) const;     // of its building, or the slot
    Widget* getSign(int position) const;        // over its roof
    void updateBuilding(int position);
    float moveScrollViewToBuidling(int position, float seconds); // 0 seconds: at once; how long it takes
    void showPlace(int position); // where a guide begins: it goes on when the player taps there
    void moveScrollViewTo(Vec2 offset, float seconds); // of the ground at its natural size
    void setScrollZoomScale(float zoom, float seconds);
    void onClickBuildingCell(int position, bool wantsRing = false); // else it may be collected, or get help
    void showPopMenu(const CMainCityBuilding& building, const std::vector<int>& operations);
    void closeMenu();
    ModelPopMenu* getMenu() const { return m_menu; } // null: no ring is open
    // Two short scenes of the tutorials
    void showNpcScienceEff()
    {
        m_folk.playTalk("m_pNpcScienceEff", "effect/e_plot_keji.csb", "guide_science_building_text", 3);
    }
    void showNpcWishEff()
    {
        m_folk.playTalk("m_pNpcWishEff", "effect/e_plot_tiaowu1.csb", "guide_wish_building_text", 2);
    }
    int getSelectedBuilding() const { return m_menu ? m_selected : 0; } // the one with the ring

private:
    void showBuildingLvl(int position);
    void showAllLvlNode(); // soon: what he has says what can be raised
    void initNameNode(int position);
    void addName(const char* node, const struct TextInfo& name);
    // Areas and signs (CNewMainCityUI_Signs.cpp)
    void bindSigns();
    void refreshSigns();
    void initOpenArea();
    void onClickOpenCell(int area);
    void initLockBuilding();
    void lockAgain();
    bool openSpecBuilding(int position); // false: it is no special one
    void refreshFire();
    void updateFortressGetTip();
    void updateFriendTip(); // requests, or a gift to send

    using IUserListener::onMainPlayerAttrChange;
    void onMainPlayerAttrChange(int) override { showAllLvlNode(); }
    void showNames(bool on);
    Vec2 findOffset(const Widget& slot) const;
    void flyResource(Widget& from, int attribute, int icons);
    void flyCollected(int position);
    void flyReturned(int position); // what a building took that is given up
    void showSign(bool visible);    // of the building with the ring, and lines beside it
    float findNamePlace(const Node& above, float height) const; // of the ring's building
    void placeMenu(const Widget& slot, int kind);
    void closeOldMenu(int position); // which offers what is no longer so
    void onClickFreePlot(int position);
    void onClickBuildingMenu(int position, int operation);

    OffsetScrollView& m_view;
    Ref<Node> m_overlay = make<Node>(); // times and tips, above all buildings
    std::map<int, Ref<CBuildingModel>> m_models;
    std::map<int, Ref<IBaseUIComponent>> m_levels;
    DelayCallerPtr m_levelsDue;
    ModelPopMenu* m_menu = nullptr;
    float m_menuScale = 1; // where the city is as large as drawn
    int m_selected = 0;
    std::vector<int> m_offered; // by the ring
    bool m_isMoving = false;    // what changes has changed places
    LookChanges m_looks;
    CityFolk m_folk{ui, *m_overlay};
    CityMovers m_movers{ui};
};
