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
         .tips = [this] { return getTipNum(); },
         .leads = [] { return true; }});
}

WeeklyPrivilegeManager::State WeeklyPrivilegeManager::getWeeklyPrivilegeState() const
{
    if (!getPack()) return None;
    const auto& packs = CGiftPackManager::singleton();
    const bool isLeft = packs.getFirstGiftPack(getPack()) || packs.isInBuying(getPack());
    return packs.getRound(getPack()).isRunning() && isLeft ? OnSale : Bought;
}

int WeeklyPrivilegeManager::getTipNum() const
{
    return getWeeklyPrivilegeState() == OnSale ? CGiftPackManager::singleton().getMallTipNum({getPack()}) : 0;
}

EventTimes::Round WeeklyPrivilegeManager::getRound() const
{
    return getPack() ? EventTimes{.begin = 1, .end = m_state.gift.endTime}.now() : EventTimes::Round();
}

void WeeklyPrivilegeManager::onMsgGiftPackWeeklySpec(const CMSG_SYNC_WEEKLY_SPECIAL_GIFT_INFO& m)
{
    m_state.gift = m;
    m_state.clock = awaitNextPhase({getRound()}, [this] { send(CMSG_WEEKLY_SPECIAL_GIFT_REQUEST{}); });
    change();
}

void WeeklyPrivilegeManager::change()
{
    changed();
    EventOperationsManager::singleton().change(kPage);
}

MADE_HERE(WeeklyPrivilegeManager);
