#include "Config/Dominion.h"
#include "Config/Quest.h"
#include "Config/Research.h"
#include "Config/Xml/Quest.h"
#include "Config/XmlFile.h"
#include "Engine/Render/Texture.h"
#include "Logic/Activity/COperationActivityManager.h"
#include "Logic/Battle/LogicBattle.h"
#include "Logic/CGameLoad.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Map/NoviceMap.h"
#include "Logic/Science/CScienceManager.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Logic/Task/TaskCount.h"
#include "Logic/Tutorial/CTaskGuideManager.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Map/MapMsg.h"
#include "Tests/UI/Probe.h"
#include "UI/Activity/ActivityUI.h"
#include "UI/Bag/CBagItemShopAllUI.h"
#include "UI/City/CNewMainCityUI.h"
#include "UI/City/NewCityMapUI.h"
#include "UI/Competition/WoldbossActivityMainUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/UIManager.h"
#include "UI/MainUI/CMainUI.h"
#include "UI/Map/CFindCoordinatesUI.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Map/MapWays.h"
#include "UI/Map/Province/ProvinceMap.h"
#include "UI/March/MapSearchUI.h"
#include "UI/Science/CScienceInfoUI.h"
#include "UI/Science/ScienceTreeSkill.h"
#include "UI/Task/TaskRoute.h"
#include "UI/Task/TaskUI.h"
#include "UI/Tutorial/CTutorialUI.h"
#include "UI/Tutorial/ScreenWords.h"
#include "UI/Wife/WifeMainViewUI.h"

// From every place, with anything open there, every way to another one.
namespace {

enum class Ground { City, Map, Battle };

class Ways : public ScreenTest {
protected:
    Ways()
    {
        enterSample();
        GetMainPlayer()->setServerId(1); // as the login server tells
        ScreenOpeners::singleton();
        listen(LogicBattle::singleton().troopsAsked, [](auto& start) { start({1, 2, 3}, {{1, 300}}); });
        listen(UIManager::singleton().quitAsked, [this] { ++m_quits; });
        CGameLoad::singleton().cityDue();
        CGameLoad::singleton().mainUIDue();
        run(1);
    }

    static Ground ground()
    {
        const bool city = NewCityMapUI::_getDialog(), map = KingdomMapView::singleton().isOpen();
        EXPECT_FALSE(city && map);
        return map ? Ground::Map : city ? Ground::City : Ground::Battle;
    }
    static size_t countOpen() // whatever the back key closes
    {
        size_t open = KingdomMapView::singleton().hasMenu();
        const NewCityMapUI* city = NewCityMapUI::_getDialog();
        if (city && city->getMainCityUI()->getMenu()) ++open;
        constexpr int kFinger = 3000; // and its ring, which fades away as tips do
        for (const auto& child : UIManager::singleton().getMainLayer()->getChildren()) {
            const auto* screen = dynamic_cast<const IUniqueDialog*>(child.get());
            open += child->getLocalZOrder() < kFinger && !(screen && screen->info.touchTransparent);
        }
        return open;
    }
    void moveCastle(int64_t map) // to the map of a war, or home
    {
        if (KingdomMap::singleton().getSelfMapType() == map) return;
        server.push(CMSG_SYN_ATTRIBUTE_CHANGE{.attributeNumber = kAttrMap, .value = map});
        const auto tile = uint16_t(map ? 230 : 630);
        server.push(CMSG_NOTIFY_OWNER_CASTLE{.tileX = tile, .tileY = tile});
        run(1);
    }
    void travel() // until the pictures of the other place are there
    {
        while (TextureCache::singleton().getLoading() > 0)
            run();
        run(3);
    }
    void goHome()
    {
        if (LogicBattle::singleton().getStage()) {
            LogicBattle::singleton().quitBattle();
            travel();
        }
        moveCastle(0);
        CMessageBoxMgr::singleton().closeAll();
        UIManager::singleton().closeAllAutoCloseDialog();
        leaveMap();
        if (auto* city = NewCityMapUI::_getDialog()) city->getMainCityUI()->closeMenu();
        run(0.4);
    }
    void pressBack()
    {
        EventDispatcher::singleton().keyReleased(kBackKey);
        run(0.4);
    }
    void expectOneStepAtATime()
    {
        constexpr int kMost = 6;
        m_quits = 0;
        for (int press = 0; press < kMost; ++press) {
            const size_t before = countOpen();
            pressBack();
            if (m_quits) break;
            EXPECT_EQ(before - countOpen(), 1u) << "by press " << press;
        }
        EXPECT_EQ(m_quits, 1);
        pressBack(); // no, I stay
        EXPECT_EQ(m_quits, 1);
    }
    void tapMiddleOf(const Node& node)
    {
        const Size size = node.getContentSize();
        const Vec2 at = View::singleton().toFrame(node.toWorldSpace({size.w / 2, size.h / 2}));
        View::singleton().touchBegan(0, at);
        View::singleton().touchEnded(0, at);
        run(0.1);
    }
    void expectHud(Ground place)
    {
        CMainUI* hud = CMainUI::_getDialog();
        ASSERT_EQ(hud != nullptr, place != Ground::Battle);
        if (!hud) return;
        EXPECT_EQ(Probe(hud).visible("m_pImgworld"), place == Ground::City);
        EXPECT_EQ(Probe(hud).visible("m_pImgCity"), place == Ground::Map);
        tapMiddleOf(*hud->ui.reader.FindController("m_pLayerBag"));
        EXPECT_TRUE(CBagItemShopAllUI::_getDialog());
        UIManager::singleton().closeAllAutoCloseDialog();
    }

private:
    int m_quits = 0;
};

} // namespace

