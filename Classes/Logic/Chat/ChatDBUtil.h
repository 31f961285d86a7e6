#pragma once
#include "Base/Database.h"
#include "Engine/Core/Single.h"
#include "Protocol/Social/ChatElements.h"

#include <functional>
#include <map>
#include <set>

// The lines of private talks or of groups, how many of them are unread, and translations. Each account on this device has
// tables of its own. A talk is known by the partner's or the group's id.
class ChatStore {
public:
    void openDB(uint64_t account); // its tables, from now on
    void closeDB() { m_db.close(); }
    void clearTable(); // all that the account has here

    void insertData(uint64_t talkId, const ChatHistory& line); // one that is stored already stays
    void deleteData(uint64_t talkId, uint64_t lineId);         // and its translation
    void deleteTalk(uint64_t talkId); // its lines, their translations and its unread count
    // The oldest first.
    void getDataInfo(const std::function<void(uint64_t talkId, ChatHistory line)>& found);
    void updateUnderData(uint64_t talkId, uint64_t unread);
    void getUnreadData(std::map<uint64_t, uint64_t>& unread);

    bool isTranslated(uint64_t lineId) const { return m_translated.contains(lineId); }
    std::string getTranslateById(uint64_t lineId); // empty: there is none
    void insertTranslateData(uint64_t lineId, const std::string& text);
    void deleteTranslateData(uint64_t lineId);
    void clearTranslateData(int64_t beforeSec);

protected:
    struct Form { // of its file, which other versions of the game read, too
        const char *file, *lines, *talkColumn, *columns;
    };
    explicit ChatStore(const Form& form) : m_form(form), m_db(form.file) {}

private:
    std::string sql(const char* before, const std::string& table, const std::string& after) const;
    const Form m_form;
    Database m_db;
    std::string m_lines, m_unread, m_translations; // names of the account's tables
    std::set<uint64_t> m_translated;               // lines
};

class ChatDBUtil final : public Single<ChatDBUtil>, public ChatStore {
public:
    static constexpr auto file = "chat.db";
    ChatDBUtil()
        : ChatStore({file, "chat", "senderID", "senderID integer , chatid integer primary key, content text"})
    {
    }
};

class GroupChatDBUtil final : public Single<GroupChatDBUtil>, public ChatStore {
public:
    static constexpr auto file = "groupchat.db";
    GroupChatDBUtil()
        : ChatStore(
              {file, "groupchat", "groupID", "chatid integer primary key, groupID integer, content text"})
    {
    }
};

// Lines as stored files have them: a JSON array of objects in which every value is a text.
std::string packChatHistory(const ChatHistory& line);
void unPackChatHistory(std::string_view text, const std::function<void(ChatHistory)>& found);
