#include "Config/VipLevels.h"

#include "Config/Shop.h"
#include "Config/XmlFile.h"

static std::vector<int> toNumbers(const std::string& text)
{
    std::vector<int> numbers;
    for (const auto& number : table::split(text, ','))
        numbers.push_back(std::atoi(number.c_str()));
    return numbers;
}

std::vector<int> VipLevels::getBuffs(int level)
{
    const auto* row = CVipCfg::singleton().getVipCfgInfo(level);
    return row ? toNumbers(row->status) : std::vector<int>();
}

std::vector<int> VipLevels::getShownBuffs(int level)
{
    const auto* row = CVipCfg::singleton().getVipCfgInfo(level);
    return row ? toNumbers(row->ClientStatus) : std::vector<int>();
}

std::vector<NumberValue> VipLevels::getDailyRewards(int level)
{
    std::vector<NumberValue> rewards;
    const auto* row = CVipCfg::singleton().getVipCfgInfo(level);
    for (const auto& reward : row ? table::split(row->reward, ';') : std::vector<std::string>())
        if (const auto parts = toNumbers(reward); parts.size() == 2) rewards.push_back({parts[0], parts[1]});
    return rewards;
}
