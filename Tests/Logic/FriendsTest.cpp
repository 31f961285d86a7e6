#include "Config/Xml/Friends.h"

#include "App/AuthManager.h"
#include "Base/DateTime.h"
#include "Config/Global.h"
#include "Config/Language.h"
#include "Config/Version.h"
#include "Engine/Core/Files.h"
#include "LocalServer/County.h"
#include "LocalServer/League/KnownLeagues.h"
#include "Logic/CGameLogic.h"
#include "Logic/Chat/GroupChatManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Friends/CFacebookManager.h"
#include "Logic/Friends/CRankManager.h"
#include "Logic/Friends/CRedEnvelopesManager.h"
#include "Logic/Friends/CSocialityManager.h"
#include "Logic/Friends/FriendsManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Mail/CMailManager.h"
#include "Logic/PlayerUser.h"
#include "Protocol/Account/SystemMsg.h"
#include "Tests/Directories.h"
#include "Tests/HttpServer.h"
#include "Tests/World.h"

namespace {
class FriendsTest : public World {
protected:
    FriendsTest()
    {
        Files::singleton().setResourceRoots({kSampleDir, kSampleDir + "resource/"});
        GetMainPlayer()->setLoginID(1001, false);
        CBuildingDataManager::singleton();
        friends.getApplyCount();
        CMailManager::singleton();
        GroupChatManager::singleton();
        enter(); // with a castle
        server.sent();
    }
    FriendsManager& friends = FriendsManager::singleton();
};
} // namespace

TEST_F(FriendsTest, TheLastFriendCanGo)
{
    server.push(CMSG_SYNC_FRIEND{.friendIds = {5}});
    run();
    EXPECT_TRUE(friends.isMyFriend(5));
    server.push(CMSG_SYNC_FRIEND{});
    run();
    EXPECT_EQ(friends.getNumOfFriends(), 0u);
}

TEST_F(FriendsTest, AGiftThatWasRefusedCanBeSentAgain)
{
    friends.requestFriendList();
    run();
    ASSERT_GE(friends.getFriends().size(), 2u);
    const uint64_t id = friends.getFriends()[0].playerId;
    server.once<CMSG_FRIEND_SEND_GIFT_REQUEST>(
        [&](auto& m) { server.push(CMSG_FRIEND_SEND_GIFT_RETURN{.result = 4, .playerId = m.playerId}); });
    friends.requestSendGift(id);
    run();
    EXPECT_EQ(friends.getSendGiftCount(), 0);
    friends.requestSendGift(0);
    run();
    EXPECT_FALSE(friends.isCanSendGiftToFriend());
    EXPECT_EQ(friends.getSendGiftCount(), int(friends.getNumOfFriends()));
}

TEST_F(FriendsTest, ASearchThatALostConnectionCutIsMadeAgain)
{
    int heard = 0;
    listen(friends.foundChanged, [&] { ++heard; });
    server.once<CMSG_FRIEND_SEARCH_REQUEST>([](auto&) {});
    friends.requestSearchFriend("Pike");
    run();
    for (int login = 0; login < 2; ++login) {
        CGameLogic::singleton().userInfoComplete();
        run();
        EXPECT_EQ(heard, 1);
    }
}

TEST_F(FriendsTest, AGiftOnItsWayKeepsNoOtherFriendWaiting)
{
    friends.requestFriendList();
    run();
    for (size_t i = 0; i < 2; ++i)
        friends.requestSendGift(friends.getFriends().at(i).playerId);
    run();
    EXPECT_EQ(friends.getSendGiftCount(), 2);
}

TEST_F(FriendsTest, NobodyIsAskedBeforeTheCastleIsHighEnough)
{
    server.push(CMSG_SYNC_FRIEND_APPLY_COUNT{.count = 2});
    run();
    EXPECT_EQ(friends.getApplyCount(), 2);
    CGlobalConfig::singleton().GameFriend.level = 99;
    EXPECT_EQ(friends.getApplyCount(), 0) << "he couldn't answer them";
    tips.clear();
    friends.requestApplyForMakeFriend(uint64_t(County::kGrumbold.id), "");
    EXPECT_EQ(tips, std::vector<std::string>{"friend_text_level_limit1"});
}

