/*
 * Runs the overlay above the battlefield from the stage that LogicBattle holds. Each update
 * fetches the stage anew, adds cells for heroes who have just come, refreshes all cells and
 * redraws the time and the health of both sides or of the boss. Members such as m_shownSec and
 * m_barsLeft remember what was last drawn, so that an unchanged value is not drawn again. Buttons
 * go the other way, into LogicBattle, whose signals mark the chosen hero and close the question
 * about leaving.
 */
#include "UI/Battle/BattleMainUI.h"

#include "Base/Format.h"
#include "Config/Xml/WorldBoss.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Battle/BattleBossAgent.h"
#include "Logic/Battle/LogicBattle.h"
#include "UI/Battle/BattleAimsUi.h"
#include "UI/Battle/NewBattleMap.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Layouts/LayoutParts.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"

#include <cmath>

static LogicBattle& logic()
{
    return LogicBattle::singleton();
}

const char* BattleMainUI::getUIFilePath() const
{
    return logic().getSetup().type == eBT_Boss ? "ui/battle_main_boss_ui.csb" : info.layout;
}

void BattleMainUI::bindController()
{
    ui.localise("Text_1", "m_pEnemyHeroNumLab", "m_pTextTitle");
    ui.hide("m_pMiceGuideRoot");
    ui.click("m_pBtnClose", [this] { askToLeave(); });
    ui.click("m_pInfoBtn", [] { showUniqueDialog<BattleAimsUi>(); });
    ui.click("m_pArrowBtn", [this] { onArrowBtnClicked(); });
    ui.click("m_pAutoBattleBtn", [this] {
        const StageBattle* stage = logic().getStage();
        if (!stage) return;
        logic().setAutomatic(!stage->battle.objects.isAutoBattleEnabled());
        // The state is read back from the battle, so the icons show what it took on and not what
        // was asked for.
        showAutomatic(stage->battle.objects.isAutoBattleEnabled());
    });
    listen("GuidePVE_mice_end", [this] {
        setUseMiceGuideVisible(false);
        m_isMiceUsed = true;
    });
    listen(logic().selectionChanged, [this](int side, int troop, bool checked) {
        if (side == eBPT_Attacker) setTroopChecked(troop, checked);
    });
    listen(logic().resultCame, [this](const SBattleResult&) { stopAsking(); });
}

void BattleMainUI::initControls()
{
    closeByBackKey(
        *this, [this] { return isOpen(); }, [this] { onKeyBackImplement(); });
    const StageBattle* stage = logic().getStage();
    if (!stage) return;
    showAutomatic(stage->battle.objects.isAutoBattleEnabled());
    const auto& strategies = stage->battle.skills.getAllUnlockedMiceDispItemMetas();
    // The list is filled from the end of the container, so its first entry becomes the last cell,
    // the one getWidgetAsync hands out.
    for (auto next = strategies.rbegin(); next != strategies.rend(); ++next)
        if (next->first != 301 || logic().getSetup().type != eBT_Boss) // nobody lulls the boss
            m_strategies.add<BattleMiceCell>(next->second);
    if (ListView* list = m_strategies.view()) { // below them a tap reaches the field
        // The cells need their final places before they are measured.
        list->forceLayout();
        const Size room = list->getContentSize();
        float used = 0;
        // The distance from the top of the content to the lowest edge of a cell: with content 500
        // high and the lowest edge at 200, 300 is used.
        for (const Widget* cell : list->getItems())
            used = std::max(used, list->getInner().getContentSize().h - cell->getBoundingBox().y);
        const float height = std::min(room.h, used);
        // Shrinking happens around the anchor, so the list is shifted to keep its top edge in
        // place. With anchor 0, going from 500 to 300 moves it up by 200; with anchor 1 it stays.
        list->setPosition(list->getPosition() + Vec2{0, (room.h - height) * (1 - list->getAnchorPoint().y)});
        list->setContentSize({room.w, height});
    }
    // Fills everything once now, so that the screen need not wait for its first update.
    updateData();
    scheduleUpdate();
}

void BattleMainUI::onClose()
{
    // The question holds a callback into this screen, so it is closed along with it.
    stopAsking();
    if (auto* aims = BattleAimsUi::_getDialog()) aims->closeDirectly();
}

void BattleMainUI::update(float)
{
    updateData();
}

// What it shows

void BattleMainUI::addMissing()
{
    // The stage is not checked here, because updateData, the one caller, has already done so.
    for (const auto& [id, unit] : logic().getStage()->battle.objects.getAgents()) {
        const auto& data = unit->getFightData();
        // Only troops get a cell, and on the attacking side only the player's own.
        if (data.kind != eBFD_Troop || (unit->isAttacker() && data.owner != eBO_Player)) continue;
        // The insertion fails for a known id, so each hero gets one cell, which stays after his
        // death.
        if (!m_known.insert(id).second) continue;
        (unit->isAttacker() ? m_own : m_others).add<BattleHeroMPItem>(*unit);
        unit->isAttacker() ? centreHeroes() : fitDrawer();
    }
}

