/*
 * Builds two pages of the shop, one with small packs and a free daily box and one with a rebate
 * that is reached by points, and puts a button and a badge for the rebate on the main screen. Each
 * page binds its clicks once and is then redrawn from its managers through follow. A pack cell
 * gets only the pack type and looks up its config row, goods, sale state and round by itself.
 * Static objects at the end register the pages, the button and the badge.
 */
#include "UI/EventShop/GiftPackPages.h"

#include "Base/Format.h"
#include "Config/Global.h"
#include "Config/Shop.h"
#include "Logic/Store/AccRebateManager.h"
#include "Logic/Store/CDailySmallGiftManager.h"
#include "Logic/Store/CGiftPackManager.h"
#include "UI/EventOperations/EventPages.h"
#include "UI/EventShop/EventPageDailyRecharge.h"
#include "UI/Foundation/Events/ActivityMarkBoxPreviewUI.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/MainUI/HudButtons.h"
#include "UI/Store/CGiftPackNewUI.h"
#include "UI/Store/CGiftPackPopUI.h"

// Small packs

void CDailySmallGiftCell::show(int packType)
{
    const auto* row = CGiftPackConfig::singleton().getInfo(unsigned(packType));
    // The config row is required, while the gift may be null: then the cell is still drawn, only
    // without a new set of reward items.
    const auto* known = giftOf(packType);
    if (!row) return;
    ui.localise("Text_Got");
    ui.text("m_pTextName", row->Tid);
    ui.image("m_pImageIcon", row->Icon);
    static constexpr Name<> kItems{"m_pPanelItem"};
    if (known) showRewards(ui.find(kItems), rewardsOf(*known), {.side = 76, .perLine = 4});
    const bool isForSale = packs().isOnSale(packType);
    ui.show("m_pPanelDiscount", row->OffPercent > 0);
    ui.text("m_pTextDiscount", "package_discount", row->OffPercent);
    // The limit is a single purchase, so the text counts 0 of 1 while the pack is on sale and 1 of
    // 1 otherwise.
    ui.text("m_pTextBuyLimit", own, isForSale ? 0 : 1, 1);
    ui.show("m_pPanelGot", !isForSale);
    ui.show("m_pButtonCost", isForSale);
    showPackPrice(ui, packType);
    // The button and the panel open the same window. The sale state is asked at the tap and not
    // taken from isForSale, which may be out of date by then.
    for (const char* control : {"m_pButtonCost", "m_pPanelTouch"})
        ui.click(control, [packType] {
            CGiftPackPopUI::open({.pack = packType, .isBought = !packs().isOnSale(packType)});
        });
    const auto round = packs().getRound(packType);
    ui.show("m_pTextTime", round.changesAt);
    // The sale, not the round alone, picks the text: a pack that is no longer for sale shows when
    // it comes again, even while its round is running.
    showClock(
        ui, "m_pTextTime", round, {},
        {.running = isForSale ? "activity_list_time_1" : "small_gift_again", .over = "small_gift_again"});
}

void CGiftPackDailySmallGift::bindController()
{
    ui.localise("Text_Tip", "m_pTextOpen");
    ui.click("m_pBtnHelp", [] { callHelpUI("small_gift_help"); });
    ui.click("m_pPanelBoxClick", [] {
        // Asked at the tap, so that a box opened since the page was bound is shown as taken.
        const bool isTaken = CDailySmallGiftManager::isDailyFreeBoxRewarded();
        ActivityMarkBoxPreviewUI::open(SMarkBox{
            .step =
                {.state = isTaken ? RewardStep::Taken : RewardStep::Ready,
                 .rewards = CDailySmallGiftManager::getBoxRewards()},
            .take = [] { CDailySmallGiftManager::singleton().requestOpenBox(); }});
    });
    follow(*this, [this] { refreshUI(); });
}

