#include "Logic/Activity/Wars/CWorldBossActivityManager.h"

#include "Base/DateTime.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Bag/Gains.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/ReportEnd.h"
#include "Protocol/Account/ExtraAttributeMsg.h"

static constexpr int64_t kServerSlackSec = 3; // our clock must not be ahead of the server's

static const World_bossXml::Cell& event()
{
    static const World_bossXml::Cell s_none{};
    const auto* row = World_bossXml::singleton().getCellByIndex(0);
    return row ? *row : s_none;
}

void CWorldBossActivityManager::init()
{
    using Self = CWorldBossActivityManager;
    receive(&Self::onConfig, &Self::onStanding, &Self::onLevels, &Self::onAttacks, &Self::onReward);
}

unsigned CWorldBossActivityManager::getActivityID()
{
    return unsigned(event().ActivityID);
}

int CWorldBossActivityManager::getAttackMaxTimes()
{
    return event().max_attack;
}

int CWorldBossActivityManager::getNeededCastle()
{
    return event().lv;
}

CWorldBossActivityManager::Entry CWorldBossActivityManager::canEnterBattleScene() const
{
    const auto round = getActivityStage();
    if (!round.isRunning()) return Entry::Closed;
    return round.secondsLeft() > event().comein_times ? Entry::Open : Entry::TooLate;
}

const World_boss_setXml::Cell* CWorldBossActivityManager::getBoss() const
{
    return World_boss_setXml::singleton().getCellByKey(m_state.standing.bossId);
}

int64_t CWorldBossActivityManager::getAttackTimesRecorverLeftTime() const
{
    const int64_t left = m_state.attacks.recoverTime - SSTimer::getServerTime();
    return left > 0 ? left + kServerSlackSec : 0;
}

RewardSteps CWorldBossActivityManager::getKillRewards() const
{
    const auto phase = getActivityStage().phase;
    const bool isOpen = phase == EventPhase::Running || phase == EventPhase::Over;
    const auto* boss = getBoss();
    const int beaten = !isOpen || !boss ? 0 : isBossAlive() ? boss->lv - 1 : boss->lv;
    constexpr int kStages = 3;
    RewardSteps steps(beaten, isOpen ? uint32_t(m_state.standing.rewardMask) : 0);
    if (const auto* rewards = World_boss_rewardXml::singleton().getHeadByKey(kStages))
        for (const auto* row : rewards->getDataArr())
            if (!row->MarkAward.empty()) steps.add(row->MarkAward[0], row->MarkAward[0], row->MarkReward);
    return steps;
}

void CWorldBossActivityManager::request_WORLD_BOSS_ACTION_REWARD(int level) const
{
    send(CMSG_WORLD_BOSS_ACTION_REWARD_REQUEST{.level = level});
}

void CWorldBossActivityManager::change()
{
    changed();
    CActivityManager::singleton().refreshActivityTipNum();
}

void CWorldBossActivityManager::onConfig(const CMSG_SYNC_WORLD_BOSS_ACTION_CONFIG& m)
{
    constexpr int64_t kAlways = 365 * kDaySec; // he is announced as soon as he is known
    const int64_t pauseSec = std::max(0, m.restSeconds);
    m_state.times = {
        .begin = m.firstRoundStart,
        .end = m.eventEndTime,
        .roundSec = std::max(0, m.battleSeconds),
        .pauseSec = pauseSec,
        .beforeSec = kAlways,
        .afterSec = std::min<int64_t>(pauseSec, event().show_time)}; // for the rewards
    auto& list = CActivityManager::singleton();
    list.insertAction(
        {.activityId = getActivityID(), .firstRoundTime = m.firstRoundStart, .endTime = m.eventEndTime},
        {.tips = [this] { return getAvailableAwardNum(); }, .round = [this] { return getActivityStage(); }});
    askLevels();
    changed();
}

void CWorldBossActivityManager::askLevels()
{
    const auto phase = getActivityStage().phase;
    if (!SSTimer::getServerTime())
        m_state.timeKnown = awaitNextPhase({}, [this] { askLevels(); });
    else if (phase == EventPhase::Running || phase == EventPhase::Over)
        send(CMSG_WORLD_BOSS_LV_REWARD_INFO_REQUEST{});
}

void CWorldBossActivityManager::onStanding(const Standing& m)
{
    m_state.standing = m;
    change();
}

void CWorldBossActivityManager::onLevels(const CMSG_WORLD_BOSS_LV_REWARD_INFO_RETURN& m)
{
    m_state.standing.bossId = m.bossId;
    m_state.standing.bossHp = m.bossHp;
    m_state.standing.rewardMask = m.rewardMask;
    change();
}

void CWorldBossActivityManager::onAttacks(const CMSG_SYNC_WORLD_BOSS_ATTACK_TIMES& m)
{
    m_state.attacks = m;
    awaitAttack();
    changed();
}

void CWorldBossActivityManager::awaitAttack()
{
    m_state.recovery.reset();
    const int64_t now = SSTimer::getServerTime(),
                  left = m_state.attacks.recoverTime - now; // 0: it is due just now
    if (left < 0 || m_state.attacks.attackLeftTimes >= getAttackMaxTimes()) return;
    m_state.recovery =
        !now ? awaitNextPhase({}, [this] { awaitAttack(); }) : reportEnd(left + kServerSlackSec, [this] {
            send(CMSG_WORLD_BOSS_TIMES_CD_END{});
        }); // then it gives it
}

void CWorldBossActivityManager::onReward(const CMSG_WORLD_BOSS_ACTION_REWARD_RETURN& m)
{
    if (m.result) return; // nothing was given
    if (m.level >= 1 && m.level <= 32) m_state.standing.rewardMask |= int32_t(1u << (m.level - 1));
    change();
    for (const auto& step : getKillRewards().all())
        if (step.mark == m.level) flyGains(step.rewards);
}

MADE_HERE(CWorldBossActivityManager);
