#pragma once
#include "Base/LookUp.h"
#include "Config/GameConfigManager.h"
#include "Config/Records.h"

#include <map>

// Icons and texts of the timed events, and of their targets.
ROW(Stu_Activity_Cfg_Info, (int) ActivityID, (string) Icon, (string) NameTid, (string) HelpTid,
    (string) BriefTid, (string) Image, (int) SortID, (int) GiftPackPage, (string) DescTid, (string) UIIcon);
ROW(Stu_Activity_Target_Cfg_Info, (int) TargetID, (string) Icon, (string) NameTid, (string) DescribeTid);
struct CActivityIconConfig : BaseConfig<CActivityIconConfig> {
    static constexpr auto file = "resource/xml/activity_icon.xml";
    void loadData();
    const Stu_Activity_Cfg_Info* getActivityCfgInfo(unsigned id) const
    {
        return lookUp(m_activities, int(id));
    }
    const Stu_Activity_Target_Cfg_Info* getActivityTargetCfgInfo(unsigned id) const
    {
        return lookUp(m_targets, int(id));
    }

private:
    std::map<int, Stu_Activity_Cfg_Info> m_activities;
    std::map<int, Stu_Activity_Target_Cfg_Info> m_targets;
};

// Events with fixed dates. Type: the kinds, as numbers between commas.
ROW(SpecialEventRow, (int) ID, (int) GroupID, (string) event_icon, (string) event_img, (string) text1,
    (string) text2, (string) text3, (string) text4, (string) event_item_icon, (string) Type, (int) showtime);
struct Stu_Special_Event_Cfg_Info : SpecialEventRow {
    int Start_Time = 0, End_Time = 0; // seconds since 1970, UTC
};
struct CSpecialEventConfig : BaseConfig<CSpecialEventConfig> {
    static constexpr auto file = "resource/xml/special_event.xml";
    std::map<int, Stu_Special_Event_Cfg_Info> rows;
    void loadData();
    const Stu_Special_Event_Cfg_Info* getActivityCfgInfo(unsigned id) const { return lookUp(rows, int(id)); }
    const Stu_Special_Event_Cfg_Info* getActivityCfgInfoByGroupID(unsigned group) const;
    // From the first start to the last end of a group; 0 when there is none.
    void getActivityTimeByGroupID(unsigned group, int64_t& start, int64_t& end) const;
    bool isActionActive(unsigned id) const;
};

// What events of a type multiply and give. Activity 0 stands for all that have no row of their own.
ROW(SpecialGlobalConfigInfo, (int) Multiple, (int) NewServeTime, (Full<Items<NumberValue>>) WishMultiple,
    (Full<Items<NumberValue>>) Item, (Items<int>) BoxID, (Full<Items<NumberValue>>) Nature,
    (int) InvalidActivityID);
struct SpecialGlobalConfig : BaseConfig<SpecialGlobalConfig> {
    static constexpr auto file = "resource/xml/special_global.xml";
    std::map<int, std::map<int, SpecialGlobalConfigInfo>> rows; // by type and activity
    void loadData();
    const SpecialGlobalConfigInfo* getInfoByID(int type, int activity) const;
    bool getInfosByType(int type, std::map<int, int>& activities) const; // adds id -> id
};

// A date and time in UTC as seconds since 1970.
bool IsLeapYear(int year);
int mkgmtime(int year, int month, int day, int hour, int minute, int second);

ROW(RankData, (int) Id, (string) Text1, (string) Text2, (string) Image);
struct CRankConfig : BaseConfig<CRankConfig> {
    static constexpr auto file = "resource/xml/rank.xml";
    std::map<int, RankData> rows;
    void loadData();
    const RankData* getConfig(int id) const { return lookUp(rows, id); }
};
