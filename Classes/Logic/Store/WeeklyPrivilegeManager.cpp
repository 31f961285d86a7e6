#include "Logic/Store/WeeklyPrivilegeManager.h"

#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Store/CGiftPackManager.h"

void WeeklyPrivilegeManager::init()
{
    receive(&WeeklyPrivilegeManager::onMsgGiftPackWeeklySpec);
    listen(CGiftPackManager::singleton().changed, [this] { change(); });
    EventOperationsManager::singleton().add(
        kPage,
        {.round = [this] { return getRound(); },
         .tips =
             [this] {
                 return getWeeklyPrivilegeState() == OnSale // until he has seen it
                     ? CGiftPackManager::singleton().getMallTipNum({getPack()})
                     : 0;
             },
         .leads = [this] { return getWeeklyPrivilegeState() == OnSale; }});
}

WeeklyPrivilegeManager::State WeeklyPrivilegeManager::getWeeklyPrivilegeState() const
{
    if (!getPack()) return None;
    return CGiftPackManager::singleton().isOnSale(getPack()) ? OnSale : Bought;
}

EventTimes::Round WeeklyPrivilegeManager::getRound() const
{
    const auto state = getWeeklyPrivilegeState();
    if (state == None || (state == Bought && m_look.expired())) return {};
    const int64_t end = m_state.gift.endTime; // 0: nobody knows
    return {.phase = EventPhase::Running, .changesAt = end > SSTimer::getServerTime() ? end : 0};
}

std::shared_ptr<void> WeeklyPrivilegeManager::look()
{
    const auto look = std::make_shared<int>();
    m_look = look;
    return look;
}

void WeeklyPrivilegeManager::onMsgGiftPackWeeklySpec(const CMSG_SYNC_WEEKLY_SPECIAL_GIFT_INFO& m)
{
    m_state.gift = m;
    const bool isRunning = m.endTime > SSTimer::getServerTime(); // else there is no other one yet
    m_state.end.await(isRunning ? m.endTime : 0, [this] { send(CMSG_WEEKLY_SPECIAL_GIFT_REQUEST{}); });
    change();
}

void WeeklyPrivilegeManager::change()
{
    changed();
    EventOperationsManager::singleton().change(kPage);
}

MADE_HERE(WeeklyPrivilegeManager);
