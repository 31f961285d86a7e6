#pragma once
#include "Logic/Activity/EventTimes.h"
#include "Logic/Store/RechargeDays.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// An event whose days earn boxes. Its manager answers; the page is the same for all of them.
struct SRechargeEvent {
    using NumberPair = std::pair<int64_t, int64_t>;
    const char* titleId;
    Signal<>& changed;
    std::function<RechargeDays()> days;
    std::function<void(int day)> take;
    std::function<EventTimes::Round()> round = {}; // none: it ends when all is taken
    std::vector<NumberValue> eachDay = {};         // comes beside every day's box
    std::function<NumberPair()> today = {};        // what he has bought, and what that asks for
    int hero = 0;                                  // one that can be won; his page tells of him
    std::string text = {};                         // a layout below the goods
    void (*chosen)(Controls& ui, int day) = {};    // what its layout shows besides
    int packs = 0;                                 // a group of them, the first of which the shop shows
    bool movesOn = false;                          // to the next day, when a box has been taken
};

// The boxes in a row, and what the chosen day asks and gives.
class RechargeDaysView {
public:
    RechargeDaysView(Controls& ui, SRechargeEvent event);
    RechargeDaysView(const RechargeDaysView&) = delete;
    // At first, the first day on which there is something to do is chosen.
    void refreshUI();

private:
    void choose(int day);
    void showDay(const RechargeDay& day);
    void addText();
    Controls& m_ui;
    const SRechargeEvent m_event;
    List m_boxes, m_rewards;
    int m_day = 0;
};

class EventPageDailyRecharge final : public IBaseUIComponent {
public:
    explicit EventPageDailyRecharge(const SRechargeEvent& event)
        : IBaseUIComponent("ui/event_operations_page_daily_recharge.csb"),
          m_view(ui, event),
          m_changed(event.changed)
    {
    }
    void bindController() override;

private:
    RechargeDaysView m_view;
    Signal<>& m_changed;
};

// How many points each purchase brings. It opens with a text that says what for; none: the layout's.
class EventPageDailyRechargeHelpUI final : public UniqueDialog<EventPageDailyRechargeHelpUI, std::string> {
public:
    EventPageDailyRechargeHelpUI()
        : UniqueDialog(
              {.layout = "ui/event_operations_page_daily_recharge_point_des.csb",
               .level = 20,
               .directClose = true})
    {
    }
    void bindController() override { ui.localise("m_pTextTitle", "m_pTextInfo"); }
    void initData(const std::string& textId) override;

private:
    List m_points{ui, "m_pListView"};
};

// The same for new players, as a screen of its own.
class NoviceRechargeUI final : public UniqueDialog<NoviceRechargeUI> {
public:
    NoviceRechargeUI();
    void bindController() override;

private:
    RechargeDaysView m_view;
};
