#include "UI/Chat/ChatFunctionText.h"

#include "Base/Markup.h"
#include "Base/StringTool.h"
#include "Config/Dominion.h"
#include "Config/Xml/Boss.h"
#include "Config/Xml/Invasion.h"
#include "Engine/Text/Bidi.h"
#include "Logic/Activity/COperationActivityManager.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/Friends/CRedEnvelopesManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Mail/CMailManager.h"
#include "Logic/Mail/MailTitles.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/PlayerDisplay.h"
#include "Protocol/Social/ChatMsg.h"
#include "UI/Dominion/DominionInfomationUI.h"
#include "UI/Foundation/Texts/BBRichText.h"
#include "UI/Foundation/Texts/FilledText.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Friends/RedEnvelopesInfoUI.h"
#include "UI/League/LeagueViewMemberUI.h"
#include "UI/Mail/CMailBattleDetailUI.h"
#include "UI/Map/MapWays.h"

#include <charconv>
#include <span>

namespace {

// Reads one function: `text` answers what its keys say.
class Reader {
public:
    explicit Reader(const ChatHistory& line) : m_line(line), m_object(parseChatFunction(line.strExtend)) {}
    ChatFunctionText read();

private:
    using Action = std::function<void()>;
    std::string text(const char* key) const { return textOf(m_object, key); }
    std::string translated(const char* key) const // the key holds a text id
    {
        const std::string id = text(key);
        return id.empty() ? id : tr(id);
    }
    int number(const char* key) const { return int(numberOf(m_object, key)); }
    template <class... A>
    ChatFunctionText tell(Action action, const char* id, const A&... values) const
    {
        return {ChatFunction(number("type")), FilledText(id, TextValue(values)...).get(), std::move(action)};
    }
    static Action goTo(const MapPlace& place)
    {
        return [place] { goToPlace(place, Arrival::Taps); };
    }
    Action goThere() const { return goTo({number("serverId"), number("x"), number("y")}); }
    Action openLeague(const char* key) const
    {
        return [league = uint64_t(numberOf(m_object, key))] {
            LeagueDataManager::singleton().requestOtherLeague(league, 0);
        };
    }
    static Action openWars(bool isDefence = false)
    {
        return [=] { ScreenClasses::openOrTell("LeagueWarRallyUI", isDefence); };
    }
    static void openGifts() { ScreenClasses::openOrTell("CLeagueGiftUI"); }
    std::string place() const { return tr("tid_chat_diff_nation_message_pos", number("x"), number("y")); }
    std::string npcLeague(const char* key) const;
    std::string attackingLeague() const
    {
        const std::string name = text("attacker_league_name");
        return name.empty() ? npcLeague("attacker_npc_league_id") : name;
    }
    ChatFunctionText readPlace() const;
    ChatFunctionText readDominion() const;
    ChatFunctionText readDominionNews(const DominionInfo& dominion) const;
    ChatFunctionText readAskToJoin() const;
    ChatFunctionText readMail() const;
    Action openEnvelope() const;
    const ChatHistory& m_line;
    const Json::Value m_object;
};

std::string Reader::npcLeague(const char* key) const
{
    const auto* row = CDominionNpcConfig::singleton().getinfo(uint64_t(numberOf(m_object, key)));
    return row ? tr(row->LeagueName) : std::string();
}

ChatFunctionText Reader::readPlace() const
{
    std::string name = text("name");
    if (!text("tid").empty()) name = (name.empty() ? "" : '(' + name + ')') + translated("tid");
    const std::string place = describePlace(number("serverId"), number("x"), number("y"));
    ChatFunctionText told = tell(goThere(), "tid_chat_share_place", place);
    told.text.text = name.empty() ? place : keptTogether(escapeMarkup(name)) + ' ' + place;
    return told;
}

ChatFunctionText Reader::readDominionNews(const DominionInfo& dominion) const
{
    const int kind = number("dominion_type");
    if (kind < kDominionWon || kind > kDominionQuiet) return {};
    const std::string report = text("battle_report_id");
    Action open;
    if (kind == kDominionQuiet) open = goTo(placeOf(dominion));
    if (!report.empty()) open = [=] { CMailBattleDetailUI::open({.detailId = report}); };
    return {ChatFunction::DominionNews, describeDominionNews(kind, m_object, dominion.ID).get(), open};
}

ChatFunctionText Reader::readDominion() const // whatever speaks of one
{
    const auto* dominion = CDominionConfig::singleton().getConfig(number("dominion_id"));
    if (!dominion) return {};
    const std::string name = tr(dominion->TID), by = text("league_name");
    const Action there = goTo(placeOf(*dominion));
    switch (ChatFunction(number("type"))) {
    case ChatFunction::AttackDominion:
        return m_line.eChannel == eCC_World ? tell(there, "national_war_text", by, name)
                                            : tell(openWars(), "union_war_text1", name);
    case ChatFunction::DominionWar: return tell(openWars(true), "union_war_text2", by, name);
    case ChatFunction::ThirdForce:
        return tell(openWars(true), "union_war_text2", npcLeague("thirdforce_id"), name);
    case ChatFunction::DominionWon: return tell(there, "union_win_text", name);
    case ChatFunction::DominionLost: return tell(there, "union_fail_text", name, attackingLeague());
    case ChatFunction::DominionLeft:
        return tell(there, "guild_dominion_abandon_chat_txt", text("name"), name);
    default: return readDominionNews(*dominion);
    }
}

ChatFunctionText Reader::readAskToJoin() const
{
    const auto player = uint64_t(numberOf(m_object, "player_id"));
    const uint64_t line = m_line.un64Id;
    return tell(
        [=] {
            if (GetMainPlayer()->isSelf(player)) return;
            const auto& leagues = LeagueDataManager::singleton();
            const auto* member = leagues.getMember(player);
            if (member && member->memberRank <= LeagueDataManager::kApplicant) {
                showUniqueDialog<LeagueViewMemberUI>({*member, leagues.getLeagueId()});
                return;
            }
            CSystemTip::showTid("guild_message_box_not_list");
            ChatManager::singleton().deleteLeague(line);
        },
        "join_the_guild_text", text("player_name"));
}

ChatFunctionText Reader::readMail() const // a report that somebody shared
{
    const bool isWon = m_object["victory"].isBool() && m_object["victory"].asBool();
    const char* id = number("mail_type") == kMailSpy ? "tid_chat_share_spy"
        : isWon                                      ? "tid_chat_share_fight_win"
                                                     : "tid_chat_share_fight_fail";
    const CMSG_CHAT_READ_SHARE_MAIL which{
        .messageId = m_line.un64Id,
        .sharerId = m_line.un64SenderId,
        .serverId = m_line.sFromServerId,
        .channel = uint8_t(m_line.eChannel),
        .mailId = uint64_t(numberOf(m_object, "mail_id")),
        .groupId = m_line.eChannel == eCC_Group ? uint64_t(numberOf(m_object, "group_id")) : 0};
    const std::string sharer = getNameWithLeague(m_line.strLeagueName, m_line.strName);
    return tell(
        [=] { CMailManager::singleton().requestViewMail(which, sharer); }, id, getSharedMailTitle(m_object));
}

std::function<void()> Reader::openEnvelope() const
{
    return [line = m_line] {
        if (!CRedEnvelopesManager::singleton().isRedEnvelopeValid(line.un64Id, line.tSendTime))
            return CSystemTip::showTid("msg_red_envelopes_timeout");
        showUniqueDialog<RedEnvelopesInfoUI>(
            {.giftId = line.un64Id,
             .senderId = line.un64SenderId,
             .sender = line.strName,
             .league = line.strLeagueName,
             .message = line.strContent,
             .head = line.cHead});
    };
}

ChatFunctionText Reader::read()
{
    const int x = number("x"), y = number("y");
    switch (ChatFunction(number("type"))) {
    case ChatFunction::MoveToWorld: return {ChatFunction::MoveToWorld, {}, goThere()};
    case ChatFunction::JoinLeague: return tell(openLeague("leagueId"), "guild_msg_build", text("name"));
    case ChatFunction::Place: return readPlace();
    case ChatFunction::Mail: return readMail();
    case ChatFunction::RedEnvelope: return {ChatFunction::RedEnvelope, {}, openEnvelope()};
    case ChatFunction::MarryRequest: return tell({}, "posterity_adult_propose_manner_chat_text");
    case ChatFunction::MarryBless: return tell({}, "posterity_marriage_task_chat_text1");
    case ChatFunction::AttackDominion:
    case ChatFunction::DominionNews:
    case ChatFunction::DominionWar:
    case ChatFunction::ThirdForce:
    case ChatFunction::DominionWon:
    case ChatFunction::DominionLost:
    case ChatFunction::DominionLeft: return readDominion();
    case ChatFunction::LeagueAttack: return tell(openWars(), "guild_msg_atk1", text("name"));
    case ChatFunction::LeagueInvitation:
        return tell(openLeague("league_id"), "guild_msg_guildinvite", text("league_name"));
    case ChatFunction::Appointment:
        return tell(
            {},
            number("leader_type") == 1 ? "guild_president_appointment" : "guild_vice_president_appointment",
            text("name"));
    case ChatFunction::AskToJoin: return readAskToJoin();
    case ChatFunction::Reward:
        return tell(
            goThere(), "tid_chat_reward_message", getNameWithLeague(text("leagueFrom"), text("playerFrom")),
            getNameWithLeague(text("leagueTo"), text("playerTo")),
            tr("tid_chat_reward_message_pos", number("serverId"), x, y));
    case ChatFunction::DiffNation:
        return tell(
            goTo({0, x, y}), "tid_chat_diff_nation_message", translated("nationName"), number("lv"), place());
    case ChatFunction::AlienFight: {
        const std::string nation = translated("nationName");
        const int level = number("lv");
        return tell(
            openWars(), "union_war_text1", level < 1 ? nation : tr("trading_ui6_text2", nation, level));
    }
    case ChatFunction::BossKilled: {
        const auto* boss = Boss_baseXml::singleton().getCellByIndex(0);
        return tell(openGifts, "boss_kill_message", text("name"), boss ? tr(boss->NameID) : "");
    }
    case ChatFunction::Boss: return tell(goTo({0, x, y}), "boss_share_tips", place());
    case ChatFunction::Camel: {
        const auto* row = COperationActivityManager::singleton().getCamelRow();
        const std::string id = row ? row->tid_retrieve_search_share : "tid_retrieve_search_share";
        return tell(goTo({0, x, y}), id.c_str(), place());
    }
    case ChatFunction::Anubis:
        return tell(goTo({0, x, y}), "anubis_share_tips", place(), translated("nationName"));
    case ChatFunction::CallAnubis:
        return tell(goTo({0, x, y}), "Anubis_notice", text("playerName"), x, y, translated("anubisName"));
    case ChatFunction::AnubisNotice: {
        const auto* row = InvasionXml::singleton().getCellByKey(number("type_id"));
        const std::string anubis = row ? tr(row->Name) : "";
        if (isLeagueChannel(m_line.eChannel))
            return tell(openGifts, "Anubis_message_league", text("name"), anubis);
        return tell(
            {}, "Anubis_message_world", text("name"), anubis,
            getNameWithLeague(text("short_name"), text("league_name")));
    }
    case ChatFunction::NeedHelp:
        return tell(goThere(), "chat_share_text_1", describePlace(number("serverId"), x, y));
    default: return {ChatFunction(number("type")), {}, {}};
    }
}

} // namespace

