#pragma once
#include "Logic/CGameLogic.h"
#include "Logic/Chat/ChatTypes.h"
#include "Logic/Manager.h"
#include "Logic/PerPlayer.h"

#include <deque>
#include <functional>
#include <set>

struct CMSG_CHAT_BLOCK;
struct CMSG_CHAT_ERROR;
struct CMSG_CHAT_HISTORY;
struct CMSG_CHAT_SEND_RETURN;
struct CMSG_CHAT_SET_BLOCK_CONDITION_RETURN;
struct CMSG_CHAT_SYNC_BLOCK_CONDITION;
struct CMSG_LEAGUE_BOARD_LEAVE_WORD_RETURN;
struct CMSG_LEAGUE_BOARD_RETURN;
class ChatStore;

// Where a line of the player goes.
struct ChatAddress {
    ChatChannel channel{};
    uint64_t receiver = 0; // a partner, a group, a league with a board
    auto operator<=>(const ChatAddress&) const = default;
};
// What he has not said there yet.
struct ChatDraft {
    std::string typed;
    std::deque<std::string> refused;
};

// What the player reads and writes: the lines of the world and the league, and his private conversations, which this
// device keeps. A list begins with its oldest line. Sending is in ChatManager_Sending, whom he does not want to hear in
// _Blocks, the board of a league in _Board; groups have a manager of their own.
class ChatManager final : public Manager<ChatManager>, public IGameLogicListener {
public:
    using Lines = std::deque<ChatHistory>;
    static constexpr int kCoolDownSec = 4; // between two lines of the player
    // Lines came to the end of a list, and others left its beginning. Of a conversation the partner is told.
    Signal<ChatChannel, size_t, size_t> linesMoved;
    Signal<uint64_t, size_t, size_t> talkMoved;
    Signal<ChatChannel> linesChanged; // some came or went elsewhere in the list
    Signal<uint64_t> talkEnded;       // the conversation with this partner is no more
    Signal<uint64_t> translated;      // a line
    Signal<> unreadChanged;
    Signal<const ChatHistory&> refused; // a line of the player
    Signal<> sentChanged;               // what is on its way

    void init();
    void loadLocalData(); // of the account that plays; the loader asks for it after every login
    void OnGameReloaded() override { m_state = {}; }
    void onQuickLogin() override { m_state.isEntering = true; }

    ChatHistory makeOwnLine(ChatChannel channel, const std::string& content) const; // as others see it
    const Lines& getHistoryByChannel(ChatChannel channel) const; // the world's, unless it has one of its own
    ChatChannel getWorldChannel() const;                         // of the map on which the player is
    ChatChannel getLeagueChannel() const;
    int getMainUIUnReadWorldChat() const; // lines since he last read
    int getMainUIUnReadLeagueChat() const;
    void recordWorldNewsIdForMainUI(); // he has read all of them
    void recordLeagueNewsIdForMainUI();
    void addMsgToGlobalChat(const std::string& markup); // the game says it, only here

    // Private conversations
    const Lines* getHistoryByPlayerId(uint64_t partnerId) const { return lookUp(m_state.talks, partnerId); }
    static uint64_t getFindId(const ChatHistory& line); // the partner of a private one
    const ContactInfo* getContactInfo(uint64_t partnerId) const
    {
        return lookUp(m_state.contacts, partnerId);
    }
    void addContactInfo(const ContactInfo& contact); // one that is known already stays
    void setContactInfoRead(uint64_t partnerId);
    int getPersonalChatUnReadNum() const; // conversations with something new
    // 0: the player reads no conversation.
    void setPersonalId(uint64_t partnerId);
    const ContactInfo* getLastPersonInfo() const; // with whom he talked last; null: nobody yet
    // Each conversation's last line, the newest first; no more than the game lists.
    std::vector<const ChatHistory*> getPersonalSummary() const;
    void deleteContact(uint64_t partnerId);

    // What the player says
    int getSendMessageCoolDownTime() const; // seconds until he may say more
    bool isInSendMessageCoolDownTime() const { return getSendMessageCoolDownTime() > 0; }
    void setCoolDownTime();  // he has just said something, in whatever way
    bool isCanSpeek() const; // false: he may not for a while, and was told
    bool sendChatMessage(    // false: he may not
        ChatChannel channel, const std::string& content, uint64_t receiverId = 0, uint16_t serverId = 0,
        const std::string& extension = {}, ChatHorn horn = ChatHorn::None);
    // What the game says for the player, as soon as he may say more: nobody waits for him to type it again.
    void sendChatFunction(ChatChannel channel, const std::string& extension);
    bool sendChatMessageWithChatCD( // false: not now, and the player was told why
        ChatChannel channel, const std::string& content, uint64_t receiverId = 0, uint16_t serverId = 0,
        const std::string& extension = {}, ChatHorn horn = ChatHorn::None);
    std::vector<ChatHistory> getSent(const ChatAddress& to) const; // words that the server has not answered
    void giveBack(const ChatHistory& line);                        // to who wrote it: it was not taken
    ChatDraft& getDraft(const ChatAddress& to) { return (*m_drafts)[to]; } // it lasts
    void deleteLeague(uint64_t lineId);   // a line of the league that means nothing any more, for all
    static constexpr int kMaxBytes = 255; // of a line

