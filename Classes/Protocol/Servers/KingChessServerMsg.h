/*
 * Carries a league battle between servers: signing up and matching, marches and fights on the map,
 * then scores, ranks and rewards. The small wrapper types at the top hold shared league and army
 * data and give it the field order that these messages need. Lists of wrappers are then used in
 * the stage change, the march request and the attack result. The other payloads are plain members,
 * whose order and widths are the only description of their layout.
 */
#pragma once
#include "Protocol/Wars/KingChessMsg.h"

// 22350-22400: the king chess, between servers

struct SKingChessSignLeague { // the king chess has its own order
    SignLeagueInfo league;
    void wire(auto& w)
    {
        auto& l = league;
        w(l.serverId, l.leagueId, l.chessWord1, l.chessWord2, l.power, l.bannerId, l.leagueName, l.shortName);
    }
};
struct SKingChessArmy { // the hero's quality travels twice
    SMarchArmyInfo army;
    // If w reads, both places for the quality fill the same member, so the later value stays.
    // Dropping either one would shift whatever follows, such as the next army in a list.
    void wire(auto& w)
    {
        auto& a = army;
        w(a.heroId, a.heroLevel, a.heroQuality, a.soldierCount, a.soldierFull, a.armyExtra, a.soldierId,
          a.heroQuality);
    }
};
// Differs from SKingChessArmy in one swap: armyExtra comes before soldierFull. With 500 soldiers,
// 800 full and an extra of 7, the single army gives 500, 800, 7 and this one gives 500, 7, 800.
// Keep both types, since using one for the other would exchange the two values without a compile
// error.
struct SKingChessGroupArmy {
    SMarchArmyInfo army;
    void wire(auto& w)
    {
        auto& a = army;
        w(a.heroId, a.heroLevel, a.heroQuality, a.soldierCount, a.armyExtra, a.soldierFull, a.soldierId,
          a.heroQuality);
    }
};
struct SKingChessArmyGroup {
    uint64_t groupId = 0;
    // The elements must be the group variant, because its order is not that of the armies sent
    // singly.
    std::vector<SKingChessGroupArmy> armies;
};

