#include "UI/Foundation/TappedSpot.h"

#include "Base/SSTimer.h"
#include "Net/PaidOnce.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/UIManager.h"

#include <algorithm>

static constexpr int64_t kUnseenMs = 300, kSecondMs = 500, kUnreadMs = 700;
static constexpr int64_t kImpatientMs = 1500; // else he has come back to a button that he knows

int64_t TappedSpot::nowMs() // not the clock for answers: that jumps when a line is new
{
    return SSTimer::getTimeCountMS();
}

void TappedSpot::screenClosed(bool isLast)
{
    m_closedMs = nowMs();
    m_wasLast = isLast;
}

void TappedSpot::screenChanged()
{
    m_otherMs = nowMs();
}

void TappedSpot::changed(const Node& thing)
{
    const Size size = thing.getContentSize();
    std::erase_if(m_changes, [](const Change& change) { return nowMs() - change.sinceMs >= kUnseenMs; });
    m_changes.push_back({nowMs(), transformed({0, 0, size.w, size.h}, thing.getNodeToWorld())});
}

bool TappedSpot::isTappedUnseen(Vec2 at)
{
    const bool isUnseen = hasChanged(at);
    m_isSecond = isUnseen || isSecondOfTwo(at);
    if (!isUnseen) m_at = at, m_sinceMs = nowMs();
    return isUnseen;
}

static bool closesNext(Vec2 at)
{
    return std::ranges::any_of(UIManager::singleton().getOpenScreens(), [=](IUniqueDialog* screen) {
        const Widget* button = screen->isOpen() ? screen->ui.reader.FindWidget("m_pBtnClose") : nullptr;
        return button && button->acceptsTouchAt(at);
    });
}

bool TappedSpot::hasChanged(Vec2 at) const
{
    constexpr int64_t kTwiceMs = 200; // who closes one window after the other is slower
    for (const auto& [sinceMs, place] : m_changes)
        if (nowMs() - sinceMs < kUnseenMs && place.contains(at)) return true;
    const auto hasBeen = [this](int64_t whenMs, int64_t unseenMs) {
        return m_sinceMs <= whenMs && nowMs() - whenMs < unseenMs;
    };
    if (at.distance(m_at) >= kSameSpot) return false;
    // Nobody aims at the city through a button of a window.
    const bool isOther = hasBeen(PaidOnce::singleton().changedMs, kUnseenMs) ||
        (nowMs() - m_sinceMs < kImpatientMs && hasBeen(m_closedMs, m_wasLast ? kUnreadMs : kTwiceMs));
    const bool isSecond = nowMs() - m_sinceMs < kUnreadMs && m_sinceMs <= std::max(m_closedMs, m_otherMs);
    return isOther || (isSecond && !closesNext(at));
}

bool TappedSpot::isSecondOfTwo(Vec2 at) const
{
    const bool hasClosed = m_wasLast && m_sinceMs <= m_closedMs; // the city is no second button there
    constexpr int64_t kBesideMs = 700; // as ignoreSecondTap has it: it would close what the first has opened
    const bool hasOpened = m_sinceMs <= m_otherMs && nowMs() - m_otherMs < kBesideMs;
    const bool isSoon = nowMs() - m_sinceMs < (hasClosed || hasOpened ? kImpatientMs : kSecondMs);
    return isSoon && at.distance(m_at) < kSameSpot;
}

bool TappedSpot::isUnread() const
{
    return m_otherMs >= 0 && nowMs() - m_otherMs < kSecondMs;
}

bool TappedSpot::isPressSecond() const
{
    return m_isSecond;
}
