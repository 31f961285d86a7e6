#pragma once
#include <cstdint>
#include <string>

// Another player, wherever lists show some.
struct SOtherPlayer {
    uint64_t id = 0;
    int serverId = 0;
    std::string name, league = {};
    int head = 0;
};
// have a look at him, write to him, take his name; nothing for oneself
void showPlayerMenu(const SOtherPlayer& player);
void lookAtPlayer(uint64_t id, int serverId); // his page
