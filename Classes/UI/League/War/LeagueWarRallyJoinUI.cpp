#include "UI/League/War/LeagueWarRallyJoinUI.h"

#include "Config/Dominion.h"
#include "Config/Xml/Invasion.h"
#include "Logic/Dominion/LeagueDominionDataManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Map/LogicAnubis.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Tip.h"
#include "Net/Proven.h"
#include "Protocol/Map/MarchKinds.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/League/LeagueTexts.h"
#include "UI/League/War/LeagueWarRallyUI.h"
#include "UI/March/MarchItems.h"
#include "UI/March/MarchStart.h"
#include "UI/March/TargetAttackUI.h"

using Rally = ClientLeagueBuildupBattleSyncInfo;

static GarrisonKey defendedPlace(const Rally& rally)
{
    if (rally.isDominionBattle()) return {GarrisonKey::Dominion, rally.targetPos};
    return {GarrisonKey::Castle, rally.defenders.empty() ? 0 : uint64_t(rally.defenders.front().playerId)};
}

// The server tells unasked where his troops are: nothing needs to wait for the garrison's answer.
static bool isHelpFor(const Rally& rally, int marchKind, int64_t target, Vec2 tile)
{
    const auto defended = int64_t(defendedPlace(rally).target);
    const auto [x, y] = describeTarget(rally).tile;
    return marchKind == getDefenceMarchKind(rally.battleType) &&
        ((defended && target == defended) || tile == Vec2{float(x), float(y)});
}

// Own troops that defend it, by their queues.
static std::vector<int> findHelpers(const Rally& rally)
{
    std::vector<int> queues;
    for (const auto& camp : map().getCamps())
        if (isHelpFor(rally, camp.kind, camp.place, camp.tile)) queues.push_back(camp.queue);
    return queues;
}

static int64_t findHelp(const Rally& rally) // a march; 0: none is on its way
{
    for (const auto& [id, march] : map().getOwnerMarches())
        if (isHelpFor(rally, march.marchType, march.targetId(), march.destination())) return id;
    return 0;
}

bool isInRally(uint64_t id)
{
    const Rally* rally = leagues().battles().findRally(id);
    return std::ranges::any_of(map().getBuildups(), [=](const auto& own) { return own.buildupId == id; }) ||
        (rally && (findHelp(*rally) || !findHelpers(*rally).empty()));
}

static bool hasOwn(const std::vector<LeagueBattleArmy>& armies)
{
    return std::ranges::any_of(armies, &LeagueBattleArmy::isOwn);
}

void LeagueWarRallyJoinUI::bindController()
{
    ui.localise(
        "m_pTextTitle", "m_pTextDomTeam", "m_pButtonAtkin", "m_pButtonAtkout", "m_pButtonDefin",
        "m_pButtonDefout");
    ui.click("m_pButtonAtkin", [this] { askToJoin(); });
    ui.click("m_pButtonDefin", [this] { askToJoin(); });
    ui.click("m_pButtonAtkout", [this] { doExitRally(); });
    ui.click("m_pButtonDefout", [this] { doExitRally(); });
    ui.click("m_pTextTargetCoord", [this] {
        const auto* rally = findRally();
        if (!rally) return;
        const BattleTarget other = describeOther(*rally);
        lookAtPlace(other.kingdom, other.tile);
    });
    m_list.removeCallback = [this](const LeagueBattleArmy& army) { remove(army); };
    listen(leagues().left, [this] { closeUI(); });
    listen(leagues().battleChanged, [this](uint64_t battle) {
        if (battle != data) return;
        refreshBattleInfo();
        reqBattleTime();
    });
    listen(leagues().battlesChanged, [this] {
        if (!leagues().battles().getVersion(data)) return closeUI(); // it is over
        if (leagues().battles().isChanged(data))
            leagues().reqBattleInfo(); // all: answers to the list's question below would be too old
    });
    listen(leagues().armiesChanged, [this](uint64_t battle) {
        if (battle == data) refreshBattleInfo();
    });
    listen(garrisons().garrisonCame, [this](const GarrisonKey& place) {
        const auto* rally = findRally();
        if (rally && !m_attacks && place == defendedPlace(*rally)) refreshBattleInfo();
    });
    listen(
        LeagueDominionDataManager::singleton().detailCame,
        [this](const CMSG_SYNC_DOMINION_DETAIL_INFO_NEW& dominion) { showPosts(dominion); });
    listen("LEAGUE_WAR_OVER", [this] { refreshBattleInfo(); });
    listen(map().queuesChanged, [this] { refreshBattleInfo(); }); // he may have joined
}

