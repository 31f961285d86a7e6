#pragma once
#include "Logic/Chat/ChatTypes.h"
#include "Logic/Manager.h"

#include <deque>
#include <set>

struct CMSG_CHAT_BLOCK;
struct CMSG_CHAT_ERROR;
struct CMSG_CHAT_HISTORY;
struct CMSG_CHAT_SEND_RETURN;

// What the player reads and writes: the lines of the world and the league, and his private conversations, which this
// device keeps. A list begins with its oldest line.
class ChatManager final : public Manager<ChatManager> {
public:
    using Lines = std::deque<ChatHistory>;
    static constexpr int kCoolDownSec = 4; // between two lines of the player
    // Lines came to the end of a list, and others left its beginning. Of a conversation the partner is told.
    Signal<ChatChannel, size_t, size_t> linesMoved;
    Signal<uint64_t, size_t, size_t> talkMoved;
    Signal<uint64_t> translated; // a line
    Signal<> unreadChanged;

    void init();
    void loadLocalData(); // of the account that plays; the loader asks for it after every login
    void OnGameReloaded() override { m_state = {}; }

    const Lines& getHistoryByChannel(ChatChannel channel) const // the world's, unless it is a league channel
    {
        return isLeagueChannel(channel) ? m_state.league : m_state.world;
    }
    const Lines* getHistoryByPlayerId(uint64_t partnerId) const { return lookUp(m_state.talks, partnerId); }
    static uint64_t getFindId(const ChatHistory& line); // the partner of a private one
    const ContactInfo* getContactInfo(uint64_t partnerId) const
    {
        return lookUp(m_state.contacts, partnerId);
    }
    void addContactInfo(const ContactInfo& contact); // one that is known already stays
    void setContactInfoRead(uint64_t partnerId);
    // 0: the player reads no conversation.
    void setPersonalId(uint64_t partnerId) { m_state.reading = partnerId; }
    std::vector<const ChatHistory*> getPersonalSummary()
        const; // each conversation's last line, the newest first
    void deleteContact(uint64_t partnerId);

    bool isInSendMessageCoolDownTime() const;
    bool sendChatMessageWithChatCD( // false: not now, and the player was told why
        ChatChannel channel, const std::string& content, uint64_t receiverId = 0, uint16_t serverId = 0,
        const std::string& extension = {});

    bool isTranslated(uint64_t lineId) const { return m_state.translations.contains(lineId); }
    std::string getTranslation(uint64_t lineId) const;
    void requestTranslation(const ChatHistory& line);

private:
    void onSyncHitory(const CMSG_CHAT_HISTORY& message);
    void onSynChatReturn(const CMSG_CHAT_SEND_RETURN& message);
    void onSynMsgError(const CMSG_CHAT_ERROR& message);
    void onSyncContactInfo(const CMSG_CHAT_BLOCK& message);
    void take(ChatHistory line, bool isNew); // files it
    void takeTalk(ChatHistory line, bool isNew);
    void removeOldData();

    struct State {
        Lines world, league;
        std::map<uint64_t, Lines> talks; // by partner
        std::map<uint64_t, ContactInfo> contacts;
        std::map<uint64_t, BlockInfo> blocks;
        std::map<uint32_t, ChatHistory> sent; // not confirmed yet
        std::set<uint64_t> translations;
        uint64_t reading = 0;
    } m_state;
    uint32_t m_sendNumber = 0; // survives a reload, as the cool-down does: numbers never repeat
    int64_t m_lastSendSec = -kCoolDownSec;
};
