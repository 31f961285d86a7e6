#include "Config/Dominion.h"
#include "Config/Map.h"
#include "Config/XmlFile.h"
#include "Engine/Effects/Particles.h"
#include "Engine/Events/EventDispatcher.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tutorial/ScriptWords.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/Map/MarchKinds.h"
#include "Render/RenderMgr.h"
#include "Tests/UI/Probe.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/UIManager.h"
#include "UI/Map/KingdomMapLine.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Map/MapGround.h"
#include "UI/Map/MapWays.h"
#include "UI/Map/Models/CMapBossModel.h"
#include "UI/Map/Models/MapPlacementModel.h"
#include "UI/Map/Province/ProvinceMap.h"

namespace {
class MapModels : public ScreenTest {
protected:
    MapModels()
    {
        enterSample();
        ScreenOpeners::singleton();
        view().show();
        run(0.1);
    }
    ~MapModels() override { view().close(); }
    static KingdomMapView& view() { return KingdomMapView::singleton(); }
    void sendMarch(int kind, int64_t owner, int64_t target = 0) // along a row, slowly
    {
        SMarchSyncInfo march;
        march.marchId = kMarch, march.ownerId = owner, march.marchType = uint8_t(kind), march.speed = 1;
        march.srcTileX = march.srcTileY = march.destTileY = kTile, march.destTileX = kTile + 40;
        march.marchParam = std::to_string(target);
        server.push(CMSG_SYNC_MARCH_NEW{.marches = {march}, .marchArmies = {{}}, .rallyArmies = {{}}});
        run(0.1);
    }
    static constexpr int64_t kMarch = 78;
    static constexpr uint16_t kTile = 632;
};
} // namespace

TEST(MapLife, HasTwoDecimalsOrNone)
{
    const struct {
        int hundredths;
        const char *onMap, *inWindow, *ofPlace;
    } cases[] = {
        {1, "0.01", "0", "0.01"},
        {101, "1.01", "1", "1.01"},
        {1001, "10.01", "10.01", "10.01"},
        {8250, "82.50", "82.50", "82.50"},
        {6400, "64", "64", "64.00"}};
    for (const auto& c : cases) {
        const float percent = float(c.hundredths) / 100;
        EXPECT_EQ(getLifeText(percent), c.onMap);
        EXPECT_EQ(getLifeText(percent, 0.01f), c.inWindow);
        EXPECT_EQ(getLifeText(percent, -1), c.ofPlace);
    }
}

TEST_F(MapModels, AHarbourIsNoWayToTheTilesBehindIt)
{
    constexpr int64_t kHarbour = 79;
    const auto* row = CHarborConfig::singleton().getConfig(1);
    ASSERT_TRUE(row);
    view().focusPos({row->Pos.x, row->Pos.y});
    server.push(CMSG_HARBOR_SYNC{
        .harbors = {{.objectId = kHarbour, .harborId = 1}},
        .serverId = uint32_t(KingdomMap::singleton().getCurrentServer())});
    run(1);
    const MapBaseModel* model = view().findMapObj(kHarbour);
    ASSERT_TRUE(model && model->covers(MapGround::singleton().toScreen(*model, {0, 60})));
    Touch touch(0, MapGround::singleton().toScreen(*model, {0, 60}));
    EventDispatcher::singleton().touchBegan(touch);
    EventDispatcher::singleton().touchEnded(touch);
    EXPECT_FALSE(view().hasMenu());
}

TEST_F(MapModels, AnInvaderIsSeenWhereTheOneBeforeHimWas)
{
    constexpr int64_t kInvader = 77;
    const auto isSeen = [&] {
        const MapBaseModel* model = view().findMapObj(kInvader);
        return model && model->isVisible();
    };
    for (const int staysSec : {3, 60}) {
        server.push(CMSG_ALIEN_SYNC{
            .aliens =
                {{.objectId = kInvader,
                  .invasionId = 1,
                  .tileX = 632,
                  .tileY = 632,
                  .endTime = server.now() + staysSec}},
            .serverId = uint32_t(KingdomMap::singleton().getCurrentServer())});
        run(1);
        EXPECT_TRUE(isSeen());
        run(5);
        EXPECT_EQ(isSeen(), staysSec > 5);
    }
}

