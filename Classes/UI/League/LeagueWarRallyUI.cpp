#include "UI/League/LeagueWarRallyUI.h"

#include "Base/DateTime.h"
#include "Config/Dominion.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/League/LeagueWarRecords.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Map/MarchKinds.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Tip.h"
#include "Protocol/BuildupMsg.h"
#include "UI/League/LeagueTexts.h"
#include "UI/March/MarchStart.h"

static LeagueDataManager& leagues()
{
    return LeagueDataManager::singleton();
}

static std::string withLeague(const std::string& name, const std::string& shortName)
{
    return shortName.empty() ? name : "(" + shortName + ") " + name;
}

// A row

void LeagueWarCell::bindController()
{
    ui.localise("m_pTextAdd");
    ui.click("m_pBtnAddAttack", [this] { onBtnAdd(); });
    ui.click("m_pTextCoordinate", [this] { raise("MAP_FOCUS", m_tile); });
}

void LeagueWarCell::showTime(const char* text, int64_t from, int64_t until)
{
    const int64_t now = SSTimer::getServerTime();
    ui.show("m_pLayerBar", now < until);
    if (now >= until) return;
    ui.countdown("m_pTextTime", text, until - now, [] {
        DelayCaller::callOnce([] { raise("LEAGUE_WAR_OVER"); }, 0, "league war"); // the cell may go
    });
    ui.percent("m_pLoadingBar", now - from, until - from);
}

void LeagueWarCell::showRally(const ClientLeagueBuildupBattleSyncInfo& rally, bool isAttack)
{
    m_rally = rally.battleId;
    m_tile = {rally.targetX(), rally.targetY()};
    const auto& leader = rally.attackers.front();
    std::string target = rally.defenders.empty() ? tr("guild_war_wild") : rally.defenders.front().playerName;
    if (rally.isDominionBattle())
        if (const auto* dominion = CDominionConfig::singleton().getConfig(int(rally.targetPos))) {
            target = tr(dominion->TID);
            m_tile = {dominion->x, dominion->y};
        }
    ui.text("m_pTextTitle", isAttack ? "guild_war_type_massa" : "guild_war_type_massd");
    ui.text("m_pTextAttack", "guild_text", withLeague(leader.playerName, rally.attack.shortName));
    ui.text("m_pTextDefense", "guild_text", withLeague(target, rally.defence.shortName));
    showHead(ui, "m_pImgAttack", int(leader.headId));
    ui.text("m_pTextCoordinate", "guild_dominion_place", m_tile.first, m_tile.second);
    const int heroes = rally.countHeroes(isAttack),
              most = isAttack ? rally.maxAttackHeroes : rally.maxDefendHeroes;
    ui.text("m_pTextPlayers", "guild_war_heroes", heroes, most);
    const bool isThere = std::ranges::any_of(rally.attackers, [](const SLeagueBattlePlayerInfo& player) {
        return GetMainPlayer()->isSelf(uint64_t(player.playerId));
    });
    const int64_t now = SSTimer::getServerTime(), gathered = rally.gatherEndTime;
    ui.show("m_pBtnAddAttack", isAttack && !isThere && heroes < most && now < gathered);
    ui.show("m_pImageJoined", isThere);
    const int kind = rally.isDominionBattle() ? 1 : rally.isTerritory() ? 8 : 0;
    if (now < gathered)
        showTime(
            "expedition_aggregation_time",
            gathered - leagues().getBuildupTimeFromType(rally.rallyTimeType, kind), gathered);
    else
        showTime("expedition_march_time", gathered, rally.arriveTime);
}

void LeagueWarCell::onBtnAdd() const // he chooses his troops; the rally may have marched meanwhile
{
    const auto* rally = leagues().battles().findRally(m_rally);
    if (!rally) return;
    const auto open = [id = m_rally, kind = getBuildupMarchKind(rally->battleType), tile = m_tile] {
        showQueueUI(
            {.marchType = kind,
             .distance =
                 KingdomMap::singleton().distanceFromMyCastle({float(tile.first), float(tile.second)}),
             .sendCallback = [id](auto& heroes, auto& soldiers, int) {
                 const auto* present = leagues().battles().findRally(id);
                 if (!present || SSTimer::getServerTime() >= present->gatherEndTime)
                     return showTip({.textId = "guild_war_gone"});
                 CMSG_JOIN_BUILDUP join{.battleType = present->battleType, .buildupId = id};
                 for (const int hero : heroes)
                     if (const auto led = soldiers.find(hero); led != soldiers.end() && led->second > 0)
                         join.heroes.push_back({uint32_t(hero), uint32_t(led->second)});
                 MessageSubject::singleton().send(join);
             }});
    };
    rally->isMonster() ? open() : checkProtect(open);
}

