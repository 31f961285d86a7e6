#pragma once
#include "Config/Xml/Shop.h"
#include "Logic/CUserManager.h"
#include "Logic/Store/CGiftPackManager.h"
#include "UI/EventOperations/EventPages.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// The tab of a page of the gift shop: its picture, its name, what waits there.
class CGiftPackTabCell final : public IBaseUIComponent {
public:
    CGiftPackTabCell() : IBaseUIComponent("ui/event_operations_tab_cell.csb") {}
    void show(const Activity_shopXml::Head* page);
    void refresh(int chosen);

private:
    int m_page = 0;
    bool m_isNew = false; // until the player knows it
};

// Whether bound gold pays in place of money, how much there is, and the way to more.
class PaymentSwitch final : public IUserListener, Listening {
public:
    explicit PaymentSwitch(Controls& ui);

private:
    using IUserListener::onMainPlayerAttrChange;
    void onMainPlayerAttrChange(int attribute) override;
    void refresh();
    Controls& m_ui;
};

// The gift shop: a page for each kind of thing that money buys. Pages register as those of the event hub do.
struct SGiftShop {
    int page = 0; // 0: the first one
    int pack = 0; // the one to begin with
};
class CGiftPackNewUI final : public UniqueDialog<CGiftPackNewUI, SGiftShop> {
public:
    CGiftPackNewUI() : UniqueDialog({.layout = "ui/gift_shop.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const SGiftShop& what) override;
    void switchPage(int page);

    static std::vector<int> getPages(); // those with something to see, what waits first
    static int getTipNum();             // on all of them

private:
    void refreshTabs();
    void showChosenTab();
    List m_tabs{ui, "m_pListViewTab"};
    PaymentSwitch m_payment{ui};
    std::vector<int> m_shown;
    ChosenPage m_page{ui};
};
