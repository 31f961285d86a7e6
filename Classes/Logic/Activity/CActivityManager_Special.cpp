// Bonuses for all players: extra rewards, more honour, invaders on the map.
#include "Base/DateTime.h"
#include "Config/Activity.h"
#include "Config/Xml/Invasion.h"
#include "Logic/Activity/CActivityManager.h"

// Decides which special events run and what they add to boxes, help and the list of events. Each
// new message replaces the stored events; getSpecialEvents then picks the running ones of a type,
// first by the condition another manager may have set, then by table row and dates. The box gains
// and the league multiple build on that choice. addSpecialGroups folds the events into one line
// for each group, while the invaders follow from a table of their own.
static EventTimes::Round roundOf(const CActivityManager::SpecialEventInfo& event, int64_t beforeSec = 0)
{
    return EventTimes{.begin = event.beginTime, .end = event.endTime, .beforeSec = beforeSec}.now();
}

void CActivityManager::setSpecialCondition(int type, std::function<bool()> isValid)
{
    m_specialConditions[type] = std::move(isValid);
}

std::vector<unsigned> CActivityManager::getSpecialEvents(int type) const
{
    constexpr int kWithoutDates = 15; // its condition alone decides
    const auto* condition = lookUp(m_specialConditions, type);
    if (condition && !(*condition)()) return {};
    // With a condition that holds, the answer is one event with the number 0, and rewards are then
    // looked up under 0. Without a condition there is none.
    if (type == kWithoutDates) return std::vector<unsigned>(condition ? 1 : 0);
    std::vector<unsigned> running;
    for (const auto& [id, event] : m_state.specials) {
        const auto* row = CSpecialEventConfig::singleton().getActivityCfgInfo(id);
        // The commas at both ends make whole numbers match: in ",14,20," a search for ",4," finds
        // nothing. Without a row the text is empty and cannot match.
        const std::string types = row ? ',' + row->Type + ',' : "";
        if (types.find(',' + std::to_string(type) + ',') != std::string::npos && roundOf(event).isRunning())
            running.push_back(id);
    }
    return running;
}

void CActivityManager::getSpecialEventReward(int type, int box, unsigned except, Gains& gains) const
{
    for (const unsigned event : getSpecialEvents(type)) {
        const auto* row = SpecialGlobalConfig::singleton().getInfoByID(type, int(event));
        // An except of 0 leaves nothing out.
        if (!row || (except && event == except)) continue;
        // The position of the box is also the index into Item and Nature. For BoxID 20, 50, 80 the
        // box 50 has place 1. An unknown box gets the size as its place and is skipped; the two
        // lists may be shorter, so each is checked by itself.
        const auto place = size_t(std::ranges::find(row->BoxID, box) - row->BoxID.begin());
        if (place >= row->BoxID.size()) continue;
        if (place < row->Item.size()) gains.items.push_back(row->Item[place]);
        if (place < row->Nature.size()) gains.natures.push_back(row->Nature[place]);
    }
}

CActivityManager::Gains CActivityManager::getDailyBoxGains(int box) const
{
    enum { kUsual = 14, kLuckyBox = 15, kNewServer = 20 };
    Gains gains;
    getSpecialEventReward(kLuckyBox, box, 0, gains);
    getSpecialEventReward(kNewServer, box, 0, gains);
    // While the new server's event runs, its row 0 names the one usual event that gives nothing
    // beside it.
    const auto* instead = isSpecialEventValid(kNewServer)
        ? SpecialGlobalConfig::singleton().getInfoByID(kNewServer, 0)
        : nullptr;
    getSpecialEventReward(kUsual, box, instead ? unsigned(instead->InvalidActivityID) : 0, gains);
    return gains;
}

float CActivityManager::getLeagueSpecialMultiple() const
{
    constexpr int kHelpingHands = 10;
    const auto running = getSpecialEvents(kHelpingHands);
    const auto* row = running.empty()
        ? nullptr
        : SpecialGlobalConfig::singleton().getInfoByID(kHelpingHands, int(running[0]));
    // Multiple is in percent: 150 gives 1.5. Without a running event, a row or a positive value it
    // stays 1.
    return row && row->Multiple > 0 ? float(row->Multiple) / 100 : 1;
}

int CActivityManager::GetCurrentActiveAlienType()
{
    const int64_t now = SSTimer::getServerTime();
    for (const auto* row : Invasion_timeXml::singleton().getDataArr()) {
        int year = 0, month = 0, day = 0;
        if (row->start_time.size() != 8 ||
            std::sscanf(row->start_time.c_str(), "%4d%2d%2d", &year, &month, &day) != 3)
            continue;
        const EventTimes times{
            .begin = mkgmtime(year, month, day, row->hour, row->minute, 0),
            .roundSec = row->duration * kDaySec,
            .pauseSec = row->interval * kDaySec};
        if (times.at(now).isRunning()) return row->type;
    }
    return -1;
}

// Events of a group are one line of the list.
void CActivityManager::addSpecialGroups(std::vector<Listed>& list) const
{
    std::map<unsigned, Listed> groups;
    std::map<unsigned, int64_t> ends; // of their last parts
    for (const auto& [id, event] : m_state.specials) {
        const auto* row = CSpecialEventConfig::singleton().getActivityCfgInfo(id);
        if (!row || row->text1.empty()) continue;
        constexpr int64_t kEverSec = int64_t(1) << 38;
        // A showtime of 0 becomes 2^38 seconds, more than eight thousand years, so the event
        // counts as announced however far off it is.
        const auto round = roundOf(event, row->showtime ? row->showtime : kEverSec);
        if (!round.isSeen()) continue;
        const auto group = unsigned(row->GroupID);
        Listed& listed = groups[group];
        ends[group] = std::max(ends[group], round.end);
        // A running event stands for its group before a waiting one; between equals the earlier
        // beginning wins.
        const bool isBetter = !listed.id || (round.isRunning() && !listed.round.isRunning()) ||
            (round.isRunning() == listed.round.isRunning() && round.begin < listed.round.begin);
        if (isBetter) listed = {group, true, round};
    }
    for (auto& [group, listed] : groups) {
        // While one part runs, the line lasts until the latest end in the group: with parts over
        // days 1 to 3 and 3 to 6, it shows day 6 from the start.
        if (listed.round.isRunning()) listed.round.end = listed.round.changesAt = ends[group];
        list.push_back(listed);
    }
}

void CActivityManager::onRecvSpecialActivity(const CMSG_QUERY_SPECIAL_EVENT_RETURN& m)
{
    m_state.specials.clear();
    // The key is the number for the table row; the group in the list comes from that row's
    // GroupID.
    for (const SpecialEventInfo& event : m.events)
        m_state.specials[event.groupId] = event;
    refreshActivityTipNum();
}