ChatFunctionText createFunctionFromJson(const ChatHistory& line)
{
    if (line.un64SenderId == kSystemSender) return {.text = {line.strContent}};
    return line.strExtend.empty() ? ChatFunctionText() : Reader(line).read();
}

std::string getHeading(const ChatHistory& line)
{
    std::string words;
    const bool isMarked =
        filterGroupTitle(line.strContent, words) && line.eChannel != eCC_Group; // all are there
    return isMarked || line.eChannel == eCC_LeagueGroup ? tr("league_chat_all") : "";
}

std::string getRealString(const ChatHistory& line)
{
    const std::string told = createFunctionFromJson(line).text.text;
    if (!told.empty()) return toPlainText(told);
    std::string words;
    filterGroupTitle(line.strContent, words);
    return words;
}

std::string toPlainText(const std::string& markup)
{
    if (!BBRichText::isRichText(markup)) return unescapeMarkup(markup);
    const auto text = make<BBRichText>();
    text->setText(markup);
    std::string words;
    for (const RichElement& part : text->getElements())
        words += part.text + (part.endsLine ? "\n" : "");
    return words;
}

// Places in what a player typed

std::string describePlace(int server, int x, int y)
{
    return KingdomMap::isEventMap(server) ? tr("tid_chat_share_place_battle", x, y)
                                          : tr("tid_chat_share_place_chat", server, x, y);
}