void LeagueWarRallyJoinUI::initData(const uint64_t&)
{
    ui.hide("m_pTextDomOfficeNum");
    m_attacks = m_isKnown = false;
    refreshBattleInfo();
    askServer(*this, [this] {
        reqBattleTime();
        if (const auto* rally = findRally(); rally && rally->isDominionBattle())
            LeagueDominionDataManager::singleton().requestDetail(int(rally->targetPos));
    });
}

const LeagueWarRallyJoinUI::Rally* LeagueWarRallyJoinUI::findRally() const
{
    return leagues().battles().findRally(data);
}

// The armies of the league's side: a rally knows when they arrive, and so does a garrison.
std::vector<LeagueBattleArmy> LeagueWarRallyJoinUI::armiesOf(const Rally& rally) const
{
    if (m_attacks) return leagues().battles().getArmies(data);
    const Garrison* garrison = garrisons().get(defendedPlace(rally));
    std::vector<LeagueBattleArmy> armies;
    for (const auto& player : rally.defenders) {
        const LeagueBattleArmy* known = nullptr;
        for (size_t i = 0; garrison && i < garrison->armies.size(); ++i)
            if (garrison->armies[i].playerId == player.playerId) known = &garrison->armies[i];
        armies.push_back(known ? *known : LeagueBattleArmy{player});
    }
    return armies;
}

void LeagueWarRallyJoinUI::reqBattleTime()
{
    const auto* rally = findRally();
    if (!rally) return;
    if (m_attacks) return leagues().requestArmies(data);
    if (const auto place = defendedPlace(*rally); place.target) garrisons().request(place);
}

void LeagueWarRallyJoinUI::refreshBattleInfo()
{
    const auto* rally = findRally();
    if (!rally) return;
    m_attacks |= leagues().isAttacking(*rally); // after a lost line the members are told later
    const bool isKnown = !armiesOf(*rally).empty();
    if (!isKnown && m_isKnown) return; // so are the armies, and whoever leads stays
    m_isKnown = isKnown;
    const bool isFar = rally->attack.serverId != rally->defence.serverId;
    ui.text(
        "m_pTextWarTitle",
        m_attacks   ? isFar ? "expedition_attack_text" : "guild_war_type_a"
            : isFar ? "expedition_defense_text"
                    : "guild_war_type_d");
    ui.show("m_pLayerAtk", m_attacks);
    ui.show("m_pLayerDef", !m_attacks);
    showTarget(*rally);
    showTime(*rally);
    showSide(*rally);
}

// What the league attacks, or who comes to attack it.
BattleTarget LeagueWarRallyJoinUI::describeOther(const Rally& rally) const
{
    BattleTarget other = describeTarget(rally);
    if (m_attacks || rally.attackers.empty() || rally.isDominionBattle()) return other;
    const auto& leader = rally.attackers.front();
    other.name = nameOfLeader(rally, true);
    other.picture = headOfBattler(leader);
    if (!rally.leaderX && !rally.leaderY) return other;
    other.tile = {rally.leaderX, rally.leaderY};
    if (rally.attack.serverId != rally.defence.serverId) other.kingdom = rally.attack.serverId;
    return other;
}

void LeagueWarRallyJoinUI::showTarget(const Rally& rally)
{
    const BattleTarget shown = describeOther(rally);
    const auto& other = m_attacks ? rally.defence : rally.attack;
    const int heroes = rally.countHeroes(!m_attacks),
              most = m_attacks ? rally.maxDefendHeroes : rally.maxAttackHeroes;
    ui.text("m_pTextTargetName", own, shown.name);
    ui.showLong("m_pTextTargetName");
    ui.image("m_pImgPlayerFace", shown.picture);
    ui.plain("m_pTextTargetCoord", nameOfPlace(shown.kingdom, shown.tile));
    const bool isPlace = rally.isMonster() || rally.isTerritory();
    ui.text("m_pTextTargetHeroNum", own, FormateNumber(heroes), FormateNumber(most));
    ui.show("m_pTextTargetHeroNum", most > 0);
    ui.text(
        "m_pTextTargetMarchNum", own, isPlace ? 1 : (m_attacks ? rally.defenders : rally.attackers).size());
    ui.show("m_pTextTargetMarchNum", isPlace || most > 0);
    ui.show("m_pTextTargetPower", other.power > 0);
    ui.text("m_pTextTargetPower", own, FormateNumber(other.power));
}

