/*
 * Holds what the server tells about the buildings of the player's league and derives from it what
 * can be shown: states, requirements, growing values, shrinking stocks and gathered amounts.
 * Requests return nothing; the answers arrive in the handlers, which store them in m_state and
 * then signal. For values that change with time the state keeps a starting point, a rate and a
 * time, from which the methods compute the present one. The table row of a territory supplies its
 * type and limits. Leaving the league clears everything.
 */
#include "Logic/Dominion/CDominionBuildingManager.h"

#include "Config/Global.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/League/CLeagueTechManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/ExpeditionArmy.h"
#include "Logic/Tip.h"

#include <set>

static const auto* findRow(int territory)
{
    return Alliance_territoryXml::singleton().getCellByKey(territory);
}

void CDominionBuildingManager::init()
{
    using Self = CDominionBuildingManager;
    receive(
        &Self::onOperated, &Self::onBuildings, &Self::onStored, &Self::onDetail, &Self::onStorage,
        &Self::onAdded, &Self::onUpdated, &Self::onDeleted, &Self::onStoreNum, &Self::onCollectTime,
        &Self::onDestructionTime);
    listen(leagues().left, [this] {
        m_state = {};
        buildingsChanged();
    });
}

void CDominionBuildingManager::onNewDay() // a storehouse takes more again
{
    const auto* seen = findRow(m_state.detail.territoryId);
    if (seen && seen->building_type == kStorehouse) m_state.detail.secondAmount = 0;
    if (std::exchange(m_state.storage.storedToday, 0)) storageCame();
}

// Tables

std::vector<int> CDominionBuildingManager::getAllGuildBuildingTypes()
{
    std::set<int> types;
    for (const auto* row : Alliance_territoryXml::singleton().getDataArr())
        types.insert(row->building_type);
    return {types.begin(), types.end()};
}

std::vector<int> CDominionBuildingManager::getTerritorsByType(int type)
{
    std::vector<int> territories;
    for (const auto* row : Alliance_territoryXml::singleton().getDataArr())
        if (row->building_type == type) territories.push_back(row->ID);
    return territories;
}

const Alliance_iconXml::Head* CDominionBuildingManager::getTerritorIconInfo(int territory)
{
    // The icon heads are keyed by the territory number without its last two digits: 305 looks up
    // 3.
    return Alliance_iconXml::singleton().getHeadByKey(territory / 100);
}

std::vector<CDominionBuildingManager::Requirement> CDominionBuildingManager::getRequirements(int territory)
{
    const auto* row = findRow(territory);
    if (!row) return {};
    const SLeagueInfo& league = leagues().getLeague();
    const Requirement all[] = {
        {"guild_building_conditon_fort", "icons/castle.png", singleton().getBuildingNum(kFort),
         row->conditions},
        {"guild_building_conditon_mem_num", "icons/friends.png", league.memberCount, row->number},
        {"guild_building_conditon_power", "icons/power.png", int64_t(league.power), row->power},
        {"guild_building_conditon_science", "icons/research_flask.png",
         CLeagueTechManager::singleton().getCurAllTotalLevel(), row->star}};
    std::vector<Requirement> needed;
    // A demand of 0 is no condition and is left out, so a row without demands gives an empty list
    // and getSelfBuildingState finds nothing that locks it.
    std::ranges::copy_if(
        all, std::back_inserter(needed), [](const Requirement& one) { return one.needs > 0; });
    return needed;
}

// States

bool CDominionBuildingManager::SGuildBuildingState::isCanBuild() const
{
    return stateKind == kGrows || stateKind == kIsRepaired || stateKind == kGrowsDefended ||
        stateKind == kRepairedDefended;
}

static bool isTaken(const SLeagueBuildSynInfoBase& building) // by another league
{
    // An occupier of 0 means that nobody holds it, and an occupier equal to the owner is no
    // conquest.
    return building.occupierLeagueId && building.occupierLeagueId != building.ownerLeagueId;
}

static int stateOfFort(const SLeagueBuildSynInfoBase& fort, int64_t valueMax)
{
    using Manager = CDominionBuildingManager;
    // Without an army buildingValue decides first. With a maximum of 10,000, a value of 4000 and
    // buildState 2 the fort is kIsRepaired; with a strength of 500 and no foreign occupier it
    // would be kRepairedDefended.
    if (fort.strengthValue < 1) {
        if (fort.buildingValue >= valueMax) return Manager::kStands;
        return fort.buildState == 2 ? Manager::kIsRepaired : Manager::kGrows;
    }
    // Asked before buildState, so a fort held by another league's army shows as occupied, whatever
    // work is going on in it.
    if (isTaken(fort)) return Manager::kIsOccupied;
    return fort.buildState == 1 ? Manager::kGrowsDefended
        : fort.buildState == 2  ? Manager::kRepairedDefended
        : fort.buildState == 3  ? Manager::kIsDefended
                                : Manager::kStands;
}

