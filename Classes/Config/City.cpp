#include "Config/City.h"

#include "Config/XmlFile.h"
#include "Engine/Core/Log.h"

#include <algorithm>

using table::children;
using table::childrenFrom;

void CCityPlusConfig::loadData()
{
    const table::XmlFile xml(file);
    for (auto* e : children(xml.root())) {
        auto& row = rows.emplace_back();
        table::read(*e, row);
        if (row.ItemId.size() != row.ShopId.size()) continue;
        for (size_t i = 0; i < row.ItemId.size(); ++i)
            row.items.emplace_back(row.ItemId[i], row.ShopId[i]);
    }
}

const CityPlus* CCityPlusConfig::getCityPlusData(int plusType) const
{
    const auto found =
        std::find_if(rows.rbegin(), rows.rend(), [=](auto& row) { return row.PlusType == plusType; });
    return found == rows.rend() ? nullptr : &*found;
}

void CCityHpConfig::loadData()
{
    const table::XmlFile xml(file);
    for (auto* e : childrenFrom(xml.root(), "list"))
        table::read(*e, info);
}

void CWishingPoolConfig::loadData()
{
    const table::XmlFile xml(file);
    const auto isBroken = [](bool broken, const char* what) {
        if (broken) logLine("%s: no %s", file, what);
        return broken;
    };
    const auto *base = xml.child("Base"), *resource = xml.child("Resource"), *gold = xml.child("Gold");
    if (isBroken(!base, "Base")) return;
    for (auto* e : children(base, "Level"))
        if (table::isNumber(e, "lv")) table::read(*e, m_base[table::number(e, "lv")]);
    if (isBroken(!resource, "Resource")) return;
    for (auto* level : children(resource, "Level")) {
        if (!table::isNumber(level, "lv")) continue;
        auto& info = m_resources[table::number(level, "lv")];
        info.lv = table::number(level, "lv");
        for (auto* e : children(level, "List")) {
            if (!table::isNumber(e, "num")) continue;
            if (isBroken(!e->Attribute("data"), "data")) return;
            for (const auto& [kind, amount] : table::pairs(table::text(e, "data")))
                info.wishes[table::number(e, "num")].set(kind, amount);
        }
    }
    if (isBroken(!gold, "Gold")) return;
    for (auto* e : children(gold, "List"))
        if (table::isNumber(e, "buy_num")) table::read(*e, m_gold[table::number(e, "buy_num")]);
}

const WishingPoolGoldCfg* CWishingPoolConfig::getConfigWishingPoolGold(int times) const
{
    return lookUp(m_gold, std::min(times, getMaxGoldBuyTimes()));
}

int CWishingPoolConfig::getResourceByWishTimesAndType(int level, int wishCount, int kind) const
{
    const auto* info = getConfigWishingPoolRes(level);
    if (!info) return 0;
    const int number = wishCount == 0 ? 1 : std::min(wishCount, int(info->wishes.size()));
    const auto* wish = lookUp(info->wishes, number);
    return wish ? wish->get(kind) : 0;
}

void WarDamageRecoupConfig::loadData()
{
    const table::XmlFile xml(file, "loadConfig");
    for (auto* e : children(xml.root(), "List")) {
        auto& rewards = rows[table::number(e, "Lv")].rewards;
        const auto more = table::pairs(table::text(e, "RewardAttribute"));
        rewards.insert(rewards.end(), more.begin(), more.end());
    }
}

void CUpRewardConfig::loadData()
{
    const table::XmlFile xml(file);
    icon = table::text(xml.child("CityUp"), "icon");
    table::readRows(children(xml.child("LordUp")), m_lord);
    table::readRows(children(xml.child("CityUp")), m_city, table::Again::Updates);
}

const std::vector<NumberValue>* CUpRewardConfig::getCityReward(int level) const
{
    const auto* row = lookUp(m_city, level);
    return row ? &row->Reward : nullptr;
}

const std::vector<NumberValue>* CUpRewardConfig::getLordReward(int level) const
{
    const auto* row = lookUp(m_lord, level);
    return row ? &row->Reward : nullptr;
}

std::string CUpRewardConfig::getCityUnlockIcon(int level) const
{
    const auto* row = lookUp(m_city, level);
    return row ? row->UnlockIcon : "";
}

std::string CUpRewardConfig::getCityUnlockText(int level) const
{
    const auto* row = lookUp(m_city, level);
    return row ? row->UnlockText : "";
}

void QueueConfig::loadData()
{
    const table::XmlFile xml(file);
    if (!xml.child("BuildQueue")) return;
    table::readRows(childrenFrom(xml.child("BuildQueue"), "list"), m_queues, table::Again::Updates);
    table::readRows(childrenFrom(xml.child("CityPlusQueue"), "list"), m_bonuses, table::Again::Updates);
}

int QueueConfig::getItemSpeedType(int queue)
{
    static constexpr int kTypes[] = {0, 1, 1, 4, 5, 2, 3};
    return queue >= 0 && queue < int(std::size(kTypes)) ? kTypes[queue] : 0;
}

int QueueConfig::getBuildingTypeByID(int queue)
{
    static constexpr int kBuildings[] = {0, 0, 0, 21, 23, 55, 34};
    return queue >= 0 && queue < int(std::size(kBuildings)) ? kBuildings[queue] : 0;
}
