/*
 * Keeps the player's wives and answers what he does with them: touches, gifts, questions, dates,
 * plans, small games and the hunt. The state is one Family, stored under "Wife", which the request
 * handlers share with inviteWives and the effect source. Handlers that win favour pass their reply
 * through please, which raises levels and fills in the new values, then add prizes with give and
 * push it. On entering, new wives and due plans are settled before the whole state is sent; a new
 * day first mails unfetched gifts and then resets the daily counters.
 */
#include "Base/DateTime.h"
#include "Config/Item.h"
#include "Config/Shop.h"
#include "Config/Xml/Wife.h"
#include "LocalServer/City/City.h"
#include "LocalServer/County.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Social/Letters.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/Family/ChildMsg.h"
#include "Protocol/Family/WifeMsg.h"

namespace {
// The second number is the time from which a question is open. 1 is long past, so the first can be
// asked at once; 0 means not yet fixed, and the handler of answers looks for it to set the time of
// the next.
void bringQuestions(WifeInfo& wife) // for a day: one at once, the other after its answer
{
    wife.answeredDialogIds.clear();
    wife.dailyDialogs = {{1, 1}, {2, 0}};
}
WifeInfo known(int id, int favour, int points, std::map<uint8_t, uint8_t> places)
{
    WifeInfo wife{.wifeId = id, .impressionLevel = favour, .impressionValue = points, .dateCountFree = 3};
    bringQuestions(wife);
    // The assignment runs from right to left: nextSchedule takes over the map and curSchedule then
    // copies it, so both plans start out the same. Keys are time slots, values are scenes.
    wife.curSchedule = wife.nextSchedule = std::move(places);
    wife.appearanceId = 1;
    wife.unlockedAppearances = {1};
    return wife;
}
// The initialisers describe a player who already has three wives; ofNewPlayer replaces only that
// map and leaves the other fields at their defaults.
struct Family {
    std::map<int32_t, WifeInfo> wives = {
        {1, known(1, 3, 120, {{1, 4}, {2, 2}, {3, 3}, {4, 5}})},
        {2, known(2, 2, 60, {{1, 2}, {2, 4}, {3, 5}, {4, 1}})},
        {3, known(3, 1, 30, {{1, 3}, {2, 5}, {3, 4}, {4, 2}})}};
    int64_t seed = 1, nextSwitch = 0;
    // Lies outside the real offsets from UTC, so it can mark that no zone has been told yet.
    static constexpr int8_t kNoZone = 127;
    int8_t timeZone = kNoZone;
    std::vector<WifeAchievementInfo> achievements;
    // huntFreeUsed and huntRewards start again each day. The total, the sum, the best score and
    // the extra hunts carry on.
    int32_t huntFreeUsed = 0, huntTotal = 0, huntScoreSum = 0, huntBest = 0, huntExtra = 0, huntRewards = 0;
    int32_t cardsTurned = 0, cardGames = 0; // in the game that is played; all that were
    int32_t lastDate = 0;
    bool isLocked = false;   // no games until the next plan
    bool isDatePaid = false; // the last one
    int64_t lastStart = 0;   // in which it was: from each the game counts its dates anew
    int32_t lastWife = 0;    // with whom

    int64_t nextMorning(int64_t now) const // their days begin at eight, in his time zone
    {
        // In zone 2 the day begins at 6:00 UTC, so begin is 21600. For now = 100000 the result is
        // 108000, and for exactly 108000 it is 194400: the next morning is later than now, even on
        // the stroke of eight.
        const int64_t begin = (8 - (timeZone == kNoZone ? 0 : timeZone)) * kHourSec;
        return ((now - begin) / kDaySec + 1) * kDaySec + begin;
    }
    static Family ofNewPlayer() { return {.wives = {{1, known(1, 1, 0, {{1, 4}, {2, 2}, {3, 3}, {4, 5}})}}}; }
};
constexpr int kHunt = 6;       // a game
constexpr int kHuntScore = 39; // the best one since the ranking began, an attribute

// The coming plan is copied and not moved, so it repeats each day until he changes it. Clearing
// playCounts makes the first game with each wife free again.
void beginPlans(LocalServer& server, Family& own) // that were for tomorrow; with it come free games
{
    for (auto& [id, wife] : own.wives)
        wife.curSchedule = wife.nextSchedule, wife.playCounts.clear();
    own.isLocked = false;
    own.nextSwitch = own.nextMorning(server.now());
}
} // namespace

