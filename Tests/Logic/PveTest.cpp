/*
 * Plays stages against the server and checks that stars are rewarded once, both per stage and per
 * day. Requests go out through MessageSubject or PVEManager, run() lets the answers arrive, and
 * the fixture's listeners keep the latest of each kind for the expectations. Rewards are measured
 * as differences in the bag, so what the player already owns does not matter.
 */
#include "Logic/Bag/ItemManager.h"
#include "Logic/Battle/PVEManager.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/Map/PveMsg.h"
#include "Tests/Directories.h"
#include "Tests/World.h"

namespace {

class Pve : public World {
protected:
    Pve()
    {
        // The sample files have to be in place, and the listeners and the item manager have to
        // exist, before enter() starts the game.
        Files::singleton().setResourceRoots({kSampleDir, kSampleDir + "resource/"});
        auto& subject = MessageSubject::singleton();
        subject.registerListener<CMSG_PVE_CHALLENGE_RETURN>(this, [this](auto& m) { challenge = m; });
        subject.registerListener<CMSG_SYNC_PVE_CHAPTER_INFO>(
            this, [this](auto& m) { chapters = m.chapters; });
        subject.registerListener<CMSG_PVE_BATTLE_RESULE_RETURN>(this, [this](auto& m) { won = m.won; });
        ItemManager::singleton();
        enter();
    }
    // The listeners hold this fixture's address and the subject is a singleton, so they must go
    // before the fixture does.
    ~Pve() override { MessageSubject::singleton().unregisterListener(this); }
    int count(int item) const { return ItemManager::singleton().getItemCount(item); }
    CMSG_PVE_CHALLENGE_RETURN challenge;
    std::vector<PVE_CHAPTER> chapters;
    // Neither 0 nor 1, so a missing answer cannot pass for a lost or a won battle.
    int won = -1;
};

} // namespace

TEST_F(Pve, AStageIsFoughtAndEachStarRewardedOnce)
{
    MessageSubject::singleton().send(CMSG_PVE_CHALLENGE_REQUEST{.troops = {{{1, 300}, {2, 200}}}});
    run();
    ASSERT_EQ(challenge.troops.size(), 2u);
    // The second entry, {2, 200}, comes back with its 200 men and the server's details of soldier
    // and hero.
    EXPECT_EQ(challenge.troops[1].soldierId, 4003);
    EXPECT_EQ(challenge.troops[1].soldierCount, 200);
    EXPECT_EQ(challenge.troops[1].heroLevel, 15);
    EXPECT_EQ(challenge.troops[1].heroAttribute, 6);
    const int grain = count(10001), chests = count(10009);
    // Totals since the start, not gains per battle. No star gives nothing, the first gives 3
    // grain, three stars add a chest, and the same result again adds neither.
    const struct {
        uint8_t stars;
        int grain, chests;
    } cases[] = {{0, 0, 0}, {1, 3, 0}, {3, 3, 1}, {3, 3, 1}};
    for (const auto& c : cases) {
        MessageSubject::singleton().send(
            CMSG_PVE_BATTLE_RESULE_REQUEST{.isPve = 1, .stageId = 1003, .stars = c.stars});
        run();
        EXPECT_EQ(won, c.stars > 0);
        EXPECT_EQ(count(10001) - grain, c.grain) << int(c.stars);
        EXPECT_EQ(count(10009) - chests, c.chests) << int(c.stars);
    }
    ASSERT_EQ(chapters.size(), 1u);
    // Stage 1003 is kept under 3 within its chapter.
    EXPECT_EQ(chapters[0].stars, (std::map<uint32_t, uint8_t>{{3, 3}}));
}

TEST_F(Pve, TheStarsOfADayAreRewardedOnce)
{
    PVEManager& stages = PVEManager::singleton();
    using Reward = PVEManager::Reward;
    EXPECT_EQ(stages.getDailyRewardState(), Reward::None);
    stages.refreshChapterInfo(1, 1, 3);
    stages.refreshChapterInfo(1, 1, 1); // the best counts
    EXPECT_EQ(stages.getStarTotal(), 3);
    ASSERT_EQ(stages.getDailyRewardState(), Reward::Ready);
    const int grain = count(10001);
    // Both requests leave before any answer can arrive, yet only one grain may come of them.
    stages.requestPveDialyReward(stages.getDailyRewardStage());
    stages.requestPveDialyReward(stages.getDailyRewardStage());
    run();
    EXPECT_EQ(count(10001) - grain, 1);
    EXPECT_EQ(stages.getDailyRewardState(), Reward::Taken);
    stages.refreshChapterInfo(1, 2, 3);
    stages.refreshChapterInfo(1, 3, 3);
    EXPECT_EQ(stages.getDailyRewardState(), Reward::TakenWithMoreStars);
    // The new day clears what was taken but not the stars, so a reward is ready at once.
    server.push(CMSG_TIME_REFRESH{.refreshType = 1});
    run();
    EXPECT_EQ(stages.getDailyRewardState(), Reward::Ready);
}
