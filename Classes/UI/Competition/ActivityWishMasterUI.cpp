#include "UI/Competition/ActivityWishMasterUI.h"

#include "App/AudioManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Task/TaskCount.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Items/ItemText.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/SlowAnswer.h"
#include "UI/MainUI/HudButtons.h"
#include "UI/Task/TaskRoute.h"

using WishStage = WishMasterManager::Stage;
enum { kSparks = 20104, kTwinkle = 20106, kOpening, kHisWish, kGlow, kRubs = 20101 }; // effects

static WishMasterManager& wishes()
{
    return WishMasterManager::singleton();
}

void ActivityWishMasterUI::bindController()
{
    ui.localise(
        "m_pTitleLab", "m_pTextRewardTitle", "m_pTextTaskDes_1", "m_pTextWishedTip", "m_pBtnChooseAgain");
    if (Widget* lamp = ui.find(Name<Widget>("m_pPanelWipe")))
        lamp->setTouchFunction([this](Widget& sender, TouchKind touch) { rub(sender, touch); });
    ui.click("m_pBtnWish", [this] { onClickOpenChooseWish(); });
    ui.click("m_pBtnChooseAgain", [] { showUniqueDialog<WishMasterChooseUI>(); });
    listen(wishes().changed, [this] {
        const int wish = m_wish;
        // After a lost line it is told anew, too: his rubs still count, and if their answer was lost, one more does.
        const bool isSameLamp = m_stage == WishStage::Lamp && wishes().getStage() == WishStage::Lamp;
        m_rubsLeft = isSameLamp ? std::max(1, m_rubsLeft) : 3;
        refresh();
        if (m_stage == WishStage::Waiting && m_wish != wish) ui.effect("m_pNodeItemEffect1", kHisWish);
    });
    listen(wishes().rubbed, [this](bool& isShown) {
        isShown = true;
        showOffers();
    });
    ui.effect("m_pNodeFront", kTwinkle);
    ui.effect("m_pNodeItemEffect2", kGlow);
    refresh();
}

void ActivityWishMasterUI::refresh()
{
    const auto round = wishes().getRound();
    if (!wishes().isOpen()) return closeAsOver(*this, round);
    showClock(ui, "m_pLeftTimeLab", round, [this] { refresh(); });
    const WishStage stage = m_stage = wishes().getStage();
    const bool isLamp = stage == WishStage::Lamp, isOffered = stage == WishStage::Offered;
    static constexpr const char* kTips[] = {"sdjl_jm_2", "sdjl_jm_24", "sdjl_jm_12", "sdjl_jm_13"};
    ui.text("m_pTextWipeTip", kTips[int(stage)]);
    ui.show("m_pPanelWipe", isLamp);
    ui.show("m_pImgTimeWipeBg", isLamp);
    ui.plain("m_pBmfTextTime", std::to_string(m_rubsLeft));
    for (int mark = 1; mark <= 3; ++mark)
        ui.show(numbered("m_pImgStar_%d", mark), isOffered || (isLamp && m_rubsLeft <= 3 - mark));
    ui.show("m_pPanelReward", isOffered);
    ui.show("m_pWishItemParent", stage == WishStage::Waiting || stage == WishStage::Ready);
    ui.show("m_pTextWishedTip", stage == WishStage::Waiting);
    ui.show("m_pBtnChooseAgain", stage == WishStage::Waiting);
    showRewards(
        ui.find(Name<>("m_pListView")), toRewards(wishes().getWishAllRewardVector()),
        {.side = 104, .perLine = 4, .centred = true});
    Rewards chosen = toRewards(wishes().getWishChooseRewardVector());
    if (chosen.size() > 1) chosen.resize(1);
    m_wish = chosen.empty() ? 0 : chosen[0].id;
    showRewards(ui.find(Name<>("m_pPanelWishItem")), chosen, {.side = 150, .centred = true});
    updateWishBtn();
    refreshTextCount();
}

void ActivityWishMasterUI::updateWishBtn()
{
    const WishStage stage = wishes().getStage();
    ui.show("m_pBtnWish", stage != WishStage::Lamp);
    ui.allow("m_pBtnWish", stage != WishStage::Waiting);
    ui.show("m_pTextTimeEnd", stage == WishStage::Waiting);
    ui.show("m_pTextWish", stage != WishStage::Waiting);
    if (stage == WishStage::Waiting)
        ui.countdown("m_pTextTimeEnd", "sdjl_jm_20", wishes().getWaitTime(), [this] { refresh(); });
    if (stage == WishStage::Ready) ui.text("m_pTextWish", "sdjl_jm_16");
    if (stage == WishStage::Offered)
        ui.text("m_pTextWish", wishes().canWish() ? "sdjl_jm_11" : "build_up_ui_btn_skip");
}

void ActivityWishMasterUI::refreshTextCount()
{
    const int target = wishes().getTaskTarget(),
              progress = std::min(target, wishes().getCurWishTaskProgress());
    const bool isOffered = wishes().getStage() == WishStage::Offered;
    ui.show("m_pPanelTask", isOffered);
    ui.text("m_pTextTask", progress < target ? "wish_task" : "wish_task_done", progress, target);
}

