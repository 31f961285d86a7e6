#pragma once
#include "Protocol/Map/BattleMapElements.h"
#include "UI/Activity/ActivityRandDetailUI.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Texts/FilledText.h"

// What the pages of all wars show: the way through the stages, scores with what earned them, and the best.

// The stages side by side, the present one lit. It counts from 0; -1: none is.
void showStages(Controls& ui, const std::vector<const char*>& names, int current);
class WarStageCell final : public IBaseUIComponent {
public:
    WarStageCell() : IBaseUIComponent("ui/war_stage.csb") {}
    void show(const char* name, int number, bool isCurrent);
};

// The heading of a part of such a list, with a word about it.
class WarHeadingCell final : public IBaseUIComponent {
public:
    WarHeadingCell() : IBaseUIComponent("ui/EmperorWarRank_Cont.csb") {}
    void show(const FilledText& title, const FilledText& caption);
};

struct SWarScore {
    FilledText title, score, place; // place: none, where there is none
    std::vector<SEventTarget> sources;
};
class WarScoreCell final : public IBaseUIComponent {
public:
    WarScoreCell() : IBaseUIComponent("ui/emperor_war_score_cell.csb") {}
    void show(const SWarScore& score);
};
void addScore(List& list, const SWarScore& score);           // and below it what earns points
SEventTarget sourceOf(int task, std::vector<int64_t> marks); // of the table that all events share

// A rule with its title.
class WarRuleCell final : public IBaseUIComponent {
public:
    WarRuleCell() : IBaseUIComponent("ui/war_rule.csb") {}
    void show(const FilledText& title, const FilledText& text);
};

// The best leagues, or players, under their heading.
enum class WarRanks { Leagues, Players };
struct SRushPlace toPlace(const SBattleMapActivityInfo& row, WarRanks kind); // for ActivityRushRankUIRankCell
void addRanks(
    List& list, WarRanks kind, const FilledText& title, const FilledText& caption,
    const std::vector<SBattleMapActivityInfo>& rows);
