#include "UI/EventOperations/EventSevenDayGift.h"

#include "App/AudioManager.h"
#include "Logic/Activity/Gifts/LogicSevenDayGift.h"
#include "UI/EventOperations/EventPages.h"
#include "UI/Foundation/Events/AcitiviRankMarkOrRankUI.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Follow.h"
#include "UI/Store/CGiftPackDetailPage.h"

EventSevenDayGift::EventSevenDayGift()
    : EventSevenDayGift(LogicSevenDayGift::singleton(), "ui/event_operations_page_7daygift.csb")
{
}

EventSevenDayGiftNew::EventSevenDayGiftNew()
    : EventSevenDayGift(LogicSevenDayGiftNew::singleton(), "ui/event_operations_page_7daygift_new.csb")
{
}

void EventSevenDayGift::bindController()
{
    ui.localise("m_pTextTip", "m_pTextNoprice", "Text_Bought");
    follow(*this, [this] { refreshUI(); });
}

void EventSevenDayGift::refreshUI()
{
    const auto sale = m_gift.getSale();
    ui.show("m_pPanelTime", sale.changesAt && (sale.isRunning() || !m_gift.isBought()));
    showClock(ui, "m_pTextTime", sale, {}, {.over = "event_clock_begins"});
    ui.show("m_pButtonCost", sale.isRunning());
    ui.show("m_pPanelBought", m_gift.isBought() && !sale.isRunning());
    if (sale.isRunning()) showPackPrice(ui, m_gift.getPackageID());
    const RewardSteps days = m_gift.getDays();
    const auto caption = [&days](const RewardStep& day) -> FilledText {
        if (day.state != RewardStep::Locked || days.reached() < 1) return {"sign_in_of_progress_1", day.mark};
        return {"beginnerSignup_progress_locked", days.reached(), day.mark};
    };
    fillSteps(m_days, days, caption, [this](int day) {
        m_gift.requestReward(day);
        AudioManager::singleton().PlayEffect(9);
    });
}

static const EventPage s_firstGift(LogicSevenDayGift::kPage, makePage<EventSevenDayGift>),
    s_new(LogicSevenDayGiftNew::kPage, makePage<EventSevenDayGiftNew>);