void inviteWives(LocalServer& server)
{
    auto& own = server.data<Family>("Wife");
    for (const auto* row : WifeXml::singleton().getDataArr()) {
        // A wife who is already there must be skipped, or known would overwrite her favour, dates
        // and dresses.
        if (row->get > castleOf(server) || own.wives.contains(row->ID)) continue;
        own.wives[row->ID] = known(row->ID, 1, 0, {{1, 3}, {2, 2}, {3, 5}, {4, 1}});
        server.push(CMSG_SYNC_NEW_WIFE_INFO{.wife = own.wives[row->ID]});
    }
    // Runs after the loop above, so that wives who have just come get their dresses as well.
    for (auto& [id, wife] : own.wives) // a higher castle has a better tailor, and they wear his dress at once
        if (const auto* dresses = Wife_wardrobeXml::singleton().getHeadByKey(id))
            for (const auto* dress : dresses->getDataArr()) {
                constexpr int kCastle = 1; // what it waits for
                const bool isReady =
                    dress->Unlock.kind == kCastle && dress->Unlock.threshold <= castleOf(server);
                // insert reports false for a dress she already has, so a repeated call neither
                // announces it again nor undoes the dress the player has chosen since. If several
                // become ready at once, she wears the last one in the table.
                if (!isReady || !wife.unlockedAppearances.insert(uint8_t(dress->Suit)).second) continue;
                wife.appearanceId = dress->Suit;
                server.push(CMSG_WIFE_UNLOCK_APPEARANCE_RETURN{.wifeId = id, .appearanceId = dress->Suit});
            }
}

// Worked out from the stored wives whenever it is asked, so nothing has to be updated when favour
// rises. Only the row of the present level counts, not those below it, while every ending found
// adds its own effects.
static const EffectSource s_wifeEffects(
    [](LocalServer& server) {
        std::vector<int> effects;
        for (const auto& [id, wife] : server.data<Family>("Wife").wives) {
            if (const auto* row = WifeXml::singleton().getCellByKey(id, wife.impressionLevel))
                effects.insert(effects.end(), row->BuffEffect.begin(), row->BuffEffect.end());
            for (const auto& date : wife.completeDates) // a perfect one
                if (const auto* row = Wife_resultXml::singleton().getCellByKey(date.resultId))
                    effects.insert(effects.end(), row->EffectID.begin(), row->EffectID.end());
        }
        return effects;
    },
    false);

static void payHunters(LocalServer& server) // by their places; then all begin anew
{
    constexpr int kHuntRanking = 11;
    // The place must be read before the score is set back to 0 below, since that score is what
    // they are ranked by.
    const int place = placeAmongLords(server, kHuntRanking);
    std::vector<NumberValue> prizes;
    // The upper bound is excluded: a TopAward of 1 and 4 pays places 1, 2 and 3.
    for (const auto* places : Wife_shootXml::singleton().getDataArr())
        if (places->TopAward.first <= place && place < places->TopAward.second)
            for (const auto& [item, count] : places->FixReward)
                prizes.push_back({int32_t(item), int32_t(count)});
    sendGifts(server, prizes, kWellDone);
    server.earn(kHuntScore, -server.has(kHuntScore));
}

// Uses the same conditions as the request for a daily award, so an award is either fetched or
// mailed, not both. It has to run before todayImpression and dailyAwardIds are reset.
static void addUnfetched(std::vector<NumberValue>& gifts, const WifeInfo& wife) // for the favour won today
{
    for (const auto* row : Wife_dailyXml::singleton().getDataArr())
        if (wife.todayImpression >= row->EXPAdd && !wife.dailyAwardIds.contains(row->ID))
            for (const auto& [item, count] : row->DailyReward)
                gifts.push_back({int32_t(item), int32_t(count)});
}

