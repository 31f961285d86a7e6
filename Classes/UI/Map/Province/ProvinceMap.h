#pragma once
#include "Protocol/Events/OperationActivityMsg.h"
#include "Protocol/Map/DominionMsg.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Map/Province/LandView.h"

#include <map>

// A dominion on the province map: its picture, who holds it, whether there is a fight. Of a holy place either its guard and
// its owner's flag are seen, or what it gives.
class ProvinceDominionCell final : public IBaseUIComponent {
public:
    ProvinceDominionCell() : IBaseUIComponent("ui/map_province_dominion.csb") {}
    void show(const struct DominionInfo& dominion);
    void showOwner(const std::string& name, const std::string& league, int flag); // below 0: it has none
    void showOpening(const struct DominionInfo& dominion); // the time until then, in place of its name
    void showState(bool isProtected, bool smokes, bool isFoughtOver);
    void showGift(bool on);
    void whenTapped(const std::function<void()>& go); // its picture or its name
    void enlarge(float scale);
    void fitName();      // its plate is as wide as it
    Rect getNamePlace(); // on the land
    void showName(bool on);

private:
    bool m_isHoly = false, m_isHeld = false, m_hasFlag = false, m_showsGift = false;
};

// The whole land of a server in one picture: dominions with their owners, the own castle and those of the league, what the
// map looks at. A tap moves the map there.
class ProvinceMap final : public UniqueDialog<ProvinceMap> {
public:
    ProvinceMap() : UniqueDialog({.layout = "ui/main_list_2.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;
    void getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found) override;

    // For stories of the tutorial, in ProvinceMap_Story.cpp. Seconds: 0 is at once.
    void initForTutorialStory(float zoom); // nothing but the land
    void initDominionInfo(int scene);      // owners and fights as "xml/storymap.xml" tells them
    void moveDominionToCenter(int dominion, float seconds);
    void setZoomScale(float zoom, float seconds);
    void setNameVisible(bool visible, float seconds);
    void addEffectNodeToDominionIcon(int dominion, float seconds, Vec2 place, float scale);
    ProvinceDominionCell* findDominion(int id) const;

private:
    void bindSwitches();
    void addDominions();
    void addLeague();                                     // members and forts
    void addMark(Name<> name, Vec2 tile, int zOrder = 2); // of the frame, from now on a part of the land
    void zoom(bool near);
    void toggle(const char* key, bool usual);
    void applySwitches();
    void arrangeNames(); // where they would lie on each other, only the more important one is shown
    void onOccupation(const CMSG_SYNC_ALL_DOMINION_OCCUPY& m);
    void updateServerState();
    void updateServerChangeBtn();
    void onBtnChangeServer(int server);
    void toggleShowCamel();
    void showCamels(const std::vector<CamelPosInfo>& camels);
    LandView m_land{*this};
    std::map<int, Ref<ProvinceDominionCell>> m_dominions;
    Ref<Node> m_camels, m_league; // layers of the land; the camels are visible in camel mode
    bool m_isStory = false;
};
