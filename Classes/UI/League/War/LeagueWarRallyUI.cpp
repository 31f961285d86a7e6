#include "UI/League/War/LeagueWarRallyUI.h"

#include "Base/DateTime.h"
#include "Config/Dominion.h"
#include "Config/Map.h"
#include "Logic/CUserManager.h"
#include "Logic/Empire/CWorldTrendManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/League/LeagueWarRecords.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/ReportEnd.h"
#include "UI/Dominion/DominionDefenceUI.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Page.h"
#include "UI/League/War/LeagueWarRallyJoinUI.h"
#include "UI/March/MarchStart.h"

// A row

void LeagueWarRallyCell::bindController()
{
    ui.localise("m_pTextAdd");
    ui.click("m_pBtnAddAttack", [this] { onBtnAdd(); });
    ui.click("m_pTextCoordinate", [this] { lookAtPlace(m_target.kingdom, m_target.tile); });
}

void LeagueWarRallyCell::showTime(const char* text, int64_t from, int64_t until)
{
    const bool isLeft = SSTimer::getServerTime() < until;
    ui.show("m_pLayerBar", isLeft);
    if (!isLeft) return;
    showStretch(ui, "m_pLoadingBar", "m_pTextTime", text, from, until, [] {
        DelayCaller::callOnce([] { raise("LEAGUE_WAR_OVER"); }, 0, "league war"); // the cell may go
    });
}

void LeagueWarHeadCell::show(const SLeagueBattlePlayerInfo& player, int server)
{
    ui.image("m_pCellImageHero", headOfBattler(player));
    ui.show("m_pCellImgBox", GetMainPlayer()->isSelf(uint64_t(player.playerId)));
    ui.click("m_pCellHero", [id = uint64_t(player.playerId), server] {
        if (!GetMainPlayer()->isSelf(id)) CUserManager::singleton().requestPlayerInfo(id, server);
    });
}

// The first one leads; the player comes next.
void LeagueWarRallyCell::showPlayers(
    List& heads, const std::vector<SLeagueBattlePlayerInfo>& players, int server)
{
    auto sorted = players;
    if (sorted.size() > 1)
        std::stable_partition(sorted.begin() + 1, sorted.end(), [](const SLeagueBattlePlayerInfo& player) {
            return GetMainPlayer()->isSelf(uint64_t(player.playerId));
        });
    heads.clear();
    for (const auto& player : sorted)
        heads.add<LeagueWarHeadCell>(player, server);
}

// A league of the computer comes in waves; its leader's name holds the number of this one and of all.
static std::string waveOf(const SLeagueBattlePlayerInfo& leader)
{
    if (!CDominionNpcConfig::singleton().findLeague(leader.playerId)) return "";
    int wave = 0, waves = 0;
    const bool isWave = std::sscanf(leader.playerName.c_str(), "%d,%d", &wave, &waves) == 2;
    return isWave ? tr("third_party_attack_wave1", wave, waves) : "";
}

static std::string titleOf(const ClientLeagueBuildupBattleSyncInfo& rally, bool isAttack)
{
    constexpr int kFarCastle = 9, kFarDominion = 10;
    const bool isFar = rally.battleType == kFarCastle || rally.battleType == kFarDominion ||
        (rally.battleType > 1 && !rally.isTerritory() && rally.attack.serverId != rally.defence.serverId);
    if (isFar) return isAttack ? "guild_war_type_AggregaAtk" : "guild_war_type_AggregaDef";
    return isAttack ? "guild_war_type_massa" : "guild_war_type_massd";
}

