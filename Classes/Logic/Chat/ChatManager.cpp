#include "Logic/Chat/ChatManager.h"

#include "Base/DateTime.h"
#include "Base/WordFilters.h"
#include "Config/Dominion.h"
#include "Config/Global.h"
#include "Config/Text.h"
#include "Engine/Core/Json.h"
#include "Engine/Core/KeyValueStore.h"
#include "Engine/Core/MadeHere.h"
#include "Engine/Text/Bidi.h"
#include "Logic/CGameLogic.h"
#include "Logic/CMarqueeManager.h"
#include "Logic/CUserManager.h"
#include "Logic/Chat/ChatDBUtil.h"
#include "Logic/Chat/ChatFunction.h"
#include "Logic/Chat/GroupChatManager.h"
#include "Logic/Chat/TranslateUtil.h"
#include "Logic/Friends/CRedEnvelopesManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/BattleMapVisit.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/PlayerDisplay.h"
#include "Protocol/Social/ChatMsg.h"

static constexpr int kLeagueGroupLines = 10;
static constexpr uint64_t kLeagueGroup = 0; // in place of a partner
static constexpr auto kWorldRead = "chat_last_Global_read_time", kLeagueRead = "chat_last_League_read_time";

void ChatManager::init()
{
    using Self = ChatManager;
    receive(&Self::onSyncHitory, &Self::onSynChatReturn, &Self::onSynMsgError);
    initBlocks();
    initBoard();
    auto& leagues = LeagueDataManager::singleton();
    listen(leagues.left, [this] { onLeagueLeft(); });
    listen(leagues.membersChanged, [this] { onMembersChanged(); });
    auto& users = CUserManager::singleton();
    listen(users.battleMapEntered, [this](int map, bool isNew) {
        if (isNew && map == BattleMapVisit::EmperorWar) clearData();
    });
    listen(users.battleMapLeft, [this](int map) {
        if (map == BattleMapVisit::EmperorWar) clearData();
    });
    listen(CMarqueeManager::singleton().saidToWorld, [this](const std::string& text) {
        addMsgToGlobalChat(text);
    });
    // Not while the game loads: it has no time yet.
    listen(CGameLogic::singleton().userInfoComplete, [this] {
        removeOldData();
        m_state.board.askedSec = 0; // what came meanwhile is asked for at once
        onEntered();
    });
    join(CGameLogic::singleton(), static_cast<IGameLogicListener*>(this));
    auto& envelopes = CRedEnvelopesManager::singleton();
    listen(envelopes.shareTaken, [this](const ClientRedEnvelopesReceiveNoticeInfo& share, int channel) {
        take(
            {.un64Id = ++m_systemLine, // a notice: nobody says it
             .eChannel = ChatChannel(channel),
             .strContent = tr("tid_chat_red_envelope_taken", share.name),
             .tSendTime = share.time},
            false);
    });
}

uint64_t ChatManager::getFindId(const ChatHistory& line)
{
    return GetMainPlayer()->isSelf(line.un64SenderId) ? line.un64ReceiverId : line.un64SenderId;
}

const ChatManager::Lines& ChatManager::getHistoryByChannel(ChatChannel channel) const
{
    if (channel == eCC_LeagueGroup) return m_state.leagueGroup;
    if (channel == eCC_LeagueBoard) return m_state.board.lines;
    return isLeagueChannel(channel) ? m_state.league : m_state.world;
}

ChatChannel ChatManager::getWorldChannel() const
{
    const int map = KingdomMap::singleton().getSelfMapType();
    return map == 1 ? eCC_World_Map1 : map == 2 ? eCC_World_Map2 : eCC_World;
}

ChatChannel ChatManager::getLeagueChannel() const
{
    return KingdomMap::singleton().getSelfMapType() == 2 ? eCC_League_Map2 : eCC_League;
}

// What this device keeps

// Whom he wrote to has a name after a login, too, although no line of his tells it.
static std::string contactKey(uint64_t partnerId)
{
    return GetMainPlayer()->getKey("chat_contact_" + std::to_string(partnerId));
}

static void storeContact(const ContactInfo& contact)
{
    Json::Value stored;
    stored["name"] = contact.strPlayerName;
    stored["league"] = contact.strPlayerLeagueName;
    stored["server"] = contact.nServerId;
    stored["head"] = contact.nHead;
    KeyValueStore::singleton().setString(contactKey(contact.un64PlayerId), writeJson(stored));
}

