#include "Config/Global.h"
#include "Engine/Core/Json.h"
#include "LocalServer/City/Bonuses.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Effects.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/League/Residents.h"
#include "LocalServer/Lord/Prison.h"
#include "LocalServer/Lord/WarRecord.h"
#include "LocalServer/Map/Attackers.h"
#include "LocalServer/Map/Defence.h"
#include "LocalServer/Map/Fights.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/WarLetters.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/City/WatchTowerMsg.h"
#include "Protocol/League/LeagueElements.h"
#include "Protocol/Map/MarchMsg.h"

#include <cmath>

static constexpr int64_t kAttackersMarch = 8'000'000; // its number; the next ones follow
static constexpr int64_t kCalmSec = 900,
                         kAttackersWaySec = 600; // before they come, if they do; then he can act

static bool isEnemy(LocalServer& server, const County::Resident& who)
{
    const uint64_t own = ownLeague(server).id;
    return who.castle && (!own || describeLeagueOf(server, uint64_t(who.id)).leagueId != own);
}

static const County::Resident* nextAttacker(LocalServer& server) // null: he has no enemies
{
    const auto& raids = server.data<Travels>("Travels").raids;
    for (auto raid = raids.rbegin(); raid != raids.rend(); ++raid) // whom he has raided comes back
        if (const auto* who = residentOf(raid->second);
            who && kingdomOf(server, who->id) == homeServer(server) && isEnemy(server, *who))
            return who;
    const auto enemy = std::ranges::find_if(
        County::kAll, [&](const County::Resident* one) { return isEnemy(server, *one); });
    return enemy == std::end(County::kAll) ? nullptr : *enemy;
}

static bool canBeAttacked(LocalServer& server)
{
    return !hasShield(server) && mapOfCastle(server) == homeServer(server);
}

static std::vector<SMarchArmyInfo> attackingArmies(LocalServer& server, const Attackers& own)
{
    auto armies = garrisonOf(std::min<int>(residentOf(own.who)->castle, castleOf(server)));
    for (auto& army : armies)
        army.soldierCount = army.soldierFull = army.soldierCount * uint32_t(own.sizePercent) / 100;
    return armies;
}