void CGiftPackDailySmallGift::refreshUI()
{
    static constexpr Name<> kBox{"m_pPanelEffectNode"};
    enum { kReady = 1, kOpen = 3 };
    const bool isTaken = CDailySmallGiftManager::isDailyFreeBoxRewarded();
    setRewardBoxEff(ui.find(kBox), 0, isTaken ? kOpen : kReady);
    // The call to open and the time of the next box exclude each other, and the countdown is set
    // only when it is visible.
    ui.show("m_pTextOpen", !isTaken);
    ui.show("m_pTextTimeRefresh", isTaken);
    if (isTaken) ui.countdown("m_pTextTimeRefresh", own, CDailySmallGiftManager::getNextBoxTime(), {});
    refill<CDailySmallGiftCell>(m_packs, CGlobalConfig::singleton().SmallChargePackage.ID);
}

// The rebate

static AccRebateManager& rebate()
{
    return AccRebateManager::singleton();
}

void CGiftPackAccRebate::bindController()
{
    ui.localise("m_pTextTitle", "m_pBtnReceive", "m_pBtnGoto");
    ui.click("m_pBtnReceive", [] { rebate().requestRechargeGiftReward(); });
    ui.click("m_pBtnGoto", [] { CGiftPackNewUI::open({.page = CGiftPackManager::kMallPage}); });
    ui.click("m_pBtnHelpInfo", [] { EventPageDailyRechargeHelpUI::open("duomaiduosong_help"); });
    ui.click("m_pPanelCitySkin", [] {
        if (const auto* rules = AccRebateManager::getRules()) CSystemTip::showTid(rules->Spine_atlas);
    });
    if (const auto* rules = AccRebateManager::getRules(); rules && rules->effect > 0)
        IEffect::adorn(rules->effect, ui.find(Name<>("m_pNodeFrontEffect")));
    AccRebateManager::setSeen();
    follow(*this, [this] { refreshUI(); });
}

void CGiftPackAccRebate::refreshUI()
{
    const auto* stage = rebate().getStage();
    if (!stage) return; // the shop shows another page then
    // With 320 points of 500, 180 are missing, the bar stands at 320 and the button that leads to
    // the shop shows. With 620 the max keeps the result at 0, the bar is cut to 500 and the
    // receive button shows, while the progress text still says 620.
    const int64_t missing = std::max(0, stage->point - rebate().getCurPoint());
    ui.image("m_pImgCitySkin", AccRebateManager::getRules()->city_skin_image);
    ui.text("m_pTextTip", missing ? "duomaiduosong_info" : "duomaiduosong_ready", getFormatCount(missing));
    ui.percent("m_pLoadingBar", std::min(rebate().getCurPoint(), stage->point), stage->point);
    ui.text(
        "m_pTextProgress", "event_progress", getFormatCount(rebate().getCurPoint()),
        getFormatCount(stage->point));
    static constexpr Name<> kItems{"m_pPanelItem"};
    showRewards(ui.find(kItems), toRewards(stage->reward), {.side = 110, .centred = true});
    ui.show("m_pBtnReceive", !missing);
    ui.show("m_pBtnGoto", missing);
}

static Ref<IBaseUIComponent> makeSmallGifts()
{
    return makeCell<CGiftPackDailySmallGift>();
}
static Ref<IBaseUIComponent> makeRebate()
{
    return makeCell<CGiftPackAccRebate>();
}
static const EventPage s_small(CDailySmallGiftManager::kPage, makeSmallGifts),
    s_rebate(AccRebateManager::kPage, makeRebate);

// The manager is asked only when these functions are called, so creating the static objects does
// not need it yet.
static const HudButton s_rebateButton(
    "m_pLayerBtn_AccRebate", [] { return rebate().getRound().isRunning(); },
    [] { CGiftPackNewUI::open({.page = AccRebateManager::kPage}); });
static const HudBadge s_rebateBadge("m_pTextAccRebateTip", [] { return rebate().getTipNum(); });
