#pragma once
#include "UI/Foundation/Events/OfferCell.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// An offer of such an event, or of the championship: who may not take it yet is led to what he lacks.
class ActivityRewardExchangeUICell final : public OfferCell {
public:
    void bindController() override;
    void show(int event, int exchange);

private:
    void goToNeed() const;
    int m_event = 0, m_exchange = 0;
};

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
