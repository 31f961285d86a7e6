#include "UI/League/LeagueDominionInfoUI.h"

#include "Config/Xml/League.h"
#include "Logic/Dominion/CDominionMemberManager.h"
#include "Logic/Dominion/DominionTimes.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Map/MapRules.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Tip.h"
#include "UI/Dominion/CDominionPlaceCell.h"
#include "UI/Dominion/DominionDefenceUI.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Texts/FilledText.h"
#include "UI/League/LeagueTexts.h"
#include "UI/Map/MapWays.h"

static LeagueDominionDataManager& dominions()
{
    return LeagueDominionDataManager::singleton();
}

// A row

void LeagueDominionInfoCell::bindController()
{
    ui.click("m_pImageProps", [this] {
        if (clicked) clicked();
    });
    ui.click("m_pTextCoordinate", [this] { goToPlace(m_place); });
}

void LeagueDominionInfoCell::commonInit(const DominionInfoEx& dominion)
{
    ui.show("m_pImgShield", dominions().isDominionShield(uint32_t(dominion.dominionId)));
    ui.show("m_pImgLock", !leagues().getLeague().protectPermission);
    const auto* row = CDominionConfig::singleton().getConfig(dominion.dominionId);
    if (!row) return;
    m_place = placeOf(*row);
    ui.image("m_pImgBuild", row->Icon);
    const bool isKings = dominion.dominionId == CDominionMemberManager::kingsCity(); // it has no level
    ui.text(
        "m_pTextName", isKings ? "guild_dominioninfo_city3" : "guild_dominion_name", tr(row->TID),
        dominion.level);
    ui.text("m_pTextCoordinate", "guild_dominion_place", row->x, row->y);
}

void LeagueDominionInfoCell::initJobsInfo(const DominionInfoEx& dominion, bool isOpen)
{
    commonInit(dominion);
    const int id = dominion.dominionId;
    const int all = CDominionPlaceConfig::singleton().getPlaceNum(id);
    const auto held = std::ranges::count_if(leagues().getMembers(), [id](const auto& member) {
        return int(member.second.officialPlaceType) == id;
    });
    ui.text("m_pTextOfficial", "guild_dominion_posts", all - int(held), all);
    const auto* self = leagues().getSelf();
    ui.show("m_pOffice", self && int(self->officialPlaceType) == id);
    ui.show("m_pImageNormal", !isOpen);
    ui.show("m_pImageDrop", isOpen);
}

void LeagueDominionInfoCell::initDefendInfo(const DominionInfoEx& dominion)
{
    commonInit(dominion);
    ui.text(
        "m_pTextOfficial", "guild_dominion_defenders", getFormatCount(dominion.defendHeroCount),
        getFormatCount(dominion.defendHeroMax));
    ui.show("m_pOffice", false);
    ui.show("m_pImageNormal", !dominions().isDominionShield(uint32_t(dominion.dominionId)));
    ui.show("m_pImageDrop", false);
}

void LeagueDominionInfoCell::showBuilding(int territory, std::pair<int, int> tile, int heroes, int heroMax)
{
    m_place = {0, tile.first, tile.second};
    const auto* row = Alliance_territoryXml::singleton().getCellByKey(territory);
    const auto* look = Alliance_iconXml::singleton().getHeadByKey(territory / 100);
    ui.text("m_pTextName", "guild_text", row ? tr(row->name) : "");
    if (look) ui.image("m_pImgBuild", look->icon);
    ui.text("m_pTextCoordinate", "guild_dominion_place", tile.first, tile.second);
    ui.text("m_pTextOfficial", "guild_dominion_defenders", getFormatCount(heroes), getFormatCount(heroMax));
    ui.hide("m_pImgShield", "m_pImgLock", "m_pOffice", "m_pImageNormal", "m_pImageDrop");
}

// The screen

static bool isKingsCity(int dominion) // whose posts the king gives, at his court
{
    const auto* row = CDominionConfig::singleton().getConfig(dominion);
    return row && row->Lv == DominionTimes::kKingsCity;
}

