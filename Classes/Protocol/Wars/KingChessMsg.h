/*
 * Messages of a map war between leagues, from signing up and the timetable to places held,
 * defenders, battles and rankings. Most are plain fields, but four define wire themselves because
 * they send a shortened or reordered form of an element type that other messages use in full. In
 * those methods the header comes first, then each list as its count followed by its elements. The
 * order of the fields there is the format, so a change has to be made at both ends.
 */
#pragma once
#include "Protocol/Elements.h"
#include "Protocol/Map/BattleMapElements.h"
#include "Protocol/Map/MarchElements.h"

// 5350-5386: the king chess, in which leagues of several servers hold places on a map

struct SKingChessSynInfoBase {
    uint64_t id = 0;
    uint32_t value = 0;
    uint16_t value2 = 0, value3 = 0;
    uint32_t value4 = 0, value5 = 0, value6 = 0;
    uint64_t id2 = 0;
    std::string text, text2, text3;
};
struct SKingChessLeagueSynInfoBase {
    uint64_t id = 0;
    uint16_t value = 0, value2 = 0;
    uint64_t id2 = 0;
    std::string text, text2, text3;
};
struct SKingChessOccupy {
    // In this type id stands between value2 and value3, and 5363 leaves it out when it sends the
    // same element.
    uint16_t value = 0, value2 = 0;
    uint64_t id = 0;
    uint32_t value3 = 0, value4 = 0;
};
struct SDefendKingChessSyncInfo {
    uint16_t queueId = 0;
    uint64_t id = 0;
};
struct SKingChessDetailItem {
    // Declared in the order value, value3, value2. Brace initialization follows that order, so {5,
    // 7, 1} puts 7 into value3 and 1 into value2.
    uint32_t value = 0, value3 = 0;
    uint8_t value2 = 0;
};

