/*
 * Shows the event's giant, his remaining strength, the best players and the own attempts, with a
 * second dialog for the rewards. The page asks the server when it opens and again when its clock
 * runs out; what the manager then holds is drawn by updatePageData, while the clock is also
 * renewed by the changed signal. Nothing is kept here about the fight itself: each redraw reads
 * the manager afresh. The rewards have their own listeners and close when the event's last phase
 * has passed.
 */
#include "UI/Competition/WoldbossActivityMainUI.h"

#include "Base/Format.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Activity/Wars/CWorldBossActivityManager.h"
#include "Logic/Battle/LogicBattle.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Activity/ActivityRushRankUI.h"
#include "UI/Activity/EventScreens.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Events/AcitiviRankMarkOrRankUI.h"
#include "UI/Foundation/Figures.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Layouts/CentreRow.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/Tips/CSystemTip.h"

static CWorldBossActivityManager& boss()
{
    return CWorldBossActivityManager::singleton();
}

void WoldbossActivityMainUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pAtkBtn", "Text_1", "Text_6");
    ui.click("m_pAtkBtn", [] {
        using Entry = CWorldBossActivityManager::Entry;
        // The button can be pressed before or after the time for fighting, so the manager decides,
        // and two of its answers end in a tip instead of a battle.
        const Entry entry = boss().canEnterBattleScene();
        if (entry == Entry::TooLate) return CSystemTip::showTid("champion_war_event_warzone_info_2");
        if (entry == Entry::Closed) return CSystemTip::showTid("champion_war_event_warzone_info_3");
        LogicBattle::singleton().prepareMonsterBossBattle();
    });
    ui.click("m_pRewardBtn", [] { showUniqueDialog<WoldbossActivityAwardUI>(); });
    ui.click("m_pHelpBtn", [] { callHelpUI("worldboss_event_help"); });
    listen(boss().changed, [this] { refreshActivityTime(); });
}

void WoldbossActivityMainUI::initControls()
{
    static constexpr Name<> kStage{"m_pMonsterBg"};
    Node* stage = ui.find(kStage);
    if (!stage) return;
    const Size size = stage->getContentSize();
    // The figure is made as high as the stage and stands at the middle of its lower edge.
    auto giant = makeFigure("people/boss_giant_idle.png", size.h);
    giant->setPosition({size.w / 2, 0});
    stage->addChild(giant);
}

void WoldbossActivityMainUI::initData(const NoData&)
{
    askServer(*this, [this] {
        boss().request_WORLD_BOSS_ACTION();
        // The wait is set up with each request, over the panel that the answer will fill.
        ui.await<CMSG_WORLD_BOSS_ACTION_RETURN>("Panel_RankCont");
    });
    refreshActivityTime();
    follow(*this, [this] { updatePageData(); });
}

void WoldbossActivityMainUI::updatePageData()
{
    const auto round = boss().getActivityStage();
    // The phase alone is not enough: until a boss is known there is no strength to show.
    ui.show("Panel_HP", round.isRunning() && boss().getBoss());
    ui.show("m_pBtmCont", round.isRunning());
    ui.show("m_pRedTipImg", boss().getAvailableAwardNum());
    showBoss();
    showPlaces();
    updateRecoverTimePanel();
}

void WoldbossActivityMainUI::refreshActivityTime()
{
    // The phase is the index, so the rows must stay in the order of EventPhase, and a new phase
    // needs a row. The first text names the phase, the second goes with its clock.
    static constexpr const char* kStages[][2] = {
        {"worldboss_event_time0", "event_clock_over"},
        {"worldboss_event_time3", "worldboss_event_time3_1"},
        {"worldboss_event_time1", "worldboss_event_time1_1"},
        {"worldboss_event_time2", "worldboss_event_time2_1"}};
    const auto round = boss().getActivityStage();
    const auto& [stage, clock] = kStages[int(round.phase)];
    ui.text("m_pAtivityStageLab", stage);
    // Without a next change there is nothing to count down to, and the text stands alone.
    if (!round.changesAt) return ui.text("m_pAtivityTimeLab", clock);
    constexpr int kServerSlackSec = 3; // it opens the gate a moment after the hour
    // With 10 seconds left before the start the clock runs for 13, so that the request at its end
    // does not come too early.
    const int slack = round.phase == EventPhase::Announced ? kServerSlackSec : 0;
    ui.countdown("m_pAtivityTimeLab", clock, round.secondsLeft() + slack, [this] {
        boss().request_WORLD_BOSS_ACTION(); // another boss, or the final places
        refreshActivityTime();
    });
}

void WoldbossActivityMainUI::showBoss()
{
    const auto* row = boss().getBoss();
    if (!row) return;
    // Never below 0, even if the last blow took more than he had.
    const int64_t hp = std::max<int64_t>(0, boss().getBossData().bossHp);
    constexpr float kLeast = 0.1f; // as long as he stands
    ui.text("m_pBossNameLab", own, tr(row->Name), row->lv);
    ui.text("m_pHpLab", own, getFormatCount(hp), getFormatCount(row->hp));
    // A boss with 500 of 1,000,000 left has 0.05 percent, which is raised to 0.1 so that the bar
    // does not look empty. At 0 it is empty. The test of row->hp also keeps a row without strength
    // from dividing by zero.
    ui.percent("m_pHpBar", hp && row->hp > 0 ? std::max(kLeast, float(hp) * 100 / float(row->hp)) : 0.f);
}

