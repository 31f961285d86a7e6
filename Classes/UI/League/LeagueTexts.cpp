#include "UI/League/LeagueTexts.h"

#include "Config/Dominion.h"
#include "Config/Language.h"
#include "Config/Lord.h"
#include "Config/Xml/Invasion.h"
#include "Config/Xml/League.h"
#include "Engine/Text/Bidi.h"
#include "Logic/League/GarrisonManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Tip.h"
#include "Net/Proven.h"
#include "UI/Chat/ChatTwoPersonUI.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Friends/RankUI.h"
#include "UI/League/LeagueFlagCell.h"
#include "UI/Map/MapWays.h"

std::string languageName(uint32_t language)
{
    const auto* row = CLanguageConfig::singleton().getLanguageInfo(int(language));
    return row ? tr(row->name) : "";
}

void showHead(Controls& ui, Name<ImageView> name, int portrait)
{
    const auto* head = CLordHeadConfig::singleton().getHeadInfo(portrait);
    ui.show(name, head);
    if (head) ui.image(name, head->SmallIcon);
}

static const DominionNpcConfigData* findNpc(const SLeagueBattlePlayerInfo& player)
{
    return CDominionNpcConfig::singleton().findLeague(player.playerId);
}

std::string nameOfBattler(const SLeagueBattlePlayerInfo& player)
{
    const auto* npc = findNpc(player);
    return npc ? tr(npc->LeagueLeader) : player.playerName;
}

std::string headOfBattler(const SLeagueBattlePlayerInfo& player)
{
    if (const auto* npc = findNpc(player)) return npc->LeagueLeaderSmallIcon;
    const auto* head = CLordHeadConfig::singleton().getHeadInfo(int(player.headId));
    return head ? head->SmallIcon : "";
}

std::string nameOfSide(int kingdom, int otherKingdom, const std::string& league, const std::string& name)
{
    const std::string full = getNameWithLeague(league, name);
    if (kingdom == otherKingdom) return full;
    return keptTogether(full) +
        tr("tid_chat_main_playname_server_id", kingdom ? kingdom : GetMainPlayer()->getServerId());
}

std::string nameOfLeader(const ClientLeagueBuildupBattleSyncInfo& rally, bool attackSide)
{
    const auto &side = attackSide ? rally.attack : rally.defence,
               &other = attackSide ? rally.defence : rally.attack;
    const auto& leader = (attackSide ? rally.attackers : rally.defenders).front();
    const bool isOurs = leagues().isMember(uint64_t(leader.playerId)); // the server may leave out its letters
    const std::string& league = isOurs && side.shortName.empty() ? leagues().getShortName() : side.shortName;
    return nameOfSide(side.serverId, other.serverId, league, nameOfBattler(leader));
}

std::string nameOfPlace(int kingdom, std::pair<int, int> tile)
{
    const auto& map = KingdomMap::singleton();
    const auto& [x, y] = tile;
    if (!kingdom) kingdom = map.getSelfServerID();
    if (map.getSelfMapType() || KingdomMap::isEventMap(kingdom))
        return tr("tid_chat_share_place_battle", x, y);
    return kingdom == map.getSelfServerID() ? tr("guild_dominion_place", x, y)
                                            : tr("map_coordinates", kingdom, x, y);
}

void lookAtPlace(int kingdom, std::pair<int, int> tile)
{
    const KingdomMap& map = KingdomMap::singleton();
    goToPlace({map.getSelfMapType() ? map.getSelfServerID() : kingdom, tile.first, tile.second});
}

void showStretch(
    Controls& ui, Name<LoadingBar> bar, Name<TextHolder> time, const Tid& timeId, int64_t from, int64_t until,
    std::function<void()> onEnd)
{
    const int64_t left = until - SSTimer::getServerTime();
    showJob(
        ui, bar, time, timeId, {SSTimer::getTimeCountSEC() + left, from ? until - from : 0},
        std::move(onEnd));
}

static BattleTarget findTarget(const ClientLeagueBuildupBattleSyncInfo& rally)
{
    constexpr int kMonsterWithLevel = 5;
    const int x = rally.targetX(), y = rally.targetY();
    if (rally.isDominionBattle()) {
        const auto* dominion = CDominionConfig::singleton().getConfig(int(rally.targetPos));
        return dominion ? BattleTarget{tr(dominion->TID), dominion->Icon, {dominion->x, dominion->y}}
                        : BattleTarget{};
    }
    if (rally.isMonster()) {
        const auto* row = InvasionXml::singleton().getCellByKey(int(rally.invasionId));
        if (!row) return {tr("guild_war_wild"), "", {x, y}};
        const bool hasLevel = rally.battleType == kMonsterWithLevel;
        return {
            hasLevel ? tr("monster_ui_attack_name_lv", tr(row->Name), row->lv) : tr(row->Name),
            row->icon,
            {x, y}};
    }
    if (rally.isTerritory()) {
        const int id = int(rally.territoryId);
        const auto* row = Alliance_territoryXml::singleton().getCellByKey(id);
        const auto* look = Alliance_iconXml::singleton().getHeadByKey(id / 100);
        return {row ? tr(row->name) : "", look ? look->icon : "", {x, y}};
    }
    if (rally.defenders.empty()) return {tr("guild_war_wild"), "", {x, y}};
    const auto& owner = rally.defenders.front();
    return {nameOfLeader(rally, false), headOfBattler(owner), {x, y}};
}

