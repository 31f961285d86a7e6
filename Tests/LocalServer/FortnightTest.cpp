// Two weeks at home, with all that others do meanwhile: whatever the player owns and loses, a letter says why.
#include "Base/DateTime.h"
#include "Engine/Core/Json.h"
#include "LocalServer/City/Barracks.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/League/Leagues.h"
#include "Protocol/City/TrapMsg.h"
#include "Protocol/Lord/HeroMsg.h"
#include "Protocol/Lord/LordCatchMsg.h"
#include "Protocol/Map/BuildupMsg.h"
#include "Protocol/Map/MarchKinds.h"
#include "Protocol/Social/FriendMsg.h"
#include "Protocol/Social/MailMsg.h"
#include "Tests/LocalServer/LeagueAtHome.h"

namespace {
// Follows two weeks of the player's life and checks that nothing he owns shrinks without a letter
// that explains it. The listeners keep the kinds of letters and the newest counts of friends,
// prisoners and traps, while owned() joins these with what the server's own data holds into one
// map from name to count. The test takes such a map twice a day, compares it with the one before
// and looks for a fitting letter wherever a count has fallen.
class Fortnight : public LeagueAtHome {
protected:
    Fortnight()
    {
        auto& messages = MessageSubject::singleton();
        // Letters of the system and of the kingdom share one mail type each, and their real kind
        // stands in the JSON of the content. For other letters the mail type is the kind.
        messages.registerListener<CMSG_MAILBOX_MAIL>(this, [this](const auto& m) {
            for (const MailInfo& mail : m.mails)
                letters.insert(
                    isOneOf(int(mail.type), {kOfSystem, kOfKingdom}) ? parseJson(mail.content)["type"].asInt()
                                                                     : int(mail.type));
        });
        messages.registerListener<CMSG_SYNC_FRIEND>(
            this, [this](const auto& m) { friends = int64_t(m.friendIds.size()); });
        messages.registerListener<CMSG_SYNC_FRIEND_DEL>(this, [this](const auto&) { --friends; });
        messages.registerListener<CMSG_LORD_CATCH_INFO_RETURN>(
            this, [this](const auto& m) { prisoners = int64_t(m.prisoners.size()); });
        // The message lists the traps by id, so the sum starts from zero each time instead of
        // growing with each message.
        messages.registerListener<CMSG_TRAP_CONSTRUCTOR_INFO>(this, [this](const auto& m) {
            traps = 0;
            for (const auto& [id, count] : m.traps)
                traps += count;
        });
        // Comes last, so that the listeners already hear what entering brings.
        enter();
    }
    ~Fortnight() override { MessageSubject::singleton().unregisterListener(this); }
    std::map<std::string, int64_t> owned()
    {
        // The number of prisoners changes only with this answer, so it is asked for before the map
        // is filled.
        send(CMSG_LORD_CATCH_INFO_REQUEST{}, 1);
        std::map<std::string, int64_t> all = {
            {"friends", friends},
            {"prisoners", prisoners},
            {"traps", traps},
            {"dominions", int64_t(server.data<OwnDominions>("Dominions").levels.size())},
            {"friends' help", int64_t(ownLeague(server).id != 0)}};
        for (const auto& fort : server.data<LeagueForts>("LeagueForts").forts)
            all["forts"] += holderOfFort(server, int64_t(fort.id)) == FortHolder::League;
        for (const int resource : {1, 2, 4, 5, 6}) // food is eaten
            all["goods " + std::to_string(resource)] = server.has(resource);
        for (const auto& [item, count] : server.data<Bag>("Item").counts)
            all["item " + std::to_string(item)] = count;
        // Soldiers at home, injured, healing and away go into one sum. Who marches off or is
        // wounded is no loss, but who is in none of these groups any more is.
        const auto& soldiers = server.data<Soldiers>("Soldier");
        for (const auto& [soldier, count] : soldiers.own)
            all["soldiers"] += count;
        for (const auto* some : {&soldiers.injured, &soldiers.healing})
            for (const auto& [type, count] : *some)
                all["soldiers"] += count;
        for (const auto& [type, count] : soldiers.away)
            all["soldiers"] += count;
        return all;
    }
    enum { kOfSystem = 101, kOfKingdom = 131 };
    std::set<int> letters; // their kinds
    int64_t friends = 0, prisoners = 0, traps = 0;
};
} // namespace

TEST_F(Fortnight, WhateverIsLostALetterSaysWhy)
{
    // Names without a number go on from the one before: kFortFree is 64, kReleased 214 and
    // kGuestEscaped 261.
    enum {
        kBattle = 22,
        kPlaceLost = 32,
        kFortTaken = 63,
        kFortFree,
        kCaught = 213,
        kReleased,
        kGuestsGone = 260,
        kGuestEscaped
    };
    // What has no entry here, such as friends, goods or items, has no letter that could explain a
    // loss, so the test fails as soon as its count falls.
    const std::map<std::string, std::set<int>> reasons = {
        {"dominions", {kPlaceLost}},
        {"forts", {kFortTaken}},
        {"prisoners", {kGuestsGone, kGuestEscaped}},
        {"soldiers", {kBattle}},
        {"traps", {kBattle}}};
    std::set<int> seen;
    auto before = owned();
    const auto check = [&](int day) {
        const auto now = owned();
        // Goes through the old map, so new things need no letter, and what is missing from the new
        // map counts as 0.
        for (const auto& [what, count] : before) {
            const int64_t left = lookUp(now, what, int64_t(0));
            const auto why = lookUp(reasons, what, {});
            EXPECT_TRUE(
                left >= count || std::ranges::any_of(why, [&](int each) { return letters.contains(each); }))
                << "day " << day << ": " << what << " was " << count << ", is " << left;
        }
        // The next check compares with this state, and its letters start from none: a letter
        // explains losses of its own interval, not later ones. merge() leaves in letters the kinds
        // that seen already has, hence the clear().
        before = now;
        seen.merge(letters);
        letters.clear();
    };
    for (int day = 1; day <= 14; ++day) {
        // Days 3, 6, 9 and 12 bring raids, with 120, 240, 360 and 480 as the last number. The
        // other days begin in peace, and day 5 has a siege besides.
        server.obey(day % 3 ? "/peace" : "/raid 10 " + std::to_string(day * 40));
        if (day == 5) server.obey("/siege");
        run(30);
        // Checked once before the day away and once after the return, so that a loss is matched
        // with letters of the same stretch.
        check(day);
        sleep(86'400);
        enter();
        run(60);
        check(day);
    }
    for (const int letter : {kBattle, kPlaceLost, kFortTaken, kFortFree, kCaught, kReleased, kGuestsGone})
        EXPECT_TRUE(seen.contains(letter)) << letter;
}
