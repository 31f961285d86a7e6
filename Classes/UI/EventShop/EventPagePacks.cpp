#include "UI/EventShop/EventPagePacks.h"

#include "Base/Format.h"
#include "Config/Global.h"
#include "Config/Shop.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/CProductManager.h"
#include "Logic/Store/GroupBuyPrivilegeManager.h"
#include "Logic/Store/WeeklyPrivilegeManager.h"
#include "Logic/Task/TaskDataManager.h"
#include "UI/EventOperations/EventPages.h"
#include "UI/EventShop/EventPageMonthCard.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Events/ActivityMarkBoxPreviewUI.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/Texts/WrappedText.h"
#include "UI/Login/LoginServiceUI1.h"
#include "UI/Store/CGiftPackDetailPage.h"
#include "UI/Store/ShopPurchase.h"

// What the player gets, also when he has bought it and the server offers it no more.
static Rewards rewardsOfPack(int packType)
{
    if (const auto* gift = packs().getFirstGiftPack(packType)) return rewardsOf(*gift);
    const auto* pack = CPackageShopConfig::singleton().getInfo(packType);
    return pack && !pack->smallGifts.empty() ? rewardsOf(pack->smallGifts[0]) : Rewards();
}

static void showPack(Controls& ui, int packType)
{
    const auto* row = CGiftPackConfig::singleton().getInfo(unsigned(packType));
    if (!row) return;
    ui.text("m_pTextTitle", row->Tid);
    ui.image("m_pImageIcon", row->Icon);
    ui.show("m_pPanelDiscount", row->OffPercent > 0);
    ui.text("m_pTextDiscount", "package_discount", row->OffPercent);
    const std::string full = row->OffPercent ? fullPriceOf(packType, row->OffPercent) : "";
    ui.show("m_pTextBe", !full.empty());
    ui.text("m_pTextBe", "package_info_btn_cost", full);
    showPackPrice(ui, packType);
}

// The picture of a pack is as large as what lies below leaves room for.
static void fitPicture(Controls& ui)
{
    Node* picture = ui.find(Name<>("m_pPanelIcon"));
    if (!picture || !picture->getParent()) return;
    constexpr float kMost = 1.6f;
    const Size room = picture->getParent()->getContentSize(), own = picture->getContentSize();
    picture->setScale(std::min({room.h / own.h, room.w / own.w, kMost}));
}

// The week's

void EventOperationsPageWeeklyPrivilege::bindController()
{
    ui.localise("m_pTextNoprice", "Text_Bought", "m_pTipLabel");
    m_look = WeeklyPrivilegeManager::singleton().look();
    packs().readPackage(WeeklyPrivilegeManager::singleton().getPack());
    follow(*this, [this] { initWeeklyPrivilegeControls(); });
}

void EventOperationsPageWeeklyPrivilege::setContentSize(Size size)
{
    IBaseUIComponent::setContentSize(size);
    fitPicture(ui);
}

void EventOperationsPageWeeklyPrivilege::initWeeklyPrivilegeControls()
{
    const auto& manager = WeeklyPrivilegeManager::singleton();
    const auto state = manager.getWeeklyPrivilegeState();
    showPack(ui, manager.getPack());
    const auto* row = CGiftPackConfig::singleton().getInfo(unsigned(manager.getPack()));
    enum { kNormal, kRestricted, kWorthIt };
    ui.show("m_pImageBg_Normal", !row || row->Package_lv == kNormal);
    ui.show("m_pImageBg_Restrict", row && row->Package_lv == kRestricted);
    ui.show("m_pImageBg_Value", row && row->Package_lv == kWorthIt);
    const bool isOnSale = state == WeeklyPrivilegeManager::OnSale;
    ui.show("m_pPanelDiscount", isOnSale && row && row->Package_lv != kNormal && row->OffPercent);
    const bool isCard = row && row->Month; // its time doesn't matter
    ui.show("m_pPanelTime", !isCard && manager.getRound().changesAt);
    if (isCard) ui.click("m_pButtonCost", [card = manager.getPack()] { buyMonthCard(card); });
    showClock(ui, "m_pTextTime", manager.getRound(), {});
    refill<CGiftPackDetailCell>(m_rewards, rewardsOfPack(manager.getPack()));
    ui.show("m_pPanelBought", state == WeeklyPrivilegeManager::Bought);
    ui.show("m_pButtonCost", isOnSale);
}

