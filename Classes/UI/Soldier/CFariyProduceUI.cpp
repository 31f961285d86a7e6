/*
 * Trains soldiers of one type at one building and lets the player browse that type's levels.
 * initData derives the type from the building and picks a level, choose sets the amount for that
 * level, and update redraws everything from m_type, m_level and the training state. Messages about
 * soldiers and the building lead back to update. Taps order training for resources or gold, speed
 * it up or dismiss soldiers, and since a confirmation may be answered later, they carry along the
 * id or type they were started with.
 */
#include "UI/Soldier/CFariyProduceUI.h"

#include "Base/DateTime.h"
#include "Base/Format.h"
#include "Logic/City/BuildingBuyResManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Hero/CHideSoldierManager.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "UI/Bag/UsedItemInBatches.h"
#include "UI/City/COpeatorBuilding.h"
#include "UI/City/NewCityMapUI.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/MessageBox/SpendGold.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Soldier/CSoldierInfoUI.h"
#include "UI/Soldier/SoldierCells.h"
#include "UI/Task/TaskRoute.h"

static constexpr int kTabs = 4, kSkills = 4;

void CFariyProduceUI::showSoldier(int soldier)
{
    // Goes from soldier to type to the kind of building that trains it, and then to the highest
    // such building. A negative position means that there is none, and nothing opens.
    const int kind = LogicNewSoldier::getBuildingTypeBySoldierType(LogicNewSoldier::getSoldierType(soldier));
    const int position = CBuildingDataManager::singleton().getHighestLvlBuidingIndex(kind);
    if (!LogicNewSoldier::getSoldierConfigById(soldier) || position < 0) return;
    open(position);
    // The dialog is looked up again because opening may not have produced one. initData has chosen
    // a level by then, and this replaces it.
    if (auto* screen = _getDialog()) screen->choose(LogicNewSoldier::getSoldierLevelById(soldier));
}

void CFariyProduceUI::bindController()
{
    ui.localise(
        "m_pTextFairypro_immed", "m_pTextFairypro_revive", "m_pTextGoldSpeed", "m_pTextItemSpeed",
        "m_pTextBtnUpgrade");
    ui.click("m_pBtnFairyrevive_revive", [this] { train(); });
    ui.click("m_pBtnFairyrevive_gold", [this] { trainWithGold(); });
    // No check is needed here, since choose ignores levels out of range.
    ui.click("m_pButtonLeft", [this] { choose(m_level - 1); });
    ui.click("m_pButtonRight", [this] { choose(m_level + 1); });
    ui.click("m_pButtonGoldSpeed", [this] { finishWithGold(); });
    ui.click("m_pButtonItemSpeed", [this] {
        ScreenClasses::openOrTell("CItemSpeedUpUI", SpeedUpTarget{m_position, SpeedUpTarget::Training});
    });
    ui.click("m_pButtonHelp", [this] { CSoldierInfoUI::open(soldier()); });
    ui.click("m_pButtonDismiss", [this] { dismissSoldier(soldier()); });
    ui.click("m_pButtonUpgrade", [this] { goToBuilding(m_position); });
    for (int tab = 0; tab < kTabs; ++tab)
        ui.click(numbered("m_pButtonTable%d", tab), [this, tab] { onChangeTable(tab); });
    m_costs.bindController();
    Node* figure = ui.find(Name<>("m_pSpriteSoldier"));
    if (auto* room = figure ? dynamic_cast<Widget*>(figure->getParent()) : nullptr) {
        // Scales the figure down to its parent's height but not up: 400 high in a room of 300
        // gives 0.75, while 200 high stays at 1.
        figure->setScale(
            std::min(1.f, room->getContentSize().h / figure->getContentSize().h)); // he gives way
        room->setTouchEnabled(true);
        room->setTouchFunction([this](Widget& sender, TouchKind kind) { swipe(sender, kind); });
    }
    // The message concerns one type, and those for the other tabs are ignored.
    listen(soldiers().canClaim, [this](int type) {
        if (type == m_type) update();
    });
    listen(soldiers().soldiersChanged, [this] { update(); }); // they may be of another level
    listen(CBuildingDataManager::singleton().buildingChanged, [this](int position) {
        if (position == m_position) followBuilding();
    });
    join(CUserManager::singleton(), this);
}

