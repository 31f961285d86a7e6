#pragma once
#include "Protocol/Codec.h"
#include "Protocol/Elements.h"
#include "Protocol/Map/MarchElements.h"

// 2501-2554 as far as they are about marches and the resources they collect

struct SMarchSyncInfo : SMarchInfoBase {
    using Base = SMarchInfoBase;
    uint32_t travelled = 0;     // thousandths of a tile, when the message was made
    uint16_t extraDistance = 0; // tiles on top of the straight way
    std::string marchParam;     // numbers with commas
    void copyFrom(const SMarchInfoBase& base) { static_cast<Base&>(*this) = base; }
    void wire(auto& w)
    {
        wireRoute(w);
        w(marchFlag, marchRefId, championBannerId, originTileX, originTileY);
    }
    void wireRoute(auto& w)
    {
        w(marchId, queueId, ownerId, marchType, speed, srcTileX, srcTileY, destTileX, destTileY, travelled,
          extraDistance, marchParam);
    }
};

struct CMSG_SYNC_REMOVE_MARCH {
    uint16_t length = 0, id = 2501;
    int64_t marchId = 0;
    uint8_t immediate = 0;
};
struct CMSG_NOTIFY_OWNER_MARCH { // a march of the player
    uint16_t length = 0, id = 2502;
    SMarchSyncInfo march;
    uint32_t ownerMarchValue = 0; // its server
    void wire(auto& w)
    {
        w(length, id);
        march.wireRoute(w);
        w(ownerMarchValue, march.marchFlag, march.marchRefId);
    }
};
struct CMSG_START_MARCH {
    uint16_t length = 0, id = 2503;
    SealedBody codec;
    uint8_t marchType = 0;
    int64_t targetId = 0;
    uint16_t tileX = 0, tileY = 0;
    List8<QueueHeroInfo> heroes;
    uint32_t serverId = 0;
    uint8_t marchOption = 0;
    int64_t marchOptionId = 0;
    uint8_t marchMode = 0; // 1: more than one march
};
struct CMSG_CANCEL_MARCH {
    uint16_t length = 0, id = 2504;
    int64_t marchId = 0;
};
struct CMSG_NOTIFY_COLLECT_INFO {
    uint16_t length = 0, id = 2513;
    uint32_t totalTime = 0, remainingTime = 0; // seconds
    uint16_t tileX = 0, tileY = 0, queueId = 0;
    uint32_t resourceId = 0, collectValue = 0;
};
struct CMSG_NOTIFY_STOP_COLLECT {
    uint16_t length = 0, id = 2514;
    uint16_t queueId = 0;
};
struct CMSG_NOTIFY_MARCH_END {
    uint16_t length = 0, id = 2515;
    int64_t marchId = 0;
    uint8_t returned = 0; // 0: it arrived at its target
    uint8_t marchType = 0, silent = 0;
    int64_t endRefId = 0;
};
struct CMSG_NOTIFY_CANCEL_COLLECT {
    uint16_t length = 0, id = 2516;
    int64_t marchId = 0;
};
struct CMSG_MARCH_USE_ITEM {
    uint16_t length = 0, id = 2520;
    int64_t marchId = 0;
    uint8_t buyFlag = 0;
    uint32_t itemId = 0;
};
struct CMSG_QUERY_MARCH_ARMY_INFO {
    uint16_t length = 0, id = 2527;
    int64_t marchId = 0;
    uint16_t queryKind = 0;
};
struct CMSG_START_MARCH_EX {
    uint16_t length = 0, id = 2529;
    uint8_t marchType = 0;
    int64_t targetId = 0;
    List8<uint32_t> values;
};
struct CMSG_SYNC_MARCH_NEW { // the marches in view; the other lists follow their order
    uint16_t length = 0, id = 2544;
    std::vector<SMarchSyncInfo> marches;
    std::vector<SMarchArmyInfoGroup> marchArmies; // travel without the group's id
    std::vector<std::vector<SMarchArmyInfoGroup>> rallyArmies;
    std::vector<int64_t> marchExtraIds;
    void wire(auto& w)
    {
        w(length, id, marches);
        w.count(marchArmies);
        w.each(marchArmies, [&](auto& group) { w(group.armies); });
        w(rallyArmies, marchExtraIds);
        std::vector<SMarchArmyInfo*> all;
        addArmies(all, marchArmies);
        for (auto& groups : rallyArmies)
            addArmies(all, groups);
        wireArmyExtra(w, all);
    }
};
struct CMSG_SYNC_MARCH_ARMY_INFO_NEW {
    uint16_t length = 0, id = 2550;
    int64_t marchId = 0;
    uint16_t armyInfoValue = 0;
    List8<SMarchArmyInfo> armies;
    List8<NumberValue> armyValues;
    Map8<uint32_t, int64_t> soldiers;
    void wire(auto& w)
    {
        w(length, id, marchId, armyInfoValue, armies, armyValues, soldiers);
        wireArmyExtra(w, armies);
    }
};
struct CMSG_SELF_MARCH_QUEUE_REQUEST {
    uint16_t length = 0, id = 2551;
    uint16_t queueId = 0;
};
struct CMSG_SELF_MARCH_QUEUE_RETURN {
    uint16_t length = 0, id = 2552;
    std::vector<SMarchArmyInfo> armies;
    Map8<uint32_t, int64_t> soldiers;
    void wire(auto& w)
    {
        w(length, id, armies, soldiers);
        wireArmyExtra(w, armies);
    }
};
struct CMSG_SYNC_RUN_ATTACK_MARCH {
    uint16_t length = 0, id = 2554;
    int64_t marchId = 0, runTargetId = 0;
    uint8_t runFlag = 0;
    uint16_t tileX = 0, tileY = 0;
};