TEST_F(Ways, LeadFromEverywhereToEverywhere)
{
    constexpr int kCastle = 1, kToBuilding = 2, kToMap = 4;
    const Vec2 kPlace{622, 640};
    KingdomMapView& map = KingdomMapView::singleton();
    const struct {
        const char* name;
        std::function<void()> go;
        Ground ground;
    } places[] = {
        {"city", [] {}, Ground::City},
        {"map", [] { goToMap(); }, Ground::Map},
        {"another kingdom",
         [] {
             goToPlace({2, 600, 600});
         },
         Ground::Map},
        {"province", [] { goToMap(), showUniqueDialog<ProvinceMap>(); }, Ground::Map},
        {"story", [] { enterMap(), NoviceMap::enter(1); }, Ground::Map},
        {"war", [this] { moveCastle(1); }, Ground::Map},
        {"battle", [] { LogicBattle::singleton().preparePEVBattle(1, 1); }, Ground::Battle},
        {"house", [] { showUniqueDialog<WifeMainViewUI>(); }, Ground::City},
    };
    const struct {
        const char* name;
        std::function<void()> open;
    } screens[] = {
        {"nothing", [] {}},
        {"window", [] { showUniqueDialog<CFindCoordinatesUI>(); }},
        {"page", [] { showUniqueDialog<TaskUI>(); }},
        {"question", [] { CMessageBoxMgr::singleton().showTip("ui_msg_quit"); }},
    };
    const auto isAt = [&](Vec2 tile) { return map.getCenterPos().distance(tile) < 2; };
    const struct {
        const char* name;
        std::function<void()> go;
        Ground ground;
        std::function<bool()> hasArrived;
        bool isAtHome = true; // and out of reach during a war
    } ways[] = {
        {"task to a building", [] { TaskRoute::go({.skipType = kToBuilding, .skipValue = kCastle}, 0); },
         Ground::City, [] { return NewCityMapUI::_getDialog()->getMainCityUI()->getMenu() != nullptr; },
         false},
        {"task to the map", [] { TaskRoute::go({.skipType = kToMap, .skipValue = 1}, 0); }, Ground::Map,
         [] { return MapSearchUI::_getDialog() != nullptr; }},
        {"coordinates",
         [&] {
             goToPlace({0, kPlace});
         },
         Ground::Map, [&] { return isAt(kPlace); }},
        {"share in the chat",
         [&] {
             goToPlace({0, KingdomMap::singleton().getSelfPos()}, Arrival::Taps);
         },
         Ground::Map, [&] { return map.hasMenu(); }},
        {"coordinates in another kingdom",
         [&] {
             goToPlace({2, kPlace});
         },
         Ground::Map, [&] { return isAt(kPlace) && KingdomMap::singleton().getCurrentServer() == 2; }},
        {"notice", [&] { raise("MAP_FOCUS", std::pair(int(kPlace.x), int(kPlace.y))); }, Ground::Map,
         [&] { return isAt(kPlace); }},
        {"own castle", [] { goToCastle(); }, Ground::Map,
         [&] { return isAt(KingdomMap::singleton().getSelfPos()); }, false},
        {"city", [] { goToCity(); }, Ground::City, [] { return true; }, false},
    };
    const size_t usual = countOpen();
    for (size_t i = 0; i < std::size(places); ++i)
        for (size_t j = 0; j < std::size(ways); ++j) { // each place and each way meets every kind of screen
            const auto& place = places[i];
            const auto& way = ways[j];
            const auto& screen = screens[(i + j) % std::size(screens)];
            SCOPED_TRACE(std::string(place.name) + " with " + screen.name + ": " + way.name);
            goHome();
            EXPECT_EQ(countOpen(), usual);
            place.go();
            place.ground == Ground::Battle ? travel() : run(0.3);
            ASSERT_EQ(ground(), place.ground);
            screen.open();
            run(0.4);
            const size_t before = countOpen();
            way.go();
            run(0.7);
            const bool isInWar = KingdomMap::singleton().getSelfMapType();
            const bool isRefused = place.ground == Ground::Battle || (isInWar && way.isAtHome);
            EXPECT_EQ(ground(), isRefused ? place.ground : way.ground);
            if (isRefused) {
                EXPECT_EQ(countOpen(), before);
                continue;
            }
            EXPECT_TRUE(way.hasArrived());
            expectOneStepAtATime();
            expectHud(way.ground);
        }
}