TEST_F(MapModels, ACamelThatHasComeToItsPlaceMayBeDrivenAgain)
{
    constexpr int64_t kCamel = 77;
    const auto isDriven = [] {
        const MapObject* camel = KingdomMap::singleton().getObjects().find(kCamel);
        return camel && camel->as<SCamelSyncInfoBase>()->camelState;
    };
    server.push(CMSG_CAMEL_SYNC{
        .camels = {{.objectId = kCamel, .camelState = 1, .tileX = kTile, .tileY = kTile}},
        .serverId = uint32_t(KingdomMap::singleton().getCurrentServer())});
    view().focusPos({kTile, kTile});
    run(1);
    ASSERT_TRUE(isDriven());
    SMarchSyncInfo march;
    march.marchId = kMarch, march.marchType = kMarchCaravan, march.speed = 1000;
    march.srcTileX = kTile + 1, march.destTileX = march.srcTileY = march.destTileY = kTile;
    server.push(CMSG_SYNC_MARCH_NEW{.marches = {march}, .marchArmies = {{}}, .rallyArmies = {{}}});
    run(0.5);
    EXPECT_TRUE(isDriven());
    run(2);
    EXPECT_FALSE(isDriven());
}

TEST_F(MapModels, TroopsAreTappedBeforeTheFieldThatTheyCross)
{
    constexpr int64_t kField = 77;
    server.push(CMSG_RESOURCE_SYNC{
        .resources = {{.objectId = kField, .resourceId = 301, .tileX = kTile, .tileY = kTile}},
        .serverId = uint32_t(KingdomMap::singleton().getCurrentServer())});
    run(0.1);
    view().focusPos({kTile, kTile});
    run(1);
    const auto tap = [&] { // the menu's object
        view().removeMenu();
        run(0.5);
        Touch touch(0, MapGround::singleton().toScreen(*view().findMapObj(kField), {0, 20}));
        EventDispatcher::singleton().touchBegan(touch);
        EventDispatcher::singleton().touchEnded(touch);
        run(0.1);
        return view().getMenuObject();
    };
    EXPECT_EQ(tap(), kField);
    sendMarch(kMarchAttack, 2001);
    EXPECT_EQ(tap(), kMarch);
}

TEST_F(MapModels, ARingCoversNoName)
{
    constexpr int64_t kStranger = 2001;
    server.push(CMSG_CASTLE_SYNC{
        .castles = {{.objectId = kStranger, .tileX = kTile, .tileY = kTile, .playerName = "Grumbold"}},
        .serverId = uint32_t(KingdomMap::singleton().getCurrentServer())});
    run(0.1);
    view().focusPos({kTile, kTile});
    run(1);
    const auto isNamed = [&] {
        return view().findMapObj(kStranger)->ui.find(Name<>("m_pLayerName"))->getScaleX() > 0;
    };
    EXPECT_TRUE(isNamed());
    view().openMenuAt(kTile, kTile);
    EXPECT_FALSE(isNamed());
    view().removeMenu();
    EXPECT_TRUE(isNamed());
}

TEST_F(MapModels, TroopsOnAFieldAreCalledHomeFromTheirKingdomOnly)
{
    constexpr int kNextDoor = 2, kStranger = 5001;
    server.push(CMSG_NOTIFY_COLLECT_INFO{
        .totalTime = 600, .remainingTime = 500, .tileX = kTile, .tileY = kTile, .queueId = 1});
    for (const int kingdom : {0, kNextDoor}) {
        SCOPED_TRACE(kingdom);
        KingdomMap::singleton().enableSync(kingdom);
        server.push(CMSG_RESOURCE_SYNC{
            .resources =
                {{.objectId = 77,
                  .resourceId = 301,
                  .tileX = kTile,
                  .tileY = kTile,
                  .occupierId = kingdom ? kStranger : int64_t(GetMainPlayer()->getQoxID())}},
            .serverId = uint32_t(KingdomMap::singleton().getCurrentServer())});
        run(0.1);
        view().openMenuAt(kTile, kTile);
        EXPECT_TRUE(view().findForGuide("menu_0"));
        EXPECT_EQ(view().findForGuide("menu_1") != nullptr, kingdom != kNextDoor);
        view().removeMenu();
    }
}

