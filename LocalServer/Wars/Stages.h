#pragma once
#include "Base/DateTime.h"
#include "LocalServer/Events/Contests.h"

// Wars of three stages of a day each. Each stage is a contest of its own.
inline constexpr int kStages = 3;
constexpr int32_t stageId(int event, int stage) // from 1
{
    return event * 10 + stage;
}

template <class Rows> // of a table; null: none
std::vector<Contest::Places> placesOf(const Rows* rows)
{
    std::vector<Contest::Places> places;
    for (size_t i = 0; rows && i < rows->getDataArr().size(); ++i) {
        const auto* row = rows->getDataArr()[i];
        places.push_back({row->TopAward.firstRank, row->TopAward.endRank});
        append(places.back().prizes, row->FixReward);
    }
    return places;
}

// groupsOf(stage): the boxes and the places of its tables, or null.
template <class F>
std::vector<Contest> stagesOf(int event, int64_t begin, const std::vector<int> (&deeds)[kStages], F groupsOf)
{
    std::vector<Contest> all;
    for (int stage = 1; stage <= kStages; ++stage, begin += kDaySec) {
        Contest& one = all.emplace_back(Contest{
            .id = stageId(event, stage),
            .event = event,
            .period = {begin, begin + kDaySec},
            .deeds = deeds[stage - 1]});
        const auto [boxes, places] = groupsOf(stage);
        for (size_t i = 0; boxes && i < boxes->getDataArr().size(); ++i) {
            const auto* box = boxes->getDataArr()[i];
            append(one.boxes.emplace_back(Contest::Box{box->MarkAward}).prizes, box->MarkReward);
        }
        one.places = placesOf(places);
    }
    return all;
}
