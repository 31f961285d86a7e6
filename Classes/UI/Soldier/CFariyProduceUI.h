#pragma once
#include "Logic/CUserManager.h"
#include "Logic/ReportEnd.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "UI/Foundation/Growth/AmountChooser.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Soldier/SoldierCosts.h"

// Where soldiers are trained: one of the four buildings, its kinds of soldiers by level, and how many.
class CFariyProduceUI final : public UniqueDialog<CFariyProduceUI, int>,
                              IUserListener { // the building's position
public:
    CFariyProduceUI() : UniqueDialog({.layout = "ui/fairypro_new.csb", .directClose = true}) {}
    static void showSoldier(int soldier); // nothing, while he has no building for it
    static void dismissSoldier(int soldier);
    void bindController() override;
    void initData(const int& position) override;
    void onClose() override;

private:
    using IUserListener::onMainPlayerAttrChange;
    void onMainPlayerAttrChange(int) override { showNeedResource(); }
    int soldier() const; // the one that is shown
    void onChangeTable(int tab);
    void followBuilding();
    void choose(int level);
    void swipe(const Widget& stage, TouchKind kind);
    void update();
    void showSoldierInfo();
    void showNeedResource();
    void updateSpeedUI();
    void train();
    void trainWithGold();
    void finishWithGold();

    AmountChooser m_amount{
        ui, {"m_pBtnLess", "m_pBtnAdd", "Slider_3", "m_pTextFairyrevivelist_num"}, [this](int64_t) {
            showNeedResource();
        }};
    SoldierCosts m_costs{ui, "build_fairypro_resource_woodnow", "build_fairypro_resource_red"};
    JobView m_job{
        ui, {"m_pTimeBar", "m_pTextTimeLeft", "m_pTextSpeed_goldnum", LogicNewSoldier::goldForTime}};
    ReportedEnd m_trained; // tells the server that the time is over
    int m_type = 0, m_level = 0, m_position = 0;
    int m_open = 0; // the level that is trained now
};
