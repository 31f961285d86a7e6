#include "Base/DateTime.h"
#include "Config/Dominion.h"
#include "Config/Global.h"
#include "Config/Map.h"
#include "Config/Xml/Castle.h"
#include "Engine/Widgets/TextField.h"
#include "LocalServer/Map/Travels.h"
#include "Logic/Activity/COperationActivityManager.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/CUserManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Dominion/CDominionBuildingManager.h"
#include "Logic/Dominion/CDominionMemberManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/NoviceMap.h"
#include "Net/Taps.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Account/ServerNameMsg.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/League/LeagueBuildMsg.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/Map/BuildupMsg.h"
#include "Protocol/Map/DominionMsg.h"
#include "Protocol/Map/MapBattleMsg.h"
#include "Protocol/Map/MarchKinds.h"
#include "Protocol/Wars/HolyPlaceMsg.h"
#include "Tests/UI/Gallery.h"
#include "UI/Chat/ChatMainUI.h"
#include "UI/Empire/CWorldTrendUI.h"
#include "UI/Foundation/CUIDialogManager.h"
#include "UI/Foundation/Items/ItemAnswers.h"
#include "UI/Foundation/MessageBox/CMessageBoxChoice.h"
#include "UI/Foundation/MessageBox/CMessageBoxConfirm.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/UIManager.h"
#include "UI/League/War/LeagueWarRallyUI.h"
#include "UI/MainUI/CMainUI.h"
#include "UI/MainUI/QueueSlots.h"
#include "UI/Map/CFindCoordinatesUI.h"
#include "UI/Map/CMapSwitchUI.h"
#include "UI/Map/CMapTimeProgressInfo.h"
#include "UI/Map/Favorite/CFavoriteUI.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Map/MapWays.h"
#include "UI/Map/Models/MapBaseModel.h"
#include "UI/Map/Placement/MapCastleMovingModel.h"
#include "UI/Map/Province/ProvinceMap.h"
#include "UI/Map/Servers/CServerMapBanner.h"
#include "UI/Map/Servers/ServerMigrateUI.h"
#include "UI/March/CSpyUI.h"
#include "UI/March/HeroExpeditionUI.h"
#include "UI/March/MapDetailCollectUI.h"
#include "UI/March/MapSearchUI.h"
#include "UI/March/MarchItems.h"
#include "UI/March/MonsterAttackUI.h"
#include "UI/March/TargetAttackUI.h"
#include "UI/Watchtower/CWatchTowerUI.h"

namespace {
class MapScreens : public ScreenTest {
protected:
    MapScreens() { useSample(kEnglish); }
};

class OpenMap : public ScreenTest {
protected:
    OpenMap()
    {
        enterSample();
        ScreenOpeners::singleton();
        view.show();
        run(0.1);
    }
    ~OpenMap() override { view.close(); }
    void march(int64_t id, EMarchType kind)
    {
        SMarchSyncInfo march;
        march.marchId = id, march.ownerId = 2001, march.marchType = kind, march.speed = 100;
        march.srcTileX = march.srcTileY = 626, march.destTileX = march.destTileY = 634;
        server.push(CMSG_SYNC_MARCH_NEW{.marches = {march}, .marchArmies = {{}}, .rallyArmies = {{}}});
        run(0.2);
    }
    KingdomMapView& view = KingdomMapView::singleton();
    KingdomMap& map = KingdomMap::singleton();
};
} // namespace

TEST_F(OpenMap, WaysToPlacesAtHomeLeadHome)
{
    const std::function<void()> ways[] = {
        [] {
            goToPlace({0, 626, 634});
        },
        [] { raise("MAP_FOCUS", std::pair(626, 634)); }};
    for (const auto& go : ways) {
        goToPlace({2, 600, 600});
        run(1);
        ASSERT_EQ(map.getCurrentServer(), 2);
        go();
        run(1);
        EXPECT_TRUE(map.isSelfServer());
    }
}

TEST_F(OpenMap, WhatItsButtonsFindLateClosesNothing)
{
    const auto& camels = COperationActivityManager::singleton().camelFound;
    const auto& wars = CDominionMemberManager::singleton().holyPlaceFound;
    for (const auto* found : {&camels, &wars}) {
        goToCastle();
        auto* chat = showUniqueDialog<ChatMainUI>();
        run(1);
        (*found)({626, 634});
        EXPECT_TRUE(chat->isOpen());
        EXPECT_LT(view.getCenterPos().distance({626, 634}), 2);
        chat->closeDirectly();
        leaveMap();
        (*found)({626, 634});
        EXPECT_FALSE(view.isOpen());
        view.show();
    }
}

TEST_F(OpenMap, FromAWarHisTroopsAreFoundWhereTheyFight)
{
    constexpr int kBattlefield = KingdomMap::kServersPerMap, kCity = 5001, kQueue = 3;
    server.push(CMSG_SYN_ATTRIBUTE_CHANGE{.attributeNumber = kAttrMap, .value = 1});
    server.push(CMSG_NOTIFY_COLLECT_INFO{
        .totalTime = 900, .remainingTime = 900, .tileX = 639, .tileY = 649, .queueId = kQueue});
    run(1);
    const auto battle = makeCell<CWorldTrendDetailUI>();
    battle->show(
        {.dominionId = kCity, .spareShort = 600, .spareShort2 = 620, .attackerLeagueShortName = "SPN"});
    EXPECT_EQ(Probe(battle.get()).text("m_pTextAtk"), "(SPN) attacks");
    const std::pair<std::function<void()>, Vec2> ways[] = {
        {[] { CMapTimeProgressInfo::goTo(CMapTimeProgressInfo::getAll().at(0)); }, {639, 649}},
        {[&] { Probe(battle.get()).click("m_pTextAtk"); }, {600, 620}}};
    for (const auto& [go, tile] : ways) {
        tips.clear();
        go();
        run(1);
        EXPECT_EQ(tips, std::vector<std::string>());
        EXPECT_EQ(map.getCurrentServer(), kBattlefield);
        EXPECT_LT(view.getCenterPos().distance(tile), 2);
    }
}

