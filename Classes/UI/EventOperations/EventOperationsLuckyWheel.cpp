#include "UI/EventOperations/EventOperationsLuckyWheel.h"

#include "App/AudioManager.h"
#include "Base/Format.h"
#include "Config/Item.h"
#include "Logic/Activity/Games/LuckyWheelManager.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/CSpineModel.h"
#include "Logic/Tip.h"
#include "UI/EventOperations/EventPages.h"
#include "UI/EventOperations/LuckyWheelExtraReward.h"
#include "UI/Foundation/CBaseUIHelper.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Events/StepBar.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Store/CGiftPackPopUI.h"

static constexpr Name<> kWheel{"m_pImgRotate"};
static constexpr int kPlaces = 10;

static LuckyWheelManager& wheels()
{
    return LuckyWheelManager::singleton();
}

void EventOperationsLuckyWheel::bindController()
{
    ui.localise(
        "m_pTextTurn1", "m_pTextTurn5", "m_pTextExtraTip", "m_pTextLuckyWheelDesc", "m_pTextTurnFree1");
    ui.click("m_pBtnHelp", [] { CHelpUI::open("wheel_of_gift_help"); });
    ui.click("m_pButtonTurn1", [this] { turn(1); });
    ui.click("m_pButtonTurn5", [this] { turn(wheels().getMultiTurns(m_wheel)); });
    ui.click("m_pPanelBoxClick", [this] { showUniqueDialog<LuckyWheelExtraReward>(m_wheel); });
    follow(*this, [this] {
        if (!m_run.isRunning()) refreshUI(); // what he wins shows when the wheel stands
    });
    listen(wheels().turned, [this](auto& answer, bool& isShown) {
        if (answer.wheelType != m_wheel) return;
        isShown = true;
        retLuckyboxReturn(answer);
    });
}

void EventOperationsLuckyWheel::showLook() // of this round
{
    if (const std::string badge = wheels().getDiscountBadge(m_wheel); !badge.empty())
        ui.image("m_pImgDiscount", badge);
    const auto* look = wheels().getSettings(m_wheel);
    if (!look) return;
    if (!look->BG1.empty()) ui.image("m_pImgBG1", look->BG1);
    if (!look->BG2.empty()) ui.image("m_pImgBG2", look->BG2);
    Node* place = ui.find(Name<>("m_pNodeSpine"));
    if (place) place->removeAllChildren();
    if (look->Spine.empty()) place = nullptr;
    const auto model = place
        ? CSpineModel::createModel(look->Spine + ".json", look->Spine + ".atlas", look->SpineZoom / 100.f)
        : Ref<CSpineModel>();
    if (!model) return;
    model->setPosition({-float(look->SpineAdjustX), -float(look->SpineAdjustY)});
    place->addChild(model);
}

void EventOperationsLuckyWheel::showPrizes()
{
    const auto prizes = wheels().getPrizes(m_wheel);
    for (int i = 0; i < kPlaces; ++i) {
        std::vector<NumberValue> prize;
        if (i < int(prizes.size())) prize = {prizes[i]};
        showRewards(ui.find(Name<>(numbered("m_pFileNodeItem%d", i))), toRewards(prize), {.side = 92});
    }
}

void EventOperationsLuckyWheel::markHit(int place, bool isOneOfMany)
{
    constexpr int kFlash = 20110;
    constexpr char kMark[] = "hit";
    AudioManager::singleton().PlayEffect(88);
    Node* slot = ui.find(Name<>(numbered("m_pFileNodeItem%d", place)));
    if (!slot) return;
    const Size size = slot->getContentSize();
    if (IEffect* flash = IEffect::createFromID(kFlash, slot)) flash->setPosition({size.w / 2, size.h / 2});
    if (!isOneOfMany) return;
    const int hits = ++m_hits[place];
    if (Node* before = slot->getChildByName(kMark)) before->removeFromParent();
    const auto mark = makeCell<IBaseUIComponent>("ui/event_wheel_hit.csb");
    if (!mark) return;
    mark->setName(kMark);
    mark->ui.text("m_pTextNum", own, hits);
    slot->addChild(mark);
}

void EventOperationsLuckyWheel::showWheel(float place)
{
    if (Node* wheel = ui.find(kWheel)) wheel->setRotation(-place * 360 / kPlaces);
}

