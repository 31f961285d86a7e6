#include "UI/Foundation/SlowAnswer.h"

#include "Engine/Scene/Actions.h"
#include "Logic/CLoadingManager.h"
#include "Net/MessageSubject.h"
#include "Net/PaidOnce.h"
#include "Net/SentOnce.h"
#include "Protocol/Account/SystemMsg.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Layouts/LayoutParts.h"
#include "UI/Foundation/UIManager.h"

static constexpr int kSlowMs = 700;

SlowAnswer::SlowAnswer(Widget& tapped)
    : m_tapped(&tapped),
      m_at(tapped.toWorldSpace({tapped.getContentSize().w / 2, tapped.getContentSize().h / 2})),
      m_foremost(getForemost()),
      m_waiting(CLoadingManager::singleton().countWaiting())
{
}

bool SlowAnswer::isShownOtherwise() const
{
    return getForemost() > m_foremost || CLoadingManager::singleton().countWaiting() > m_waiting;
}

void SlowAnswer::await() const
{
    if (isShownOtherwise()) return;
    DelayCaller::callOnce(
        [self = *this, spoken = SentOnce::timesSpoken(), foremost = getForemost()] {
            self.show(spoken, foremost);
        },
        kSlowMs);
}

void SlowAnswer::show(unsigned spoken, int foremost) const
{
    // Where echoes are slow, what has come meanwhile answers something else.
    const bool hasAnswered = SentOnce::timesSpoken() != spoken && PaidOnce::singleton().tripMs < kSlowMs;
    const auto screens = UIManager::singleton().getOpenScreens();
    const bool hasLeft = getForemost() != foremost;
    if (hasAnswered || hasLeft || screens.empty() || isShownOtherwise()) return;
    constexpr int kAboveAll = 999;
    auto holder = make<Node>(), place = make<Node>();
    const Size size = screens.back()->getContentSize();
    const bool hasClosed = foremost != m_foremost;
    holder->setPosition(hasClosed ? Vec2{size.w / 2, size.h / 2} : screens.back()->toNodeSpace(m_at));
    holder->addChild(place);
    const auto follow = [holder = holder.get(), tapped = m_tapped](float) { // a list may have made it anew
        holder->setVisible(!tapped->isRunning() || tapped->isShown());
    };
    holder->schedule("follow", follow);
    follow(0);
    holder->runAction(act::sequence(act::delay(CLoadingManager::kPatienceMs / 1000.f), act::removeSelf()));
    screens.back()->addChild(holder, kAboveAll);
    CLoadingManager::singleton().addListener(
        place.get(), CMSG_KEEP_LIVE_TEST{}.id); // it comes behind the answer
    MessageSubject::singleton().send(
        CMSG_KEEP_LIVE_TEST{.clientTimeMs = uint64_t(SSTimer::getTimeCountMS())});
}