TEST_F(OpenMap, AScoutGoesToTheMiddleOfAPlaceInTheTimeThatWasShown)
{
    constexpr int kFort = 7, kX = 644, kY = 642; // three tiles wide
    const auto fort = toMapObject(SDominionSynInfoBase{.objectId = kFort, .dominionConfigId = kFort});
    ASSERT_TRUE(fort);
    callSpyUI(*fort, 1, "", "");
    ASSERT_TRUE(CSpyUI::_getDialog());
    const std::string time = Probe(CSpyUI::_getDialog()).text("m_pTextSpytime");
    Probe(CSpyUI::_getDialog()).click("Button_3");
    run(0.1);
    ASSERT_EQ(map.getOwnerMarches().size(), 1u);
    const ModelMarchInfo& scout = map.getOwnerMarches().begin()->second;
    EXPECT_EQ(scout.destination(), Vec2(kX, kY));
    EXPECT_NE(time.find(FormateDateTime(unsigned(scout.job().totalSec))), std::string::npos) << time;
}

TEST_F(OpenMap, WhoIsSettingOffIsNotSentAgain)
{
    const auto callAt = [](int dominion) {
        const auto fort =
            toMapObject(SDominionSynInfoBase{.objectId = dominion, .dominionConfigId = uint32_t(dominion)});
        callSpyUI(*fort, 1, "", "");
        return CSpyUI::_getDialog();
    };
    server.once<CMSG_START_MARCH>([this](auto&) { server.push(CMSG_SYNC_OWNER_BUILDUP{}); });
    server.delayMs = 3000;
    Probe(callAt(7)).click("Button_3");
    run(0.5);
    EXPECT_FALSE(callAt(7));
    EXPECT_TRUE(callAt(3)) << "this is another place";
    auto* troops = showUniqueDialog<HeroExpeditionUI>({.marchType = 3});
    const auto* go = troops->ui.find(Name<Widget>("m_pButtonGo"));
    EXPECT_FALSE(go->isEnabled()) << "some may be on their way";
    run(3);
    EXPECT_TRUE(go->isEnabled());
    EXPECT_TRUE(callAt(7));
}

TEST_F(OpenMap, BehindTheEdgeIsNothingToAskFor)
{
    Vec2 asked;
    server.once<CMSG_START_LOOK_OTHER_SERVER>([&](auto& m) { asked = {float(m.tileX), float(m.tileY)}; });
    goToPlace({2, 5000, 600});
    run(0.1);
    EXPECT_EQ(asked, Vec2(KingdomMap::kSide - 1, 600));
}

TEST_F(OpenMap, NoWayLeadsToAKingdomThatDoesNotExist)
{
    EXPECT_FALSE(goToPlace({99, 600, 600}));
    run(1);
    EXPECT_TRUE(map.isSelfServer());
    auto* typed = showUniqueDialog<CFindCoordinatesUI>({map.getCurrentServer(), 630, 630});
    typed->ui.input("m_pTextFieldName")->setText("0");
    Probe(typed).click("m_pButtonLook");
    EXPECT_TRUE(CFindCoordinatesUI::_getDialog());
}

TEST_F(OpenMap, OnlyWhoHasSomethingToDoThereIsStillSeenWhenTheServerTakesAMarchAway)
{
    const struct {
        EMarchType kind;
        bool stays;
    } cases[] = {{kMarchGather, false}, {kMarchAttack, true}, {kMarchPutUp, true}};
    int64_t id = 900;
    for (const auto& c : cases) {
        march(++id, c.kind);
        ASSERT_TRUE(view.getFocus(id));
        server.push(CMSG_SYNC_REMOVE_MARCH{.marchId = id});
        run(0.2);
        EXPECT_EQ(view.getFocus(id) != nullptr, c.stays) << c.kind;
    }
}

TEST_F(OpenMap, AFightIsSeenToItsEndHoweverOftenTheMapIsAskedFor)
{
    constexpr int64_t kStranger = 900, kWolf = 20004;
    const auto isSeen = [&](int64_t id) {
        map.lookAgain();
        run(0.5);
        return view.getFocus(id) != nullptr;
    };
    GetMainPlayer()->setServerId(1); // as the login server tells
    view.focusPos({620, 620});
    run(1);
    SMarchSyncInfo march;
    march.marchId = kStranger, march.ownerId = 2001, march.marchType = kMarchMonster, march.speed = 1000;
    march.srcTileX = march.srcTileY = 624, march.destTileX = march.destTileY = 620, march.travelled = 9000;
    server.push(CMSG_SYNC_MARCH_NEW{.marches = {march}, .marchArmies = {{}}, .rallyArmies = {{}}});
    run(0.2);
    EXPECT_TRUE(isSeen(kStranger)) << "the answer no longer names him";
    run(10);
    EXPECT_FALSE(isSeen(kStranger));

    map.doMarch(kMarchMonster, {620, 620}, kWolf, {{1, 100}});
    run(0.3);
    ASSERT_EQ(map.getOwnerMarches().size(), 1u);
    const int64_t own = map.getOwnerMarches().begin()->first;
    const auto& fighting = server.data<Travels>("Travels").fighting;
    for (int second = 0; fighting.empty() && second < 60; ++second)
        run(1);
    ASSERT_FALSE(fighting.empty());
    EXPECT_TRUE(isSeen(own));
}

TEST_F(OpenMap, AMonsterOfANewerEditionIsFoughtAsTheWeakestOne)
{
    constexpr int64_t kMonster = 7;
    server.push(CMSG_MONSTER_SYNC{
        .monsters = {{.objectId = kMonster, .monsterId = 7777, .tileX = 640, .tileY = 636}},
        .serverId = uint32_t(map.getCurrentServer())});
    run(0.1);
    EXPECT_EQ(Probe(showUniqueDialog<MonsterAttackUI>(kMonster)).text("m_pTextTroops"), "300");
}

TEST_F(OpenMap, AnUnfinishedFortThatOthersHaveTakenIsWonBackFirst)
{
    constexpr uint16_t kX = 640, kY = 636;
    constexpr uint64_t kLeague = 501, kOthers = 502;
    LeagueDataManager::singleton();
    server.push(CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW{
        .league = {.leagueId = kLeague},
        .members = {{.playerId = GetMainPlayer()->getQoxID(), .memberRank = 16}}});
    for (const uint64_t there : {uint64_t(0), kLeague, kOthers}) {
        server.push(CMSG_LEAGUEBUILD_SYNC{
            .buildings =
                {{.buildingId = 64001,
                  .ownerLeagueId = kLeague,
                  .occupierLeagueId = there,
                  .territoryId = 9101,
                  .posX = kX,
                  .posY = kY,
                  .buildingValue = 7000,
                  .buildState = 1}},
            .serverId = uint32_t(map.getCurrentServer())});
        run(0.1);
        view.openMenuAt(kX, kY);
        EXPECT_EQ(bool(view.findForGuide("menu/hammer")), there != kOthers) << there;
        EXPECT_EQ(bool(view.findForGuide("menu/telescope")), there == kOthers) << there;
        view.removeMenu();
    }
}

