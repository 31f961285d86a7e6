#include "Config/Xml/League.h"
#include "Logic/Dominion/CDominionBuildingManager.h"
#include "Logic/Map/MapFriends.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Map/Menus/MapMenus.h"
#include "UI/Map/Models/MapBaseModel.h"

// What a league has built: its strength, hammers while it is made, fire while it is attacked or in ruins.
class CLeagueBuildingCastleModel final : public MapBaseModel {
public:
    CLeagueBuildingCastleModel() : MapBaseModel("scene/map_guildbuilding_tower.csb") {}
    void show(const MapObject& object) override;
    void playDeath(std::function<void()> atEnd) override
    {
        constexpr int kDestroyed = 14209;
        ui.effect("m_pEffBuild", kDestroyed);
        fall("map/smoke.png", std::move(atEnd));
    }

private:
    int m_state = 0; // the last one
};

void CLeagueBuildingCastleModel::show(const MapObject& object)
{
    enum { kNone, kUnderConstruction, kDamaged, kFinished };
    constexpr int kWork = 5080, kCompleted = 14210; // effects
    const auto* building = object.as<SLeagueBuildSynInfoBase>();
    const auto* row =
        building ? Alliance_territoryXml::singleton().getCellByKey(building->territoryId) : nullptr;
    if (!row) return showPicture("map/league_fort.png");
    const auto* look = CDominionBuildingManager::getTerritorIconInfo(building->territoryId);
    showPicture(look ? look->icon : "map/league_fort.png");
    const bool isOwn = MapFriends::isOwnLeague(int64_t(building->ownerLeagueId));
    const auto state = CDominionBuildingManager::getBuildingState(*building, building->collectors.size());
    const std::string does = state.stateTid.empty() ? "" : " (" + tr(state.stateTid) + ')';
    keepEffects("m_pEffMarker", {building->effectValue > 0 ? 1086 : 0});
    TextInfo name = FilledText::plain(getNameWithLeague(building->leagueShortName, tr(row->name)) + does)
                        .getIn("map_dominion_name");
    if (!isOwn) name.color = {}, name.hasColor = true;
    showName(name);
    ui.percent("m_pHpProgBar", int64_t(building->buildingValue), int64_t(row->building_value_max));
    const bool isAttacked =
        building->occupierLeagueId && building->occupierLeagueId != building->ownerLeagueId;
    ui.show("m_pEffBurn", !building->buildingValue || (isAttacked && building->valueRate));
    const int before = std::exchange(m_state, building->buildState);
    if (before == m_state) return;
    if (Node* work = ui.find(Name<>("m_pEffBuild"))) work->removeAllChildren();
    if (m_state == kUnderConstruction)
        ui.effect("m_pEffBuild", kWork);
    else if (m_state == kFinished && before != kNone)
        ui.effect("m_pEffBuild", kCompleted);
}

static MapKindPart leagueBuilding([](MapKinds& kinds) {
    kinds.add(
        MapKind::LeagueBuilding,
        {.make = [](const MapObject&) -> Ref<MapBaseModel> { return makeCell<CLeagueBuildingCastleModel>(); },
         .tapped = onShowGuildBuildingMenu,
         .tapOrder = MapKindInfo::Buildings});
});
