#pragma once
#include "Logic/Activity/Games/LuckyLineManager.h"
#include "UI/Foundation/Events/TurnCard.h"
#include "UI/Foundation/Rewards/HeldRewards.h"

// Twenty-five cards: chance turns one or five of them, and full rows and columns bring more.
class EventPageLuckyLine final : public IBaseUIComponent {
public:
    EventPageLuckyLine() : IBaseUIComponent("ui/event_operations_page_lucky_line.csb") {}
    void bindController() override;

private:
    void initCards();
    void initLineRewards();
    void refreshUI();
    void refreshLines();
    void light(const char* lights, int number, bool isFull);
    void showOpened(const LuckyLineManager::Opened& opened);
    void processCardRecover();
    std::vector<Ref<TurnCard>> m_cards;
    HeldRewards m_won;
    bool m_isBusy = false; // cards are turning
};
