#pragma once
#include "Logic/Store/LogicWeeklyPass.h"
#include "UI/Foundation/Events/PassLevelCell.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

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
    void showNext(const Weekly_pass_rewardXml::Cell* level); // below the list
    void showUnlocks();                                      // their buttons
    void offerUnlock(int way) const;
    size_t findFirstToTake() const; // or to reach
    void goToFirstToTake();
    void donate();
    void pointAtSource(); // of what he has none to give
    void onDonateItem(const LogicWeeklyPass::Donated& what);
    SPassLevel describe(const Weekly_pass_rewardXml::Cell& level) const;
    const int m_page;
    std::optional<Vec2> m_gainPlace; // from which it rises
    std::optional<size_t> m_toTake;  // the row that the list went to
    Ref<Node> m_hint;
    List m_levels{ui, "m_pListView"};
};

// What an unlocked gear brings in all and at once, and its price.
struct SPassUnlock {
    int pass = 0;
    int way = LogicWeeklyPass::kGold; // or the pack of the pass
};
class EventPageWeeklyPassRewardPreviewUI final
    : public UniqueDialog<EventPageWeeklyPassRewardPreviewUI, SPassUnlock> {
public:
    EventPageWeeklyPassRewardPreviewUI()
        : UniqueDialog(
              {.layout = "ui/event_operations_page_weekly_pass_reward_preview.csb", .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const SPassUnlock& unlock) override;

private:
    void onGoldUnlock();
    void showPrice();
    Rewards rewardsUpTo(int level) const;
};

// Where the items come from that raise a pass.
class EventPageWeeklyPassSourceUI final : public UniqueDialog<EventPageWeeklyPassSourceUI, int> {
public:
    EventPageWeeklyPassSourceUI()
        : UniqueDialog({.layout = "ui/event_operations_page_weekly_pass_source.csb", .fullScreen = false})
    {
    }
    void bindController() override { ui.localise("m_pTextTitle"); }
    void initData(const int& pass) override;

private:
    List m_sources{ui, "m_pListView"};
};
class EventPageWeeklyPassSourceCell final : public IBaseUIComponent {
public:
    EventPageWeeklyPassSourceCell() : IBaseUIComponent("ui/event_operations_page_weekly_pass_source_cell.csb")
    {
    }
    void show(const Weekly_pass_getXml::Cell* source);
};
