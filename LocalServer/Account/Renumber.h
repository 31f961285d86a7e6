#pragma once
#include "LocalServer/LocalServer.h"

// All accounts have the one castle: who logs in another way is known by his new number from then on.
struct Account {
    int64_t now = 0, former = 1001; // at first that of the first values
};
template <std::integral Id>
void renumber(LocalServer& server, Id& id)
{
    if (int64_t(id) == server.data<Account>("Account").former) id = Id(server.playerId);
}
template <class T>
void renumber(LocalServer& server, std::map<uint64_t, T>& people)
{
    auto one = people.extract(uint64_t(server.data<Account>("Account").former));
    if (one) one.key() = uint64_t(server.playerId), people.insert(std::move(one));
}