static ContactInfo loadContact(uint64_t partnerId)
{
    const Json::Value stored = parseJson(KeyValueStore::singleton().getString(contactKey(partnerId)));
    return {
        .un64PlayerId = partnerId,
        .nServerId = int(numberOf(stored, "server")),
        .strPlayerName = textOf(stored, "name"),
        .strPlayerLeagueName = textOf(stored, "league"),
        .nHead = int(numberOf(stored, "head"))};
}

void ChatManager::loadLocalData()
{
    m_state = {.isEntering = true};
    auto& store = ChatDBUtil::singleton();
    store.openDB(GetMainPlayer()->getQoxID());
    store.getDataInfo([this](uint64_t, ChatHistory line) { take(std::move(line), false); });
    for (auto& [partner, lines] : m_state.talks) // each server counts its lines by itself
        std::ranges::stable_sort(lines, {}, &ChatHistory::tSendTime);
    std::map<uint64_t, uint64_t> unread;
    store.getUnreadData(unread);
    for (auto& [partner, contact] : m_state.contacts)
        contact.un64Unread = unread[partner];
}

static std::vector<const ChatHistory*> newestOf(const std::map<uint64_t, ChatManager::Lines>& talks)
{
    std::vector<const ChatHistory*> newest;
    for (const auto& [partner, lines] : talks)
        if (!lines.empty()) newest.push_back(&lines.back());
    std::ranges::stable_sort(newest, std::greater(), &ChatHistory::tSendTime);
    return newest;
}

void ChatManager::removeOldData()
{
    const auto& limits = CGlobalConfig::singleton().Chat;
    const int64_t oldest = SSTimer::getServerTime() - limits.Personal.max_keep_days * kDaySec;
    std::vector<uint64_t> ended;
    for (auto& [partner, lines] : m_state.talks) {
        size_t gone = 0;
        for (; !lines.empty() && lines.front().tSendTime < oldest; ++gone) {
            ChatDBUtil::singleton().deleteData(partner, lines.front().un64Id);
            lines.pop_front();
        }
        if (lines.empty())
            ended.push_back(partner);
        else if (gone)
            talkMoved(partner, 0, gone);
    }
    const auto talks = newestOf(m_state.talks);
    for (size_t i = size_t(limits.Contact.max_count); i < talks.size(); ++i)
        ended.push_back(getFindId(*talks[i]));
    for (const uint64_t partner : ended)
        deleteContact(partner);
    ChatDBUtil::singleton().clearTranslateData(oldest);
}

void ChatManager::deleteContact(uint64_t partnerId)
{
    m_state.talks.erase(partnerId);
    m_state.contacts.erase(partnerId);
    ChatDBUtil::singleton().deleteTalk(partnerId);
    KeyValueStore::singleton().remove(contactKey(partnerId));
    talkEnded(partnerId);
    unreadChanged();
}

std::vector<const ChatHistory*> ChatManager::getPersonalSummary() const
{
    auto newest = newestOf(m_state.talks);
    newest.resize(std::min(newest.size(), size_t(CGlobalConfig::singleton().Chat.Contact.max_count)));
    return newest;
}

// Lines that arrive

// The blocked, friends, the league and the server's time are known only now.
void ChatManager::onEntered()
{
    for (const char* readKey : {kWorldRead, kLeagueRead}) { // what was said before his first login is no news
        const std::string key = GetMainPlayer()->getKey(readKey);
        if (KeyValueStore::singleton().getString(key).empty())
            KeyValueStore::singleton().setString(key, std::to_string(SSTimer::getServerTime() - 1));
    }
    m_state.isEntering = false;
    for (const auto& hear : std::exchange(m_state.heldBack, {}))
        hear();
    sayAgain();
}

void ChatManager::onSyncHitory(const CMSG_CHAT_HISTORY& message)
{
    constexpr size_t kMostHeldBack = 1000;
    if (m_state.isEntering) {
        if (m_state.heldBack.size() < kMostHeldBack)
            m_state.heldBack.push_back([this, message] { onSyncHitory(message); });
        return;
    }
    CMSG_CHAT_HISTORY heard = message;
    std::erase_if(heard.messages, [this](const ChatHistory& line) { return !isCanShowMsg(line); });
    const auto isMeant = [this](const ChatHistory& line) {
        const ChatFunction kind = getChatFunction(line.strExtend);
        if (!line.strExtend.empty() && kind == ChatFunction::None) return false; // unreadable
        return kind == ChatFunction::RedEnvelope || !isPlayerInBlock(line.un64SenderId);
    };
    for (auto line = heard.messages.rbegin(); line != heard.messages.rend(); ++line) // newest first
        if (isMeant(*line)) {
            forgetSent(*line);
            take(*line, true);
        }
    if (heard.showNotice) announce(heard);
}

