/*
 * Loads the shared game rules from one XML document into one object and the gold-cost curves into
 * another, then answers lookups on them. CGlobalConfig::loadData first fills the flat values and
 * the registered groups, then corrects or adds what does not fit the pattern of one element per
 * group, so later steps rely on earlier ones. A lookup that finds no entry gives a fallback: 0,
 * null or, for wave limits, INT_MAX. Loading needs a fresh object, because the lists are appended
 * to and not cleared.
 */
#include "Config/Global.h"

#include "Base/LookUp.h"
#include "Config/Buff.h"
#include "Config/XmlFile.h"
#include "Engine/Core/MadeHere.h"

#include <algorithm>
#include <cmath>

using table::child;
using table::children;

void CGlobalConfig::loadData()
{
    const table::XmlFile xml(file);
    const auto* root = xml.root();
    // Without a root element nothing is read and the fields keep the defaults from the header.
    if (!root) return;
    for (auto* e : children(root))
        table::read(*e, static_cast<GlobalValues&>(*this));
    // Has to run before the lines below that reset Migrate and Judgment or set
    // Leader_parameter.SkillID; run later, it would fill them again from the file.
    readGroups(root);
    Chat.readGroups(child(root, "Chat"));
    // The children of <ShareCd> are all read into the one row, after the group has taken the
    // element's own attributes.
    for (auto* e : children(child(root, "ShareCd")))
        table::read(*e, ShareCd);
    // <Migrate> counts only in a document that also has <MoveServer>; otherwise what readGroups
    // stored gives way to the defaults.
    if (!child(root, "MoveServer")) Migrate = {};
    if (const auto* e = child(root, "Judgment"); !table::isNumber(e, "Min") || !table::isNumber(e, "Max"))
        Judgment = {}; // half a range is none
    // The fallback 200 applies only while the element exists; without the element SkillID keeps
    // the default of its row.
    if (auto* e = child(root, "Leader_parameter"))
        Leader_parameter.SkillID = table::number(e, "SkillID", 200);
    Gold_cost = table::number(child(child(root, "GoldoCost"), "Gold"), "Gold_cost", Gold_cost);
    // The file holds ten-thousandths: 2500 becomes 0.25. The fallback is scaled up first so that
    // the division brings back the old value, 0.1.
    ArmyRate = table::real(child(root, "CityDefend"), "ArmyRate", ArmyRate * 10000) / 10000;

    for (auto* e : children(child(root, "PowerQuality"), "List"))
        PowerQuality[table::number(e, "quality")] = table::real(e, "QualityRatio");
    m_spy.speed = table::number(child(root, "Investigation"), "speed");
    for (auto* e : children(child(root, "Investigation")))
        m_spy.costs[table::number(e, "lv")] = table::number(e, "cost");
    for (auto* e : children(child(root, "CastleDefendProtect"), "List"))
        m_castleProtection[table::number(e, "Level")] = table::number(e, "Rate");
    for (auto* e : children(child(root, "GuideReward")))
        GuideReward[table::number(e, "ID")] = table::pairs(table::text(e, "Reward"));
    // The id is tested before the map is indexed, so a row without a positive id leaves no empty
    // entry behind.
    for (auto* e : children(child(root, "SecrectMonster")))
        if (const int id = table::number(e, "MonsterID"); id > 0) table::read(*e, SecrectMonster[id]);
    for (auto* e : children(child(root, "Resourceweight")))
        if (e->Attribute("type") && e->Attribute("weight"))
            m_resourceWeights[table::number(e, "type")] = table::number(e, "weight");
    // File order is kept, since getPrisonAtkBound takes the first row that fits.
    for (auto* e : children(child(root, "prison"))) {
        PrisonAtkBouns bonus;
        if (table::read(*e, bonus)) m_prisonBonuses.push_back(bonus);
    }
    for (auto* e : children(child(root, "lord_NewEquip")))
        if (e->Attribute("EquipID") && e->Attribute("ItemID"))
            m_equipBoxes[table::number(e, "EquipID")] = table::number(e, "ItemID");
    table::readRows(children(child(root, "VersionControl"), "List"), m_versionControl);
    // Rows must stand in the file from the highest MultipleMin to the lowest; getHangUpDifficulty
    // depends on that order.
    for (auto* e : children(child(root, "HangUpDifficulty")))
        if (e->Attribute("ID")) m_hangUpDifficulties.push_back(table::readNew<HangUpDifficultyInfo>(*e));

    const auto* subscription = child(root, "Subscription");
    m_subscription.ID = table::number(subscription, "ID");
    m_subscription.SubscriptionID = table::number(subscription, "SubscriptionID");
    m_subscription.ConsumptionID = table::number(subscription, "ConsumptionID");
    // Two separators, one flat list: "1,2;3" gives 1, 2, 3.
    for (const auto& part : table::split(table::text(subscription, "BuffId"), ';'))
        for (int id : table::numbers(part, ','))
            m_subscription.BuffId.push_back(id);
    for (const auto& rect : table::split(table::text(child(root, "BlackBlock"), "Pos"), ';')) {
        const auto n = table::numbers(rect, ',');
        // A block needs four numbers. Its corners may come in any order: "5,9,2,4" becomes minX 2,
        // minY 4, maxX 5, maxY 9.
        if (n.size() < 4) continue;
        const auto [minX, maxX] = std::minmax(n[0], n[2]);
        const auto [minY, maxY] = std::minmax(n[1], n[3]);
        BlackBlock.push_back({minX, minY, maxX, maxY});
    }
}

