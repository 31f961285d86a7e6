// Messages of the game server that belong to no feature: numbered notices, placards, maintenance, a new day.
#include "Base/DateTime.h"
#include "Base/LookUp.h"
#include "Base/SSString.h"
#include "Config/Client.h"
#include "Config/Dominion.h"
#include "Config/Hero.h"
#include "Config/Item.h"
#include "Config/Text.h"
#include "Config/Xml/Boss.h"
#include "Config/Xml/EmperorWar.h"
#include "Config/Xml/SecretBoss.h"
#include "Logic/CGameLogic.h"
#include "Logic/CMarqueeManager.h"
#include "Logic/Empire/CEmperorWarActivityManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tip.h"
#include "Protocol/Account/SystemMsg.h"

#include <algorithm>
#include <cstdlib>
#include <map>

using Parts = CGameLogic::Parts;

static int number(const std::string& text)
{
    return std::atoi(text.c_str());
}

static std::string itemName(const std::string& id)
{
    const auto* row = ItemConfig::singleton().getItemInofByID(number(id));
    return row ? tr(row->NameID) : "";
}

static std::string inLeague(const std::string& tag, const std::string& name)
{
    return tag.empty() ? name : tr("system_tip_league_format", tag, name);
}

static std::string placeName(int region, int place)
{
    const auto* row =
        region && place ? CDominionPlaceConfig::singleton().getPlaceInfo(region, place) : nullptr;
    return row ? tr(row->TID) : "";
}

// "3 Sacks of Grain, ..." of the pairs from there on; empty unless exactly so many follow as their count says.
static std::string itemList(const Parts& parts, size_t countAt)
{
    const size_t first = countAt + 1;
    if (parts.size() < first || parts.size() - first != 2ull * std::max(0, number(parts[countAt]))) return "";
    std::string list;
    for (size_t i = first; i + 1 < parts.size(); i += 2)
        if (const auto name = itemName(parts[i]); !name.empty())
            list += tr("system_tip_badge_get_1_1", name, parts[i + 1]);
    return list;
}

// A new king, or another office of the capital: place, name, region, account, name, place.
static std::string officeText(const std::string& textId, const Parts& p)
{
    if (p.size() < 6) return tr(textId);
    const auto& king = BannerInfoConfig::singleton().King;
    const int place = number(p[5]);
    // A name with commas would bring an account of its own.
    if (place == king.place && p.size() == 6)
        CGameLogic::singleton().kingKnown(std::strtoull(p[3].c_str(), nullptr, 10));
    return tr(textId, p[1], p[4], placeName(king.id, place), placeName(number(p[2]), number(p[0])));
}
static std::string secretBossText(const std::string&, const Parts& p) // boss, name, number, perhaps more
{
    const auto* boss =
        p.size() == 3 || p.size() == 4 ? Secret_bossXml::singleton().getCellByKey(number(p[0])) : nullptr;
    if (!boss) return "";
    if (p.size() == 3) return tr("relic_text_server_note", p[1], tr(boss->Name), p[2]);
    return tr("relic_text_all_server_note", p[1], tr(boss->Name), p[2], p[3]);
}
static std::string mapBossText(const std::string& textId, const Parts&)
{
    const auto* boss = Boss_baseXml::singleton().getCellByIndex(0);
    return tr(textId, boss ? tr(boss->NameID) : "");
}
static std::string courtText(const std::string& textId, const Parts& p) // name, number, office, text, account
{
    constexpr int kEmperor = 1;
    if (p.size() < 5) return "";
    if (p.size() == 5) // or a name with commas brings an account of its own
        CEmperorWarActivityManager::singleton().SetPlayerOfficialID(
            std::strtoull(p[4].c_str(), nullptr, 10), unsigned(number(p[2])));
    if (number(p[2]) == kEmperor) return tr("champion_war_event_crown_msg_3", p[1], p[3]);
    const auto* office = World_champion_p_titleXml::singleton().getCellByKey(number(p[2]));
    return tr(textId, p[0], p[1], p[3], office ? tr(office->TID) : "");
}
static std::string serverTitleText(const std::string& textId, const Parts& p) // name, number, title
{
    if (p.size() < 3) return "";
    const auto* title = World_champion_s_titleXml::singleton().getCellByKey(number(p[2]));
    return tr(textId, p[0], p[1], title ? tr(title->TID) : "");
}
static std::string itemText(const std::string& textId, const Parts& p) // name, item, text
{
    return p.size() < 3 ? tr(textId) : tr(textId, p[0], p[2], itemName(p[1]), p[2]);
}
static std::string heroText(const std::string& textId, const Parts& p) // name, hero, number, league
{
    if (p.size() < 4) return "";
    const auto* hero = HeroConfig::singleton().getHeroCfgInfoByID(number(p[1]));
    const std::string name = p[3].size() > 1 ? inLeague(p[3], p[0]) : p[0];
    return tr(textId, name, hero ? tr(hero->Name) : "", p[2]);
}
static std::string boxText(const std::string& textId, const Parts& p) // name, league, box, count, its items
{
    return p.size() < 6 ? "" : tr(textId, inLeague(p[1], p[0]), itemName(p[2]), itemList(p, 3));
}
static std::string rewardText(const std::string& textId, const Parts& p) // name, league, count, items
{
    return p.size() < 5 ? "" : tr(textId, inLeague(p[1], p[0]), itemList(p, 2));
}
static std::string drawText(const std::string& textId, const Parts& p) // name, league, item, two numbers
{
    return p.size() < 5 ? "" : tr(textId, inLeague(p[1], p[0]), p[3], p[4], itemName(p[2]));
}