void ActivityWishMasterUI::rub(Widget& lamp, TouchKind touch) // each touch is a rub
{
    Node *front = ui.find(Name<>("m_pNodeFront")), *back = ui.find(Name<>("m_pNodeBg"));
    if (!front || !back) return;
    if (touch == TouchKind::Began) {
        if (m_rubsLeft <= 0 || m_sparks) return; // the answer is on its way, or it is a second finger
        constexpr int kRubbed = 88;              // a sound
        AudioManager::singleton().PlayEffect(kRubbed);
        ui.effect("m_pNodeFront", kRubs + 3 - m_rubsLeft--);
        front->addChild(m_sparks = make<Node>());
        IEffect::createFromID(kSparks, m_sparks.get());
        back->runAction(
            act::sequence(act::rotateTo(0.06f, 4), act::rotateTo(0.12f, -4), act::rotateTo(0.06f, 0)));
        refresh();
    }
    if (!m_sparks) return;
    if (touch == TouchKind::Began || touch == TouchKind::Moved) {
        const Vec2 finger = touch == TouchKind::Began ? lamp.getTouchStart() : lamp.getTouchMove();
        return m_sparks->setPosition(front->toNodeSpace(finger));
    }
    std::exchange(m_sparks, {})->removeFromParent();
    if (m_rubsLeft) return;
    tapped(lamp, [] { wishes().requestWishMasterReward(); });
}

void ActivityWishMasterUI::showOffers() // they come out of the lamp, then there are thanks for rubbing it
{
    Node* panel = ui.find(Name<>("m_pPanelReward"));
    if (!panel) return;
    ui.effect("m_pNodeFront", kOpening);
    panel->setScale(0.1f);
    m_thanks.hold(toRewards(WishMasterManager::getLampReward()));
    panel->runAction(
        act::sequence(act::scaleTo(0.4f, 1), act::delay(0.5f), act::call([this] { m_thanks.show(); })));
}

void ActivityWishMasterUI::onClickOpenChooseWish()
{
    if (wishes().getStage() == WishStage::Ready) return wishes().requestWishing();
    if (wishes().canWish()) return (void) showUniqueDialog<WishMasterChooseUI>();
    constexpr int kToBuilding = 2, kWorkshop = 31; // where soldiers earn the wish; others train them, too
    const int workshop = CBuildingDataManager::singleton().getHighestLvlBuidingIndex(kWorkshop);
    closeUI();
    if (workshop > 0) return ScreenClasses::openOrTell("CFariyProduceUI", workshop);
    TaskRoute::go({.skipType = kToBuilding, .skipValue = kWorkshop, .type = kTaskTraining}, 0);
}

// The choice

void WishMasterChooseCell::show(const SWishRow& row)
{
    for (int slot = 0; slot < 3; ++slot) {
        const bool isThere = size_t(slot) < row.gifts.size();
        ui.show(numbered("Panel_%d", slot + 1), isThere);
        if (!isThere) continue;
        const int gift = row.first + slot;
        ui.show(numbered("m_pImgSelect%d", slot + 1), gift == row.chosen);
        showRewards(
            ui.find(Name<>(numbered("m_pPanelItem_%d", slot + 1))), {row.gifts[size_t(slot)]}, {.side = 120});
        ui.click(numbered("m_pPanelBaglist_%d", slot + 1), [choose = row.choose, gift] { choose(gift); });
    }
}

void WishMasterChooseUI::bindController()
{
    ui.localise("m_pTextRewardTitle", "m_pTextChooseWish");
    ui.allow("m_pBtnChooseWish", wishes().getCurWishTaskProgress() >= wishes().getTaskTarget());
    ui.click("m_pBtnChooseWish", [this] {
        constexpr int kChosen = 522; // a sound
        AudioManager::singleton().PlayEffect(kChosen);
        wishes().requestChooseWashMasterReward(m_chosen);
        closeUI();
    });
    listen(wishes().changed, [this] { // midnight: other gifts are offered, or the wish is there
        const WishStage stage = wishes().getStage();
        if (stage == WishStage::Lamp || stage == WishStage::Ready) closeUI();
    });
}

void WishMasterChooseUI::setSelect(int chosen)
{
    m_chosen = chosen;
    const Rewards gifts = toRewards(wishes().getWishAllRewardVector());
    m_rows.clear();
    for (size_t first = 0; first < gifts.size(); first += 3) {
        const Rewards row(
            gifts.begin() + long(first), gifts.begin() + long(std::min(first + 3, gifts.size())));
        m_rows.add<WishMasterChooseCell>(
            SWishRow{row, int(first), chosen, [this](int gift) { setSelect(gift); }});
    }
    if (size_t(chosen) >= gifts.size()) return;
    ui.text("m_pTextItemName", "sdjl_jm_21", lookOf(gifts[size_t(chosen)]).name);
    ui.text("m_pTextItemDes", describeItem(gifts[size_t(chosen)].id));
}

static const HudButton s_lamp(
    "m_pLayerBtn_WishMaster", [] { return wishes().isOpen(); },
    [] { showUniqueDialog<ActivityWishMasterUI>(); });
