// What the player hears some minutes before an event begins or ends.
#include "Base/DateTime.h"
#include "Config/Activity.h"
#include "Config/Text.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/CMarqueeManager.h"
#include "Logic/Task/PlotTaskManager.h"
#include "Logic/Tip.h"

// Finds when the beginnings and ends of events should be announced and shows them in time.
// awaitNotice tells what has just come due, has getNotices build a fresh map sorted by due time
// and sets one timer to its first entry; the timer calls awaitNotice again. tell turns the notices
// of one moment into tips. getNotifications is apart from this loop: it gives great events'
// beginnings as seconds from now. Neither path announces anything while the events function is
// locked.
static constexpr int kEventsFunction = 13; // in the table of unlocks

CActivityManager::Notices CActivityManager::getNotices() const
{
    Notices notices;
    const int64_t now = SSTimer::getServerTime();
    for (const auto& [id, info] : m_state.actions) {
        const auto round = getRound(id);
        if (!round.isSeen() || isEmpireActivity(id)) continue;
        const bool isBeginning = now < round.begin;
        const int64_t next = isBeginning ? round.begin : round.end;
        // With the minutes 5 and 0, a beginning at 12:00 is due at 11:55 and at 12:00. A due time
        // that is not after now is dropped, so awaitNotice, which rebuilds the map right after
        // telling, does not tell the same notice twice.
        for (const unsigned minutes : isBeginning ? info.startNoticeMinutes : info.endNoticeMinutes)
            if (const int64_t due = next - int64_t(minutes) * 60; due > now)
                notices[due].push_back({id, minutes, isBeginning});
    }
    return notices;
}

void CActivityManager::awaitNotice()
{
    // What was due while the device slept is no news.
    constexpr int64_t kLongestSec = 5 * 86400, kLateSec = 60;
    const int64_t now = SSTimer::getServerTime();
    // The old map is emptied before anything is told. Woken 59 seconds late, a notice is still
    // told; at 60 it is dropped.
    for (const auto& [due, notices] : std::exchange(m_state.notices, {}))
        if (due <= now && now - due < kLateSec) tell(notices);
    m_state.noticeClock.reset();
    m_state.notices = getNotices();
    if (m_state.notices.empty()) return;
    m_state.noticeClock = DelayCaller::create([this] { awaitNotice(); });
    // The wait is cut to five days, 432,000,000 ms, which still fits in 32 bits. Waking early does
    // no harm: nothing is due, and the map is built anew.
    m_state.noticeClock->start(std::min(m_state.notices.begin()->first - now, kLongestSec) * 1000);
}

void CActivityManager::tell(const std::vector<Notice>& notices) const
{
    if (!PlotTaskManager::singleton().isMainUIFunctionUnlock(kEventsFunction)) return;
    const auto nameOf = [this](const Notice& notice) { // at its end it is still the one that was
        // For an end this subtracts one second, so the name is asked for a time before the change.
        return getName(notice.event, SSTimer::getServerTime() - !notice.isBeginning);
    };
    const auto textOf = [](bool isBeginning, unsigned minutes) {
        return isBeginning ? minutes ? "msg_activity_open_0" : "msg_activity_open_1"
            : minutes      ? "msg_activity_close_0"
                           : "msg_activity_close_1";
    };
    for (const bool isBeginning : {true, false}) {
        std::string names;
        unsigned minutes = 0;
        for (const Notice& notice : notices) {
            const std::string name = nameOf(notice);
            if (notice.isBeginning != isBeginning || name.empty()) continue;
            if (names.empty()) minutes = notice.minutes;
            names += (names.empty() ? "" : ", ") + name;
        }
        if (names.empty()) continue;
        showTip({.textId = textOf(isBeginning, minutes), .values = {names, std::to_string(minutes)}});
    }
    for (const Notice& notice : notices) {
        const auto* owner = lookUp(m_state.owned, notice.event);
        if (!owner || !owner->isGreat) continue;
        CMarqueeManager::singleton().pushNotice(
            {.text = tr(textOf(notice.isBeginning, notice.minutes), nameOf(notice), notice.minutes)});
    }
}

INotifyMsgListioner::Notifications CActivityManager::getNotifications() const
{
    Notifications all;
    for (const auto& [id, owner] : m_state.owned) {
        const auto* info = owner.isGreat ? lookUp(m_state.actions, id) : nullptr;
        if (!info) continue;
        constexpr int64_t kFarSec = 3 * kDaySec;
        const int64_t left = getRound(id).begin - SSTimer::getServerTime();
        if (left >= kFarSec || !PlotTaskManager::singleton().isMainUIFunctionUnlock(kEventsFunction))
            continue;
        // With 600 seconds left, 5 minutes give 300. Once the round has begun, left is not
        // positive and nothing is added.
        for (const unsigned minutes : info->startNoticeMinutes)
            if (const int64_t due = left - int64_t(minutes) * 60; due > 0)
                all.push_back(
                    {.afterSec = due,
                     .values = {getName(id), std::to_string(minutes)},
                     .textId = minutes ? "" : "push_txt_17_0"});
    }
    return all;
}