// Across the screen
void ChatManager::announce(const CMSG_CHAT_HISTORY& message)
{
    auto& marquee = CMarqueeManager::singleton();
    for (auto line = message.messages.rbegin(); line != message.messages.rend(); ++line)
        if (line->bHorn && !isPlayerInBlock(line->un64SenderId))
            marquee.pushNotice(
                {.text = keptTogether(getNameWithLeague(line->strLeagueName, line->strName)) + ": " +
                     CKeyWords::singleton().filtrateKeywords(line->strContent),
                 .isShout = true,
                 .isChat = false});
    if (message.messages.size() != 1 || message.messages[0].eChannel != eCC_World) return;
    const Json::Value function = parseChatFunction(message.messages[0].strExtend);
    if (numberOf(function, "type") != int(ChatFunction::AttackDominion)) return;
    const int id = int(numberOf(function, "dominion_id"));
    if (const auto* dominion = CDominionConfig::singleton().getConfig(id))
        marquee.pushNotice(
            {.text = tr("national_war_text", textOf(function, "league_name"), tr(dominion->TID)),
             .isLate = true,
             .isChat = false});
}

void ChatManager::take(ChatHistory line, bool isNew)
{
    if (line.bFilter) line.strContent = CKeyWords::singleton().filtrateKeywords(line.strContent);
    const auto& limits = CGlobalConfig::singleton().Chat;
    switch (line.eChannel) {
    case eCC_Personal: return takeTalk(std::move(line), isNew);
    case eCC_Group: return GroupChatManager::singleton().addChatHistory(std::move(line));
    case eCC_LeagueGroup: return takeGroupLine(std::move(line), isNew);
    case eCC_LeagueBoard: return takeBoardLine(std::move(line));
    case eCC_League:
    case eCC_League_Map2: return takeLine(m_state.league, std::move(line), limits.League.max_store_count);
    case eCC_World:
    case eCC_World_Map1:
    case eCC_World_Map2: return takeLine(m_state.world, std::move(line), limits.Global.max_store_count);
    }
}

void ChatManager::takeLine(Lines& lines, ChatHistory line, int most)
{
    const auto isFromServer = [](const ChatHistory& one) { return one.un64Id < kSystemLines; };
    const auto last = std::find_if(lines.rbegin(), lines.rend(), isFromServer);
    if (isFromServer(line) && last != lines.rend() && last->eChannel == line.eChannel &&
        last->un64Id >= line.un64Id)
        return; // known
    const ChatChannel channel = line.eChannel;
    const int64_t age = SSTimer::getServerTime() - line.tSendTime;
    const bool isGift = age >= 0 && age < 5 && getChatFunction(line.strExtend) == ChatFunction::RedEnvelope;
    if (isGift && isWorldChannel(channel)) {
        const char* who = line.strLeagueName.empty() ? "lord_name_1" : "lord_name_2";
        CMarqueeManager::singleton().pushNotice(
            {.text = tr("msg_kingdom_red_envelopes", tr(who, line.strName, line.strLeagueName)),
             .isChat = false});
    }
    lines.push_back(std::move(line));
    size_t gone = 0;
    for (; lines.size() > size_t(std::max(1, most)); ++gone) {
        chatStoreOf(lines.front()).deleteTranslateData(lines.front().un64Id);
        lines.pop_front();
    }
    linesMoved(channel, 1, gone);
    unreadChanged();
}

void ChatManager::takeGroupLine(ChatHistory line, bool isNew)
{
    auto& lines = m_state.leagueGroup;
    auto& store = ChatDBUtil::singleton();
    if (!lines.empty() && lines.back().un64Id >= line.un64Id) return; // known
    if (isNew) store.insertData(kLeagueGroup, line);
    lines.push_back(std::move(line));
    const bool isFull = lines.size() > kLeagueGroupLines;
    if (isFull) {
        store.deleteData(kLeagueGroup, lines.front().un64Id);
        lines.pop_front();
    }
    linesMoved(eCC_LeagueGroup, 1, isFull);
}

