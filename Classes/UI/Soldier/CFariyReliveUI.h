#pragma once
#include "Logic/CUserManager.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Soldier/SoldierCosts.h"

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
    std::vector<const class ExpeditionSoldierItem*> rows() const;
    LogicNewSoldier::Counts chosen() const; // by soldier id
    void updateCosts();
    void heal();
    void healWithGold();
    void finishWithGold();
    List m_wounded{ui, "m_pListViewWounded"};
    SoldierCosts m_costs{ui, "build_revive_resource_now", "build_revive_resource_red"};
    JobView m_job{
        ui, {"m_pTimeBar", "m_pTextTimeLeft", "m_pTextSpeed_goldnum", LogicNewSoldier::goldForTime}};
    bool m_hasAsked = false; // to heal some in the usual time: when they are on their way, he has seen enough
};
