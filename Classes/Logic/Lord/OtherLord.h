#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <vector>

// Another player's lord as the server told last, with names for what its record only numbers.
struct OtherLord {
    struct Piece {
        int slot = 0, config = 0;
        std::array<int, 4> gems{};
    };
    uint64_t playerId = 0;
    std::string name, leagueName, leagueShortName;
    uint64_t leagueId = 0; // 0: none
    int serverId = 0, figure = 0, portrait = 0, level = 0, exp = 0, castleLevel = 0, title = 0;
    int64_t power = 0, kills = 0;
    std::array<int64_t, 8> deeds{};
    int dominion = 0, post = 0, leagueFlag = 0, language = 0;
    std::vector<Piece> equipment;
    int signatureType = 0;
    std::string signature;
    static OtherLord now();
};
