#include "Logic/Mail/MailTitles.h"

#include "Base/SSString.h"
#include "Config/Client.h"
#include "Config/Dominion.h"
#include "Config/Lord.h"
#include "Config/Monster.h"
#include "Config/Text.h"
#include "Config/Xml/Boss.h"
#include "Config/Xml/Dominion.h"
#include "Config/Xml/Invasion.h"
#include "Config/Xml/League.h"
#include "Logic/Mail/SystemLetter.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"

// Names that reports hold as ids

static std::string dominionName(const std::string& id)
{
    const auto* row = CDominionConfig::singleton().getConfig(SSString::toInteger(id));
    return row ? tr(row->TID) : id;
}

static std::string territoryName(const std::string& id)
{
    const auto* row = Alliance_territoryXml::singleton().getCellByKey(SSString::toInteger(id));
    return row ? tr(row->name) : id;
}

static std::string invaderName(int id, bool withLevel)
{
    const auto* row = InvasionXml::singleton().getCellByKey(id);
    if (!row) return "";
    return withLevel ? tr("monster_ui_attack_name_lv", tr(row->Name), row->lv) : tr(row->Name);
}

// Scouts

SBattleSide getSpyTarget(const SpyReport& r)
{
    SBattleSide side{r.target.name, r.target.league, "", r.target.serverid, r.target.posx, r.target.posy};
    switch (r.detect_type) {
    case SpyReport::Dominion: {
        const int id = SSString::toInteger(r.target.name);
        side.name = dominionName(r.target.name);
        if (const auto* row = CDominionConfig::singleton().getConfig(id)) side.x = row->x, side.y = row->y;
        if (const auto* look = CDominionBuildingConfig::singleton().getBuildingConifig(id, id))
            side.picture = look->Icon;
        break;
    }
    case SpyReport::Invaders:
        side.name = invaderName(r.alien_type_id, true);
        side.x = r.posx, side.y = r.posy;
        if (const auto* row = InvasionXml::singleton().getCellByKey(r.alien_type_id))
            side.picture = row->icon;
        break;
    case SpyReport::Territory:
        side.name = territoryName(r.target.name);
        if (const auto* look =
                Alliance_iconXml::singleton().getHeadByKey(SSString::toInteger(r.target.name) / 100))
            side.picture = look->icon;
        break;
    default:
        if (const auto* head = CLordHeadConfig::singleton().getHeadInfo(r.target.head))
            side.picture = head->SmallIcon;
    }
    return side;
}

std::string getSpyTitle(const SpyReport& r, const std::string& sharer)
{
    const bool isShared = !sharer.empty(), isNotice = r.type == SpyReport::Noticed;
    const auto title = [&](const char* plain, const char* shared, const auto&... names) {
        return isShared ? tr(shared, sharer, names...) : tr(plain, names...);
    };
    const SBattleSide target = getSpyTarget(r);
    const std::string name = target.getFullName();
    switch (r.detect_type) {
    case 0:
        if (isNotice) return tr("mail_type_21_2", name); // whoever shares it
        return title("mail_type_21_1", "mail_type_21_1_2", name);
    case 1:
    case 2:
    case 4:
        if (isNotice) return tr("mail_type_21_7", name);
        return title("mail_type_21_6", "mail_type_21_6_2", name);
    case SpyReport::Dominion: return title("mail_type_21_8", "mail_type_21_8_2", name);
    case SpyReport::Invaders: return title("mail_type_21_6", "mail_type_21_6_2", name);
    case SpyReport::LeagueFight: // it is about the league, though one player was seen
        return tr(
            "mail_type_21_9",
            getNameWithLeague(
                r.fightLeague.empty() ? target.league : r.fightLeague,
                r.fightName.empty() ? target.name : r.fightName));
    case SpyReport::Territory:
        return title("mail_type_21_7_2", "mail_type_21_7_3", target.league, target.name);
    default: return "";
    }
}

// Battles

std::string getBattleTarget(const BattleReport& r, const SBattleSides& sides)
{
    SBattleSide other = r.isAttack() ? sides.defender : sides.attacker;
    const auto ofNoKingdom = [&](const std::string& name) {
        return r.isAttack() ? tr("ui_mail_battle_obj_pve_def") + ' ' + name
                            : tr("ui_mail_battle_obj_attack_npc", name);
    };
    switch (getBattleFoe(r)) {
    case BattleFoe::Guardian: return tr("mail_type_22_23", other.name);
    case BattleFoe::Invader:
    case BattleFoe::LeagueBoss:
    case BattleFoe::Stage:
    case BattleFoe::Village:
    case BattleFoe::Knight: return ofNoKingdom(other.name);
    default: break;
    }
    if (r.type == 5 || r.type == 6 || r.type == 25) { // for a dominion
        constexpr uint32_t kComputers = 1'000'000;    // their servers have numbers from here on
        const bool isByComputer = std::max(r.attack_side.server_id, r.defend_side.server_id) >= kComputers;
        if (r.isAttack() && sides.isPlace) other.league = isByComputer ? r.defend_side.leguage : "";
        if (isByComputer) return ofNoKingdom(other.getFullName());
    }
    const bool isAcross =
        r.type == 27 || r.type == 28 || r.type == 29 || r.type == 30 || r.type == 35 || r.type == 36;
    const int server = isAcross && other.server ? other.server : GetMainPlayer()->getServerId();
    return tr(
        r.isAttack() ? "ui_mail_battle_obj_def" : "ui_mail_battle_obj_attack", server, other.getFullName());
}