static Items<IntPair> prizesOf(int ending) // of a date; without any it would not count
{
    constexpr int kRose = 10501;
    const auto* row = Wife_resultXml::singleton().getCellByKey(ending);
    return row && !row->Reward.empty() ? row->Reward : Items<IntPair>{{kRose, 1}};
}

// An ending's id is the date times 10 plus the branch, so 122 is branch 2 of date 12. The test for
// best == 0 lets the first known ending in even if its worth is 0; among equals the earlier one
// stays.
static int bestEnding(const WifeInfo& wife, int date) // that the player knows; 0: none
{
    const auto worth = [](int ending) {
        const auto* row = Wife_resultXml::singleton().getCellByKey(ending);
        return row ? row->Endding : 0;
    };
    int best = 0;
    for (const auto& known : wife.completeDates)
        if (known.resultId / 10 == date && (!best || worth(known.resultId) > worth(best)))
            best = known.resultId;
    return best;
}

static Responder wife([](LocalServer& server) {
    auto& own = server.data<Family>("Wife");
    // Adds favour and returns the reply with the new values filled in; the caller still has to
    // push it. Prizes for new levels are put into the bag here, so callers must not add them
    // again.
    const auto please = [&](auto reply, int id, int points) {
        auto& wife = own.wives[id];
        wife.impressionValue += points;
        wife.todayImpression += points;
        CMSG_REWARD_BOX gifts; // of the levels that this brings
        const auto levelAt = [id](int level) { return WifeXml::singleton().getCellByKey(id, level); };
        // Each level is paid for out of the points and the remainder carries over. If level 1
        // takes 100 and level 2 takes 150, 270 points lead to level 3 with 20 left. At the highest
        // level there is no next row, so the points just pile up.
        for (const auto* level = levelAt(wife.impressionLevel);
             level && wife.impressionValue >= level->Exp;) {
            const auto* next = levelAt(wife.impressionLevel + 1);
            if (!next) break;
            wife.impressionValue -= level->Exp;
            ++wife.impressionLevel;
            server.push(CMSG_SYNC_WIFE_ADD_HUNT_COUNT{
                .huntExtraCount = ++own.huntExtra}); // she comes along once more
            for (const auto& [item, count] : next->Reward) {
                addItems(server, item, count);
                gifts.rewards.push_back({item, count});
            }
            level = next;
        }
        // Decided at compile time for each type of reply: one with a list of rewards carries the
        // level prizes itself, any other has them sent in a box of their own before it.
        if constexpr (requires { reply.rewards; }) // shown with what else there is
            for (const auto& [item, count] : gifts.rewards)
                reply.rewards.push_back({item, count});
        else if (!gifts.rewards.empty())
            server.push(gifts);
        reply.wifeId = id;
        reply.impressionGain = points;
        reply.impressionValue = wife.impressionValue;
        reply.impressionLevel = wife.impressionLevel;
        return reply;
    };
    // Books the item and lists it in the reply in one step, so that what is shown and what is
    // added agree.
    const auto give = [&](auto& rewards, int item, int count) {
        addItems(server, item, count);
        rewards.push_back({item, count});
    };
    // A count of 0 changes nothing and merely tells the client both counters, which the date
    // handler makes use of.
    const auto addDates = [&](int32_t id, int32_t count) {
        auto& wife = own.wives[id];
        wife.dateCountBought += count;
        server.push(CMSG_WIFE_ADD_DATE_TIME_RETURN{
            .wifeId = id, .dateCountFree = wife.dateCountFree, .dateCountBought = wife.dateCountBought});
    };
    server.onNewDay([&] {
        std::vector<NumberValue> left;
        for (auto& [id, wife] : own.wives) {
            // Must come before the resets below, which wipe out what shows the awards he has
            // earned.
            addUnfetched(left, wife);
            wife.todayImpression = wife.dailyValue = wife.todayTouchCount = wife.touchValue = 0;
            wife.dailyAwardIds.clear();
            bringQuestions(wife);
            // Free dates are set and not added, so unused ones don't carry over. Bought ones are
            // left alone.
            if (const auto* row = WifeXml::singleton().getHeadByKey(id))
                wife.dateCountFree = row->Appointment;
        }
        own.huntFreeUsed = own.huntRewards = 0;
        sendGifts(server, left);
    });
    server.onNew(
        "Hunt", [&] { return server.now() / kWeekSec; }, [&] { payHunters(server); });
    server.onEnter([&] {
        inviteWives(server);
        // 0 means that no switch is planned, as before the first time zone is told. Plans change
        // before the state is put together, so the client gets the new ones.
        if (own.nextSwitch && own.nextSwitch <= server.now()) beginPlans(server, own);
        // A date that was begun but not paid in an earlier start is given back, as a bought one
        // even if a free one was used. Setting lastWife to 0 makes sure that this happens once.
        if (own.lastWife && !own.isDatePaid && own.lastStart != server.data<int64_t>("Starts")) {
            auto& wife =
                own.wives[std::exchange(own.lastWife, 0)]; // a new start broke it off, so it doesn't count
            ++wife.dateCountBought;
            --wife.dateDoneCount;
        }
        CMSG_SYNC_WIFE_INFO all{
            .seedId = own.seed,
            .achievements = own.achievements,
            .nextScheduleTime = own.nextSwitch,
            .timeZone = own.timeZone,
            .playGameLock = own.isLocked,
            .huntFreeUsed = own.huntFreeUsed,
            .huntCountTotal = own.huntTotal,
            .huntScoreSum = own.huntScoreSum,
            .huntBestScore = own.huntBest,
            .huntExtraCount = own.huntExtra,
            .huntCountReward = own.huntRewards};
        for (const auto& [id, wife] : own.wives)
            all.wives.push_back(wife);
        server.push(all);
        server.earn(kHuntScore, 0);
    });
    server.on<CMSG_WIFE_CLIENT_OFFSET_TIME_REQUEST>([&](auto& request) {
        // Must look at the old zone before it is overwritten. The first zone told leaves the games
        // open and switches plans the next morning; a later one locks them and puts the switch off
        // by another day.
        own.isLocked = own.timeZone != Family::kNoZone; // a change costs them the next day, too
        own.timeZone = request.timeZone;
        own.nextSwitch = own.nextMorning(server.now()) + (own.isLocked ? kDaySec : 0);
        server.push(CMSG_WIFE_CLIENT_OFFSET_TIME_RETURN{
            .timeZone = own.timeZone, .nextScheduleTime = own.nextSwitch, .playGameLock = own.isLocked});
    });
    server.on<CMSG_WIFE_TOUCH_REQUEST>([&, please](auto& request) {
        auto& wife = own.wives[request.wifeId];
        ++wife.todayTouchCount, ++wife.touchTotal;
        const auto* row = WifeXml::singleton().getHeadByKey(request.wifeId);
        // The touch is counted first, hence "greater than": if Touch is 5, the fifth still brings
        // 5 points and the sixth none. Touches beyond that are still counted and answered.
        const bool isMuch = row && wife.todayTouchCount > row->Touch; // enough for a day
        server.push(please(CMSG_WIFE_TOUCH_RETURN{}, request.wifeId, isMuch ? 0 : 5));
    });
    server.on<CMSG_WIFE_SEND_GIFT_REQUEST>([&, please](auto& request) {
        addItems(server, request.itemId, -request.count);
        const auto* gift = ItemConfig::singleton().getItemInofByID(request.itemId);
        // Value is the favour for one piece: 3 pieces of Value 20 bring 60 points. An item that
        // isn't configured brings none.
        server.push(
            please(CMSG_WIFE_SEND_GIFT_RETURN{}, request.wifeId, (gift ? gift->Value : 0) * request.count));
    });
    server.on<CMSG_WIFE_ANSWER_REQUEST>([&, please, give](auto& request) {
        auto& wife = own.wives[request.wifeId];
        const auto* question = Wife_dialogueXml::singleton().getCellByKey(request.wifeId, request.dialogId);
        // An answered question is refused until bringQuestions empties the list, otherwise its
        // favour could be won repeatedly.
        if (!question || std::ranges::count(wife.answeredDialogIds, request.dialogId)) return;
        wife.answeredDialogIds.push_back(request.dialogId);
        ++wife.answeredDialogTotal;
        const auto* row = WifeXml::singleton().getHeadByKey(request.wifeId);
        // Finds the question whose time is still 0 and opens it after the wait from the table.
        // After the last one there is none left and nothing is set.
        const auto next = std::ranges::find(wife.dailyDialogs, 0, &WifeDialogInfo::time);
        if (row && next != wife.dailyDialogs.end()) next->time = server.now() + row->Dialogue;
        // Answers count from 1. The clamp below keeps the index within the three entries, so 0 is
        // taken as 1 and 7 as 3.
        const int points[] = {question->Reward1_EXP, question->Reward2_EXP, question->Reward3_EXP};
        auto reply = please(
            CMSG_WIFE_ANSWER_RETURN{.dialogId = request.dialogId}, request.wifeId,
            points[std::clamp(request.answer, 1, 3) - 1]);
        give(reply.rewards, 10501, 1);
        server.push(reply);
    });
    // An answer leads to line 101 or 201 of the date, and the fifth line from there is the end.
    server.on<CMSG_WIFE_DATE_ANSWER_REQUEST>([&, give, addDates](auto& request) {
        auto& wife = own.wives[request.wifeId];
        const int date = request.appointmentId / 1000, line = request.appointmentId % 1000;
        CMSG_WIFE_DATE_ANSWER_RETURN reply{
            .wifeId = request.wifeId, .nextAppointmentId = request.appointmentId + 1};
        const int64_t start = server.data<int64_t>("Starts");
        // The same date can ask for its first line again within one start. It is then neither
        // charged nor counted once more.
        const bool isKnown =
            request.flag && request.dateUniqueId == own.lastDate && own.lastStart == start; // asked again
        if (line == 1 && !isKnown) {
            // A reference to the counter that pays: free dates go first, then bought ones, and
            // neither falls below 0.
            int& count = wife.dateCountFree > 0 ? wife.dateCountFree : wife.dateCountBought;
            count = std::max(0, count - 1);
            ++wife.dateDoneCount;
            own.lastDate = request.dateUniqueId;
            own.lastStart = start;
            own.lastWife = request.wifeId;
            own.isDatePaid = false;
            if (request.flag) addDates(request.wifeId, 0);
        }
        // A choice jumps to the start of its branch: choice 2 in date 12 leads to 12201. Without
        // one, the id simply goes up by one.
        if (request.choice) reply.nextAppointmentId = date * 1000 + request.choice * 100 + 1;
        if (line % 100 == 4 && line > 100) {
            reply.resultId = date * 10 + line / 100;
            // The exchange must stand first, so that the date is marked as paid whatever the flag
            // says. If it was already paid and is asked again, the prizes are only shown and not
            // added.
            const bool isPaid = std::exchange(own.isDatePaid, true) && request.flag;
            for (const auto& [item, count] : prizesOf(reply.resultId))
                isPaid ? reply.rewards.push_back({item, count}) : give(reply.rewards, item, count);
            if (!std::ranges::count(wife.completeDates, reply.resultId, &WifeCompleteDateInfo::resultId))
                wife.completeDates.push_back({reply.resultId, server.now()});
        }
        server.push(reply);
    });
    // playCounts lasts until the next plans and sets the price; gameCounts is never reset here and
    // goes to callStork already raised.
    const auto startGame = [&](int wife) {
        auto& her = own.wives[wife];
        ++her.playCounts[1];
        own.cardsTurned = 0;
        callStork(server, wife, her.impressionLevel, ++her.gameCounts[1]);
    };
    server.on<CMSG_WIFE_START_GAME_REQUEST>([&, startGame](auto& request) {
        startGame(request.wifeId);
        server.push(
            CMSG_WIFE_START_GAME_RETURN{.wifeId = request.wifeId, .scheduleType = request.scheduleType});
    });
    server.on<CMSG_WIFE_GOLD_ADD_COUNT_NEW_REQUEST>([&, startGame](auto& request) {
        const auto prices = Wife_game_refreshXml::singleton().getDataArr();
        size_t paid = 0; // before, by all of them
        // The first game with each wife is free, so only the others count. Plays of 3, 1 and 0
        // make 2, which is the third price; past the end of the list the last price stays. It is
        // worked out before startGame adds this game.
        for (auto& [id, wife] : own.wives)
            paid += size_t(std::max(0, wife.playCounts[1] - 1));
        if (!prices.empty()) server.earn(kAttrGold, -prices[std::min(paid, prices.size() - 1)]->CostNew);
        startGame(request.wifeId);
        server.push(CMSG_WIFE_GOLD_ADD_COUNT_NEW_RETURN{
            .wifeId = request.wifeId, .scheduleType = request.scheduleType});
    });
    server.on<CMSG_WIFE_PRICK_BUBBLE_NUM_REQUEST>([&, please, give](auto& request) {
        // The seed moves on with each game played, and the new one is sent the next time he
        // enters.
        ++own.seed;
        // Half a point a bubble, rounded down: 25 bubbles make 22. From 10 on there are two of
        // item 10001 as well.
        auto reply = please(CMSG_WIFE_PRICK_BUBBLE_NUM_RETURN{}, request.wifeId, 10 + request.count / 2);
        give(reply.rewards, 10501, 1);
        if (request.count >= 10) give(reply.rewards, 10001, 2);
        server.push(reply);
    });
    server.on<CMSG_WIFE_WATERING_REQUEST>([&, please, give](auto& request) {
        auto reply = please(CMSG_WIFE_WATERING_RETURN{}, request.wifeId, 4); // for each rose
        give(reply.rewards, 10501, 1);
        server.push(reply);
    });
    server.on<CMSG_WIFE_DINING_ROOM_NUM_REQUEST>([&, please, give](auto& request) {
        ++own.wives[request.wifeId].gameCounts[2];
        auto reply = please(CMSG_WIFE_DINING_ROOM_NUM_RETURN{}, request.wifeId, 10 + request.count * 2);
        give(reply.rewards, 10501, 1);
        server.push(reply);
    });
    server.on<CMSG_WIFE_BEDROOM_NUM_REQUEST>([&, please, give](auto& request) {
        auto reply = please(CMSG_WIFE_BEDROOM_NUM_RETURN{}, request.wifeId, 10 + request.count);
        give(reply.rewards, 10501, 1);
        server.push(reply);
    });

    // Six cards; now this, now that one that is turned is the goose. Who finds her has lost.
    server.on<CMSG_WIFE_CHOOSE_CARD_REQUEST>([&, please, give](auto& request) {
        static constexpr int kGeese[] = {4, 3, 2, 5, 6, 1};
        // The goose depends on how many cards were turned, not on which: in the first game it is
        // the fourth. cardGames goes round the six entries, so within six finished games she comes
        // once at each turn.
        const bool isGoose = ++own.cardsTurned == kGeese[own.cardGames % 6];
        server.push(
            CMSG_WIFE_CHOOSE_CARD_RETURN{.card = request.card, .turn = request.turn, .gameOver = isGoose});
        if (!isGoose) return;
        own.cardsTurned = 0;
        ++own.cardGames;
        // On turn 1 it was the wife who turned the goose, so the player has won.
        const bool isWon = request.turn == 1; // she found it
        own.wives[request.wifeId].cardWinCount += isWon;
        auto reply = please(CMSG_WIFE_CARD_FINISH_RETURN{}, request.wifeId, isWon ? 20 : 10);
        give(reply.rewards, 10501, isWon ? 2 : 1);
        reply.result = isWon ? 1 : 2;
        server.push(reply);
    });
    server.on<CMSG_WIFE_CHOOSE_CARD_TIMEOUT_REQUEST>([&, please](auto& request) {
        // cardGames stays as it is, so the next game has its goose at the same turn. Running out
        // of time counts as lost and brings 5 points, without the item a finished game gives.
        own.cardsTurned = 0;
        auto reply = please(CMSG_WIFE_CARD_FINISH_RETURN{}, request.wifeId, 5);
        reply.result = 2;
        server.push(reply);
    });

    // Plans
    server.on<CMSG_WIFE_MODIFY_SCHEDULE_REQUEST>([&](auto& request) {
        if (const auto* time = Wife_scheduleXml::singleton().getCellByKey(request.wifeId, request.timeSlot))
            server.earn(kAttrGold, -time->Cost);
        // Changes only the coming plan; the current one stays until beginPlans copies this over.
        own.wives[request.wifeId].nextSchedule[request.timeSlot] = request.scene;
        server.push(CMSG_WIFE_MODIFY_SCHEDULE_RETURN{
            .wifeId = request.wifeId, .timeSlot = request.timeSlot, .scene = request.scene});
    });
    server.on<CMSG_WIFE_REFRESH_SCHEDULE_REQUEST>([&](auto&) {
        // The reply goes out either way, so whoever asks too early just learns the time and the
        // lock.
        if (server.hasEnded(own.nextSwitch)) beginPlans(server, own);
        server.push(CMSG_WIFE_REFRESH_SCHEDULE_RETURN{
            .nextScheduleTime = own.nextSwitch, .playGameLock = own.isLocked});
    });
    server.on<CMSG_WIFE_GET_RANDOM_DIALOGUE_REQUEST>([&](auto&) {
        CMSG_WIFE_GET_RANDOM_DIALOGUE_RETURN reply;
        for (auto& [id, wife] : own.wives) {
            // All wives get fresh questions, with the first open at once and the earlier answers
            // forgotten, so they can be answered again.
            bringQuestions(wife);
            reply.offers.push_back({.wifeId = id, .dialogs = wife.dailyDialogs});
        }
        server.push(reply);
    });

    // Dates that are bought, and many at once
    server.on<CMSG_WIFE_ADD_DATE_TIME_REQUEST>([&, addDates](auto& request) {
        addItems(server, request.itemId, -request.count);
        addDates(request.wifeId, request.count);
    });
    server.on<CMSG_WIFE_ADD_DATE_TIME_BY_GOLD_REQUEST>([&, addDates](auto& request) {
        // The cast comes before the multiplication, so that a large price times the count is
        // worked out in 64 bits.
        if (const auto* good = CItemShopConfig::singleton().getItemShopCfgInfoByID(request.itemId))
            server.earn(kAttrGold, -int64_t(good->priceValue) * request.count);
        addDates(request.wifeId, request.count);
    });
    server.on<CMSG_WIFE_QUICK_FINISH_DATE_REQUEST>([&, give](auto& request) {
        auto& wife = own.wives[request.wifeId];
        // Free dates are used up first: with 2 free and 5 bought, 4 dates leave 0 and 3.
        const int free = std::min(wife.dateCountFree, request.count);
        wife.dateCountFree -= free;
        wife.dateCountBought = std::max(0, wife.dateCountBought - (request.count - free));
        wife.dateDoneCount += request.count;
        CMSG_WIFE_QUICK_FINISH_DATE_RETURN reply{.wifeId = request.wifeId};
        // appointmentId is the bare number of the date here, without the line, since bestEnding
        // compares it with resultId / 10. The prizes of one date are multiplied by the number of
        // dates; without a known ending there are none.
        if (const int ending = bestEnding(wife, request.appointmentId))
            for (const auto& [item, count] : prizesOf(ending))
                give(reply.rewards, item, count * request.count);
        server.push(reply);
    });

    // What they give back
    server.on<CMSG_WIFE_GET_DAILY_AWARD_REQUEST>([&](auto& request) {
        auto& wife = own.wives[request.wifeId];
        const auto* row = Wife_dailyXml::singleton().getCellByKey(request.awardId);
        const bool isEarned = row && wife.todayImpression >= row->EXPAdd;
        // insert comes only after the test, so an award that isn't earned yet isn't marked. The
        // mark refuses a second fetch and keeps addUnfetched from mailing it.
        if (!isEarned || !wife.dailyAwardIds.insert(request.awardId).second) return;
        CMSG_WIFE_GET_DAILY_AWARD_RETURN reply{.wifeId = request.wifeId, .awardId = request.awardId};
        for (const auto& [item, count] : row->DailyReward) {
            addItems(server, item, count);
            reply.rewards.push_back({item, count});
        }
        server.push(reply);
    });
    server.on<CMSG_WIFE_GET_ACHIEVEMENT_AWARD_REQUEST>([&](auto& request) {
        const auto isSame = [&](const WifeAchievementInfo& taken) {
            return taken.achievementId == request.achievementId && taken.stageId == request.stageId;
        };
        // Achievement and stage together make the key, so each stage can be taken once and the
        // stages don't block one another.
        if (std::ranges::any_of(own.achievements, isSame)) return;
        own.achievements.push_back({request.achievementId, request.stageId});
        CMSG_WIFE_GET_ACHIEVEMENT_AWARD_RETURN reply{
            .achievementId = request.achievementId, .stageId = request.stageId};
        if (const auto* row =
                Wife_achievementXml::singleton().getCellByKey(request.achievementId, request.stageId))
            for (const auto& reward : row->ItemReward) {
                addItems(server, reward.id, reward.count);
                reply.rewards.push_back({reward.id, reward.count});
            }
        server.push(reply);
    });
    server.on<CMSG_WIFE_CHANGE_APPEARANCE_REQUEST>([&](auto& request) {
        own.wives[request.wifeId].appearanceId = request.appearanceId;
        server.push(CMSG_WIFE_CHANGE_APPEARANCE_RETURN{
            .wifeId = request.wifeId, .appearanceId = request.appearanceId});
    });

    // The hunt
    server.on<CMSG_WIFE_HUNTING_REQUEST>([&](auto&) {
        const auto* rules = Wife_gameXml::singleton().getHeadByKey(kHunt);
        // Free hunts are used before the extra ones that new levels bring. With 3 free a day, the
        // fourth takes an extra one, and the next line keeps that count from going below 0.
        own.huntFreeUsed < (rules ? rules->Game_Times : 1) ? ++own.huntFreeUsed : --own.huntExtra;
        own.huntExtra = std::max(0, own.huntExtra);
        ++own.huntTotal;
        server.push(CMSG_WIFE_HUNTING_RETURN{});
    });
    server.on<CMSG_WIFE_HUNTING_RESULT_REQUEST>([&, please, give](auto& request) {
        own.huntBest = std::max(own.huntBest, request.score);
        // Only the improvement is added, so the attribute holds the best score: from 300, a 350
        // adds 50 and a 200 adds nothing. payHunters sets it back, while huntBest stays for good.
        server.earn(kHuntScore, std::max<int64_t>(0, request.score - server.has(kHuntScore)));
        if (const auto* rules = Wife_gameXml::singleton().getHeadByKey(kHunt))
            addItems(server, rules->Arrow_Item, request.bonusPickups);
        own.huntScoreSum += request.plainHits;
        own.huntRewards += request.bonusPickups;
        auto reply = please(CMSG_WIFE_HUNTING_RESULT_RETURN{}, request.wifeId, request.impression);
        reply.huntScore = reply.shownValue = request.score;
        give(reply.rewards, 10502, 1);
        server.push(reply);
    });
});