TEST_F(MapModels, ATapMeantForGatheringCallsNobodyHome)
{
    int calledHome = 0;
    server.on<CMSG_BACK_DEFEND>([&](auto&) { ++calledHome; });
    server.on<CMSG_QUERY_MAP>([](auto&) {}); // it knows no such field
    view().focusPos({kTile, kTile});
    const auto field = [&](uint32_t speed) {
        server.push(CMSG_RESOURCE_SYNC{
            .resources =
                {{.objectId = 77, .resourceId = 301, .tileX = kTile, .tileY = kTile, .collectSpeed = speed}},
            .serverId = uint32_t(KingdomMap::singleton().getCurrentServer())});
        run(0.1);
    };
    for (const bool comesMeanwhile : {true, false}) {
        if (comesMeanwhile) field(0), view().openMenuAt(kTile, kTile), run(1);
        server.push(CMSG_NOTIFY_COLLECT_INFO{
            .totalTime = 600, .remainingTime = 500, .tileX = kTile, .tileY = kTile, .queueId = 1});
        field(7);
        if (!comesMeanwhile) view().openMenuAt(kTile, kTile), run(0.5); // it unfolds
        const Widget* second = view().findForGuide("menu_1");
        ASSERT_TRUE(second);
        const Size size = second->getContentSize();
        Touch touch(0, second->toWorldSpace({size.w / 2, size.h / 2}));
        EventDispatcher::singleton().touchBegan(touch);
        EventDispatcher::singleton().touchEnded(touch);
        run(0.1);
        EXPECT_EQ(calledHome, comesMeanwhile ? 0 : 1);
        view().removeMenu();
    }
}

static const KingdomMapLine* lastLine(const Node& node)
{
    const KingdomMapLine* last = dynamic_cast<const KingdomMapLine*>(&node);
    for (const auto& child : node.getChildren())
        if (const auto* line = lastLine(*child)) last = line;
    return last;
}

TEST_F(MapModels, WhoMarchesToADominionIsAnEnemyAsLongAsItIsTheLeagues)
{
    constexpr int kDominion = 3;
    CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW league{.league = {.leagueId = 501}};
    league.members.push_back({.playerId = GetMainPlayer()->getQoxID(), .memberRank = 2});
    server.push(league);
    sendMarch(kMarchDominionRallyAttack, 2999, kDominion);
    const auto colour = [] {
        const KingdomMapLine* line = lastLine(*UIManager::singleton().getMainScene());
        return line && !line->getChildren().empty() ? line->getChildren()[0]->getColor() : Color{};
    };
    const auto colourFor = [](KingdomMap::Relation relation) {
        return CClientMapConfig::singleton().getMarchLineColorInfo(int(relation))->colour;
    };
    for (const bool isOurs : {false, true, false, true}) {
        server.push(CMSG_SYNC_OWNER_DOMINION_ID{.changeKind = !isOurs, .dominionIds = {kDominion}});
        run(0.1);
        EXPECT_EQ(colour(), colourFor(isOurs ? KingdomMap::Relation::Hostile : KingdomMap::Relation::Other));
    }
    KingdomMap::singleton().enableSync(2); // there the same number is another league's
    sendMarch(kMarchDominionRallyAttack, 2999, kDominion);
    EXPECT_EQ(colour(), colourFor(KingdomMap::Relation::Other));
}

TEST_F(MapModels, APlaceWhereNothingStandsIsShownToo)
{
    goToPlace({0, 640, 641}, Arrival::Taps);
    run(1);
    EXPECT_TRUE(view().hasMenu());
}

TEST_F(MapModels, TheMenuOfAMarchIsAwaitedAsLongAsItMarches)
{
    CMSG_NOTIFY_OWNER_MARCH own;
    own.march.marchId = kMarch, own.march.ownerId = int64_t(GetMainPlayer()->getQoxID()), own.march.speed = 1;
    own.march.srcTileX = own.march.srcTileY = own.march.destTileY = kTile, own.march.destTileX = kTile + 40;
    for (const bool ends : {true, false}) {
        server.push(own);
        run(0.1);
        view().showMarch(kMarch); // the server has not told yet where it is
        if (ends) server.push(CMSG_NOTIFY_MARCH_END{.marchId = kMarch, .returned = 1, .silent = 1});
        run(0.1);
        sendMarch(kMarchAttack, own.march.ownerId);
        EXPECT_EQ(view().hasMenu(), !ends);
        server.push(CMSG_SYNC_REMOVE_MARCH{.marchId = kMarch, .immediate = 1});
        run(0.1);
    }
}

