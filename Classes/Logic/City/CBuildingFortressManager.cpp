/*
 * Reckons what waits for the player at the holds: full cycles since a hold's output time, tax
 * periods since the last tax, and rewards that the server lists in its record. The sums are not
 * stored but worked out at each call from that record, the buildings of CBuildingDataManager, the
 * config tables and the server time. init has to run first, as it takes in the server's messages
 * and listens for changed buildings. From then on one caller waits for the next cycle or tax, sets
 * itself anew and fires changed. Requests leave the record alone; it changes when an answer comes.
 */
#include "Logic/City/CBuildingFortressManager.h"

#include "Base/DateTime.h"
#include "Base/Plausible.h"
#include "Config/Global.h"
#include "Config/HoldCart.h"
#include "Config/Item.h"
#include "Config/Xml/Village.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Bag/Gains.h"
#include "Logic/Battle/LogicBattle.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Shares.h"

// Twelve hours: so long after the last event the record is asked for anew.
static constexpr int64_t kRefreshSec = 43'200;
static constexpr int kProducing = 2; // from this state on

namespace {
// The building belongs to CBuildingDataManager, so a Hold is for use within one call and is not to
// be kept. cycleSec comes straight from the table, and whoever divides by it guards against zero.
struct Hold {
    const CMainCityBuilding* building;
    int64_t cycleSec;
};
} // namespace

// Goes through the village table and not through the city, because village_id is also the
// building's position. Holds that are locked or below kProducing are left out.
static std::vector<Hold> producing()
{
    std::vector<Hold> holds;
    for (const auto* row : VillageXml::singleton().getDataArr()) {
        const auto* building = CBuildingDataManager::singleton().getBuilding(row->village_id);
        if (building && building->getCpartHappyState() >= kProducing)
            holds.push_back({building, row->village_income_time});
    }
    return holds;
}

using Reward = std::vector<Village_rewardXml::CREWARD>;

// State 2 takes the first reward list and state 5 the fourth; 1 or 6 falls outside and gives null.
// The pointer leads into the table's row, nothing is copied.
static const Reward* incomeOf(const Village_rewardXml::Cell* row, int happy) // of one cycle; null: nothing
{
    if (!row) return nullptr;
    const Reward* const rewards[] = {
        &row->village_reward_1, &row->village_reward_2, &row->village_reward_3, &row->village_reward_4};
    const int grade = happy - kProducing;
    return grade >= 0 && grade < int(std::size(rewards)) ? rewards[grade] : nullptr;
}

static const Reward* incomeOf(const CMainCityBuilding& hold)
{
    const auto* row = Village_rewardXml::singleton().getCellByKey(hold.getIndex(), hold.getLevel());
    return incomeOf(row, hold.getCpartHappyState());
}

// An id that the item table knows is an item, any other counts as a resource. A new id starts at
// zero, so repeated calls add up.
void HoldIncome::add(int id, int64_t amount)
{
    (ItemConfig::singleton().getItemInofByID(id) ? items : resources)[id] += amount;
}

void CBuildingFortressManager::init()
{
    using Self = CBuildingFortressManager;
    receive(
        &Self::onCMSG_CPART_BUILD_DATA_INFO, &Self::onCMSG_CPART_BUILD_EVENT_RETURN,
        &Self::onCMSG_CPART_BUILD_TAX_RETURN);
    // Other buildings of the city change too, but just positions in the village table can move the
    // next income.
    listen(CBuildingDataManager::singleton().buildingChanged, [this](int position) {
        if (VillageXml::singleton().getCellByKey(position)) waitForIncome();
    });
    listen(CBuildingDataManager::singleton().cityChanged, [this] { waitForIncome(); });
}

// The next cycle of a hold, or the next tax: then there is more to collect.
void CBuildingFortressManager::waitForIncome()
{
    const auto holds = producing();
    if (holds.empty()) return m_state.incomeDue.reset();
    int64_t runningSec = 0;
    recordCurGetItemsNum(&runningSec);
    // While no tax is running runningSec is 0, and the wait is at most one whole tax period.
    int64_t leftSec = CGlobalConfig::singleton().Village.Taxtime - runningSec;
    for (const Hold& hold : holds) {
        const int64_t cycle = std::max<int64_t>(1, hold.cycleSec);
        const int64_t since = SSTimer::getServerTime() - hold.building->getCpartOutputTime();
        // With a cycle of 600 and 1500 seconds gone, 300 are left. If the output time lies 50
        // seconds ahead, the first cycle is full in 650.
        leftSec = std::min(leftSec, since < 0 ? cycle - since : cycle - since % cycle);
    }
    if (!m_state.incomeDue)
        m_state.incomeDue = DelayCaller::create([this] {
            waitForIncome();
            changed();
        });
    // Seconds become milliseconds here, and the wait is at least one second.
    m_state.incomeDue->start(std::max<int64_t>(1, leftSec) * 1000);
}

