/*
 * Lays out the packets about league buildings as plain structs that start with length and id. One
 * building record serves several of them, and its four wire functions each pick the fields and the
 * order that a packet uses. A packet with a wire function of its own puts its header through
 * first, then its record or lists and whatever trails behind them. Two packets end with extra army
 * data, which can follow only once the lists that hold the armies are complete.
 */
#pragma once
#include "Protocol/Elements.h"
#include "Protocol/Map/MarchElements.h"

// 4300-4322: the buildings of a league on the map

struct SLeagueResourceInfo {
    int32_t valueA = 0, valueB = 0, valueC = 0;
    uint16_t valueD = 0;
    int32_t valueE = 0;
};
// No message sends it whole.
struct SLeagueBuildSynInfoBase {
    uint64_t buildingId = 0, ownerLeagueId = 0, occupierLeagueId = 0; // 0: nobody took it
    int32_t territoryId = 0;                                          // its row in alliance_territory.xml
    uint16_t posX = 0, posY = 0;
    int64_t strengthValue = 0;
    // Value, rate and stateTime belong together. A valueRate of 25,000,000 is 2.5 a second, so 60
    // seconds after stateTime the value has moved by 150.
    uint32_t buildingValue = 0; // at stateTime
    uint64_t valueRate = 0;     // in 10,000,000 seconds
    uint8_t buildState = 0;     // 1: under construction, 2 and 3: it stands
    uint64_t stateTime = 0;
    // In the same unit as collectSpeed, so the two divide without scaling: 10,000 left at a speed
    // of 250 last 40 seconds.
    uint64_t storedAmount = 0; // of a resource building: what is left, in hundredths
    uint64_t auxValue = 0;
    std::string leagueShortName;
    std::map<uint64_t, SLeagueResourceInfo> collectors; // by player
    uint64_t collectSpeed = 0;                          // hundredths a second
    int32_t effectValue = 0;                            // from 1: a battle is on
    uint8_t markByte = 0;
    // The order of the arguments is the layout of the packet and differs from the order of the
    // fields above, so moving one here shifts all that follow it.
    void wireOnMap(auto& w)
    {
        w(buildingId, territoryId, posX, posY, buildingValue, valueRate, buildState, strengthValue,
          ownerLeagueId, occupierLeagueId, storedAmount, collectSpeed, stateTime, leagueShortName, auxValue,
          effectValue);
    }
    // Has neither stateTime nor occupierLeagueId. In a fresh record both stay 0 after this, so
    // buildingValue comes without the time it counts from.
    void wireOwn(auto& w)
    {
        w(buildingId, territoryId, posX, posY, buildingValue, valueRate, buildState, strengthValue,
          storedAmount, ownerLeagueId, leagueShortName);
    }
    // Leaves out collectSpeed and effectValue. Copying such a record whole over a known building
    // would set both back to 0. Here strengthValue stands before buildingValue, not behind
    // buildState.
    void wireChange(auto& w)
    {
        w(buildingId, territoryId, ownerLeagueId, occupierLeagueId, posX, posY, strengthValue, buildingValue,
          valueRate, buildState, stateTime, storedAmount, auxValue, leagueShortName);
    }
    // Carries no buildingId, so the building has to be found by territoryId or position.
    void wireResult(auto& w) { w(territoryId, posX, posY, buildingValue, strengthValue, buildState); }
};
struct LeagueBuildQueueInfo { // a player's army at a building
    uint64_t playerId = 0;
    uint16_t marchQueueId = 0;
    uint32_t headId = 0;
    std::string playerName, leagueShortName;
    std::vector<SMarchArmyInfo> armies;
    std::map<int32_t, int64_t> resources;
};

