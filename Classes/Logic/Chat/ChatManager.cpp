#include "Logic/Chat/ChatManager.h"

#include "App/CSystemEnvironment.h"
#include "Base/WordFilters.h"
#include "Config/Global.h"
#include "Engine/Core/Json.h"
#include "Logic/Chat/ChatDBUtil.h"
#include "Logic/Chat/TranslateUtil.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tip.h"
#include "Protocol/ChatMsg.h"

static constexpr int64_t kDaySec = 86400;

void ChatManager::init()
{
    using Self = ChatManager;
    receive(&Self::onSyncHitory, &Self::onSynChatReturn, &Self::onSynMsgError, &Self::onSyncContactInfo);
}

uint64_t ChatManager::getFindId(const ChatHistory& line)
{
    return GetMainPlayer()->isSelf(line.un64SenderId) ? line.un64ReceiverId : line.un64SenderId;
}

// What this device keeps

void ChatManager::loadLocalData()
{
    m_state = {};
    auto& store = ChatDBUtil::singleton();
    store.openDB(GetMainPlayer()->getQoxID());
    store.getDataInfo([this](uint64_t, ChatHistory line) { take(std::move(line), false); });
    std::map<uint64_t, uint64_t> unread;
    store.getUnreadData(unread);
    for (auto& [partner, contact] : m_state.contacts)
        contact.un64Unread = unread[partner];
    removeOldData();
    store.clearTranslateData(
        SSTimer::getServerTime() - CGlobalConfig::singleton().Chat.Personal.max_keep_days * kDaySec);
    m_state.translations = store.getAllTranslate();
}

void ChatManager::removeOldData()
{
    const auto& limits = CGlobalConfig::singleton().Chat;
    const int64_t now = SSTimer::getServerTime(), oldest = now - limits.Personal.max_keep_days * kDaySec;
    std::vector<uint64_t> ended;
    for (auto& [partner, lines] : m_state.talks) {
        while (now && !lines.empty() && lines.front().tSendTime < oldest) {
            ChatDBUtil::singleton().deleteData(partner, lines.front().un64Id);
            lines.pop_front();
        }
        if (lines.empty()) ended.push_back(partner);
    }
    const auto talks = getPersonalSummary();
    for (size_t i = size_t(limits.Contact.max_count); i < talks.size(); ++i)
        ended.push_back(getFindId(*talks[i]));
    for (const uint64_t partner : ended)
        deleteContact(partner);
}

void ChatManager::deleteContact(uint64_t partnerId)
{
    m_state.talks.erase(partnerId);
    m_state.contacts.erase(partnerId);
    ChatDBUtil::singleton().deletePartner(partnerId);
    unreadChanged();
}

std::vector<const ChatHistory*> ChatManager::getPersonalSummary() const
{
    std::vector<const ChatHistory*> newest;
    for (const auto& [partner, lines] : m_state.talks)
        if (!lines.empty()) newest.push_back(&lines.back());
    std::ranges::stable_sort(newest, std::greater(), &ChatHistory::tSendTime);
    return newest;
}

// Lines that arrive

void ChatManager::onSyncHitory(const CMSG_CHAT_HISTORY& message)
{
    for (auto line = message.messages.rbegin(); line != message.messages.rend();
         ++line) // the newest comes first
        if (!m_state.blocks.contains(line->un64SenderId)) take(*line, true);
}

static size_t addLine(ChatManager::Lines& lines, ChatHistory line, int most) // how many left for it
{
    lines.push_back(std::move(line));
    const size_t gone = lines.size() - std::min(lines.size(), size_t(std::max(1, most)));
    lines.erase(lines.begin(), lines.begin() + std::ptrdiff_t(gone));
    return gone;
}

void ChatManager::take(ChatHistory line, bool isNew)
{
    if (line.bFilter) line.strContent = CKeyWords::singleton().filtrateKeywords(line.strContent);
    const ChatChannel channel = line.eChannel;
    if (channel == eCC_Personal) return takeTalk(std::move(line), isNew);
    if (!isWorldChannel(channel) && !isLeagueChannel(channel)) return;
    const bool isLeague = isLeagueChannel(channel);
    auto& lines = isLeague ? m_state.league : m_state.world;
    if (!lines.empty() && lines.back().eChannel == channel && lines.back().un64Id >= line.un64Id)
        return; // known
    const auto& limits = CGlobalConfig::singleton().Chat;
    const int most = isLeague ? limits.League.max_store_count : limits.Global.max_store_count;
    const size_t gone = addLine(lines, std::move(line), most);
    linesMoved(channel, 1, gone);
}