void CBuildingFortressManager::answerEvent(int position, bool right) const
{
    send(CMSG_CPART_BUILD_EVENT_REQUEST{.position = int16_t(position), .wrongAnswer = !right});
}

void CBuildingFortressManager::startFight(int position) const
{
    LogicBattle::singleton().prepareVillageBattle(position, getEventID(position), [this](int village) {
        // The building is looked up when the battle calls back, as it may have changed since the
        // start. Just a hold in state 0 is unlocked; a fight over an event at an open one sends
        // nothing.
        const auto* building = CBuildingDataManager::singleton().getBuilding(village);
        if (building && !building->getCpartHappyState())
            send(CMSG_CPART_BUILD_UNLOCK_REQUEST{.position = int16_t(village)});
    });
}

int CBuildingFortressManager::getEventID(int position) const
{
    const auto event = m_state.info.events.find(int16_t(position));
    return event == m_state.info.events.end() ? 0 : event->second;
}

// Tries the city levels in table order and returns the first that has a row for this event.
int CBuildingFortressManager::getBattleEventToCastleLv(int eventId) const
{
    for (const auto* level : Village_event_1Xml::singleton().getDataArr())
        if (Village_event_1Xml::singleton().getCellByKey(level->village_event_1_city_lv, eventId))
            return level->village_event_1_city_lv;
    return 0;
}

// State 1 counts here although it brings nothing yet; producing asks for 2 or more.
int CBuildingFortressManager::getHaveFortressBuildingNum(int kind) const
{
    return int(std::ranges::count_if(VillageXml::singleton().getDataArr(), [kind](const auto* row) {
        const auto* building = CBuildingDataManager::singleton().getBuilding(row->village_id);
        return building && building->getBuildTpye() == kind && building->getCpartHappyState() != 0;
    }));
}

// With a Taxtime of 3600 and 10,000 seconds gone, 2 periods have passed and the running one is at
// 2800. maxitem caps the periods but not the running seconds. A last tax time of 0 or one in the
// future gives 0 for both, and a Taxtime of 0 is caught before the division.
int CBuildingFortressManager::recordCurGetItemsNum(int64_t* runningSec) const
{
    const auto& village = CGlobalConfig::singleton().Village;
    const int64_t since = SSTimer::getServerTime() - m_state.info.lastTaxTime;
    const bool hasBegun = m_state.info.lastTaxTime > 0 && since > 0 && village.Taxtime > 0;
    if (runningSec) *runningSec = hasBegun ? since % village.Taxtime : 0;
    return hasBegun ? int(std::min<int64_t>(since / village.Taxtime, village.maxitem)) : 0;
}

bool CBuildingFortressManager::isHaveAwardGet() const
{
    if (!m_state.info.rewards.empty()) return true;
    const auto holds = producing();
    // Taxes are paid per producing hold, so without one the passed periods are worth nothing.
    if (holds.empty()) return false;
    return recordCurGetItemsNum() > 0 || std::ranges::any_of(holds, [](const Hold& hold) {
               return SSTimer::getServerTime() - hold.building->getCpartOutputTime() >= hold.cycleSec;
           });
}

int64_t CBuildingFortressManager::getResNumByBuff(int id, int64_t amount)
{
    return ItemConfig::singleton().getItemInofByID(id) ? amount : withHarvestEffects(amount, id);
}

HoldIncome CBuildingFortressManager::getCapAndReward() const
{
    const auto& info = m_state.info;
    const auto holds = producing();
    // One entry for each hold in the same order. The loop below reads the cycles back from the
    // cart after load, so cart[i] must still belong to holds[i].
    std::vector<HoldCart::Hold> cart;
    for (const auto& [building, cycleSec] : holds) {
        const int64_t begin = building->getCpartOutputTime(), since = SSTimer::getServerTime() - begin;
        cart.push_back(
            {building->getBuildTpye(), begin, std::max<int64_t>(0, since) / std::max<int64_t>(1, cycleSec)});
    }
    HoldIncome income;
    income.used = info.usedCapacity + HoldCart::load(cart, info.capacity - info.usedCapacity);
    // A load beyond the capacity sets isFull, and used is then cut down to the capacity.
    income.isFull = income.used > info.capacity;
    if (income.isFull) income.used = info.capacity;
    for (const auto* waiting : {&info.rewards, &info.moreRewards})
        for (const auto& [id, amount] : *waiting)
            income.add(id, amount);
    const int periods = recordCurGetItemsNum();
    for (size_t i = 0; i < holds.size(); ++i) {
        const CMainCityBuilding& hold = *holds[i].building;
        const auto* row = Village_rewardXml::singleton().getCellByKey(hold.getIndex(), hold.getLevel());
        // Taxes do not depend on the cart: 3 of an item in the row make 6 after 2 periods, even if
        // the hold has no full cycle.
        if (row && periods)
            for (const auto& [id, amount] : row->reward_item)
                income.add(id, int64_t(amount) * periods);
        if (const auto* each = cart[i].cycles ? incomeOf(hold) : nullptr)
            for (const auto& [id, amount] : *each)
                income.add(id, getResNumByBuff(id, amount * cart[i].cycles));
    }
    return income;
}

