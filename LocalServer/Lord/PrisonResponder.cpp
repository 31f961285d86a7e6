/*
 * Runs captivity both ways: lords whom the player holds, and his own lord in somebody else's
 * hands. Both are kept in one stored record, where the own lord goes from held to punished to
 * coming home, and then to an empty record. passTime() moves him on by the clock, and sendHome()
 * is the common way out for ransom, key, rescue and served time. Timers can't be called back here,
 * so their callbacks compare the stored time with the one they were set for, or with the clock,
 * and do nothing if it has changed.
 */
#include "Base/DateTime.h"
#include "Config/Global.h"
#include "Engine/Core/Json.h"
#include "LocalServer/Account/Signatures.h"
#include "LocalServer/City/City.h"
#include "LocalServer/City/Wall.h"
#include "LocalServer/County.h"
#include "LocalServer/Effects.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/League/Residents.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Lord/Prison.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Travels.h"
#include "LocalServer/Social/Letters.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Lord/LordCatchMsg.h"

// A baron waits in the player's prison, and later whoever he beats. The player's own lord is caught by who has taken his
// castle, or by the command "/captured": then he asks a ransom for him.

namespace {
struct Prison {
    std::vector<LordCathInfo> prisoners;
    // False only in a record made without ofNewPlayer(); the first entry then puts the baron in
    // and sets it, so he doesn't come back once released.
    bool hasBegun = false;
    // A state of 0, as in an empty record, means that the lord is at home.
    CMSG_LORD_CATCH_BASE_SYN own;
    List32<PunishRecord> punishments;
    std::set<int64_t> punishedToday;
    int64_t day = 0; // of the punishments
    List32<BePunishRecord> suffered;
    // Kept beside the timers because those have to be set again when the player enters.
    std::map<int64_t, int64_t> paydays; // of prisoners who have been asked for a ransom
    // Zero while no rescue is due.
    int64_t rescueSec = 0;              // when somebody earns the reward for the player's lord

    static Prison ofNewPlayer() { return {.hasBegun = true}; }
};
} // namespace

enum { kHeld = 1, kPunished, kComesHome }; // states of lords
static constexpr int kLetter = 101;        // a mail of the table
static constexpr int64_t kWaySec = 60;     // home

static constexpr int kPrison = 58; // a building

static const PrisonFunction* prisonOf(LocalServer& server) // null: none stands
{
    return CBuildingFunctionConfig::singleton().getPrisonFunction(kPrison, levelOf(cityOf(server), kPrison));
}

// Without a table row this is 0, and passTime() then goes through the punishment and on to the way
// home in one call.
static int64_t secondPartOfStay(LocalServer& server) // also for who has no prison himself
{
    const int level = std::max(1, levelOf(cityOf(server), kPrison));
    const auto* row = CBuildingFunctionConfig::singleton().getPrisonFunction(kPrison, level);
    return row ? row->executed_time : 0;
}

static uint8_t lordLevelOf(const County::Resident& who)
{
    // A castle of level 10 gives a lord of level 13. The prison's limit, its bonus and the tax go
    // by this number.
    return uint8_t(who.castle + 3);
}

static LordCathInfo prisonerOf(LocalServer& server, const County::Resident& who)
{
    const auto* prison = prisonOf(server);
    return {
        .playerId = who.id,
        .startTime = server.now(),
        .endTime = server.endOfWork(prison ? prison->catch_time : 3600),
        .level = lordLevelOf(who),
        .headId = who.head,
        .state = kHeld,
        .leagueShortName = tagOf(server, who),
        .name = who.name};
}

static std::string nameOf(LocalServer& server, int64_t player) // with his league, as letters have it
{
    // An id that belongs to no resident gives an empty string.
    const auto* who = residentOf(player);
    return who ? tagOf(server, *who) + ',' + who->name : "";
}

