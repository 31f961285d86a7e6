/*
 * Keeps the traps a player owns and the one order being made, as the server tells them, and works
 * out limits and times from the configuration tables. The send methods only ask: counts and order
 * stay as they are until onMsgUpdate writes them. It then restarts the timer, signals trapsChanged
 * and has the device notification renewed from the same state. The other answers signal, show a
 * tip or hand out a refund.
 */
#include "Logic/Soldier/CTrapManager.h"

#include "Config/Building.h"
#include "Config/Text.h"
#include "Engine/Core/KeyValueStore.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Shares.h"
#include "Logic/Tip.h"

#include <cmath>

static constexpr int kTrapNotification = 5;
static constexpr char kHistoryKey[] = "trap-build-num";

static const TrapConfig* rowOf(int trap)
{
    return CTrapConfigManager::singleton().getTrap(trap);
}

CTrapManager::CTrapManager() : INotifyMsgListioner(kTrapNotification) {}

void CTrapManager::init()
{
    using Self = CTrapManager;
    receive(
        &Self::onMsgUpdate, &Self::onMsgEnd, &Self::onItemSpeedUpEnd, &Self::onMsgTip,
        &Self::msgDestoryReturn);
}

void CTrapManager::OnGameReloaded()
{
    // Drops the timer and the cached history along with the counts, so getHistoryNum reads the
    // store again under the key of whoever plays then.
    m_state = {};
}

int CTrapManager::getTrapNum(int trap) const
{
    return lookUp(m_state.traps, trap, 0);
}

int CTrapManager::getAllTrapNum() const
{
    int sum = 0;
    for (const auto& [trap, count] : m_state.traps)
        sum += count;
    return sum;
}

int64_t CTrapManager::getRemainTime() const
{
    return std::max<int64_t>(0, m_state.endSec - SSTimer::getTimeCountSEC());
}

int64_t CTrapManager::secondsFor(int trap, int count)
{
    constexpr int kEffectTrapSpeed = 113;
    const auto* row = rowOf(trap);
    // The product is rounded up before the effect applies: 7.5 seconds go in as 8. An unknown trap
    // takes 0.
    return row
        ? GetMainPlayer()->getTimeSpeed(kEffectTrapSpeed, unsigned(std::ceil(float(count) * row->time)))
        : 0;
}

RunningJob CTrapManager::job() const
{
    // getAllTime reckons with the effects of this moment, which may have changed since the order
    // began. The larger number keeps the total from falling below what is left: 600 seconds left
    // against a reckoned 500 gives 600.
    return getRemainTime() ? RunningJob{m_state.endSec, std::max(getAllTime(), getRemainTime())}
                           : RunningJob();
}

int CTrapManager::getConfigMaxCapacity()
{
    constexpr int kEffectMoreTraps = 114;
    const int wall = CBuildingDataManager::singleton().getHighestLvl(kWall);
    const auto* row = CBuildingFunctionConfig::singleton().getWallFunction(kWall, wall);
    // Effects count in ten-thousandths: a capacity of 1000 with an effect of 2500 becomes 1000 x
    // 1.25 = 1250.
    return row ? int(withEffects(row->max_capacity, {kEffectMoreTraps})) : 0;
}

int CTrapManager::getTrapMaxCapacity() const
{
    // Traps still being made aren't deducted. The floor of 0 matters when the capacity sinks below
    // what he owns.
    return std::max(0, getConfigMaxCapacity() - getAllTrapNum());
}

int CTrapManager::getCreateMaxSortId()
{
    const int workshop = CBuildingDataManager::singleton().getHighestLvl(kTrapWorkshop);
    const auto* row = CBuildingFunctionConfig::singleton().getTrapFunction(kTrapWorkshop, workshop);
    return row ? row->effect : -1;
}

int CTrapManager::getCreateMaxTrapId()
{
    const int sortId = getCreateMaxSortId();
    return sortId < 0 ? -1 : CTrapConfigManager::singleton().getTrapID(sortId);
}

int CTrapManager::getBuildingLvlByTrapId(int trap)
{
    const auto* row = rowOf(trap);
    // Stops at the first level without a row. If levels 1 to 3 have the effects 1, 1 and 3, a trap
    // with sort_id 2 comes with level 3.
    for (int level = 1; row; ++level) {
        const auto* workshop = CBuildingFunctionConfig::singleton().getTrapFunction(kTrapWorkshop, level);
        if (!workshop) break;
        if (workshop->effect >= row->sort_id) return workshop->level; // a level may bring several
    }
    return -1;
}