void LeagueWarRallyJoinUI::showPosts(const CMSG_SYNC_DOMINION_DETAIL_INFO_NEW& dominion)
{
    const auto* rally = findRally();
    const auto id = int(dominion.dominionConfigId);
    if (!rally || !rally->isDominionBattle() || int(rally->targetPos) != id) return;
    ui.show("m_pTextDomOfficeNum");
    ui.text(
        "m_pTextDomOfficeNum", own,
        std::ranges::count_if(dominion.garrison, [](const auto& post) { return post.garrisonId != 0; }),
        CDominionPlaceConfig::singleton().getPlaceNum(id));
}

void LeagueWarRallyJoinUI::showTime(const Rally& rally)
{
    const int64_t now = SSTimer::getServerTime(), gathered = rally.gatherEndTime;
    const bool gathers = now < gathered;
    const int64_t end = gathers ? gathered : rally.arriveTime;
    ui.show("m_pPanelTime", now < end);
    if (now >= end) return;
    const int kind = rally.isDominionBattle() ? 1 : rally.isMonster() ? 6 : rally.isTerritory() ? 8 : 0;
    const int64_t whole =
        gathers ? leagues().getBuildupTimeFromType(rally.rallyTimeType, kind) : end - gathered;
    showStretch(
        ui, "m_pBarTime", "m_pTextTime",
        gathers         ? "guild_Joinmass_type_atk_j"
            : m_attacks ? "guild_Joinmass_type_atk_m"
                        : "guild_Joinmass_type_def_m",
        end - whole, end, [] { DelayCaller::callOnce([] { raise("LEAGUE_WAR_OVER"); }, 0, "league war"); });
}

void LeagueWarRallyJoinUI::showSide(const Rally& rally)
{
    const auto armies = armiesOf(rally);
    const int most = m_attacks ? rally.maxAttackHeroes : rally.maxDefendHeroes;
    const bool isThere = hasOwn(armies) || isInRally(data), leads = !armies.empty() && armies.front().isOwn();
    ui.text("m_pTextMrachLeaderName", own, armies.empty() ? "" : nameOfBattler(armies.front()));
    ui.showLong("m_pTextMrachLeaderName");
    ui.text("m_pTextMarchPlayerNum", own, armies.size());
    ui.text("m_pTextMarchNum", own, FormateNumber(rally.countHeroes(m_attacks)), FormateNumber(most));
    const bool gathers = SSTimer::getServerTime() < rally.gatherEndTime;
    ui.show("m_pButtonAtkin", m_attacks && !isThere && gathers);
    ui.show("m_pButtonAtkout", m_attacks && isThere);
    ui.show("m_pButtonDefin", !m_attacks && !isThere && !rally.defenders.empty());
    ui.show("m_pButtonDefout", !m_attacks && isThere && (!leads || rally.isDominionBattle()));
    m_list.attackSide = m_attacks;
    m_list.canRemove = leads;
    m_list.arriveLimit = !m_attacks ? rally.arriveTime : gathers ? rally.gatherEndTime : 0;
    m_list.initList(armies, armies.empty() ? 0 : uint64_t(armies.front().playerId));
}

Stands LeagueWarRallyJoinUI::whileShown() const
{
    return [battle = data] {
        const auto* screen = _getDialog();
        return screen && screen->data == battle && screen->findRally();
    };
}

// A target may have no rewards left for the player; he may go all the same.
void LeagueWarRallyJoinUI::askToJoin()
{
    enum { kAlien = 5, kLeagueBoss = 14 };
    const auto* rally = findRally();
    if (!rally) return;
    const auto join = [] {
        if (auto* screen = _getDialog()) screen->doJoinRally();
    };
    if (rally->battleType == kAlien) return askForAlienReward(join);
    if (rally->battleType != kLeagueBoss ||
        LogicAnubis::getLeftAtkNum(LogicAnubis::getAnubisTypeByAnubisId(rally->invasionId)) > 0)
        return join();
    const auto* boss = InvasionXml::singleton().getCellByKey(int(rally->invasionId));
    CMessageBoxMgr::singleton().showConfirm(
        TwoButtonParam{
            .text = {"anubis_battle_tips_1", boss ? tr(boss->ShortName) : ""},
            .stands = whileShown(),
            .yesText = "warfare_info_btn_attack",
            .noText = "guild_masswar_btn_cancel"},
        [join] { join(); });
}