CDominionBuildingManager::SGuildBuildingState CDominionBuildingManager::getBuildingState(
    const Building& building, size_t collectors)
{
    const auto* row = findRow(building.territoryId);
    if (!row) return {};
    SGuildBuildingState state{building.territoryId, row->building_type, kStands};
    state.isBuilt = building.buildState == 2 || building.buildState == 3;
    const bool hasArmy = building.strengthValue >= 1;
    // Each type has its own reading: a fort goes by value and army, the others by isBuilt, and a
    // finished mine counts as used when an army or a gatherer is there. Other finished buildings
    // keep kStands.
    if (row->building_type == kFort)
        state.stateKind = stateOfFort(building, row->building_value_max);
    else if (!state.isBuilt)
        state.stateKind = hasArmy ? kGrowsDefended : kGrows;
    else if (row->building_type == kMine && (hasArmy || collectors))
        state.stateKind = kIsUsed;
    const auto* look = getTerritorIconInfo(building.territoryId);
    const auto* text = look ? look->getCellByKey(state.stateKind) : nullptr;
    if (text) state.stateTid = text->status_desc;
    return state;
}

CDominionBuildingManager::SGuildBuildingState CDominionBuildingManager::getBuildingState(
    const Detail& detail, uint64_t owner, size_t collectors)
{
    // The owner comes from the caller, because isTaken needs it to tell a foreign occupier from
    // the league that owns the building.
    return getBuildingState(
        Building{
            .ownerLeagueId = owner,
            .occupierLeagueId = detail.occupierLeagueId,
            .territoryId = detail.territoryId,
            .strengthValue = detail.strengthValue,
            .buildingValue = detail.buildingValue,
            .buildState = detail.buildState},
        collectors);
}

CDominionBuildingManager::SGuildBuildingState CDominionBuildingManager::getSelfBuildingState(
    int territory) const
{
    if (const Building* own = getSelfBuildingInfo(territory))
        return getBuildingState(*own, own->collectors.size());
    const auto* row = findRow(territory);
    if (!row) return {};
    // One mine blocks each further one, and this reason goes before unmet requirements.
    const bool isSecondMine = row->building_type == kMine && getBuildingNum(kMine) > 0;
    const bool isLocked = std::ranges::any_of(
        getRequirements(territory), [](const Requirement& one) { return one.has < one.needs; });
    return {territory, row->building_type, isSecondMine ? kOnlyOne : isLocked ? kLocked : kMayBuild};
}

static constexpr double kRateUnit = 10'000'000;

int64_t CDominionBuildingManager::secondsFor(int64_t value, uint64_t valueRate)
{
    // valueRate is in ten-millionths per second: a value of 500 at rate 20,000,000 takes 250
    // seconds. It must not be 0, since an infinite quotient does not fit an int64_t.
    return int64_t(double(value) * kRateUnit / double(valueRate));
}

int64_t CDominionBuildingManager::getValueNow(const Building& building)
{
    const auto* row = findRow(building.territoryId);
    // A stateTime of 0 means no known start, and a start ahead of the server clock also gives 0
    // seconds, so the value stays as sent.
    const int64_t value = building.buildingValue, since = int64_t(building.stateTime),
                  passed = since > 0 ? std::max<int64_t>(0, SSTimer::getServerTime() - since) : 0;
    // Rate 5,000,000 over 600 seconds changes the value by 300. The cap at 1e12 comes before the
    // cast, since a double too big for int64_t has no defined conversion.
    const auto change = int64_t(std::min(double(building.valueRate) * double(passed) / kRateUnit, 1e12));
    if (isTaken(building)) return std::max<int64_t>(0, value - change);
    // Growth stops at the table's maximum: 900 + 300 with a maximum of 1000 gives 1000. The outer
    // max keeps a value that is already above the maximum, and without a row the value stays.
    return std::max(value, std::min<int64_t>(value + change, row ? row->building_value_max : value));
}

int64_t CDominionBuildingManager::getStockNow(const Building& building)
{
    const int64_t since = int64_t(building.stateTime),
                  passed = since > 0 ? std::max<int64_t>(0, SSTimer::getServerTime() - since) : 0;
    // Amount and speed are in hundredths: 50,000 stored and a speed of 25 over 600 seconds give
    // 500 - 150 = 350.
    const double taken = double(building.collectSpeed) * double(passed) / 100;
    return std::max<int64_t>(0, int64_t(double(building.storedAmount) / 100 - taken));
}

