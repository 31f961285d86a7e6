#include "Logic/Wife/WifeTalk.h"

#include "Logic/Wife/WifeDataManager.h"

static const WifeTalk::Line* lineOf(int id)
{
    return Wife_appointmentXml::singleton().getCellByKey(id);
}

WifeTalk::WifeTalk(int wife, int date) : m_wife(wife), m_date(date)
{
    listen(WifeDataManager::singleton().dateAnswered, [this](const CMSG_WIFE_DATE_ANSWER_RETURN& m, bool&) {
        const bool isRepeated =
            m.nextAppointmentId && m.nextAppointmentId == m_told; // it was asked for twice
        if (m.wifeId != m_wife || !m_isWaiting || isRepeated) return;
        m_told = m.nextAppointmentId;
        m_isWaiting = m_isLost = false;
        m_patience.end();
        if (m.nextAppointmentId) return show(m.nextAppointmentId, m.resultId);
        leave();
        ended(m.resultId, false);
    });
}

void WifeTalk::begin()
{
    wives().dateBegins(m_wife);
    show(m_date * 1000 + 1, 0);
}

void WifeTalk::show(int id, int ending)
{
    const Line* line = lineOf(id);
    if (!line) return;
    m_line = id;
    if (line->type == kChoice) return asked(*line);
    if (line->type != kEnding) return said(*line);
    leave();
    const int result = ending ? ending : line->Result;
    ended(result, wives().isNewEnding(m_wife, result));
}

void WifeTalk::leave()
{
    m_isOver = true;
    WifeDataManager::singleton().brokenOffDate.remember(false);
}

void WifeTalk::goOn()
{
    const Line* now = lineOf(m_line);
    if (!now || now->type == kChoice || m_patience.isRunning() || m_isOver) return;
    if (m_isWaiting) return askAgain();
    if (!std::exchange(m_hasBegun, true)) {
        WifeDataManager::singleton().cutDateCount(m_wife, 1);
        WifeDataManager::singleton().brokenOffDate.remember(true);
        return ask(0);
    }
    const Line* next = lineOf(m_line + 1);
    if (!next || next->type == kEnding || m_isLost) return ask(0);
    show(m_line + 1, 0);
}

bool WifeTalk::answer(int choice)
{
    const Line* now = lineOf(m_line);
    if (!now || now->type != kChoice || m_patience.isRunning()) return false;
    m_isLost |= m_isWaiting;
    ask(choice);
    return true;
}

bool WifeTalk::isBeforeEnd() const
{
    const Line *now = lineOf(m_line), *next = lineOf(m_line + 1);
    return now && now->type != kChoice && next && next->type == kEnding;
}

bool WifeTalk::isUnderWay() const
{
    return m_hasBegun && !m_isOver && !(m_isWaiting && isBeforeEnd()); // all is said: only the ending comes
}

void WifeTalk::askAgain()
{
    m_isLost = m_isWaiting || (isUnderWay() && isBeforeEnd()); // what it asks next belongs to the date before
    if (m_isWaiting) ask(m_choice);
}

void WifeTalk::ask(int choice)
{
    m_isWaiting = true;
    m_choice = choice;
    m_patience.end();
    m_patience.begin();
    WifeDataManager::singleton().requestDateAnswer(m_wife, m_line, choice, m_isLost);
}