void LeagueWarRallyCell::showRally(const ClientLeagueBuildupBattleSyncInfo& rally, bool isAttack)
{
    m_rally = rally.battleId;
    const auto& leader = rally.attackers.front();
    m_target = describeTarget(rally);
    const auto [x, y] = m_target.tile;
    const Vec2 from{float(rally.leaderX), float(rally.leaderY)}, to{float(x), float(y)};
    const bool isFar = rally.attack.serverId != rally.defence.serverId;
    int unused = 0;
    const int way = isFar
        ? CHarborConfig::singleton().getExpeditionDistance(from.x, from.y, to.x, to.y, unused)
        : int(from.distance(to));
    ui.text("m_pTextTitle", "guild_text", tr(titleOf(rally, isAttack)) + waveOf(leader));
    ui.text("m_pTextAttack", "guild_text", nameOfLeader(rally, true));
    const bool isHeld = rally.isDominionBattle() && !rally.defenders.empty();
    ui.text(
        "m_pTextDefense", "guild_text",
        isHeld ? m_target.name + ", " + nameOfLeader(rally, false) : m_target.name);
    for (const char* name : {"m_pTextAttack", "m_pTextDefense"})
        ui.showLong(name);
    ui.image("m_pImageCastle", m_target.picture);
    ui.text("m_pTextDistance", own, way);
    ui.plain("m_pTextCoordinate", nameOfPlace(m_target.kingdom, m_target.tile));
    for (const bool side : {true, false})
        ui.text(
            side ? "m_pTextPlayers_atk" : "m_pTextPlayers_def", own, FormateNumber(rally.countHeroes(side)),
            FormateNumber(side ? rally.maxAttackHeroes : rally.maxDefendHeroes));
    ui.text("m_pTextLine_atk", own, rally.attackers.size());
    ui.text("m_pTextLine_def", own, rally.defenders.size());
    for (const char* line : {"m_pTextPlayers_def", "m_pTextLine_def"})
        ui.show(line, !rally.isMonster());
    showPlayers(m_attackers, rally.attackers, rally.attack.serverId);
    showPlayers(m_defenders, rally.defenders, rally.defence.serverId);
    const auto& side = isAttack ? rally.attackers : rally.defenders;
    const auto isSelf = [](const SLeagueBattlePlayerInfo& player) {
        return GetMainPlayer()->isSelf(uint64_t(player.playerId));
    };
    const bool isThere = isInRally(rally.battleId) || std::ranges::any_of(side, isSelf);
    ui.show("m_pBtnAddAttack", isThere || leagues().mayJoin(rally, isAttack));
    ui.text("m_pTextAdd", isThere ? "guild_war_look" : isAttack ? "guild_war_join" : "guild_war_help");
    ui.show("m_pImageJoined", isThere);
    const int kind = rally.isDominionBattle() ? 1 : rally.isTerritory() ? 8 : 0;
    const int64_t now = SSTimer::getServerTime(), gathered = rally.gatherEndTime;
    if (now < gathered)
        showTime(
            "expedition_aggregation_time",
            gathered - leagues().getBuildupTimeFromType(rally.rallyTimeType, kind), gathered);
    else
        showTime("expedition_march_time", gathered, rally.arriveTime);
}

void LeagueWarRallyCell::onBtnAdd() const
{
    const auto* rally = leagues().battles().findRally(m_rally);
    if (!rally) return; // it is over
    const auto open = [rally = *rally] {
        if (leagues().isAttacking(rally) || (!rally.isDominionBattle() && !rally.isTerritory()))
            return void(showUniqueDialog<LeagueWarRallyJoinUI>(rally.battleId));
        if (rally.isDominionBattle()) return void(showUniqueDialog<DominionDefenceUI>(int(rally.targetPos)));
        showUniqueDialog<GuildBuldingDefenceUI>(
            {rally.territoryBuildingId, int(rally.territoryId), rally.targetX(), rally.targetY(),
             rally.maxDefendHeroes});
    };
    leagues().isAttacking(*rally) && rally->isMonster() ? open() : checkProtect(open);
}

