#include "LocalServer/Map/Placements.h"

#include "Config/Xml/Item.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Marches.h"
#include "Protocol/Map/MapMsg.h"

static constexpr int kPost = 1; // what stands there

Placements::Placements(const Marches& marches, LocalServer& server)
    : m_marches(marches),
      m_server(server),
      m_own(server.data<Travels>("Travels"))
{
}

void Placements::putUp(const March& m)
{
    constexpr int kPlacement = 10903; // an item
    constexpr size_t kMost = 5;       // of the player
    if (m_own.placedUntil.size() >= kMost)
        return m_server.push(CMSG_PLACEMENT_LIMIT_COUNT{.limitCount = kMost});
    const bool isTaken = std::ranges::count(m_own.placed, std::pair(m.toX, m.toY));
    if (isTaken || !spendItems(m_server, kPlacement, 1)) return; // or it stands somewhere else already
    m_own.placed.emplace_back(m.toX, m.toY);
    if (const auto* row = PlacementXml::singleton().getCellByKey(kPost))
        m_own.placedUntil[placementAt(m.toX, m.toY)] = m_server.now() + row->DelTime;
    tellVisitors(m_server, m_own);
    goOn();
}

void Placements::goOn()
{
    for (const auto& [id, endSec] : m_own.placedUntil)
        m_marches.at(endSec * 1000, [id](Marches& then) {
            Placements& all = then.placements;
            const auto end = all.m_own.placedUntil.find(id); // another one may stand there now
            if (end == all.m_own.placedUntil.end() || end->second > all.m_server.now()) return;
            all.remove(id);
            all.m_server.push(CMSG_OBJECT_LEAVE_SCENE{.objectId = id, .serverId = homeServer(all.m_server)});
        });
}

bool Placements::remove(int64_t id)
{
    m_own.placedUntil.erase(id);
    return std::erase_if(
        m_own.placed, [id](const auto& place) { return placementAt(place.first, place.second) == id; });
}

void Placements::takeDown(const March& m)
{
    if (!remove(placementAt(m.toX, m.toY))) return;
    if (const auto* row = PlacementXml::singleton().getCellByKey(kPost))
        m_server.earn(kAttrGold, -row->DelCost);
    m_server.later(2, [&server = m_server, id = m.target] {
        server.push(CMSG_OBJECT_LEAVE_SCENE{.objectId = id, .serverId = homeServer(server)});
    });
}
