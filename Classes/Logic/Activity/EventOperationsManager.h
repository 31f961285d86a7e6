#pragma once
#include "Logic/Activity/EventTimes.h"
#include "Logic/Manager.h"

#include <map>
#include <set>

// The pages of the event hub and of the gift shop, by their number. Each manager adds its own in `init`:
//   EventOperationsManager::singleton().add(33, {.round = [this] { return getRound(1); }, .tips = [this] { return getTipNum(1); }});
class EventOperationsManager final : public Manager<EventOperationsManager> {
public:
    struct Page {
        std::function<EventTimes::Round()> round = {}; // none: it is always there
        std::function<int()> tips = {};                // what can be taken there now: the red dot
        // its tab stands before the others; none: while something can be taken
        std::function<bool()> leads = {};
        std::function<bool()> isNew = {}; // what the table marks as new still is; none: always
        std::function<std::string()> title = {}, icon = {}; // a text id and a picture in place of the table's
    };
    enum { kSign = 2, kNews = 5 }; // the page that opens when no other is asked for; the one that only tells
    Signal<int> pageChanged;       // its phase or its red dot

    void init();
    void add(int page, Page answers) { m_pages[page] = std::move(answers); }
    void OnGameReloaded() override { m_clock.reset(); }
    void change(int page); // its manager's state is another one

    EventTimes::Round getRound(int page) const;
    bool isShown(int page) const;         // the table has it, its manager too, and its time has come
    std::vector<int> getPages() const;    // those shown: the leading ones first, then in the table's order
    std::string getTitle(int page) const; // a text id
    std::string getIcon(int page) const;
    bool isNew(int page) const;
    int getTipNum(int page) const; // 0 when its time has not come
    int getTipNum() const;         // of all that the hub shows

private:
    void restartClock();
    std::map<int, Page> m_pages; // survive a reload: their managers do, too
    std::set<int> m_changed;     // while a lost line was made anew
    DelayCallerPtr m_clock;
};

inline EventOperationsManager& hub()
{
    return EventOperationsManager::singleton();
}
