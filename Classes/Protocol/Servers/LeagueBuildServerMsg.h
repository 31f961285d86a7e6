/*
 * Carries orders about league buildings and their results, changes to the buildings, and the
 * resources and attacks that concern them. Three messages share the record SLeagueBuildSynInfoBase
 * but send different parts of it, so each has a wire method that picks the part and appends what
 * that part lacks. The detail answer 22057 also has its own wire, because the armies need a second
 * pass. A changed wire method changes both sending and receiving.
 */
#pragma once
#include "Protocol/League/LeagueBuildMsg.h"

// 22050-22069: the buildings of leagues, between servers

struct SMSG_LEAGUE_BUILDING_OPERAT_REQUEST {
    uint16_t length = 0, id = 22050;
    uint64_t id1 = 0, id2 = 0;
    uint8_t operation = 0;
    int32_t territoryId = 0;
    uint16_t posX = 0, posY = 0;
    uint64_t value = 0;
    std::string text;
};
struct SMSG_LEAGUE_BUILDING_OPERAT_RETURN {
    uint16_t length = 0, id = 22051;
    uint64_t id1 = 0;
    uint8_t operation = 0, result = 0;
    SLeagueBuildSynInfoBase building;
    // Sends the result part of the building and then its owner league, which has to be named
    // separately. Building fields outside these two keep their defaults at the receiver.
    void wire(auto& w)
    {
        w(length, id, id1, operation, result);
        building.wireResult(w);
        w(building.ownerLeagueId);
    }
};
struct SMSG_LEAGUE_BUILDING_DEL_REQUEST {
    uint16_t length = 0, id = 22052;
    std::vector<uint64_t> buildingIds;
};
struct SMSG_ADD_LEAGUEBUILD {
    uint16_t length = 0, id = 22053;
    SLeagueBuildSynInfoBase building;
    // Uses the same wireChange part as 22054, but puts markByte before the collectors. Reading one
    // message with the layout of the other would shift everything behind the common part.
    void wire(auto& w)
    {
        w(length, id);
        building.wireChange(w);
        w(building.markByte, building.collectors);
    }
};
struct SMSG_UPDATE_LEAGUEBUILD {
    uint16_t length = 0, id = 22054;
    SLeagueBuildSynInfoBase building;
    // Leaves out the markByte that 22053 sends, so a receiver must not copy it from this record
    // over a stored building.
    void wire(auto& w)
    {
        w(length, id);
        building.wireChange(w);
        w(building.collectors);
    }
};
struct SMSG_DELETE_LEAGUEBUILD {
    uint16_t length = 0, id = 22055;
    uint64_t buildingId = 0;
    int32_t territoryId = 0;
    uint64_t ownerLeagueId = 0;
    uint16_t posX = 0, posY = 0;
};
struct SMSG_LEAGUE_BUILDING_DETAIL_REQUEST {
    uint16_t length = 0, id = 22056;
    uint64_t id1 = 0, id2 = 0;
    uint32_t value = 0;
};
struct SMSG_LEAGUE_BUILDING_DETAIL_RETURN {
    uint16_t length = 0, id = 22057;
    uint64_t id1 = 0, id2 = 0;
    int32_t territoryId = 0;
    uint32_t buildingValue = 0;
    uint64_t value1 = 0, value2 = 0, value3 = 0, value4 = 0;
    std::vector<SMarchArmyInfo> armies;
    // A std::map runs through its keys in ascending order, so the order in which resources were
    // inserted is lost.
    std::map<int32_t, int64_t> resources;
    void wire(auto& w)
    {
        w(length, id, id1, id2, territoryId, buildingValue, value1, value2, value3, value4, armies,
          resources);
        // Runs last, after the armies have gone through, because their extra data belongs to
        // armies that must already exist when reading.
        wireArmyExtra(w, armies);
    }
};
struct SMSG_UPDATE_STORE_RESOURCE {
    uint16_t length = 0, id = 22058;
    uint64_t id1 = 0, id2 = 0;
    List8<NumberValue64> resources;
};
struct SMSG_UPDATE_BUILD_SPEED {
    uint16_t length = 0, id = 22060;
    uint64_t value1 = 0, value2 = 0, value3 = 0;
};
struct SMSG_ADD_COLLECT_PLAYER {
    uint16_t length = 0, id = 22061;
    uint64_t id1 = 0, id2 = 0;
    SLeagueResourceInfo resource;
};
struct SMSG_DEL_COLLECT_PLAYER {
    uint16_t length = 0, id = 22062;
    uint64_t id1 = 0, id2 = 0;
    uint16_t value = 0;
};
struct SMSG_STORE_RESOURCE_RESULT {
    uint16_t length = 0, id = 22063;
    uint64_t id1 = 0, id2 = 0;
    uint16_t value = 0;
    // Starts at 3 here and in 22064, so 0 is sent only if someone sets it.
    uint8_t result = 3;
};
struct SMSG_GET_RESOURCE_RESULT {
    uint16_t length = 0, id = 22064;
    uint64_t id1 = 0, id2 = 0;
    uint16_t value = 0;
    uint8_t result = 3;
};
struct SMSG_ATTACK_LEAGUEBUILD {
    uint16_t length = 0, id = 22065;
    uint64_t id1 = 0;
    std::vector<AttackDominionInfo> attacks;
    uint64_t value1 = 0, value2 = 0;
};
struct SMSG_CANCEL_ATTACK_LEAGUEBUILD {
    uint16_t length = 0, id = 22066;
    uint64_t id1 = 0, id2 = 0;
};
struct SMSG_ATTACK_LEAGUEBUILD_RESULT {
    uint16_t length = 0, id = 22067;
    uint64_t id1 = 0, id2 = 0;
    uint8_t value1 = 0, value2 = 0;
    List32<uint64_t> values;
};
struct SMSG_UPDATE_LEAGUEBUILD_OCCUPY_LEAGUE_ID {
    uint16_t length = 0, id = 22068;
    uint64_t id1 = 0, id2 = 0;
};
struct SMSG_UPDATE_LEAGUE_BUILDING_LEAGUE_INFO {
    uint16_t length = 0, id = 22069;
    std::vector<uint64_t> ids;
    std::string text;
};