std::string captorOf(LocalServer& server, int64_t player)
{
    const auto& own = server.data<Prison>("Prison");
    // The player's own prison is asked first, so a lord held there is reported under the player's
    // name, even Dozewell.
    if (std::ranges::count(own.prisoners, player, &LordCathInfo::playerId))
        return ownLeague(server).shortName + ',' + playerName(server);
    const auto& baron = County::kGrumbold;
    const auto& travels = server.data<Travels>("Travels");
    // The baron holds Dozewell until there is a raid on the baron that isn't among the lost ones.
    const bool isBeaten = std::ranges::any_of(travels.raids, [&](const auto& raid) {
        return raid.second == baron.id && !travels.lostRaids.contains(raid.first);
    });
    if (player == server.playerId) return own.own.captorId ? nameOf(server, own.own.captorId) : "";
    return player == County::kDozewell.id && !isBeaten ? nameOf(server, baron.id) : "";
}

// Gives back the offered reward and starts the way home. The rewards must be read before the
// record is replaced; replacing it also clears the captor and the ransom, so nothing is paid back
// twice. Callers have to take what they need from the old record first, and to tell the client
// afterwards.
static void sendHome(LocalServer& server, Prison& own, int64_t endTime) // the player's lord
{
    server.earn(kAttrFood, own.own.rewardFood); // nobody else has earned it
    server.earn(kAttrWood, own.own.rewardWood);
    server.earn(kAttrIron, own.own.rewardIron);
    own.own = {.startTime = server.now(), .endTime = endTime, .state = kComesHome};
}

void capture(LocalServer& server, int64_t player)
{
    auto& own = server.data<Prison>("Prison");
    // Comes before the look for a bed, so the player's lord is freed even if the player has no
    // prison or a full one.
    if (own.own.captorId == player) { // whoever beats a castle frees those who are held there
        sendHome(server, own, server.endOfWork());
        server.push(own.own);
    }
    const auto* row = prisonOf(server);
    if (!row || int(own.prisoners.size()) >= row->catch_num) return; // no bed is free
    // Turns the id into a resident; an unknown id matches nobody, and nothing happens. Who is
    // already here, or has a level above catch_maxlv, isn't taken in.
    for (const auto* who : County::kAll) {
        const bool isHere = std::ranges::count(own.prisoners, who->id, &LordCathInfo::playerId);
        const LordCathInfo prisoner = prisonerOf(server, *who);
        if (who->id != player || isHere || prisoner.level > row->catch_maxlv) continue;
        own.prisoners.push_back(prisoner);
        own.paydays.erase(player); // what he was asked for the last time he was here
        server.push(CMSG_LORD_CATCH_LORD{.prisoner = own.prisoners.back()});
    }
}

int bonusOfGuests(LocalServer& server)
{
    const auto& rules = CGlobalConfig::singleton();
    const auto* prison = prisonOf(server);
    // Only the greatest guest counts, not their sum: levels 13 and 9 give the same bonus as 13
    // alone. A prison below buildbufflevel gives none.
    int highest = 0;
    for (const LordCathInfo& guest : server.data<Prison>("Prison").prisoners)
        highest = std::max<int>(highest, guest.level);
    return prison && prison->level >= rules.prison.buildbufflevel ? rules.getPrisonAtkBound(highest) : 0;
}

static bool isHeld(LocalServer& server, int64_t sec) // the player's lord
{
    const auto& own = server.data<Prison>("Prison").own;
    // While the state is still kHeld, the second part is added, because passTime() may not have
    // run yet. With an end at 3600 and a second part of 1800 he counts as held up to 5399, in
    // either state.
    const int64_t more = own.state == kHeld ? secondPartOfStay(server) : 0;
    return (own.state == kHeld || own.state == kPunished) && own.endTime + more > sec;
}

static bool isHeld(LocalServer& server)
{
    return isHeld(server, server.now());
}

