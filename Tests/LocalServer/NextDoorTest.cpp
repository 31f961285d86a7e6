// The kingdom next door, as its map and the map of its provinces show it.
#include "Config/Dominion.h"
#include "Engine/Core/Json.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/MapLand.h"
#include "Protocol/Account/LoginMsg.h"
#include "Protocol/Account/ServerNameMsg.h"
#include "Protocol/Map/DominionMsg.h"
#include "Protocol/Map/FavoriteMsg.h"
#include "Protocol/Map/MapMsg.h"
#include "Protocol/Social/MailMsg.h"
#include "Protocol/Wars/EmperorWarMsg.h"
#include "Tests/LocalServer/CityAtHome.h"

// Looks at the neighbouring kingdom through the messages the server sends: who holds its
// dominions, who bears an office there, and what becomes of a player who moves there and back. The
// tests register listeners that gather the answers into local variables, send their requests, let
// the server run and compare. Those locals are held by reference, so the listeners are removed
// before a test ends.
TEST_F(CityAtHome, WhatThePlayerGoesToNextDoorStandsThere)
{
    std::map<int, std::string> onMap, onProvinceMap; // who holds each dominion
    size_t fields = 0;
    auto& subject = MessageSubject::singleton();
    // The message names the kingdom it speaks of, and only the one next door is counted; dominions
    // at home may bear the same numbers and would overwrite it.
    subject.registerListener<CMSG_DOMINION_SYNC>(this, [&](const auto& m) {
        for (const auto& one : m.dominions)
            if (m.serverId == serverNextDoor(server)) onMap[int(one.dominionConfigId)] = one.leagueShortName;
    });
    subject.registerListener<CMSG_RESOURCE_SYNC>(this, [&](const auto& m) {
        fields += m.serverId == serverNextDoor(server) ? m.resources.size() : 0;
    });
    subject.registerListener<CMSG_SYNC_ALL_DOMINION_OCCUPY>(this, [&](const auto& m) {
        for (const auto& one : m.occupations)
            onProvinceMap[one.dominionId] = one.ownerLeagueName;
    });
    subject.send(CMSG_START_LOOK_OTHER_SERVER{.serverId = serverNextDoor(server)});
    subject.send(CMSG_QUERY_OTHER_SERVER_ALL_DOMINION_INFO{.serverId = int32_t(serverNextDoor(server))});
    run();
    subject.unregisterListener(this);
    // Both maps are keyed by dominion, so one that is told twice counts once. The equality below
    // then asks for the same dominions and for the same letters at each.
    EXPECT_EQ(onMap.size(), CDominionConfig::singleton().getAllConfig(0).size());
    EXPECT_EQ(onMap, onProvinceMap);
    EXPECT_GT(fields, 0u);
}

TEST_F(CityAtHome, WhoLivesNextDoorBearsTheEmperorsOfficeAtOnce)
{
    constexpr int kTaster = 3;
    int office = 0;
    auto& subject = MessageSubject::singleton();
    // The office starts at 0, so the test fails if the castle never comes. Nothing here asks for
    // the map: the appointment alone must bring the castle with its new title.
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

TEST_F(CityAtHome, WhoMovesNextDoorPaysIsThereAndComesBackAnotherDay)
{
    constexpr int kTicket = 10303, kMostFood = 100'000;
    auto& subject = MessageSubject::singleton();
    int result = -1;
    uint32_t kingdom = 0;
    std::map<uint32_t, std::string> names;
    // The result starts at -1, which is neither done (0) nor refused (1), so a first move without
    // an answer can't pass for either.
    subject.registerListener<CMSG_PLAYER_MIGRATE_RESULT>(
        this, [&](const auto& m) { result = m.migrateResult; });
    subject.registerListener<CMSG_LOGIN_RETURN>(this, [&](const auto& m) { kingdom = m.serverId; });
    subject.registerListener<CMSG_SYNC_SERVER_INFO_LIST>(this, [&](const auto& m) {
        for (const auto& one : m.servers)
            names[uint32_t(one.serverId)] = one.serverName;
    });
    // The login names kingdom 1 each time, wherever he is; the kingdom in the answer is what
    // counts. After a move that succeeds, 1 is asked for and 2 comes back.
    const auto move = [&] {
        subject.send(CMSG_MOVE_CASTLE{.itemId = kTicket, .moveMode = 1});
        run();
        subject.send(CMSG_LOGIN{.playerId = uint64_t(server.playerId), .serverId = 1});
        enter();
        return std::pair(result, kingdom);
    };
    std::string told;
    subject.registerListener<CMSG_FAVORITE_INFO_RETURN>(this, [&](const auto& m) {
        for (const auto& place : m.favorites)
            told += std::to_string(place.serverId) + ' ';
    });
    subject.registerListener<CMSG_MAILBOX_MAIL>(this, [&](const auto& m) {
        for (const auto& mail : m.mails)
            told += parseJson(mail.content)["defend_side"]["server_id"].asString() + ' ';
    });
    // What was told earlier is cleared first, since the listeners only append and may have heard
    // something during a login. The places are asked for before the letter, and each id is
    // followed by a space, which gives "1 1 1 " at home.
    const auto kingdomsTold = [&] { // by his favourite places, and by the letter of his first battle
        told.clear();
        subject.send(CMSG_FAVORITE_INFO_REQUEST());
        subject.send(CMSG_MAILBOX_MAIL_REQUEST{.mailIds = {{1}}});
        run();
        return told;
    };
    EXPECT_EQ(kingdomsTold(), "1 1 1 ");
    enum { kDone, kRefused };
    server.data<Bag>("Item").counts[kTicket] = 0;
    EXPECT_EQ(move(), std::pair(int(kRefused), 1u)) << "without a ticket";
    // Three moves follow and there are four tickets, so a refusal among them can't be for want of
    // one.
    addItems(server, kTicket, 4);
    // This has to be a copy, because the listener goes on writing into names whenever a list of
    // kingdoms comes.
    const auto before = names;
    EXPECT_EQ(move(), std::pair(int(kDone), 2u));
    EXPECT_EQ(names, before) << "each keeps its name";
    EXPECT_EQ(kingdomsTold(), "2 2 2 ") << "what he knows at home is where he is now";
    EXPECT_LE(server.has(kFood), kMostFood) << "the rest was too heavy";
    EXPECT_EQ(move(), std::pair(int(kRefused), 2u)) << "once a day";
    // With a full day gone, the same request that was just refused takes him back to kingdom 1.
    run(86'400);
    EXPECT_EQ(move(), std::pair(int(kDone), 1u));
    subject.unregisterListener(this);
}