// They are weaker than all who could defend the castle, each time by less, until they begin anew. Who has sent all away, or
// lives behind a ruin, can lose it.
static void gatherAttackers(
    LocalServer& server, Attackers& own, int percent) // of the defenders' strength; 0: as usual
{
    static constexpr double kShares[] = {0.6, 0.75, 0.9};
    own.sizePercent = 100;
    double usual = 1;
    for (const auto& army : attackingArmies(server, own))
        usual += strengthOf(army);
    const double share = percent > 0 ? percent / 100. : kShares[size_t(own.times) % std::size(kShares)];
    own.sizePercent = int32_t(std::clamp(100 * share * mostDefenders(server) / usual, 10., 10'000.));
}

static std::string describeAttack(LocalServer& server, const Attackers& own)
{
    const County::Resident& who = *residentOf(own.who);
    Json::Value march;
    march["id"] = Json::Int64(kAttackersMarch + own.times), march["march_type"] = kMarchAttack;
    march["arrive_time"] = Json::Int64(own.endSec);
    march["coord"]["x"] = who.x, march["coord"]["y"] = who.y;
    march["coord_target"]["x"] = own.toX, march["coord_target"]["y"] = own.toY;
    Json::Value &sponsor = march["sponsor"], &attacker = march["attackers"][0];
    sponsor["name"] = attacker["name"] = who.name, sponsor["head"] = attacker["head"] = who.head;
    sponsor["league"] = attacker["league"] = tagOf(server, who), sponsor["level"] = who.castle;
    attacker["nPlayerID"] = Json::Int64(who.id);
    double power = 0;
    for (const auto& army : attackingArmies(server, own)) {
        Json::Value& hero = attacker["heros"].append({});
        hero["id"] = army.heroId, hero["level"] = army.heroLevel, hero["skill_level"] = army.heroQuality;
        hero["army_level"] = army.soldierId % 1000;
        hero["army_amount"] = hero["max_army_amount"] = army.soldierCount;
        hero["battle_value"] = int(strengthOf(army));
        power += strengthOf(army);
    }
    sponsor["battle_value"] = attacker["battle_value"] = int(power);
    return writeJson(march);
}

void tellTower(LocalServer& server)
{
    const auto& own = attackersOf(server);
    const bool isInReach = mapOfCastle(server) == homeServer(server);
    const bool isComing = own.who && !own.isGoingHome && isInReach;
    server.push(CMSG_TOWER_MILITARY_SITUATION{
        .serverId = homeServer(server),
        .marchKeyId = kAttackersMarch + own.times,
        .marchKeyIndex = 1,
        .situation = isComing ? describeAttack(server, own) : ""});
}

void tellAttackers(LocalServer& server)
{
    const auto& own = attackersOf(server);
    if (!own.who || own.endSec <= server.now() || mapInView(server) != homeServer(server)) return;
    const County::Resident& who = *residentOf(own.who);
    SMarchSyncInfo info;
    info.marchId = kAttackersMarch + own.times, info.queueId = 1, info.ownerId = who.id;
    info.marchType = uint8_t(own.isGoingHome ? kMarchAttack + kMarchHome : kMarchAttack);
    info.srcTileX = who.x, info.srcTileY = who.y, info.destTileX = own.toX, info.destTileY = own.toY;
    if (own.isGoingHome) std::swap(info.srcTileX, info.destTileX), std::swap(info.srcTileY, info.destTileY);
    const double way = std::hypot(double(own.toX) - who.x, double(own.toY) - who.y);
    info.speed = uint32_t(way * 1000 / double(own.endSec - own.startSec));
    // Its speed has lost a fraction: counted from its end, the way ends when the fight begins.
    info.travelled = uint32_t(way * 1000) - uint32_t(own.endSec - server.now()) * info.speed;
    info.marchParam = std::to_string(server.playerId);
    server.push(CMSG_SYNC_MARCH_NEW{
        .marches = {info},
        .marchArmies = {{.armies = attackingArmies(server, own)}},
        .rallyArmies = {{}},
        .marchExtraIds = {0}});
}

static void goHome(LocalServer& server, int64_t sec) // from where they are
{
    auto& own = attackersOf(server);
    server.push(CMSG_SYNC_REMOVE_MARCH{.marchId = kAttackersMarch + own.times, .immediate = 1});
    own.isGoingHome = true;
    const int64_t startSec = std::exchange(own.startSec, 2 * sec - own.endSec); // as if from the castle
    own.endSec = 2 * sec - startSec;
    tellTower(server);
    tellAttackers(server);
}

static int64_t hiddenFood(LocalServer& server) // in the storehouse, as its details say
{
    constexpr int kStorehouse = 5, kMoreHidden = 102, kLargerShare = 108; // a building, effects
    const auto* row = CBuildingFunctionConfig::singleton().getStorageFunction(
        kStorehouse, levelOf(cityOf(server), kStorehouse));
    if (!row) return 0;
    const auto food = std::ranges::find(row->top_res, kAttrFood, &NumberValue::id);
    const int64_t usual = food == row->top_res.end() ? 0 : food->value;
    return usual * (10'000 + effectOf(server, kLargerShare)) / 10'000 + effectOf(server, kMoreHidden);
}

static int64_t plunder(LocalServer& server) // food, of what lies about
{
    constexpr int kShare = 10;
    const int64_t open = std::max<int64_t>(0, server.has(kAttrFood) - hiddenFood(server)),
                  food = std::min<int64_t>(open / kShare, 1'000 * castleOf(server));
    server.earn(kAttrFood, -food);
    return food;
}

static void fight(LocalServer& server, int64_t sec)
{
    constexpr size_t kMostFights = 20;
    constexpr int kHeld = 8, kRaided = 9; // notices
    auto& own = attackersOf(server);
    const County::Resident& who = *residentOf(own.who);
    Defence fight = defendCastle(server, attackingArmies(server, own));
    server.push(CMSG_SYSTEM_MESSAGE{.messageId = fight.isHeld() ? kHeld : kRaided, .params = who.name});
    fight.raid.sec = sec;
    WarRecord& record = warRecordOf(server);
    record.fallen += uint32_t(fight.raid.ours.dead);
    server.earn(kAttrKills, fight.raid.theirs.wounded - beatenByFriends(fight.raid));
    own.fights[sec] = who.id;
    if (own.fights.size() > kMostFights) {
        own.lost.erase(own.fights.begin()->first);
        own.fights.erase(own.fights.begin());
    }
    if (fight.isHeld()) {
        ++record.heldOff;
        reportDefence(server, who, fight);
        return letGuestEscape(server, who);
    }
    ++record.wallsLost;
    own.lost.insert(sec);
    own.booty = fight.raid.food = plunder(server);
    reportDefence(server, who, fight);
    setWallOnFire(server);
    loseGuests(server, who);
    loseLord(server, who);
}

static bool wouldFight(LocalServer& server, const Attackers& own) // where they march to
{
    const auto& home = server.data<Travels>("Travels");
    const bool isThere = std::pair(home.castleX, home.castleY) == std::pair(own.toX, own.toY);
    return isThere && canBeAttacked(server) && isEnemy(server, *residentOf(own.who));
}

static void awaitEndOfWay(LocalServer& server)
{
    const auto& own = attackersOf(server);
    if (!own.who) return;
    const int64_t sec = own.endSec + (own.isGoingHome ? 0 : kFightSec);
    server.later(double(sec - server.now()), [&server, end = own.endSec, sec] {
        auto& own = attackersOf(server);
        if (!own.who || own.endSec != end) return; // they have turned round
        if (own.isGoingHome) {
            server.push(CMSG_SYNC_REMOVE_MARCH{.marchId = kAttackersMarch + own.times});
            own.who = 0;
            return;
        }
        if (wouldFight(server, own)) fight(server, sec); // or nobody opens
        own.startSec += kFightSec, own.endSec = sec;
        goHome(server, sec);
        awaitEndOfWay(server);
    });
}

static void turnRoundIfInVain(LocalServer& server) // the player sees at once that he has nothing to fear
{
    const auto& own = attackersOf(server);
    const bool isAtWar = mapOfCastle(server) != homeServer(server); // he may be back before they come
    if (!own.who || own.isGoingHome || isAtWar || wouldFight(server, own)) return;
    goHome(server, std::min(server.now(), own.endSec));
    awaitEndOfWay(server);
}

static bool come(
    LocalServer& server, int64_t seconds, int percent = 0) // false: there is nobody, or nobody to fight
{
    auto& own = attackersOf(server);
    const auto* who = nextAttacker(server);
    if (own.who || !who || !canBeAttacked(server)) return false;
    const auto& home = server.data<Travels>("Travels");
    own.who = who->id, own.isGoingHome = false, ++own.times;
    own.startSec = server.now(), own.endSec = server.endOfWork(seconds);
    own.toX = home.castleX, own.toY = home.castleY;
    gatherAttackers(server, own, percent);
    tellTower(server);
    tellAttackers(server);
    awaitEndOfWay(server);
    return true;
}

namespace {
struct AttackersToday {
    bool haveCome = false;
};
} // namespace

static void awaitAttackers(LocalServer& server)
{
    server.later(double(kCalmSec), [&server] {
        auto& today = server.data<AttackersToday>("AttackersToday");
        if (!today.haveCome) today.haveCome = come(server, kAttackersWaySec);
        awaitAttackers(server);
    });
}

static Responder attackers([](LocalServer& server) {
    auto& own = attackersOf(server);
    auto& today = server.today<AttackersToday>("AttackersToday");
    server.onEnter([&] {
        constexpr int kShield = 2, kThreeDays = 9; // a bonus, and how often it follows itself
        if (!std::exchange(own.isKnown, true) && server.isNewPlayer) beginBonus(server, kShield, kThreeDays);
        if (own.who && !own.isGoingHome) tellTower(server);
        awaitEndOfWay(server);
        awaitAttackers(server);
    });
    server.onChanged([&] { turnRoundIfInVain(server); });
    server.onCommand(
        "raid SECONDS [PERCENT]", "attackers come, so strong beside all who could defend the castle",
        [&](std::istream& words) {
            int64_t seconds = 0;
            int percent = 0;
            words >> seconds >> percent;
            if (std::exchange(own.who, 0)) { // others are on their way
                server.push(CMSG_SYNC_REMOVE_MARCH{.marchId = kAttackersMarch + own.times, .immediate = 1});
                tellTower(server);
            }
            come(server, std::max<int64_t>(1, seconds), percent);
        });
    server.onCommand("peace", "nobody else attacks today", [&](std::istream&) { today.haveCome = true; });
});