void EventOperationsLuckyWheel::refreshUI()
{
    const auto* settings = wheels().getSettings(m_wheel);
    const int kind = settings ? settings->Rounds : 0;
    if (std::exchange(m_shownKind, kind) != kind) {
        showPrizes();
        showLook();
    }
    const auto round = wheels().getRound(m_wheel);
    showClock(ui, "m_pTextTime", round, {});
    const NumberValue token = wheels().getCost(m_wheel, 1);
    const auto* item = ItemConfig::singleton().getItemInofByID(token.id);
    ui.text(
        "m_pTextCurCardNum", "wheel_tokens", getFormatCount(ItemManager::singleton().getItemCount(token.id)));
    if (item)
        for (const char* icon : {"m_pImgUseItemIcon", "m_pImgCoin1", "m_pImgCoin5"})
            ui.image(icon, item->IconFile);
    ui.text("m_pTextRemainTimes", "wheel_left_today", wheels().getRemainingTurns(m_wheel));
    const auto boxes = wheels().getBoxes(m_wheel);
    const auto* next = boxes.next();
    const int64_t aim = next ? next->mark : boxes.all().empty() ? boxes.reached() : boxes.all().back().mark;
    ui.text("m_pTextLuckValue", "event_progress", boxes.reached(), aim);
    ui.percent("m_pLoadingBar", boxes.reached(), aim);
    static constexpr Name<> kBox{"m_pPanelEffectNode"};
    const bool hasBox = boxes.countReady();
    ui.show("m_pImgRewardBox", !hasBox);
    ui.show(kBox, hasBox);
    if (hasBox) showRewardBox(ui.find(kBox), RewardStep::Ready, {});
    const auto type = wheels().getTurnType(m_wheel);
    ui.show("m_pTextTurnFree1", type == LuckyWheelManager::Free);
    ui.show("m_pCostPanel", type != LuckyWheelManager::Free);
    ui.show("m_pImgDiscount", type == LuckyWheelManager::Discounted);
    ui.text("m_pTextDiscount", "lucky_store_less", wheels().getDiscount(m_wheel));
    refreshCost(1, "m_pTextTurnCount1", "m_pButtonTurn1");
    refreshCost(wheels().getMultiTurns(m_wheel), "m_pTextTurnCount5", "m_pButtonTurn5");
}

void EventOperationsLuckyWheel::refreshCost(int turns, Name<Text> label, Name<Widget> button)
{
    const NumberValue cost = wheels().getCost(m_wheel, turns);
    const bool isShort = ItemManager::singleton().getItemCount(cost.id) < cost.value;
    ui.text(label, costText("event_cost", cost.value, isShort));
    ui.allow(button, wheels().getRound(m_wheel).isRunning());
}

void EventOperationsLuckyWheel::turn(int turns)
{
    using Refusal = LuckyWheelManager::Refusal;
    if (m_run.isRunning()) return;
    switch (wheels().whyNot(m_wheel, turns)) {
    case Refusal::None: break;
    case Refusal::NotRunning: return;
    case Refusal::NoTurnsLeft: return showTip({.textId = "wheel_of_gift_tips_limit"});
    case Refusal::NoTokens: {
        const auto* token = ItemConfig::singleton().getItemInofByID(wheels().getCost(m_wheel, turns).id);
        return offerPacks(
            wheels().getSettings(m_wheel)->PackID, "wheel_of_gift_tips", token ? tr(token->NameID) : "");
    }
    }
    if (!std::exchange(m_hits, {}).empty()) showPrizes(); // without the marks
    m_run.start([this] { refreshUI(); });
    for (const char* button : {"m_pButtonTurn1", "m_pButtonTurn5"})
        ui.allow(button, false);
    wheels().requestLuckyWheelTurn(m_wheel, turns);
}

void EventOperationsLuckyWheel::retLuckyboxReturn(const CMSG_WHEEL_TURN_RETURN& answer)
{
    std::vector<int> places;
    for (const NumberValue& reward : answer.rewards)
        places.push_back(wheels().getPrizeIndex(m_wheel, reward));
    const auto won = [this, isOneOfMany = places.size() > 1](int place) { markHit(place, isOneOfMany); };
    m_won.hold(toRewards(answer.rewards));
    m_run.stopAt(places, won, [this] {
        refreshUI();
        m_won.show();
    });
}

static const EventPage s_first(33, makeWhole<EventOperationsLuckyWheel, 1>),
    s_cycling(34, makeWhole<EventOperationsLuckyWheel, 2>),
    s_third(35, makeWhole<EventOperationsLuckyWheel, 3>);
