/*
 * Writes the letters about scouting and battles as JSON. Scouting takes one letter; a battle takes
 * two documents, a short letter and the details of each troop, joined by a common id under which
 * rememberBattle keeps the details. The describe functions fill in numbers, the introduce
 * functions names, and describeTroops reads back what both have put into a side, so a side must be
 * complete before it is passed on. In a Raid "ours" is the player's side, while a letter speaks of
 * attackers and defenders, so reportDefence swaps them.
 */
#include "LocalServer/Map/WarLetters.h"

#include "Config/Dominion.h"
#include "Config/Global.h"
#include "Config/Xml/Dominion.h"
#include "Engine/Core/Json.h"
#include "LocalServer/City/City.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/League/KnownLeagues.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/League/Residents.h"
#include "LocalServer/Lord/WarRecord.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Travels.h"
#include "LocalServer/Social/Letters.h"
#include "LocalServer/Social/Reports.h"

// The target is tried as a dominion, a fort, a resident and the invader, in this order. The last
// two look up their level in the table of costs; a level that is not listed, or an unknown target,
// costs 0.
int64_t foodOfScout(LocalServer& server, int64_t target)
{
    if (const auto* dominion = CDominionConfig::singleton().getConfig(int(target - kDominions)))
        return dominion->Investigation_Cost;
    if (fortOf(server, target)) return CGlobalConfig::singleton().Alliance_territory.ID;
    const auto* who = residentOf(target);
    const auto* invader = target == kInvader ? invaderOfWeek(server) : nullptr;
    const auto& costs = CGlobalConfig::singleton().getSpyInfoCfg()->costs;
    const auto cost = costs.find(who ? who->castle : invader ? invader->lv : 0);
    return cost == costs.end() ? 0 : cost->second;
}

static constexpr int kScoutReport = 21;

static void reportInvader(LocalServer& server, const March& m)
{
    constexpr int kInvaders = 5;
    const auto* camp = invaderOfWeek(server);
    // In a week without an invader there is nothing to tell, so no letter is sent.
    if (!camp) return;
    Json::Value letter;
    letter["type"] = 1, letter["detect_type"] = kInvaders;
    letter["alien_type_id"] = camp->ID, letter["posx"] = m.toX, letter["posy"] = m.toY;
    letter["target"]["serverid"] = mapOf(server, m);
    int64_t soldiers = 0;
    for (const auto& troop : camp->Monster) {
        Json::Value hero;
        hero["id"] = troop.heroId, hero["troop_amount"] = 1;
        hero["army_amount"] = troop.soldierCount;
        letter["npc_heros"].append(hero);
        soldiers += troop.soldierCount;
    }
    letter["npc_amount"] = Json::Int64(soldiers);
    report(server, kScoutReport, writeJson(letter));
}

static Json::Value describe(const std::vector<SMarchArmyInfo>& garrison)
{
    Json::Value troops;
    Json::Int64 soldiers = 0;
    for (const auto& army : garrison) {
        Json::Value& hero = troops["heros"].append({});
        hero["id"] = army.heroId, hero["slv"] = army.heroQuality, hero["lv"] = army.heroLevel;
        hero["armyid"] = army.soldierId, hero["battle_value"] = int(strengthOf(army));
        // Both amounts are those who stand there now, so the letter does not show that some are in
        // bed.
        hero["army_amount"] = hero["max_army_amount"] = army.soldierCount;
        soldiers += army.soldierCount;
    }
    troops["amount"] = soldiers;
    return troops;
}

