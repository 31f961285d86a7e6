#include "Protocol/Events/DailySignMsg.h"
#include "Tests/World.h"

TEST_F(World, VipBoxesAreClosedAgainTheNextDay)
{
    int mask = -1;
    MessageSubject::singleton().registerListener<CMSG_VIP_BOX_INFO_RETURN>(this, [&](auto& m) { mask = m.receivedMask; });
    const auto ask = [&] {
        MessageSubject::singleton().send(CMSG_VIP_BOX_INFO_REQUEST{});
        run();
        return mask;
    };
    memoryFiles()["xml/vip_reward.xml"] = R"(<b><Box BoxID="1" UnlockVipLv="0" OpenTime="60"/></b>)";
    MessageSubject::singleton().send(CMSG_OPEN_VIP_BOX{.boxMask = 1});
    run();
    EXPECT_EQ(ask(), 1);
    sleep(86400);
    EXPECT_EQ(ask(), 0);
}
