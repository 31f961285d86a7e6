/*
 * Works out who wins a fight, how many fall, and what a castle has left. raidOf, huntOf and blowOn
 * build two sides from armies, set their strengths and turn these, or the life a guardian loses,
 * into wounded. Garrisons are derived from levels; what is kept under "Robbed" is the food left
 * and the soldiers hurt at some moment, from which the present state is computed. After a fight
 * sendToBed and rob write there, and garrisonOf and storesOf read it.
 */
#include "LocalServer/Map/Raids.h"

#include "Base/DateTime.h"
#include "Config/Dominion.h"
#include "Config/Hero.h"
#include "Config/Monster.h"
#include "Config/Xml/Dominion.h"
#include "Config/Xml/Invasion.h"
#include "Config/Xml/Soldier.h"
#include "LocalServer/City/Barracks.h"
#include "LocalServer/City/City.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Lord/Prison.h"
#include "LocalServer/Map/MapLand.h"

#include <cmath>

// Two armies of equal size: castle 5 has 40 * 5 = 200 soldiers in each, with the ids 1002 and
// 4002, as rank 2 begins at level 4.
std::vector<SMarchArmyInfo> garrisonOf(int castle)
{
    const uint32_t level = uint32_t(castle), soldiers = 40 * level, rank = level < 4 ? 1 : 2;
    const auto lead = [&](uint32_t hero, uint32_t armyType) {
        return SMarchArmyInfo{
            .heroId = hero,
            .heroQuality = 2,
            .heroLevel = level,
            .soldierCount = soldiers,
            .soldierId = armyType * 1000 + rank,
            .soldierFull = soldiers};
    };
    return {lead(6, 1), lead(2, 4)};
}

// A dominion found for battle map 1 or 2 returns early, whoever holds it. For the others the level
// counts: at level 3 the guards are those of a castle 4 if nobody holds it, and of a castle 8 if a
// league does, before the building's row is applied.
std::vector<SMarchArmyInfo> guardsOf(LocalServer& server, int dominion)
{
    for (const int battleMap : {1, 2})
        if (const auto* city = CDominionConfig::singleton().getConfig(dominion, battleMap))
            return garrisonOf(4 * city->Lv);
    const auto [holder, level] = holderOf(server, dominion);
    if (!holder.id) return garrisonOf(1 + level);
    auto guards = garrisonOf(2 + 2 * level);
    if (const auto* row =
            CDominionBuildingConfig::singleton().getBuildingLvlUpConfig(dominion, dominion, level))
        for (auto& army : guards)
            army.soldierCount = army.soldierFull =
                uint32_t(row->calcDominionMaxArmyAmount(int(army.soldierCount)));
    return guards;
}

namespace {
struct Robbed {
    std::map<int64_t, std::pair<int64_t, int64_t>> castles; // when, and what was left
    std::map<int64_t, std::pair<int64_t, int64_t>> hurt;    // when, and how many soldiers were in bed then
};
} // namespace

std::vector<SMarchArmyInfo> garrisonOf(LocalServer& server, const County::Resident& who)
{
    auto garrison = garrisonOf(who.castle);
    const auto [sec, hurt] =
        lookUp(server.data<Robbed>("Robbed").hurt, who.id, std::pair(int64_t(0), int64_t(0)));
    // The hurt rise evenly over an hour: of 120, after half an hour 60 are still in bed, 30 from
    // each of the two armies. soldierFull stays untouched, so that sendToBed can see who was
    // missing.
    const int64_t inBed = hurt * std::max<int64_t>(0, sec + kHourSec - server.now()) / kHourSec;
    for (auto& army : garrison)
        army.soldierCount -= uint32_t(inBed / int64_t(garrison.size()));
    return garrison;
}

// Expects a raid on the garrison that garrisonOf gave for this resident. If 340 of 400 fought and
// 100 were wounded, 160 are written down, and the hour starts again for all of them.
void sendToBed(LocalServer& server, const County::Resident& who, const Raid& raid)
{
    int64_t hurt = raid.theirs.wounded;
    for (const auto& troop : raid.theirs.troops)
        hurt += troop.army.soldierFull - troop.army.soldierCount; // who had not risen yet
    server.data<Robbed>("Robbed").hurt[who.id] = {server.now(), hurt};
}