// One margin is counted for each item, which is one more than there are gaps: three items of 100
// with a margin of 10 give 330, though they span 320.
static float widthOf(const ListView& list) // of what is in it
{
    float width = 0;
    for (const Widget* item : list.getItems())
        width += item->getContentSize().w + list.getItemMargin();
    return width;
}

void BattleMainUI::centreHeroes()
{
    ListView* list = m_own.view();
    if (!list) return;
    // The surplus margin is given back here. In a list 520 wide, those three items leave (520 -
    // 330 + 10) / 2 = 100 on each side.
    const float free = std::max(0.f, list->getContentSize().w - widthOf(*list) + list->getItemMargin()) / 2;
    // Only the difference from the earlier shift is applied, so repeated calls do not add up. If a
    // fourth such hero comes, the shift falls from 100 to 45 and the list moves by -55.
    list->setPosition(list->getPosition() + Vec2{free - std::exchange(m_heroesMoved, free), 0});
}

float BattleMainUI::emptyPartOfDrawer() const
{
    const ListView* list = m_others.view();
    return list ? std::max(0.f, list->getContentSize().w - widthOf(*list)) : 0;
}

void BattleMainUI::fitDrawer() // it covers no more of the field than its heroes need
{
    Node* panel = ui.find(Name<>("m_pDefenderHeroPanel"));
    // A shut drawer is left alone; onArrowBtnClicked measures it again when it opens.
    if (!panel || !m_isDrawerOpen) return;
    const float hidden = emptyPartOfDrawer();
    // Moves by the change alone: when the hidden part shrinks from 300 to 200, the panel comes 100
    // to the left.
    panel->setPosition(panel->getPosition() + Vec2{hidden - std::exchange(m_drawerHidden, hidden), 0});
}

static void showTime(Controls& ui, int seconds)
{
    char text[16];
    // Hours are cut off, so 3725 seconds read 02:05.
    std::snprintf(text, sizeof text, "%02d:%02d", seconds / 60 % 60, seconds % 60);
    ui.text("m_pTimeLab", own, text);
}

void BattleMainUI::updateData()
{
    const StageBattle* stage = logic().getStage();
    if (!stage) return;
    const Battle& battle = stage->battle;
    if (const int sec = logic().getShownSec(); std::exchange(m_shownSec, sec) != sec) showTime(ui, sec);
    // New cells are added before the refresh, so they get their health in the same pass.
    addMissing();
    updateHeroes(battle);
    if (logic().getSetup().type == eBT_Boss) return updateBoss(battle);
    const float percents[] = {
        battle.data.getAttackerTroopsLeftHpPercent(), battle.data.getDefenderTroopsLeftHpPercent()};
    static constexpr const char *kBars[] = {"m_pLHpProgBar", "m_pRHpProgBar"},
                                *kTexts[] = {"m_pLHpLab", "m_pRHpLab"};
    for (const int side : {0, 1}) {
        // Compared as whole hundredths, 57.237 becoming 5724, so that smaller changes cause no
        // redraw.
        const int hundredths = int(std::lround(percents[side] * 100));
        if (std::exchange(m_shownHp[side], hundredths) == hundredths) continue;
        ui.percent(kBars[side], percents[side]);
        ui.text(kTexts[side], own, percents[side]);
    }
}

void BattleMainUI::updateHeroes(const Battle& battle)
{
    // The casts rely on what was put in: addMissing adds nothing but hero cells to these two
    // lists, and initControls nothing but strategy cells to the third.
    for (const List* list : {&m_own, &m_others})
        if (const ListView* view = list->view())
            for (Widget* item : view->getItems())
                static_cast<BattleHeroMPItem*>(item)->refresh(battle);
    if (const ListView* view = m_strategies.view())
        for (Widget* item : view->getItems())
            static_cast<BattleMiceCell*>(item)->refresh(battle);
}