TEST_F(MapModels, AFightIsSeenThoughTheServerKnowsItsEnd)
{
    constexpr int64_t kMonster = 77;
    uint16_t free = kTile;
    while (KingdomMap::singleton().getObject(free, kTile))
        ++free;
    const auto kingdom = unsigned(KingdomMap::singleton().getCurrentServer());
    server.push(CMSG_MONSTER_SYNC{
        .monsters = {{.objectId = kMonster, .monsterId = 1003, .tileX = free, .tileY = kTile}},
        .serverId = uint16_t(kingdom)});
    run(1);
    ASSERT_TRUE(view().findMapObj(kMonster));
    server.push(CMSG_MONSTER_DIE{.objectId = kMonster, .serverId = kingdom});
    run(0.5);
    SMarchSyncInfo march;
    march.marchId = kMarch, march.ownerId = int64_t(GetMainPlayer()->getQoxID());
    march.marchType = kMarchMonster;
    march.destTileX = free, march.srcTileX = uint16_t(free + 1), march.srcTileY = march.destTileY = kTile;
    march.speed = 1, march.travelled = 1000; // it is there
    server.push(CMSG_SYNC_MARCH_NEW{.marches = {march}, .marchArmies = {{}}, .rallyArmies = {{}}});
    for (const bool fights : {true, false}) {
        run(fights ? 1 : 5);
        view().showMarch(kMarch);
        EXPECT_EQ(view().hasMenu(), fights);
    }
}

static bool isOn(MapBaseModel* model, Name<> part)
{
    const Node* node = model ? model->ui.find(part) : nullptr;
    return node && node->isVisible();
}

TEST_F(MapModels, WhoTakesSomethingDownStaysUntilItIsGone)
{
    constexpr int64_t kStatue = 77;
    const auto tell = [&] {
        server.push(CMSG_PLACEMENT_SYNC{
            .placements = {{.objectId = kStatue, .placementId = 1, .tileX = kTile, .tileY = kTile}},
            .serverId = uint32_t(KingdomMap::singleton().getCurrentServer())});
        run(1);
        return dynamic_cast<MapPlacementModel*>(view().findMapObj(kStatue));
    };
    MapPlacementModel* statue = tell();
    ASSERT_TRUE(statue);
    EXPECT_TRUE(isOn(statue, "m_pNorEffect"));
    statue->updateState(MapPlacementModel::IsTakenDown);
    tell(); // whoever looks there is told again
    EXPECT_FALSE(isOn(statue, "m_pNorEffect"));
}

TEST_F(MapModels, ATentOfNobodyHasNoPlate)
{
    constexpr int64_t kTent = 77;
    for (const int64_t owner : {2001, 0}) {
        server.push(CMSG_STATION_SYNC{
            .stations = {{.objectId = kTent, .ownerId = owner, .tileX = kTile, .tileY = kTile}},
            .serverId = uint32_t(KingdomMap::singleton().getCurrentServer())});
        run(1);
        view().focusPos(view().getCenterPos() + Vec2{1, 0});
        run(0.1);
        EXPECT_EQ(isOn(view().findMapObj(kTent), "m_pLayerName"), owner != 0);
    }
}

TEST_F(MapModels, ASkinIsDrawnByItsEffectsOrByItsPicture)
{
    constexpr int64_t kCastle = 77;
    const struct {
        const char* skin;
        bool hasEffects, isPicture;
    } cases[] = {{"", true, true}, {"1,0,0", true, false}, {"1,0,0", false, true}, {"10001,0,0", true, true}};
    for (const auto& c : cases) {
        Particles::setEnabled(c.hasEffects);
        server.push(CMSG_CASTLE_SYNC{
            .castles =
                {{.objectId = kCastle,
                  .castleLevel = 5,
                  .tileX = kTile,
                  .tileY = kTile,
                  .decorationList = c.skin}},
            .serverId = uint32_t(KingdomMap::singleton().getCurrentServer())});
        run(1);
        EXPECT_EQ(isOn(view().findMapObj(kCastle), "m_pLayerModel"), c.isPicture) << c.skin;
    }
    Particles::setEnabled(true);
}