int64_t storesOf(LocalServer& server, const County::Resident& who)
{
    const int64_t full = 1'000 * who.castle;
    const auto& robbed = server.data<Robbed>("Robbed").castles;
    const auto [sec, left] = lookUp(robbed, who.id, std::pair(int64_t(0), full));
    // A full store grows back in a day: a castle 5 that was emptied has 1'250 of its 5'000 after
    // six hours. Without an entry the stores are full.
    return std::min(full, left + (server.now() - sec) * full / kDaySec);
}

int64_t rob(LocalServer& server, const County::Resident& who, int64_t most)
{
    // The stores are read before the entry is overwritten; otherwise what has grown back since the
    // last robbery would be lost.
    const int64_t stores = storesOf(server, who), food = std::min(stores, most);
    server.data<Robbed>("Robbed").castles[who.id] = {server.now(), stores - food};
    return food;
}

double strengthOf(const SMarchArmyInfo& army)
{
    const int id = int(army.soldierId);
    const auto* soldier = SoldiersXml::singleton().getCellByKey(id / 1000, id);
    // Without soldiers, or with an unknown soldier type, the hero adds nothing either.
    if (!soldier || !army.soldierCount) return 0;
    double strength = soldier->Power * army.soldierCount;
    const auto& heroes = HeroConfig::singleton();
    if (const auto* hero = heroes.getHeroCfgInfoByID(int(army.heroId)))
        strength += lookUp(hero->stars, int(army.heroQuality), HeroStar()).Power +
            heroes.getLvGrowPower(int(army.heroLevel), hero->Strong, hero->growType);
    return strength;
}

double strengthOf(const Raid::Side& side)
{
    double strength = 0;
    for (const auto& troop : side.troops)
        strength += strengthOf(troop.army);
    return strength;
}

int64_t beatenBy(const Raid& raid, const Raid::Friend& one)
{
    // Strengths are counted anew, because raid.ours.strength may already contain friends and
    // bonuses. If 100 were beaten and the friend has 200 of 500 in strength, he gets 40; fractions
    // are dropped.
    double all = strengthOf(raid.ours);
    for (const auto& each : raid.friends)
        all += strengthOf(each.troops);
    const int64_t beaten = raid.theirs.wounded + raid.theirs.dead - raid.trapped;
    return all > 0 ? int64_t(double(beaten) * strengthOf(one.troops) / all) : 0;
}

int64_t beatenByFriends(const Raid& raid)
{
    int64_t sum = 0;
    for (const auto& one : raid.friends)
        sum += beatenBy(raid, one);
    return sum;
}

Raid::Side sideOf(const std::vector<SMarchArmyInfo>& armies)
{
    Raid::Side side;
    for (const auto& army : armies) {
        side.troops.push_back({army});
        side.soldiers += army.soldierCount, side.strength += strengthOf(army);
    }
    return side;
}

static Raid::Side ownSide(LocalServer& server, const March& march)
{
    Raid::Side side = sideOf(armiesOf(server, march.troops));
    // From here on side.strength can differ from strengthOf(side), which looks at the troops
    // alone.
    if (side.soldiers) side.strength = double(powerOf(server, march.troops));
    return side;
}

double fallenShare(double own, double enemy)
{
    constexpr double kByAnEqual = 0.4, kMost = 0.9;
    // Equals lose 40%; 1'000 against 500 lose 20%; 1'000 against 3'000 would lose 120% and are
    // held at 90%. An own strength below 1 counts as 1, so nothing is divided by zero.
    return std::min(kMost, kByAnEqual * enemy / std::max(1., own));
}

static double fallenOf(const Raid::Side& side, const Raid::Side& enemy)
{
    return fallenShare(side.strength, enemy.strength);
}

// For a side that was not beaten before: the wounded of a troop are replaced, but those of the
// side are added up.
void beat(Raid::Side& side, double share)
{
    for (auto& troop : side.troops) {
        troop.wounded = int64_t(troop.army.soldierCount * share);
        side.wounded += troop.wounded;
    }
}

