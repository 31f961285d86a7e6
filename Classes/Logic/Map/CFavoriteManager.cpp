#include "Logic/Map/CFavoriteManager.h"

#include "Engine/Core/MadeHere.h"

#include <algorithm>

static auto isAt(uint32_t server, int x, int y)
{
    return [=](const FavoriteData& f) { return f.serverId == server && f.x == x && f.y == y; };
}

void CFavoriteManager::init()
{
    using Self = CFavoriteManager;
    receive(&Self::onList, &Self::onStored, &Self::onDeleted);
}

void CFavoriteManager::sendMsgToRequestFavoriteInfo()
{
    m_state.learning.end();
    send(CMSG_FAVORITE_INFO_REQUEST{});
}

void CFavoriteManager::learn()
{
    if (!m_state.isKnown && m_state.learning.begin()) send(CMSG_FAVORITE_INFO_REQUEST{});
}

void CFavoriteManager::sendMsgToDelFavoriteInfo(uint32_t server, int x, int y) const
{
    send(CMSG_DEL_FAVORITE_REQUEST{.serverId = server, .x = uint16_t(x), .y = uint16_t(y)});
}

std::vector<FavoriteData> CFavoriteManager::getFavoriteInfo(eFavoriteType type) const
{
    std::vector<FavoriteData> chosen;
    for (const FavoriteData& favorite : m_state.favorites)
        if (type == kFavoriteAll || favorite.type == uint32_t(type)) chosen.push_back(favorite);
    return chosen;
}

const FavoriteData* CFavoriteManager::find(uint32_t server, int x, int y) const
{
    const auto found = std::ranges::find_if(m_state.favorites, isAt(server, x, y));
    return found == m_state.favorites.end() ? nullptr : &*found;
}

void CFavoriteManager::onList(const CMSG_FAVORITE_INFO_RETURN& m)
{
    m_state.favorites = m.favorites;
    m_state.isKnown = true;
    if (m_state.learning.isRunning()) return m_state.learning.end();
    listCame();
}

void CFavoriteManager::onStored(const CMSG_UPDATE_FAVORITE_RETURN& m)
{
    const auto known =
        std::ranges::find_if(m_state.favorites, isAt(m.favorite.serverId, m.favorite.x, m.favorite.y));
    if (known == m_state.favorites.end())
        m_state.favorites.push_back(m.favorite);
    else
        *known = m.favorite;
    changed();
}

void CFavoriteManager::onDeleted(const CMSG_DEL_FAVORITE_RETURN& m)
{
    std::erase_if(m_state.favorites, isAt(m.serverId, m.x, m.y));
    changed();
}

MADE_HERE(CFavoriteManager);