struct SMSG_KING_CHESS_SIGNUP_REQUEST {
    uint16_t length = 0, id = 22350;
    uint32_t value = 0;
    uint64_t id1 = 0, id2 = 0;
    std::string text, text2;
    uint8_t flag = 0;
    uint64_t id3 = 0;
};
struct SMSG_KING_CHESS_SIGNUP_RESPONSE {
    uint16_t length = 0, id = 22351;
    uint8_t flag = 0;
    uint64_t id1 = 0;
};
struct SMSG_KING_CHESS_ACTION_DETAIL_REQUEST {
    uint16_t length = 0, id = 22352;
    uint64_t id1 = 0, id2 = 0;
    uint32_t value = 0;
};
struct SMSG_KING_CHESS_ACTION_DETAIL_RESPONSE {
    uint16_t length = 0, id = 22353;
    uint64_t id1 = 0;
    // Signed, unlike the value in the request 22352, so negative numbers can be held here.
    int32_t value = 0, value2 = 0;
    uint64_t id2 = 0, id3 = 0, id4 = 0, id5 = 0, id6 = 0;
    bool flag = false, flag2 = false;
    std::vector<NumberValue64> typeValues, typeValues2;
};
struct SMSG_KING_CHESS_RANK_REQUEST {
    uint16_t length = 0, id = 22354;
    uint64_t id1 = 0, id2 = 0;
    uint32_t value = 0;
};
struct SMSG_KING_CHESS_RANK_RESPONSE {
    uint16_t length = 0, id = 22355;
    uint64_t id1 = 0;
    // Whole activity records in two lists. The answer 22391 uses the same element type but sends
    // only two fields of each.
    std::vector<SBattleMapActivityInfo> activityInfos, activityInfos2;
};
struct SMSG_SYNC_KING_CHESS_ACTION_INFO {
    uint16_t length = 0, id = 22356;
    uint32_t value = 0;
    bool flag = false;
    uint64_t id1 = 0;
};
struct SMSG_KING_CHESS_SIGN_INFO_UPDATE_RESPONSE {
    uint16_t length = 0, id = 22357;
    uint64_t id1 = 0, id2 = 0;
};
struct SMSG_KING_CHESS_MATCH_INFO_REQUEST {
    uint16_t length = 0, id = 22358;
    uint32_t value = 0;
};
struct SMSG_KING_CHESS_MATCH_INFO_RESPONSE {
    uint16_t length = 0, id = 22359;
    struct Entry {
        uint64_t id = 0;
        uint32_t value = 0, value2 = 0;
        uint8_t flag = 0;
    };
    std::vector<Entry> entries;
};
struct SMSG_SYNC_KING_CHESS_ACTION_MARK {
    uint16_t length = 0, id = 22360;
    uint32_t value = 0;
    uint64_t id1 = 0, id2 = 0, id3 = 0, id4 = 0, id5 = 0;
    std::string text, text2;
};
struct SMSG_SYNC_KING_CHESS_ACTION_RANK {
    uint16_t length = 0, id = 22361;
    std::vector<std::pair<uint64_t, uint32_t>> entries;
};
struct SMSG_KING_CHESS_ACTIVITY_STAGE_CHANGE {
    uint16_t length = 0, id = 22362;
    uint64_t id1 = 0, id2 = 0;
    // Each key has its own list of leagues, written in the order of SKingChessSignLeague. An empty
    // list under a key still differs from a missing key.
    KeepMap<uint32_t, std::vector<SKingChessSignLeague>> signLeagues;
};
struct SMSG_KING_CHESS_MARCH_REQUEST {
    uint16_t length = 0, id = 22363;
    uint64_t id1 = 0, id2 = 0, id3 = 0;
    uint16_t value = 0;
    uint32_t value2 = 0, value3 = 0, value4 = 0;
    uint64_t id4 = 0;
    std::vector<std::pair<uint64_t, uint16_t>> pairs;
    // Single armies and the armies inside groups travel in one message with two different field
    // orders. Moving an army between the lists means converting the wrapper around the same
    // SMarchArmyInfo.
    std::vector<SKingChessArmy> armies;
    std::vector<SKingChessArmyGroup> groups;
    uint8_t flag = 0, flag2 = 0;
};
struct SMSG_KING_CHESS_MARCH_RETURN {
    uint16_t length = 0, id = 22364;
    uint8_t flag = 0;
    uint64_t id1 = 0, id2 = 0, id3 = 0;
    std::vector<std::pair<uint64_t, uint16_t>> pairs;
};
struct SMSG_ADD_BUILDUP_BATTLE_KING_CHESS {
    uint16_t length = 0, id = 22365;
    uint64_t id1 = 0;
    uint8_t flag = 0, flag2 = 0;
    // Numbers of 8, 16, 32 and 64 bits alternate from here on, so grouping members by width for
    // tidiness would change the declared order.
    uint32_t value = 0, value2 = 0;
    uint64_t id2 = 0;
    uint32_t value3 = 0;
    uint16_t value4 = 0;
    uint64_t id3 = 0;
    uint32_t value5 = 0;
    uint16_t value6 = 0, value7 = 0;
    uint64_t id4 = 0;
    uint16_t value8 = 0;
    uint64_t id5 = 0;
};
struct SMSG_DEL_BATTLE_KING_CHESS {
    uint16_t length = 0, id = 22366;
    uint64_t id1 = 0, id2 = 0;
};
struct SMSG_SYNC_JOIN_BATTLE_KING_CHESS {
    uint16_t length = 0, id = 22367;
    uint64_t id1 = 0, id2 = 0;
    uint16_t value = 0, value2 = 0;
    uint64_t id3 = 0;
};
struct SMSG_SYNC_EXIT_BATTLE_KING_CHESS {
    uint16_t length = 0, id = 22368;
    uint64_t id1 = 0, id2 = 0;
    uint16_t value = 0;
    uint64_t id3 = 0;
};
struct SMSG_ENABLE_VIEW_KING_CHESS {
    uint16_t length = 0, id = 22369;
    uint64_t id1 = 0;
    uint8_t flag = 0;
    uint64_t id2 = 0;
};
struct SMSG_ATTACK_BY_KING_CHESS_REQUEST {
    uint16_t length = 0, id = 22370;
    uint8_t flag = 0;
    uint64_t id1 = 0;
    uint32_t value = 0;
    uint8_t flag2 = 0;
    uint64_t id2 = 0;
    uint32_t value2 = 0;
    uint64_t id3 = 0, id4 = 0, id5 = 0;
    uint8_t flag3 = 0;
    uint32_t value3 = 0;
    // Both lists have the same type, as do the two lists of values below, so a swap would go
    // unnoticed by the compiler.
    std::vector<std::pair<uint64_t, uint16_t>> pairs, pairs2;
    std::vector<uint32_t> values, values2;
};
struct SMSG_ATTACK_BY_KING_CHESS_RESULT {
    uint16_t length = 0, id = 22371;
    uint8_t flag = 0, flag2 = 0;
    uint64_t id1 = 0, id2 = 0, id3 = 0;
    int32_t value = 0;
    // Groups the armies under a 64-bit key and uses the order for single armies, not the one for
    // groups.
    KeepMap<uint64_t, std::vector<SKingChessArmy>> armies;
};
struct SMSG_SYNC_KING_CHESS_DEFEND_VERSION {
    uint16_t length = 0, id = 22372;
    uint64_t id1 = 0;
    uint32_t value = 0, value2 = 0;
};
struct SMSG_KING_CHESS_BATTLE {
    uint16_t length = 0, id = 22373;
    uint64_t id1 = 0;
    KeepMap<uint64_t, uint64_t> entries;
};
struct SMSG_SEND_KING_CHESS_BATTLE_COUNT {
    uint16_t length = 0, id = 22374;
    uint64_t id1 = 0;
    uint16_t value = 0;
};
struct SMSG_SYNC_KING_CHESS_ACTION_PLAYER_REWARD {
    uint16_t length = 0, id = 22375;
    uint64_t id1 = 0;
    std::vector<uint32_t> values;
};
struct SMSG_SET_PLAYER_JOIN_KING_CHESS {
    uint16_t length = 0, id = 22376;
    uint64_t id1 = 0, id2 = 0;
    uint32_t value = 0;
    uint8_t flag = 0;
};
struct SMSG_KING_CHESS_PLAYER_INFO_REQUEST {
    uint16_t length = 0, id = 22377;
    uint64_t id1 = 0, id2 = 0;
};
struct SMSG_KING_CHESS_SYNC_DEFEND_INFO {
    uint16_t length = 0, id = 22378;
    // A type of its own, separate from the Entry in 22380, which has two more 32-bit values at its
    // end. A list of one cannot be assigned to a list of the other.
    struct Entry {
        uint64_t id = 0;
        uint16_t value = 0;
        uint64_t id2 = 0;
        uint16_t value2 = 0;
        uint8_t flag = 0;
    };
    uint64_t id1 = 0;
    std::vector<Entry> entries;
};
struct SMSG_OTHER_MAP_SYNC_KING_CHESS_DEFEND_INFO_REQUEST {
    uint16_t length = 0, id = 22379;
    uint64_t id1 = 0, id2 = 0;
};
struct SMSG_OTHER_MAP_SYNC_KING_CHESS_DEFEND_INFO_RESPONSE {
    uint16_t length = 0, id = 22380;
    struct Entry {
        uint64_t id = 0;
        uint16_t value = 0;
        uint64_t id2 = 0;
        uint16_t value2 = 0;
        uint8_t flag = 0;
        // The two additions to the entry of 22378. When converting from that shorter entry they
        // stay 0 unless they are set separately.
        uint32_t value3 = 0, value4 = 0;
    };
    uint64_t id1 = 0, id2 = 0;
    uint32_t value = 0;
    uint64_t id3 = 0;
    std::vector<Entry> entries;
};
struct SMSG_CROSS_KING_CHESS_SIMPLE_INFO_QUERY {
    uint16_t length = 0, id = 22381;
    uint64_t id1 = 0, id2 = 0;
};
struct SMSG_ABANDON_KING_CHESS_REQUEST {
    uint16_t length = 0, id = 22382;
    uint16_t value = 0, value2 = 0;
    uint64_t id1 = 0;
};
struct SMSG_SYNC_LEAGUE_KING_CHESS_DEL {
    uint16_t length = 0, id = 22383;
    uint64_t id1 = 0;
    // Removal takes a list of pairs, while the addition 22384 describes one place per message.
    // Several additions therefore need several messages.
    std::vector<std::pair<uint16_t, uint16_t>> pairs;
};
struct SMSG_SYNC_LEAGUE_KING_CHESS_ADD {
    uint16_t length = 0, id = 22384;
    uint64_t id1 = 0;
    uint16_t value = 0, value2 = 0;
    uint32_t value3 = 0;
};
struct SMSG_GET_QUEUE_BY_PLAYERID {
    uint16_t length = 0, id = 22385;
    uint64_t playerId = 0;
};
struct SMSG_GET_QUEUE_BY_PLAYERID_RESPONSE {
    uint16_t length = 0, id = 22386;
    uint64_t id1 = 0;
    std::vector<std::pair<uint32_t, uint32_t>> entries;
};
struct SMSG_KING_CHESS_OCCUPY_INFO_REQUEST {
    uint16_t length = 0, id = 22387;
    uint64_t id1 = 0, id2 = 0;
};
struct SMSG_KING_CHESS_OCCUPY_INFO_RETURN {
    uint16_t length = 0, id = 22388;
    uint64_t id1 = 0, id2 = 0;
    std::vector<SKingChessOccupy> occupies;
};
struct SMSG_KING_CHESS_ACTION_ENDUPDATE_POWER {
    uint16_t length = 0, id = 22389;
    // Two independent lists: nothing ties their lengths together, so do not walk both with one
    // index.
    std::vector<uint64_t> ids, ids2;
};
struct SMSG_KING_CHESS_USER_VALUE_REQUEST {
    uint16_t length = 0, id = 22390;
    uint64_t id1 = 0, id2 = 0;
};
struct SMSG_KING_CHESS_USER_VALUE_RETURN {
    uint16_t length = 0, id = 22391;
    uint64_t id1 = 0;
    std::vector<SBattleMapActivityInfo> activityInfos; // only their owner and score
    // Sends a part of each record, so the list is walked by hand. The count goes first because a
    // reader must know how many elements follow. Entries (5, 100) and (6, 40) give 2, 5, 100, 6,
    // 40 after the header and id1. A reader gets just the owner and the score, and the other
    // members of info keep their defaults.
    void wire(auto& w)
    {
        w(length, id, id1);
        w.count(activityInfos);
        w.each(activityInfos, [&](auto& info) { w(info.ownerId, info.score); });
    }
};
struct SMSG_KING_CHESS_ACTION_END {
    uint16_t length = 0, id = 22392;
    uint64_t id1 = 0;
};
struct SMSG_CHECK_MARCH_INFO_KING_CHESS_END {
    uint16_t length = 0, id = 22393;
    uint64_t id1 = 0;
    std::vector<std::pair<uint16_t, uint16_t>> pairs;
};
struct SMSG_KING_CHESS_INIT_RANK_REQUEST {
    uint16_t length = 0, id = 22394;
    uint32_t value = 0;
    uint64_t id1 = 0;
};
struct SMSG_KING_CHESS_INIT_RANK_RETURN {
    uint16_t length = 0, id = 22395;
    uint32_t value = 0;
    // Has the same members as the request 22394, so the id alone shows whether this is the
    // question or the answer.
    uint64_t id1 = 0;
};
struct SMSG_KING_CHESS_SELF_INFO_REQUEST {
    uint16_t length = 0, id = 22396;
    uint64_t id1 = 0, id2 = 0;
    uint8_t flag = 0;
};
struct SMSG_KING_CHESS_ALL_LEAGUE_INFO_REQUEST {
    uint16_t length = 0, id = 22397;
    uint64_t id1 = 0, id2 = 0;
};
struct SMSG_KING_CHESS_BIND_LEAGUE_ID {
    uint16_t length = 0, id = 22398;
    uint64_t id1 = 0, id2 = 0;
};
struct SMSG_KING_CHESS_QUIT_LEAGUE {
    uint16_t length = 0, id = 22399;
    uint64_t id1 = 0, id2 = 0;
};
struct SMSG_KING_CHESS_UPDATE_BATTLE_VERSION {
    uint16_t length = 0, id = 22400;
    uint64_t id1 = 0, id2 = 0;
};