TEST_F(FriendsTest, OthersRefuseHaveNoRoomAndGo)
{
    friends.requestApplyForMakeFriend(uint64_t(County::kGrumbold.id), "");
    run(5);
    EXPECT_FALSE(friends.isMyFriend(uint64_t(County::kGrumbold.id)));
    EXPECT_FALSE(friends.hasInvited(uint64_t(County::kGrumbold.id))); // he may be asked again

    const uint64_t lonely = wanderers().front();
    friends.requestApplyForMakeFriend(lonely, "");
    run(5);
    EXPECT_TRUE(friends.isMyFriend(lonely));
    for (int week = 0; week < 3; ++week) {
        sleep(kWeekSec);
        enter();
    }
    run(1);
    EXPECT_FALSE(friends.isMyFriend(lonely)); // he has waited for a gift too long
    EXPECT_EQ(friends.getNumOfFriends(), 2u);
    EXPECT_FALSE(CMailManager::singleton().getMailGroup(kMailNotice).empty()); // and says so
    EXPECT_GT(friends.getApplyCount(), 1);                                     // others would like to be one
}

TEST_F(FriendsTest, PeopleComeAndGoInGroups)
{
    const auto& groups = GroupChatManager::singleton();
    const auto people = [&] { return groups.getGroup(1)->heads.size(); };
    const auto before = people();
    const auto nextDay = [&] {
        server.obey("/groups");
        run();
    };
    nextDay();
    EXPECT_EQ(people(), before + 1);
    nextDay();
    EXPECT_EQ(people(), before);
    nextDay();
    EXPECT_EQ(groups.getGroups().size(), 2u); // somebody has asked the player in
    nextDay();
    nextDay();
    EXPECT_EQ(groups.getGroups().size(), 1u); // and goes on without him
    const auto& letters = CMailManager::singleton().getMailGroup(kMailNotice);
    EXPECT_TRUE(std::ranges::any_of(
        letters, [](const MailPtr& mail) { return mail->info.title == tr("grpchat_text_share_byeyou"); }));
}

TEST_F(FriendsTest, AGiftCodeWorksOnce)
{
    const auto redeem = [&](const std::string& code) {
        const std::string answer =
            server.answerWeb("GET /code?game=1&player=1001&code=" + code + " HTTP/1.1\r\n\r\n");
        return answer.substr(answer.rfind('{'));
    };
    EXPECT_EQ(redeem("PUDDING"), R"({"succ":-51})");
    EXPECT_EQ(redeem("SOUP"), R"({"succ":1})");
    EXPECT_EQ(redeem("soup"), R"({"succ":-61})") << "it is the same";
    run();
    EXPECT_FALSE(CMailManager::singleton().getMailGroup(kMailNotice).front()->info.accessory.empty());
}

TEST_F(FriendsTest, EveryPageOfTheSiteIsThere)
{
    const std::string site = "http://127.0.0.1:8080";
    int pages = 0;
    for (const char* language : {"en", "ar"}) {
        const std::string text =
            Files::singleton().readText("resource/local/url_android/url_" + std::string(language) + ".xml");
        for (size_t at = 0; (at = text.find(site, at)) != text.npos;) {
            at += site.size();
            const std::string path = text.substr(at, text.find_first_of("?\"", at) - at);
            if (path == "/graph" || path.starts_with("/report/"))
                continue; // its lists; what the game has told
            EXPECT_TRUE(server.answerWeb("GET " + path + " HTTP/1.1\r\n\r\n").starts_with("HTTP/1.1 200"))
                << path;
            ++pages;
        }
    }
    EXPECT_GT(pages, 20);
}

TEST_F(FriendsTest, WhoIsAcceptedIsAFriendAndAsksNoMore)
{
    friends.requestApplyList();
    run();
    ASSERT_EQ(friends.getApplications().size(), 1u);
    EXPECT_EQ(friends.getApplyCount(), 0); // he sees it
    const uint64_t id = friends.getApplications()[0].playerId;
    friends.requestAcceptApplication(id);
    run();
    EXPECT_TRUE(friends.isMyFriend(id));
    EXPECT_EQ(friends.getApplyCount(), 0);
    friends.requestDeleteFriend(id);
    run();
    EXPECT_FALSE(friends.isMyFriend(id));
}

TEST_F(FriendsTest, WhoWasAFriendCanBeAskedAgain)
{
    friends.requestSearchFriend("");
    run();
    const auto found = [&] {
        return std::ranges::find_if(
            friends.getFound(), [&](const auto& one) { return !friends.isMyFriend(one.playerId); });
    };
    ASSERT_NE(found(), friends.getFound().end());
    const uint64_t id = found()->playerId;
    friends.requestApplyForMakeFriend(id, "");
    EXPECT_TRUE(found()->applied);
    run(5); // he says yes
    ASSERT_TRUE(friends.isMyFriend(id));
    friends.requestDeleteFriend(id);
    run();
    ASSERT_EQ(found()->playerId, id);
    EXPECT_FALSE(found()->applied);
}