// What he did before

int CTrapManager::getHistoryNum()
{
    auto& count = m_state.historyNum;
    if (!count) count = KeyValueStore::singleton().getInt(GetMainPlayer()->getKey(kHistoryKey));
    return *count;
}

void CTrapManager::saveRecordBuildNum(int count)
{
    if (getHistoryNum() == count) return;
    m_state.historyNum = count;
    KeyValueStore::singleton().setInt(GetMainPlayer()->getKey(kHistoryKey), count);
}

int CTrapManager::getDefaultNum()
{
    constexpr int kBeginnersCastle = 5, kForBeginners = 10;
    const bool isBeginner = getHistoryNum() <= 0 && !m_state.buildNum && !getAllTrapNum() &&
        CBuildingDataManager::singleton().getHighestLvl(kCastle) <= kBeginnersCastle;
    return isBeginner ? kForBeginners : 0;
}

// Requests and answers

bool CTrapManager::sendNormalCreate(int trap, int count, std::optional<std::vector<NumberValue>> boxes)
{
    // Recorded before sending and whatever send returns, so getDefaultNum stops offering the
    // beginner's number after the first try.
    saveRecordBuildNum(1);
    CMSG_TRAP_BUILD request{.payment = 1, .trapId = trap, .count = count, .useItems = boxes.has_value()};
    if (boxes) request.items.assign(boxes->begin(), boxes->end());
    return send(request);
}

bool CTrapManager::sendGlodCreate(int trap, int count)
{
    saveRecordBuildNum(1);
    return send(CMSG_TRAP_BUILD{.payment = 2, .trapId = trap, .count = count, .useItems = 1});
}

void CTrapManager::onMsgUpdate(const CMSG_TRAP_CONSTRUCTOR_INFO& m)
{
    m_state.buildTrapId = m.buildingId;
    m_state.buildNum = m.buildingCount;
    m_state.endSec = SSTimer::getTimeCountSEC() + m.secondsLeft;
    // Merges: a trap that the message doesn't name keeps its count.
    for (const auto& [trap, count] : m.traps)
        m_state.traps[int(trap)] = count;
    m_state.end = nullptr;
    if (m.secondsLeft > 0) {
        m_state.end = DelayCaller::create([this] { trapsChanged(); });
        // Milliseconds in 64 bits: 30 days make 2,592,000,000, more than a 32-bit int holds.
        m_state.end->start(m.secondsLeft * 1000LL);
    }
    trapsChanged();
    onNotifyMessageChanged();
}

void CTrapManager::onMsgEnd(const CMSG_TRAP_BUILD_END_RETURN&)
{
    // With an order still on record the workshop isn't finished, so only the general signal goes
    // out.
    if (!m_state.buildNum) trapsFinished();
    trapsChanged();
}

void CTrapManager::onItemSpeedUpEnd(const CMSG_TRAP_ITEM_ACCELERATE_RETURN&)
{
    trapsChanged();
}

void CTrapManager::onMsgTip(const CMSG_TRAP_BUILD_END_TIP& m)
{
    const auto* row = rowOf(m.trapId);
    if (!row) return;
    showTip(
        {.textId = "build_note_pit_text",
         .values = {tr(row->pitfall_name), std::to_string(m.count)},
         .titleId = "build_note_pit_title",
         .image = row->pitfall_icon});
    if (!m_state.buildNum) trapsFinished();
    trapsChanged();
}

void CTrapManager::msgDestoryReturn(const CMSG_TRAP_DESTROY_RETURN& m)
{
    trapsChanged();
    const auto* row = rowOf(m.trapId);
    if (!row) return;
    SRewards back{.inDialog = true};
    for (const auto& [resource, amount] : row->cost)
        if (const int64_t half = int64_t(m.count) * amount / 2; half > 0)
            back.rewards.push_back({SRewards::Attribute, resource, half});
    if (!back.rewards.empty()) ItemManager::singleton().rewardsCame(back);
}

INotifyMsgListioner::Notifications CTrapManager::getNotifications() const
{
    const auto* row = rowOf(m_state.buildTrapId);
    if (!row || !m_state.buildNum) return {};
    return {
        {.afterSec = getRemainTime(), .values = {std::to_string(m_state.buildNum), tr(row->pitfall_name)}}};
}

MADE_HERE(CTrapManager);