TEST_F(Ways, FromTheBossToTheOtherEvents)
{
    LogicBattle::singleton().left({.type = eBT_Boss});
    travel();
    EXPECT_TRUE(WoldbossActivityMainUI::_getDialog());
    pressBack();
    EXPECT_FALSE(WoldbossActivityMainUI::_getDialog());
    EXPECT_TRUE(ActivityUI::_getDialog());
}

TEST_F(Ways, NothingLiesOverAStory)
{
    const auto tell = [](const std::string& step) {
        memoryFiles()["xml/step.xml"] = "<all><Step " + step + "/></all>";
        const table::XmlFile file("xml/step.xml");
        const ScriptStep s{table::children(file.root(), "Step").front()};
        ScriptAction::find(s.text("func"))->begin(s);
    };
    const auto hasHud = [] { return CMainUI::_getDialog()->ui.reader.FindRoot()->isVisible(); };
    const KingdomMapView& map = KingdomMapView::singleton();
    tell("func='StoryShowKindomMap' map='1' pos='608,604'");
    run(1);
    EXPECT_FALSE(hasHud());
    KingdomMapView::singleton().tap(608, 604);
    run(1);
    EXPECT_TRUE(map.hasMenu());
    tell("func='BuildingSay' id='2' textID='tut_story_soup'");
    EXPECT_FALSE(map.hasMenu());
    leaveMap();
    run(1);
    EXPECT_TRUE(hasHud());
}

