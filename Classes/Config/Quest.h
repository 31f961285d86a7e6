/*
 * Declares the quests with their steps, the daily tasks and the boxes for daily points, all kept
 * in public maps by ID. The ROW structs hold what is read straight from a row, and the structs
 * derived from them add what loadData works out, such as the two names split from SkipWeb. The
 * getters return null for an unknown ID, and their pointers lead into the maps.
 */
#pragma once
#include "Base/LookUp.h"
#include "Config/GameConfigManager.h"
#include "Config/Records.h"

#include <map>

// One step of a quest. Its Progress is the number that the quest's texts show.
ROW(QuestLvInfo, (int) Lv, (int) Progress, (int) Param, (NumberValues) RewardItem,
    (NumberValues) RewardNature, (NumberValues) RewardShowIcon);
// SkipType, Type, SubType and SkipValue together choose which values fill TidName and TidInfo.
ROW(QuestRow, (int) ID, (string) Name, (int) PreposedID, (int) Loop, (int) SubType, (int) Type,
    (string) TimeBegin, (string) TimeEnd, (int) TimeShow, (int) TimeHide, (int) Time, (int) SkipType,
    (int) SkipValue, (int) SkipEmptyIndex, (int) Class, (string) ClassTid, (int) GuideID, (string) Icon,
    (string) TidName, (string) TidInfo, (bool) ShowFinish, (bool) Visible);
struct QuestCofigInfo : QuestRow {
    // Kept out of QuestRow because the file gives a number, of which any above 0 means true.
    bool Recommend = false;
    std::string SkipWebA, SkipWebB;  // names of task addresses
    std::vector<QuestLvInfo> levels; // step n is entry n - 1
    // Steps count from 1; a step that the quest does not have gives an empty text.
    std::string getNameText(int step) const;
    std::string getInfoText(int step) const;

private:
    // Does the work of both texts: tid is the template, and isName picks the wording where the two
    // differ.
    std::string describe(const std::string& tid, int step, bool isName) const;
};
struct QuestConfig : BaseConfig<QuestConfig> {
    static constexpr auto file = "resource/xml/quest.xml";
    std::map<int, QuestCofigInfo> rows;
    void loadData();
    const QuestCofigInfo* getQuestConfigInfo(int id) const { return lookUp(rows, id); }
    // Null for an unknown quest as well as for a step outside 1 to the number of levels.
    const QuestLvInfo* getQuestLvInfo(int id, int step) const;
};

// Limit: a building kind and the level that it must have.
ROW(DailyTaskRow, (int) ID, (int) Open, (int) Type, (int) SubType, (int) SkipType, (int) SkipValue,
    (string) SkipWeb, (int) SkipEmptyIndex, (string) Icon, (string) TidName, (string) TidInfo, (int) Progress,
    (int) Point, (int) Count, (Exact<NumberValue>) Limit, (string) TidLimit, (int) GuideID,
    (int) NeedAlliance, (int) Hide, (int) SortID, (int) Value);
struct DailyTaskCfgInfo : DailyTaskRow {
    // Split from SkipWeb; both are the same when it holds a single name.
    std::string SkipWebA, SkipWebB;
};
struct CDailyTaskConfig : BaseConfig<CDailyTaskConfig> {
    static constexpr auto file = "resource/xml/daily_tasks.xml";
    std::map<int, DailyTaskCfgInfo> rows;
    void loadData();
    const DailyTaskCfgInfo* getConfigInfo(int id) const { return lookUp(rows, id); }
    // The whole table, for callers that list the tasks; the overload with an id finds one.
    const std::map<int, DailyTaskCfgInfo>& getConfigInfo() const { return rows; }
};

// The boxes that open as the day's points add up.
ROW(DailyTaskRewardCfgInfo, (int) ID, (int) Point, (string) BoxName, (NumberValues) RewardItem,
    (NumberValues) RewardNature, (int) BoxType, (int) EffectID);
// Keyed by the row's ID, not by Point, so a box for a number of points has to be searched for.
struct CDailyTaskRewardConfig : BaseConfig<CDailyTaskRewardConfig> {
    static constexpr auto file = "resource/xml/daily_tasks_reward.xml";
    std::map<int, DailyTaskRewardCfgInfo> rows;
    void loadData();
    const DailyTaskRewardCfgInfo* getConfigInfo(int id) const { return lookUp(rows, id); }
    const std::map<int, DailyTaskRewardCfgInfo>& getConfigInfo() const { return rows; }
};
