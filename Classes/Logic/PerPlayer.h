#pragma once
#include "Logic/PlayerUser.h"

// What the game remembers for each player of this device until it ends: over reloads, and while another one plays. So
// nobody sees what is not his own, and what one is owed waits for him.
template <class T>
class PerPlayer {
public:
    T& operator*() { return m_all[GetMainPlayer()->getQoxID()]; }
    T* operator->() { return &**this; }

private:
    std::map<uint64_t, T> m_all; // by account
};