TEST_F(OpenMap, TroopsInAStorehouseKeepNobodyFromItsGoods)
{
    constexpr uint16_t kX = 640, kY = 636;
    constexpr uint64_t kLeague = 501;
    LeagueDataManager::singleton();
    server.push(CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW{
        .league = {.leagueId = kLeague},
        .members = {{.playerId = GetMainPlayer()->getQoxID(), .memberRank = 16}}});
    const auto buttons = [&] {
        server.push(CMSG_LEAGUEBUILD_SYNC{
            .buildings =
                {{.buildingId = 64002,
                  .ownerLeagueId = kLeague,
                  .territoryId = 9401,
                  .posX = kX,
                  .posY = kY,
                  .buildingValue = 6000,
                  .buildState = 3}},
            .serverId = uint32_t(map.getCurrentServer())});
        run(0.1);
        view.openMenuAt(kX, kY);
        std::string all;
        for (const char* button : {"info", "horn", "bag", "gift"}) // the second one calls them back
            if (view.findForGuide(std::string("menu/") + button)) all += std::string(button) + ' ';
        return all;
    };
    EXPECT_EQ(buttons(), "info bag gift ");
    server.push(CMSG_SYNC_DEFEND_INFO{.leagueBuilds = {{.queueId = 1, .targetX = kX, .targetY = kY}}});
    EXPECT_EQ(buttons(), "info horn bag gift ");
}

TEST_F(OpenMap, WhoComesFromAnotherLeagueHasANameInTheMarch)
{
    constexpr int64_t kRally = 905, kStranger = 2001;
    SMarchSyncInfo march;
    march.marchId = kRally, march.ownerId = int64_t(GetMainPlayer()->getQoxID()), march.speed = 100;
    march.srcTileX = march.srcTileY = 626, march.destTileX = march.destTileY = 634;
    server.push(
        CMSG_SYNC_MARCH_NEW{.marches = {march}, .marchArmies = {{}}, .rallyArmies = {{{kStranger, {}}}}});
    run(0.2);
    Probe screen(showUniqueDialog<MarchInfoUI>(kRally));
    run(0.2);
    const auto players = screen.cells<LeagueWarRallyPlayerCell>("m_pListView");
    ASSERT_EQ(players.size(), 2u);
    EXPECT_EQ(Probe(players[0]).text("m_pTextPlayerName"), GetMainPlayer()->getName());
    EXPECT_EQ(Probe(players[1]).text("m_pTextPlayerName"), "(SRG) Baron Grumbold");
}

TEST_F(OpenMap, ANotedPlaceIsNotNotedAnewUnasked)
{
    auto& places = CFavoriteManager::singleton();
    Probe editor(showUniqueDialog<CFavoriteRefreshUI>({.x = 652, .y = 612, .serverId = 1, .name = "A hill"}));
    run(0.2);
    EXPECT_FALSE(CFavoriteUI::_getDialog()) << "he has not asked for them";
    ASSERT_TRUE(places.find(1, 652, 612));
    editor.click("m_pBtnFavorite_pos");
    run(0.2);
    EXPECT_EQ(places.find(1, 652, 612)->name, "Grumbold's den");
    places.sendMsgToRequestFavoriteInfo();
    run(0.2);
    EXPECT_TRUE(CFavoriteUI::_getDialog());
}

TEST_F(OpenMap, AMonsterCanBeFoughtAsSoonAsTheOneBeforeItIsBeaten)
{
    constexpr int64_t kMonster = 77;
    const auto beat = [&](int level) {
        server.push(
            CMSG_SYN_EXTRA_ATTRIBUTE_CHANGE{.extraAttributeNumber = kExtraMonsterLevel, .value = level});
        run(0.2);
    };
    beat(1);
    server.push(CMSG_MONSTER_SYNC{
        .monsters = {{.objectId = kMonster, .monsterId = 1003, .tileX = 630, .tileY = 630}},
        .serverId = uint16_t(map.getCurrentServer())});
    run(0.2);
    Probe screen(showUniqueDialog<MonsterAttackUI>(kMonster));
    EXPECT_FALSE(screen.visible("m_pBtn"));
    beat(2);
    EXPECT_TRUE(screen.visible("m_pBtn"));
}

TEST_F(OpenMap, TheBagAsksTheMapBeforeAShieldIsUsed)
{
    const ItemAnswers& answers = ItemAnswers::singleton();
    EXPECT_FALSE(answers.isShieldRefused());
    EXPECT_FALSE(answers.isCityBuffRunning(2));
    server.push(CMSG_SYN_EXTRA_ATTRIBUTE_CHANGE{.extraAttributeNumber = 44, .value = server.now() + 60});
    answers.useOnCity(2, 10201, 1);
    run(1);
    EXPECT_TRUE(answers.isShieldRefused());
    EXPECT_TRUE(answers.isCityBuffRunning(2));
}

TEST_F(OpenMap, WhatLiesOnTheProvinceMapStaysAtItsTile)
{
    auto* screen = showUniqueDialog<ProvinceMap>();
    run(0.1);
    auto* land =
        dynamic_cast<OffsetScrollView*>(screen->ui.find(Name<>("m_pPanelFlag"))->getChildren().front().get());
    ASSERT_TRUE(land);
    const auto middle = [land] {
        const Size size = land->getContentSize();
        return land->getContainer().toNodeSpace(land->toWorldSpace({size.w / 2, size.h / 2}));
    };
    land->setOffset(land->getMinOffset());
    const Vec2 seen = middle();
    Probe(screen).click("m_pLayerBtn_2");
    run(1);
    EXPECT_GT(land->getZoom(), 1);
    EXPECT_LT(seen.distance(middle()), 2) << "he still looks at the same";
    int pictures = 0;
    for (const auto& layer : land->getContainer().getChildren())
        if (!layer->getContentSize().w) {
            EXPECT_EQ(layer->getScaleX(), 1);
            pictures += int(layer->getChildren().size());
        }
    EXPECT_GT(pictures, 0);
}

