#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/List.h"

// An event that swaps items. It opens with the event's number.
class Activity7DaysRewardExchangeUI final : public UniqueDialog<Activity7DaysRewardExchangeUI, int> {
public:
    Activity7DaysRewardExchangeUI()
        : UniqueDialog({.layout = "ui/7DaysRewardExchangeUI.csb", .directClose = true})
    {
    }
    void bindController() override;
    void initData(const int& event) override;

private:
    void refresh();
    List m_offers{ui, "m_pRewardPanel"};
};
