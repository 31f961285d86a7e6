#include "Config/Dominion.h"
#include "Config/Xml/Retrieve.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Events/Counts.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Travels.h"
#include "Protocol/Account/SystemMsg.h"

static int camelCityAt(int x, int y) // 0: none
{
    constexpr int kCity = 3, kMainCity = 4; // levels
    for (const auto& [id, city] : CDominionConfig::singleton().getAllConfig(0))
        if ((city.Lv == kCity || city.Lv == kMainCity) &&
            std::max(std::abs(city.x - x), std::abs(city.y - y)) <= city.Grid / 2 + 1)
            return id;
    return 0;
}

static int tilesDriven(const March& m) // as the player was told
{
    constexpr int kUsual = 8;
    const auto* row = Retrieve_baseXml::singleton().getCellByIndex(0);
    if (!row || row->MoveDistance <= 0) return kUsual;
    int soldiers = 0;
    for (const auto& troop : m.troops)
        soldiers += int(troop.heroTroops);
    return std::max(1, soldiers / row->MoveDistance);
}

// A camel goes where the arrow points. In a camels' city it is at home, and the next one begins where it did.
void driveCamel(LocalServer& server, const March& m)
{
    constexpr int kLastTile = 1199, kCamelIsHome = 48, kPoints = 1'000; // a notice
    auto& own = server.data<Travels>("Travels");
    const auto camel = uint32_t(m.target);
    auto& place = own.camels[camel];
    const int arrow = own.arrows[camel], cell = arrow < 4 ? arrow : arrow + 1; // of nine, in columns
    for (int tile = tilesDriven(m); tile > 0; --tile) {
        place.first = uint16_t(std::clamp(place.first + cell / 3 - 1, 0, kLastTile));
        place.second = uint16_t(std::clamp(place.second + 1 - cell % 3, 0, kLastTile));
        const int city = camelCityAt(place.first, place.second);
        if (!city) continue;
        server.push(CMSG_SYSTEM_MESSAGE{
            .messageId = kCamelIsHome,
            .params = playerName(server) + ',' + std::to_string(city) + ',' + std::to_string(kPoints)});
        countCamel(server, kPoints);
        place = Travels().camels[camel];
        break;
    }
    tellVisitors(server, own);
}
