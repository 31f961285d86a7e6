#pragma once
#include "Logic/Stands.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Rewards/RewardInfo.h"
#include "UI/Foundation/Texts/FilledText.h"

// Something that is sold or swapped inside the game: for resources, points or items, but never for money.
struct SOffer {
    Rewards price = {}, goods = {}; // of one
    int left = -1;                  // as often as that; below 0: without limit
    int limit = 0;                  // of that, in all; 0: it isn't told
    bool isSingle = false;          // there is but one of it: nothing to count
    int discount = 0, flag = 0;     // in percent, already taken off; and its level
    FilledText lock = {};           // why it can't be had yet; none: it can
    std::function<void(int count)> buy = {};
    Stands stands = Stands::Lasts;   // while it is sold there
    std::function<void()> help = {}; // against a lack of what it costs; none: the player is told
    std::string money = {}; // a gift pack's price, in money unless there is another; `buy` shows the pack
    int shopItem = 0;       // its number in the item shop, if it has one
    int most() const;       // that the player can pay
};

// Its row: price, arrow, goods. The button asks how many, and hands the number on.
class OfferCell : public IBaseUIComponent {
public:
    explicit OfferCell(const char* layout = "ui/7DaysRewardExchangeUI_cell.csb") : IBaseUIComponent(layout) {}
    void bindController() override;
    void show(const SOffer& offer);

private:
    SOffer m_offer;
};