// The one that all buy together

static GroupBuyPrivilegeManager& group()
{
    return GroupBuyPrivilegeManager::singleton();
}

void EventPageGroupBuyPrivilege::bindController()
{
    ui.localise("m_pTextNoprice", "m_pTextTip1");
    ui.click("m_pBtnHelp", [] {
        CHelpUI::open({"groupbuy_help", GroupBuyPrivilegeManager::getDailyBuyConfigTimes()});
    });
    askServer(*this, [] { group().requestServerBuyTimes(); });
    follow(*this, [this] { refreshUI(); });
}

void EventPageGroupBuyPrivilege::setContentSize(Size size)
{
    IBaseUIComponent::setContentSize(size);
    fitPicture(ui);
}

static int lookOfBox(int box) // the later ones are more precious
{
    return std::min(box / 2 + 1, 7);
}

void EventPageGroupBuyPrivilege::refreshUI()
{
    const int pack = GroupBuyPrivilegeManager::getGroupBuyGiftPackID();
    showPack(ui, pack);
    if (const auto* row = CGiftPackConfig::singleton().getInfo(unsigned(pack)))
        ui.text("m_pTextDiscount", "pdd_pack_value_num", row->OffPercent);
    showClock(ui, "m_pTextActivityTime", group().getRound(), {});
    showRewards(ui.find(Name<>("m_pPanelItemParent")), rewardsOfPack(pack), {.side = 100, .centred = true});
    const int left = group().getLeftToday();
    ui.text("m_pTextDayLeftTimes", "groupbuy_left", left, GroupBuyPrivilegeManager::getDailyBuyConfigTimes());
    const bool isRunning = group().getRound().isRunning(), waits = !left && isRunning;
    ui.show("m_pTextDayLeftTimes", left && isRunning);
    ui.show("m_pTextDayRefreshTime", waits);
    if (waits) ui.countdown("m_pTextDayRefreshTime", own, TaskDataManager::singleton().getDailyLeft(), {});
    if (!group().isEnableToBuy()) ui.allow("m_pButtonCost", false);
    ui.text("m_pTextCurServBuyNum", "groupbuy_all", getFormatCount(group().getServerBuyTimes()));
    const auto boxes = group().getBoxes();
    const auto open = [reached = boxes.reached()](const RewardStep& box, const BoxLook& look) {
        const bool canTake = group().isBought() && group().getRound().isRunning();
        const auto take = [id = box.id] { group().requestOpenExtraBoxByID(id); };
        ActivityMarkBoxPreviewUI::open(SMarkBox{
            .step = box,
            .reached = reached,
            .take = canTake ? std::function<void()>(take) : nullptr,
            .whyNot = canTake ? "" : "pdd_nopay_nogain",
            .look = look.type,
            .unit = "groupbuy_packs"});
    };
    std::vector<BoxLook> looks;
    for (int box = 0; box < int(boxes.all().size()); ++box)
        looks.push_back({lookOfBox(box)});
    makeRoomFor(boxes.all().size());
    m_boxes.show(boxes, open, looks);
}

void EventPageGroupBuyPrivilege::makeRoomFor(size_t boxes) // the row can be moved then
{
    constexpr float kBox = 110;
    const Node* row = ui.find(Name<>("m_pPanelBoxContainer"));
    const float more = row ? kBox * float(boxes) - row->getContentSize().w : 0;
    if (more <= 0) return;
    for (const char* part :
         {"m_pPanelScrollWidth", "m_pImgBarBg", "m_pLoadingBarBar", "m_pPanelBoxContainer"})
        if (Node* node = ui.find(Name<>(part)))
            node->setContentSize({node->getContentSize().w + more, node->getContentSize().h});
}

// The one that goes on