TEST_F(OpenMap, WhoHidesTheSignsOnTheProvinceMapStillSeesHisForts)
{
    constexpr int kFort = 9101;
    server.push(CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW{
        .league = {.leagueId = 5}, .members = {{.playerId = GetMainPlayer()->getQoxID(), .memberRank = 16}}});
    server.push(CMSG_SELF_LEAGUEBUILD_SYNC{
        .buildings = {
            {.buildingId = 1, .ownerLeagueId = 5, .territoryId = kFort, .posX = 640, .posY = 610}}});
    run(0.2);
    auto* screen = showUniqueDialog<ProvinceMap>();
    run(2);
    const auto countForts = [screen] {
        int forts = 0;
        const std::function<void(const Node&)> count = [&](const Node& node) {
            const auto* picture = dynamic_cast<const ImageView*>(&node);
            forts += picture && picture->getPicture() == "map/league_fort.png";
            for (const auto& child : node.getChildren())
                if (child->isVisible()) count(*child);
        };
        count(*screen);
        return forts;
    };
    EXPECT_EQ(countForts(), 1);
    Probe(screen).click("m_pBtnShowDominion");
    EXPECT_FALSE(Probe(screen).visible("m_pPosCursor"));
    EXPECT_EQ(countForts(), 1);
}

TEST_F(MapScreens, TheProvinceMapTellsWhenAHolyPlaceOpens)
{
    memoryFiles()[CDominionConfig::file] =
        "<r><dominion ID='1' Pos='652:604' Lv='1' TID='w_dominion_1' OpenTime='5184000'/></r>";
    CUserManager::singleton();
    KingdomMap::singleton();
    GetMainPlayer()->setServerId(1);
    enter();
    auto* screen = showUniqueDialog<ProvinceMap>();
    run(1); // the server has told who holds it
    ASSERT_TRUE(screen->findDominion(1));
    const std::string opens = Probe(screen->findDominion(1)).text("m_pDominionName");
    EXPECT_TRUE(opens.starts_with("Opens in")) << opens;
}

TEST_F(MapScreens, AHolyPlaceIsNewUntilSomebodyHoldsIt)
{
    memoryFiles()[CDominionConfig::file] =
        "<r><dominion ID='1' Pos='652:604' Lv='1' TID='w_dominion_1' OpenTime='60'/></r>";
    enterSample();
    const auto kingdom = uint32_t(KingdomMap::singleton().getCurrentServer());
    server.push(
        CMSG_SYNC_SERVER_INFO_LIST{.servers = {{.serverId = kingdom, .openTime = server.now() - 90}}});
    run(0.1);
    auto* screen = showUniqueDialog<ProvinceMap>();
    for (const char* league : {"", "ABC"}) {
        server.push(CMSG_SYNC_ALL_DOMINION_OCCUPY{
            .occupations = {{.dominionId = 1, .ownerLeagueName = league}}, .serverId = int32_t(kingdom)});
        run(1);
        EXPECT_EQ(Probe(screen->findDominion(1)).visible("m_pNodeNewOpenFlag"), !*league) << league;
    }
}

TEST_F(MapScreens, AHolyPlaceShowsItsHolderOrWhatItGives)
{
    memoryFiles()[CDominionConfig::file] =
        "<r><dominion ID='1' Pos='652:604' Lv='1' TID='w_dominion_1' OpenTime='0'/></r>";
    enterSample();
    auto* screen = showUniqueDialog<ProvinceMap>();
    for (const char* league : {"", "ABC"}) {
        server.push(CMSG_SYNC_ALL_DOMINION_OCCUPY{
            .occupations = {{.dominionId = 1, .ownerLeagueName = league}},
            .serverId = int32_t(KingdomMap::singleton().getCurrentServer())});
        run(1);
        Probe place(screen->findDominion(1));
        for (const bool showsGifts : {false, true}) {
            EXPECT_EQ(place.visible("m_pDominionIcon"), showsGifts) << league;
            EXPECT_EQ(place.visible("m_pDefFlag"), !showsGifts && !*league) << league;
            EXPECT_EQ(place.visible("m_pDominionDirFlag"), !showsGifts && *league) << league;
            Probe(screen).click("m_pBtnShowHoly");
        }
    }
}

TEST_F(MapScreens, AGuardLeavesItsTentWhenTheHolyPlaceOpens)
{
    memoryFiles()[CDominionConfig::file] =
        "<r><dominion ID='1' Pos='652:604' Lv='1' TID='w_dominion_1' OpenTime='60'/></r>";
    enterSample();
    ScreenOpeners::singleton();
    auto& map = KingdomMap::singleton();
    server.push(CMSG_SYNC_SERVER_INFO_LIST{
        .servers = {{.serverId = uint32_t(map.getCurrentServer()), .openTime = server.now() - 55}}});
    auto& view = KingdomMapView::singleton();
    view.show();
    view.focusPos({655, 604});
    server.push(CMSG_HOLY_PLACE_MONSTER_SYNC{
        .monsters = {{.objectId = 5, .dominionId = 1, .tileX = 655, .tileY = 604, .hpRate = 5000}},
        .serverId = uint32_t(map.getCurrentServer())});
    run(1);
    MapBaseModel* guard = view.findMapObj(5);
    ASSERT_TRUE(guard);
    Probe ui(guard);
    EXPECT_FALSE(ui.visible("m_pTextName"));
    run(6);
    EXPECT_TRUE(ui.visible("m_pTextName"));
    EXPECT_TRUE(ui.visible("m_pPanel_HP"));
    view.close();
}

TEST_F(OpenMap, ThePanelOfWorksTellsWhereArmiesAre)
{
    const auto first = [] {
        const auto groups = getQueueGroups();
        return std::ranges::find(groups, int(kQueueMarches), &QueueGroup::kind)->slots.at(0);
    };
    map.doMarch(kMarchCamp, {633, 634}, 0, {{1, 300}});
    run(0.3);
    EXPECT_EQ(first().title, "To 633:634");
    run(10);
    EXPECT_EQ(first().hint, tr("map_march_buff_2") + ": 633:634");
}

TEST_F(OpenMap, OnTheirWayHomeTroopsHaveTheSameSign)
{
    const struct {
        EMarchType kind;
        uint8_t home;
    } cases[] = {{kMarchMonster, 102},  {kMarchAttackAfar, 126}, {kMarchTakeDown, 130},
                 {kMarchBoss, 131},     {kMarchDefendFort, 133}, {kMarchFortRallyAttack, 135},
                 {EMarchType(40), 137}, {kMarchHolyMonster, 138}};
    for (const auto& c : cases) {
        CMSG_NOTIFY_OWNER_MARCH own;
        own.march.marchId = 900, own.march.queueId = 1, own.march.marchType = c.home;
        server.push(own);
        run(0.1);
        const auto rows = CMapTimeProgressInfo::getAll();
        ASSERT_EQ(rows.size(), 1u);
        EXPECT_EQ(rows[0].icon, *CClientMapConfig::singleton().getMarchIcon(c.kind)) << int(c.home);
        EXPECT_EQ(getWayHome(c.kind), c.home);
    }
}

