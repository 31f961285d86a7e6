#include "LocalServer/Map/WarLetters.h"

#include "Config/Dominion.h"
#include "Config/Global.h"
#include "Engine/Core/Json.h"
#include "LocalServer/City/City.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Travels.h"
#include "LocalServer/Social/Letters.h"
#include "LocalServer/Social/Reports.h"

int64_t foodOfScout(const LocalServer& server, int64_t target)
{
    if (const auto* dominion = CDominionConfig::singleton().getConfig(int(target - kDominions)))
        return dominion->Investigation_Cost;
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
    if (!camp) return;
    Json::Value letter;
    letter["type"] = 1, letter["detect_type"] = kInvaders;
    letter["alien_type_id"] = camp->ID, letter["posx"] = m.toX, letter["posy"] = m.toY;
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

void reportScouting(LocalServer& server, const March& m)
{
    constexpr int kDominion = 3;
    if (m.kind == kMarchScoutInvader) return reportInvader(server, m);
    Json::Value letter = parseJson(kSeen), &target = letter["target"];
    if (const auto* who = residentOf(m.target)) {
        target["name"] = who->name, target["league"] = who->league.shortName;
        target["head"] = who->head, target["lv"] = who->castle;
    } else if (const auto* dominion = CDominionConfig::singleton().getConfig(int(m.target - kDominions))) {
        letter["detect_type"] = kDominion, letter.removeMember("resource");
        target["name"] = std::to_string(m.target - kDominions), target["league"] = "";
        target["lv"] = dominion->Lv;
    } else {
        return;
    }
    target["posx"] = m.toX, target["posy"] = m.toY;
    report(server, kScoutReport, writeJson(letter));
}

void reportVictory(LocalServer& server, const March& m, int64_t food)
{
    constexpr int kBattleReport = 22, kFood = 3;
    const auto* who = residentOf(m.target);
    if (!who) return;
    int64_t soldiers = 0;
    for (const auto& troop : m.troops)
        soldiers += troop.heroTroops;
    Json::Value letter =
        parseJson(personal(kWon, uint64_t(server.playerId), playerName(server), server.now()));
    letter["detail"] = "", letter["protect_injured"] = 0; // nobody counted man by man
    letter["resource"].clear();
    letter["resource"][0]["key"] = kFood, letter["resource"][0]["value"] = Json::Int64(food);
    Json::Value &ours = letter["attack_side"], &theirs = letter["defend_side"];
    ours["amount"] = ours["survival"] = Json::Int64(soldiers);
    ours["loss"] = ours["injured"] = theirs["kill"] = 0;
    ours["posx"] = m.fromX, ours["posy"] = m.fromY;
    ours["leguage"] = ownLeague(server).shortName, ours["power"] = Json::Int64(server.has(kAttrPower));
    ours["head"] = ours["portrait"] = playerHead(server);
    theirs["name"] = who->name, theirs["leguage"] = who->league.shortName,
    theirs["player_id"] = Json::Int64(who->id);
    theirs["head"] = theirs["portrait"] = who->head, theirs["posx"] = m.toX, theirs["posy"] = m.toY;
    report(server, kBattleReport, writeJson(letter));
}