void CFariyProduceUI::initData(const int& position)
{
    const auto* building = CBuildingDataManager::singleton().getBuilding(position);
    const int type = building ? LogicNewSoldier::getSoldierTypeByBuildingType(building->getBuildTpye()) : 0;
    m_position = position;
    // Without a building, or for one that trains nobody, type 1 is used, so that the lookups below
    // have a valid type.
    m_type = type ? type : 1;
    // choose returns early if the level hasn't changed. 0 is no valid level, so the call below
    // goes through even when the new type opens on the same level as the old one.
    m_level = 0;
    m_open = LogicNewSoldier::getSoldierLevel(m_type);
    const int kind = LogicNewSoldier::getBuildingTypeBySoldierType(m_type);
    // If the type has no current soldier, the lookup may give less than 1, and the screen starts
    // at level 1.
    choose(std::max(
        1, LogicNewSoldier::getSoldierLevelById(soldiers().getCurrentSoldierIdByBuildingType(kind))));
}

void CFariyProduceUI::onClose()
{
    // The skill popup is a dialog of its own and would otherwise stay open.
    if (auto* skill = CSoldierSkillInfoUI::_getDialog()) skill->closeUI();
}

// The id isn't stored but worked out from type and level, so it can't fall out of step with them.
int CFariyProduceUI::soldier() const
{
    return LogicNewSoldier::getSoldierId(m_type, m_level);
}

void CFariyProduceUI::onChangeTable(int tab)
{
    // The tabs rely on the four kinds of building being numbered in a row from kBarracks.
    const int kind = kBarracks + tab, type = LogicNewSoldier::getSoldierTypeByBuildingType(kind);
    const int position = CBuildingDataManager::singleton().getHighestLvlBuidingIndex(kind);
    if (type == m_type) return; // it keeps what he has entered
    if (position < 0) {         // where it may be built
        constexpr int kToFreePlot = 5;
        // This screen closes only if the route could be taken; otherwise the player stays where he
        // was.
        if (TaskRoute::go({.skipType = kToFreePlot, .skipValue = kind}, 0)) closeUI();
        return;
    }
    // Finished soldiers of the other type are collected first: this tap sends the request and
    // leaves the tab as it is.
    if (soldiers().isCanClaim(type)) return void(soldiers().requestSoldierProduceOver({type}));
    initData(position);
}

void CFariyProduceUI::followBuilding() // it may have a new level, and other soldiers with it
{
    // m_open holds the highest open level as last seen, and the exchange yields the old value for
    // comparison.
    const int before = std::exchange(m_open, LogicNewSoldier::getSoldierLevel(m_type));
    // A player who was on the highest open level moves along with it: if it goes from 3 to 4, a
    // view of level 3 turns to 4, while a view of level 2 stays. choose sets the range itself,
    // hence the return.
    if (m_open != before && m_level == before) return choose(m_open);
    // On the same level the amount isn't chosen anew; just its upper limit is renewed, as the
    // building may now train more at once.
    m_amount.setRange(0, LogicNewSoldier::getRecruitMaxNum(soldier()));
    update();
}

void CFariyProduceUI::choose(int level)
{
    const int highest = LogicNewSoldier::getMaxLevel(m_type);
    // The order matters: the range is checked before the exchange, so an invalid level leaves
    // m_level untouched. The same level also returns, which keeps the amount already entered.
    if (level < 1 || level > highest || level == std::exchange(m_level, level)) return;
    // Read and cleared together, so a number asked for by a task fills in one choice and not the
    // next ones.
    const int asked = soldiers().getNeedRecruitNum(); // by a task, once
    soldiers().setNeedRecruitNum(0);
    const int64_t most = LogicNewSoldier::getRecruitMaxNum(soldier());
    // A task's number goes before the one remembered for this soldier. A negative number stands
    // for the largest possible amount.
    const int64_t wanted = asked ? asked : soldiers().getRecordRecruitNum(soldier());
    // The range comes before the value, because the old range belonged to another soldier.
    m_amount.setRange(0, most);
    m_amount.set(wanted < 0 ? most : wanted);
    update();
}

