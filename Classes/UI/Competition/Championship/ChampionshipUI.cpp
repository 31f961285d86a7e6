#include "UI/Competition/Championship/ChampionshipUI.h"

#include "Base/Format.h"
#include "Logic/Activity/ChampionshipManager.h"
#include "Logic/Activity/CommonExchangeManager.h"
#include "Logic/Bag/ItemManager.h"
#include "UI/Activity/Activity7DaysRewardExchangeUI.h"
#include "UI/Competition/Championship/ChampionshipPageReward.h"
#include "UI/Competition/Championship/ChampionshipPageTask.h"
#include "UI/Competition/Championship/ChampionshipShopUI.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/MainUI/HudButtons.h"

// The season

void ChampionshipInfoCell::bindController()
{
    ui.localise("Text_view");
    ui.click("m_pButtonBuy", [] { showUniqueDialog<ChampionshipShopUI>(); });
    ui.click("m_pButtonView", [] { showUniqueDialog<ChampionshipPreviewUI>(); });
    follow(*this, [this] { refreshUI(); });
}

void ChampionshipInfoCell::refreshUI()
{
    const auto levels = season().getLevels();
    const int level = season().getRewardLevel();
    int64_t begun = 0, next = 0; // experience at which this level begins, and the next one
    for (const auto* row : levels) {
        if (row->ID <= level) begun = row->UpgradeExp;
        if (!next && row->ID > level) next = row->UpgradeExp;
    }
    const bool isTop = !next;
    ui.show("m_pTextExpMax", isTop);
    ui.show("m_pTextExp", !isTop);
    ui.text(
        "m_pTextExp", own, getFormatCount(season().getCurrentExp() - begun), getFormatCount(next - begun));
    ui.percent("m_pLoadingBarExp", season().getCurrentExp() - begun, isTop ? 0 : next - begun);
    ui.text("m_pTextLevel", "pass_level", level);
    ui.image("m_pImgLevelBg", season().isAdvanceRewardEnable() ? "icons/crown.png" : "icons/trophy.png");
    ui.allow("m_pButtonBuy", season().isActive() && !isTop);
    if (const auto* rules = Championship_baseXml::singleton().getHeadByIndex(0))
        ui.text("m_pTextTitle", own, tr(rules->EventName), season().getCurrentSeasonID());
    refreshTime();
}

void ChampionshipInfoCell::refreshTime()
{
    const int64_t left = season().getLeftTime();
    if (!left) return ui.text("m_pTextTime", "championship_info_time_3");
    const char* text = season().isActive() ? "championship_info_time_2" : "championship_info_time_1";
    ui.countdown("m_pTextTime", text, left, {});
}

// The stall

void ChampionshipPageExchange::bindController()
{
    listen(season().changed, [this] { updateList(); });
    listen(CommonExchangeManager::singleton().changed, [this](int event) {
        if (event == ChampionshipManager::getShop()) updateList();
    });
    listen(ItemManager::singleton().itemsChanged, [this](auto&, auto&) { updateList(); });
    updateList();
}

void ChampionshipPageExchange::updateList()
{
    m_offers.clear();
    const int shop = ChampionshipManager::getShop();
    for (const auto* offer : CommonExchangeManager::singleton().getOffers(shop))
        if (offer->Num == season().getCurRewardRounds())
            m_offers.add<ActivityRewardExchangeUICell>(shop, offer->Exchange);
    ui.show("m_pTextEmpty", m_offers.size() == 0);
}

// All of it

void ChampionshipUI::bindController()
{
    ui.localise("m_pTextInfo");
    listen(season().changed, [] { season().requestChampionshipQuest(); });
    askServer(*this, [] {
        season().requestChampionshipQuest();
        CommonExchangeManager::singleton().requestCounts(ChampionshipManager::getShop());
    });
    static constexpr Name<> kInfo{"m_pPanelInfo"};
    Node* info = ui.find(kInfo);
    if (auto header = info ? makeCell<ChampionshipInfoCell>() : Ref<ChampionshipInfoCell>())
        info->addChild(header);
    follow(*this, [this] { refreshRedPoints(); });
}

void ChampionshipUI::showPage(int tab)
{
    enum { kRewards, kTasks, kStall };
    if (tab == kTasks && !season().isValid()) {
        CSystemTip::showTid("championship_closed");
        return m_tabs.choose(m_shown);
    }
    m_shown = tab;
    static constexpr Name<> kContent{"m_pPanelContent"}, kWhole{"m_pPanelAll"};
    Node* content = tab == kTasks ? ui.find(kWhole) : ui.find(kContent);
    auto& page = m_pages[tab];
    if (!page && content) {
        if (tab == kRewards) page = makeCell<ChampionshipPageReward>();
        if (tab == kTasks) page = makeCell<ChampionshipPageTask>();
        if (tab == kStall) page = makeCell<ChampionshipPageExchange>();
        if (page) {
            page->setContentSize(content->getContentSize());
            content->addChild(page);
        }
    }
    for (const auto& other : m_pages)
        if (other) other->setVisible(other == page);
    ui.show("m_pPanelInfo", tab != kTasks);
}

void ChampionshipUI::refreshRedPoints()
{
    showDot(ui, "m_pTextRedPointReward", season().isRewardCanGet());
    showBadge(ui, "m_pTextRedPointTask", 0); // the box has a light of its own
    showBadge(ui, "m_pTextRedPointExchange", season().getExchangeCount());
}

static const HudButton s_button(
    "m_pContest", [] { return season().canShowChampionShip(); }, [] { showUniqueDialog<ChampionshipUI>(); });
static const HudBadge s_badge("m_pTextContestTip", [] {
    return season().isRewardCanGet() ? HudBadge::kDot : season().getExchangeCount();
});