TEST_F(MapModels, ADominionOfAStoryHasAnotherNameAndBurns)
{
    const auto* row = CDominionConfig::singleton().getConfig(3);
    view().focusPos({float(row->x), float(row->y)});
    const auto show = [&](unsigned kingdom) {
        server.push(CMSG_DOMINION_SYNC{
            .dominions = {{.objectId = 3, .dominionConfigId = 3, .stateFlags = 2, .leagueName = "Old Mill"}},
            .serverId = kingdom});
        run(1);
        MapBaseModel* model = view().findMapObj(3);
        return model && isOn(model, "m_pEffBurn") ? Probe(model).text("m_pTextName") : "";
    };
    EXPECT_EQ(show(unsigned(KingdomMap::singleton().getCurrentServer())), "");
    KingdomMap::singleton().enterNoviceMap(1);
    EXPECT_EQ(show(KingdomMap::kStory), "Old Mill");
}

TEST_F(MapModels, WhoSpeaksAgainHasOneBubble)
{
    constexpr int64_t kCastle = 77;
    server.push(CMSG_CASTLE_SYNC{
        .castles = {{.objectId = kCastle, .castleLevel = 5, .tileX = kTile, .tileY = kTile}},
        .serverId = uint32_t(KingdomMap::singleton().getCurrentServer())});
    run(1);
    MapBaseModel* castle = view().findMapObj(kCastle);
    ASSERT_TRUE(castle);
    const Node* plates = castle->ui.find(Name<>("m_pLayerName"))->getParent();
    const size_t silent = plates->getChildren().size();
    for (const char* words : {"Well", "Well then"}) {
        view().buildingSay(kCastle, 1, 0, words);
        EXPECT_EQ(plates->getChildren().size(), silent + 1) << words;
    }
    run(5);
    EXPECT_EQ(plates->getChildren().size(), silent);
}

TEST_F(MapModels, AStoryOnTheProvinceMapHasNoFrame)
{
    server.push(CMSG_SYNC_SERVER_INFO_LIST{
        .servers = {
            {.serverId = uint32_t(KingdomMap::singleton().getCurrentServer()), .kingName = "Marrow"}}});
    auto* screen = showUniqueDialog<ProvinceMap>();
    run(2);
    EXPECT_TRUE(Probe(screen).visible("m_pPanelKing"));
    screen->initForTutorialStory(1);
    run(2);
    for (const char* part : {"m_pPanelKing", "m_pTextName", "m_pBtnClose", "m_pSelfCursor"})
        EXPECT_FALSE(Probe(screen).visible(part)) << part;
    EXPECT_TRUE(Probe(screen).visible("m_pPanelFlag"));
}

TEST_F(MapModels, OneRisesFromTheLandAndSinksToIt)
{
    const auto isMapSeen = [] { return RenderMgr::singleton().getCameraGround()->isVisible(); };
    auto* screen = showUniqueDialog<ProvinceMap>();
    EXPECT_GT(screen->getScaleX(), 5);
    EXPECT_TRUE(isMapSeen());
    run(2);
    EXPECT_EQ(screen->getScaleX(), 1);
    EXPECT_EQ(screen->toWorldSpace({}), Vec2());
    EXPECT_FALSE(isMapSeen());
    Probe(screen->findDominion(3)).click("m_pBtnDominionIcon");
    EXPECT_FALSE(ProvinceMap::_getDialog());
    EXPECT_TRUE(isMapSeen());
    EXPECT_TRUE(screen->getParent());
    run(2);
    const auto* row = CDominionConfig::singleton().getConfig(3);
    EXPECT_LT(view().getCenterPos().distance({float(row->x), float(row->y)}), 1);
}

