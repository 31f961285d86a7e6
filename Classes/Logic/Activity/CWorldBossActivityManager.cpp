#include "Logic/Activity/CWorldBossActivityManager.h"

#include "Base/Plausible.h"
#include "Config/Xml/WorldBoss.h"
#include "Protocol/WorldBossMsg.h"

void CWorldBossActivityManager::init()
{
    receive(&CWorldBossActivityManager::onConfig);
}

void CWorldBossActivityManager::onConfig(const CMSG_SYNC_WORLD_BOSS_ACTION_CONFIG& m)
{
    const auto* row = World_bossXml::singleton().getCellByIndex(0);
    const int64_t pauseSec = std::max(0, m.restSeconds);
    m_state.times = {
        .begin = plausible(m.firstRoundStart),
        .end = plausible(m.eventEndTime),
        .roundSec = std::max(0, m.battleSeconds),
        .pauseSec = pauseSec,
        .afterSec = std::min<int64_t>(pauseSec, row ? row->show_time : 0)}; // for the rewards
}

CWorldBossActivityManager::Entry CWorldBossActivityManager::canEnterBattleScene() const
{
    const auto round = getActivityStage();
    if (!round.isRunning()) return Entry::Closed;
    const auto* row = World_bossXml::singleton().getCellByIndex(0);
    return round.secondsLeft() > (row ? row->comein_times : 0) ? Entry::Open : Entry::TooLate;
}