void BattleMainUI::updateBoss(const Battle& battle)
{
    const auto* boss = dynamic_cast<const BattleBossAgent*>(battle.data.getBoss());
    if (!boss) return;
    if (std::exchange(m_bossLevel, boss->getLevel()) != boss->getLevel())
        ui.text("m_pBossNameLab", own, boss->getLevel());
    const auto& data = boss->getFightData();
    ui.text("m_pHpLab_2", own, getFormatCount(data.amount), getFormatCount(data.maximum));
    const auto* row = World_bossXml::singleton().getCellByIndex(0);
    const int64_t perBar = row ? row->HP_num : 0;
    // Without a usable size for one bar, a single bar stands for the whole health.
    if (perBar < 1) return ui.percent("m_pHpProgBar_1", float(data.amount), float(data.maximum));
    // Rounded up, so a bar that has been begun counts: with 1000 per bar, 2500 left makes 3 bars,
    // 2000 makes 2, and 0 makes none.
    const int bars = int((data.amount + perBar - 1) / perBar);
    if (std::exchange(m_barsLeft, bars) != bars) {
        ui.text("m_pHpLab_1", own, bars);
        const auto paint = [&](const char* name, int number) {
            if (LoadingBar* bar = ui.find(Name<LoadingBar>(name)))
                bar->setPicture("pmrt_new/ui3/battle/battle_boss_hp_bar_" + std::to_string(number) + ".png");
        };
        // Three pictures take turns. With 3 bars left, number 1 lies in front and number 3 behind;
        // with 2 left, number 3 comes to the front, so the bar that was behind seems to move up.
        paint("m_pHpProgBar_1", bars % 3 + 1);
        paint("m_pHpProgBar_2", (bars + 2) % 3 + 1); // what comes when this one is empty
        ui.show("m_pHpProgBar_2", bars > 1);
        ui.percent("m_pHpProgBar_2", 100);
    }
    const auto inBar = double(data.amount - (bars - 1) * perBar);
    // What is left in the front bar: 2500 with 3 bars of 1000 gives 500, or 50 percent. At zero
    // health there are 0 bars and the formula would give a full one, hence the test.
    const float percent = data.amount > 0 ? float(inBar * 100 / double(perBar)) : 0;
    ui.percent("m_pHpProgBar_1", percent < 100 ? std::min(percent, 99.99f) : 100);
}

void BattleMainUI::setTroopChecked(int troop, bool checked)
{
    if (const ListView* view = m_own.view())
        for (Widget* item : view->getItems()) {
            auto& hero = *static_cast<BattleHeroMPItem*>(item);
            // One hero at most is marked. Unchecking clears the whole list, whichever troop is
            // named.
            hero.setChecked(checked && hero.getTroop() == troop);
        }
}

void BattleMainUI::showAutomatic(bool on)
{
    ui.show("m_pAutoOnIcon", on);
    ui.show("m_pAutoOffIcon", !on);
}

void BattleMainUI::onArrowBtnClicked()
{
    Node* panel = ui.find(Name<>("m_pDefenderHeroPanel"));
    const Node* mark = ui.find(Name<>("m_pShinkTagNode"));
    if (!panel || !mark) return;
    if (!m_isDrawerOpen) m_drawerHidden = emptyPartOfDrawer(); // others may have come while it was shut
    // Shutting leaves the strip up to the mark in view. A panel 600 wide with 200 hidden and the
    // mark at 40 travels 360.
    const float way = panel->getContentSize().w - m_drawerHidden - mark->getPosition().x;
    m_isDrawerOpen = !m_isDrawerOpen;
    // The move is relative, so a second tap on the way would start from the wrong place. The
    // button comes back when the move has ended.
    ui.enable("m_pArrowBtn", false);
    if (Node* arrow = ui.find(Name<>("m_pArrowImg"))) arrow->setScale(m_isDrawerOpen ? 1.f : -1.f, 1);
    panel->runAction(act::sequence(
        act::easeOut(act::moveBy(0.3f, {m_isDrawerOpen ? -way : way, 0})),
        act::call([this] { ui.enable("m_pArrowBtn", true); })));
}

// Ways out and the tutorial

void BattleMainUI::askToLeave()
{
    if (logic().getState() != LogicBattle::State::Fighting) return;
    // Paired with the resume in the callback below, which runs whatever the answer is.
    logic().pause();
    const bool isBoss = logic().getSetup().type == eBT_Boss;
    m_question = CMessageBoxMgr::singleton().showConfirm(
        {.text = isBoss ? "battle_leave_boss" : "tower_defense_battle_back_warning",
         .stands = [] { return logic().getState() == LogicBattle::State::Fighting; },
         .buttonText = "item_pop_btn_01"},
        [this](eMessageBoxEvent event) {
            // Cleared first, so that stopAsking does not close a box that has already been
            // answered.
            m_question = nullptr;
            logic().resume();
            if (event == kBoxConfirmed) logic().requestQuitBattle();
        });
}

void BattleMainUI::stopAsking()
{
    if (m_question) m_question->closeDirectly();
}

void BattleMainUI::setUseMiceGuideVisible(bool visible)
{
    m_isGuided = visible;
    if (visible) m_isMiceUsed = false;
    ui.show("m_pMiceGuideRoot", visible);
    Node* root = ui.find(Name<>("m_pMiceGuideRoot"));
    // The finger is made the first time it is needed; afterwards its root is just shown and
    // hidden.
    if (visible && root && root->getChildren().empty()) IEffect::createFromID(kEffectFinger, root);
}

void BattleMainUI::getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found)
{
    if (name != "m_pMiceListView") return UniqueDialog::getWidgetAsync(name, found);
    const ListView* view = m_strategies.view();
    // With no strategy in the list, the callback is not called at all.
    if (view && !view->getItems().empty()) found(view->getItems().back());
}