void reportScouting(LocalServer& server, const March& m)
{
    constexpr int kDominion = 3;
    // Counted before the kind of target is known, so also when no letter follows.
    ++warRecordOf(server).scouted;
    if (m.kind == kMarchScoutInvader) return reportInvader(server, m);
    const int dominion = int(m.target - kDominions);
    Json::Value letter;
    Json::Value& target = letter["target"];
    letter["type"] = 1, letter["detect_type"] = 0;
    if (const auto* who = residentOf(m.target)) {
        target["name"] = who->name, target["league"] = tagOf(server, *who);
        target["head"] = who->head, target["lv"] = who->castle;
        letter["resource"][0]["type"] = kAttrFood;
        letter["resource"][0]["collected_count"] = Json::Int64(storesOf(server, *who));
        // The garrison as it is at this moment, without those still hurt from the last fight, just
        // as the food above is what is left now.
        letter["defence_heros"] = describe(garrisonOf(server, *who));
    } else if (CDominionConfig::singleton().getConfig(dominion)) {
        const auto [holder, level] = holderOf(server, dominion);
        letter["detect_type"] = kDominion;
        target["name"] = std::to_string(dominion), target["league"] = holder.shortName;
        target["lv"] = level;
        letter["defence_heros"] = describe(guardsOf(server, dominion));
    } else if (const auto* fort = fortOf(server, m.target)) {
        constexpr int kTerritory = 7;
        // Several players may defend a fort; their armies are put into one list, as the letter has
        // room for one garrison only.
        std::vector<SMarchArmyInfo> garrison;
        for (const auto& one : defendersOf(server, kMarchDefendFort, m.target))
            garrison.insert(garrison.end(), one.armies.begin(), one.armies.end());
        letter["detect_type"] = kTerritory;
        target["name"] = std::to_string(fort->territoryId), target["league"] = County::kGrapes.shortName;
        letter["defence_heros"] = describe(garrison);
    } else {
        // Neither a resident, a dominion nor a fort: no letter is sent.
        return;
    }
    target["serverid"] = mapOf(server, m), target["posx"] = m.toX, target["posy"] = m.toY;
    report(server, kScoutReport, writeJson(letter));
}

static void describe(Json::Value& side, const Raid::Side& army, const Raid::Side& enemy)
{
    side["amount"] = Json::Int64(army.soldiers), side["injured"] = Json::Int64(army.wounded);
    side["loss"] = Json::Int64(army.dead);
    // Of 200 soldiers with 50 wounded and 10 dead, 140 survive. What this side has killed is read
    // from the other one, wounded and dead together.
    side["survival"] = Json::Int64(army.soldiers - army.wounded - army.dead);
    side["kill"] = Json::Int64(enemy.wounded + enemy.dead);
    side["power"] = Json::Int64(std::llround(strengthOf(army))); // of those who fought
}

static void introduce(LocalServer& server, Json::Value& side, const County::Resident& who)
{
    side["name"] = who.name, side["player_id"] = Json::Int64(who.id);
    // describeTroops reads the league back under this very key, so both have to spell it alike.
    side["leguage"] = tagOf(server, who), side["head"] = side["portrait"] = who.head;
}

static void introduce(LocalServer& server, Json::Value& side) // the player
{
    side["name"] = playerName(server), side["player_id"] = Json::Int64(server.playerId);
    side["leguage"] = ownLeague(server).shortName;
    side["head"] = side["portrait"] = playerHead(server);
}

// Each troop has beaten as many of the others as its strength is worth.
static Json::Value describeTroops(const Json::Value& lord, const Raid::Side& side, int64_t beaten)
{
    Json::Value player;
    // A place has an object_type instead of a lord's id; reportSiege sets it, and it goes first.
    player["id"] = lord[lord.isMember("object_type") ? "object_type" : "player_id"];
    player["name"] = lord["name"], player["league"] = lord["leguage"];
    player["head"] = lord["head"];
    double strength = strengthOf(side);
    for (const auto& [army, wounded, dead] : side.troops) {
        const double own = strengthOf(army);
        // Each troop takes its part of what is left, of the strength that is left, so the parts
        // add up exactly. With 10 beaten and strengths of 300 and 100, the first gets 7.5, rounded
        // to 8, and the second the other 2.
        const int64_t kill = strength > 0 ? std::llround(double(beaten) * own / strength) : 0;
        beaten -= kill, strength -= own;
        Json::Value& row = player["armys"].append({});
        row["hero_id"] = army.heroId, row["skilllevel"] = army.heroQuality, row["level"] = army.heroLevel;
        row["id"] = army.soldierId, row["kill"] = Json::Int64(kill), row["loss"] = Json::Int64(dead);
        row["injured"] = Json::Int64(wounded);
        row["survival"] = Json::Int64(army.soldierCount - wounded - dead);
    }
    return player;
}

static Json::Value describeFriends(const Raid& raid, const std::string& league)
{
    // An array from the start, so that without friends an empty list is written instead of null.
    Json::Value friends(Json::arrayValue);
    for (const auto& one : raid.friends) {
        Json::Value lord;
        lord["player_id"] = Json::Int64(one.id), lord["name"] = one.name, lord["head"] = one.head;
        lord["leguage"] = league;
        friends.append(describeTroops(lord, one.troops, beatenBy(raid, one)));
    }
    return friends;
}