struct CMSG_LEAGUE_BUILDING_OPERAT_REQUEST {
    uint16_t length = 0, id = 4300;
    int8_t operation = 0; // 1: build, 3: demolish
    int32_t territoryId = 0;
    uint16_t posX = 0, posY = 0;
};
struct CMSG_LEAGUE_BUILDING_OPERAT_RETURN {
    uint16_t length = 0, id = 4301;
    int8_t operation = 0;
    uint8_t result = 0; // 1: success
    SLeagueBuildSynInfoBase building;
    void wire(auto& w)
    {
        w(length, id, operation, result);
        building.wireResult(w);
    }
};
struct CMSG_LEAGUEBUILD_SYNC {
    uint16_t length = 0, id = 4302;
    std::vector<SLeagueBuildSynInfoBase> buildings;
    uint32_t serverId = 0;
    // The count goes before the records and serverId behind them, so the server is known only
    // after the whole list has been read.
    void wire(auto& w)
    {
        w(length, id);
        w.count(buildings);
        w.each(buildings, [&](auto& building) { building.wireOnMap(w); });
        w(serverId);
    }
};
struct CMSG_SELF_LEAGUEBUILD_SYNC {
    uint16_t length = 0, id = 4303;
    std::vector<SLeagueBuildSynInfoBase> buildings;
    void wire(auto& w)
    {
        w(length, id);
        w.count(buildings);
        w.each(buildings, [&](auto& building) { building.wireOwn(w); });
    }
};
struct CMSG_STORE_RESOURCE_REQUEST {
    uint16_t length = 0, id = 4304;
    uint16_t posX = 0, posY = 0;
    List8<NumberValue64> resources;
};
struct CMSG_STORE_RESOURCE_RETURN {
    uint16_t length = 0, id = 4305;
    uint8_t result = 0; // 1: success, 2: the storehouse is full
    List8<NumberValue64> resources;
};
struct CMSG_LEAGUE_BUILDING_DETAIL_REQUEST {
    uint16_t length = 0, id = 4306;
    uint16_t posX = 0, posY = 0;
    int32_t territoryId = 0;
};
struct CMSG_LEAGUE_BUILDING_DETAIL_RETURN {
    uint16_t length = 0, id = 4307;
    int32_t territoryId = 0;
    uint32_t buildingValue = 0;
    int64_t strengthValue = 0;
    uint64_t valueRate = 0, stateTime = 0, occupierLeagueId = 0;
    uint8_t buildState = 0;
    uint64_t storedAmount = 0, secondAmount = 0, auxValue = 0; // second: of a resource building its speed
    std::vector<LeagueBuildQueueInfo> queueList;
    int32_t defendingSoldiers = 0;
    // The queues must go through w before addArmies, which gathers pointers to the armies inside
    // them; on reading, queueList is still empty until then. Resizing queueList or its army
    // vectors afterwards would leave the pointers dangling. The extra army data comes last, behind
    // defendingSoldiers.
    void wire(auto& w)
    {
        w(length, id, territoryId, buildingValue, strengthValue, valueRate, stateTime, occupierLeagueId,
          buildState, storedAmount, secondAmount, auxValue, queueList, defendingSoldiers);
        std::vector<SMarchArmyInfo*> armies;
        addArmies(armies, queueList);
        wireArmyExtra(w, armies);
    }
};
struct CMSG_SYNC_ALL_LEAGUEBUILD_BATTLE_COUNT {
    uint16_t length = 0, id = 4308;
    uint16_t count = 0;
};
struct CMSG_GET_LEAGUEBUILD_RESOURCE_REQUEST {
    uint16_t length = 0, id = 4309;
    uint16_t posX = 0, posY = 0;
    List8<NumberValue64> resources;
};
struct CMSG_STOREHOUSE_INFO_REQUEST {
    uint16_t length = 0, id = 4310;
    uint16_t posX = 0, posY = 0;
};
struct CMSG_STOREHOUSE_INFO_RETURN {
    uint16_t length = 0, id = 4311;
    uint64_t storehouseValue = 0;
    List8<NumberValue64> contents;
};
struct CMSG_ADD_LEAGUEBUILD {
    uint16_t length = 0, id = 4312;
    SLeagueBuildSynInfoBase building;
    void wire(auto& w)
    {
        w(length, id);
        building.wireChange(w);
    }
};
// Same layout as CMSG_ADD_LEAGUEBUILD, so a change to wireChange alters both packets at once.
struct CMSG_UPDATE_LEAGUEBUILD {
    uint16_t length = 0, id = 4313;
    SLeagueBuildSynInfoBase building;
    void wire(auto& w)
    {
        w(length, id);
        building.wireChange(w);
    }
};
struct CMSG_DELETE_LEAGUEBUILD {
    uint16_t length = 0, id = 4314;
    std::vector<uint64_t> buildingIds;
};
struct CMSG_QUERY_LEAGUEBUILD_DEFEND_INFO {
    uint16_t length = 0, id = 4315;
    uint16_t posX = 0, posY = 0;
};
struct CMSG_SYNC_LEAGUEBUILD_DEFEND_INFO {
    uint16_t length = 0, id = 4316;
    uint16_t posX = 0, posY = 0;
    std::vector<SLeagueBattlePlayerInfoEx> defenders;
    uint32_t ignoredValue = 0;
    // Matched to defenders by index, but it travels as a list of its own, so compare both sizes
    // before using an index from one in the other.
    std::vector<uint32_t> marchStartTimes; // of each defender
    // As in the detail answer, the defenders have to be complete before pointers to their armies
    // are taken.
    void wire(auto& w)
    {
        w(length, id, posX, posY, defenders, ignoredValue, marchStartTimes);
        std::vector<SMarchArmyInfo*> armies;
        addArmies(armies, defenders);
        wireArmyExtra(w, armies);
    }
};
// Position, player and march queue together pick out one army, as a player may have more than one
// on the march.
struct CMSG_KICK_LEAGUE_BUILD_DEFEND_ARMY {
    uint16_t length = 0, id = 4317;
    uint16_t posX = 0, posY = 0;
    uint64_t playerId = 0;
    uint16_t marchQueueId = 0;
};
struct CMSG_QUERY_lEAGUE_BUILD_DESTORY_INFO {
    uint16_t length = 0, id = 4318;
    uint16_t posX = 0, posY = 0;
};
struct CMSG_SYNC_lEAGUE_BUILD_DESTORY_INFO {
    uint16_t length = 0, id = 4319;
    uint16_t posX = 0, posY = 0;
    uint64_t endTime = 0;
    // Together they give the share that still stands: 300 of 1,200 is a quarter. A fullValue of 0,
    // the default, must not be divided by.
    uint32_t valueLeft = 0, fullValue = 0;
};
struct CMSG_UPDATE_lEAGUE_BUILD_STORENUM {
    uint16_t length = 0, id = 4320;
    // Names neither building nor position, so the receiver has to know already which building the
    // amount is for.
    uint64_t storedAmount = 0;
};
struct CMSG_LEAGUE_BUILD_COLLECT_TIME_REQUEST {
    uint16_t length = 0, id = 4321;
    uint16_t posX = 0, posY = 0;
};
struct CMSG_LEAGUE_BUILD_COLLECT_TIME_RETURN {
    uint16_t length = 0, id = 4322;
    uint64_t endTime = 0, bonusTime = 0; // 0: no bonus
    int32_t duration = 0;                // seconds
    uint32_t bonus = 0;                  // in hundredths
};
