#pragma once
#include "Base/DateTime.h"
#include "LocalServer/Events/Contests.h"

// Wars of three stages of a day each. Each stage is a contest of its own.
inline constexpr int kStages = 3;
constexpr int32_t stageId(int event, int stage) // from 1
{
    return event * 10 + stage;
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
        for (size_t i = 0; places && i < places->getDataArr().size(); ++i) {
            const auto* row = places->getDataArr()[i];
            append(
                one.places.emplace_back(Contest::Places{row->TopAward.firstRank, row->TopAward.endRank})
                    .prizes,
                row->FixReward);
        }
    }
    return all;
}
