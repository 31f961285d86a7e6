#pragma once
#include "Protocol/Store/GiftPackMsg.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// Thanks for a purchase and shows what it brought. Several follow one another.
class CGiftBuySuccess final : public UniqueDialog<CGiftBuySuccess, CMSG_CHARGE_INFO> {
public:
    CGiftBuySuccess()
        : UniqueDialog({.layout = "ui/gift_shop_buy_success.csb", .level = 21, .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const CMSG_CHARGE_INFO& purchase) override;
    void onKeyBackImplement() override; // to the next one

private:
    void showNext();
    std::vector<CMSG_CHARGE_INFO> m_waiting;
    List m_rewards{ui, "m_pListViewAll"};
};