static const SubcriptionPackInfo& subscription()
{
    return *CGlobalConfig::singleton().getSubcriptionPackInfo();
}

void EventPageSubscription::bindController()
{
    ui.localise(
        "m_pTextNoprice", "Text_Bought", "Text_Subscribed", "m_pTextSubscribe", "m_pTextBuy", "Text_Buff");
    showAgreement("m_pTextService", "1");
    showAgreement("m_pTextRule", "3");
    follow(*this, [this] { refreshUI(); });
}

void EventPageSubscription::setContentSize(Size size)
{
    IBaseUIComponent::setContentSize(size);
    fitPicture(ui);
}

void EventPageSubscription::showAgreement(const char* label, const char* key)
{
    const std::string* title = findDocumentTitle(key);
    ui.show(label, title);
    if (!title) return;
    ui.plain(label, *title);
    ui.click(label, [key] { openDocument(key); });
}

void EventPageSubscription::refreshUI()
{
    const auto& rule = subscription();
    const bool canSubscribe = packs().canSubscribePackage(), isRunning = packs().isPackageSubscribed(rule.ID);
    const bool renews = isRunning && packs().isBySubscription();
    showPack(ui, rule.ID);
    std::vector<int> buffs;
    CGlobalConfig::singleton().getSubscriptionBuffEffectIDs(buffs);
    EffectSum effects;
    effects.addAll(buffs);
    refill<EffectLineCell>(m_effects, effects.lines());
    fitToWidth(m_effects);
    const int tier = canSubscribe ? rule.SubscriptionID : rule.ConsumptionID;
    const auto* gift = packs().getSmallGiftConfig(rule.ID, tier);
    showRewards(
        ui.find(Name<>("m_pPanelReward")), gift ? rewardsOf(*gift) : Rewards(),
        {.side = 100, .centred = true});

    ui.show("m_pPanelBought", isRunning && !renews);
    ui.show("m_pPanelSubscribed", renews);
    ui.show("m_pPanelBuy", !isRunning);
    ui.show("m_pPanelTime", isRunning);
    if (isRunning)
        ui.countdown(
            "m_pTextTime2", "subscribe_ui_text_time",
            packs().getSubscriptionEnd(rule.ID) - SSTimer::getServerTime(), {});
    showPackPrice(ui, rule.ID, tier);
    const bool canRenew = canSubscribe && !priceOf(gift).boundGold; // by the store only
    ui.show("m_pTextSubscribe", canRenew);
    ui.show("m_pTextBuy", !canRenew);
    const auto* monthly = packs().getSmallGiftConfig(rule.ID, rule.SubscriptionID);
    const std::string money = monthly ? CProductManager::singleton().getPriceText(monthly->productId) : "";
    ui.show("m_pPanelInfo", (canRenew || renews) && !money.empty()); // how to end it, too
    const TextInfo notice = FilledText("subscribe_Google_text1", money).get();
    Text* label = ui.find(Name<Text>("m_pTextInfo"));
    if (label && std::exchange(m_notice, notice.text) != notice.text) showWrapped(*label, notice);
    if (!gift) return;
    const auto* once = packs().getSmallGiftConfig(rule.ID, rule.ConsumptionID);
    const int plan = canRenew && once ? once->productId : 0; // the store knows it by the single purchase
    ui.click("m_pButtonCost", [pack = rule.ID, tier, plan] { buyPack(pack, tier, plan); });
}

static Ref<IBaseUIComponent> makeWeekly()
{
    return makeCell<EventOperationsPageWeeklyPrivilege>();
}
static Ref<IBaseUIComponent> makeGroup()
{
    return makeCell<EventPageGroupBuyPrivilege>();
}
static Ref<IBaseUIComponent> makeSubscription()
{
    return makeCell<EventPageSubscription>();
}
static const EventPage s_weekly(WeeklyPrivilegeManager::kPage, makeWeekly),
    s_group(GroupBuyPrivilegeManager::kPage, makeGroup),
    s_subscription(CGiftPackManager::kSubscriptionPage, makeSubscription);