void ChatManager::takeTalk(ChatHistory line, bool isNew)
{
    const uint64_t partner = getFindId(line);
    if (!partner || GetMainPlayer()->isSelf(partner)) return; // nobody talks to himself
    const auto isIt = [&](const ChatHistory& known) {         // told again after a lost connection
        return known.un64Id == line.un64Id && known.un64SenderId == line.un64SenderId &&
            known.tSendTime == line.tSendTime;
    };
    auto& store = ChatDBUtil::singleton();
    auto& lines = m_state.talks[partner];
    if (isNew && std::ranges::any_of(lines, isIt)) return;
    if (isNew) store.insertData(partner, line);
    if (GetMainPlayer()->isSelf(line.un64SenderId)) {
        if (const ContactInfo* contact = getContactInfo(partner))
            storeContact(*contact);
        else if (const ContactInfo stored = loadContact(partner); !stored.strPlayerName.empty())
            addContactInfo(stored);
    } else {
        ContactInfo& contact = m_state.contacts[partner]; // his name and league may be others now
        contact = {
            .un64PlayerId = partner,
            .un64Unread = contact.un64Unread,
            .nServerId = line.sFromServerId,
            .strPlayerName = line.strName,
            .strPlayerLeagueName = line.strLeagueName,
            .nHead = line.cHead,
            .cVip = line.cVipLevel};
        if (isNew && m_state.reading != partner) store.updateUnderData(partner, ++contact.un64Unread);
    }
    const auto most = size_t(std::max(1, CGlobalConfig::singleton().Chat.Personal.max_store_count));
    lines.push_back(std::move(line));
    size_t gone = 0;
    for (; lines.size() > most; ++gone) {
        store.deleteData(partner, lines.front().un64Id);
        lines.pop_front();
    }
    if (!isNew) return;
    talkMoved(partner, 1, gone);
    unreadChanged();
}

void ChatManager::addContactInfo(const ContactInfo& contact)
{
    m_state.contacts.try_emplace(contact.un64PlayerId, contact);
}

void ChatManager::addMsgToGlobalChat(const std::string& markup)
{
    takeLine(
        m_state.world,
        {.un64Id = ++m_systemLine,
         .un64SenderId = kSystemSender,
         .eChannel = getWorldChannel(),
         .strContent = markup,
         .tSendTime = SSTimer::getServerTime(),
         .strName = tr("tid_chat_main_system"),
         .cHead = kSystemHead,
         .bHorn = true},
        CGlobalConfig::singleton().Chat.Global.max_store_count);
}

// What the player has read

static std::string ofPlayer(const char* key)
{
    return GetMainPlayer()->getKey(key);
}

int ChatManager::countUnread(const Lines& lines, const char* readKey) const
{
    const int64_t readSec = std::atoll(KeyValueStore::singleton().getString(ofPlayer(readKey)).c_str());
    return int(std::ranges::count_if(lines, [&](const ChatHistory& line) {
        return line.tSendTime > readSec && line.un64SenderId && !GetMainPlayer()->isSelf(line.un64SenderId);
    }));
}

int ChatManager::getMainUIUnReadWorldChat() const
{
    return countUnread(m_state.world, kWorldRead);
}

int ChatManager::getMainUIUnReadLeagueChat() const
{
    return countUnread(m_state.league, kLeagueRead);
}

void ChatManager::storeReadTime(const char* readKey)
{
    KeyValueStore::singleton().setString(ofPlayer(readKey), std::to_string(SSTimer::getServerTime()));
    unreadChanged();
}

void ChatManager::recordWorldNewsIdForMainUI()
{
    storeReadTime(kWorldRead);
}

void ChatManager::recordLeagueNewsIdForMainUI()
{
    storeReadTime(kLeagueRead);
}

void ChatManager::setPersonalId(uint64_t partnerId)
{
    m_state.reading = partnerId;
    if (partnerId) m_state.lastRead = partnerId;
}

const ContactInfo* ChatManager::getLastPersonInfo() const
{
    if (const ContactInfo* contact = getContactInfo(m_state.lastRead)) return contact;
    const auto newest = getPersonalSummary();
    return newest.empty() ? nullptr : getContactInfo(getFindId(*newest[0]));
}

