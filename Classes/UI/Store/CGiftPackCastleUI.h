#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Store/CGiftPackNewUI.h"
#include "UI/Store/CGiftPackUIPage.h"

// A castle level with its pack.
class CGiftShopCastleTabCell final : public IBaseUIComponent {
public:
    CGiftShopCastleTabCell() : IBaseUIComponent("ui/gift_shop_castle_tab_cell.csb") {}
    void show(int packType, bool isChosen);
};

// The packs of the castle levels that the player has reached. One that he buys stays until he leaves.
class CGiftPackCastleUI final : public UniqueDialog<CGiftPackCastleUI, int> { // a pack
public:
    CGiftPackCastleUI() : UniqueDialog({.layout = "ui/gift_shop_castle.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int& packType) override;

private:
    void choose(int packType);
    void turn(int by);
    void showChosenTab();
    void updateTabs();
    PaymentSwitch m_payment{ui};
    List m_tabs{ui, "m_pListViewTab"};
    std::vector<int> m_packs;
    Ref<CGiftPackDetailPage> m_page;
};