void CFariyProduceUI::swipe(const Widget& stage, TouchKind kind) // to the next level, or back
{
    constexpr float kLeast = 60;
    // Both points are converted to the stage's own coordinates, so the least distance doesn't
    // depend on how the screen is scaled.
    const float way = stage.toNodeSpace(stage.getTouchMove()).x - stage.toNodeSpace(stage.getTouchStart()).x;
    // A cancelled touch counts too. From x 200 to 120 the way is -80 and leads to the next level;
    // 40 in either direction does nothing.
    if ((kind == TouchKind::Ended || kind == TouchKind::Cancelled) && std::abs(way) > kLeast)
        choose(way < 0 ? m_level + 1 : m_level - 1);
}

// Redraws the whole screen from the current state and may be called at any time after initData.
// The panels follow from two questions: whether this type is in training, and whether the level
// shown is below, at or above the highest open one.
void CFariyProduceUI::update()
{
    const int open = LogicNewSoldier::getSoldierLevel(m_type);
    const bool isTraining = soldiers().getSpecTrainRemainTime(m_type) > 0;
    ui.show("m_pButtonLeft", m_level > 1);
    ui.show("m_pButtonRight", m_level < LogicNewSoldier::getMaxLevel(m_type));
    // Buttons are numbered from 0 but their selection marks from 1, so tab 0 lights
    // "m_pImgSelect1".
    for (int tab = 0; tab < kTabs; ++tab)
        ui.show(
            numbered("m_pImgSelect%d", tab + 1),
            LogicNewSoldier::getSoldierTypeByBuildingType(kBarracks + tab) == m_type);
    ui.show("m_pLayerSpeed", isTraining);
    // When nothing is in training, one case applies: the open level gets the input and the costs,
    // a higher one the lock, a lower one the note that it is outdated. During training the
    // speed-up layer replaces them, with a small lock added for higher levels.
    ui.show("m_pLayerInput", !isTraining && m_level == open);
    ui.show("m_pPanelProduce", !isTraining && m_level == open);
    ui.show("m_pLayerLock", !isTraining && m_level > open);
    ui.show("m_pPanelTopLock", isTraining && m_level > open);
    ui.show("m_pPanelOld", !isTraining && m_level < open);
    const auto nameOf = [this](int level) {
        const auto* row = LogicNewSoldier::getSoldierConfigById(LogicNewSoldier::getSoldierId(m_type, level));
        return row ? tr(row->Name) : "";
    };
    const auto* row = LogicNewSoldier::getSoldierConfigById(soldier());
    const int kind = LogicNewSoldier::getBuildingTypeBySoldierType(m_type);
    // The name is the same for the building at any level here, so the row of level 1 serves.
    const auto* building = CClientBuildingConfigManager::singleton().getInfo(kind, 1);
    const std::string place = building ? tr(building->name_tid) : "";
    ui.text("m_pTextFairyrevive_info", own, place);
    for (const char* note : {"m_pTextRequirement", "m_pTextLock"})
        if (row)
            ui.text(note, "build_fairypro_text_requirement_1", place, row->Upgrade_Build, nameOf(m_level));
    if (const auto* type = SoldiersXml::singleton().getHeadByKey(m_type))
        ui.text("m_pTextOld", "build_fairypro_text_requirement_2", tr(type->BriefName), nameOf(open));
    showSoldierInfo();
    showNeedResource();
    if (isTraining) updateSpeedUI();
    const auto* batch = soldiers().getProduceInfo(m_type); // they join the others while he looks on
    // Renewed at each update, so the wait fits the batch of the current type. With no batch the
    // end time is 0; when a batch ends, its soldiers are claimed without a tap.
    m_trained.await(batch ? batch->endTime : 0, [this] { soldiers().requestSoldierProduceOver({m_type}); });
}

