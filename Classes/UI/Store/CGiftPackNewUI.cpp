#include "UI/Store/CGiftPackNewUI.h"

#include "App/OpenUrl.h"
#include "Config/Shop.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Activity/Games/LogicLuckyStore.h"
#include "Logic/Activity/Gifts/LogicSevenDayGift.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/AccRebateManager.h"
#include "Logic/Store/CDailySmallGiftManager.h"
#include "Logic/Store/CProductManager.h"
#include "Logic/Store/MonthCardManager.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Layouts/NewMark.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Lists/ShowWhole.h"
#include "UI/Foundation/Texts/TextStyles.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/MainUI/HudButtons.h"
#include "UI/Store/CGiftPack3thUI.h"
#include "UI/Store/CGiftPackUIPage.h"
#include "UI/Store/ShopPurchase.h"

// Tabs

static constexpr int kMonthCards = 3; // a page

void CGiftPackTabCell::show(const Activity_shopXml::Head* page)
{
    m_page = page->ID;
    ui.localise("Text_New");
    ui.text("m_pTextName", page->name);
    ui.image("m_pImageIcon", page->icon);
    m_isNew = page->isNew;
}

void CGiftPackTabCell::refresh(int chosen)
{
    const bool isChosen = m_page == chosen,
               isKnown = (m_page == kMonthCards && MonthCardManager::singleton().isAnyRunning()) ||
        (m_page == AccRebateManager::kPage && !AccRebateManager::isNew()) ||
        (m_page == CGiftPackManager::kMallPage && packs().getMallPackageByPageType(m_page).empty());
    showNewMark(ui, "m_pImageNewNd", m_isNew && !isKnown);
    ui.show("m_pSelectedBgNd", isChosen);
    if (Text* name = ui.find(Name<Text>("m_pTextName"))) setTabBtnTextColor(*name, isChosen, false);
    showBadge(ui, "m_pTextCircle", hub().getTipNum(m_page));
}

// Payment

PaymentSwitch::PaymentSwitch(Controls& ui) : m_ui(ui)
{
    ui.whenBound([this] {
        m_ui.localise("m_pTextNormal", "m_pTextVirtual");
        m_ui.click("Button_Normal", [] { packs().setUseBindGold(false); });
        m_ui.click("Button_Virtual", [] { packs().setUseBindGold(true); });
        m_ui.click("Button_Diamond", [] { CGiftPack3thUI::open({}); });
        join(CUserManager::singleton(), this);
        listen(packs().changed, [this] { refresh(); });
        refresh();
    });
}

void PaymentSwitch::onMainPlayerAttrChange(int attribute)
{
    if (attribute == kAttrBoundGold || attribute == kAttrAll) refresh();
}

void PaymentSwitch::refresh()
{
    const bool isAllowed = CGiftPackManager::isAllowUseBindGold(), isUsed = packs().isUseBindGold();
    m_ui.show("Panel_Diamond", isAllowed);
    m_ui.show("Button_Normal", isAllowed && isUsed); // each leads to the other
    m_ui.show("Button_Virtual", isAllowed && !isUsed);
    m_ui.text("Text_Diamond", "package_main_diamond_num", balanceOf(kAttrBoundGold));
}

// The shop

static int pageOf(int packType)
{
    const auto* row = CGiftPackConfig::singleton().getInfo(unsigned(packType));
    const auto* surprises = Activity_shopXml::singleton().getHeadByKey(CGiftPackManager::kSurprisePage);
    const bool isSurprise = row && surprises && surprises->getCellByKey(row->ShowType);
    return isSurprise ? CGiftPackManager::kSurprisePage : CGiftPackManager::kMallPage;
}

static bool isFilled(int page)
{
    if (!EventPages::all().count(page)) return false;
    if (page == LogicLuckyStore::kPage && LogicLuckyStore::singleton().isComplete()) return false;
    if (page == CGiftPackManager::kSurprisePage) return !packs().getMallPackageByPageType(page).empty();
    // Its days alone, while the new edition is sold, would promise what can't be had.
    if (page == LogicSevenDayGift::kPage && LogicSevenDayGift::singleton().getSale().isRunning()) return true;
    return page == CGiftPackManager::kMallPage || page == CGiftPackManager::kWelfarePage ||
        hub().getRound(page).isSeen();
}

