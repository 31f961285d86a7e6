#pragma once
#include "Logic/Activity/Games/CFlipCardManager.h"
#include "UI/Foundation/Events/TurnCard.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Rewards/HeldRewards.h"

// A treasure card: an item, or a multiplier.
class TreasureCard final : public TurnCard {
public:
    explicit TreasureCard(const char* layout) : TurnCard(layout) {}
    void show(const CFlipCardManager::Card* card); // null: its face is not known
};

// Nine cards that are shown, shuffled and turned one after the other.
class EventPageFlipCardActivity final : public IBaseUIComponent {
public:
    EventPageFlipCardActivity() : IBaseUIComponent("ui/event_operations_page_flip_card_activity.csb") {}
    void bindController() override;

private:
    enum class State { Start, Shown, Shuffled, Turning };
    void setCurState(State state);
    void layCards(); // as the server has them
    void dress();    // in the look that the event has now
    void refreshUI();
    void onBtnDoClick();
    void showBoard();
    void shuffle();
    void turn(int position);
    void showTurned(const CFlipCardManager::Turned& turned);
    void askForNewBoard();
    State m_state = State::Start;
    std::vector<Ref<TreasureCard>> m_cards;
    HeldRewards m_won;
};

// All that lies on the board.
class FlipCardActivityRewardShow final : public UniqueDialog<FlipCardActivityRewardShow> {
public:
    FlipCardActivityRewardShow()
        : UniqueDialog({.layout = "ui/flip_card_reward_show.csb", .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const NoData&) override;
};
