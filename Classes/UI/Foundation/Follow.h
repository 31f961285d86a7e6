#pragma once
#include "Engine/App/Scheduler.h"
#include "Engine/Core/Signal.h"
#include "Engine/Scene/Node.h"
#include "Engine/Widgets/ListView.h"
#include "Net/SentOnce.h"

// Shows what a screen reads from the managers: now, in the frame after a manager or the server has said anything, and once
// a second. What is written in `show` can't be out of date, whatever it depends on. So `show` bears being repeated: no
// effect or sound in it, and lists are refilled.
inline void follow(Node& screen, std::function<void()> show)
{
    const auto heard = [] { return s_signalsRaised + SentOnce::timesSpoken(); };
    show();
    Scheduler::singleton().schedule(
        screen, "follow", {}, [=, before = heard(), since = 0.f](float seconds) mutable {
            since += seconds;
            if (heard() == before && since < 1) return;
            since = 0;
            show();
            before = heard(); // what it says itself is no reason to show it again
        });
}

// The cells that are there show the new items: the list stays where it was scrolled to.
template <class Cell, class List, class Items>
void refill(List& list, const Items& items)
{
    ListView* view = list.view();
    if (!view) return;
    size_t row = 0;
    for (const auto& item : items) {
        auto* cell = row < view->getItems().size() ? dynamic_cast<Cell*>(view->getItems()[row]) : nullptr;
        if constexpr (requires(Cell & c) { c.show(item, int(row)); })
            cell ? cell->show(item, int(row)) : void(list.template add<Cell>(item, int(row)));
        else
            cell ? cell->show(item) : void(list.template add<Cell>(item));
        ++row;
    }
    while (view->getItems().size() > row)
        view->removeItem(row);
}
