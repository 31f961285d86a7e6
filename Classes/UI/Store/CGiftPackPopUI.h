#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Store/CGiftPackDetailPage.h"

// Offers one gift pack above whatever is open. It opens with the pack's number.
class CGiftPackPopUI final : public UniqueDialog<CGiftPackPopUI, int> {
public:
    CGiftPackPopUI() : UniqueDialog({.layout = "ui/gift_shop_buy.csb", .level = 20, .fullScreen = false}) {}
    void bindController() override;
    void initData(const int& packType) override;
    void onClose() override;

private:
    Ref<CGiftPackDetailPage> m_page;
};

// Asks whether the player wants to see the first of these packs that can be bought; none: only tells what is missing.
void offerPacks(const std::vector<int>& packTypes, const char* textId);
