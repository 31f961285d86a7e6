#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// So much gold bought until then brings all this.
class CRechargeFullUI final : public UniqueDialog<CRechargeFullUI> {
public:
    CRechargeFullUI()
        : UniqueDialog({.layout = "ui/recharge_full_activity.csb", .level = 21, .fullScreen = false})
    {
    }
    void bindController() override;

private:
    void updateInfo();
    void updateList();
    List m_rewards{ui, "m_pListViewReward"};
};

// How far that is, as a small button beside what is sold. It goes with the event.
class CRechargeFullIcon final : public IBaseUIComponent {
public:
    CRechargeFullIcon() : IBaseUIComponent("ui/recharge_full_icon.csb") {}
    void bindController() override;

private:
    void refresh();
};

// Offers the gift pack of an event, on the event's own screens while it runs.
class CRechargeSoldierIcon final : public IBaseUIComponent {
public:
    explicit CRechargeSoldierIcon(unsigned event)
        : IBaseUIComponent("ui/recharge_soldier_icon.csb"),
          m_event(event)
    {
    }
    void bindController() override;
    static void place(Node* holder, unsigned event); // or takes it away

private:
    int getPack() const; // the first that is sold now; 0: there is none
    const unsigned m_event;
};
