#include "UI/Foundation/WhileThere.h"

#include "Engine/App/MainThread.h"
#include "Engine/App/View.h"
#include "Logic/CGameLogic.h"
#include "Net/SentRequests.h"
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
    listen(SentRequests::singleton().sent, [this, requests](unsigned id) {
        if (requests.contains(id)) begin();
    });
    listen(UIManager::singleton().touched, [this] { m_isTouched = true; });
    listen(CGameLogic::singleton().userInfoComplete, [this] { m_underWay = 0; }); // they went with the line
}

void AskedFrom::begin()
{
    ++m_underWay;
    m_isTouched = false;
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

bool AskedFrom::endThere()
{
    const int seen = whatHeSees(), before = m_underWay ? m_sight : seen;
    const bool isSamePage = !m_underWay || TurnedPages::singleton().count == m_turned;
    const bool isUntouched = endUntouched();
    return (isUntouched ? seen >= before : seen == before && isSamePage) && !View::singleton().getTextInput();
}
