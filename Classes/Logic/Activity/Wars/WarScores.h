#pragma once
#include "Base/NumberValue.h"

#include <algorithm>
#include <vector>

// What brings points in a war. Each war has a table of it: groups of steps, by kind of score.

constexpr bool countsFor(int scoreType, int side) // 1: those he fights beside, 2: the player
{
    constexpr int kBoth = 3;
    return scoreType == side || scoreType == kBoth;
}

template <class Table, class Told> // those that count for one side, with what they have brought so far
std::vector<NumberValue64> warSources(int side, const Told& told)
{
    std::vector<NumberValue64> all;
    for (const auto* row : Table::singleton().getDataArr()) {
        if (!countsFor(row->ScoreType, side)) continue;
        const auto found =
            std::ranges::find(told, row->TypeID, [](const auto& source) { return int(source.id); });
        all.push_back({row->TypeID, found == told.end() ? 0 : found->value});
    }
    return all;
}

template <class Table> // the points of each step, and at last what the player has already
std::vector<int64_t> warMarks(int kind, const std::vector<NumberValue64>& earned)
{
    std::vector<int64_t> marks;
    const auto* row = Table::singleton().getHeadByKey(kind);
    if (!row) return marks;
    for (const auto* step : row->getDataArr())
        marks.push_back(step->Mark);
    const auto found = std::ranges::find(earned, kind, &NumberValue64::id);
    marks.push_back(found == earned.end() ? 0 : found->value);
    return marks;
}
