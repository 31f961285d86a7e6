#pragma once
#include "UI/Store/PackContents.h"

// Where a pack is shown decides how.
enum class PackLook { Shop, Window, Castle, Offer, Today, Card };

// One gift pack with what it holds and its price. Windows and pages of the shop hold one; it sells by itself.
class CGiftPackDetailPage final : public IBaseUIComponent {
public:
    explicit CGiftPackDetailPage(PackLook look = PackLook::Window);
    void bindController() override;
    bool initData(int packType, int smallGift = 0); // as for `showPackPrice`; false: it is not for sale now
    int getPack() const { return m_packType; }
    void keepBought() { m_keepsBought = true; } // one that is sold stays, and says so
    void setPageDark(float share);              // 1: all of it

    Signal<> gone; // bought, or its time is over

private:
    void refeshUI();
    void updateBadges(const struct GiftPackConfigInfo& row);
    void updateGoldText(const GiftPackConfig& gift);
    void showChiefItem();
    void updateRequireLv(const GiftPackConfigInfo& row);
    void setBought(bool isBought);
    const PackLook m_look;
    int m_packType = 0, m_smallGift = 0;
    bool m_keepsBought = false;
    List m_rewards{ui, "m_pListViewAll"};
};

const GiftPackConfig* giftOf(int packType); // what can be bought, or what was
bool isRestrictionPackage(int packType, const GiftPackConfig& gift); // it is sold only once

struct SPackPrice {
    std::string text;  // empty: the store doesn't know it
    int boundGold = 0; // 0: it is money
};
SPackPrice priceOf(const GiftPackConfig* gift); // as the player wants to pay
// Before so many percent were taken off; empty: nobody knows. The small gift: as for `showPackPrice`.
std::string fullPriceOf(
    int packType, int discount, int smallGift = 0, int goldStep = 1); // gold to the nearest

// A pack's price, in money or bound gold, on the button that buys it: for all layouts with its controls. What is sold is
// this small gift of the pack, else the first that can be had.
void showPackPrice(Controls& ui, int packType, int smallGift = 0);
