/*
 * Checks that what the server keeps survives a new login: the throne, the chat, VIP progress and
 * league data. A test notes what the client shows, changes something or lets time pass, comes back
 * through comeAgain() and compares. Much of what is read is the client's own copy, so a request
 * and a run() come before reading it where it has to be fresh.
 */
#include "Base/DateTime.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/League/KnownLeagues.h"
#include "LocalServer/League/Membership.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/Dominion/CDominionMemberManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Store/CItemShopManager.h"
#include "Protocol/Events/DailySignMsg.h"
#include "Protocol/Social/RedEnvelopesMsg.h"
#include "Tests/Logic/AtHome.h"

// After a new login the game shows what it showed before.
namespace {
class Return : public AtHome {
protected:
    // A failed ASSERT leaves only this helper and not the test that called it, so the checks after
    // it still run.
    void comeAgain()
    {
        game.reloadGame();
        login();
        ASSERT_EQ(game.getGameState(), E_Game_State::InGame);
    }
};
} // namespace

TEST_F(Return, TheKingIsDismissedOnlyByAWar)
{
    constexpr int kCook = 2;
    auto& posts = CDominionMemberManager::singleton();
    // Asks the server anew each time before reading the holder, so the result is not left over
    // from an earlier call.
    const auto king = [&] {
        posts.requestDominionPlace(kThrone);
        run();
        return posts.getHolder(kThrone, {.PlaceID = int(kKingsPost.second), .PlaceType = 1}).playerId;
    };
    const uint64_t self = GetMainPlayer()->getQoxID();
    const int officials = posts.countOfficials(kThrone);
    EXPECT_EQ(king(), self);
    EXPECT_EQ(posts.countOfficials(kThrone), officials) << "a slave is none";
    // Neither dismissing himself nor taking another post may cost him the throne, now or after
    // coming back.
    posts.dismissPlayer(kThrone, self);
    posts.grantPlayer(kThrone, kCook, self);
    run();
    EXPECT_EQ(king(), self);
    comeAgain();
    EXPECT_EQ(king(), self);
}

TEST_F(Return, EnvelopesStayInTheChat)
{
    MessageSubject::singleton().send(
        CMSG_SEND_LUCKY_GIFT_REQUEST{.channel = 1, .totalCount = 2, .totalGold = 10, .message = "Sweets!"});
    run(2);
    const auto envelopes = [] {
        std::vector<std::string> texts;
        // The extra data is compared as a whole string, so a line with any further field in it
        // would not be counted.
        for (const ChatChannel channel : {eCC_World, eCC_League})
            for (const auto& line : ChatManager::singleton().getHistoryByChannel(channel))
                if (line.strExtend == R"({"type":18})") texts.push_back(line.strContent);
        return texts;
    };
    const auto before = envelopes();
    EXPECT_EQ(before.size(), 2u); // one is Marrow's
    // Coming back twice also shows an envelope that is added once more, or lost, with each login.
    for (int login = 0; login < 2; ++login) {
        comeAgain();
        EXPECT_EQ(envelopes(), before);
    }
}

TEST_F(Return, TheNextVisitBringsWhatTheVipLevelSays)
{
    constexpr int kVipPoints = 10;
    const auto next = [] { return CItemShopManager::singleton().getVipEveryDayLoginInfo().nextPoints; };
    const auto before = next();
    server.earn(kVipPoints, 100'000);
    // The login info is the client's copy; this request brings it up to date after the points were
    // earned.
    MessageSubject::singleton().send(CMSG_VIP_BOX_INFO_REQUEST{});
    run();
    const auto now = next();
    EXPECT_GT(now, before);
    comeAgain();
    EXPECT_EQ(next(), now);
}

TEST_F(Return, WhoHasWrittenToTheLeagueHasLookedInSince)
{
    for (int day = 0; day < 7; ++day) {
        for (const auto& line : ChatManager::singleton().getHistoryByChannel(eCC_League)) {
            // The writer may not be found among the members. Such a line counts like an offline
            // time of 0 and passes.
            const auto* writer = LeagueDataManager::singleton().getMember(line.un64SenderId);
            const int64_t left = writer ? int64_t(writer->lastOfflineTime) : 0;
            EXPECT_TRUE(!left || left >= line.tSendTime) << line.strName << ": " << line.strContent;
        }
        // A day passes while the player is away, so the next round can look at newer lines and
        // newer offline times.
        sleep(kDaySec);
        comeAgain();
    }
}

TEST_F(Return, ALeagueAsksOfOthersWhatItSaidBeforeHeJoinedIt)
{
    for (const size_t index : {0, 1, 2}) {
        const SLeagueInfo before = describeKnown(server, index);
        // Takes the player out of his league, in later rounds the one joined just before, so that
        // he can join the next.
        ownLeague(server).id = 0;
        ASSERT_TRUE(joinLeague(server, before.leagueId));
        const SLeagueInfo now = describeOwnLeague(server);
        EXPECT_EQ(now.joinLevelLimit, before.joinLevelLimit) << now.leagueName;
        EXPECT_EQ(now.joinPowerLimit, before.joinPowerLimit) << now.leagueName;
        EXPECT_EQ(now.declaration, before.declaration);
    }
}
