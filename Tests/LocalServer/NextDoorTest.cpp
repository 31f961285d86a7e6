// The kingdom next door, as its map and the map of its provinces show it.
#include "Config/Dominion.h"
#include "LocalServer/Map/MapLand.h"
#include "Protocol/Map/DominionMsg.h"
#include "Protocol/Map/MapMsg.h"
#include "Protocol/Wars/EmperorWarMsg.h"
#include "Tests/LocalServer/CityAtHome.h"

TEST_F(CityAtHome, WhatThePlayerGoesToNextDoorStandsThere)
{
    std::map<int, std::string> onMap, onProvinceMap; // who holds each dominion
    size_t fields = 0;
    auto& subject = MessageSubject::singleton();
    subject.registerListener<CMSG_DOMINION_SYNC>(this, [&](const auto& m) {
        for (const auto& one : m.dominions)
            if (m.serverId == kServerNextDoor) onMap[int(one.dominionConfigId)] = one.leagueShortName;
    });
    subject.registerListener<CMSG_RESOURCE_SYNC>(
        this, [&](const auto& m) { fields += m.serverId == kServerNextDoor ? m.resources.size() : 0; });
    subject.registerListener<CMSG_SYNC_ALL_DOMINION_OCCUPY>(this, [&](const auto& m) {
        for (const auto& one : m.occupations)
            onProvinceMap[one.dominionId] = one.ownerLeagueName;
    });
    subject.send(CMSG_START_LOOK_OTHER_SERVER{.serverId = kServerNextDoor});
    subject.send(CMSG_QUERY_OTHER_SERVER_ALL_DOMINION_INFO{.serverId = int32_t(kServerNextDoor)});
    run();
    subject.unregisterListener(this);
    EXPECT_EQ(onMap.size(), CDominionConfig::singleton().getAllConfig(0).size());
    EXPECT_EQ(onMap, onProvinceMap);
    EXPECT_GT(fields, 0u);
}

TEST_F(CityAtHome, WhoLivesNextDoorBearsTheEmperorsOfficeAtOnce)
{
    constexpr int kTaster = 3;
    int office = 0;
    auto& subject = MessageSubject::singleton();
    subject.registerListener<CMSG_CASTLE_SYNC>(this, [&](const auto& m) {
        for (const auto& castle : m.castles)
            if (castle.objectId == County::kWobble.id) office = castle.championTitle;
    });
    subject.send(CMSG_WORLD_BATTLE_SET_PLAYER_OFFICIAL_REQUEST{
        .officialId = kTaster, .playerId = uint64_t(County::kWobble.id), .appoint = 1});
    run();
    subject.unregisterListener(this);
    EXPECT_EQ(office, kTaster);
}