struct CMSG_KING_CHESS_SIGNUP_REQUEST {
    uint16_t length = 0, id = 5350;
    uint8_t value = 0;
};
struct CMSG_KING_CHESS_SIGNUP_RETURN {
    uint16_t length = 0, id = 5351;
    uint8_t value = 0;
};
struct CMSG_QUERY_KING_CHESS_ACTION {
    uint16_t length = 0, id = 5352;
};
struct CMSG_SYNC_KING_CHESS_ACTION {
    uint16_t length = 0, id = 5353;
    uint32_t value = 0;
    uint64_t id1 = 0, id2 = 0;
    uint32_t value2 = 0, value3 = 0;
    uint64_t id3 = 0;
    uint32_t value4 = 0, value5 = 0, value6 = 0, value7 = 0;
};
struct CMSG_KING_CHESS_ACTION_DETAIL_INFO_REQUEST {
    uint16_t length = 0, id = 5354;
};
struct CMSG_KING_CHESS_ACTION_DETAIL_INFO_RETURN {
    uint16_t length = 0, id = 5355;
    int32_t value = 0, value2 = 0;
    // Five neighbours of the same type: a positional mistake among them would compile without a
    // warning.
    uint64_t id1 = 0, id2 = 0, id3 = 0, id4 = 0, id5 = 0;
    bool flag = false, flag2 = false, flag3 = false;
    std::vector<NumberValue64> typeValues, typeValues2;
};
struct CMSG_KING_CHESS_RANK_REQUEST {
    uint16_t length = 0, id = 5356;
};
struct CMSG_KING_CHESS_RANK_RETURN {
    uint16_t length = 0, id = 5357;
    // Full rows, while 5384 sends the same type without rank and server.
    std::vector<SBattleMapActivityInfo> activityInfos;
};
struct CMSG_KING_CHESS_ENABLE_VIEW {
    uint16_t length = 0, id = 5358;
    uint8_t value = 0;
};
struct CMSG_KING_CHESS_SYNC {
    uint16_t length = 0, id = 5359;
    std::vector<SKingChessSynInfoBase> infos;
    uint32_t value = 0;
};
struct CMSG_KING_CHESS_LEAGUE_SYNC {
    uint16_t length = 0, id = 5360;
    std::vector<SKingChessLeagueSynInfoBase> leagueInfos;
    uint32_t value = 0;
};
struct CMSG_KING_CHESS_OCCUPY_INFO_REQUEST {
    uint16_t length = 0, id = 5361;
};
struct CMSG_KING_CHESS_OCCUPY_INFO_RETURN {
    uint16_t length = 0, id = 5362;
    // Whole elements with their id, unlike the shortened ones in 5363.
    std::vector<SKingChessOccupy> occupies;
};
struct CMSG_KING_CHESS_SYNC_SELF_INFO {
    uint16_t length = 0, id = 5363;
    uint16_t value = 0, value2 = 0;
    std::vector<SKingChessOccupy> occupies; // without their id
    uint8_t value3 = 0;
    // Needed because the elements go out without id; the member itself stays, so a freshly read
    // element has id 0 and must not be looked up by it.
    void wire(auto& w)
    {
        w(length, id, value, value2);
        // The count goes ahead of the elements, since a reader has to know how many follow before
        // value3 comes.
        w.count(occupies);
        w.each(occupies, [&](auto& place) { w(place.value, place.value2, place.value3, place.value4); });
        // Comes after the whole list, so a wrong element size above would shift this value too.
        w(value3);
    }
};
struct CMSG_KING_CHESS_SET_LOOK_CHAT {
    uint16_t length = 0, id = 5364;
};
struct CMSG_KING_CHESS_SYNC_ALL_LEAGUE_INFO {
    uint16_t length = 0, id = 5365;
    std::vector<uint64_t> ids;
};
struct CMSG_QUERY_LEAGUE_BATTLE_KING_CHESS {
    uint16_t length = 0, id = 5366;
    uint32_t value = 0;
    List1000<uint64_t> ids;
};
struct CMSG_QUERY_MAP_KING_CHESS {
    uint16_t length = 0, id = 5367;
    uint16_t value = 0, value2 = 0;
};
struct CMSG_SYNC_KING_CHESS_DEFEND_VERSION {
    uint16_t length = 0, id = 5368;
    uint64_t id1 = 0;
    uint32_t value = 0;
};
struct CMSG_SYNC_ALL_KING_CHESS_BATTLE_COUNT {
    uint16_t length = 0, id = 5369;
    uint16_t value = 0;
};
struct CMSG_ABANDON_KING_CHESS_REQUEST {
    uint16_t length = 0, id = 5370;
    uint16_t value = 0, value2 = 0;
};
struct CMSG_SYNC_LEAGUE_KING_CHESS_DEL {
    uint16_t length = 0, id = 5371;
    uint64_t id1 = 0;
    // Removes several pairs for one id1 in a single message, while 5372 adds just one value and
    // value2 at a time.
    std::vector<std::pair<uint16_t, uint16_t>> pairs;
};
struct CMSG_SYNC_LEAGUE_KING_CHESS_ADD {
    uint16_t length = 0, id = 5372;
    uint64_t id1 = 0;
    uint16_t value = 0, value2 = 0;
    uint32_t value3 = 0;
};
struct CMSG_BACK_DEFEND_KING_CHESS {
    uint16_t length = 0, id = 5373;
    List1000<uint16_t> values;
};
struct CMSG_KING_CHESS_BATTLE {
    uint16_t length = 0, id = 5374;
    KeepMap<uint64_t, uint64_t> entries;
};
struct CMSG_SYNC_DEFEND_INFO_KING_CHESS {
    uint16_t length = 0, id = 5375;
    std::vector<SDefendKingChessSyncInfo> defendInfos;
};
struct CMSG_QUERY_KING_CHESS_DEFEND_INFO {
    uint16_t length = 0, id = 5376;
    // The answer in 5377 repeats this id1, which lets it be matched to the question.
    uint64_t id1 = 0;
};
struct CMSG_SYNC_KING_CHESS_DEFEND_INFO {
    uint16_t length = 0, id = 5377;
    uint64_t id1 = 0;
    std::vector<SLeagueBattlePlayerInfoEx> playerInfos;
    uint32_t value = 0;
    std::vector<uint32_t> values;
    uint64_t id2 = 0;
    // Spells out players and armies by hand, because the army goes out here in a different order
    // from 5379 and lacks one field.
    void wire(auto& w)
    {
        w(length, id, id1);
        w.count(playerInfos);
        w.each(playerInfos, [&](auto& player) {
            // exValue and arriveTime are sent only here; the player record in 5379 ends after
            // headId.
            w(player.playerId, player.playerName, player.headId, player.exValue, player.arriveTime);
            w.count(player.armies);
            // heroQuality stands last, after armyExtra, whereas 5379 sends it third. Sharing one
            // army helper between the two would break one of them.
            w.each(player.armies, [&](auto& army) { // without the hero's level
                w(army.heroId, army.soldierId, army.soldierCount, army.soldierFull, army.armyExtra,
                  army.heroQuality);
            });
        });
        // Follows the nested lists, so these fields can be read only after every player and army
        // has been consumed.
        w(value, values, id2);
    }
};
struct CMSG_QUERY_KING_CHESS_DETAIL_INFO {
    uint16_t length = 0, id = 5378;
    uint64_t id1 = 0;
};
struct CMSG_SYNC_KING_CHESS_DETAIL_INFO {
    uint16_t length = 0, id = 5379;
    uint32_t value = 0;
    uint16_t value2 = 0;
    uint64_t id1 = 0;
    uint32_t value3 = 0, value4 = 0;
    std::string text;
    std::vector<SLeagueBattlePlayerInfo> playerInfos;
    std::vector<SKingChessDetailItem> items;
    // Sends the army with its level, in an order of its own, so it can't reuse the walk of 5377.
    void wire(auto& w)
    {
        w(length, id, value, value2, id1, value3, value4, text);
        w.count(playerInfos);
        w.each(playerInfos, [&](auto& player) {
            w(player.playerId, player.playerName, player.headId);
            w.count(player.armies);
            // Seven fields for each army, one more than in 5377. A player with two armies thus
            // takes a count and fourteen values.
            w.each(player.armies, [&](auto& army) {
                w(army.heroId, army.heroLevel, army.heroQuality, army.soldierId, army.soldierCount,
                  army.soldierFull, army.armyExtra);
            });
        });
        // Goes through as a whole, with no field left out, so it needs no count and each of its
        // own here.
        w(items);
    }
};
struct CMSG_QUERY_KING_CHESS_SIMPLE_BATTLE_INFO {
    uint16_t length = 0, id = 5380;
    uint64_t id1 = 0;
};
struct CMSG_SYNC_KING_CHESS_SIMPLE_BATTLE_INFO {
    uint16_t length = 0, id = 5381;
    uint64_t id1 = 0;
    uint16_t value = 0, value2 = 0, value3 = 0, value4 = 0;
    uint64_t id2 = 0;
};
struct CMSG_KICK_KING_CHESS_DEFEND_HERO {
    uint16_t length = 0, id = 5382;
    // Two ids of the same type stand side by side, so a swap of them would go unnoticed by the
    // compiler.
    uint64_t id1 = 0, id2 = 0;
    uint16_t value = 0;
};
struct CMSG_KING_CHESS_USER_VALUE_REQUEST {
    uint16_t length = 0, id = 5383;
};
struct CMSG_KING_CHESS_USER_VALUE_RETURN {
    uint16_t length = 0, id = 5384;
    std::vector<SBattleMapActivityInfo> activityInfos; // without rank and server
    // Picks four fields of each row; rank and server keep their defaults in a freshly read row and
    // say nothing about the player's place.
    void wire(auto& w)
    {
        w(length, id);
        w.count(activityInfos);
        // The order is ownerId, score, name, shortName, and a new field in the element type is not
        // sent until it is named here.
        w.each(activityInfos, [&](auto& info) { w(info.ownerId, info.score, info.name, info.shortName); });
    }
};
struct CMSG_KING_CHESS_SELF_INFO_REQUEST {
    uint16_t length = 0, id = 5385;
    uint8_t value = 0;
};
struct CMSG_KING_CHESS_ALL_LEAGUE_INFO_REQUEST {
    uint16_t length = 0, id = 5386;
};