const CDominionBuildingManager::Building* CDominionBuildingManager::getSelfBuildingInfo(int x, int y) const
{
    // The map is keyed by territory, so a place has to be searched for. The pointer leads into
    // m_state.buildings and must not be kept across a message that replaces or erases entries.
    for (const auto& [id, building] : m_state.buildings)
        if (building.posX == x && building.posY == y) return &building;
    return nullptr;
}

int CDominionBuildingManager::getBuildingNum(int type) const
{
    return int(std::ranges::count_if(m_state.buildings, [type](const auto& one) {
        const auto* row = findRow(one.first);
        return row && row->building_type == type;
    }));
}

int64_t CDominionBuildingManager::getMaxDefendSoldierNum() const
{
    const auto& rule = CGlobalConfig::singleton().Alliance;
    // The first fort is already covered by BaseNum: no fort and one fort give the same, three add
    // IncreaseNum twice.
    return rule.BaseNum + int64_t(std::max(0, getBuildingNum(kFort) - 1)) * rule.IncreaseNum;
}

bool CDominionBuildingManager::mayBuild() const
{
    return leagues().may(LeagueRight::Build);
}

// Requests

void CDominionBuildingManager::requestDetail(int territory, int x, int y) const
{
    send(CMSG_LEAGUE_BUILDING_DETAIL_REQUEST{
        .posX = uint16_t(x), .posY = uint16_t(y), .territoryId = territory});
}

const CDominionBuildingManager::Detail* CDominionBuildingManager::getLeagueBuildingDetail(int territory) const
{
    // Just the last detail is kept. Asking for another territory gives null, so the caller can't
    // mistake the former building for the one it is waiting for.
    return territory && m_state.detail.territoryId == territory ? &m_state.detail : nullptr;
}

void CDominionBuildingManager::operate(int operation, int territory, int x, int y) const
{
    if (mayBuild()) // still
        send(CMSG_LEAGUE_BUILDING_OPERAT_REQUEST{
            .operation = int8_t(operation),
            .territoryId = territory,
            .posX = uint16_t(x),
            .posY = uint16_t(y)});
}

void CDominionBuildingManager::requestStorage(int x, int y) const
{
    send(CMSG_STOREHOUSE_INFO_REQUEST{.posX = uint16_t(x), .posY = uint16_t(y)});
}

void CDominionBuildingManager::store(int x, int y, const std::vector<NumberValue64>& resources) const
{
    CMSG_STORE_RESOURCE_REQUEST request{.posX = uint16_t(x), .posY = uint16_t(y)};
    request.resources.assign(resources.begin(), resources.end());
    send(request);
}

void CDominionBuildingManager::takeOut(int x, int y, const std::vector<NumberValue64>& resources) const
{
    CMSG_GET_LEAGUEBUILD_RESOURCE_REQUEST request{.posX = uint16_t(x), .posY = uint16_t(y)};
    request.resources.assign(resources.begin(), resources.end());
    send(request);
}

void CDominionBuildingManager::requestCollectTime(int x, int y) const
{
    send(CMSG_LEAGUE_BUILD_COLLECT_TIME_REQUEST{.posX = uint16_t(x), .posY = uint16_t(y)});
}

bool CDominionBuildingManager::isTornDown(int x, int y) const
{
    constexpr int kFinished = 3;
    const Building* own = getSelfBuildingInfo(x, y);
    // A building gone from the list counts as torn down. One still listed counts when another
    // league occupies it and buildState isn't 3.
    return !own || (own->buildState != kFinished && isTaken(*own));
}

void CDominionBuildingManager::request_QUERY_lEAGUE_BUILD_DESTORY_INFO(int x, int y) const
{
    send(CMSG_QUERY_lEAGUE_BUILD_DESTORY_INFO{.posX = uint16_t(x), .posY = uint16_t(y)});
}

// Answers

void CDominionBuildingManager::onDestructionTime(const Destruction& m)
{
    m_state.destructions[{m.posX, m.posY}] = m;
    gatheringCame();
}

void CDominionBuildingManager::take(const Building& building)
{
    m_state.buildings[building.territoryId] = building;
    buildingsChanged();
}

void CDominionBuildingManager::onOperated(const CMSG_LEAGUE_BUILDING_OPERAT_RETURN& m)
{
    constexpr int kDemolish = 3;
    if (m.result != 1) return showTip({.textId = "place_item_ui_text7"});
    if (m.operation != kDemolish) {
        Building building = m.building; // the answer does not say whose it is
        building.ownerLeagueId = leagues().getLeagueId();
        building.leagueShortName = leagues().getShortName();
        return take(building);
    }
    m_state.buildings.erase(m.building.territoryId);
    buildingsChanged();
}

