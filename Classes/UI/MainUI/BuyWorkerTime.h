#pragma once
#include "Logic/City/CWorkerManger.h"
#include "UI/Foundation/IUniqueDialog.h"

// Hires the second builder for longer: with an item of the bag, for gold, or for good with a pack.
class BuyWorkerTime final : public UniqueDialog<BuyWorkerTime, BuyWorkerTimeParam> {
public:
    BuyWorkerTime()
        : UniqueDialog(
              {.layout = "ui/buy_worker_time.csb", .level = 20, .directClose = true, .bottomMargin = 0})
    {
    }
    void bindController() override;
    void initData(const BuyWorkerTimeParam& missing) override;
    static int periodsFor(int64_t missingSec); // of the hire; at least one

private:
    void updatePanel();
    void onBtnItemUse();
    void onBtnGoldPay();
    void onBtnBuy();
    int64_t goldCost() const;
};
