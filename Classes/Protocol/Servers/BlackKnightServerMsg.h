/*
 * Spreads the black knight event between servers: its opening, its scores and its ranks. The two
 * requests name a player and a server, and their responses repeat playerId, so an answer can be
 * led back to the one who asked.
 */
#pragma once
#include "Protocol/Wars/BlackKnightMsg.h"

// 20550-20556: the black knight event, between servers

struct SMSG_SYNC_KNIGHT_ACTION_INFO {
    uint16_t length = 0, id = 20550;
    int32_t activityId = 0;
    bool opened = false;
    int64_t beginTime = 0;
};
struct SMSG_KNIGHT_ACTION_DETAIL_INFO_REQUEST {
    uint16_t length = 0, id = 20551;
    int64_t playerId = 0;
    int32_t serverId = 0;
    int64_t leagueId = 0;
};
struct SMSG_KNIGHT_ACTION_DETAIL_INFO_RESPONSE {
    uint16_t length = 0, id = 20552;
    int64_t playerId = 0;
    int32_t serverId = 0;
    int64_t leagueId = 0, score = 0;
};
struct SMSG_KNIGHT_PLAYER_RANK_REQUEST {
    uint16_t length = 0, id = 20553;
    int64_t playerId = 0;
    int32_t serverId = 0;
};
struct SMSG_KNIGHT_PLAYER_RANK_RESPONSE {
    uint16_t length = 0, id = 20554;
    int64_t playerId = 0;
    std::vector<SKnightActionRankData> ranks;
};
struct SMSG_SYNC_KNIGHT_ACTION_RANK {
    uint16_t length = 0, id = 20555;
    // The place is stated in the pair and not taken from the position in the list: (900, 3) puts
    // id 900 at place 3.
    std::vector<std::pair<int64_t, int32_t>> ranks; // player or league, its place
};
struct SMSG_SYNC_KNIGHT_ACTION_MARK {
    uint16_t length = 0, id = 20556;
    int32_t serverId = 0;
    int64_t id1 = 0; // a player or a league
    int64_t score = 0;
    std::string name, leagueShortName, leagueName;
    int32_t iconId = 0;
};
