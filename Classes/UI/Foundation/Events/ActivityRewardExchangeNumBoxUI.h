#pragma once
#include "UI/Foundation/Events/OfferCell.h"
#include "UI/Foundation/Growth/AmountChooser.h"
#include "UI/Foundation/IUniqueDialog.h"

// Asks how often an offer is taken, and shows what so many cost and bring.
class ActivityRewardExchangeNumBoxUI final : public UniqueDialog<ActivityRewardExchangeNumBoxUI, SOffer> {
public:
    ActivityRewardExchangeNumBoxUI()
        : UniqueDialog({.layout = "ui/RewardExchangeNumBoxUI.csb", .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const SOffer& offer) override;

private:
    void showTotal(int64_t count);
    void updateMost();
    AmountChooser m_count{
        ui, {"m_pBtnLessen", "m_pBtnAdd", "Slider_1", "TextField_1"}, [this](int64_t n) { showTotal(n); }};
};