int64_t afterTax(LocalServer& server, int64_t harvest)
{
    // The tax is in hundredths of a percent: at 500, a harvest of 1000 leaves 1000 * 9500 / 10000
    // = 950. Multiplying first keeps the fraction until the end, where it is cut off.
    return isHeld(server) ? harvest * (10'000 - CGlobalConfig::singleton().prison.tax) / 10'000 : harvest;
}

static const EffectSource s_heldEffects( // that weigh on him while his lord is held
    [](LocalServer& server) {
        const auto& effects = CGlobalConfig::singleton().prison.Catchbuff;
        return isHeld(server) ? std::vector<int>(effects.begin(), effects.end()) : std::vector<int>();
    },
    false);

// The type inside the body tells these letters apart, as they share one mail of the table. Who
// reports something that happened while the player was away passes its time in sec.
static void write(LocalServer& server, int letter, const std::string& value, int64_t sec = 0)
{
    Json::Value body;
    body["type"] = letter, body["value"] = value;
    report(server, kLetter, writeJson(body), {}, sec);
}

static int64_t timeOfDishes() // in any prison
{
    const auto* row = CBuildingFunctionConfig::singleton().getPrisonFunction(kPrison, 1);
    return row ? row->catch_time : 0;
}

static void payTax(LocalServer& server, const LordCathInfo& prisoner) // of what he has gathered since
{
    constexpr int kTax = 218, kAttribute = 1, kGatheredByLevel = 1'000;
    // At a tax of 500, a prisoner of level 13 pays 1000 * 13 * 500 / 10000 = 650 of each resource.
    // The numbers 3, 4 and 5 below are food, wood and iron, as in payRansom().
    const int amount = kGatheredByLevel * prisoner.level * CGlobalConfig::singleton().prison.tax / 10'000;
    Json::Value body;
    body["type"] = kTax, body["value"] = prisoner.leagueShortName + ',' + prisoner.name;
    report(
        server, kLetter, writeJson(body),
        {{kAttribute, 3, amount}, {kAttribute, 4, amount}, {kAttribute, 5, amount}});
}

// Takes the states in their order with separate ifs, so that one call can catch up on a long
// absence. If he was held until 3600 with a second part of 1800, a call at 6000 punishes him from
// 3600 to 5400, lets him arrive at 5460 and empties the record.
static void passTime(LocalServer& server) // of the player's lord
{
    constexpr int kLetGo = 214;
    auto& own = server.data<Prison>("Prison").own;
    if (own.state == kHeld && own.endTime <= server.now()) { // nobody has paid: he washes dishes
        own.state = kPunished;
        // The second part begins where the first ended, not now, so a late call doesn't lengthen
        // his stay. startTime has to take the old end before that is moved.
        own.startTime = own.endTime, own.endTime += secondPartOfStay(server);
        server.push(CMSG_LORD_BE_EXECUTE{});
    }
    if (own.state == kPunished && own.endTime <= server.now()) {
        // Written before sendHome(), which clears the captor whom the letter names.
        write(server, kLetGo, nameOf(server, own.captorId), own.endTime);
        sendHome(server, server.data<Prison>("Prison"), own.endTime + kWaySec);
        server.push(CMSG_LORD_BE_RELEASE{.startTime = own.startTime, .endTime = own.endTime});
    }
    if (own.state == kComesHome && own.endTime <= server.now()) own = {};
    // The way home gets no timer: the client's report, a payment or the next passTime() ends it.
    if (own.state == kHeld || own.state == kPunished)
        server.later(double(own.endTime - server.now()), [&server, end = own.endTime] {
            // If he was freed or caught anew in the meantime, the end differs and this timer does
            // nothing. Several timers for the same end do no harm, since the first to fire moves
            // it on.
            if (server.data<Prison>("Prison").own.endTime == end) passTime(server);
        });
}

static void rescue(LocalServer& server, int64_t sec) // for the reward
{
    constexpr int kTaken = 216;
    auto& own = server.data<Prison>("Prison");
    // A timer from an earlier captivity finds another time here, or 0, and stops.
    if (own.rescueSec != sec) return;
    own.rescueSec = 0;
    // Asks about the moment of the rescue, not the present, as this may run long after it.
    if (!isHeld(server, sec)) return;
    // The rescuer must not be the captor: Nettle frees him from anybody but herself, and from her
    // Grumbold does.
    const auto& friendly = own.own.captorId == County::kNettle.id ? County::kGrumbold : County::kNettle;
    write(server, kTaken, nameOf(server, friendly.id) + ',' + nameOf(server, own.own.captorId), sec);
    // Without this, sendHome() would give the reward back to the player although the rescuer has
    // earned it.
    own.own.rewardFood = own.own.rewardWood = own.own.rewardIron = 0; // it is earned
    // Counted from the rescue, so the way may already be over. On entry passTime() comes next and
    // then empties the record.
    sendHome(server, own, sec + kWaySec);
    server.push(CMSG_LORD_BE_RELEASE{.startTime = own.own.startTime, .endTime = own.own.endTime});
}

static void awaitRescue(LocalServer& server)
{
    const int64_t sec = server.data<Prison>("Prison").rescueSec;
    if (!sec) return;
    // Overdue rescues are done at once, within the call, so that the caller goes on with the state
    // they leave.
    if (sec <= server.now()) return rescue(server, sec); // while the player was away
    server.later(double(sec - server.now()), [&server, sec] { rescue(server, sec); });
}

static void hold(LocalServer& server, const County::Resident& captor) // the player's lord
{
    constexpr int kCaptured = 213;
    auto& own = server.data<Prison>("Prison");
    // Calls off a rescue from an earlier captivity: its timer no longer finds its time.
    own.rescueSec = 0;
    own.own = {
        .ransomFood = 900,
        .ransomWood = 600,
        .startTime = server.now(),
        .endTime = server.endOfWork(3600),
        .captorId = captor.id,
        .state = kHeld};
    // The client names records by recordId when it marks or deletes them; the id is taken from the
    // clock.
    own.suffered.push_back(
        {.recordId = 7'000'000 + server.now(),
         .time = server.now(),
         .punishId = 1,
         .holderName = captor.name});
    server.push(CMSG_LORD_BE_CATCH{
        .captorId = captor.id,
        .headId = captor.head,
        .level = lordLevelOf(captor),
        .tileX = int16_t(captor.x),
        .tileY = int16_t(captor.y),
        .name = captor.name,
        .leagueShortName = tagOf(server, captor),
        .startTime = own.own.startTime,
        .endTime = own.own.endTime});
    server.push(CMSG_LORD_UPDATE_RANSOM{.food = own.own.ransomFood, .wood = own.own.ransomWood});
    server.push(CMSG_LORD_BE_PUNISH_RECORD_INFO{.records = own.suffered});
    write(server, kCaptured, nameOf(server, captor.id));
    // Comes last, when the client knows of the capture: it sets the timer for the first part, or
    // moves on at once if that is already over.
    passTime(server);
}

void loseLord(LocalServer& server, const County::Resident& captor)
{
    if (server.data<Prison>("Prison").own.state) return; // he isn't at home
    // A lord below Catchlordlevel is left alone, and the castle's loss has no further result here.
    if (server.has(kAttrLordLevel) >= CGlobalConfig::singleton().prison.Catchlordlevel) hold(server, captor);
}

void loseGuests(LocalServer& server, const County::Resident& attacker)
{
    constexpr int kAllGone = 260;
    auto& own = server.data<Prison>("Prison");
    if (own.prisoners.empty()) return;
    // The paydays go too, so a ransom timer still running finds nothing to pay.
    own.prisoners.clear(), own.paydays.clear();
    server.push(CMSG_LORD_BE_DEFEAT{});
    write(server, kAllGone, attacker.name);
}

void letGuestEscape(LocalServer& server, const County::Resident& attacker)
{
    constexpr int kEscaped = 261;
    constexpr double kFullOfHoles = 0.5;
    auto& own = server.data<Prison>("Prison");
    // Looks for a guest from the attacker's league by its short name, and takes the first if there
    // are several.
    const auto guest =
        std::ranges::find(own.prisoners, tagOf(server, attacker), &LordCathInfo::leagueShortName);
    // The wall holds everybody as long as wallOf() is above 0.5; at exactly 0.5 a guest gets out.
    if (guest == own.prisoners.end() || wallOf(server) > kFullOfHoles) return;
    // Copied because erasing ends the iterator, and the messages below still need his name and
    // league.
    const LordCathInfo gone = *guest;
    own.prisoners.erase(guest), own.paydays.erase(gone.playerId);
    server.push(
        CMSG_LORD_ESCAPE{.playerId = gone.playerId, .text1 = gone.name, .text2 = gone.leagueShortName});
    write(server, kEscaped, gone.name);
}

void openPrison(LocalServer& server)
{
    constexpr int kWentHome = 65; // a letter
    auto& own = server.data<Prison>("Prison");
    // The letter goes out only if somebody was here, but the empty list below is sent in either
    // case.
    if (!own.prisoners.empty()) sendWord(server, kWentHome, "");
    own.prisoners.clear(), own.paydays.clear();
    server.push(CMSG_LORD_CATCH_INFO_RETURN{});
}

// Who is asked for a ransom sends home for it, and goes when it has come.
static void payRansom(LocalServer& server, int64_t player)
{
    constexpr int kAttribute = 1;
    auto& own = server.data<Prison>("Prison");
    const auto payday = own.paydays.find(player);
    // Asking again moves the payday. With paydays 280 and then 330, the timer for 280 finds 330
    // still ahead and leaves; the one for 330 collects.
    if (payday == own.paydays.end() || payday->second > server.now()) return; // asked once more since
    const int64_t paidSec = payday->second;
    own.paydays.erase(payday);
    const auto who = std::ranges::find(own.prisoners, player, &LordCathInfo::playerId);
    // He may have been released or have fled since he was asked; then there is no ransom and no
    // letter.
    if (who == own.prisoners.end()) return;
    std::vector<MailAccessory> ransom;
    // Resources he wasn't asked for are left out, so the letter has no empty attachments.
    for (const auto& [resource, amount] :
         {std::pair(3, who->ransomFood), {4, who->ransomWood}, {5, who->ransomIron}})
        if (amount > 0) ransom.push_back({kAttribute, resource, int32_t(amount)});
    report(
        server, kLetter, R"({"type":215,"value":")" + who->leagueShortName + ',' + who->name + "\"}", ransom,
        paidSec);
    // Only after the letter, which reads his name through this iterator.
    own.prisoners.erase(who);
    server.push(CMSG_LORD_BE_PAY_RANSOM{.playerId = player});
}

