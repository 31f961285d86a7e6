#include "Base/DateTime.h"
#include "Logic/Activity/Wars/COverlordActivityManager.h"
#include "Logic/Activity/Wars/OverlordBuffWarManager.h"
#include "Logic/PlayerUser.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Tests/UI/Gallery.h"
#include "Tests/UI/Samples/LeagueSamples.h"
#include "UI/Competition/LeagueWar/ActivityOverlordApplyUI.h"
#include "UI/Competition/LeagueWar/ActivityOverlordRewardUI.h"

namespace {

// The pages of the leagues' war, an hour after a battle or in one.
class LeagueWarScreens : public ScreenTest {
protected:
    LeagueWarScreens()
    {
        useSample(kEnglish);
        COverlordActivityManager::singleton();
        OverlordBuffWarManager::singleton();
        liveInLeague();
    }
    void tellWar(int64_t passed)
    {
        server.push(CMSG_SYNC_LEAGUE_BATTLEFIELD_ACTION{
            .beginTime = uint64_t(server.now() - passed),
            .endTime = uint64_t(server.now() + 50 * kDaySec),
            .battlePhaseTime = kDaySec,
            .claimTime = 2 * kDaySec,
            .matchTime = 60,
            .roundTime = 8 * kHourSec});
        server.push(CMSG_LEAGUE_BATTLEFIELD_ACTIVITY_VIEW_RETURN{
            .leagueScore = 620, .personalScore = 85, .matched = true, .rewardClaimable = true});
        run();
        server.sent();
    }
};

} // namespace

TEST_F(LeagueWarScreens, ARewardOfEachReachedRowIsChosenAndAskedForOnce)
{
    tellWar(9 * 3600);
    Probe ui(showUniqueDialog<ActivityOverlordRewardUI>(0));
    const auto rows = ui.cells<COverlordGuildRewardDataCell>("m_pRewardListView1_2");
    ASSERT_EQ(rows.size(), 3u); // 100, 500 and 2,000 points
    EXPECT_FALSE(rows[2]->IsEnabled());
    Probe first(rows[0]), second(rows[1]);
    first.click("m_pCheckBoxBg2");
    ui.click("m_pClaimRewardBtn");
    EXPECT_EQ(server.sent(), ""); // the second row is open
    second.click("m_pCheckBoxBg1");
    second.click("m_pCheckBoxBg2");
    first.click("m_pCheckBoxBg2"); // not that one
    EXPECT_EQ(rows[0]->GetCheckedBoxIndex(), -1);
    first.click("m_pCheckBoxBg1");
    server.once<CMSG_LEAGUE_BATTLEFIELD_GET_REWARD_REQUEST>([](auto&) {}); // no answer yet
    ui.click("m_pClaimRewardBtn");
    ui.click("m_pClaimRewardBtn");
    EXPECT_EQ(server.sent(), "CMSG_LEAGUE_BATTLEFIELD_GET_REWARD_REQUEST [ 0 1 ] 0");
    server.push(CMSG_LEAGUE_BATTLEFIELD_GET_REWARD_RETURN{.result = 0});
    run();
    EXPECT_FALSE(ui.cells<COverlordGuildRewardDataCell>("m_pRewardListView1_2")[0]->IsEnabled());
}

TEST_F(LeagueWarScreens, ThePageFollowsTheStages)
{
    tellWar(50);
    Probe ui(showUniqueDialog<ActivityOverlordApplyUI>());
    EXPECT_TRUE(ui.visible("m_pMarchingPanel"));
    run(11);
    EXPECT_TRUE(ui.visible("m_pRuningPanel"));
    EXPECT_TRUE(ui.visible("m_pEnterBtn"));
    server.push(CMSG_SYN_ATTRIBUTE_CHANGE{.attributeNumber = kAttrMap, .value = 1});
    server.push(CMSG_SYS_LEAGUE_BATTLEFIELD_INFO{.enterTimes = 1});
    run();
    EXPECT_TRUE(ui.visible("m_pLeaveBtn"));
    EXPECT_FALSE(ui.visible("m_pEnterBtn"));
}