int CGlobalConfig::find(const std::map<int, int>& values, int key)
{
    return lookUp(values, key, 0);
}

double CGlobalConfig::getHoerQualityRatio(int quality) const
{
    return lookUp(PowerQuality, quality, 0);
}

// A pointer, so that a stored rate of 0 can be told from a level without a row, which gives null.
const int* CGlobalConfig::getCastleDefendProtect(int level) const
{
    return lookUp(m_castleProtection, level);
}

const SecrectMonsterInfo* CGlobalConfig::getSecrectMonster(int id) const
{
    return lookUp(SecrectMonster, id);
}

const SVersionControlInfo* CGlobalConfig::GetVersionControlInfo(int id) const
{
    return lookUp(m_versionControl, id);
}

// Both ends of a row's range are included. Where ranges overlap, the row that comes first in the
// file wins.
int CGlobalConfig::getPrisonAtkBound(int level) const
{
    for (const auto& bonus : m_prisonBonuses)
        if (bonus.minLevel <= level && level <= bonus.maxLevel) return bonus.att;
    return 0;
}

// With Min 8000 and Max 12000, a value of 250 gives 200 to 300. The product is taken in 64 bits
// because 12000 times a value above 178956 no longer fits an int.
void CGlobalConfig::getJudgmentRange(int value, int& low, int& high) const
{
    low = int(int64_t(value) * Judgment.Min / 10000);
    high = int(int64_t(value) * Judgment.Max / 10000);
}

int CGlobalConfig::GetDominionScore(int level) const
{
    switch (level) {
    case 1: return Dominion_point.Dominion_lv1_point;
    case 2: return Dominion_point.Dominion_lv2_point;
    case 3: return Dominion_point.Dominion_lv3_point;
    }
    return 0;
}

int CGlobalConfig::getBuildupWaveLimitCount(int kind) const
{
    switch (kind) {
    case 1: return Overlord.Rally;
    case 2: return Overlord.WorldRally;
    case 3: return Overlord.PlayerRally;
    case 4: return Overlord.DominionRally;
    case 5: return Overlord.AllianceRally;
    }
    return INT_MAX;
}

int CGlobalConfig::getRewardUpValue(int step) const
{
    return step == 3 ? prison.reward_3 : step == 4 ? prison.reward_4 : step == 5 ? prison.reward_5 : 0;
}

int CGlobalConfig::getRansomUpValue(int step) const
{
    return step == 3 ? prison.ransom_3 : step == 4 ? prison.ransom_4 : step == 5 ? prison.ransom_5 : 0;
}

// Takes the first row whose MultipleMin is not above `multiple`. With minimums 10, 5, 1 a multiple
// of 7 finds the row of 5; in ascending order it would stop at 1.
const HangUpDifficultyInfo* CGlobalConfig::getHangUpDifficulty(int multiple) const
{
    for (const auto& difficulty : m_hangUpDifficulties)
        if (difficulty.MultipleMin <= multiple) return &difficulty;
    return nullptr;
}

// Replaces the contents of `effects`. Buffs unknown to CBuffConfig are skipped, and an effect that
// several buffs share is listed once for each.
void CGlobalConfig::getSubscriptionBuffEffectIDs(std::vector<int>& effects) const
{
    effects.clear();
    for (int id : m_subscription.BuffId)
        if (const auto* buff = CBuffConfig::singleton().getBuff(id))
            effects.insert(effects.end(), buff->EffectID.begin(), buff->EffectID.end());
}

void CValueCountConfig::loadData()
{
    const table::XmlFile xml(file, "loadConfig");
    for (auto* e : children(xml.root(), "record")) {
        // The first record that lacks either attribute ends the reading; records after it are not
        // loaded.
        if (!e->Attribute("interval") || !e->Attribute("value")) break;
        auto row = table::readNew<ValueCountInfo>(*e);
        // Both lists are cut to the shorter length, so costImpl may use an index into one for the
        // other.
        const size_t points = std::min(row.interval.size(), row.value.size());
        row.interval.resize(points);
        row.value.resize(points);
        rows[row.type] = row;
    }
}

// Interpolates on straight lines between the points and rounds the added part up. With intervals
// 0, 100, 300 and values 0, 10, 20, an amount of 200 costs 10 + 5 = 15, and 500 lies one full last
// segment past the end and costs 20 + 10 = 30. The intervals must ascend for the binary search.
int64_t CValueCountConfig::costImpl(unsigned type, int64_t amount) const
{
    const auto* row = lookUp(rows, int(type));
    if (!row || amount < 1 || row->interval.size() < 2) return 0;
    const auto &x = row->interval, &y = row->value;
    // The search skips the first point so that `to` is at least 1 and `from` stays a valid index;
    // the size check above guarantees the second point.
    const size_t reached = std::lower_bound(x.begin() + 1, x.end(), amount) - x.begin();
    const size_t to = std::min(reached, x.size() - 1), from = to - 1; // beyond the end the last slope goes on
    // Two points at the same interval have no slope, and the division below would be by zero.
    if (x[from] == x[to]) return 0;
    const size_t base = reached < x.size() ? from : to;
    const double share = double(amount - x[base]) / double(x[to] - x[from]);
    return y[base] + int64_t(std::ceil(share * double(y[to] - y[from])));
}

MADE_HERE(CGlobalConfig);