TEST_F(FriendsTest, WhoAgreedDuringABrokenConnectionCanBeAskedAgainWhenHeHasGone)
{
    constexpr uint64_t kShy = 77;
    server.once<CMSG_FRIEND_APPLY_ADD_REQUEST>([](auto&) {});
    friends.requestApplyForMakeFriend(kShy, "");
    server.push(CMSG_SYNC_FRIEND{.friendIds = {kShy}});
    server.push(CMSG_SYNC_FRIEND_DEL{.friendIds = {kShy}});
    run();
    EXPECT_FALSE(friends.hasInvited(kShy));
}

TEST_F(FriendsTest, ARankIsThePlaceInTheList)
{
    SRankList list;
    listen(CRankManager::singleton().rankCame, [&](const SRankList& came) { list = came; });
    server.push(CMSG_RANK_INFO_RETURN{
        .rankType = kRankDonation,
        .ownRank = 4,
        .ranks = {
            {.id = 7, .value = 10},
            {.id = 8, .value = 30},
            {.id = 1001, .value = 30},
            {.id = 8, .value = 30}}});
    run();
    ASSERT_EQ(list.rows.size(), 3u); // nobody twice
    EXPECT_EQ(list.rows[1].rank, 2); // although he gave as much as the first one
    EXPECT_EQ(list.own.rank, 2);
    EXPECT_EQ(list.rows[2].rank, 3);
}

TEST_F(FriendsTest, AListOfLeaguesHoldsThoseOfTheChosenLanguage)
{
    SRankList list;
    listen(CRankManager::singleton().rankCame, [&](const SRankList& came) { list = came; });
    server.on<CMSG_RANK_INFO_REQUEST>([&](auto& request) {
        server.push(CMSG_RANK_INFO_RETURN{
            .rankType = request.rankType,
            .ownRank = -5,
            .ranks = {{.id = 1}, {.id = 2}, {.id = 3}},
            .languages = {kArabic, 0, kEnglish}});
    });
    for (const auto& [language, leagues] : std::map<int, size_t>{{0, 3}, {kArabic, 1}, {kTurkish, 0}}) {
        CRankManager::singleton().requestRank(kRankLeague, language);
        run();
        EXPECT_EQ(list.rows.size(), leagues) << language;
        EXPECT_EQ(list.own.rank, -5) << "only the server knows what it means";
    }
}

TEST_F(FriendsTest, AnInviteCodeNeedsItsNumber)
{
    auto& invites = CSocialityManager::singleton();
    const struct {
        const char *code, *sent;
    } cases[] = {
        {"", ""},
        {"VK", ""},
        {"vk12", ""},
        {"VK1001", ""}, // his own
        {"VK5000000000", "CMSG_FB_INVITE_REWARD_REQUEST 5000000000"},
    };
    for (const auto& c : cases) {
        server.once<CMSG_FB_INVITE_REWARD_REQUEST>([](auto&) {});
        invites.RequestInviteReward(c.code);
        EXPECT_EQ(server.sent(), c.sent) << c.code;
    }
}

TEST_F(FriendsTest, ARedEnvelopeEndsWithItsTime)
{
    auto& envelopes = CRedEnvelopesManager::singleton();
    const int64_t now = server.now();
    server.push(CMSG_LUCKY_GIFT_INFO_RETURN{
        .gifts = {{.giftId = 1, .endTime = now + 30}, {.giftId = 2, .endTime = now + 10}}});
    run();
    EXPECT_EQ(envelopes.getValidOrdinaryGiftNum(), 2u);
    EXPECT_EQ(envelopes.getRunning()[0].giftId, 1u);
    server.sent();
    run(12);
    EXPECT_EQ(server.sent(), "CMSG_LUCKY_GIFT_END_TIME_REQUEST [ 2 ]");
    EXPECT_EQ(envelopes.getValidOrdinaryGiftNum(), 1u);
    EXPECT_FALSE(CRedEnvelopesManager::isEnough({.count = 5, .gold = 49})); // ten for each, at least
    EXPECT_TRUE(CRedEnvelopesManager::isEnough({.count = 5, .gold = 50}));
}