static std::string getBattleLine(const BattleReport& report)
{
    const SBattleSides sides = getBattleSides(report);
    return getBattleTarget(report, sides);
}

// All kinds

static std::string getMonsterLine(const MonsterBattleReport& r)
{
    const auto* monster = CMonsterConfig::singleton().getMonsterConfigInfo(r.nMonsterID);
    if (!monster) return "";
    return tr(
        "mail_list_monster_des", tr(monster->name), monster->lv,
        tr(r.bWin ? "mail_monster_result_win" : "mail_monster_result_fail"));
}

static std::string getBossLine(const BossBattleReport& r) // most hurt him, and only the last one has won
{
    const auto* boss = Boss_baseXml::singleton().getCellByIndex(0);
    if (!boss) return "";
    const std::string done =
        r.nHp ? tr("mail_boss_result_hurt", getFormatCount(r.nHurt)) : tr("mail_monster_result_win");
    return tr("mail_list_boss_des", tr(boss->NameID), done);
}

int getResourceKind(const ResourceReport& r)
{
    constexpr int kOfLeague = 1;
    if (r.ucResourceType == kOfLeague) {
        const auto* row = Alliance_territoryXml::singleton().getCellByKey(r.nResourceID);
        return row ? row->resource_type : 0;
    }
    const auto* row = CResourceConfig::singleton().getResourceConfigInfo(unsigned(r.nResourceID));
    return row ? row->type : 0;
}

static std::string getResourceLine(const ResourceReport& r)
{
    const auto* icon = CClientGlobalConfig::singleton().getUICommonIcon(getResourceKind(r));
    return icon ? tr("mail_list_resource_des", tr(icon->tid), getFormatCount(r.nValue)) : "";
}

static std::string getCannonLine(const CannonBattleReport& r)
{
    int64_t killed = 0;
    for (const auto& cannon : r.vecCannon)
        killed += cannon.kill;
    return tr("mail_list_cannon_des", getFormatCount(killed));
}

std::string getMailTitle(const CMail& mail)
{
    if (mail.isLetter()) return SystemLetter(mail).title;
    if (const auto* r = mail.get<SpyReport>()) return getSpyTitle(*r);
    if (const auto* r = mail.get<BattleReport>()) return getBattleLine(*r);
    if (const auto* r = mail.get<MonsterBattleReport>()) return getMonsterLine(*r);
    if (const auto* r = mail.get<BossBattleReport>()) return getBossLine(*r);
    if (const auto* r = mail.get<ResourceReport>()) return getResourceLine(*r);
    if (const auto* r = mail.get<CannonBattleReport>()) return getCannonLine(*r);
    return tr("mail_unreadable");
}

// In the chat

static std::string getSharedSpyTitle(
    const base::JsonReader& share, const std::string& name, const std::string& league)
{
    int detect = 0, kind = 0;
    share.readObject("detect_type", detect);
    share.readObject("detect_report_type", kind);
    const bool isNotice = kind == SpyReport::Noticed;
    const auto shown = [&](const std::string& n) { return getNameWithLeague(league, n); };
    switch (detect) {
    case 0: return tr(isNotice ? "mail_type_share_21_2" : "mail_type_share_21_1", shown(name));
    case 1:
    case 2:
    case 4: return tr(isNotice ? "mail_type_share_21_7" : "mail_type_share_21_6", shown(name));
    case SpyReport::Dominion: return tr("mail_type_share_21_8", shown(dominionName(name)));
    case SpyReport::Invaders: {
        const auto* row = InvasionXml::singleton().getCellByKey(SSString::toInteger(name));
        return tr("mail_type_share_21_9", row ? tr(row->Name) : "", row ? row->lv : 0);
    }
    case SpyReport::Territory: return tr("mail_type_21_7_2", league, territoryName(name));
    default: return "";
    }
}

std::string getSharedMailTitle(const Json::Value& json)
{
    const base::JsonReader share(json);
    int mailType = 0, server = 0;
    std::string name, league, defender;
    BattleReport report;
    share.readObject("mail_type", mailType);
    share.readObject("name", name);
    share.readObject("league_name", league);
    if (mailType == kMailSpy) return getSharedSpyTitle(share, name, league);
    if (mailType != kMailBattle && mailType != kMailArena) return "";
    share.readObject("battle_report_type", report.type);
    share.readObject("defender_name", defender);
    share.readObject("serverId", server);
    if (!server) server = GetMainPlayer()->getServerId();
    const std::string textId = "mail_type_share_22_" + std::to_string(report.type);
    const int id = SSString::toInteger(defender);
    constexpr int kTaken = 5, kDefended = 6, kCity = 25; // a dominion
    const bool isDominion = report.type == kTaken || report.type == kDefended || report.type == kCity;
    switch (getBattleFoe(report)) {
    case BattleFoe::Knight: return tr(textId, server, getKnight(name, KnightId::Force).name);
    case BattleFoe::Stage:
    case BattleFoe::Village: name = tr(name); break;
    case BattleFoe::Guardian:
        if (const auto* row = DominiondefendXml::singleton().getCellByKey(id)) name = tr(row->Name);
        break;
    case BattleFoe::Invader:
    case BattleFoe::LeagueBoss: {
        const std::string known = invaderName(id, getBattleFoe(report) == BattleFoe::Invader);
        name = known.empty() ? tr(name) : known;
        break;
    }
    default: break;
    }
    const std::string shown = isDominion && id ? dominionName(defender) : getNameWithLeague(league, name);
    return report.type == kDefended && !league.empty() ? tr(textId, league, shown) : tr(textId, shown);
}