static Responder prison([](LocalServer& server) {
    auto& own = server.data<Prison>("Prison");
    // This and the helpers below are locals, so handlers that run later capture them by copy. The
    // timer takes only the id, and payRansom() looks everything else up afresh.
    const auto awaitRansom = [&](int64_t player, int64_t payday) {
        server.later(double(payday - server.now()), [&server, player] { payRansom(server, player); });
    };
    const auto comesHome = [&](int64_t endTime) { sendHome(server, own, endTime); };
    const auto free = [&](int64_t player) {
        std::erase_if(own.prisoners, [&](const auto& each) { return each.playerId == player; });
    };
    const auto beginDay = [&] {
        if (std::exchange(own.day, server.now() / kDaySec) != own.day) own.punishedToday.clear();
    };

    server.onEnter([&, beginDay, awaitRansom] {
        if (!std::exchange(own.hasBegun, true)) own.prisoners = {prisonerOf(server, County::kGrumbold)};
        beginDay();
        // Must come before passTime(): that would end the captivity first and give the reward
        // back, though the rescue fell within it.
        awaitRescue(server);
        passTime(server);
        server.push(own.own);
        server.push(CMSG_LORD_PUNISH_INFO{.records = own.punishments, .punishedToday = own.punishedToday});
        server.push(CMSG_LORD_BE_PUNISH_RECORD_INFO{.records = own.suffered});
        for (const auto& [player, payday] : own.paydays)
            awaitRansom(player, payday);
    });

    // All can see whose lord is away.
    server.onChanged([&, told = std::set<int64_t>()]() mutable {
        // The captor is put in even if there is none, as 0. So the set is never empty after the
        // first run, and an empty one marks that run, which only remembers and tells nobody.
        std::set<int64_t> held = {own.own.captorId};
        for (const LordCathInfo& prisoner : own.prisoners)
            held.insert(prisoner.playerId);
        const bool isFirst = told.empty();
        if (std::exchange(told, held) == held || isFirst) return;
        tellCastles(server);
        const Signature below = signatureOf(server, server.playerId); // the player's castle
        server.push(CMSG_SIGNATURE_UPDATE{.signatureType = below.kind, .signature = below.text});
    });

    // The player's prison
    server.on<CMSG_LORD_CATCH_INFO_REQUEST>(
        [&](auto&) { server.push(CMSG_LORD_CATCH_INFO_RETURN{.prisoners = own.prisoners}); });
    server.on<CMSG_LORD_SET_RANSOM_REQUEST>([&, awaitRansom](auto& request) {
        const auto who = std::ranges::find(own.prisoners, request.playerId, &LordCathInfo::playerId);
        if (who == own.prisoners.end()) return;
        who->ransomFood = request.food, who->ransomWood = request.wood, who->ransomIron = request.iron;
        awaitRansom(request.playerId, own.paydays[request.playerId] = server.endOfWork(180));
        server.push(CMSG_LORD_SET_RANSOM_RETURN{
            .playerId = request.playerId, .food = request.food, .wood = request.wood, .iron = request.iron});
    });
    server.on<CMSG_LORD_RELEASE_LORD_REQUEST>([&, free](auto& request) {
        constexpr int kWashedUp = 67; // a letter
        // Settles with him before he is erased, since erasing inside this loop would spoil it. A
        // payday he leaves behind does nothing, because payRansom() no longer finds him.
        for (const LordCathInfo& prisoner : own.prisoners) {
            const int64_t left = prisoner.endTime - server.now();
            if (prisoner.playerId != request.playerId) continue;
            // He owes the tax once his first part is over, whether he was set to the dishes or his
            // time simply ran out.
            if (prisoner.state == kPunished || left <= 0) payTax(server, prisoner);
            // A prisoner's state doesn't change by itself, so for one still marked kHeld the time
            // of the dishes is added. If his end was 100 seconds ago and the dishes take 3600,
            // then 3500 are left: he pays the tax, but there is no letter about finished work.
            if (left + (prisoner.state == kHeld ? timeOfDishes() : 0) <= 0)
                sendWord(server, kWashedUp, prisoner.name);
        }
        free(request.playerId);
        server.push(CMSG_LORD_RELEASE_LORD_RETURN{.playerId = request.playerId});
    });
    server.on<CMSG_LORD_EXECUTE_LORD_REQUEST>([&](auto& request) {
        // Only a held prisoner is changed, so asking twice doesn't start his time anew.
        for (auto& prisoner : own.prisoners)
            if (prisoner.playerId == request.playerId && prisoner.state == kHeld)
                prisoner.state = kPunished, prisoner.startTime = server.now(),
                prisoner.endTime = server.endOfWork(timeOfDishes());
        server.push(CMSG_LORD_EXECUTE_LORD_RETURN{.playerId = request.playerId});
    });
    server.on<CMSG_LORD_PUNISH_REQUEST>([&, beginDay](auto& request) {
        constexpr int kKinds = 3, kReward = 10001;
        constexpr size_t kMostRecords = 30;
        beginDay();
        // The kinds take turns after the last record: 1, 2, 3 and, as 3 % 3 + 1 is 1, from the
        // beginning again.
        const int32_t kind = own.punishments.empty() ? 1 : own.punishments.back().punishId % kKinds + 1;
        const auto who = std::ranges::find(own.prisoners, request.playerId, &LordCathInfo::playerId);
        const auto most = size_t(CGlobalConfig::singleton().prison.PunishmentTimes);
        // Checked before the insert below, so a refused request doesn't use up one of the day's
        // punishments. The insert itself then refuses a prisoner who has had his today.
        if (who == own.prisoners.end() || own.punishedToday.size() >= most) return;
        if (!own.punishedToday.insert(request.playerId).second) return;
        // Drops the oldest record, so the list stays at 30.
        if (own.punishments.size() >= kMostRecords) own.punishments.erase(own.punishments.begin());
        own.punishments.push_back(
            {.time = server.now(),
             .punishId = kind,
             .itemId = kReward,
             .itemCount = 1,
             .slaveName = who->name});
        addItems(server, kReward, 1);
        server.push(CMSG_LORD_PUNISH_RETURN{
            .playerId = request.playerId, .punishId = kind, .itemId = kReward, .itemCount = 1});
    });

    // His own lord
    server.onCommand("captured", "Baron Grumbold holds the player's lord", [&](std::istream&) {
        // Goes straight to hold(), past the questions of loseLord(): neither his level nor his
        // being away matters.
        hold(server, County::kGrumbold);
    });
    server.on<CMSG_LORD_CATCHER_INFO_REQUEST>([&](auto&) {
        const auto* captor = residentOf(own.own.captorId);
        if (!captor) return;
        server.push(CMSG_LORD_CATCHER_INFO_RETURN{
            .headId = captor->head,
            .level = lordLevelOf(*captor),
            .tileX = int16_t(captor->x),
            .tileY = int16_t(captor->y),
            .name = captor->name,
            .leagueShortName = tagOf(server, *captor)});
    });
    server.on<CMSG_LORD_PAY_RANSOM_REQUEST>([&, comesHome](auto&) {
        if (!isHeld(server)) return server.push(CMSG_LORD_PAY_RANSOM_RETURN{.result = 1});
        // Taken before comesHome(), which clears the ransom from the record. That call also
        // returns a reward nobody has earned.
        server.earn(kAttrFood, -own.own.ransomFood);
        server.earn(kAttrWood, -own.own.ransomWood);
        server.earn(kAttrIron, -own.own.ransomIron);
        comesHome(server.endOfWork());
        server.push(CMSG_LORD_PAY_RANSOM_RETURN{});
        server.push(own.own);
    });
    server.on<CMSG_LORD_REWARD_LORD_REQUEST>([&](auto& request) {
        if (!isHeld(server)) return server.push(CMSG_LORD_REWARD_LORD_RETURN{.result = 1}); // free by now
        // A new offer replaces the old one, so only the difference is taken: raising 400 to 1000
        // costs 600, and lowering it gives some back.
        server.earn(kAttrFood, own.own.rewardFood - request.food);
        server.earn(kAttrWood, own.own.rewardWood - request.wood);
        server.earn(kAttrIron, own.own.rewardIron - request.iron);
        if (request.tellAll) server.earn(kAttrGold, -CGlobalConfig::singleton().prison.Rewardgoldcoins);
        own.own.rewardFood = request.food, own.own.rewardWood = request.wood,
        own.own.rewardIron = request.iron;
        own.own.lastRewardTime = server.now();
        // Only the first offer sets the time of the rescue; a later one changes the reward but
        // doesn't put the rescue off.
        if (!own.rescueSec) own.rescueSec = server.endOfWork(900), awaitRescue(server);
        server.push(CMSG_LORD_REWARD_LORD_RETURN{
            .captorId = request.captorId,
            .food = request.food,
            .wood = request.wood,
            .iron = request.iron,
            .time = server.now()});
    });
    server.on<CMSG_LORD_CATCH_USE_KEY_ITEM>([&, comesHome](auto&) {
        // Asked in this order, so a key isn't spent when there is nobody to free.
        if (!isHeld(server) || !spendItems(server, CGlobalConfig::singleton().prison.Keyitem, 1)) return;
        comesHome(server.endOfWork());
        server.push(
            CMSG_LORD_CATCH_USE_KEY_ITEM_RETURN{.startTime = own.own.startTime, .endTime = own.own.endTime});
    });
    server.on<CMSG_LORD_BACK_LORD_REQUEST>([&](auto&) {
        if (own.own.state != kComesHome) return server.push(CMSG_LORD_BACK_LORD_RETURN{.result = 1});
        // Paid before the record is emptied, since the price depends on the end kept there.
        payForTime(server, own.own.endTime - server.now());
        own.own = {};
        server.push(CMSG_LORD_BACK_LORD_RETURN{});
    });
    server.on<CMSG_LORD_SELF_STATUS_TIME_OVER>([&, comesHome](auto& request) {
        if (request.state != own.own.state) return; // told before the last change
        // In the other states passTime() goes by the server's clock, so a report that comes too
        // early moves nothing on. The client gets the present record in either case.
        if (request.state == kComesHome)
            own.own = {};
        else
            passTime(server);
        server.push(own.own);
    });
    server.on<CMSG_LORD_BEREWARD_INFO_REQUEST>([&](auto&) {
        server.push(CMSG_LORD_BEREWARD_INFO_RETURN{
            .offers = {
                {.playerId = County::kNettle.id,
                 .food = 400,
                 .wood = 250,
                 .leagueShortName = tagOf(server, County::kNettle),
                 .name = County::kNettle.name}}});
    });
    server.on<CMSG_LORD_SET_BE_PUNISH_FLAG>([&](auto& request) {
        // Sets the lowest flag and keeps the others, so marking a record twice changes nothing.
        for (auto& record : own.suffered)
            if (std::ranges::count(request.recordIds, record.recordId)) record.mailFlags |= 1;
    });
    server.on<CMSG_LORD_DEL_BE_PUNISH_MAIL>([&](auto& request) {
        std::erase_if(own.suffered, [&](const auto& record) {
            return std::ranges::count(request.recordIds, record.recordId) > 0;
        });
    });
});