void LeagueWarRallyJoinUI::doJoinRally()
{
    const auto* rally = findRally();
    if (!rally) return;
    const int free =
        (m_attacks ? rally->maxAttackHeroes : rally->maxDefendHeroes) - rally->countHeroes(m_attacks);
    if (free < 1) return showTip({.textId = "hero_full_tips"});
    const std::pair<int, int> goal =
        m_attacks ? std::pair<int, int>(rally->leaderX, rally->leaderY) : describeTarget(*rally).tile;
    const int kind =
        m_attacks ? getBuildupMarchKind(rally->battleType) : getDefenceMarchKind(rally->battleType);
    const auto place = defendedPlace(*rally);
    showQueueUI(
        {.marchType = kind,
         .distance = KingdomMap::singleton().distanceFromMyCastle({float(goal.first), float(goal.second)}),
         .heroLimit = free,
         .sendCallback = [battle = data, attacks = m_attacks, kind,
                          place](auto& heroes, auto& soldiers, int) {
             const auto army = queueOf(heroes, soldiers);
             if (attacks)
                 return isInRally(battle) ? showTip({.textId = "guild_rally_there"})
                                          : leagues().joinRally(battle, army);
             const auto* screen = _getDialog();
             const auto* rally = screen ? screen->findRally() : nullptr;
             if (rally && !findHelpers(*rally).empty()) // he was told late that they march
                 return showTip({.textId = "msg_defother_overflow"});
             KingdomMap::singleton().startDefend(kind, int64_t(place.target), army);
         }});
}

void LeagueWarRallyJoinUI::doExitRally()
{
    CMessageBoxMgr::singleton().showConfirm(
        TwoButtonParam{
            .text = "msg_mass_quit_atk",
            .stands = whileShown(),
            .yesText = "guild_rally_leave",
            .noText = "buygold_btn_no"},
        [] { _getDialog()->leave(); });
}

int64_t LeagueWarRallyJoinUI::findMarch(const Rally& rally) const
{
    if (!m_attacks) return findHelp(rally);
    const auto armies = armiesOf(rally);
    const auto army = std::ranges::find_if(armies, &LeagueBattleArmy::isOwn);
    return army != armies.end() && army->isOnWay() ? findOwnMarch(army->queueId) : 0;
}

void LeagueWarRallyJoinUI::leave()
{
    const auto* rally = findRally();
    if (!rally) return closeUI();
    const auto helpers = m_attacks ? std::vector<int>() : findHelpers(*rally);
    if (const int64_t march = helpers.empty() ? findMarch(*rally) : 0)
        showUniqueDialog<CMarchBackUI>(march); // an item calls it back
    else if (m_attacks)
        KingdomMap::singleton().leaveBuildup(data);
    else
        garrisons().recall(helpers);
    if (auto* wars = LeagueWarRallyUI::_getDialog()) wars->closeDirectly();
    closeUI();
}

void LeagueWarRallyJoinUI::remove(const LeagueBattleArmy& army)
{
    const std::string name = nameOfBattler(army);
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"leave_team_confirm_text", name},
         .stands =
             [battle = data, army] {
                 const auto* screen = _getDialog();
                 const auto* rally = screen && screen->data == battle ? screen->findRally() : nullptr;
                 return rally && std::ranges::any_of(screen->armiesOf(*rally), [&](const auto& other) {
                            return other.playerId == army.playerId && other.queueId == army.queueId;
                        });
             },
         .buttonText = "guild_garrison_home"},
        [army, name] {
            auto* screen = _getDialog();
            if (screen->m_attacks) {
                leagues().sendHome(screen->data, uint64_t(army.playerId));
                whenProven(
                    [battle = screen->data, player = army.playerId] {
                        const auto* rally = leagues().battles().findRally(battle);
                        return rally &&
                            !std::ranges::count(rally->attackers, player, &SLeagueBattlePlayerInfo::playerId);
                    },
                    [name] { showTip({.textId = "remove_queue_text", .values = {name}}); });
            } else {
                const auto place = defendedPlace(*screen->findRally());
                garrisons().sendHome(place, army);
                tellSentHome("remove_queue_text", name, place, army);
            }
            screen->reqBattleTime();
        });
}
