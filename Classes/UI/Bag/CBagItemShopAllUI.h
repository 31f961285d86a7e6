#pragma once
#include "Logic/CUserManager.h"
#include "Protocol/Store/ItemShopMsg.h"
#include "UI/Foundation/Growth/DetailGrid.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"

// An item of the bag in a grid.
class BagItemCell final : public CellTemplate {
public:
    BagItemCell() : CellTemplate("ui/bag_item_cell.csb") {}
    void bindController() override;
    void show(int item);
    void fly(); // its picture, as an effect: the cell is without it so long
    void setSelected(bool selected) { ui.show("m_pImgHighlightFrame", selected); }

private:
    class ItemCellUI* m_item = nullptr;
};

// Two goods beside each other.
class CBagItemShopTypeCellUI final : public IBaseUIComponent, IUserListener {
public:
    using Goods = std::array<ItemShopInfo, 2>; // without an id: none
    CBagItemShopTypeCellUI() : IBaseUIComponent("ui/bag_itemshop_cell.csb") {}
    void bindController() override;
    void show(const Goods& goods);

private:
    using IUserListener::onMainPlayerAttrChange;
    void onMainPlayerAttrChange(int) override { goldChange(); }
    void goldChange();
    Goods m_goods;
};

// What the player has, and what he can buy.
class CBagItemShopAllUI final : public UniqueDialog<CBagItemShopAllUI, int>, IUserListener { // a tab
public:
    enum BagShopType { kBag, kShop, kDragonShop, kLeagueShop };
    CBagItemShopAllUI()
        : UniqueDialog({.layout = "ui/bag_itemshop_all.csb", .directClose = true, .bottomMargin = 0})
    {
    }
    void bindController() override;
    void initData(const int& tab) override { m_tabs.choose(tab); }
    void onClickBag() { m_tabs.choose(kBag); }
    void onClickBagShop() { m_tabs.choose(kShop); }

private:
    using IUserListener::onMainPlayerAttrChange;
    void onMainPlayerAttrChange(int attribute) override;
    void showTab(int tab);
    void showKind(int kind);
    void updateBag();
    void updateShop();
    void showItemUseEffect(int item); // over its cell; until its end the bag stays as it was
    void updateLock();                // of the camel's goods: they need their building
    void openLock();

    DetailGrid<BagItemCell, int> m_items{ui, "m_pLayerBaglist", 4};
    List m_goods{ui, "m_pListViewItemshopcell"};
    Tabs m_kinds{
        ui,
        {{"m_pButtonResource", "", "m_pImageBtn_1", ""},
         {"m_pButtonWar", "", "m_pImageBtn_2", ""},
         {"m_pButtonBuff", "", "m_pImageBtn_3", ""},
         {"m_pButtonOther", "", "m_pImageBtn_4", ""}},
        [this](int kind) { showKind(kind); }};
    Tabs m_tabs{
        ui,
        {{"m_pTabButton_1", "m_pTextItemTitle1", "m_pImageTabBtn_1", ""},
         {"m_pTabButton_2", "m_pTextItemTitle2", "m_pImageTabBtn_2", ""},
         {"m_pTabButton_3", "m_pTextItemTitle3", "m_pImageTabBtn_3", ""},
         {"m_pTabButton_4", "m_pTextItemTitle4", "m_pImageTabBtn_4", ""}},
        [this](int tab) { showTab(tab); }};
    Size m_goodsSize; // below the row of kinds
    bool m_isUseShown = false;
};
