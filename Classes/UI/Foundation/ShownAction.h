#pragma once
#include "Engine/Scene/Actions.h"

// The base of the UI's own actions: `begin` looks at the node and gives the function that shows each moment, from 0 to
// 1. The first one shows at once, not with the next frame.
class ShownAction final : public IntervalAction {
public:
    using Show = std::function<void(float share)>;
    using Begin = std::function<Show(Node&)>;
    ShownAction(float seconds, Begin begin) : IntervalAction(seconds), m_begin(std::move(begin)) {}
    // In real time: on the first frame after a pause it makes up for it.
    static act::Interval realTime(float seconds, Begin begin);

    void start(Node& target) override;
    void update(float share) override;
    Ref<Action> clone() const override;
    Ref<Action> reverse() const override;

private:
    Begin m_begin;
    Show m_show;
    bool m_isReversed = false;
};
