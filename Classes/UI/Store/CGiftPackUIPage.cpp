#include "UI/Store/CGiftPackUIPage.h"

#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/CProductManager.h"
#include "Logic/Store/MonthCardManager.h"
#include "UI/EventOperations/EventPages.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Store/CBuyPackageTypeCell.h"

// The gift shop's

void CGiftPackUIPage::bindController()
{
    ui.localise("m_pTextEmpty");
    // It tells of all packs, too.
    listen(MonthCardManager::singleton().changed, [this] { refeshUI(); });
    refeshUI();
}

void CGiftPackUIPage::showPack(int packType)
{
    refeshUI(packType);
}

void CGiftPackUIPage::refeshUI(int first)
{
    auto shown = packs().getMallPackageByPageType(m_page);
    // The basket stays when he has taken it, and says so: its neighbour would come under his finger.
    const int basket = CGiftPackManager::getDailyRewardPackage();
    if (m_packs.has(basket) && !std::ranges::count(shown, basket)) shown.push_back(basket);
    m_packs.show(std::move(shown), first);
    ui.show("m_pTextEmpty", m_packs.size() == 0);
}

template <int page>
static Ref<IBaseUIComponent> makePage()
{
    return makeCell<CGiftPackUIPage>(page);
}

// Above other screens

static void closeForTheStore(IUniqueDialog& screen, int event)
{
    constexpr int kNeedsTheScreen = 0;
    if (event == kNeedsTheScreen) screen.closeUI();
}

void CGiftPackPopPageViewUI::bindController()
{
    listen(packs().changed, [this] { refeshUI(0); });
    listen(CProductManager::singleton().storeEvent, [this](int event) { closeForTheStore(*this, event); });
}

void CGiftPackPopPageViewUI::initData(const SGiftPackPopPageParam& what)
{
    refeshUI(what.first);
}

void CGiftPackPopPageViewUI::refeshUI(int first)
{
    auto shown = data.packIds;
    const auto sold = packs().getAllInfo();
    std::erase_if(shown, [&](int type) { return !data.showAll && !std::ranges::count(sold, type); });
    m_packs.show(shown, first);
    if (shown.empty()) closeUI();
}

// Offers

void CGiftPackTriggerUI::bindController()
{
    ui.localise("m_pTextTitle");
    listen(packs().changed, [this] { refeshUI(); });
    listen(CProductManager::singleton().storeEvent, [this](int event) { closeForTheStore(*this, event); });
    if (!CProductManager::singleton().isPriceInfoSuc()) CSystemTip::showTid("msg_package_noprice");
}

void CGiftPackTriggerUI::refeshUI(int first)
{
    m_packs.show(packs().getTriggerPackage(), first);
    if (m_packs.size() == 0) closeUI();
}

// Only gold

void GiftPackPageWelfare::bindController()
{
    ui.localise("m_pTextEmpty");
    follow(*this, [this] { refreshUI(); });
}

void GiftPackPageWelfare::refreshUI()
{
    const auto shown = packsInList(CGiftPackManager::kWelfarePacks);
    refill<CGiftShopPackageCell>(m_packs, shown);
    ui.show("m_pTextEmpty", shown.empty());
}

static Ref<IBaseUIComponent> makeWelfare()
{
    return makeCell<GiftPackPageWelfare>();
}

static const EventPage s_mall(CGiftPackManager::kMallPage, makePage<CGiftPackManager::kMallPage>),
    s_surprise(CGiftPackManager::kSurprisePage, makePage<CGiftPackManager::kSurprisePage>),
    s_welfare(CGiftPackManager::kWelfarePage, makeWelfare);
