#pragma once
#include "Engine/App/Scheduler.h"
#include "Engine/Core/Signal.h"
#include "Net/Taps.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Lists/List.h"

// Shows what a screen reads from the managers: now, in the frame after a manager or the server has said anything, and once
// a second. What is written in `show` can't be out of date, whatever it depends on. So `show` bears being repeated: no
// effect or sound in it, and lists are refilled.
inline void follow(Node& screen, std::function<void()> show)
{
    const auto heard = [] { return s_signalsRaised + Taps::timesHeard(); };
    show();
    Scheduler::singleton().schedule(
        screen, "follow", {}, [=, &screen, before = heard(), since = 0.f](float seconds) mutable {
            since += seconds;
            if (isAskingAgain(screen) || (heard() == before && since < 1)) return;
            since = 0;
            show();
            before = heard(); // what it says itself is no reason to show it again
        });
}

// Fills a list again, row by row: the cells that are there show what is new, and the list stays where it was scrolled to.
class Refill {
public:
    explicit Refill(List& list) : m_list(list) {}
    Refill(const Refill&) = delete;
    ~Refill() { cut(); }
    template <class Cell, class... A>
    Cell* add(const A&... values) // null: its layout can't be read
    {
        ListView* view = m_list.view();
        auto* cell = dynamic_cast<Cell*>(view ? view->getItem(m_row) : nullptr);
        if (cell)
            cell->show(values...);
        else
            cut(), cell = m_list.add<Cell>(values...);
        m_row += cell != nullptr;
        return cell;
    }

private:
    void cut() // what stood further down
    {
        ListView* view = m_list.view();
        while (view && view->getItems().size() > m_row)
            view->removeItem(m_row);
    }
    List& m_list;
    size_t m_row = 0;
};

template <class Cell, class Items>
void refill(List& list, const Items& items)
{
    Refill rows(list);
    for (int row = 0; const auto& item : items) {
        if constexpr (requires(Cell & cell) { cell.show(item, row); })
            rows.add<Cell>(item, row);
        else
            rows.add<Cell>(item);
        ++row;
    }
}

// The same for rows with buttons, whose answers take some away or sort them anew: the finger that is on its way to one must
// not meet another. Each cell stays where it is while `shows(item)` is true of any; then it leaves a gap until the player
// rests. New ones come last, and the items' order counts when he comes back.
template <class Cell, class Items>
void refillInPlace(List& list, const Items& items)
{
    ListView* view = list.view();
    if (!view) return;
    std::vector others(items.begin(), items.end());
    for (Widget* row : view->getItems())
        if (auto* cell = dynamic_cast<Cell*>(row)) {
            const auto item =
                std::ranges::find_if(others, [&](const auto& each) { return cell->shows(each); });
            const bool isThere = item != others.end();
            if (!isThere && cell->isVisible()) list.closeGaps();
            cell->setVisible(isThere);
            if (!isThere) continue;
            cell->show(*item);
            others.erase(item);
        }
    for (const auto& item : others)
        list.add<Cell>(item);
}