void ChatManager::setContactInfoRead(uint64_t partnerId)
{
    auto* contact = lookUp(m_state.contacts, partnerId);
    if (!contact || !std::exchange(contact->un64Unread, 0)) return;
    ChatDBUtil::singleton().updateUnderData(partnerId, 0);
    unreadChanged();
}

int ChatManager::getPersonalChatUnReadNum() const
{
    return int(std::ranges::count_if(getPersonalSummary(), [this](const ChatHistory* last) {
        const ContactInfo* contact = getContactInfo(getFindId(*last));
        return contact && contact->un64Unread > 0;
    }));
}

// Lines that leave

void ChatManager::removeLines(ChatChannel channel, const std::function<bool(const ChatHistory&)>& condition)
{
    auto& lines = const_cast<Lines&>(getHistoryByChannel(channel));
    const auto remove = [&](const ChatHistory& line) {
        if (!condition(line)) return false;
        chatStoreOf(line).deleteTranslateData(line.un64Id);
        return true;
    };
    if (std::erase_if(lines, remove)) linesChanged(channel), unreadChanged();
}

static bool any(const ChatHistory&)
{
    return true;
}

void ChatManager::clearData() // others speak on the map where he is now
{
    m_state.sent.clear();
    removeLines(eCC_World, any);
    removeLines(eCC_League, any);
}

void ChatManager::onLeagueLeft()
{
    removeLines(eCC_League, any);
    for (const ChatHistory& line : m_state.leagueGroup)
        ChatDBUtil::singleton().deleteData(kLeagueGroup, line.un64Id);
    removeLines(eCC_LeagueGroup, any);
}

// Who has come or gone since he last wrote bears other letters. Who asked to join and has his answer, need not be asked
// about any more.
void ChatManager::onMembersChanged()
{
    const auto& leagues = LeagueDataManager::singleton();
    if (leagues.getMembers().empty()) return; // they come again
    if (leagues.isInBattleMap()) return;      // there they are a force's
    for (auto& [partner, contact] : m_state.contacts) {
        std::string& letters = contact.strPlayerLeagueName;
        if (leagues.isMember(partner))
            letters = leagues.getShortName();
        else if (letters == leagues.getShortName())
            letters.clear();
    }
    std::vector<uint64_t> answered;
    for (const ChatHistory& line : m_state.league) {
        const Json::Value function = parseChatFunction(line.strExtend);
        if (numberOf(function, "type") != int(ChatFunction::AskToJoin)) continue;
        const auto* member = leagues.getMember(uint64_t(numberOf(function, "player_id")));
        if (!member || member->memberRank > LeagueDataManager::kApplicant) answered.push_back(line.un64Id);
    }
    for (const uint64_t line : answered)
        deleteLeague(line);
}

void ChatManager::deleteLeague(uint64_t lineId)
{
    const auto isIt = [=](const ChatHistory& line) { return line.un64Id == lineId; };
    if (std::ranges::none_of(m_state.league, isIt)) return;
    removeLines(eCC_League, isIt);
    send(CMSG_CHAT_DEL_INVALID_MSG{
        .messageId = lineId, .leagueId = LeagueDataManager::singleton().getLeagueId()});
}

// Translations

ChatStore& chatStoreOf(const ChatHistory& line)
{
    if (line.eChannel == eCC_Group) return GroupChatDBUtil::singleton();
    return ChatDBUtil::singleton();
}

std::string ChatManager::getTranslation(const ChatHistory& line) const
{
    if (m_state.originals.contains(line.un64Id)) return {};
    return chatStoreOf(line).getTranslateById(line.un64Id);
}

void ChatManager::switchTranslation(const ChatHistory& line)
{
    if (!chatStoreOf(line).isTranslated(line.un64Id)) return requestTranslation(line);
    if (!m_state.originals.erase(line.un64Id)) m_state.originals.insert(line.un64Id);
    translated(line.un64Id);
}

void ChatManager::requestTranslation(const ChatHistory& line)
{
    const uint64_t account = GetMainPlayer()->getQoxID();
    TranslateUtil::getTranlateString(
        line.un64Id, line.strContent,
        [account, store = &chatStoreOf(line)](uint64_t id, const std::string& text) {
            if (GetMainPlayer()->getQoxID() != account)
                return; // it belongs to another player's device tables
            store->insertTranslateData(id, text);
            ChatManager::singleton().translated(id);
        });
}

MADE_HERE(ChatManager);