static Raid::Side withFriends(const Raid& raid)
{
    // A copy, so the raid keeps the player's own troops apart. The strength needs no change for
    // the letters, as describe counts it from the troops.
    Raid::Side all = raid.ours;
    for (const auto& one : raid.friends) {
        all.soldiers += one.troops.soldiers, all.wounded += one.troops.wounded;
        all.troops.insert(all.troops.end(), one.troops.troops.begin(), one.troops.troops.end());
    }
    return all;
}

// With what the troops did one by one, for who wants to know. The two count their types of battles each in its own way.
static void send(LocalServer& server, const March& m, const Raid& raid, Json::Value letter, int detailType)
{
    constexpr int kBattleReport = 22;
    // A march may fight more than once, so the time of the fight belongs to the id as well.
    const std::string id = "march" + std::to_string(m.id) + "_" + std::to_string(raid.sec);
    Json::Value detail;
    const Json::Value &ours = letter["attack_side"], &theirs = letter["defend_side"];
    detail["id"] = id, detail["type"] = detailType;
    detail["attack_side"] = ours, detail["defend_side"] = theirs;
    Json::Value player, &attackers = detail["summary"]["attackers"];
    introduce(server, player);
    attackers = describeFriends(raid, ownLeague(server).shortName);
    // The kills of the side include those of the friends. If 100 fell and the friends have 40 and
    // 25 of them, 35 are left for the player's troops; what was lost by rounding in beatenBy goes
    // to him too.
    attackers.append(describeTroops(player, raid.ours, ours["kill"].asInt64() - beatenByFriends(raid)));
    detail["summary"]["defenders"].append(describeTroops(theirs, raid.theirs, theirs["kill"].asInt64()));
    rememberBattle(server, id, writeJson(detail));
    letter["detail"] = id;
    report(server, kBattleReport, writeJson(letter), {}, raid.sec);
}

// broken is added to, not set, so the caller starts it at 0. Without traps the result is an empty
// value, which reportDefence leaves out.
static Json::Value describe(const std::vector<SprungTrap>& traps, int32_t& broken)
{
    Json::Value all;
    for (const auto& trap : traps) {
        Json::Value& row = all.append({});
        row["id"] = trap.id, row["kill"] = Json::Int64(trap.caught);
        row["loss"] = trap.broken, row["survival"] = trap.left;
        broken += trap.broken;
    }
    return all;
}

void reportDefence(LocalServer& server, const County::Resident& who, const Defence& fight)
{
    constexpr int kBattleReport = 22, kDefence = 2;
    const Raid& raid = fight.raid;
    const std::string id = "defence" + std::to_string(raid.sec);
    const auto& home = server.data<Travels>("Travels");
    const Raid::Side all = withFriends(raid);
    Json::Value letter, detail;
    letter["type"] = kDefence, letter["detail"] = id, letter["victory"] = fight.isHeld();
    Json::Value &theirs = letter["attack_side"], &ours = letter["defend_side"];
    // The neighbour attacks here, so his troops fill the attacking side, and the player's with
    // those of his friends the defending one.
    describe(theirs, raid.theirs, all), introduce(server, theirs, who);
    describe(ours, all, raid.theirs), introduce(server, ours);
    theirs["server_id"] = ours["server_id"] = homeServer(server);
    theirs["posx"] = who.x, theirs["posy"] = who.y, ours["posx"] = home.castleX, ours["posy"] = home.castleY;
    if (raid.food)
        letter["resource"][0]["key"] = kAttrFood, letter["resource"][0]["value"] = Json::Int64(raid.food);
    if (raid.ours.dead) letter["nDieValue"] = Json::Int64(raid.ours.dead);

    int32_t broken = 0;
    const Json::Value traps = describe(fight.traps, broken);
    ours["trap_loss"] = broken;
    // Who was caught in a trap is listed with the traps, and what friends have beaten is listed
    // with them. Of 100 wounded, with 20 trapped and 30 beaten by friends, the player's troops get
    // 50.
    const int64_t beaten = raid.theirs.wounded - raid.trapped - beatenByFriends(raid);
    Json::Value player = describeTroops(ours, raid.ours, beaten);
    if (!traps.empty()) player["traps"] = traps;
    detail["id"] = id, detail["type"] = kDefence;
    detail["attack_side"] = theirs, detail["defend_side"] = ours;
    detail["summary"]["attackers"].append(describeTroops(theirs, raid.theirs, theirs["kill"].asInt64()));
    detail["summary"]["defenders"].append(player);
    // Guests are appended one by one, since the list already holds the player and must stay flat.
    for (const auto& guest : describeFriends(raid, ownLeague(server).shortName))
        detail["summary"]["defenders"].append(guest);
    rememberBattle(server, id, writeJson(detail));
    report(server, kBattleReport, writeJson(letter), {}, raid.sec);
}