// The share lessens the player's losses only. They are taken from the survivors, hero by hero;
// raid.ours.wounded is not touched here.
static void countFallen(Raid& raid, double share)
{
    for (auto& [hero, soldiers] : raid.survivors)
        soldiers -= uint32_t(soldiers * fallenOf(raid.ours, raid.theirs) * share);
    beat(raid.theirs, fallenOf(raid.theirs, raid.ours));
}

Raid raidOf(LocalServer& server, const March& march, const std::vector<SMarchArmyInfo>& garrison)
{
    Raid raid{ownSide(server, march), sideOf(garrison), march.troops};
    if (march.id == kFriendsRally)
        for (const auto& one : friendsInRally(server))
            raid.friends.push_back({one.playerId, one.playerName, one.headId, sideOf(one.armies)});
    // Friends come before the bonus, so that it raises their strength too, and both before
    // countFallen, which reads the result. A bonus of 500 multiplies by 1.05.
    for (const auto& one : raid.friends)
        raid.ours.strength += one.troops.strength;
    raid.ours.strength *= 1 + bonusOfGuests(server) / 10'000.;
    countFallen(raid, 1);
    for (auto& one : raid.friends)
        beat(one.troops, fallenOf(raid.ours, raid.theirs));
    return raid;
}

// Where no power is advised this is 0, which a side of any strength from zero up reaches, so
// isWon() holds.
static int advisedPower(LocalServer& server, const March& march)
{
    if (march.kind == kMarchMonster) {
        const auto* monster = CMonsterConfig::singleton().getMonsterConfigInfo(monsterAt(march.target));
        return monster ? monster->power : 0;
    }
    const auto* invader = invaderOfWeek(server);
    return march.kind == kMarchInvaderRallyAttack && invader ? invader->ClientPower : 0;
}

template <class Row> // null: nobody
static std::vector<SMarchArmyInfo> armiesIn(const Row* row)
{
    std::vector<SMarchArmyInfo> armies;
    if (!row) return armies;
    for (const auto& [hero, level, grade, soldier, count, power] : row->Monster)
        armies.push_back(
            {.heroId = uint32_t(hero),
             .heroQuality = uint8_t(grade),
             .heroLevel = uint32_t(level),
             .soldierCount = uint32_t(count),
             .soldierId = uint32_t(soldier),
             .soldierFull = uint32_t(count)});
    return armies;
}

static std::vector<SMarchArmyInfo> visitorsAt(LocalServer& server, const March& march)
{
    switch (march.kind) {
    case kMarchInvaderRallyAttack: return armiesIn(invaderOfWeek(server));
    case kMarchHolyMonster: return armiesIn(DominiondefendXml::singleton().getCellByIndex(0));
    case kMarchAnubisRallyAttack: {
        const auto& guardians = server.data<Travels>("Travels").guardians;
        // A lookup with find, as operator[] would add a guardian for an unknown target.
        const auto found = guardians.find(march.target);
        const auto boss = found == guardians.end() ? 0 : int(found->second.boss);
        return armiesIn(InvasionXml::singleton().getCellByKey(boss));
    }
    default: return {};
    }
}

Raid huntOf(LocalServer& server, const March& march)
{
    Raid hunt{ownSide(server, march), sideOf(visitorsAt(server, march)), march.troops};
    // The advised power replaces the strength of the armies, so it alone decides. Who wins beats
    // everybody and loses nobody; 500 against 1'000 lose 0.8 * 0.25 = 20%, and beat 20% of the
    // others.
    hunt.theirs.strength = advisedPower(server, march);
    constexpr double kCaught = 0.25; // the others run faster
    hunt.isWon() ? beat(hunt.theirs, 1) : countFallen(hunt, kCaught);
    return hunt;
}

// Needs after to be no greater than before, as both are unsigned. Of 1'000 guards at a life of
// 8'000, 800 still stand; a fall to 6'000 wounds a quarter of them, 200.
Raid blowOn(LocalServer& server, const March& march, uint32_t before, uint32_t after)
{
    constexpr uint32_t kUnhurt = 10'000;
    auto guards = visitorsAt(server, march);
    for (auto& army : guards)
        army.soldierCount = army.soldierCount * before / kUnhurt;
    Raid raid{ownSide(server, march), sideOf(guards), march.troops};
    raid.theirs.strength = 0; // he has never beaten anybody
    beat(raid.theirs, double(before - after) / std::max(1u, before));
    return raid;
}
