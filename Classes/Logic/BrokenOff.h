#pragma once
#include "Base/Listening.h"

#include <string>

// Something like a battle, that a new start of the game breaks off: the player hears of it when he is back.
class BrokenOff : private Listening {
public:
    BrokenOff(const char* name, const char* tipId) : m_name(name), m_tipId(tipId) {}
    void init(); // by its manager's
    void remember(bool goesOn);

private:
    std::string key() const; // of each player
    const char *m_name, *m_tipId;
};
