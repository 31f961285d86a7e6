#pragma once
#include "Protocol/Message.h"

// Rows of the battlefields on which leagues of several servers meet

struct SBattleMapActivityInfo { // one row of a ranking: a league or a player
    uint64_t ownerId = 0;
    uint32_t rank = 0, serverId = 0;
    int64_t score = 0;
    std::string name, shortName;
    uint8_t bannerId = 0; // only few messages send it
    void wire(auto& w) { w(ownerId, rank, serverId, score, name, shortName); }
};
struct SignLeagueInfo { // a league that signed up
    uint32_t serverId = 0;
    uint64_t leagueId = 0;
    uint16_t extraWord = 0;
    uint64_t power = 0;
    uint32_t bannerId = 0;
    std::string leagueName, shortName;
    uint16_t chessWord1 = 0, chessWord2 = 0; // sent by the king chess only
    void wire(auto& w) { w(serverId, leagueId, extraWord, power, bannerId, leagueName, shortName); }
};
