// What wives and children bring at home, the player sees.
#include "Base/DateTime.h"
#include "LocalServer/Lord/Bag.h"
#include "Protocol/Account/LoginMsg.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/Family/ChildMsg.h"
#include "Protocol/Family/WifeMsg.h"
#include "Tests/LocalServer/CityAtHome.h"

// Each test plays one exchange at home with the family: it registers listeners that gather what
// the answers bring, sends its requests, lets run() bring the answers and then compares the
// gathered values with the expected ones. The listeners write into local variables of the test,
// keyed by this, so each test unregisters them at its end. Two tests also send the same request
// again, as if an answer had got lost, and check that the second one changes nothing in the
// account.
TEST_F(CityAtHome, WhatAWifeGivesForHerFavourIsShown)
{
    constexpr int kAnnelin = 1, kCake = 10502, kForLevel4 = 10009;
    std::map<int, int> shown;
    auto& messages = MessageSubject::singleton();
    // Rewards can come by two kinds of message. Both listeners add to one map, so the sums below
    // hold whichever way a reward came.
    messages.registerListener<CMSG_REWARD_BOX>(this, [&](const auto& m) {
        for (const auto& [item, count] : m.rewards)
            shown[item] += count;
    });
    messages.registerListener<CMSG_WIFE_BEDROOM_NUM_RETURN>(this, [&](const auto& m) {
        for (const auto& [item, count] : m.rewards)
            shown[int(item)] += int(count);
    });
    addItems(server, kCake, 100);
    messages.send(CMSG_WIFE_SEND_GIFT_REQUEST{.wifeId = kAnnelin, .itemId = kCake, .count = 9});
    run();
    // The whole map is compared, so a reward of another item would fail here, too. After the
    // second request one item alone is looked up, and others may come with it.
    EXPECT_EQ(shown, (std::map<int, int>{{kForLevel4, 4}}));
    shown.clear();
    messages.send(CMSG_WIFE_BEDROOM_NUM_REQUEST{.wifeId = kAnnelin, .count = 400});
    run();
    EXPECT_EQ(shown[kForLevel4], 5) << "with what the game brings";
    messages.unregisterListener(this);
}

TEST_F(CityAtHome, ADateWhoseEndIsAskedForTwiceIsPaidOnce)
{
    constexpr int kRose = 10501, kBegin = 11001, kLast = 11104;
    std::vector<int64_t> shown;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_WIFE_DATE_ANSWER_RETURN>(this, [&](const auto& m) {
        for (const auto& [item, count] : m.rewards)
            shown.push_back(count);
    });
    // A reference, not a copy: it shows the bag's count as it is after run(), while before keeps
    // the old number.
    const int& roses = server.data<Bag>("Item").counts[kRose];
    const int before = roses;
    // Each date is begun once and its end asked for twice. Two dates with two answers of 2 roses
    // make four entries in shown, but the bag grows by 2 * 2 = 4, not 8.
    for (const int date : {1, 2}) {
        messages.send(
            CMSG_WIFE_DATE_ANSWER_REQUEST{.wifeId = 1, .appointmentId = kBegin, .dateUniqueId = date});
        for (const bool isAgain : {false, true}) // the answer got lost
            messages.send(CMSG_WIFE_DATE_ANSWER_REQUEST{
                .wifeId = 1, .appointmentId = kLast, .dateUniqueId = date, .flag = isAgain});
    }
    run();
    EXPECT_EQ(roses - before, 4);
    EXPECT_EQ(shown, (std::vector<int64_t>{2, 2, 2, 2})) << "he sees it all the same";
    messages.unregisterListener(this);
}

TEST_F(CityAtHome, AGameCountsItsDatesFromItsStart)
{
    constexpr int kBegin = 11001;
    std::vector<int> left, atStart;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_WIFE_ADD_DATE_TIME_RETURN>(
        this, [&](const auto& m) { left.push_back(m.dateCountFree + m.dateCountBought); });
    messages.registerListener<CMSG_SYNC_WIFE_INFO>(this, [&](const auto& m) {
        atStart.push_back(m.wives[0].dateCountFree + m.wives[0].dateCountBought);
    });
    // The second round starts the game anew while the date of the first one is still open. The
    // four requests may bring just two entries in left, one for each start: 3 dates less the one
    // begun are 2.
    for (int start = 0; start < 2; ++start) {
        messages.send(CMSG_ENTER_GAME_REQUEST{.playerId = uint64_t(server.playerId)});
        messages.send(CMSG_USERINFO_REQUEST{});
        for (int i = 0; i < 2; ++i) // the first answer got lost, and the second one, too
            messages.send(CMSG_WIFE_DATE_ANSWER_REQUEST{
                .wifeId = 1, .appointmentId = kBegin, .dateUniqueId = 1, .flag = true});
    }
    run();
    EXPECT_EQ(left, (std::vector<int>{2, 2}));
    EXPECT_EQ(atStart, (std::vector<int>{3, 3})) << "the one that it broke off doesn't count";
    messages.unregisterListener(this);
}

TEST_F(CityAtHome, WhoHasGrownUpIsAskedFor)
{
    constexpr uint64_t kWren = 9003;
    int news = 0;
    std::vector<int> titles; // of those who ask
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_WIFE_SYNC_CHILD_NEW_APPLY_RECEIVE_INFO>(this, [&](auto&) { ++news; });
    messages.registerListener<CMSG_WIFE_CHILD_MARRY_LIST_RETURN>(this, [&](const auto& m) {
        for (const auto& proposal : m.proposals)
            titles.push_back(proposal.officeLevel);
    });
    // Ten studies in one request, yet the news may come just once.
    messages.send(CMSG_WIFE_CHILD_STUDY_GOLD_REQUEST{.childId = kWren, .count = 10});
    messages.send(CMSG_WIFE_CHILD_MARRY_LIST_REQUEST{});
    run();
    EXPECT_EQ(news, 1);
    EXPECT_EQ(titles, (std::vector<int>{2, 2, 1}));
    // Cleared, or the titles of the first list would still be there after the month.
    titles.clear();
    sleep(31 * kDaySec);
    messages.send(CMSG_WIFE_CHILD_MARRY_LIST_REQUEST{});
    run();
    EXPECT_TRUE(titles.empty()) << "nobody waits so long";
    messages.unregisterListener(this);
}
