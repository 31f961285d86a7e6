#include "UI/Store/CGiftPackCastleUI.h"

#include "Config/Shop.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Store/CProductManager.h"
#include "UI/Foundation/Lists/PagePoints.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/MainUI/CityAlerts.h"

static int levelOf(int packType)
{
    const auto* row = CGiftPackConfig::singleton().getInfo(unsigned(packType));
    return row ? row->Castle_lv : 0;
}

static std::vector<int> castlePacks()
{
    return packs().getCastlePackageTypeIDVector(true); // higher castles have theirs to look forward to
}

void CGiftShopCastleTabCell::show(int packType, bool isChosen)
{
    const bool isBought = !packs().getFirstGiftPack(packType) && !packs().isInBuying(packType);
    ui.show("m_pImageBgSelected", isChosen);
    ui.show("m_pPanelBought", isBought);
    ui.text(
        "m_pTextName", isChosen ? "package_castle_tab_text_selected" : "package_castle_tab_text",
        levelOf(packType));
    ui.show("m_pImageNew", packs().isPackageNew(packType) || packs().isPromoted(packType));
}

void CGiftPackCastleUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextEmpty");
    ui.click("m_pButtonLeft", [this] { turn(-1); });
    ui.click("m_pButtonRight", [this] { turn(1); });
    listen(packs().changed, [this] { updateTabs(); });
    if (!CProductManager::singleton().isPriceInfoSuc()) CSystemTip::showTid("msg_package_noprice");
}

void CGiftPackCastleUI::initData(const int& packType)
{
    m_packs = packs().getCastlePackageTypeIDVector(false);
    std::ranges::sort(m_packs, {}, [](int type) { return std::pair(levelOf(type), type); });
    ui.show("m_pTextEmpty", m_packs.empty());
    if (const auto ahead = castlePacks(); m_packs.empty() && !ahead.empty())
        ui.text("m_pTextEmpty", "castle_packs_from", levelOf(std::ranges::min(ahead, {}, levelOf)));
    if (m_packs.empty()) return showPagePoints(ui, 0, 0);
    choose(std::ranges::count(m_packs, packType) ? packType : m_packs.front());
    showChosenTab();
}

void CGiftPackCastleUI::showChosenTab()
{
    m_tabs.scrollBy(-float(m_packs.size()));
    m_tabs.scrollBy(float(std::ranges::find(m_packs, data) - m_packs.begin()) - 1); // with its neighbour
}

void CGiftPackCastleUI::turn(int by)
{
    choose(*(std::ranges::find(m_packs, data) + by)); // there are arrows only to a neighbour
    showChosenTab();
}

void CGiftPackCastleUI::choose(int packType)
{
    static constexpr Name<> kPlace{"m_pPanalDetailPage"};
    Node* place = ui.find(kPlace);
    if (!m_page && place && (m_page = makeCell<CGiftPackDetailPage>(PackLook::Castle))) {
        m_page->keepBought();
        m_page->setContentSize(place->getContentSize());
        place->addChild(m_page);
    }
    data = packType;
    if (m_page) m_page->initData(packType);
    packs().readPackage(packType);
    updateTabs();
    const auto page = int(std::ranges::find(m_packs, packType) - m_packs.begin()),
               pages = int(m_packs.size());
    ui.show("m_pButtonLeft", page > 0);
    ui.show("m_pButtonRight", page + 1 < pages);
    showPagePoints(ui, page, pages);
}

void CGiftPackCastleUI::updateTabs()
{
    m_tabs.clear();
    for (const int type : m_packs)
        if (auto* tab = m_tabs.add<CGiftShopCastleTabCell>(type, type == data))
            tab->ui.click("m_pTabButton", [this, type] { choose(type); });
}

// The HUD's ways to the shop

static const HudButton s_gifts(
    "m_pPanelGiftPack", [] { return !castlePacks().empty(); }, [] { CGiftPackCastleUI::open(0); });
static const HudBadge s_castlePacks("m_pTextPackageTip", [] { return int(castlePacks().size()); });
static const HudLook s_castlePacksLook("m_pImageGift", "m_pText_gift_title", [] {
    const auto all = castlePacks();
    return all.empty() ? HudLook::Look() : lookOfPack(all.front());
});

static const HudButton s_recommended(
    "m_pLayerBtn_Newbie", [] { return packs().getMainRecommendGiftPack() > 0; },
    [] {
        const int pack = packs().getMainRecommendGiftPack();
        packs().isTriggerPackageValid(pack) ? CGiftPackTriggerUI::open(pack)
                                            : CGiftPackNewUI::open({.pack = pack});
    });
static const HudLook s_recommendedLook("m_pImageNewbie", "m_pText_newbie_title", [] {
    return lookOfPack(packs().getMainRecommendGiftPack());
});
