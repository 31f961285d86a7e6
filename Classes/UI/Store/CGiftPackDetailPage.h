#pragma once
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/List.h"
#include "UI/Foundation/Rewards/RewardInfo.h"

// A line of what a pack holds: picture, name, how many.
class CGiftPackDetailCell final : public IBaseUIComponent {
public:
    CGiftPackDetailCell() : IBaseUIComponent("ui/gift_shop_buy_cell.csb") {}
    void show(const RewardInfo& reward, int row);
};

// One gift pack with what it holds and its price. Windows and pages of the shop hold one; it sells by itself.
class CGiftPackDetailPage final : public IBaseUIComponent {
public:
    CGiftPackDetailPage() : IBaseUIComponent("ui/gift_shop_info_pop.csb") {}
    void bindController() override;
    bool initData(int packType); // false: it is not for sale now

    Signal<> gone; // bought, or its time is over

private:
    void refeshUI();
    int m_packType = 0;
    List m_rewards{ui, "m_pListViewAll"};
};

// What a pack gives, the gold first.
Rewards rewardsOf(const struct GiftPackConfig& gift);

// A pack's price, in money or bound gold, on the button that buys it: for all layouts with its controls.
void showPackPrice(Controls& ui, int packType);
