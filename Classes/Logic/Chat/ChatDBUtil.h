#pragma once
#include "Base/Database.h"
#include "Engine/Core/Single.h"
#include "Protocol/ChatElements.h"

#include <functional>
#include <map>
#include <set>

// The private lines, unread counts and translations of one account on this device. Each account has tables of its own.
class ChatDBUtil final : public Single<ChatDBUtil> {
public:
    static constexpr auto file = "chat.db";
    void openDB(uint64_t account); // its tables, from now on
    void closeDB() { m_db.close(); }

    void insertData(uint64_t partnerId, const ChatHistory& line); // one that is stored already stays
    void deleteData(uint64_t partnerId, uint64_t lineId);
    void deletePartner(uint64_t partnerId); // its lines and its unread count
    // The oldest first.
    void getDataInfo(const std::function<void(uint64_t partnerId, ChatHistory line)>& found);
    void updateUnderData(uint64_t partnerId, uint64_t unread);
    void getUnreadData(std::map<uint64_t, uint64_t>& unread);

    void insertTranslateData(uint64_t lineId, const std::string& text);
    void deleteTranslateData(uint64_t lineId);
    void clearTranslateData(int64_t beforeSec);
    std::set<uint64_t> getAllTranslate();
    std::string getTranslateById(uint64_t lineId);

private:
    std::string sql(const char* before, const std::string& table, const char* after) const;
    Database m_db{file};
    std::string m_lines, m_unread, m_translations; // names of the account's tables
};

// Lines as stored files have them: a JSON array of objects in which every value is a text.
std::string packChatHistory(const ChatHistory& line);
void unPackChatHistory(std::string_view text, const std::function<void(ChatHistory)>& found);