// Whoever follows the hand to its end, and then taps what the screen offers, has done what the task counts: also when the
// first barracks, the best farm and the first shelf of books have nothing left to do.
TEST_F(Ways, AHandPointsAtWhatCounts)
{
    static constexpr std::pair<const char*, const char*> kRest[] = {
        {"science_check2", "m_pBtnScience_check"},
        {"map_attack", "m_pBtn"},
        {"hero_gust", "m_pTeamBtn_1"},
        {"hero_gust", "m_pButtonGo"}};
    constexpr int kFarm = 52, kHunt = 91, kFootmen = 1002, kToScreen = 1;
    const auto count = [](int type, int what) { return TaskCounts::singleton().get(type, what); };
    std::map<std::tuple<int, int, int>, TaskTarget> ways; // by guide, type and what it is about
    const auto add = [&](const auto& row) {
        const bool isShown = row.SkipType != kToScreen && row.Type != kHunt; // the screen says the rest
        if (isShown) ways[{row.GuideID, row.Type, row.SubType}] = targetOf(row);
    };
    for (const auto& [id, row] : CDailyTaskConfig::singleton().rows)
        add(row);
    for (const auto& [id, row] : QuestConfig::singleton().rows)
        if (row.GuideID) add(row);
    for (const auto* chapter : Plot_quest_newXml::singleton().getDataArr())
        for (const auto* row : chapter->getDataArr()) {
            const bool endsThere =
                row->Type == kTaskBuildings || TaskCounts::singleton().isYesOrNo(row->Type);
            if (!endsThere || count(row->Type, row->SubType) < row->Progress) add(*row);
        }
    EXPECT_GT(ways.size(), 6u);

    const auto work = [&](BuildingOperation operation, int kind) {
        for (const int attribute : {kAttrGold, kAttrFood, kAttrWood, kAttrIron, kAttrSilver, kAttrVigour})
            server.earn(attribute, 1'000'000);
        run(0.1);
        buildings().request(operation, buildings().getHighestLvlBuidingIndex(kind));
        run(0.1);
    };
    work(BuildingOperation::UpgradeForGold, kWall); // or the castle doesn't grow
    CScienceManager::singleton().sendGoldSpeedUp(), run(0.1);
    for (const auto& [id, research] : *ScienceConfig::singleton().getScience(0))
        CScienceManager::singleton().sendGoldStudy(id), run(0.1);
    std::set<int> countedToday;
    server.didToday = [&](int type, int) { countedToday.insert(type); };

    for (const auto& [key, target] : ways) {
        const auto [guide, type, what] = key;
        goHome();
        const bool needsBuilder = type == kTaskBuildings || type == kTaskBuildingLevel;
        if (!needsBuilder) work(BuildingOperation::Upgrade, kFarm);
        LogicNewSoldier::singleton().requestSoldierNormalProduce(kFootmen, 10);
        run(1);
        countedToday.clear();
        const int64_t before = count(type, what);
        EXPECT_TRUE(TaskRoute::go(target, guide));
        std::set<std::string> tapped;
        for (int step = 0; step < 10; ++step) {
            run(1);
            const auto* hand = CTutorialUI::_getDialog();
            Widget* control = hand ? hand->getFocus().control.get() : nullptr;
            for (const auto& [screen, button] : kRest)
                if (!control && !tapped.contains(button))
                    if ((control = findTutorialControl(screen, button))) tapped.insert(button);
            auto& map = KingdomMapView::singleton();
            if (control)
                tapMiddleOf(*control);
            else if (map.isOpen() && !map.hasMenu())
                map.tap(int(map.getCenterPos().x), int(map.getCenterPos().y)); // what the search has found
        }
        sleep(100'000); // until all is done
        run(2);
        EXPECT_TRUE(countedToday.contains(type) || count(type, what) > before)
            << "guide " << guide << ", task " << type << " of " << what;
    }
}

TEST_F(Ways, AHandGoesWhenHeHasDoneItInHisOwnWay)
{
    const auto isPointing = [] {
        const auto* hand = CTutorialUI::_getDialog();
        return hand && hand->getFocus().control;
    };
    constexpr int kToResearch = 3, kWheat = 101;
    for (const int attribute : {kAttrGold, kAttrFood, kAttrWood})
        server.earn(attribute, 1'000'000);
    run(0.1);
    CScienceManager::singleton().sendGoldSpeedUp(), run(0.1);
    CScienceInfoUI::open(kWheat);
    CTaskGuideManager::singleton().RunGuide(kToResearch);
    run(3);
    EXPECT_TRUE(isPointing());
    EXPECT_NE(findNextResearch(), kWheat);
    openResearch(kWheat);
    run(1);
    Probe(ScienceTreeSkill_Second::_getDialog()).click("m_pBtnScience_check");
    run(1);
    EXPECT_FALSE(isPointing());
}