TEST_F(FriendsTest, AnOpenedEnvelopeStaysOpenAfterARestart)
{
    auto& envelopes = CRedEnvelopesManager::singleton();
    const uint64_t self = GetMainPlayer()->getQoxID();
    CMSG_SYS_LUCKY_GIFT_DETAILED_INFO detail{.base = {.giftId = 7, .totalCount = 2}};
    detail.receivers[self].playerId = self;
    server.push(detail);
    run();
    envelopes.OnGameReloaded();
    EXPECT_FALSE(envelopes.isGot(7));
    server.push(CMSG_LUCKY_GIFT_INFO_RETURN{});
    run();
    EXPECT_TRUE(envelopes.isGot(7));
}

TEST_F(FriendsTest, TheKingsNextEnvelopeIsSeenByWhoMissedItsBeginning)
{
    auto& envelopes = CRedEnvelopesManager::singleton();
    server.push(CMSG_LUCKY_GIFT_TIMEOUT{.giftId = CONST_LUCKYGIFT_KING_ID});
    run();
    server.push(CMSG_LUCKY_GIFT_INFO_RETURN{
        .kingGiftReceivable = 1,
        .gifts = {{.giftId = CONST_LUCKYGIFT_KING_ID, .totalCount = 5, .endTime = server.now() + 30}}});
    run();
    EXPECT_TRUE(envelopes.isKingGiftCanReceive());
}

TEST_F(FriendsTest, ARedEnvelopeForTheLeagueStaysWithWhoHasLeftIt)
{
    auto& envelopes = CRedEnvelopesManager::singleton();
    const SRedEnvelope envelope{.channel = 2, .count = 1, .gold = 10};
    LeagueDataManager::singleton();
    const uint64_t self = GetMainPlayer()->getQoxID();
    server.push(CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW{.league = {.leagueId = 501}});
    server.push(CMSG_SYNC_LEAGUE_MEMBER_NEW{.member = {.playerId = self, .memberRank = 2}});
    run();
    EXPECT_TRUE(envelopes.requestSendLuckyGift(envelope));
    server.push(CMSG_NOTIFY_LEAGUE_MEMBER_LEAVE{.playerId = self});
    run();
    EXPECT_FALSE(envelopes.requestSendLuckyGift(envelope)); // the question was still open
}

// The social network

namespace {
class Facebook : public World {
protected:
    void answer(const std::string& body, const std::function<bool()>& isDone)
    {
        m_body = body;
        CUrlConfig::singleton().setGraphUrl(m_web.address("graph").c_str());
        ask();
        for (int i = 0; i < 5000 && !isDone(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1)); // for the real socket
            MainThread::run();
        }
    }
    std::function<void()> ask;
    std::string path;
    CFacebookManager& facebook = CFacebookManager::singleton();

private:
    std::string m_body;
    HttpServer m_web{[this](const HttpServer::Request& request) {
        path = request.path;
        return HttpServer::ok(m_body);
    }};
};
} // namespace

TEST_F(Facebook, FriendsComeInPages)
{
    std::string told;
    const auto came = [&](const std::string& next, const std::vector<FacebookUser>& friends, int tag) {
        told = std::to_string(tag) + ' ' + next;
        for (const auto& one : friends)
            told += '|' + one.id + ' ' + one.name + ' ' + one.pictureUrl;
    };
    ask = [&] { facebook.RequestInvitableFriends(came, "", 3); };
    facebook.FetchFacebookToken([](auto&) {});
    AuthManager::singleton().onFetchToken("key");
    answer(
        R"({"data":[{"id":"1","name":"Ann","picture":{"data":{"url":"u"}}},{"id":"2"},7],"paging":{"next":"n"}})",
        [&] { return !told.empty(); });
    EXPECT_EQ(told, "3 n|1 Ann u|2  |  ");
    EXPECT_EQ(path, "graph/v5.0/me/invitable_friends?limit=50&access_token=key");
    told.clear();
    answer(R"({"data":[]})", [&] { return !told.empty(); });
    EXPECT_EQ(told, "3 ");
}

TEST_F(Facebook, AnInvitationTellsWhoseItIs)
{
    std::string told;
    ask = [&] {
        facebook.RequestApprequests(
            [&](const std::string&, const std::vector<FacebookApprequest>& requests) {
                for (const auto& one : requests)
                    told += std::to_string(one.dataKind) + '=' + one.dataText + ';';
            },
            "");
    };
    answer(
        R"({"data":[{"application":{"id":"another game"},"data":"0 5"},{"data":"0 123"},
            {"data":"soup"},{"data":"7 two words"}]})",
        [&] { return !told.empty(); });
    EXPECT_EQ(told, "0=123;-1=soup;7=two words;");
}