// Players' names may have commas: each goes on until the number behind it, or behind its league.
static void keepNamesWhole(int message, Parts& parts)
{
    struct Name {
        size_t at, number;
    };
    static const std::map<int, std::vector<Name>> names{
        {33, {{1, 2}, {4, 5}}}, {34, {{1, 2}, {4, 5}}}, {35, {{1, 2}}}, {36, {{1, 2}}}, {38, {{0, 1}}},
        {39, {{0, 1}}},         {40, {{0, 2}}},         {41, {{0, 2}}}, {44, {{0, 1}}}, {45, {{0, 1}}},
        {48, {{0, 1}}},         {50, {{0, 2}}},         {52, {{0, 2}}}, {53, {{0, 2}}}};
    const auto isNumber = [](const std::string& part) {
        return !part.empty() && part.find_first_not_of("0123456789") == part.npos;
    };
    const auto* known = lookUp(names, message);
    if (!known) return;
    for (const Name& name : *known) {
        Parts whole = parts;
        while (whole.size() > name.number && !isNumber(whole[name.number])) {
            whole[name.at] += ',' + whole[name.at + 1];
            whole.erase(whole.begin() + long(name.at) + 1);
        }
        if (whole.size() > name.number) parts = whole; // else there is no such number
    }
}

static CGameLogic::SystemText commonText(int message)
{
    switch (message) {
    case 33:
    case 34: return officeText;
    case 35:
    case 36: return secretBossText;
    case 38: return itemText;
    case 39: return heroText;
    case 40: return boxText;
    case 41: return rewardText;
    case 44: return courtText;
    case 45: return serverTitleText;
    case 47: return mapBossText;
    case 50:
    case 52:
    case 53: return drawText;
    }
    return nullptr;
}

void CGameLogic::setSystemText(std::initializer_list<int> numbers, const SystemText& text)
{
    for (int message : numbers)
        m_systemTexts[message] = text;
}

void CGameLogic::onSystemMessage(const CMSG_SYSTEM_MESSAGE& m)
{
    constexpr int kTip = 2, kMarquee = 3, kCamelCity = 48;
    const auto* row = CClientGlobalConfig::singleton().getMessageConfig(m.messageId);
    if (!row) return;
    Parts parts; // the last one, too, may be empty: a player without a league
    SSString::splitTo(m.params, parts, ',');
    keepNamesWhole(m.messageId, parts);
    const bool isOwnText = m.messageId == 33 || m.messageId == 34 || m.messageId == 38; // on the marquee only
    const Parts values = isOwnText ? Parts() : parts;
    if (row->type == kTip)
        return showTip(
            {.textId = row->content, .values = values, .titleId = row->title, .image = row->icon_path});
    if (row->type != kMarquee) {
        SQuestion notice{.textId = row->content, .values = values, .isNotice = true};
        if (!row->button.empty()) notice.buttonTextId = row->button;
        askPlayer(notice);
        return;
    }
    const auto* own = lookUp(m_systemTexts, m.messageId);
    const SystemText compose = own ? *own : commonText(m.messageId);
    std::string text = compose ? compose(row->content, parts) : "";
    if (text.empty()) text = formatText(row->content, {values.begin(), values.end()});
    CMarqueeManager::singleton().pushNotice({
        .text = text,
        .value = row->event,
        .scrolls = m.messageId != kCamelCity,
    });
}

void CGameLogic::onWebPlacard(const CMSG_WEB_PLACARD& m)
{
    for (int i = 0; i < m.repeatCount; ++i)
        CMarqueeManager::singleton().pushNotice({.text = m.text});
}

void CGameLogic::onMaintain(const CMSG_SERVER_MAINTAIN&)
{
    closeConnect();
    block({.textId = "ui_msg_restart"}, [this] { exitGame(); });
}

void CGameLogic::errorLongTouchConfirm()
{
    block({.textId = "msg_operate_toolong", .buttonTextId = "login_error_connect_reconnection"}, [this] {
        reloadGame();
    });
}

// What begins anew each day

enum { kMorning = 1, kMidnight = 2 }; // kinds of a refresh

static int64_t lastBegun(int64_t begun, int64_t sec) // the day of that time, where another one has begun then
{
    return begun + (sec - begun) / kDaySec * kDaySec;
}

static int64_t usualBegin(int kind) // of a server that keeps UTC
{
    return kind == kMorning ? 5 * kHourSec : 0;
}

void CGameLogic::beginWhatWasMissed() // the server tells it only to who is there
{
    const int64_t now = SSTimer::getServerTime();
    for (const int kind : {kMidnight, kMorning}) {
        const int64_t known = m_begun.try_emplace(kind, lastBegun(usualBegin(kind), now)).first->second;
        const int64_t last = lastBegun(known, now);
        if (known >= last) continue;
        onTimeRefresh({.refreshType = uint8_t(kind)});
        m_begun[kind] = last;
    }
}

void CGameLogic::onTimeRefresh(const CMSG_TIME_REFRESH& m)
{
    constexpr int64_t kApartSec = 60; // the clocks
    constexpr int64_t kHalfHourSec = kHourSec / 2;
    const int64_t now = SSTimer::getServerTime() + kApartSec, passed = now % kHalfHourSec;
    int64_t& begun = m_begun.try_emplace(m.refreshType, usualBegin(m.refreshType)).first->second;
    // The server's days may begin at any hour. Between two of them its word is an old one: the device has slept.
    begun = passed <= 2 * kApartSec ? now - passed : lastBegun(begun, now);
    if (m.refreshType == kMidnight) {
        for (int counter : {45, 72, 71, 84, 18, 78, 86})
            GetMainPlayer()->setExtraAttr(counter, 0);
        GameReloadManager::singleton().beginDay();
    }
    if (m.refreshType == kMorning) GameReloadManager::singleton().beginMorning();
    timeRefreshed(m.refreshType);
}
