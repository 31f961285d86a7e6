#include "Config/Map.h"
#include "Engine/Events/EventDispatcher.h"
#include "Logic/PlayerUser.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/Map/MarchKinds.h"
#include "Tests/UI/Probe.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/UIManager.h"
#include "UI/Map/KingdomMapLine.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Map/MapGround.h"
#include "UI/Map/Models/MapBaseModel.h"

TEST_F(ScreenTest, AnInvaderIsSeenWhereTheOneBeforeHimWas)
{
    constexpr int64_t kInvader = 77;
    enterSample();
    ScreenOpeners::singleton();
    KingdomMapView& view = KingdomMapView::singleton();
    view.show();
    run(0.1);
    const auto isSeen = [&] {
        const MapBaseModel* model = view.findMapObj(kInvader);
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
    view.close();
}

TEST_F(ScreenTest, TroopsAreTappedBeforeTheFieldThatTheyCross)
{
    constexpr int64_t kField = 77, kMarch = 78;
    constexpr uint16_t kTile = 632;
    enterSample();
    ScreenOpeners::singleton();
    KingdomMapView& view = KingdomMapView::singleton();
    view.show();
    run(0.1);
    server.push(CMSG_RESOURCE_SYNC{
        .resources = {{.objectId = kField, .resourceId = 301, .tileX = kTile, .tileY = kTile}},
        .serverId = uint32_t(KingdomMap::singleton().getCurrentServer())});
    run(0.1);
    view.focusPos({kTile, kTile});
    run(1);
    const auto tap = [&] { // the menu's object
        view.removeMenu();
        run(0.5);
        Touch touch(0, MapGround::singleton().toScreen(*view.findMapObj(kField), {0, 20}));
        EventDispatcher::singleton().touchBegan(touch);
        EventDispatcher::singleton().touchEnded(touch);
        run(0.1);
        return view.getMenuObject();
    };
    EXPECT_EQ(tap(), kField);
    SMarchSyncInfo march;
    march.marchId = kMarch, march.ownerId = 2001, march.marchType = kMarchAttack, march.speed = 1;
    march.srcTileX = march.srcTileY = march.destTileY = kTile, march.destTileX = kTile + 40;
    server.push(CMSG_SYNC_MARCH_NEW{.marches = {march}, .marchArmies = {{}}, .rallyArmies = {{}}});
    run(0.1);
    EXPECT_EQ(tap(), kMarch);
    view.close();
}

static const KingdomMapLine* lastLine(const Node& node)
{
    const KingdomMapLine* last = dynamic_cast<const KingdomMapLine*>(&node);
    for (const auto& child : node.getChildren())
        if (const auto* line = lastLine(*child)) last = line;
    return last;
}

TEST_F(ScreenTest, WhoMarchesToADominionIsAnEnemyAsLongAsItIsTheLeagues)
{
    constexpr int kDominion = 3;
    enterSample();
    CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW league{.league = {.leagueId = 501}};
    league.members.push_back({.playerId = GetMainPlayer()->getQoxID(), .memberRank = 2});
    server.push(league);
    ScreenOpeners::singleton();
    KingdomMapView& view = KingdomMapView::singleton();
    view.show();
    run(0.1);
    SMarchSyncInfo march;
    march.marchId = 78, march.ownerId = 2999, march.marchType = kMarchDominionRallyAttack, march.speed = 1;
    march.srcTileX = march.srcTileY = march.destTileY = 632, march.destTileX = 672;
    march.marchParam = std::to_string(kDominion);
    server.push(CMSG_SYNC_MARCH_NEW{.marches = {march}, .marchArmies = {{}}, .rallyArmies = {{}}});
    run(0.1);
    const KingdomMapLine* line = lastLine(*UIManager::singleton().getMainScene());
    ASSERT_TRUE(line && !line->getChildren().empty());
    const Node& strip = *line->getChildren()[0];
    const auto colourFor = [](KingdomMap::Relation relation) {
        return CClientMapConfig::singleton().getMarchLineColorInfo(int(relation))->colour;
    };
    for (const bool isOurs : {false, true, false}) {
        server.push(CMSG_SYNC_OWNER_DOMINION_ID{.changeKind = !isOurs, .dominionIds = {kDominion}});
        run(0.1);
        EXPECT_EQ(
            strip.getColor(),
            colourFor(isOurs ? KingdomMap::Relation::Hostile : KingdomMap::Relation::Other));
    }
    view.close();
}
