#include "Tests/UI/Probe.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Map/KingdomMapView.h"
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
