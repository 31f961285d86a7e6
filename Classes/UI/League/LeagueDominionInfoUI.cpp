#include "UI/League/LeagueDominionInfoUI.h"

#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Tip.h"
#include "UI/Foundation/FilledText.h"
#include "UI/Foundation/KnownScreens.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/League/LeagueTexts.h"

static LeagueDataManager& leagues()
{
    return LeagueDataManager::singleton();
}
static LeagueDominionDataManager& dominions()
{
    return LeagueDominionDataManager::singleton();
}

static const SLeagueMemberInfo* findHolder(int dominion, int place)
{
    for (const auto& [id, member] : leagues().getMembers())
        if (int(member.officialPlaceType) == dominion && int(member.officialPlaceId) == place) return &member;
    return nullptr;
}

static std::string nameOfPost(int dominion, int place)
{
    const auto* post = CDominionPlaceConfig::singleton().getPlaceInfo(dominion, place);
    return post ? tr(post->TID) : std::string();
}

// A row

void LeagueDominionInfoCell::bindController()
{
    ui.localise("Text_appoint", "Text_dismiss");
    ui.click("m_pImageProps", [this] {
        if (clicked) clicked();
    });
    ui.click("m_pTextCoordinate", [this] { raise("MAP_FOCUS", m_tile); });
    ui.click("m_pButton_appoint", [this] {
        if (!leagues().may(LeagueRight::GivePosts))
            return showTip({.textId = "appointment_jurisdiction_tips"});
        if (!dominions().isDominionShield(uint32_t(m_dominion)))
            return showTip({.textId = "ui_empire_authority_btn_title3"});
        showUniqueDialog<CDominionLeagueMemberUI>(std::pair(m_dominion, m_place));
    });
    ui.click("m_pButton_dismiss", [this] { onBtnDismiss(); });
}

void LeagueDominionInfoCell::commonInit(const DominionInfoEx& dominion)
{
    ui.show("m_pImgShield", dominions().isDominionShield(uint32_t(dominion.dominionId)));
    const auto* row = CDominionConfig::singleton().getConfig(dominion.dominionId);
    if (!row) return;
    m_tile = {row->x, row->y};
    ui.image("m_pImgBuild", row->Icon);
    ui.text("m_pTextName", "guild_dominion_name", tr(row->TID), dominion.level);
    ui.text("m_pTextCoordinate", "guild_dominion_place", row->x, row->y);
}

void LeagueDominionInfoCell::initJobsInfo(const DominionInfoEx& dominion, bool isOpen)
{
    commonInit(dominion);
    const int id = dominion.dominionId;
    const auto* places = CDominionPlaceConfig::singleton().getPlaceInfoMap(id);
    const auto isFree = [id](const auto& place) { return !findHolder(id, place.first); };
    ui.text(
        "m_pTextOfficial", "guild_dominion_posts", places ? std::ranges::count_if(*places, isFree) : 0,
        places ? places->size() : 0);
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
    ui.show("m_pImageNormal", isScreenKnown("DominionDefenceUI"));
    ui.show("m_pImageDrop", false);
}

void LeagueDominionInfoCell::showPost(int dominion, const DominionPlace& place)
{
    m_dominion = dominion;
    m_place = place.PlaceID;
    const auto* holder = findHolder(dominion, place.PlaceID);
    m_holder = holder ? holder->playerId : 0;
    const bool mayGive = leagues().may(LeagueRight::GivePosts);
    ui.text("Text_1", "guild_placeinfo_place", tr(place.TID));
    ui.image("Image_3", place.Icon);
    ui.show("m_pImageHeroicon", holder);
    if (holder) showHead(ui, "m_pImageHeroicon", holder->headId);
    ui.text(
        "Text_4", holder ? "guild_placeinfo_playname" : "guild_placeinfo_noplayer",
        holder ? holder->playerName : "");
    ui.text(
        "Text_10", holder ? "guild_placeinfo_fight" : "guild_none",
        holder ? FormateNumber(int64_t(holder->power)) : "");
    ui.show("m_pButton_appoint", !holder);
    ui.show("m_pButton_dismiss", holder);
    ui.gray("m_pButton_appoint", !mayGive);
    ui.gray("m_pButton_dismiss", !mayGive);
}

void LeagueDominionInfoCell::onBtnDismiss() const
{
    const auto* holder = leagues().getMember(m_holder);
    if (!leagues().may(LeagueRight::GivePosts)) return showTip({.textId = "relieve_jurisdiction_tips"});
    if (!dominions().isDominionShield(uint32_t(m_dominion)))
        return showTip({.textId = "ui_empire_authority_btn_title6"});
    if (!holder) return;
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"msg_placeget_clean", holder->playerName, nameOfPost(m_dominion, m_place)},
         .buttonText = "ui_msg_btn_confirm"},
        [dominion = m_dominion, player = m_holder](eMessageBoxEvent event) {
            if (event == kBoxConfirmed) dominions().givePost(dominion, 0, player);
        });
}