void CFariyProduceUI::showSoldierInfo()
{
    const auto* kind = SoldiersXml::singleton().getHeadByKey(m_type);
    const auto* row = LogicNewSoldier::getSoldierConfigById(soldier());
    // Without configuration the previous figures stay, as nothing has been drawn yet at this
    // point.
    if (!kind || !row) return;
    const struct {
        const char *bar, *text;
        double value, most;
    } values[] = {
        {"m_pLoadingBarAttack", "m_pTextAttackValue", double(row->ATK), double(kind->ATKMax)},
        {"m_pLoadingBarDefend", "m_pTextDefendValue", double(row->DEF), double(kind->DEFMax)},
        {"m_pLoadingBarHealth", "m_pTextHealthValue", double(row->HP), double(kind->HPMax)},
        {"m_pLoadingBarLoad", "m_pTextLoadValue", row->Load, kind->LoadMax},
    };
    for (const auto& [bar, text, value, most] : values) {
        // Bars are relative to the type's maximum: 30 of 120 fills 25 percent. A maximum of 0
        // gives an empty bar instead of a division by zero.
        ui.percent(bar, most > 0 ? float(100 * value / most) : 0);
        ui.text(text, own, getFormatCount(int(value)));
    }
    ui.text("m_pTextName", own, tr(row->Name));
    ui.text("m_pTextPowerValue", own, row->Power);
    ui.text("m_pTextConsumptionValue", own, row->OneConsumeC);
    follow(*this, [this, name = kind->BriefName] { // others march, hide and come home meanwhile
        const int64_t here = soldiers().getSoldierNumByType(m_type);
        ui.text("m_pTextHaveValue", own, getFormatCount(here), tr(name));
        int64_t all = 0;
        // Counts the soldiers of every type, unlike the number above, which is for the type on
        // show.
        for (const auto& [id, count] : ownedSoldiers())
            all += count;
        ui.text("m_pTextTotalValue", own, getFormatCount(all));
    });
    ui.show("m_pImageRestraint", !kind->Icon_Restraint.empty());
    ui.image("m_pImageRestraint", kind->Icon_Restraint);
    showSoldierFigure(ui, "m_pSpriteSoldier", *row);
    // Levels that aren't open yet are shown in grey.
    ui.gray("m_pSpriteSoldier", m_level > LogicNewSoldier::getSoldierLevel(m_type));
    const Node* figure = ui.find(Name<>("m_pSpriteSoldier"));
    if (Node* shadow = ui.find(Name<>("Image_shadow")); shadow && figure) {
        shadow->setPosition({float(row->OffsetShadow.x), float(row->OffsetShadow.y)});
        // Multiplied by the figure's scale from bindController, so that the shadow shrinks with
        // it: 2 at a figure scale of 0.75 becomes 1.5.
        shadow->setScale(row->ScaleShadow * figure->getScaleX());
    }
    const auto skills = skillsOf(*row);
    // The holders count from 1 and the skills from 0. Holders without a skill are hidden, and
    // skills beyond the fourth aren't shown.
    for (int i = 0; i < kSkills; ++i) {
        Node* holder = ui.find(Name<>(numbered("m_pPanelSkillIcon_%d", i + 1)));
        if (!holder) continue;
        const bool isUsed = size_t(i) < skills.size();
        holder->setVisible(isUsed);
        if (isUsed) CSoldierSkillIconCell::showIn(holder, skills[size_t(i)]);
    }
}

// Prices the amount entered for the soldier on show, in resources, time and gold. It has to run
// again whenever amount or level changes.
void CFariyProduceUI::showNeedResource()
{
    const auto* row = LogicNewSoldier::getSoldierConfigById(soldier());
    if (!row) return;
    const int64_t count = m_amount.amount();
    m_costs.show(LogicNewSoldier::costToProduce(soldier(), count));
    // The plain duration, 300 seconds for 20 soldiers at 15 seconds each; the speed bonus is
    // applied below.
    const int64_t seconds = count * row->OneProTime;
    ui.text("m_pTextFairyNumMax", own, getFormatCount(m_amount.most()));
    const int64_t needed = LogicNewSoldier::getRecruitTimeSpeed(soldier(), seconds);
    ui.text("m_pTextTimeSpend", "build_fairypro_time2", FormateDateTime(unsigned(needed)));
    // The plain duration is shown next to the real one only when a bonus shortens it.
    ui.show("m_pTextTitmeTotal", needed < seconds);
    ui.text("m_pTextTitmeTotal", "build_up_ui_up_time1", FormateDateTime(unsigned(seconds)));
    showGold(
        ui, "m_pTextFairypro_goldnum", LogicNewSoldier::goldToProduce(soldier(), count), Nothing::IsNothing);
    // With an amount of 0 neither way of training can be tapped; train and trainWithGold check it
    // once more.
    ui.allow("m_pBtnFairyrevive_revive", count > 0);
    ui.allow("m_pBtnFairyrevive_gold", count > 0);
}

