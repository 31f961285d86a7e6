#pragma once
#include "Logic/Activity/CActivityManager.h"

// What the tables promise for a stage of a war, as the page of an event shows it. Null: they promise nothing.
template <class Steps>
std::vector<CActivityManager::Standing::SMarkAwardInfo> markAwardsOf(const Steps* steps) // the highest first
{
    std::vector<CActivityManager::Standing::SMarkAwardInfo> awards;
    if (!steps) return awards;
    for (const auto* step : steps->getDataArr()) {
        auto& award = *awards.insert(awards.begin(), {.markThreshold = uint32_t(step->MarkAward)});
        for (const auto& item : step->MarkReward)
            award.items.push_back({item.id, item.count});
    }
    return awards;
}

template <class Ranks>
std::vector<CActivityManager::Standing::STopAwardInfo> topAwardsOf(const Ranks* ranks)
{
    std::vector<CActivityManager::Standing::STopAwardInfo> awards;
    if (!ranks) return awards;
    for (const auto* rank : ranks->getDataArr()) {
        auto& award = awards.emplace_back();
        award.rankFrom = uint32_t(rank->TopAward.firstRank);
        award.rankTo = uint32_t(rank->TopAward.endRank);
        for (const auto& item : rank->FixReward)
            award.items.push_back({item.id, item.count});
    }
    return awards;
}
