/*
 * Gathers the battles for dominions and the holy places from several messages and shows them only
 * when complete. A request empties the buffers, onPage fills them, and the last page sorts and
 * swaps them in before trendCame. Until then the getters return the previous lists.
 */
#include "Logic/Empire/CWorldTrendManager.h"

#include "Config/Dominion.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Map/KingdomMap.h"

#include <algorithm>
#include <limits>

void CWorldTrendManager::init()
{
    using Self = CWorldTrendManager;
    receive(&Self::onCount, &Self::onPage, &Self::onForces, &Self::onCentre);
}

void CWorldTrendManager::OnGameReloaded()
{
    // The battles and half-filled pages go.
    m_state = {.count = m_state.count}; // told only when it changes
}

void CWorldTrendManager::sendMsgToRequstWorldTrendInfo()
{
    m_state.newBattles.clear(); // what is left of an answer that never ended
    m_state.newHolyPlaces.clear();
    send(CMSG_QUERY_ALL_DOMINION_BATTLE{});
}

void CWorldTrendManager::onCount(const CMSG_SYNC_ALL_DOMINION_BATTLE_COUNT& m)
{
    m_state.count = uint16_t(m.battleCount);
}

static float farness(const SHolyPlaceMonsterNum& place)
{
    const auto* row = CDominionConfig::singleton().getConfig(place.holyPlaceId);
    // A place without a row in the table is sorted behind all that have one.
    return row ? KingdomMap::singleton().distanceFromMyCastle({float(row->x), float(row->y)})
               : std::numeric_limits<float>::max();
}

void CWorldTrendManager::onPage(const CMSG_SYNC_ALL_DOMINION_BATTLE& m)
{
    auto& battles = m_state.newBattles;
    auto& places = m_state.newHolyPlaces;
    battles.insert(battles.end(), m.battles.begin(), m.battles.end());
    places.insert(places.end(), m.holyPlaces.begin(), m.holyPlaces.end());
    const bool isNothing = battles.empty() && places.empty(); // no more will come
    // An answer with nothing in it ends at once, even if it is not marked as the last batch.
    if (!m.lastBatch && !isNothing) return;
    // At equal distance the place with fewer hpRate entries comes first, then the lower id, so the
    // order does not depend on the arrival of the pages.
    std::ranges::sort(places, {}, [](const SHolyPlaceMonsterNum& place) {
        return std::tuple(farness(place), place.hpRate.size(), uint32_t(place.holyPlaceId));
    });
    m_state.battles = std::exchange(battles, {});
    m_state.holyPlaces = std::exchange(places, {});
    trendCame();
}

void CWorldTrendManager::onCentre(const CMSG_WORLD_BATTLE_CENTER_FORCE_ID_RETURN& m)
{
    // No signal if no force holds the centre.
    if (m.forceId) centreCame(m.forceName);
}

MADE_HERE(CWorldTrendManager);
