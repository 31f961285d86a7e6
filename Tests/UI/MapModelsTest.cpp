#include "Engine/Events/EventDispatcher.h"
#include "Protocol/Map/MarchKinds.h"
#include "Tests/UI/Probe.h"
#include "UI/Foundation/ScreenOpeners.h"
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