void ChatManager::takeTalk(ChatHistory line, bool isNew)
{
    const uint64_t partner = getFindId(line);
    auto& store = ChatDBUtil::singleton();
    auto& lines = m_state.talks[partner];
    if (isNew) store.insertData(partner, line);
    if (!GetMainPlayer()->isSelf(line.un64SenderId)) {
        addContactInfo(
            {.un64PlayerId = partner,
             .nServerId = line.sFromServerId,
             .strPlayerName = line.strName,
             .strPlayerLeagueName = line.strLeagueName,
             .nHead = line.cHead,
             .cVip = line.cVipLevel});
        if (isNew && m_state.reading != partner)
            store.updateUnderData(partner, ++m_state.contacts[partner].un64Unread);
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

void ChatManager::onSyncContactInfo(const CMSG_CHAT_BLOCK& message)
{
    for (const BlockInfo& block : message.blocks)
        m_state.blocks[block.un64PlayerId] = block;
}

void ChatManager::addContactInfo(const ContactInfo& contact)
{
    m_state.contacts.try_emplace(contact.un64PlayerId, contact);
}

void ChatManager::setContactInfoRead(uint64_t partnerId)
{
    auto* contact = lookUp(m_state.contacts, partnerId);
    if (!contact || !std::exchange(contact->un64Unread, 0)) return;
    ChatDBUtil::singleton().updateUnderData(partnerId, 0);
    unreadChanged();
}

// Lines of the player

bool ChatManager::isInSendMessageCoolDownTime() const
{
    return SSTimer::getTimeCountSEC() < m_lastSendSec + kCoolDownSec;
}

bool ChatManager::sendChatMessageWithChatCD(
    ChatChannel channel, const std::string& content, uint64_t receiverId, uint16_t serverId,
    const std::string& extension)
{
    if (isInSendMessageCoolDownTime()) {
        showTip({.textId = "tid_chat_main_send_busy"});
        return false;
    }
    m_lastSendSec = SSTimer::getTimeCountSEC();
    const PlayerUser& self = *GetMainPlayer();
    const auto language = uint32_t(CSystemEnvironment::singleton().getCurLanguage());
    m_state.sent[++m_sendNumber] = {
        .sFromServerId = uint16_t(self.getServerId()),
        .un64SenderId = self.getQoxID(),
        .un64ReceiverId = receiverId,
        .eChannel = channel,
        .strContent = content,
        .unLanguage = language,
        .strName = self.getName(),
        .cHead = int32_t(self.getValue(kAttrPortrait)),
        .cVipLevel = int8_t(self.getValue(kAttrVipLevel)),
        .strExtend = extension,
        .nChatBoxID = int32_t(self.getValue(kAttrChatBox)),
        .nChatBubbleID = int32_t(self.getValue(kAttrChatBubble))};
    return send(CMSG_CHAT_SEND{
        .targetServerId = serverId,
        .sendNumber = m_sendNumber,
        .channel = channel,
        .receiverId = receiverId,
        .content = content,
        .language = language,
        .extension = extension});
}

void ChatManager::onSynChatReturn(const CMSG_CHAT_SEND_RETURN& message)
{
    auto sent = m_state.sent.extract(message.sendNumber);
    if (sent.empty()) return;
    sent.mapped().un64Id = message.messageId;
    sent.mapped().tSendTime = message.sendTime;
    take(std::move(sent.mapped()), true);
}

void ChatManager::onSynMsgError(const CMSG_CHAT_ERROR& message)
{
    if (m_state.sent.erase(message.sendNumber)) showTip({.textId = "speak_interva_full"});
}

// Translations

std::string ChatManager::getTranslation(uint64_t lineId) const
{
    return isTranslated(lineId) ? ChatDBUtil::singleton().getTranslateById(lineId) : std::string();
}

void ChatManager::requestTranslation(const ChatHistory& line)
{
    const uint64_t account = GetMainPlayer()->getQoxID();
    TranslateUtil::getTranlateString(
        line.un64Id, line.strContent, [account](uint64_t id, const std::string& text) {
            if (GetMainPlayer()->getQoxID() != account)
                return; // it belongs to another player's device tables
            ChatDBUtil::singleton().insertTranslateData(id, text);
            auto& chat = ChatManager::singleton();
            chat.m_state.translations.insert(id);
            chat.translated(id);
        });
}
