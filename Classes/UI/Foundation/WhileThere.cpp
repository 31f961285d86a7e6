#include "UI/Foundation/WhileThere.h"

#include "Engine/App/MainThread.h"
#include "Engine/App/View.h"
#include "Logic/CGameLogic.h"
#include "Net/MessageSubject.h"
#include "Net/SentRequests.h"
#include "Protocol/FreeOrders.h"
#include "Protocol/Paid.h"
#include "UI/Foundation/Layouts/LayoutParts.h"
#include "UI/Foundation/Lists/TurnedPages.h"
#include "UI/Foundation/UIManager.h"

// What has opened later has a higher number.
static int whatHeSees()
{
    constexpr int kMap = 0, kCity = -1;
    const int foremost = getForemost();
    return foremost ? foremost : UIManager::singleton().findScreen("NewCityMapUI") ? kCity : kMap;
}

AskedFrom::AskedFrom(std::set<unsigned> requests)
{
    listen(SentRequests::singleton().sent, [this, requests](unsigned id, const std::string& frame) {
        if (!requests.contains(id)) return;
        const bool isOrder = findPaid(id) || isFreeOrder(id, frame.data());
        begin(isOrder ? "" : frame);
    });
    listen(UIManager::singleton().touched, [this] { m_isTouched = true; });
    listen(CGameLogic::singleton().userInfoComplete, [this] {
        constexpr int kSpinnerGoneMs = 100;
        m_again = DelayCaller::create([this] { askAgain(); });
        m_again->start(kSpinnerGoneMs);
    });
}

void AskedFrom::begin(const std::string& frame)
{
    ++m_underWay;
    m_isTouched = false;
    m_question = frame;
    m_askedMs = SSTimer::getTimeCountMS();
    MainThread::post([asked = weak_from_this()] { // a menu has closed by then
        const auto self = asked.lock();
        if (self) self->m_sight = whatHeSees(), self->m_turned = TurnedPages::singleton().count;
    });
}

bool AskedFrom::endUntouched()
{
    const bool isAsked = m_underWay && m_underWay--;
    return !isAsked || !m_isTouched;
}

bool AskedFrom::isThere() const
{
    const int seen = whatHeSees(), before = m_underWay ? m_sight : seen;
    const bool isSamePage = !m_underWay || TurnedPages::singleton().count == m_turned;
    const bool isUntouched = !m_underWay || !m_isTouched;
    return (isUntouched ? seen >= before : seen == before && isSamePage) && !View::singleton().getTextInput();
}

bool AskedFrom::endThere()
{
    const bool wasThere = isThere();
    endUntouched();
    return wasThere;
}

void AskedFrom::askAgain()
{
    constexpr int64_t kLongestMs = 20'000; // that a line is away; else he has given it up
    const bool isAwaited =
        m_underWay && !m_question.empty() && isThere() && SSTimer::getTimeCountMS() - m_askedMs < kLongestMs;
    m_underWay = 0; // they went with the line
    const std::string question = std::exchange(m_question, {});
    if (isAwaited)
        MessageSubject::singleton().sendMsg(
            reinterpret_cast<const unsigned char*>(question.data()), int(question.size()));
}