HoldIncome::Amounts CBuildingFortressManager::getHourly(int kind) const
{
    HoldIncome income;
    for (const Hold& hold : producing()) {
        const auto* each = incomeOf(*hold.building);
        if (hold.building->getBuildTpye() != kind || hold.cycleSec <= 0 || !each) continue;
        // Multiplied before it is divided: 10 in 7200 seconds give 5 an hour, while 3600 / 7200
        // alone would be 0.
        for (const auto& [id, amount] : *each)
            income.add(id, getResNumByBuff(id, int64_t(amount) * 3600 / hold.cycleSec));
    }
    return income.resources;
}

// With a cycle of 600, a drive of 120 and 1700 seconds gone, 500 of the running cycle have passed:
// the cart drives and has 100 of 120 left. At 200 passed it fills for another 280 of 480. The
// guard wants a drive above 0 and below the cycle, which also keeps the modulo from a zero.
HoldCycle CBuildingFortressManager::getCycle(const CMainCityBuilding& hold)
{
    const auto* row = VillageXml::singleton().getCellByKey(hold.getIndex());
    const int64_t since = SSTimer::getServerTime() - hold.getCpartOutputTime();
    const int64_t cycle = row ? row->village_income_time : 0, drive = row ? row->village_transport_time : 0;
    if (hold.getCpartHappyState() < kProducing || drive <= 0 || drive >= cycle ||
        hold.getCpartOutputTime() <= 0 || since < 0)
        return {};
    const int64_t passed = since % cycle;
    const bool drives = passed >= cycle - drive;
    return {drives ? cycle - passed : cycle - drive - passed, drives ? drive : cycle - drive, drives};
}

// Level and state are given by the caller, so they need not be those of the building that stands
// there. 20 in a cycle of 7200 seconds make 240 a day. An id in both the income and the taxes gets
// two entries.
std::vector<NumberValue64> CBuildingFortressManager::getDaily(int position, int level, int happy)
{
    std::vector<NumberValue64> daily;
    const auto* row = Village_rewardXml::singleton().getCellByKey(position, level);
    const auto* village = VillageXml::singleton().getCellByKey(position);
    if (!row) return daily;
    const auto add = [&daily](const Reward& reward, int64_t cycleSec) {
        for (const auto& [id, count] : reward)
            daily.push_back({id, getResNumByBuff(id, count * kDaySec / std::max<int64_t>(1, cycleSec))});
    };
    if (const Reward* income = incomeOf(row, happy)) add(*income, village ? village->village_income_time : 0);
    add(row->reward_item, CGlobalConfig::singleton().Village.Taxtime);
    return daily;
}

// Adds up amounts of different resources, if holds of this kind bring more than one.
int64_t CBuildingFortressManager::getOneHourResCount(int kind) const
{
    int64_t sum = 0;
    for (const auto& [id, amount] : getHourly(kind))
        sum += amount;
    return sum;
}

void CBuildingFortressManager::onCMSG_CPART_BUILD_DATA_INFO(const CMSG_CPART_BUILD_DATA_INFO& m)
{
    m_state.info = m;
    // A last event time of 0, or one more than twelve hours ago, hands await a 0.
    const int64_t nextSec = int64_t(m.lastEventTime) + kRefreshSec;
    const bool isAwaited = nextSec > SSTimer::getServerTime(); // else the server lets none happen
    m_state.nextEvent.await(isAwaited ? nextSec : 0, [this] { requestSvrInfo(); });
    waitForIncome();
    changed();
}

void CBuildingFortressManager::onCMSG_CPART_BUILD_EVENT_RETURN(const CMSG_CPART_BUILD_EVENT_RETURN& m)
{
    m_state.info.questions = m.questions;
    bool isShown = false;
    // A listener that shows the answer sets isShown by reference, so the signal has to fire before
    // the rewards are sorted out. If nobody does, they are told as ordinary gains.
    eventAnswered(m, isShown);
    HoldIncome untold; // he has left
    for (const auto& [id, amount] : m.rewards)
        if (!isShown) untold.add(id, amount);
    tellGains(untold.items, untold.resources);
    changed();
}

void CBuildingFortressManager::onCMSG_CPART_BUILD_TAX_RETURN(const CMSG_CPART_BUILD_TAX_RETURN& m)
{
    SRewards came{.inDialog = true};
    for (const auto& [id, amount] : m.resources)
        came.rewards.push_back({SRewards::Attribute, id, amount});
    for (const auto& [id, amount] : m.items)
        came.rewards.push_back({SRewards::Item, id, amount});
    // An empty answer opens no dialog and does not count as collected, but changed still fires.
    if (!came.rewards.empty()) {
        ItemManager::singleton().rewardsCame(came);
        incomeCame();
    }
    changed();
}

MADE_HERE(CBuildingFortressManager);
