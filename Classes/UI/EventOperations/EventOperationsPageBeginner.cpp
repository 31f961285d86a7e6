#include "UI/EventOperations/EventOperationsPageBeginner.h"

#include "App/AudioManager.h"
#include "Logic/Activity/Gifts/CBeginnerSignManager.h"
#include "UI/EventOperations/EventOperationsUI.h"
#include "UI/EventOperations/EventPages.h"
#include "UI/Foundation/Events/AcitiviRankMarkOrRankUI.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Login/CPopWindowManager.h"

static CBeginnerSignManager& firstWeek()
{
    return CBeginnerSignManager::singleton();
}

void EventOperationsPageBeginner::bindController()
{
    ui.localise("m_pTextDes_1");
    follow(*this, [this] { refreshUI(); });
}

void EventOperationsPageBeginner::refreshUI()
{
    const RewardSteps days = firstWeek().getDays();
    const auto caption = [&days](const RewardStep& day) -> FilledText {
        if (day.state != RewardStep::Locked) return {"sign_in_of_progress_1", day.mark};
        return {"beginnerSignup_progress_locked", days.reached(), day.mark};
    };
    fillSteps(m_days, days, caption, [](int) {
        firstWeek().sendSign();
        AudioManager::singleton().PlayEffect(9);
    });
}

static const EventPage s_firstWeek(CBeginnerSignManager::kPage, makePage<EventOperationsPageBeginner>);

static const Opener s_greeting([](ScreenOpeners& open) {
    open.listen(firstWeek().signDue, [] {
        CPopWindowManager::singleton().regObserver(kPopBeginnerSign, [] {
            if (EventOperationsUI::_getDialog())
                return CPopWindowManager::singleton().onCloseWindow(); // he is there
            EventOperationsUI::open(CBeginnerSignManager::kPage);
        });
    });
});