void LeagueWarRallyCell::showAttack(const ClientLeagueNormalBattleSyncInfo& attack)
{
    const bool isOurs = leagues().isMember(attack.attack.playerId),
               isFar = attack.attack.serverId != attack.defence.serverId;
    ui.text(
        "m_pTextTitle",
        isOurs      ? isFar ? "expedition_attack_text" : "guild_war_type_a"
            : isFar ? "expedition_defense_text"
                    : "guild_war_type_d");
    const auto show = [this](auto& side, auto& other, const char* name, const char* head, const char* place) {
        ui.text(name, "guild_text", nameOfSide(side.serverId, other.serverId, side.shortName, side.name));
        ui.showLong(name);
        showHead(ui, head, int(side.headId));
        ui.plain(place, nameOfPlace(side.serverId, {side.x, side.y}));
        ui.click(place, [kingdom = side.serverId, tile = std::pair<int, int>(side.x, side.y)] {
            lookAtPlace(kingdom, tile);
        });
    };
    show(attack.attack, attack.defence, "m_pTextAttack", "m_pImgPlayers_atk", "m_pTextCoordinate_atk");
    show(attack.defence, attack.attack, "m_pTextDefense", "m_pImgPlayers_def", "m_pTextCoordinate_def");
    showTime("expedition_march_time", attack.startTime, attack.arriveTime);
}

// The past

static LeagueWarRecords& records()
{
    return LeagueWarRecords::singleton();
}

void LeagueWarRecordCell::show(const SLeagueBattleRecordInfo& record)
{
    // The first name is that of the own league, whoever attacked.
    const bool hasDefended = record.battleSide == 1, hasWon = bool(record.winFlag) != hasDefended;
    const auto &ours = record.firstLeagueName, &theirs = record.secondLeagueName;
    ui.text(
        "m_pTextTitle", hasDefended ? "guild_war_record_defence" : "guild_war_record_attack",
        hasDefended ? theirs : ours, hasDefended ? ours : theirs);
    ui.text("m_pTextTime", "guild_text", FormateDateFromNow(record.battleTime));
    ui.show("m_pImageWon", hasWon);
    ui.show("m_pImageLost", !hasWon);
}

LeagueWarRecordPage::LeagueWarRecordPage()
    : IBaseUIComponent("ui/alliance_war_record.csb"),
      m_records(
          ui, "m_pListView", TallList<LeagueWarRecordCell>::Start::Top,
          {.count = [] { return records().getRecords().size(); },
           .layout = [](size_t) { return std::string("ui/alliance_war_record_cell.csb"); },
           .show = [](LeagueWarRecordCell& cell, size_t row) { cell.show(records().getRecords()[row]); },
           .more = [] { records().reqRecord(); }})
{
}

void LeagueWarRecordPage::bindController()
{
    ui.localise("m_pTextHelp");
    listen(records().recordsCame, [this] { onSyncBattleRecord(); });
}

void LeagueWarRecordPage::initController()
{
    askServer(*this, [isNew = true]() mutable { // there may be newer ones; who reads them stays where he is
        if (std::exchange(isNew, false) || records().getRecords().empty()) records().restart();
    });
}

void LeagueWarRecordPage::onSyncBattleRecord()
{
    const size_t count = records().getRecords().size(), before = std::exchange(m_count, count);
    ui.show("m_pTextHelp", !count);
    const bool hasMore = before && count >= before; // who reads them stays where he is
    hasMore ? m_records.moved(count - before, 0) : m_records.reload();
}

// The screen

LeagueWarRallyUI::LeagueWarRallyUI()
    : UniqueDialog({.layout = "ui/alliance_attack.csb", .directClose = true, .bottomMargin = 0}),
      m_list(
          ui, "m_pPanelTableView", TallList<LeagueWarRallyCell>::Start::Top,
          {.count = [this] { return m_rows.size(); },
           .layout =
               [this](size_t row) {
                   return numbered("ui/alliance_attack_list_%d.csb", int(m_rows[row].index()) + 1);
               },
           .show =
               [this](LeagueWarRallyCell& cell, size_t row) {
                   if (const auto* rally = std::get_if<0>(&m_rows[row]))
                       cell.showRally(*rally, m_tabs.current() == Attack);
                   else
                       cell.showAttack(std::get<1>(m_rows[row]));
               }}),
      m_tabs(
          ui,
          {{"m_pTabBtnAttack", "m_pTabButtonText01", "m_pImageBtn_1", ""},
           {"m_pTabBtnDefend", "m_pTabButtonText02", "m_pImageBtn_2", ""},
           {"m_pTabBtnRecord", "m_pTabButtonText03", "m_pImageBtn_3", "m_pPanelWarRecord"},
           {"m_pTabBtnMember", "m_pTabButtonText04", "m_pImageBtn_4", "m_pPanelMember"}},
          [this](int page) { setPageIndex(page); })
{
}

