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
void showPlayerMenu(
    const SOtherPlayer& player); // have a look at him, write to him, take his name; nothing for oneself
void lookAtPlayer(uint64_t id, int serverId); // his page