void CFariyProduceUI::updateSpeedUI()
{
    // Getters are passed instead of a job, so the job is looked up by the m_type of the moment,
    // even after a change of tab.
    m_job.follow([this] { return soldiers().trainingJob(m_type); }, [this] { update(); });
}

// Taps

void CFariyProduceUI::train()
{
    const int count = int(m_amount.amount());
    if (count < 1) return;
    const auto costs = LogicNewSoldier::costToProduce(soldier(), count);
    // The id and count are fixed at the tap, so the order matches the costs worked out above even
    // if the level changes before paying is done. The boxes are handed in by the payment.
    const auto produce = [id = soldier(), count](LogicNewSoldier::Boxes boxes) {
        soldiers().requestSoldierNormalProduce(id, count, std::move(boxes));
    };
    BuildingBuyResManager::singleton().pay(BuildingBuyResManager::Train, costs, produce);
}

void CFariyProduceUI::trainWithGold()
{
    const int count = int(m_amount.amount()), id = soldier();
    if (count < 1) return;
    const auto produce = [id, count] { soldiers().requestSoldierGoldProduce(id, count); };
    // The price is a function because it is needed twice: now, and again while the box is open.
    const auto price = [id, count] { return LogicNewSoldier::goldToProduce(id, count); };
    const int64_t gold = price();
    // Gold is spent without asking if the player has turned the question off and has enough. With
    // too little gold the box appears anyway.
    if (!soldiers().isShowCostTip() && GetMainPlayer()->getValue(kAttrGold) >= gold)
        return spendGold(gold, produce);
    // The box depends on three things: the screen is still open, no training of this type has
    // begun, and the price has not gone up from the one shown. The type is captured, since the
    // player may look at another tab meanwhile.
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"soldier_train_once", gold},
         .stands = whileNoDearer(
             [type = m_type] { return _getDialog() && soldiers().getSpecTrainRemainTime(type) <= 0; }, price),
         .buttonText = "item_pop_btn_01",
         .cost = gold,
         .checkGold = true,
         .noRemindBox = true},
        [produce](eMessageBoxEvent event) {
            if (event != kBoxConfirmed && event != kBoxConfirmedForGood) return;
            // A plain confirmation keeps the question for next time, and one for good turns it
            // off. Both go on to train.
            soldiers().setShowCostTip(event == kBoxConfirmed);
            produce();
        });
}

void CFariyProduceUI::finishWithGold()
{
    // The price follows from the time left, so it is worked out by a function rather than fixed at
    // the tap. The captured type keeps price, job and request on the same training.
    askToFinishForGold(
        [type = m_type] { return LogicNewSoldier::goldForTime(soldiers().getSpecTrainRemainTime(type)); },
        [type = m_type] { return soldiers().trainingJob(type); },
        [type = m_type] { soldiers().requestSoldierGoldSpeedProduce(type); });
}

void CFariyProduceUI::dismissSoldier(int id)
{
    const auto* row = LogicNewSoldier::getSoldierConfigById(id);
    // The owned number is 64 bits wide but the batch screen counts in int, so it is capped:
    // 3000000000 becomes 2147483647. As a function it can be asked again when soldiers come or go.
    const auto most = [id] { return int(std::min<int64_t>(soldiers().getSoldierNumById(id), INT32_MAX)); };
    // The row is tested first; with an unknown id or nobody of that kind left, the player gets a
    // tip and no dialog.
    if (!row || most() < 1) return CSystemTip::showTid("soldier_none_to_dismiss");
    // Runs once a number has been picked and asks a second time before anyone is dismissed.
    const auto ask = [id](int, int count) {
        // The question holds while at least that many are still there: for 100 it lapses if
        // marches leave just 80 at home.
        CMessageBoxMgr::singleton().showConfirm(
            {.text = {"soldier_dismiss_so_many", getFormatCount(count)},
             .stands = [id, count] { return soldiers().getSoldierNumById(id) >= count; },
             .buttonText = "item_pop_btn_01"},
            [id, count] { soldiers().requestSoldierDismiss(id, count); });
    };
    UsedItemInBatches::open(
        {.use = ask,
         .most = most,
         .text = "soldier_dismiss_check_are_you_sure",
         .buttonText = "item_pop_btn_01",
         .gives = {row->OneFireGetR.begin(), row->OneFireGetR.end()},
         .picture = row->IconSmall});
}