LeagueDominionInfoUI::LeagueDominionInfoUI()
    : UniqueDialog({.layout = "ui/alliance_building.csb", .directClose = true, .bottomMargin = 0}),
      m_list(
          ui, "m_pPanelList", TallList<LeagueDominionInfoCell>::Start::Top,
          {.count = [this] { return m_rows.size(); },
           .layout =
               [this](size_t row) {
                   return m_rows[row].place ? "ui/guild_placeinfo_cell_2.csb"
                                            : "ui/alliance_building_list_1.csb";
               },
           .show = [this](LeagueDominionInfoCell& cell, size_t row) { show(cell, m_rows[row]); }}),
      m_tabs(
          ui,
          {{"m_pBtnJobs", "m_pTabButtonText02", "m_pImageBtn_2", ""},
           {"m_pBtnDefend", "m_pTabButtonText03", "m_pImageBtn_3", ""}},
          [this](int) { refreshData(); })
{
}

void LeagueDominionInfoUI::bindController()
{
    ui.localise("m_pTextInfo", "m_pTextMap", "m_pTextJump", "m_pListViewNone");
    ui.click("m_pBtnJump", [this] { jumpToNearest(); });
    listen(leagues().left, [this] { closeUI(); });
}

void LeagueDominionInfoUI::initData(const int& dominion)
{
    m_opened = isKingsCity(dominion) ? 0 : uint32_t(dominion);
    m_tabs.choose(Posts);
    follow(*this, [this] { refreshData(); });
    askServer(*this, [this, dominion] {
        if (dominion) posts().requestDominionPlace(dominion);
        if (m_opened && int(m_opened) != dominion) posts().requestDominionPlace(int(m_opened)); // since then
        dominions().reqDominionInfo();
        ui.await<CMSG_SYNC_DOMINION_INFO>("m_pPanelList");
    });
}

void LeagueDominionInfoUI::refreshData()
{
    m_rows.clear();
    for (const auto& [id, dominion] : dominions().getDominionBaseInfo()) {
        const auto* row = CDominionConfig::singleton().getConfig(int(id));
        if (row && row->Lv == DominionTimes::kCannon) continue;
        m_rows.push_back({dominion});
        const auto* places = CDominionPlaceConfig::singleton().getPlaceInfoMap(int(id));
        if (m_opened != id || m_tabs.current() != Posts || !places || isKingsCity(int(id))) continue;
        for (const auto& [number, place] : *places)
            m_rows.push_back({dominion, &place});
    }
    for (const char* name : {"m_pListViewNone", "m_pBtnJump"})
        ui.showNone(name, m_rows.empty(), "m_pPanelList");
    for (const char* name : {"m_pPanelInfo", "m_pBtnJobs", "m_pBtnDefend"})
        ui.show(name, !m_rows.empty());
    ui.text(
        "m_pTextTerritory_Num", "guild_dominion_count", leagues().getDominionCount(),
        leagues().getMaxDominionCount());
    m_list.refresh();
}

void LeagueDominionInfoUI::show(LeagueDominionInfoCell& cell, const Row& row)
{
    const auto id = uint32_t(row.dominion.dominionId);
    if (row.place) return CDominionPlaceCell::showPost(cell.ui, int(id), *row.place);
    if (m_tabs.current() == Defence) {
        cell.clicked = [id] {
            constexpr int kLordWarMap = 1;
            if (KingdomMap::singleton().getSelfMapType() == kLordWarMap)
                return showTip({.textId = "lord_war_event_msg_1"});
            if (dominions().isDominionShield(id)) return showTip({.textId = "domain_war_garrison_tips"});
            showUniqueDialog<DominionDefenceUI>(int(id));
        };
        return cell.initDefendInfo(row.dominion);
    }
    cell.clicked = [this, id] {
        if (isKingsCity(int(id))) posts().requestKingsCity();
        m_opened = m_opened == id || isKingsCity(int(id)) ? 0 : id;
        if (m_opened) posts().requestDominionPlace(int(id));
        refreshData();
    };
    cell.initJobsInfo(row.dominion, m_opened == id);
}

void LeagueDominionInfoUI::jumpToNearest() const
{
    const auto* nearest = CDominionConfig::singleton().getConfig(MapRules::findNearestDominion(0, true));
    if (nearest) goToPlace(placeOf(*nearest));
}
