/*
 * Arranges a detailed battle report for display. makeRounds decides once for both sides whether
 * the row of other losses is shown, then readPlayers names each fighter, collects his items, sorts
 * the side and marks its best. sumByKind works on the finished lists. The kills summed in addItems
 * drive both the order and the marks, so items must be added before either.
 */
#include "Logic/Mail/BattleRounds.h"

#include "Config/Lord.h"
#include "Config/Text.h"
#include "Config/Xml/Dominion.h"
#include "Config/Xml/Invasion.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"

#include <algorithm>

bool RoundPlayer::hasUnknownTroops() const
{
    // Troops without an id are those that the report doesn't identify. Other kinds of items don't
    // count: the row of other losses has no id at all.
    return std::ranges::any_of(
        items, [](const RoundItemInfo& item) { return item.kind == RoundItemInfo::Army && !item.id; });
}

// The computer's heroes have faces of their own: 30012 is hero 3 with the face 12.
static void readFaces(RoundPlayer& player)
{
    constexpr int kFaces = 10000;
    for (RoundItemInfo& item : player.items) {
        // Plain hero ids up to 10000, and multiples of it, stay as they are and get no face.
        if (item.hero <= kFaces || item.hero % kFaces == 0) continue;
        item.face = item.hero % kFaces;
        item.hero /= kFaces;
    }
}

static void addItems(RoundPlayer& player, const BattlePlayer& p, bool withOthers)
{
    // Only the low byte of skilllevel is the level: 0x0105 gives 5.
    for (const BattleArmy& a : p.armys)
        player.items.push_back(
            {RoundItemInfo::Army, int(a.id), int(a.hero_id), int(a.skilllevel & 0xFF), int(a.level),
             a.survival, a.kill, a.loss, a.injured, a.vecSlots});
    for (const auto& trap : p.traps)
        player.items.push_back(
            {.kind = RoundItemInfo::Trap,
             .id = int(trap.id),
             .survival = trap.survival,
             .kill = trap.kill,
             .loss = trap.loss});
    for (const BattleTower& tower : p.towers)
        player.items.push_back(
            {.kind = RoundItemInfo::Tower,
             .id = int(tower.id),
             .level = int(tower.level),
             .kill = tower.kill});
    // Once the row is wanted, every player gets it, even with zeros.
    if (withOthers)
        player.items.push_back(
            {.kind = RoundItemInfo::Other,
             .survival = p.other.survival,
             .kill = p.other.kill,
             .injured = p.other.injured});
    // The total takes in traps, towers and the row of others, not just troops.
    for (const RoundItemInfo& item : player.items)
        player.kill += item.kill;
    // Kinds follow the order of the enum, from Army to Other. The minus puts higher ids first
    // within a kind, so 2003 comes before 1003, and equal ids keep the order of the report.
    std::ranges::stable_sort(
        player.items, {}, [](const RoundItemInfo& item) { return std::pair(item.kind, -item.id); });
}

// Not every name is one: invaders and guardians have numbers, stages text ids.
static void nameDefender(
    RoundPlayer& player, const BattlePlayer& p, BattleFoe foe, const std::string& pictureOfPlace)
{
    // The low 32 bits of the fighter's id are the key in the tables below.
    const int id = int(uint32_t(p.id));
    if (foe == BattleFoe::Invader || foe == BattleFoe::LeagueBoss) {
        // The name from the report is set first, so that it remains if the table has no such row.
        if (!p.name.empty()) player.name = tr(p.name);
        const auto* row = InvasionXml::singleton().getCellByKey(id);
        if (!row) return;
        player.name = foe == BattleFoe::Invader ? tr("monster_ui_attack_name_lv", tr(row->Name), row->lv)
                                                : tr(row->Name);
        player.picture = row->icon;
    } else if (foe == BattleFoe::Guardian) {
        const auto* row = DominiondefendXml::singleton().getCellByKey(id);
        if (row) player.name = tr(row->Name), player.picture = row->icon;
    } else if (foe == BattleFoe::Stage || foe == BattleFoe::Village) {
        if (!p.name.empty()) player.name = tr(p.name);
        player.picture = pictureOfPlace;
    }
}