BattleTarget describeTarget(const ClientLeagueBuildupBattleSyncInfo& rally)
{
    BattleTarget target = findTarget(rally);
    if (rally.attack.serverId != rally.defence.serverId) target.kingdom = rally.defence.serverId;
    return target;
}

std::string showOnline(uint64_t lastOfflineTime)
{
    if (!lastOfflineTime) return tr("guild_leaguer_time0");
    const int64_t away = SSTimer::getServerTime() - int64_t(lastOfflineTime);
    if (away < 3600) return tr("guild_leaguer_time1", away < 0 ? 1 : away / 60);
    if (away < 86400) return tr("guild_leaguer_time2", away / 3600);
    return tr("guild_leaguer_time3", away / 86400);
}

static bool canPay(const NumberValue& cost)
{
    return GetMainPlayer()->getValue(cost.id) >= cost.value;
}

void showPrice(Controls& ui, Name<TextHolder> name, const NumberValue& cost)
{
    ui.text(name, canPay(cost) ? "guild_price" : "guild_price_red", getFormatPrice(cost.value));
}

bool canPayOrTell(const NumberValue& cost)
{
    if (canPay(cost)) return true;
    auto& boxes = CMessageBoxMgr::singleton();
    if (cost.id == kAttrGold)
        boxes.showConfirm(
            {.text = "guild_create_insufficent_money",
             .stands = Stands::IsRead,
             .buttonText = "item_pop_btn_01",
             .cost = cost.value,
             .checkGold = true});
    else
        boxes.buyResource(cost.id, cost.value - GetMainPlayer()->getValue(cost.id));
    return false;
}

Stands whileInLeague()
{
    return unchanged([] { return leagues().getLeagueId(); });
}

void askToPay(const FilledText& text, const NumberValue& cost, Stands stands, std::function<void()> pay)
{
    if (!canPayOrTell(cost)) return;
    CMessageBoxMgr::singleton().showConfirm(
        {.text = text,
         .stands = std::move(stands),
         .buttonText = "ui_msg_btn_confirm",
         .cost = cost.id == kAttrGold ? cost.value : 0},
        [pay = std::move(pay)] { pay(); });
}

void openLeagueRank(int type)
{
    const bool isWorld = type == kRankWorldLeaguePower;
    ScreenClasses::openOrTell(
        "RankUI",
        SRankChoice{
            type, tr(isWorld ? "rank_info_btn_leaguepower_global" : "rank_info_btn_leaguepower_local")});
}

static int findKingdom(uint64_t playerId, uint64_t leagueId)
{
    if (const int kingdom = uint16_t(playerId >> 32)) return kingdom; // large numbers begin with it
    const int kingdom = leagues().getOtherLeagueKingdomID(leagueId);
    return kingdom ? kingdom : GetMainPlayer()->getServerId();
}

void talkTo(const SLeagueMemberInfo& player, const std::string& leagueShortName, uint64_t leagueId)
{
    talkTo(
        {.un64PlayerId = player.playerId,
         .nServerId = findKingdom(player.playerId, leagueId),
         .strPlayerName = player.playerName,
         .strPlayerLeagueName = leagueShortName,
         .nHead = player.portraitId ? int(player.portraitId) : player.headId});
}

void tellNoRight()
{
    CSystemTip::showTid("guild_invite_tooltip");
}

void tellSentHome(
    const char* textId, const std::string& name, const GarrisonKey& place, const LeagueBattleArmy& army)
{
    whenProven(
        [=] { return garrisons().get(place) && !garrisons().isThere(place, army); },
        [=] { showTip({.textId = textId, .values = {name}}); });
}

void LeagueBaseInfoUI::setLeagueInfo(const SLeagueInfo& league)
{
    m_ui.text("m_pTextPresident", own, league.leaderName);
    m_ui.text("m_pTextGuild_Name", own, league.shortName, league.leagueName);
    m_ui.text("m_pTextCountry_Name", own, languageName(league.language));
    m_ui.text("m_pTextPopulation_num", own, league.memberCount, league.maxMemberCount);
    m_ui.text("m_pTextAtk", own, FormateNumber(int64_t(league.power)));
    LeagueFlagCell::create(
        int(league.bannerId), m_ui.find(Name<>("m_pImageBanner")), LeagueFlagCell::Light::On);
    const auto& leagues = LeagueDataManager::singleton();
    m_ui.text("m_pTextTerritory_Num", own, leagues.getDominionCount(), leagues.getMaxDominionCount());
}
