/*
 * Decides when each era opens and which of its steps a player can claim. Opening times are
 * computed on the client from the server's opening time, other events' schedules and config, while
 * the claimed steps come from the server. getState combines both with the castle's level, and the
 * tip is built on it. onInfo replaces the claimed set and onReward adds to it, showing the gains.
 */
#include "Logic/Activity/Gifts/CConquestEraManager.h"

#include "Base/DateTime.h"
#include "Config/Activity.h"
#include "Config/Client.h"
#include "Config/Global.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/TableDate.h"
#include "Logic/Activity/Wars/CBlackKnightActivityManager.h"
#include "Logic/Bag/Gains.h"
#include "Logic/CUserManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Empire/CEmpireBattleManager.h"
#include "Logic/PlayerUser.h"

void CConquestEraManager::init()
{
    receive(&CConquestEraManager::onInfo, &CConquestEraManager::onReward);
    listen(
        CBuildingDataManager::singleton().buildingChanged, [this](int) { changed(); }); // the castle's level
}

// The first time of the brave ones after the server began, unless that leaves it too little time to grow.
static int64_t braveBegin(int64_t serverBegin)
{
    const auto& rule = CClientGlobalConfig::singleton().ImperialBraveStartTime;
    const int64_t first = parseDateTime(rule.Start_Time),
                  cycle = int64_t(rule.Interval_Time) + rule.Cycle_Time;
    // A result of 0 lies in the past, so getDaysLeft then counts the era as open. The test also
    // keeps the remainder below from being negative or dividing by zero.
    if (serverBegin < first || cycle <= 0) return 0;
    // A server that opens exactly on a cycle's start has passed 0 and waits for the whole cycle.
    const int64_t passed = (serverBegin - first) % cycle, left = cycle - passed;
    // Example with Interval_Time 5 days, Cycle_Time 2 and a surplus limit of 3: a server opening
    // on day 6 of the cycle has 1 day left, which is too soon, so it waits 1 + 7 = 8 days. One
    // opening on day 4 waits just 3.
    const bool isTooSoon =
        passed >= rule.Interval_Time && left < CGlobalConfig::singleton().CycleSurplusTime.time;
    return serverBegin + left + (isTooSoon ? cycle : 0);
}

int CConquestEraManager::getDaysLeft(int era)
{
    enum {
        kKnights = 12,
        kBraveOnes = 13,
        kThrone = 14,
        kMigration = 15
    }; // all others are open from the first day
    const int server = GetMainPlayer()->getServerId();
    const auto* info = CUserManager::singleton().getServerInfo(server);
    // Without data on the server every era counts as open.
    if (!info) return 0;
    int64_t begin = 0;
    if (era == kKnights) begin = CBlackKnightActivityManager::singleton().getRoundAt(info->openTime).begin;
    if (era == kBraveOnes) begin = braveBegin(info->openTime);
    if (era == kMigration) begin = info->openTime + CGlobalConfig::singleton().Migrate.Time;
    if (era == kThrone) {
        using Throne = CEmpireBattleManager;
        const auto war = Throne::singleton().getDominionFightState(Throne::Target::Palace, server);
        // A war that has begun gives 0, which keeps the era open whatever beginSec says.
        begin = war.hasBegun ? 0 : war.beginSec;
    }
    // Rounds up, so one second left is still 1 day and 0 is reached only when the time has come.
    // Eras without a case above keep begin at 0 and are open.
    return int((std::max<int64_t>(0, begin - SSTimer::getServerTime()) + kDaySec - 1) / kDaySec);
}

int CConquestEraManager::getCurrentEra()
{
    int current = 0;
    for (const auto* era : EraXml::singleton().getDataArr())
        if (!getDaysLeft(era->ChapterID)) current = era->ChapterID;
    return current;
}

bool CConquestEraManager::isHadGotReward(int era, int step) const
{
    const auto* taken = lookUp(m_state.taken, uint16_t(era));
    return taken && taken->contains(uint16_t(step));
}

CConquestEraManager::State CConquestEraManager::getState(int era, const Step& step) const
{
    // The order matters: a locked era hides everything else, and a taken step stays Taken whatever
    // the castle's level.
    if (getDaysLeft(era)) return State::Locked;
    if (isHadGotReward(era, step.ID)) return State::Taken;
    return CBuildingDataManager::singleton().getHighestLvl(kCastle) < step.CityLv ? State::CastleTooLow
                                                                                  : State::Ready;
}

bool CConquestEraManager::isHaveCanGetRewardTip() const
{
    for (const auto* era : EraXml::singleton().getDataArr())
        for (const auto* step : era->getDataArr())
            if (getState(era->ChapterID, *step) == State::Ready) return true;
    return false;
}

bool CConquestEraManager::isGetAllReward() const
{
    // Compares totals only: two eras of 5 steps need 10 claimed ones. An empty table doesn't count
    // as finished.
    size_t all = 0, taken = 0;
    for (const auto* era : EraXml::singleton().getDataArr())
        all += era->getDataArr().size();
    for (const auto& [era, steps] : m_state.taken)
        taken += steps.size();
    return all && taken >= all;
}

void CConquestEraManager::onInfo(const CMSG_CONQUEST_ERA_INFO& m)
{
    m_state.taken = m.claimedRewards;
    changed();
}

void CConquestEraManager::onReward(const CMSG_CONQUEST_ERA_REWARD_RETURN& m)
{
    // A repeated answer finds the step already in the set, so its gains are not shown twice.
    const bool isNew = m_state.taken[m.eraId].insert(m.rewardId).second;
    changed();
    const auto* step = EraXml::singleton().getCellByKey(m.eraId, m.rewardId);
    if (!isNew || !step || step->Reward.empty()) return;
    std::vector<NumberValue> rewards;
    for (const auto& [item, count] : step->Reward)
        rewards.push_back({item, count});
    tellGains(rewards);
}

MADE_HERE(CConquestEraManager);