TEST_F(OpenMap, WithoutGoldNothingIsBoughtForAMarch)
{
    map.doMarch(kMarchCamp, {640, 650}, 0, {{1, 300}});
    run(1);
    ASSERT_FALSE(map.getOwnerMarches().empty());
    ItemManager::singleton().setShouldShowCostSpeedupMarchTip(false);
    const auto cell = makeCell<MarchSpeedupItemCell>();
    cell->show({map.getOwnerMarches().begin()->first, 1101, 0, 200});
    for (const int64_t gold : {0, 1'000'000}) {
        GetMainPlayer()->setValue(kAttrGold, gold);
        server.sent();
        Probe(cell.get()).click("m_pClickMask");
        EXPECT_EQ(server.sent().find("CMSG_MARCH_USE_ITEM") != std::string::npos, gold > 0);
    }
}

TEST_F(OpenMap, AQuestionAboutAWayEndsWithIt)
{
    constexpr int kHorn = 10304;
    const auto ask = [] { return CUIDialogManager::getUIByName("messagebox_ok"); };
    GetMainPlayer()->setValue(kAttrGold, 1'000'000);
    for (const bool turns : {true, false}) {
        map.doMarch(kMarchCamp, {640, 650}, 0, {{1, 300}});
        run(1);
        const auto& [id, way] = *map.getOwnerMarches().begin();
        const auto leftSec = double(way.job().secondsLeft());
        const auto cell = makeCell<MarchSpeedupItemCell>();
        cell->show({id, 1101, 0, 200});
        Probe(cell.get()).click("m_pClickMask");
        ASSERT_TRUE(ask()->isOpen());
        if (turns) {
            map.useMarchItem(id, KingdomMap::Payment::OwnItem, kHorn);
            run(1.5);
            EXPECT_FALSE(ask()->isOpen()) << "that was for the way there";
        }
        run(leftSec + 1);
        EXPECT_FALSE(ask()->isOpen());
    }
}

TEST_F(OpenMap, WhoGoesBackFromHisTroopsFindsTheirTarget)
{
    GetMainPlayer()->setExtraAttr(kExtraHolyPlaceTimes, 3);
    GetMainPlayer()->setExtraAttr(kExtraHolyPlaceEnd, server.now() + 600);
    server.push(CMSG_HOLY_PLACE_MONSTER_SYNC{
        .monsters = {{.objectId = 5, .dominionId = 1, .tileX = 655, .tileY = 604, .hpRate = 5000}},
        .serverId = uint32_t(map.getCurrentServer())});
    run(1);
    for (const bool marches : {false, true}) {
        showUniqueDialog<HolyMonsterAttackUI>(5);
        Probe(HolyMonsterAttackUI::_getDialog()).click("m_pAtkBtn");
        auto* troops = HeroExpeditionUI::_getDialog();
        ASSERT_TRUE(troops);
        if (marches) {
            troops->getWidgetAsync("0", [](Widget* head) { head->click(); });
            Probe(troops).click("m_pButtonGo");
        } else {
            troops->closeUI();
        }
        EXPECT_EQ(HolyMonsterAttackUI::_getDialog() != nullptr, !marches);
    }
}