// Marks the one army item with the most kills on a side. A player with any unknown troops is
// passed over entirely. The comparison is strict and starts at 0, so the first of equals wins and
// a side without kills gets no mark. The pointer holds because no list changes meanwhile.
static void markBestTroops(std::vector<RoundPlayer>& side)
{
    RoundItemInfo* best = nullptr;
    for (RoundPlayer& player : side)
        for (RoundItemInfo& item : player.items)
            if (!player.hasUnknownTroops() && item.kind == RoundItemInfo::Army &&
                item.kill > (best ? best->kill : 0))
                best = &item;
    if (best) best->isBest = true;
}

static std::vector<RoundPlayer> readPlayers(
    const std::vector<BattlePlayer>& players, const BattleDetailReport& report, bool isDefence,
    bool withOthers)
{
    const BattleFoe foe = getBattleFoe(report);
    const SBattleSides sides = getBattleSides(foe, report.attack_side, report.defend_side);
    std::vector<RoundPlayer> side;
    for (const BattlePlayer& p : players) {
        RoundPlayer player{.name = getNameWithLeague(p.league, p.name)};
        player.isNpc = p.name.empty();
        player.isSelf = p.id && GetMainPlayer()->isSelf(p.id);
        if (const auto* head = CLordHeadConfig::singleton().getHeadInfo(int(p.head)))
            player.picture = head->SmallIcon;
        // A fighter without a name is the computer's: he gets a general name and the picture of
        // his side. This comes before the naming below, which replaces both where it knows better.
        if (player.isNpc) {
            player.name = tr("mail_battlefield_npc");
            player.picture = isDefence ? sides.defender.picture : sides.attacker.picture;
        }
        if (isDefence) {
            nameDefender(player, p, foe, sides.defender.picture);
        } else if (foe == BattleFoe::Knight && !player.isNpc) {
            // Knights ride against castles, so they are on the attacking side, and here their name
            // holds a kind or a troop with its force.
            const SKnight knight = getKnight(p.name, KnightId::Kind);
            player.name = knight.name;
            player.picture = knight.picture;
        }
        addItems(player, p, withOthers);
        if (foe == BattleFoe::Stage || foe == BattleFoe::Village) readFaces(player);
        side.push_back(std::move(player));
    }
    // False sorts before true: people come before the computer's fighters, the player himself
    // before other people, and then the most kills first.
    std::ranges::stable_sort(side, {}, [](const RoundPlayer& player) {
        return std::tuple(player.isNpc, !player.isSelf, -player.kill);
    });
    // The best is marked after sorting because sorting moves the players. He needn't be the first
    // in the list, as the player himself stands ahead of him.
    const auto best = std::ranges::max_element(side, {}, &RoundPlayer::kill);
    if (best != side.end() && best->kill > 0) best->isBest = true;
    markBestTroops(side);
    return side;
}

Rounds makeRounds(const BattleDetailReport& report)
{
    const auto hasOther = [](const BattlePlayer& p) {
        return p.other.kill || p.other.injured || p.other.survival;
    };
    const BattleFoe foe = getBattleFoe(report);
    // One fighter with other losses on either side is enough to show the row on both, so that the
    // two sides have the same kinds of rows.
    const bool withOthers = (foe == BattleFoe::Stage || foe == BattleFoe::Village) &&
        (std::ranges::any_of(report.summary.attackers, hasOther) ||
         std::ranges::any_of(report.summary.defenders, hasOther));
    return {
        readPlayers(report.summary.attackers, report, false, withOthers),
        readPlayers(report.summary.defenders, report, true, withOthers)};
}

std::map<int, SArmySummaryData> sumByKind(const std::vector<RoundPlayer>& side)
{
    std::map<int, SArmySummaryData> kinds;
    for (const RoundPlayer& player : side)
        for (const RoundItemInfo& item : player.items) {
            if (item.kind != RoundItemInfo::Army) continue;
            // The thousands of an id are the kind: 3012 belongs to kind 3. Unknown troops have id
            // 0 and gather under kind 0.
            SArmySummaryData& kind = kinds[item.id / 1000];
            kind.total += item.getCount();
            // The injured count as lost here: 70 surviving, 20 dead and 10 injured give a total of
            // 100 and 30 lost.
            kind.lost += item.loss + item.injured;
        }
    return kinds;
}