TEST_F(MapModels, TheSignOfHisCastleLeadsThereAndTheNameOfACityToIt)
{
    constexpr int kThrone = 4001; // no other name hides its own
    const auto* throne = CDominionConfig::singleton().getConfig(kThrone);
    const Vec2 places[] = {KingdomMap::singleton().getSelfPos(), {float(throne->x), float(throne->y)}};
    for (const Vec2 place : places) {
        view().focusPos({640, 610});
        auto* screen = showUniqueDialog<ProvinceMap>();
        run(2);
        if (place == places[0])
            Probe(screen).click("m_pSelfCursor");
        else
            Probe(screen->findDominion(kThrone)).click("m_pDominionNameBg");
        run(2);
        EXPECT_LT(view().getCenterPos().distance(place), 1);
    }
}

TEST_F(MapModels, AStoryPutsABannerInPlaceOfAFlag)
{
    auto* screen = showUniqueDialog<ProvinceMap>();
    run(2);
    ProvinceDominionCell* dominion = screen->findDominion(3);
    dominion->showOwner("Old Mill", "SPN", 17);
    memoryFiles()["xml/step.xml"] = "<step id='3' banner='icons/flag.png' fade='0.5'/>";
    const table::XmlFile step("xml/step.xml");
    ScriptAction::find("StorySetProvinceMapBanner")->begin({step.root()});
    run(1);
    const auto& shown = dominion->ui.find(Name<>("m_pDominionDirFlag"))->getChildren();
    ASSERT_EQ(shown.size(), 1u);
    const auto* banner = dynamic_cast<const ImageView*>(shown.front().get());
    ASSERT_TRUE(banner);
    EXPECT_EQ(banner->getPicture(), "icons/flag.png");
    EXPECT_EQ(banner->getOpacity(), 255);
}

TEST_F(MapModels, FingersOnMarksMoveAndZoomTheProvinceMapToo)
{
    auto* screen = showUniqueDialog<ProvinceMap>();
    run(2);
    auto* land =
        dynamic_cast<OffsetScrollView*>(screen->ui.find(Name<>("m_pPanelFlag"))->getChildren().front().get());
    ASSERT_TRUE(land);
    const Size view = land->getContentSize();
    const Vec2 middle = land->toWorldSpace({view.w / 2, view.h / 2});
    const Node* mark = nullptr;
    for (auto* cell : Probe(screen).cells<ProvinceDominionCell>("m_pPanelFlag")) {
        const Node* button = cell->ui.find(Name<>("m_pBtnDominionIcon"));
        const Size size = button->getContentSize();
        if (button->toWorldSpace({size.w / 2, size.h / 2}).distance(middle) < 200) mark = button;
    }
    ASSERT_TRUE(mark);
    const Size size = mark->getContentSize();
    const Vec2 onMark = mark->toWorldSpace({size.w / 2, size.h / 2}), way{60, 60};
    const auto move = [](Touch& finger, Vec2 to) {
        finger.moveTo(to, to);
        EventDispatcher::singleton().touchMoved(finger);
    };
    const float before = land->getOffset().x, zoom = land->getZoom();
    Touch first(0, onMark), second(1, onMark - way * 3);
    EventDispatcher::singleton().touchBegan(first);
    move(first, onMark + way);
    EXPECT_EQ(land->getOffset().x, before + way.x);
    EventDispatcher::singleton().touchBegan(second);
    move(first, onMark + way * 2);
    EXPECT_GT(land->getZoom(), zoom);
    EventDispatcher::singleton().touchEnded(first);
    EventDispatcher::singleton().touchEnded(second);
    EXPECT_TRUE(ProvinceMap::_getDialog()) << "nothing was tapped";
}

TEST_F(MapModels, NamesOnTheProvinceMapDoNotLieOnEachOther)
{
    auto* screen = showUniqueDialog<ProvinceMap>();
    run(1);
    for (const bool isNear : {false, true}) {
        if (isNear) Probe(screen).click("m_pLayerBtn_2");
        run(1);
        std::vector<Rect> seen;
        size_t all = 0;
        for (const auto& [id, row] : CDominionConfig::singleton().getAllConfig(0)) {
            ProvinceDominionCell* cell = screen->findDominion(id);
            all += cell != nullptr;
            if (!cell || !Probe(cell).visible("m_pDominionName")) continue;
            const Rect place = cell->getNamePlace();
            for (const Rect& other : seen)
                EXPECT_FALSE(other.intersects(place)) << id;
            seen.push_back(place);
        }
        EXPECT_EQ(seen.size() == all, isNear);
    }
}
