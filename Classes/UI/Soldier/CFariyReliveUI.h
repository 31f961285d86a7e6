#pragma once
#include "Logic/CUserManager.h"
#include "Logic/Pending.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "UI/Foundation/Growth/AmountChooser.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/List.h"

// The wounded of one kind: how many of them are to get up.
class WoundedCell final : public IBaseUIComponent {
public:
    WoundedCell() : IBaseUIComponent("ui/fairyrevive_list.csb") {}
    void show(const SoldierInfo& wounded, bool isHealing);
    int soldier() const { return m_soldier; }
    int64_t amount() const { return m_amount.amount(); }
    std::function<void()> changed;

private:
    AmountChooser m_amount{
        ui, {"m_pBtnLess", "m_pBtnAdd", "Slider_1", "TextField_1"}, [this](int64_t) {
            if (changed) changed();
        }};
    int m_soldier = 0;
};

// The hospital: who lies there, what it takes to get them up again, and those who are being healed.
class CFariyReliveUI final : public UniqueDialog<CFariyReliveUI>, IUserListener {
public:
    CFariyReliveUI() : UniqueDialog({.layout = "ui/fairyrevive_new.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override { refreshUI(); }
    void refreshUI();

private:
    using IUserListener::onMainPlayerAttrChange;
    void onMainPlayerAttrChange(int) override { updateCosts(); }
    LogicNewSoldier::Counts chosen() const; // by soldier id
    void updateCosts();
    void heal();
    void healWithGold();
    void finishWithGold();
    List m_wounded{ui, "m_pListViewWounded"};
    JobView m_job{ui, {"m_pTimeBar", "m_pTextTimeLeft", "m_pTextSpeed_goldnum"}};
    Pending m_request;
};