// The screen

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
    ui.localise("m_pTextInfo", "m_pTextMap", "m_pTextJump");
    ui.click("m_pBtnJump", [this] { jumpToNearest(); });
    listen(dominions().dominionsChanged, [this] { refreshData(); });
    listen(dominions().dominionDefenceChanged, [this](uint32_t, int, int) { refreshData(); });
    listen(leagues().membersChanged, [this] { refreshData(); });
    listen(leagues().left, [this] { closeUI(); });
}

void LeagueDominionInfoUI::initControls()
{
    m_tabs.choose(Posts);
    dominions().reqDominionInfo();
}

void LeagueDominionInfoUI::refreshData()
{
    constexpr int kHolyPlace = 5;
    m_rows.clear();
    for (const auto& [id, dominion] : dominions().getDominionBaseInfo()) {
        const auto* row = CDominionConfig::singleton().getConfig(int(id));
        if (row && row->Lv == kHolyPlace) continue;
        m_rows.push_back({dominion});
        const auto* places = CDominionPlaceConfig::singleton().getPlaceInfoMap(int(id));
        if (m_opened != id || m_tabs.current() != Posts || !places) continue;
        for (const auto& [number, place] : *places)
            m_rows.push_back({dominion, &place});
    }
    ui.show("m_pListViewNone", m_rows.empty());
    ui.show("m_pPanelInfo", !m_rows.empty());
    ui.text(
        "m_pTextTerritory_Num", "guild_dominion_count", leagues().getDominionCount(),
        leagues().getMaxDominionCount());
    m_list.reload();
}

void LeagueDominionInfoUI::show(LeagueDominionInfoCell& cell, const Row& row)
{
    const auto id = uint32_t(row.dominion.dominionId);
    if (row.place) return cell.showPost(int(id), *row.place);
    if (m_tabs.current() == Defence) {
        cell.clicked = [id] {
            if (dominions().isDominionShield(id)) return showTip({.textId = "domain_war_garrison_tips"});
            if (isScreenKnown("DominionDefenceUI")) ScreenClasses::open("DominionDefenceUI", int(id));
        };
        return cell.initDefendInfo(row.dominion);
    }
    cell.clicked = [this, id] {
        m_opened = m_opened == id ? 0 : id;
        refreshData();
    };
    cell.initJobsInfo(row.dominion, m_opened == id);
}

void LeagueDominionInfoUI::jumpToNearest() const
{
    const DominionInfo* nearest = nullptr;
    const auto distance = [](const DominionInfo& dominion) {
        return KingdomMap::singleton().distanceFromMyCastle({float(dominion.x), float(dominion.y)});
    };
    for (const auto& [id, dominion] : CDominionConfig::singleton().getAllConfig(0))
        if (!nearest || distance(dominion) < distance(*nearest)) nearest = &dominion;
    if (nearest) raise("MAP_FOCUS", std::pair(nearest->x, nearest->y));
}

// Who gets a post

CDominionLeagueMemberUI::CDominionLeagueMemberUI()
    : UniqueDialog({.layout = "ui/alliance_hero.csb", .directClose = true, .bottomMargin = 0}),
      m_list(ui, "m_pListView", [this](const SLeagueMemberInfo& member) { choose(member); })
{
}

void CDominionLeagueMemberUI::bindController()
{
    ui.text("m_pTextInfo", "guild_dominion_choose");
    listen(leagues().left, [this] { closeUI(); });
}

void CDominionLeagueMemberUI::initData(const std::pair<int, int>& post)
{
    data = post;
    std::vector<SLeagueMemberInfo> members;
    for (const auto& [id, member] : leagues().getMembers())
        if (member.memberRank > LeagueDataManager::kApplicant) members.push_back(member);
    sortForList(members);
    m_list.initDataFromInfo(std::move(members), leagues().getLeague().advisers, {});
}

void CDominionLeagueMemberUI::choose(const SLeagueMemberInfo& member)
{
    const auto [dominion, place] = data;
    const std::string post = nameOfPost(dominion, place),
                      present = nameOfPost(int(member.officialPlaceType), int(member.officialPlaceId));
    const auto text = present.empty() ? FilledText{"msg_placeget_get", post, member.playerName}
                                      : FilledText{"msg_placeget_replace", member.playerName, present, post};
    CMessageBoxMgr::singleton().showConfirm(
        {.text = text, .buttonText = "ui_msg_btn_confirm"},
        [dominion, place, player = member.playerId,
         old = int(member.officialPlaceType)](eMessageBoxEvent event) {
            if (event != kBoxConfirmed) return;
            if (old) dominions().givePost(old, 0, player);
            dominions().givePost(dominion, place, player);
            if (auto* screen = _getDialog()) screen->closeUI();
        });
}
