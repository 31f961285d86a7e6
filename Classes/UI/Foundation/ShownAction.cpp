#include "UI/Foundation/ShownAction.h"

act::Interval ShownAction::realTime(float seconds, Begin begin)
{
    auto action = make<ShownAction>(seconds, std::move(begin));
    action->setRealTime(true);
    return action;
}

void ShownAction::start(Node& target)
{
    IntervalAction::start(target);
    m_show = m_begin(target);
    update(0);
}

void ShownAction::update(float share)
{
    const Show show = m_show; // it may end this action
    if (show) show(m_isReversed ? 1 - share : share);
}

Ref<Action> ShownAction::clone() const
{
    auto copy = make<ShownAction>(getDuration(), m_begin);
    copy->copyBase(*this);
    copy->m_isReversed = m_isReversed;
    return copy;
}

Ref<Action> ShownAction::reverse() const
{
    const Ref<Action> copy = clone();
    static_cast<ShownAction&>(*copy).m_isReversed = !m_isReversed;
    return copy;
}