// The first so many numbers with a comma between each two
static bool findNumbers(const std::string& text, std::span<int> numbers, size_t& from, size_t& to)
{
    const char *const begin = text.data(), *const end = begin + text.size();
    const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
    for (const char* at = begin; at != end; ++at) {
        if (!isDigit(*at) || (at != begin && isDigit(at[-1]))) continue;
        const char* next = at;
        for (size_t count = 0; next != end && isDigit(*next); ++next) {
            const auto [after, error] = std::from_chars(next, end, numbers[count]);
            if (error != std::errc()) break;
            next = after;
            if (++count == numbers.size()) {
                from = size_t(at - begin), to = size_t(next - begin);
                return true;
            }
            if (next == end || *next != ',') break;
        }
    }
    return false;
}

bool modifyString(const std::string& text, TypedPlace& place)
{
    int numbers[3]{};
    size_t from = 0, to = 0;
    const auto isOnMap = [&] { return numbers[1] <= KingdomMap::kSide && numbers[2] <= KingdomMap::kSide; };
    if (findNumbers(text, numbers, from, to) && isOnMap()) {
        place = {.link = describePlace(numbers[0], numbers[1], numbers[2])};
    } else { // as older lines have it: (K1 630,634)
        if (!findNumbers(text, std::span(numbers).subspan(1), from, to) || !isOnMap()) return false;
        from = text.find('K'), to = text.rfind(')') + 1;
        if (from == text.npos || to <= from + 2) return false;
        numbers[0] = GetMainPlayer()->getServerId();
        place = {.link = text.substr(from, to - from)};
    }
    place.before = text.substr(0, from), place.after = text.substr(to);
    place.server = numbers[0], place.x = numbers[1], place.y = numbers[2];
    return true;
}
