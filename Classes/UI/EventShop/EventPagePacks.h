#pragma once
#include "UI/Foundation/Events/StepBar.h"
#include "UI/Foundation/Growth/EffectLineCell.h"
#include "UI/Foundation/Lists/List.h"

// Pages of the event hub that sell a single gift pack.

// The pack of the week.
class EventOperationsPageWeeklyPrivilege final : public IBaseUIComponent {
public:
    EventOperationsPageWeeklyPrivilege() : IBaseUIComponent("ui/event_operations_page_weeklyprivilege.csb") {}
    void bindController() override;
    void setContentSize(Size size) override;

private:
    void initWeeklyPrivilegeControls();
    List m_rewards{ui, "m_pListViewAll"};
    std::shared_ptr<void> m_look;
};

// A pack that opens boxes for all its buyers: the more players have it, the more boxes.
class EventPageGroupBuyPrivilege final : public IBaseUIComponent {
public:
    EventPageGroupBuyPrivilege() : IBaseUIComponent("ui/event_page_groupbuy_privilege.csb") {}
    void bindController() override;
    void setContentSize(Size size) override;

private:
    void refreshUI();
    void makeRoomFor(size_t boxes);
    StepBar m_boxes{ui, "m_pLoadingBarBar", "m_pPanelBoxContainer"};
};

// A pack whose effects last as long as it is paid for: each month by itself, or once.
class EventPageSubscription final : public IBaseUIComponent {
public:
    EventPageSubscription() : IBaseUIComponent("ui/event_operations_page_subscription.csb") {}
    void bindController() override;
    void setContentSize(Size size) override;

private:
    void refreshUI();
    void showAgreement(const char* label, const char* key);
    List m_effects{ui, "m_pListView"};
    std::string m_notice;
};