static Json::Value describe(LocalServer& server, const March& m, const Raid& raid)
{
    Json::Value letter;
    letter["victory"] = raid.isWon();
    Json::Value &ours = letter["attack_side"], &theirs = letter["defend_side"];
    // In the friends' rally the player only goes along: the leader's name and castle stand for the
    // attackers, though the numbers include everybody.
    const bool isLed = m.id == kFriendsRally;
    const County::Resident& leader = County::kButtons;
    const Raid::Side attackers = withFriends(raid);
    describe(ours, attackers, raid.theirs);
    isLed ? introduce(server, ours, leader) : introduce(server, ours);
    ours["posx"] = isLed ? leader.x : m.fromX, ours["posy"] = isLed ? leader.y : m.fromY;
    // For a march next door mapOf names the other server, but the attacker comes from home.
    ours["server_id"] = isAfar(m.kind) ? homeServer(server) : mapOf(server, m);
    describe(theirs, raid.theirs, attackers);
    theirs["server_id"] = mapOf(server, m), theirs["posx"] = m.toX, theirs["posy"] = m.toY;
    return letter;
}

namespace {
struct Siege {
    int type, troopsType, target; // of the letter, of its details; a row of its table
    std::string name = {};        // a text id, or of the league that holds the place
};
} // namespace

static Siege siegeOf(LocalServer& server, const March& m)
{
    const auto against = [](int type, int troopsType, const auto* row) {
        // Without a row the siege is still reported, with target 0 and no name.
        return row ? Siege{type, troopsType, row->ID, row->Name} : Siege{type, troopsType, 0};
    };
    switch (m.kind) {
    case kMarchDominionRallyAttack: return {5, 3, int(m.target - kDominions)};
    case kMarchAnubisRallyAttack: {
        const auto boss = int(server.data<Travels>("Travels").guardians[m.target].boss);
        return against(21, 111, InvasionXml::singleton().getCellByKey(boss));
    }
    case kMarchFortRallyAttack: {
        const auto* fort = fortOf(server, m.target);
        return {9, 109, fort ? fort->territoryId : 0, County::kGrapes.name};
    }
    case kMarchHolyMonster: return against(23, 112, DominiondefendXml::singleton().getCellByIndex(0));
    default: return against(11, 104, invaderOfWeek(server));
    }
}

void reportSiege(LocalServer& server, const March& m, const Raid& raid)
{
    const Siege siege = siegeOf(server, m);
    Json::Value letter = describe(server, m, raid);
    letter["type"] = siege.type;
    letter["defend_side"]["object_type"] = siege.target, letter["defend_side"]["name"] = siege.name;
    if (m.kind == kMarchFortRallyAttack) letter["defend_side"]["leguage"] = County::kGrapes.shortName;
    // Winning is not enough: everybody on the other side must have fallen, as after a hunt that
    // was won.
    letter["destroy"] = raid.isWon() && raid.theirs.wounded + raid.theirs.dead == raid.theirs.soldiers;
    std::map<int32_t, int> loot;
    // The loot lists items singly, while the letter wants amounts: 7, 7, 9 becomes two of 7 and
    // one of 9.
    for (const int32_t item : raid.loot)
        ++loot[item];
    for (const auto& [item, count] : loot) {
        Json::Value& booty = letter["resource"].append({});
        booty["key"] = item, booty["value"] = count;
    }
    send(server, m, raid, letter, siege.troopsType);
}

void reportRaid(LocalServer& server, const March& m, const County::Resident& who, const Raid& raid)
{
    constexpr int kAttack = 1, kAttackTroops = 1;
    Json::Value letter = describe(server, m, raid);
    letter["type"] = kAttack;
    if (raid.food)
        letter["resource"][0]["key"] = kAttrFood, letter["resource"][0]["value"] = Json::Int64(raid.food);
    Json::Value& theirs = letter["defend_side"];
    // Must come before send, which copies the side into the details and takes the resident's id
    // and name from it.
    introduce(server, theirs, who);
    send(server, m, raid, letter, kAttackTroops);
}
