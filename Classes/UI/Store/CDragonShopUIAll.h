#pragma once
#include "Logic/CUserManager.h"
#include "UI/Foundation/Events/GoodsShelf.h"
#include "UI/Foundation/IUniqueDialog.h"

// Shelves whose goods the server draws anew each day, or when the player asks for it.
struct SDrawnShop {
    int currency = 0; // an attribute: what another draw costs
    Signal<>& changed;
    std::function<void()> request; // the day's goods, if they are not known
    std::function<std::vector<SShelf>()> shelves;
    std::function<int()> cost, left; // of the next draw: 0 free, below 0 none left; and how many
    std::function<void()> draw;
    bool& isAgreed; // the player has paid for the last draw, and isn't asked again
    const char* keeper;
};
class DrawnShop final : public IUserListener, Listening {
public:
    DrawnShop(Controls& ui, SDrawnShop shop);
    void refreshUI();

private:
    using IUserListener::onMainPlayerAttrChange;
    void onMainPlayerAttrChange(int attribute) override;
    void updateRefreshButton();
    void onClickButtonRefresh();
    Controls& m_ui;
    SDrawnShop m_shop;
    List m_shelves;
    std::shared_ptr<int> m_alive = std::make_shared<int>(); // a question may outlive the screen
};

// The camel's goods: a page of their own window, and of the bag.
class CDragonShopPage final : public IBaseUIComponent {
public:
    CDragonShopPage();
    static void openIn(Controls& ui); // in the screen's "m_pPanelShop"; it is made the first time
    void bindController() override { m_shop.refreshUI(); }

private:
    DrawnShop m_shop;
};
class CDragonShopUIAll final : public UniqueDialog<CDragonShopUIAll> {
public:
    CDragonShopUIAll() : UniqueDialog({.layout = "ui/dragon_shop_all.csb", .directClose = true}) {}
    void bindController() override;
};

// Goods for the medals of the battle stages.
class PveShopUI final : public UniqueDialog<PveShopUI> {
public:
    PveShopUI();
    void bindController() override;

private:
    DrawnShop m_shop;
};
