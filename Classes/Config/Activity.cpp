/*
 * Loads timed events, their icons, special multipliers and ranks from XML into maps, and answers
 * questions about event dates. Dates pass as text through readTime and mkgmtime and become seconds
 * since 1970, which are then compared with the server's time. The lookups find nothing until
 * loadData has filled the maps.
 */
#include "Config/Activity.h"

#include "Base/SSTimer.h"
#include "Config/XmlFile.h"

#include <cstdio>

using table::children;
using table::childrenFrom;

void CActivityIconConfig::loadData()
{
    const table::XmlFile xml(file);
    table::readRows(childrenFrom(xml.child("activity_type"), "List"), m_activities, table::Again::Updates);
    table::readRows(childrenFrom(xml.child("activity_target"), "List"), m_targets, table::Again::Updates);
}

static void readTime(const table::Element* e, const char* attribute, int& time) // "2024-01-31 08:00:00"
{
    int year, month, day, hour, minute, second;
    const std::string text = table::text(e, attribute);
    // All six numbers must be there, or the time keeps its value: "2024-01-31 08:00" yields five
    // and changes nothing.
    if (std::sscanf(text.c_str(), "%d-%d-%d %d:%d:%d", &year, &month, &day, &hour, &minute, &second) == 6)
        time = mkgmtime(year, month, day, hour, minute, second);
}

void CSpecialEventConfig::loadData()
{
    const table::XmlFile xml(file);
    for (auto* e : childrenFrom(xml.root(), "List")) {
        auto& info = rows[table::number(e, "ID")];
        table::read(*e, info);
        readTime(e, "Start_Time", info.Start_Time);
        readTime(e, "End_Time", info.End_Time);
    }
}

const Stu_Special_Event_Cfg_Info* CSpecialEventConfig::getActivityCfgInfoByGroupID(unsigned group) const
{
    // The map is sorted by ID, so the lowest ID of the group wins.
    for (const auto& [id, info] : rows)
        if (info.GroupID == int(group)) return &info;
    return nullptr;
}

void CSpecialEventConfig::getActivityTimeByGroupID(unsigned group, int64_t& start, int64_t& end) const
{
    start = end = 0;
    for (const auto& [id, info] : rows) {
        if (info.GroupID != int(group)) continue;
        // A start of 0 means no date and is passed over: starts of 0, 500 and 300 give 300.
        if (info.Start_Time && (!start || info.Start_Time < start)) start = info.Start_Time;
        if (info.End_Time > end) end = info.End_Time;
    }
}

bool CSpecialEventConfig::isActionActive(unsigned id) const
{
    const auto* info = getActivityCfgInfo(id);
    const int64_t now = SSTimer::getServerTime();
    // Both ends are exclusive. An event without dates has 0 for both and is never active.
    return info && info->Start_Time < now && now < info->End_Time;
}

void SpecialGlobalConfig::loadData()
{
    const table::XmlFile xml(file, "loadConfig");
    for (auto* e : children(xml.root(), "List"))
        rows[table::number(e, "Type")][table::number(e, "ActivityID")] =
            table::readNew<SpecialGlobalConfigInfo>(*e);
}

const SpecialGlobalConfigInfo* SpecialGlobalConfig::getInfoByID(int type, int activity) const
{
    const auto* activities = lookUp(rows, type);
    if (!activities) return nullptr;
    const auto* info = lookUp(*activities, activity);
    // With rows for activities 0 and 7, asking for 7 gives its own row and asking for 9 gives row
    // 0. Without a row 0 the answer is null.
    return info ? info : lookUp(*activities, 0);
}

bool SpecialGlobalConfig::getInfosByType(int type, std::map<int, int>& activities) const
{
    const auto* found = lookUp(rows, type);
    if (!found) return false;
    // Entries already in the caller's map stay, so several types can be collected in one. Activity
    // 0 is listed like the others.
    for (const auto& [id, info] : *found)
        activities.emplace(id, id);
    return true;
}

bool IsLeapYear(int year)
{
    return year % 4 == 0 && (year % 100 != 0 || year % 400 == 0);
}

int mkgmtime(int year, int month, int day, int hour, int minute, int second)
{
    // Days of a common year before each month; the thirteenth entry catches months above 12.
    static constexpr int kDaysBefore[] = {0, 31, 59, 90, 120, 151, 181, 212, 243, 273, 304, 334, 365};
    int64_t days = day - 1;
    for (int y = 1970; y < year; ++y)
        days += IsLeapYear(y) ? 366 : 365;
    // The leap day counts only from March on: for 1 March 2024 this adds 59 + 1 = 60 days.
    if (month > 1) days += kDaysBefore[std::min(month, 13) - 1] + (month > 2 && IsLeapYear(year));
    return int(days * 86400 + hour * 3600LL + minute * 60LL + second);
}

void CRankConfig::loadData()
{
    const table::XmlFile xml(file);
    table::readRows(children(xml.root()), rows);
}
