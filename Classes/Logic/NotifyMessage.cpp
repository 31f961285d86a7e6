/*
 * Gathers what the registered managers want to tell while the game is closed, and writes it to a
 * file, soonest first. When a manager reports a change, refresh asks it for its entries anew and
 * keeps them in m_messages as finished texts with wall-clock times. Then change lets schedule thin
 * them out into m_schedule and posts save for later. The switches in m_kinds are applied in
 * schedule, so flipping one needs no new question to the managers.
 */
#include "Logic/NotifyMessage.h"

#include "Base/LookUp.h"
#include "Config/Mail.h"
#include "Config/Text.h"
#include "Engine/App/MainThread.h"
#include "Engine/Core/Files.h"
#include "Engine/Core/MadeHere.h"
#include "Protocol/Account/PushMsg.h"

#include <ctime>

INotifyMsgListioner::INotifyMsgListioner(int kind) : m_kind(kind)
{
    // Only the pointer is stored now: the derived part doesn't exist yet, so getNotifications
    // can't be called from here.
    NotifyMessage::singleton().onRegisterListener(kind, this);
}

INotifyMsgListioner::~INotifyMsgListioner()
{
    NotifyMessage::singleton().onUnregisterListener(m_kind);
}

void INotifyMsgListioner::onNotifyMessageChanged() const
{
    NotifyMessage::singleton().onNotifyChanged(m_kind);
}

void NotifyMessage::init()
{
    receive(&NotifyMessage::onSynClosePush);
}

void NotifyMessage::OnGameReloaded()
{
    m_kinds.clear();
    m_pushTypes.clear();
}

void NotifyMessage::onOtherPlayer()
{
    m_messages.clear();
    change();
}

// Switches

bool NotifyMessage::isOn(int pushType) const
{
    // A type that was never switched counts as on, as does a kind without an entry in schedule.
    const bool* on = lookUp(m_pushTypes, pushType);
    return !on || *on;
}

void NotifyMessage::setPushType(int pushType, bool on)
{
    m_pushTypes[pushType] = on;
    if (const auto* row = NotifyConfig::singleton().getNotifyByTypeID(pushType))
        for (int kind : row->IdSet)
            m_kinds[kind] = on;
}

void NotifyMessage::onSynClosePush(const CMSG_SYN_CLOSE_PUSH& m)
{
    for (int pushType : m.closedTypes)
        if (NotifyConfig::singleton().getNotifyByTypeID(pushType)) setPushType(pushType, false);
}

void NotifyMessage::onFlagChanged(int pushType, bool on)
{
    // Must be read before setPushType overwrites it. The kinds are set in either case, but the
    // server hears only of a real change.
    const bool wasOn = isOn(pushType);
    setPushType(pushType, on);
    if (wasOn == on) return;
    send(CMSG_CHANGE_PUSH_REQUEST{.typeId = uint32_t(pushType), .closed = !on});
    change();
}

// The schedule

void NotifyMessage::onNotifyChanged(int kind)
{
    if (kind != kAllKinds) {
        refresh(kind);
        return change();
    }
    for (const auto& [each, source] : m_sources)
        refresh(each);
}

static int secondOfDay(int64_t sec) // where the device is
{
    const time_t time = sec;
    tm local{};
    localtime_r(&time, &local);
    return local.tm_hour * 3600 + local.tm_min * 60 + local.tm_sec;
}

void NotifyMessage::refresh(int kind)
{
    const auto* source = lookUp(m_sources, kind);
    if (!source) return;
    const bool keepsAll = kind == 1 || kind == 3 || kind == 11 || kind == 17; // the others: the last one
    const auto& [latest, earliest] = NotifyConfig::singleton().Disabletime;
    char usualText[16];
    std::snprintf(usualText, sizeof usualText, "push_txt_%02d", kind);
    auto& messages = m_messages[kind];
    messages.clear();
    for (const auto& entry : (*source)->getNotifications()) {
        const int64_t time = wallClockMs() / 1000 + entry.afterSec;
        const int second = secondOfDay(time);
        // Judged by the local hour at which the message would appear, not by the present one.
        if (!entry.afterSec || second < earliest || second > latest) continue;
        // Cleared only once an entry has passed the test above, so the last one that may be shown
        // survives, even if later ones fall into the night.
        if (!keepsAll) messages.clear();
        const std::string& textId = entry.textId.empty() ? usualText : entry.textId;
        messages.push_back({kind, time, formatText(textId, {entry.values.begin(), entry.values.end()})});
    }
}

void NotifyMessage::schedule()
{
    std::vector<NotifyMsg> all;
    for (const auto& [kind, messages] : m_messages) {
        const bool* on = lookUp(m_kinds, kind);
        if (!on || *on) all.insert(all.end(), messages.begin(), messages.end());
    }
    // Sorted over all kinds, because the gap below is measured between neighbours in time.
    std::ranges::stable_sort(all, {}, &NotifyMsg::time);
    m_schedule.clear();
    const int64_t now = wallClockMs() / 1000;
    for (const auto& message : all) {
        // The last message kept counts, not the last one looked at: with a gap of 600, of messages
        // at 1000, 1300 and 1600 seconds the second is dropped and the third stays.
        const int64_t last = m_schedule.empty() ? 0 : m_schedule.back().time;
        if (message.time >= now && message.time - last >= NotifyConfig::singleton().Newsspacetime)
            m_schedule.push_back(message);
    }
}

void NotifyMessage::change()
{
    schedule();
    // Further changes before the posted save runs only renew m_schedule, and that one save writes
    // the latest state.
    if (!std::exchange(m_isSaving, true)) MainThread::post([this] { save(); });
}

void NotifyMessage::save()
{
    m_isSaving = false;
    std::string lines = std::to_string(NotifyConfig::singleton().Offspacetime) + "& & \r\n";
    for (const auto& message : m_schedule)
        lines +=
            std::to_string(message.time) + '&' + message.text + '&' + std::to_string(message.kind) + "\r\n";
    Files::singleton().write(file, lines);
}

MADE_HERE(NotifyMessage);
