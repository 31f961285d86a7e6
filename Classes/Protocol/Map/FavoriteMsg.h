/*
 * Carries the list of bookmarks and the changes to single ones. Server, x and y form the key.
 */
#pragma once
#include "Protocol/Message.h"

// 1100-1105: bookmarked places on the map

struct FavoriteData { // server and position tell them apart
    uint32_t serverId = 0;
    uint16_t x = 0, y = 0;
    // Not part of the key, so one position can't be a marked place and a friend at once.
    uint32_t type = 0; // 0: a marked place, 1: friend, 2: enemy
    std::string name;
};

struct CMSG_FAVORITE_INFO_REQUEST {
    uint16_t length = 0, id = 1100;
};
struct CMSG_FAVORITE_INFO_RETURN {
    uint16_t length = 0, id = 1101;
    std::vector<FavoriteData> favorites;
};
// Sends the whole entry, so a new name has to be accompanied by the unchanged type.
struct CMSG_UPDATE_FAVORITE_REQUEST {
    uint16_t length = 0, id = 1102;
    FavoriteData favorite;
};
struct CMSG_UPDATE_FAVORITE_RETURN {
    uint16_t length = 0, id = 1103;
    FavoriteData favorite;
};
// The key alone is enough to delete.
struct CMSG_DEL_FAVORITE_REQUEST {
    uint16_t length = 0, id = 1104;
    uint32_t serverId = 0;
    uint16_t x = 0, y = 0;
};
struct CMSG_DEL_FAVORITE_RETURN {
    uint16_t length = 0, id = 1105;
    uint32_t serverId = 0;
    uint16_t x = 0, y = 0;
};