void LeagueWarCell::showAttack(const ClientLeagueNormalBattleSyncInfo& attack)
{
    const bool isOurs = leagues().isMember(attack.attack.playerId);
    const auto& there = attack.defence;
    m_tile = {there.x, there.y};
    ui.text("m_pTextTitle", isOurs ? "guild_war_type_a" : "guild_war_type_d");
    ui.text("m_pTextAttack", "guild_text", withLeague(attack.attack.name, attack.attack.shortName));
    ui.text("m_pTextDefense", "guild_text", withLeague(there.name, there.shortName));
    showHead(ui, "m_pImgAttack", int(attack.attack.headId));
    ui.text("m_pTextCoordinate", "guild_dominion_place", m_tile.first, m_tile.second);
    ui.text("m_pTextPlayers", "guild_none");
    ui.show("m_pBtnAddAttack", false);
    ui.show("m_pImageJoined", false);
    showTime("expedition_march_time", attack.startTime, attack.arriveTime);
}

void LeagueWarCell::showRecord(const SLeagueBattleRecordInfo& record)
{
    const bool hasAttacked = !record.battleSide;
    ui.text(
        "m_pTextTitle", hasAttacked ? "guild_war_record_attack" : "guild_war_record_defence",
        record.firstLeagueName, record.secondLeagueName);
    ui.text("m_pTextTime", "guild_text", FormateDateMin(record.battleTime));
    ui.show("m_pImageWon", record.winFlag);
    ui.show("m_pImageLost", !record.winFlag);
}

// The screen

LeagueWarRallyUI::LeagueWarRallyUI()
    : UniqueDialog({.layout = "ui/alliance_attack.csb", .directClose = true, .bottomMargin = 0}),
      m_list(
          ui, "m_pPanelTableView", TallList<LeagueWarCell>::Start::Top,
          {.count = [this] { return m_rows.size(); },
           .layout =
               [this](size_t row) {
                   return m_rows[row].index() == 2 ? "ui/alliance_attack_list_3.csb"
                                                   : "ui/alliance_attack_list_1.csb";
               },
           .show =
               [this](LeagueWarCell& cell, size_t row) {
                   if (const auto* rally = std::get_if<0>(&m_rows[row]))
                       cell.showRally(*rally, m_tabs.current() == Attack);
                   else if (const auto* attack = std::get_if<1>(&m_rows[row]))
                       cell.showAttack(*attack);
                   else
                       cell.showRecord(std::get<2>(m_rows[row]));
               },
           .more =
               [this] {
                   if (m_tabs.current() == Record) LeagueWarRecords::singleton().reqRecord();
               }}),
      m_tabs(
          ui,
          {{"m_pTabBtnAttack", "m_pTabButtonText01", "m_pImageBtn_1", ""},
           {"m_pTabBtnDefend", "m_pTabButtonText02", "m_pImageBtn_2", ""},
           {"m_pTabBtnRecord", "m_pTabButtonText03", "m_pImageBtn_3", ""}},
          [this](int page) { setPageIndex(page); })
{
}

void LeagueWarRallyUI::bindController()
{
    ui.localise("m_pTextInfo");
    listen(leagues().left, [this] { closeUI(); });
    listen(leagues().battleChanged, [this](uint64_t) { refreshData(); });
    listen(leagues().battlesChanged, [this] {
        leagues().reqBattleInfo();
        refreshData();
    });
    listen(LeagueWarRecords::singleton().recordsCame, [this] { refreshData(); });
    listen("LEAGUE_WAR_OVER", [this] { refreshData(); });
}

void LeagueWarRallyUI::initData(const bool& isDefence)
{
    leagues().reqBattleInfo();
    m_tabs.choose(isDefence ? Defence : Attack);
}

void LeagueWarRallyUI::setPageIndex(int page)
{
    if (page == Record) LeagueWarRecords::singleton().restart();
    refreshData();
}

void LeagueWarRallyUI::refreshData()
{
    const int page = m_tabs.current();
    const bool isAttack = page == Attack;
    m_rows.clear();
    if (page == Record)
        for (const auto& record : LeagueWarRecords::singleton().getRecords())
            m_rows.emplace_back(record);
    else {
        const int64_t now = SSTimer::getServerTime();
        for (const auto& [id, rally] : leagues().battles().rallies())
            if (!rally.attackers.empty() && now < std::max(rally.gatherEndTime, rally.arriveTime) &&
                leagues().isMember(uint64_t(rally.attackers.front().playerId)) == isAttack)
                m_rows.emplace_back(rally);
        for (const auto& [id, attack] : leagues().battles().attacks())
            if (now < attack.arriveTime && leagues().isMember(attack.attack.playerId) == isAttack)
                m_rows.emplace_back(attack);
    }
    ui.show("m_pTextHelp", m_rows.empty());
    ui.text(
        "m_pTextHelp",
        page == Record ? "guild_war_none_record"
            : isAttack ? "guild_war_none_attack"
                       : "guild_war_none_defence");
    m_list.reload();
}
