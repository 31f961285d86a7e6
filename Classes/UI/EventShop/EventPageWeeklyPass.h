#pragma once
#include "UI/Foundation/Events/PassLevelCell.h"
#include "UI/Foundation/List.h"

class EventPageWeeklyPassRewardCell final : public PassLevelCell {
public:
    EventPageWeeklyPassRewardCell() : PassLevelCell("ui/event_operations_page_weekly_pass_reward2.csb") {}
};

// A weekly pass: its level, the rewards of all levels, and how to get further.
class EventPageWeeklyPass final : public IBaseUIComponent {
public:
    explicit EventPageWeeklyPass(int page)
        : IBaseUIComponent("ui/event_operations_page_weekly_pass.csb"),
          m_page(page)
    {
    }
    void bindController() override;

private:
    int pass() const;
    void refreshUI();
    void refreshLevels();
    void donate();
    const int m_page;
    List m_levels{ui, "m_pListView"};
};
