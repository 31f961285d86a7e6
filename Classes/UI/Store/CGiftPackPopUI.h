#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Store/CGiftPackDetailPage.h"

struct SPackOffer {
    int pack = 0;
    PackLook look = PackLook::Window;
    int smallGift = 0; // that is offered; 0: the first that can be had
    bool isBought = false; // he looks at what he has got
};

// Offers one gift pack above whatever is open.
class CGiftPackPopUI final : public UniqueDialog<CGiftPackPopUI, SPackOffer> {
public:
    CGiftPackPopUI() : UniqueDialog({.layout = "ui/gift_shop_buy.csb", .level = 20, .fullScreen = false}) {}
    void bindController() override;
    void initData(const SPackOffer& offer) override;
    void onClose() override;

private:
    Ref<CGiftPackDetailPage> m_page;
    int m_gift = 0; // the one of the pack that stands there
};

// Asks whether the player wants to see the first of these packs that can be bought; none: only tells what is missing.
void offerPacks(const std::vector<int>& packTypes, const char* textId, const std::string& lacking);