std::vector<int> CGiftPackNewUI::getPages()
{
    std::vector<const Activity_shopXml::Head*> rows;
    for (const auto* row : Activity_shopXml::singleton().getDataArr())
        if (isFilled(row->ID)) rows.push_back(row);
    std::ranges::sort(rows, {}, [](const auto* row) {
        const bool isFirst = row->ID == CGiftPackManager::kMallPage || row->ID == AccRebateManager::kPage;
        return std::pair(!isFirst && !hub().getTipNum(row->ID), row->NumberID);
    });
    std::vector<int> pages;
    for (const auto* row : rows)
        pages.push_back(row->ID);
    return pages;
}

int CGiftPackNewUI::getTipNum()
{
    int all = 0;
    for (const int page : getPages())
        all += hub().getTipNum(page);
    return all;
}

void CGiftPackNewUI::bindController()
{
    ui.localise("m_pTextTitle");
    ui.click("m_pBtnCustomer_Service", [] {
        constexpr int kCustomerService = 3;
        OpenUrl::open_urlByType(kCustomerService);
    });
    listen(hub().pageChanged, [this](int) { refreshTabs(); });
    listen(CProductManager::singleton().storeEvent, [this](int event) {
        if (event == 0) closeUI(); // the store wants the screen
    });
    if (!CProductManager::singleton().isPriceInfoSuc()) CSystemTip::showTid("msg_package_noprice");
}

void CGiftPackNewUI::initData(const SGiftShop& what)
{
    if (m_shown.empty()) m_shown = getPages();
    refreshTabs();
    if (m_shown.empty()) return;
    const int page = what.pack ? pageOf(what.pack) : what.page;
    switchPage(std::ranges::count(m_shown, page) ? page : int(CGiftPackManager::kMallPage));
    showChosenTab();
    auto* shelf = what.pack ? dynamic_cast<CGiftPackUIPage*>(m_page.get()) : nullptr;
    if (shelf) shelf->showPack(what.pack);
}

void CGiftPackNewUI::showChosenTab()
{
    const auto tab = size_t(std::ranges::find(m_shown, m_page.number()) - m_shown.begin());
    if (tab < m_tabs.size()) showWhole(*m_tabs.view(), *m_tabs.view()->getItem(tab));
}

void CGiftPackNewUI::refreshTabs()
{
    const auto pages = getPages(); // those that are there keep their places
    const auto isGone = [&](int page) { return !std::ranges::count(pages, page); };
    bool isNew = m_tabs.size() != m_shown.size() || std::erase_if(m_shown, isGone);
    for (const int page : pages)
        if (!std::ranges::count(m_shown, page)) m_shown.push_back(page), isNew = true;
    if (isNew) {
        m_tabs.clear();
        for (const int page : m_shown)
            if (auto* tab = m_tabs.add<CGiftPackTabCell>(Activity_shopXml::singleton().getHeadByKey(page)))
                tab->ui.click("m_pTabButton", [this, page] { switchPage(page); });
    }
    if (m_page.number() && isGone(m_page.number())) {
        if (hasEnded(hub().getRound(m_page.number()))) CSystemTip::showTid("event_clock_over");
        switchPage(CGiftPackManager::kMallPage);
        return showChosenTab();
    }
    for (Widget* item : m_tabs.view() ? m_tabs.view()->getItems() : std::vector<Widget*>())
        if (auto* tab = dynamic_cast<CGiftPackTabCell*>(item)) tab->refresh(m_page.number());
}

void CGiftPackNewUI::switchPage(int page)
{
    if (!m_page.choose(page)) return;
    const bool hasFrames = page == CGiftPackManager::kMallPage || page == CGiftPackManager::kSurprisePage;
    ui.show("m_pImageBg", !hasFrames); // a pack brings its own
    ui.show("m_pBtnCustomer_Service", page != CDailySmallGiftManager::kPage);
    refreshTabs();
}

static const HudBadge s_shop("m_pTextShopTip", CGiftPackNewUI::getTipNum);
