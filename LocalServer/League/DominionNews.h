#pragma once
#include "LocalServer/League/Leagues.h"

// What the members read about their dominions, beside the other news of the league.
enum class DominionNews : uint8_t { Lost = 8, Held, Won, NotWon, GivenUp = 15, Appointed = 18 };
void addNews( // that somebody has made; 0 seconds: just now
    LocalServer& server, DominionNews kind, int dominion, const std::string& name,
    std::map<std::string, Json::Value> more = {}, int64_t sec = 0);