static bool areTold() // the wars, whose numbers come first
{
    return leagues().battles().getChanged(0).empty();
}

void LeagueWarRallyUI::bindController()
{
    const auto renew = [this] {
        if (areTold() || m_rows.empty()) refreshData(); // else the list would be blank for a moment
    };
    ui.localise("m_pTextInfo");
    listen(leagues().left, [this] { closeUI(); });
    listen(leagues().battleChanged, [renew](uint64_t) { renew(); });
    listen(KingdomMap::singleton().queuesChanged, renew); // he may have joined
    listen(leagues().battlesChanged, [renew] {
        leagues().reqBattleInfo();
        renew();
    });
    listen("LEAGUE_WAR_OVER", [this] { refreshData(); });
}

void LeagueWarRallyUI::initData(const bool& isDefence)
{
    const bool isChampion = leagues().isInBattleMap();
    ui.show("m_pTabBtnRecord", !isChampion);
    ui.show("m_pTabBtnMember", isChampion);
    if (isChampion) {
        ui.text("m_pTextInfo", "champion_war_event_force_page_title");
        ui.text("m_pTabButtonText01", "champion_war_event_force_page_tag_1");
        ui.text("m_pTabButtonText02", "champion_war_event_force_page_tag_2");
    }
    askServer(*this, [this] {
        leagues().reqBattleInfo();
        if (!areTold()) ui.await<CMSG_SYNC_LEAGUE_BATTLE_INFO_NEW>("m_pPanelTableView");
    });
    m_tabs.choose(isDefence ? Defence : Attack);
}

void LeagueWarRallyUI::setPageIndex(int page)
{
    ui.show("m_pPanelTableView", page <= Defence);
    if (page == Record && !m_records) m_records = addPage<LeagueWarRecordPage>(ui, "m_pPanelWarRecord");
    if (page == Member && !m_force) m_force = addPage<ForceMemberPage>(ui, "m_pPanelMember");
    refreshData();
    m_list.showRow(0);
}

void LeagueWarRallyUI::refreshData()
{
    const int page = m_tabs.current();
    const bool isAttack = page == Attack;
    m_rows.clear();
    int counts[2] = {}; // of the others' wars, and of the league's
    const auto add = [&](const auto& battle, uint64_t attacker) {
        const bool isOurs = leagues().isMember(attacker);
        ++counts[isOurs];
        if (page <= Defence && isOurs == isAttack) m_rows.emplace_back(battle);
    };
    const int64_t now = SSTimer::getServerTime();
    const auto& rallies = leagues().battles().rallies();
    std::erase_if(m_arrivals, [&](const auto& asked) { return !rallies.contains(asked.first); });
    for (const auto& [id, rally] : rallies) {
        if (rally.attackers.empty()) continue;
        const bool isOnWay = !rally.arriveTime && rally.gatherEndTime <= now; // nobody has told how long yet
        if (!isOnWay)
            m_arrivals.erase(id);
        else if (auto& asked = m_arrivals[id]; !asked)
            asked = reportEnd(0, [id] { CWorldTrendManager::singleton().sendMsgToRequestArriveTime(id); });
        if (isOnWay || now < std::max(rally.gatherEndTime, rally.arriveTime))
            add(rally, uint64_t(rally.attackers.front().playerId));
    }
    for (const auto& [id, attack] : leagues().battles().attacks())
        if (now < attack.arriveTime) add(attack, attack.attack.playerId);
    showBadge(ui, "m_pTextNum_1", counts[1]);
    showBadge(ui, "m_pTextNum_2", counts[0]);
    ui.show("m_pTextHelp", m_rows.empty() && page <= Defence && areTold());
    ui.text("m_pTextHelp", isAttack ? "guild_war_none_attack" : "guild_war_none_defence");
    m_list.refresh();
}
