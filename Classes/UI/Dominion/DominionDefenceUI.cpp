#include "UI/Dominion/DominionDefenceUI.h"

#include "Config/Dominion.h"
#include "Protocol/Map/MarchKinds.h"
#include "UI/Map/MapWays.h"

void DominionDefenceUI::bindController()
{
    m_garrison.bindController();
    m_garrison.showPlace = [this](LeagueDominionInfoCell& cell, const Garrison& garrison) {
        const auto* known = LeagueDominionDataManager::singleton().getDominionBaseInfo(uint32_t(data));
        DominionInfoEx dominion = known ? *known : DominionInfoEx{};
        dominion.dominionId = data;
        dominion.defendHeroCount = garrison.countHeroes();
        dominion.defendHeroMax = garrison.heroMax;
        cell.initDefendInfo(dominion);
    };
}

void DominionDefenceUI::initData(const int& dominion)
{
    const auto* row = CDominionConfig::singleton().getConfig(dominion);
    const auto id = uint64_t(dominion);
    m_garrison.show(
        {.garrison = {GarrisonKey::Dominion, id},
         .marchKind = kMarchDefendDominion,
         .target = id,
         .at = row ? placeOf(*row) : MapPlace{}});
}

void GuildBuldingDefenceUI::bindController()
{
    m_garrison.bindController();
    m_garrison.showPlace = [this](LeagueDominionInfoCell& cell, const Garrison& garrison) {
        cell.showBuilding(data.territoryId, {data.x, data.y}, garrison.countHeroes(), data.heroMax);
    };
}

void GuildBuldingDefenceUI::initData(const SLeagueBuildingPlace& place)
{
    m_garrison.show(
        {.garrison = GarrisonKey::building(place.x, place.y),
         .marchKind = kMarchDefendFort,
         .target = place.target,
         .at = {0, place.x, place.y},
         .heroMax = place.heroMax});
}