    // Whom he does not want to hear
    const std::map<uint64_t, BlockInfo>& getBlocks() const { return m_state.blocks; }
    bool isPlayerInBlock(uint64_t playerId) const { return m_state.blocks.contains(playerId); }
    bool addBlock(uint64_t playerId); // false: he is blocked already, or they are too many
    void deleteBlock(uint64_t playerId);
    Signal<> blocksChanged;
    const ChatBlockCondition* getChatBlockCondition(ChatChannel channel) const // null: none was ever set
    {
        return lookUp(m_state.conditions, int(channel));
    }
    void request_CHAT_SET_BLOCK_CONDITION_REQUEST(const ChatBlockCondition& condition);
    Signal<bool> blockConditionChanged; // true: only its limits are others
    void sendChatReportToServer(uint64_t playerId, const std::string& name, const std::string& content);
    int64_t getReportEnableSec() const; // by the server's clock: until then he has reported enough

    // The board of a league, while its screen is open
    void requestLeagueBoardAll(uint64_t leagueId);
    void requestLeaugeBoardNew();
    void requestLeagueBoardOld();
    void clearLegueBoardData() { m_state.board = {}; }
    bool sendLeagueBoard(const std::string& content); // false: not now
    Signal<size_t> olderBoardLines; // so many came to its beginning; newer ones are told by linesMoved

    std::string getTranslation(const ChatHistory& line) const; // empty: the line stands as it was written
    void switchTranslation(const ChatHistory& line); // to the translation, which may have to come, and back

private:
    void onSyncHitory(const CMSG_CHAT_HISTORY& message);
    void onEntered();
    void take(ChatHistory line, bool isNew); // files it
    void takeLine(Lines& lines, ChatHistory line, int most);
    void takeGroupLine(ChatHistory line, bool isNew); // of the whole league's group
    void takeTalk(ChatHistory line, bool isNew);
    void announce(const CMSG_CHAT_HISTORY& message);
    int countUnread(const Lines& lines, const char* readKey) const;
    void storeReadTime(const char* readKey);
    void requestTranslation(const ChatHistory& line);
    void removeLines(ChatChannel channel, const std::function<bool(const ChatHistory&)>& condition);
    void clearData();
    void removeOldData();
    void onLeagueLeft();
    void onMembersChanged();

    void onSynChatReturn(const CMSG_CHAT_SEND_RETURN& message);
    void onSynMsgError(const CMSG_CHAT_ERROR& message);
    void say(ChatHistory line, uint16_t serverId = 0); // it is kept until the server has answered
    void transmit(uint32_t sendNumber);
    void sayAgain(); // what went with a lost line
    void confirm(uint32_t sendNumber, uint64_t lineId, int64_t sendTime);
    void giveBack(uint32_t sendNumber);
    void forgetSent(const ChatHistory& told);

    void initBlocks();
    void onSyncContactInfo(const CMSG_CHAT_BLOCK& message);
    void onCMSG_CHAT_SYNC_BLOCK_CONDITION(const CMSG_CHAT_SYNC_BLOCK_CONDITION& message);
    void onCMSG_CHAT_SET_BLOCK_CONDITION_RETURN(const CMSG_CHAT_SET_BLOCK_CONDITION_RETURN& message);
    bool isCanShowMsg(const ChatHistory& line) const;

    void initBoard();
    void onSynLeagueBorad(const CMSG_LEAGUE_BOARD_RETURN& message);
    void onSynLeagueBoradReturn(const CMSG_LEAGUE_BOARD_LEAVE_WORD_RETURN& message);
    void takeBoardLine(ChatHistory line);

    struct Sent {
        ChatHistory line;
        uint16_t serverId = 0; // its receiver's
        DelayCallerPtr clock;
    };
    struct State {
        Lines world, league, leagueGroup;
        std::map<uint64_t, Lines> talks; // by partner
        std::map<uint64_t, ContactInfo> contacts;
        std::map<uint64_t, BlockInfo> blocks;
        std::map<int, ChatBlockCondition> conditions; // by channel
        std::map<uint32_t, Sent> sent;                // not confirmed yet
        bool isEntering = false;                      // until then nobody knows whom he wants to hear
        std::vector<std::function<void()>> heldBack;
        uint64_t reading = 0, lastRead = 0; // partners
        std::set<uint64_t> originals;       // lines that he reads untranslated, although he could
        struct Board {
            uint64_t league = 0; // 0: it is closed
            Lines lines;         // by id
            int64_t askedSec = 0;
            uint64_t newestTold = 0; // of all pages: between it and the player's own line may be others
        } board;
    } m_state;
    PerPlayer<std::map<ChatAddress, ChatDraft>> m_drafts;
    uint32_t m_sendNumber = 0; // survives a reload, as the cool-down does: numbers never repeat
    static constexpr uint64_t kSystemLines = uint64_t(1) << 63; // no server counts that far
    uint64_t m_systemLine = kSystemLines;
    int64_t m_lastSendSec = -kCoolDownSec;
};

ChatStore& chatStoreOf(const ChatHistory& line); // where its translation is kept

inline ChatManager& chat()
{
    return ChatManager::singleton();
}
