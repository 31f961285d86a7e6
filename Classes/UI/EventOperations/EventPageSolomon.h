#pragma once
#include "App/AudioManager.h"
#include "Logic/Activity/Games/SolomonManager.h"
#include "UI/EventOperations/SolomonMap.h"
#include "UI/Foundation/Events/DrawRun.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Rewards/HeldRewards.h"

// The treasure map: the player presses the die and lets it go, his portrait jumps on, and the field does the rest.
class EventPageSolomon final : public IBaseUIComponent {
public:
    EventPageSolomon() : IBaseUIComponent("ui/event_operations_solomon.csb") {}
    ~EventPageSolomon() override { AudioManager::singleton().StopEffect(m_sound); } // he held the die
    void bindController() override;

private:
    void refreshUI();
    void loadMap();
    void onPressDice(TouchKind kind);
    void showDie(float place);
    void throwDie();
    void walk(int steps);
    void arrive();
    bool isQuestionDue() const;
    void ask();
    void onAnswered(const SolomonManager::Answered& answered);
    void endRoll();
    DrawRun m_run{*this, 6, [this](float place) { showDie(place); }};
    Ref<SolomonMap> m_map;
    HeldRewards m_won; // by the throw or the answer, until the portrait arrives
    int m_points = 0;  // rolled, while the finger is still on the die
    bool m_isPressed = false, m_isBusy = false;
    AudioManager::Handle m_sound = {}; // while the die is held
};

// A reward of the player's choice for some laps.
class SolomonItemCell final : public CellTemplate {
public:
    SolomonItemCell() : CellTemplate("ui/solomon_reward_select_item.csb") {}
    void show(const NumberValue& reward);
    void setChosen(bool isChosen) { ui.show("m_pCheckBox", isChosen); }
    const NumberValue& reward() const { return m_reward; }

private:
    NumberValue m_reward;
};
class SolomonChooseBox final : public UniqueDialog<SolomonChooseBox> {
public:
    SolomonChooseBox() : UniqueDialog({.layout = "ui/solomon_reward_select.csb", .fullScreen = false}) {}
    void bindController() override;
    void initData(const NoData&) override;

private:
    void choose(NumberValue reward);
    List m_rewards{ui, "m_pListReward"};
    NumberValue m_chosen;
};