TEST_F(OpenMap, WhereAnInvaderStandsCanBeToldByATapOnThePlace)
{
    server.push(CMSG_ALIEN_SYNC{
        .aliens = {{.objectId = 62001, .invasionId = 2, .tileX = 632, .tileY = 634, .hpRemaining = 10'000}},
        .serverId = uint32_t(map.getCurrentServer())});
    run(0.1);
    Probe(showUniqueDialog<AlienAttackUI>(62001)).click("m_pTextCoord");
    EXPECT_TRUE(CSystemTip::_getDialog()) << "who is in no league has nobody to tell";
}

TEST_F(OpenMap, NobodySetsOffAgainstAnInvaderWhoseTimeIsOver)
{
    for (const int64_t leftSec : {60, 0}) {
        server.push(CMSG_ALIEN_SYNC{
            .aliens =
                {{.objectId = 62001,
                  .invasionId = 2,
                  .tileX = 632,
                  .tileY = 634,
                  .hpRemaining = 10'000,
                  .endTime = SSTimer::getServerTime() + leftSec}},
            .serverId = uint32_t(map.getCurrentServer())});
        run(0.1);
        showUniqueDialog<AlienAttackUI>(62001);
        EXPECT_EQ(AlienAttackUI::_getDialog() != nullptr, leftSec > 0);
    }
}

TEST_F(OpenMap, NobodyPaysForAMoveToWhereHisCastleStands)
{
    const auto preview = makeCell<MapCastleMovingModel>(0);
    for (const int tiles : {0, 1}) { // half of it may stay
        preview->setPos(int(map.getSelfPos().x) + tiles, int(map.getSelfPos().y));
        Probe(preview.get()).click("m_pBtnCheck");
        EXPECT_EQ(CMessageBoxChoice::_getDialog() != nullptr, tiles > 0) << tiles;
    }
}

TEST_F(OpenMap, AnArmyOnItsWayHomeIsNotCalledBackAgain)
{
    map.doMarch(kMarchCamp, {640, 650}, 0, {{1, 300}});
    run(1);
    ASSERT_FALSE(map.getOwnerMarches().empty());
    const int64_t id = map.getOwnerMarches().begin()->first;
    showUniqueDialog<CMarchBackUI>(id);
    run(1);
    EXPECT_TRUE(CMarchBackUI::_getDialog());
    constexpr int kHorn = 10304;
    map.useMarchItem(id, KingdomMap::Payment::OwnItem, kHorn);
    run(1);
    ASSERT_TRUE(map.getMarch(id)->isGoingHome());
    EXPECT_FALSE(CMarchBackUI::_getDialog());
}

TEST_F(OpenMap, NobodyIsKingWhileTheThroneIsFoughtFor)
{
    constexpr int64_t kMonthSec = 30 * 86'400;
    server.push(CMSG_SYNC_SERVER_INFO_LIST{
        .servers = {
            {.serverId = uint32_t(map.getCurrentServer()),
             .kingName = "Marrow",
             .openTime = server.now() - kMonthSec}}});
    auto* screen = showUniqueDialog<ProvinceMap>();
    const auto headline = [&](int64_t shieldSec) {
        server.push(CMSG_UPDATE_CITY_DOMINION_DEFEND_TIME{.defendTime = int32_t(server.now() + shieldSec)});
        run(2);
        return Probe(screen).text("m_pText1");
    };
    EXPECT_EQ(headline(600), tr("servermap_king", "Marrow"));
    EXPECT_EQ(headline(-1), tr("servermap_empire_battle_open"));
}

TEST_F(MapScreens, PlacesThatAMarchHasNoRoomForAreLocked)
{
    CUserManager::singleton();
    constexpr int kRoom = 3;
    auto* screen = showUniqueDialog<HeroExpeditionUI>({.marchType = 3, .heroLimit = kRoom});
    for (int i = 1; i <= 5; ++i) {
        Node* place = screen->ui.find(Name<>(numbered("m_pImageHero_bg_%d", i)));
        EXPECT_EQ(place->findByName("m_pImagelock")->isVisible(), i > kRoom) << i;
        EXPECT_EQ(place->findByName("m_pImageAdd")->isVisible(), i <= kRoom) << i;
    }
}

TEST_F(MapScreens, TheLevelToSearchForStandsAboveTheKnob)
{
    CUserManager::singleton();
    constexpr int kFood = 2;
    auto* screen = showUniqueDialog<MapSearchUI>();
    const Node* level = screen->ui.find(Name<>("Text_4"));
    const auto* slider = screen->ui.find(Name<Slider>("m_pLvSlider"));
    for (const int wanted : {1, 2}) {
        screen->onClickItem(kFood, wanted);
        const Rect text = level->getBoundingBox();
        const float knob = slider->getBoundingBox().x + slider->getThumbPosition().x;
        EXPECT_FLOAT_EQ(text.x + text.w / 2, knob) << wanted;
        EXPECT_EQ(slider->getValue() > 0, wanted > 1);
    }
}

TEST_F(MapScreens, WhoSearchesOnceMoreIsStillShownThatItGoesOn)
{
    CUserManager::singleton();
    auto* screen = showUniqueDialog<MapSearchUI>();
    server.delayMs = 5000;
    for (int tap = 0; tap < 2; ++tap) {
        Probe(screen).click("m_pSearchBtn");
        run(1);
        EXPECT_EQ(screen->ui.find(Name<>("m_pSearchBtn"))->getChildren().size(), 1u) << tap;
    }
}

TEST_F(MapScreens, WhoSearchesForSomethingElseByNowIsNotLedAwayByTheFormerAnswer)
{
    CUserManager::singleton();
    constexpr int kFood = 2, kFoodResource = 3;
    auto* screen = showUniqueDialog<MapSearchUI>();
    screen->onClickItem(kFood);
    CMSG_RESPONSE_MONSTER_POS found{.found = 1, .tileX = 5, .tileY = 5};
    server.push(found);
    run(0.1);
    EXPECT_TRUE(MapSearchUI::_getDialog());
    found.searchKind = uint16_t(KingdomMap::SearchKind::Resource), found.searchSubKind = kFoodResource;
    server.push(found);
    run(0.1);
    EXPECT_FALSE(MapSearchUI::_getDialog());
}

TEST_F(MapScreens, NobodyMovesBeforeTheKingdomHasNamedItsPrice)
{
    CUserManager::singleton();
    GetMainPlayer()->setExtraAttr(kExtraMigrationTimes, 3);
    for (const int kingdom : {2, 3}) { // the price of the former is not the other's
        server.once<CMSG_MIGRATE_COST_REQUEST>([](auto&) {});
        auto* screen = showUniqueDialog<ServerMigrateUI>({.server = kingdom});
        run(0.1);
        for (const bool isKnown : {false, true}) {
            if (isKnown) server.push(CMSG_MIGRATE_COST_RETURN{.migrateCost = kingdom});
            run(0.1);
            EXPECT_EQ(screen->ui.find(Name<Widget>("m_pButtonConfirm"))->isEnabled(), isKnown) << kingdom;
            EXPECT_EQ(Probe(screen).visible("m_TextNeedNum"), isKnown) << kingdom;
        }
        screen->closeDirectly();
    }
}

TEST_F(MapScreens, TicketsOfTheShopDoNotOpenANewKingdom)
{
    CUserManager::singleton();
    GetMainPlayer()->setExtraAttr(kExtraMigrationTimes, 1);
    const struct {
        int needed;
        bool isFree, mayGoOn;
    } cases[] = {{1, true, true}, {3, true, false}, {3, false, true}};
    for (const auto& c : cases) {
        auto* screen = showUniqueDialog<ServerMigrateUI>({.server = 2, .isFree = c.isFree});
        server.push(CMSG_MIGRATE_COST_RETURN{.migrateCost = c.needed});
        run(0.1);
        EXPECT_EQ(screen->ui.find(Name<Widget>("m_pButtonConfirm"))->isEnabled(), c.mayGoOn) << c.needed;
        screen->closeDirectly();
    }
}

TEST_F(MapScreens, WhoMovesAwayIsAskedBeforeHeLeavesResourcesBehind)
{
    CUserManager::singleton();
    GetMainPlayer()->setExtraAttr(kExtraMigrationTimes, 1);
    const auto& limit = CGlobalConfig::singleton().MoveServer.ResLimit.front();
    const auto moveWith = [&](int64_t amount) {
        GetMainPlayer()->setValue(int(limit.id), amount);
        server.once<CMSG_MIGRATE_COST_REQUEST>([](auto&) {});
        server.once<CMSG_MOVE_CASTLE>([](auto&) {}); // which would lead into another kingdom
        Probe screen(showUniqueDialog<ServerMigrateUI>({.server = 2}));
        server.push(CMSG_MIGRATE_COST_RETURN{.migrateCost = 1});
        run(0.5);
        server.sent();
        screen.click("m_pButtonConfirm");
        return server.sent();
    };
    EXPECT_NE(moveWith(limit.value), "");
    run();
    EXPECT_EQ(moveWith(limit.value + 1), "");
    Probe(CMessageBoxChoice::_getDialog()).click("m_pButtonYes");
    EXPECT_NE(server.sent(), "");
}

TEST_F(MapScreens, AHigherTowerTellsMoreOfAnEnemy)
{
    memoryFiles()[Building_towerXml::file] = "<r><w ID='6' level='12'/></r>";
    CBuildingDataManager::singleton();
    for (const int16_t tower : {11, 12}) {
        server.push(CMSG_BUILDING_INFO{.buildings = {{.position = 4, .kind = 4, .level = tower}}});
        run();
        const auto cell = makeCell<HeroCellTeamInfo>();
        cell->show({.id = 1, .level = 20, .army_amount = 900, .battle_value = 5400});
        Probe ui(cell.get());
        EXPECT_TRUE(ui.visible("m_pPanelPower")) << "that is always told";
        EXPECT_TRUE(ui.visible("m_pPanelSoldier")) << "and so are the soldiers";
        EXPECT_EQ(ui.visible("m_pTextSoiderNum"), tower == 12) << tower;
    }
}

TEST_F(MapScreens, WhoHoldsABuildingOfOthersSeesWhenItIsDown)
{
    KingdomMap::singleton();
    auto& buildings = CDominionBuildingManager::singleton();
    constexpr uint16_t kX = 10, kY = 20;
    server.push(CMSG_SYNC_DEFEND_INFO{.leagueBuilds = {{.queueId = 3, .targetX = kX, .targetY = kY}}});
    buildings.request_QUERY_lEAGUE_BUILD_DESTORY_INFO(kX, kY);
    server.push(CMSG_SYNC_lEAGUE_BUILD_DESTORY_INFO{
        .posX = kX,
        .posY = kY,
        .endTime = uint64_t(server.now() + 900),
        .valueLeft = 3'000,
        .fullValue = 10'000});
    run();
    const auto row = [] {
        const auto rows = CMapTimeProgressInfo::getAll();
        return rows.size() == 1 ? rows[0] : CMapTimeProgressInfo::Row();
    };
    EXPECT_EQ(row().title, tr("map_march_buff_8"));
    EXPECT_EQ(row().job.secondsLeft(), 900);
    EXPECT_EQ(row().job.totalSec, 3000); // 30 % are left of it
    SLeagueBuildSynInfoBase own{
        .buildingId = 1, .ownerLeagueId = 5, .territoryId = 9101, .posX = kX, .posY = kY, .buildState = 1};
    server.push(CMSG_SELF_LEAGUEBUILD_SYNC{.buildings = {own}});
    run();
    EXPECT_NE(row().title, tr("map_march_buff_8"));
    own.occupierLeagueId = 7;
    server.push(CMSG_UPDATE_LEAGUEBUILD{.building = own});
    run();
    EXPECT_EQ(row().title, tr("map_march_buff_8"));
}

TEST_F(OpenMap, TheMineTellsItsTimeWhereverElseTroopsAre)
{
    enum : uint16_t { kTowerX = 10, kMineX = 30 };
    std::vector<int> asked;
    server.on<CMSG_LEAGUE_BUILD_COLLECT_TIME_REQUEST>([&](auto& request) { asked.push_back(request.posX); });
    server.push(CMSG_SELF_LEAGUEBUILD_SYNC{
        .buildings = {
            {.buildingId = 1, .ownerLeagueId = 5, .territoryId = 9201, .posX = kTowerX, .buildState = 3},
            {.buildingId = 2, .ownerLeagueId = 5, .territoryId = 9301, .posX = kMineX, .buildState = 3}}});
    CMSG_SYNC_DEFEND_INFO out{.leagueBuilds = {{.queueId = 3, .targetX = kTowerX}}};
    server.push(out);
    run(2);
    out.leagueBuilds.push_back({.queueId = 4, .targetX = kMineX});
    server.push(out);
    run(3);
    EXPECT_EQ(asked, std::vector<int>{kMineX});
}

TEST_F(OpenMap, AStoryFollowsItsArmyWhereverItLooksFirst)
{
    constexpr auto kTable = "resource/xml/novice_map_march.xml";
    std::string marches = Files::singleton().readText(kTable);
    const std::string stands = "Follow=\"false\"";
    const size_t last = marches.rfind(stands);
    ASSERT_NE(last, marches.npos);
    memoryFiles()[kTable] = marches.replace(last, stands.size(), "Follow=\"true\"");
    int64_t army = 0;
    const auto heard = map.marchToFollow.connect([&](int64_t march) { army = march; });
    NoviceMap::enter(1);
    view.focusPos(map.getSelfPos());
    run(0.1);
    ASSERT_TRUE(army);
    EXPECT_EQ(view.getMenuObject(), army);
}

TEST_F(OpenMap, NoButtonLeadsOutOfAStory)
{
    auto& game = CGameLogic::singleton();
    const auto answer = std::exchange(game.isInTutorial, [] { return true; });
    Probe bar(CMapSwitchUI::_getDialog());
    EXPECT_TRUE(bar.visible("m_pMainLayer"));
    NoviceMap::enter(1);
    run(0.1);
    EXPECT_FALSE(bar.visible("m_pMainLayer"));
    view.removeMenu();
    Touch touch(0, {384, 683});
    EventDispatcher::singleton().touchBegan(touch);
    EventDispatcher::singleton().touchEnded(touch);
    EXPECT_FALSE(view.hasMenu()) << "he only watches";
    game.isInTutorial = answer; // it has ended there
    view.removeMenu();
    run(1.1);
    EXPECT_TRUE(bar.visible("m_pMainLayer"));
    bar.click("m_pBtnGoHome");
    EXPECT_FALSE(map.getNoviceMapSceneID());
}

TEST_F(OpenMap, FromTheTowerTroopsAreCalledHomeOnlyWhenHeIsSure)
{
    server.push(CMSG_NOTIFY_COLLECT_INFO{
        .totalTime = 600, .remainingTime = 500, .tileX = 613, .tileY = 648, .queueId = 1});
    run(0.1);
    const auto row = makeCell<CWatchTowerQueue>();
    row->show({{}, {.march_type = kMarchGather, .coord_target = {613, 648}}});
    server.sent();
    Probe(row.get()).click("m_pButtonRecall");
    run(0.1);
    EXPECT_EQ(server.sent().find("CMSG_BACK_DEFEND"), std::string::npos);
    Probe(CMessageBoxChoice::_getDialog()).click("m_pButtonYes");
    run(0.1);
    EXPECT_NE(server.sent().find("CMSG_BACK_DEFEND"), std::string::npos);
}

TEST_F(OpenMap, ItsButtonsStandBesideThoseOfTheHud)
{
    const auto column = [](auto* screen) {
        const Node& buttons = *screen->ui.reader.FindController("m_pPanelBtnRight");
        const Vec2 corner = buttons.toWorldSpace({});
        return Rect{corner.x, corner.y, buttons.getContentSize().w, buttons.getContentSize().h};
    };
    EXPECT_FALSE(column(showUniqueDialog<CMainUI>()).intersects(column(showUniqueDialog<CMapSwitchUI>())));
}

TEST_F(OpenMap, TheTroopsThatWereChosenAreMarked)
{
    server.push(CMSG_SYNC_DEFEND_INFO{
        .leagueBuilds = {{.queueId = 3, .targetX = 10}, {.queueId = 4, .targetX = 30}}});
    run(2);
    Probe ui(showUniqueDialog<CMapSwitchUI>());
    const auto marked = [&] {
        std::vector<bool> marks;
        for (auto* row : ui.cells<CMapTimeProgressInfo>("m_pLayerCollcettime"))
            marks.push_back(row->ui.find(Name<>("m_pCheckEffRootNode"))->isVisible());
        return marks;
    };
    EXPECT_EQ(marked(), (std::vector{false, false}));
    for (const int row : {1, 0}) {
        CMapTimeProgressInfo::goTo(CMapTimeProgressInfo::getAll()[size_t(row)]);
        EXPECT_EQ(marked(), (std::vector{row == 0, row == 1}));
    }
}

TEST_F(OpenMap, BelowTheListOfArmiesTheMapIsTapped)
{
    server.push(CMSG_SYNC_DEFEND_INFO{.leagueBuilds = {{.queueId = 3, .targetX = 10}}});
    run(2);
    const ListView* list = CMapSwitchUI::_getDialog()->ui.find(Name<ListView>("m_pLayerCollcettime"));
    ASSERT_TRUE(list && list->isVisible());
    Touch touch(0, list->toWorldSpace({list->getContentSize().w / 2, 40}));
    EventDispatcher::singleton().touchBegan(touch);
    EventDispatcher::singleton().touchEnded(touch);
    EXPECT_TRUE(view.hasMenu());
    view.removeMenu();
}

TEST_F(OpenMap, TheListOfArmiesStaysFoldedThroughALostConnection)
{
    const CMSG_SYNC_DEFEND_INFO troops{.leagueBuilds = {{.queueId = 3, .targetX = 10}}};
    server.push(troops);
    run(2);
    Probe bar(CMapSwitchUI::_getDialog());
    bar.click("m_pImageHorse");
    const std::string folded = bar.text("m_pTextHorse");
    map.onQuickLogin();
    server.push(troops);
    run(2);
    EXPECT_FALSE(bar.visible("m_pLayerCollcettime"));
    EXPECT_EQ(bar.text("m_pTextHorse"), folded);
}

TEST_F(OpenMap, AKingPaysOnlyForAnotherName)
{
    const auto kingdom = uint32_t(GetMainPlayer()->getServerId());
    server.push(CMSG_SYNC_SERVER_INFO_LIST{.servers = {{.serverId = kingdom, .serverName = "Pennywold"}}});
    run();
    auto* screen = showUniqueDialog<CServerMapChangeCountryName>();
    const std::pair<std::string, bool> cases[] = {
        {"Pennywold", false}, {"Pennywold ", false}, {"    ", false}, {"Spoonshire", true}};
    for (const auto& [name, asks] : cases) {
        screen->ui.find(Name<TextField>("m_pTextField"))->setText(name);
        Probe(screen).click("m_pBtnGold");
        auto* refusal = CSystemTip::_getDialog();
        EXPECT_EQ(!refusal, asks) << name;
        if (refusal) refusal->closeDirectly();
    }
}

TEST_F(OpenMap, WhatWasAskedForStaysAwayWhereThePlayerHasLeft)
{
    server.delayMs = 1000;
    for (const bool stays : {true, false}) {
        auto* screen = showUniqueDialog<CFindCoordinatesUI>();
        Taps::singleton().during([] { CFavoriteManager::singleton().sendMsgToRequestFavoriteInfo(); });
        run(0.5);
        if (!stays) UIManager::singleton().touched(), screen->closeDirectly();
        run(1);
        EXPECT_EQ(CFavoriteUI::_getDialog() != nullptr, stays);
        if (auto* list = CFavoriteUI::_getDialog()) list->closeDirectly();
    }
    server.push(CMSG_FAVORITE_INFO_RETURN{}); // nobody knows why
    run(1);
    EXPECT_TRUE(CFavoriteUI::_getDialog());
}

TEST_F(OpenMap, ANewBannerIsToldWhenItFlies)
{
    const auto kingdom = uint32_t(GetMainPlayer()->getServerId());
    const auto tell = [&](uint8_t banner) {
        server.push(CMSG_SYNC_SERVER_INFO_LIST{.servers = {{.serverId = kingdom, .bannerId = banner}}});
        run(1);
    };
    server.earn(kAttrGold, 100'000);
    tell(1);
    server.on<CMSG_CHANGE_SERVER_FLAG_REQUEST>([](auto&) {});
    showUniqueDialog<CServerMapBanner>()->setBannerID(2);
    Probe(CServerMapBanner::_getDialog()).click("m_pBtnGold");
    auto* question = dynamic_cast<CMessageBoxConfirm*>(CUIDialogManager::getUIByName("messagebox_ok"));
    ASSERT_TRUE(question);
    Probe(question).click("m_pButtonConfirm");
    tell(1); // something else about the kingdom
    EXPECT_TRUE(CServerMapBanner::_getDialog());
    tell(2);
    EXPECT_FALSE(CServerMapBanner::_getDialog());
}

TEST_F(MapScreens, ARallyThatSetsOffTellsWhenItStrikes)
{
    LeagueDataManager::singleton();
    server.on<CMSG_QUERY_BUILDUP_BATTLE_ATK_TIME>([this](auto& request) {
        server.push(CMSG_SYNC_BUILDUP_BATTLE_ATK_TIME{
            .battleId = request.battleId, .attackTime = uint32_t(server.now() + 60)});
    });
    for (const int gathersSec : {5, -5}) { // it has set off before he looks
        const int64_t rally = 700 + gathersSec;
        server.push(CMSG_SYNC_LEAGUE_BATTLE_COUNT{
            .battles = {{uint64_t(rally), 1}}, .markedBattles = {{uint64_t(rally), 1}}});
        server.push(CMSG_SYNC_LEAGUE_BATTLE_INFO_NEW{
            .buildupBattles = {
                {.battleId = rally,
                 .buildupType = 1,
                 .gatherEndTime = uint32_t(server.now() + gathersSec),
                 .attackers = {{.playerId = 9, .playerName = "Maria"}},
                 .defenders = {{.playerId = 8, .playerName = "Robert"}}}}});
        run();
        Probe ui(showUniqueDialog<LeagueWarRallyUI>(true));
        const auto count = [&] { return ui.cells<LeagueWarRallyCell>("m_pPanelTableView").size(); };
        run(1);
        EXPECT_EQ(count(), 1u);
        run(10);
        EXPECT_EQ(count(), 1u) << "it is on its way now";
        run(60);
        EXPECT_EQ(count(), 0u);
    }
}
