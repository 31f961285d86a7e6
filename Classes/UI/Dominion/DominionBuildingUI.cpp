#include "UI/Dominion/DominionBuildingUI.h"

#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Map/MapRules.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Tip.h"
#include "UI/Dominion/LeagueBuildingTexts.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Map/MapWays.h"

using Forts = CDominionBuildingManager;

// A type

void DominionBuildingMenuCell::show(int type, bool isOpen)
{
    ui.text("m_pTextName", numbered("guild_building_build_type_%d", type));
    ui.show("m_pImageNormal", !isOpen);
    ui.show("m_pImageDrop", isOpen);
}

// A building

void DominionBuildingItemCell::show(int territory, Vec2 place)
{
    m_state = forts().getSelfBuildingState(territory);
    const auto* row = Alliance_territoryXml::singleton().getCellByKey(territory);
    const auto* look = Forts::getTerritorIconInfo(territory);
    ui.localise("m_pPlaceBtn", "m_pLockTipBtn");
    ui.text("m_pNameLab", "guild_text", row ? tr(row->name) : "");
    if (look) ui.image("m_pIcon", look->icon);
    const auto* building = forts().getSelfBuildingInfo(territory);
    const bool mayPlace = m_state.stateKind == Forts::kMayBuild;
    ui.gray("m_pIcon", !building && !mayPlace);
    ui.show("m_pPlaceBtn", !building && mayPlace);
    ui.show("m_pLockTipBtn", !building && !mayPlace);
    ui.show("m_pCoordLab", building);
    ui.show("m_pValueLab", building);
    ui.click("m_pPlaceBtn", [this, place] { onPlace(place); });
    building ? showOwn(*building) : showMissing();
}

void DominionBuildingItemCell::showOwn(const SLeagueBuildSynInfoBase& building)
{
    ui.text("m_pCoordLab", "guild_dominion_place", building.posX, building.posY);
    ui.click("m_pCoordLab", [place = MapPlace(0, building.posX, building.posY)] { goToPlace(place); });
    ui.text("m_pStateLab", getStateColorTid(m_state.buildingType, m_state.stateKind), tr(m_state.stateTid));
    showBuildingValue(ui, "m_pValueLab", building, m_state);
}

void DominionBuildingItemCell::showMissing()
{
    const int territory = m_state.territoryId;
    const bool isOnlyOne = m_state.stateKind == Forts::kOnlyOne;
    ui.text(
        "m_pStateLab",
        isOnlyOne                                 ? "guild_building_build_tip_disable"
            : m_state.stateKind == Forts::kLocked ? "guild_building_build_tip_lock"
                                                  : "guild_building_build_tip_free");
    ui.click("m_pLockTipBtn", [territory, isOnlyOne] {
        const auto* row = Alliance_territoryXml::singleton().getCellByKey(territory);
        if (isOnlyOne) return CHelpUI::open({"guild_building_lock_tip_1", row ? tr(row->name) : ""});
        showUniqueDialog<DominionFortConditionUI>(territory);
    });
}

void DominionBuildingItemCell::onPlace(Vec2 place) const
{
    if (!forts().mayBuild()) return showTip({.textId = "guild_building_build_tips"});
    const auto& view = KingdomMapView::singleton();
    const Vec2 tile = place.x > 0               ? place
        : view.isOpen() && MapRules::isAtHome() ? view.getCenterPos()
                                                : KingdomMap::singleton().getSelfPos() + Vec2{3, 3};
    raise("MAP_PLACE_BUILDING", std::pair(m_state.territoryId, MapSquare{int(tile.x), int(tile.y)}));
}

// The screen

void DominionBuildingUI::bindController()
{
    ui.localise("m_pTextInfo");
    listen(leagues().left, [this] { closeUI(); });
}

void DominionBuildingUI::initData(const Vec2&)
{
    follow(*this, [this] { initListView(); });
}

void DominionBuildingUI::initListView()
{
    Refill rows(m_list);
    for (const int type : Forts::getAllGuildBuildingTypes()) {
        const bool isOpen = m_openTypes.contains(type);
        if (auto* menu = rows.add<DominionBuildingMenuCell>(type, isOpen))
            menu->ui.click("m_pPanelFrame", [this, type] {
                if (!m_openTypes.erase(type)) m_openTypes.insert(type);
                initListView();
            });
        if (!isOpen) continue;
        rows.add<DominionBuildingTitleCell>(type);
        for (const int territory : Forts::getTerritorsByType(type))
            rows.add<DominionBuildingItemCell>(territory, data);
    }
}

// What a fort brings, and what it takes

namespace {
class FortBuffCell final : public IBaseUIComponent {
public:
    FortBuffCell() : IBaseUIComponent("ui/dominion_building_fort_buff_cell.csb") {}
    void show(const Alliance_buffXml::Cell* buff)
    {
        ui.image("m_pIcon", buff->icon);
        const int size = buff->value / 100;
        ui.text("m_pCondTitleLab", own, tr(buff->name));
        ui.text("m_pBuffEffLab", own, tr(buff->desc, size), size); // either text may tell it
    }
};
class FortConditionCell final : public IBaseUIComponent {
public:
    FortConditionCell() : IBaseUIComponent("ui/dominion_building_condition_cell.csb") {}
    void show(const Forts::Requirement& one)
    {
        const bool isMet = one.has >= one.needs;
        ui.image("m_pIcon", one.icon);
        ui.text("m_pCondTitleLab", one.text);
        ui.text(
            "m_pProgLab", isMet ? "guild_need_met" : "guild_need_unmet",
            getFormatCount(one.has) + " / " + getFormatCount(one.needs));
        ui.percent("m_pProgBar", std::min(one.has, one.needs), one.needs);
    }
};
} // namespace

static void showTitle(Controls& ui, int territory)
{
    const auto* row = Alliance_territoryXml::singleton().getCellByKey(territory);
    ui.text("m_pTextTitle", own, row ? tr(numbered("guild_building_build_type_%d", row->building_type)) : "");
}

void DominionFortBuffUI::initData(const int& territory)
{
    constexpr int kOfForts = 91;
    showTitle(ui, territory);
    if (const auto* look = Forts::getTerritorIconInfo(territory)) ui.text("m_pDesptLab", own, tr(look->desc));
    std::vector<const Alliance_buffXml::Cell*> buffs;
    for (const auto* buff : Alliance_buffXml::singleton().getDataArr())
        if (buff->BuildID == kOfForts) buffs.push_back(buff);
    m_buffs.fill<FortBuffCell>(buffs);
}

void DominionFortConditionUI::initData(const int& territory)
{
    showTitle(ui, territory);
    m_conditions.fill<FortConditionCell>(Forts::getRequirements(territory));
}
