/*
 * Lets servers look at each other's maps and exchange players, marches, resources, leagues and
 * dominions. Most of the structs are plain data; three have a wire method because their layout is
 * not simply their members in order. Such a method serves reading and writing alike, so its order
 * of calls is the layout itself, and a change to it has to reach both ends at once.
 */
#pragma once
#include "Protocol/Elements.h"
#include "Protocol/Map/MarchElements.h"

// 21350-21364: players, marches, leagues and dominions of other servers, between servers

struct SWorldPlayerInfo {
    uint64_t id = 0;
    uint32_t value2 = 0;
    std::string text;
    uint16_t value3 = 0, value4 = 0;
    std::string text2;
    uint32_t value = 0;
    uint64_t id2 = 0, id3 = 0;
    uint8_t flag = 0;
    uint32_t value5 = 0;
    uint64_t id4 = 0;
};

struct SMSG_ROUTE_OTHER_SERVER_CLIENT {
    uint16_t length = 0, id = 21350;
    uint64_t id1 = 0;
};
struct SMSG_START_LOOK_OTHER_SERVER {
    uint16_t length = 0, id = 21351;
    uint32_t value = 0;
    uint16_t value2 = 0, value3 = 0;
    uint64_t id1 = 0;
    std::vector<uint64_t> ids;
};
struct SMSG_END_LOOK_OTHER_SERVER {
    uint16_t length = 0, id = 21352;
    uint64_t id1 = 0;
};
struct SMSG_MODIFY_MARCH_RESOURCE {
    uint16_t length = 0, id = 21353;
    uint64_t id1 = 0;
    uint16_t value = 0;
    std::vector<NumberValue> resources;
    uint8_t flag = 0;
};
struct SMSG_TRANSFER_BY_HARBOR {
    uint16_t length = 0, id = 21354;
    uint64_t id1 = 0, id2 = 0;
    uint32_t value = 0, value2 = 0;
    uint64_t id3 = 0;
    uint16_t value3 = 0;
    uint32_t value4 = 0, value5 = 0;
    uint64_t id4 = 0;
    uint32_t value6 = 0;
    std::vector<std::pair<uint64_t, uint16_t>> pairs;
    std::vector<SMarchArmyInfo> armies;
    std::vector<SMarchArmyInfoGroup> armyGroups;
    uint8_t flag = 0, flag2 = 0;
    void wire(auto& w)
    {
        w(length, id, id1, id2, value, value2, id3, value3, value4, value5, id4, value6, pairs, armies,
          armyGroups);
        // The flags come after the groups and before the extra army data, so they cannot be moved
        // behind wireArmyExtra without changing the layout.
        w(flag, flag2);
        // Gathers pointers to the loose armies and then to those in groups: two loose ones and a
        // group of three give five, the loose ones first. This has to wait until both lists are
        // read, since filling a vector may move its elements and leave earlier pointers dangling.
        // Both ends must gather in the same order, or the extra data lands on the wrong army.
        std::vector<SMarchArmyInfo*> all;
        for (auto& army : armies)
            all.push_back(&army);
        for (auto& group : armyGroups)
            for (auto& army : group.armies)
                all.push_back(&army);
        wireArmyExtra(w, all);
    }
};
struct SMSG_REMOTE_HARBOR_MARCH_BACK {
    uint16_t length = 0, id = 21355;
    uint8_t flag = 0;
    uint64_t id1 = 0;
    uint32_t value = 0, value2 = 0;
};
struct SMSG_REQUEST_WORLD_DOMINION_PLAYER_INFO {
    uint16_t length = 0, id = 21356;
    uint32_t value = 0, value2 = 0;
    uint8_t flag = 0, flag2 = 0;
    uint64_t id1 = 0;
    uint8_t flag3 = 0;
    uint64_t id2 = 0;
    KeepMap<uint64_t, uint16_t> entries;
};
struct SMSG_REQUEST_WORLD_PLAYER_INFO {
    uint16_t length = 0, id = 21357;
    uint32_t value = 0, value2 = 0;
    uint8_t flag = 0, flag2 = 0;
    std::vector<std::pair<uint64_t, uint16_t>> pairs;
    uint64_t id1 = 0;
    uint8_t flag3 = 0;
    KeepMap<uint64_t, uint16_t> entries;
    void wire(auto& w)
    {
        w(length, id, value, value2, flag, flag2);
        w.count(pairs);
        // The lambda keeps the previous pair in last, hence mutable. With a count of 3 and a frame
        // that ends after (5, 1) and (6, 2), the third pair stays (6, 2). Before the first pair,
        // last is (0, 0).
        w.each(pairs, [&, last = std::pair<uint64_t, uint16_t>()](auto& pair) mutable {
            if (w.reading()) pair = last; // pairs beyond the frame repeat the last one
            w(pair);
            last = pair;
        });
        w(id1, flag3, entries);
    }
};
struct SMSG_NOTIFY_INC_BATTLE_VERSION {
    uint16_t length = 0, id = 21358;
    uint64_t id1 = 0;
};
struct SMSG_RESPONSE_WORLD_DOMINION_PLAYER_INFO {
    uint16_t length = 0, id = 21359;
    uint32_t value = 0, value2 = 0, value3 = 0;
    SWorldPlayerInfo playerInfo; // in short
    std::vector<SWorldPlayerInfo> playerInfos;
    void wire(auto& w)
    {
        auto& p = playerInfo;
        // Five fields of playerInfo travel here, so after reading, its id is still 0 and text
        // still empty; the entries of playerInfos are passed whole.
        w(length, id, value, value2, value3, p.text2, p.id2, p.value, p.value3, p.value4, playerInfos);
    }
};
struct SMSG_RESPONSE_WORLD_PLAYER_INFO {
    uint16_t length = 0, id = 21360;
    uint32_t value = 0, value2 = 0;
    std::vector<SWorldPlayerInfo> playerInfos;
};
struct SMSG_REQUEST_OTHER_SERVER_LEAGUE_INFO {
    uint16_t length = 0, id = 21361;
    uint64_t id1 = 0;
    uint32_t value = 0;
    uint64_t id2 = 0;
};
struct SMSG_REQUEST_OTHER_SERVER_LEAGUE_MEMBER {
    uint16_t length = 0, id = 21362;
    uint64_t id1 = 0;
    uint32_t value = 0;
    uint64_t id2 = 0;
};
struct SMSG_IMM_HARBOR_ARMY_BACK {
    uint16_t length = 0, id = 21363;
    uint64_t id1 = 0;
};
// Since the id does not tell the two apart, a receiver has to know by other means which layout
// follows.
struct SMSG_CROSS_ROLE_RESOURCE { // shares its id with the next one
    uint16_t length = 0, id = 21364;
    std::map<uint64_t, std::vector<NumberValue>> resources;
};
struct SMSG_QUERY_OTHER_SERVER_ALL_DOMINION_INFO {
    uint16_t length = 0, id = 21364;
    uint64_t id1 = 0;
    uint32_t value = 0;
};