void CDominionBuildingManager::onBuildings(const CMSG_SELF_LEAGUEBUILD_SYNC& m)
{
    m_state.buildings.clear();
    for (const Building& building : m.buildings) {
        Building& own = m_state.buildings[building.territoryId] = building;
        // With a stateTime of 0, getValueNow and getStockNow would count no time as passed and
        // stand still, so the arrival of the list serves as the start.
        if (!own.stateTime) own.stateTime = uint64_t(SSTimer::getServerTime()); // the list comes without
    }
    buildingsChanged();
}

void CDominionBuildingManager::onDeleted(const CMSG_DELETE_LEAGUEBUILD& m)
{
    std::erase_if(m_state.buildings, [&](const auto& one) {
        return std::ranges::count(m.buildingIds, one.second.buildingId) > 0;
    });
    buildingsChanged();
}

void CDominionBuildingManager::onDetail(const Detail& m)
{
    m_state.detail = m;
    detailCame(m.territoryId);
}

int64_t CDominionBuildingManager::Storage::total() const
{
    int64_t all = 0;
    for (const auto& [resource, amount] : contents)
        all += amount;
    return all;
}

void CDominionBuildingManager::onStorage(const CMSG_STOREHOUSE_INFO_RETURN& m)
{
    // Replaces the whole storage, so a resource that the answer leaves out does not linger in
    // contents.
    m_state.storage = {int64_t(m.storehouseValue)};
    for (const NumberValue64& one : m.contents)
        m_state.storage.contents[int(one.id)] = one.value;
    storageCame();
}

void CDominionBuildingManager::onStored(const CMSG_STORE_RESOURCE_RETURN& m)
{
    constexpr int kFull = 2;
    if (m.result != 1)
        storeRefused(
            m.result == kFull ? "guild_building_view_store_fail_full" : "guild_building_view_store_fail");
}

void CDominionBuildingManager::onStoreNum(const CMSG_UPDATE_lEAGUE_BUILD_STORENUM& m)
{
    // The message's amount is written to every storehouse of the league, not to one territory.
    for (auto& [territory, building] : m_state.buildings)
        if (const auto* row = findRow(territory); row && row->building_type == kStorehouse)
            building.storedAmount = m.storedAmount;
    buildingsChanged();
}

// Gathering

int64_t CDominionBuildingManager::Gathering::now() const
{
    // Past endSec the amount stands still, and before beginSec the negative span counts as 0. With
    // 500 collected and perSec100 at 250, 600 seconds give 500 + 1500 = 2000.
    const int64_t until = std::min(SSTimer::getServerTime(), endSec);
    return collected + std::max<int64_t>(0, until - beginSec) * perSec100 / 100;
}

// The server tells the times; how much it will be follows from what the army can carry.
void CDominionBuildingManager::onCollectTime(const CMSG_LEAGUE_BUILD_COLLECT_TIME_RETURN& m)
{
    Gathering& own = m_state.gathering = {};
    if (!m.endTime) return gatheringCame(); // nobody of his is there
    own.endSec = int64_t(m.endTime);
    // With a bonusTime the counting starts there, on top of the bonus; otherwise it starts
    // duration before the end: an end of 10,000 and a duration of 3600 give 6400.
    own.beginSec = m.bonusTime ? int64_t(m.bonusTime) : own.endSec - m.duration;
    own.collected = m.bonusTime ? m.bonus / 100 : 0;
    const auto& armies = m_state.detail.queueList;
    // The army is looked up in the last detail received, so the detail of this building has to
    // come before its times; otherwise the rate stays at its default.
    const auto army = std::ranges::find(armies, GetMainPlayer()->getQoxID(), &LeagueBuildQueueInfo::playerId);
    const auto* row = findRow(m_state.detail.territoryId);
    if (army != armies.end() && row && own.endSec > own.beginSec) {
        ExpeditionArmy::Counts soldiers;
        for (const auto& one : army->armies)
            soldiers[int(one.soldierId)] += one.soldierCount;
        const int64_t room = ExpeditionArmy::getArmyLoad(soldiers, true) /
            ExpeditionArmy::getResourceWeight(row->resource_type);
        // Spreads the room still free over the time: room for 8000, 500 collected and 3000 seconds
        // give 7500 * 100 / 3000 = 250, or 2.5 a second. The condition above keeps the divisor
        // over 0.
        own.perSec100 = std::max<int64_t>(0, room - own.collected) * 100 / (own.endSec - own.beginSec);
    }
    gatheringCame();
}

MADE_HERE(CDominionBuildingManager);