void WoldbossActivityMainUI::showPlaces()
{
    const auto& standing = boss().getBossData();
    const auto round = boss().getActivityStage();
    // The places stay on show after the fight, when they are final. The word that there are none
    // appears only while it runs.
    const bool isShown = (round.isRunning() || round.phase == EventPhase::Over) && !standing.rankList.empty();
    ui.show("Panel_RankCont", isShown);
    ui.showNone("m_pNoRank", round.isRunning() && !isShown, "Panel_RankCont");
    Refill places(m_places);
    for (const auto& place : standing.rankList)
        places.add<ActivityRushRankUIRankCell>(SRushPlace{
            .rank = place.rank + 1,
            .points = place.score,
            .name = place.playerName,
            .tag = place.leagueShortName,
            .isOwn = place.rank >= 0 && place.rank == standing.myRank,
            .isShort = true});
    const std::string tag = LeagueDataManager::singleton().getShortName(), name = GetMainPlayer()->getName();
    // A negative place means that the player is not in the ranking; otherwise 0 is shown as 1.
    if (standing.myRank < 0)
        ui.text("m_pSelfRankLvLab", "rank_list_myrank_over2");
    else
        ui.text("m_pSelfRankLvLab", own, standing.myRank + 1);
    // Without a league the name stands alone, as the other text would leave a gap for the tag.
    if (tag.empty())
        ui.plain("m_pSelfRankNameLab", name);
    else
        ui.text("m_pSelfRankNameLab", "rush_event_rank_league", tag, name);
    ui.text("m_pSelfRankKillLab", own, FormateNumber(standing.myScore));
}

void WoldbossActivityMainUI::updateRecoverTimePanel()
{
    const int needed = CWorldBossActivityManager::getNeededCastle();
    const bool isHighEnough = CBuildingDataManager::singleton().getHighestLvl(kCastle) >= needed;
    const int64_t waitSec = boss().getAttackTimesRecorverLeftTime();
    // Three things must hold at once: a high enough castle, an attempt left and a living boss. The
    // texts below explain the first two.
    ui.allow("m_pAtkBtn", isHighEnough && boss().getAttackLeftTimes() > 0 && boss().isBossAlive());
    // Either the level that is needed is shown, or the attempts; both never appear together.
    ui.show("m_pRequireLvLab", !isHighEnough);
    ui.text("m_pRequireLvLab", own, needed);
    ui.show("m_pAtkTimesLab", isHighEnough);
    ui.text(
        "m_pAtkTimesLab", own, boss().getAttackLeftTimes(), CWorldBossActivityManager::getAttackMaxTimes());
    ui.show("m_pRecoveTimeLab", isHighEnough && waitSec);
    // At 0 no attempt is on its way back, and no clock is started.
    if (waitSec) ui.countdown("m_pRecoveTimeLab", own, waitSec, {});
    constexpr float kBetween = 10;
    // Comes last, because the row is centred by what its texts now hold and by which of them are
    // shown.
    centreRow(ui, {"m_pAtkTimesLab", "m_pRecoveTimeLab"}, kBetween);
}

// Rewards

void WoldbossActivityAwardUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextBoss", "m_pTextRank");
    listen(boss().changed, [this] { refresh(); });
    listen(CActivityManager::singleton().listChanged, [this] {
        // The list changes for other reasons too, so the phase is compared with the one seen last,
        // and the new one is stored in the same step.
        const auto before = std::exchange(m_phase, boss().getActivityStage().phase);
        if (before == m_phase) return;
        before == EventPhase::Over ? closeUI() : refresh(); // nothing can be taken any more
    });
}

void WoldbossActivityAwardUI::initControls()
{
    m_tabs.choose(0);
    // Stored at the start, so the first change of the list is measured against the phase in which
    // the dialog opened.
    m_phase = boss().getActivityStage().phase;
    if (m_phase == EventPhase::Running || m_phase == EventPhase::Over)
        askServer(*this, [] { boss().request_WORLD_BOSS_ACTION(); }); // others may have beaten him
}

void WoldbossActivityAwardUI::refresh()
{
    // The first tab has steps to be claimed, each by its level; the other is a plain table of
    // places and what they bring.
    if (m_tabs.current() == 0)
        return fillSteps(
            m_rewards, boss().getKillRewards(),
            [](const RewardStep& step) { return FilledText("worldboss_event_reward_boss", step.mark); },
            [](int level) { boss().request_WORLD_BOSS_ACTION_REWARD(level); });
    m_rewards.clear();
    constexpr int kPlaces = 2;
    // The reward table holds several groups under keys; the places are in group 2. If it is
    // missing the list stays empty.
    const auto* places = World_boss_rewardXml::singleton().getHeadByKey(kPlaces);
    if (!places) return;
    for (const auto* row : places->getDataArr()) {
        if (row->MarkAward.empty()) continue;
        // The second number is the first place behind the group: 4 and 11 mean places 4 to 10. A
        // single number means that place alone, so 1 gives 1 to 1.
        const int first = row->MarkAward[0],
                  behind = row->MarkAward.size() > 1 ? row->MarkAward[1] : first + 1;
        m_rewards.add<AcitiviRankMarkOrRankUI>(rankRow(first, behind - 1, toRewards(row->MarkReward)));
    }
}

// The event's number may be 0 when there is none, so an event of 0 is refused before comparing.
static const EventScreen s_boss(
    [](unsigned event) { return event && event == CWorldBossActivityManager::getActivityID(); },
    [](unsigned) { showUniqueDialog<WoldbossActivityMainUI>(); });
