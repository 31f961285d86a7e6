#include "Logic/Chat/ChatDBUtil.h"

#include "Base/SSTimer.h"

#include <json/reader.h>
#include <json/writer.h>

#include <charconv>

namespace {

template <class Line, class F> // the names that stored files use
void eachField(Line& line, F field)
{
    field("sFromServerId", line.sFromServerId);
    field("un64Id", line.un64Id);
    field("un64SenderId", line.un64SenderId);
    field("un64ReceiverId", line.un64ReceiverId);
    field("eChannel", line.eChannel);
    field("strContent", line.strContent);
    field("strExtend", line.strExtend);
    field("tSendTime", line.tSendTime);
    field("unLanguage", line.unLanguage);
    field("eHistoryType", line.eHistoryType);
    field("un64MailId", line.un64MailId);
    field("strName", line.strName);
    field("strLeagueName", line.strLeagueName);
    field("cHead", line.cHead);
    field("cVipLevel", line.cVipLevel);
    field("nChatBoxID", line.nChatBoxID);
    field("ucWorldBattleReward", line.ucWorldBattleReward);
    field("nChatBubbleID", line.nChatBubbleID);
}

struct Packer {
    Json::Value& object;
    void operator()(const char* key, const std::string& text) { object[key] = text; }
    void operator()(const char* key, auto number)
    {
        if constexpr (sizeof number == 1)
            object[key] = std::to_string(uint8_t(number)); // small ones are written without a sign
        else
            object[key] = std::to_string(number);
    }
};

struct Unpacker {
    const Json::Value& object;
    void operator()(const char* key, std::string& text)
    {
        if (const auto& value = object[key]; value.isString()) text = value.asString();
    }
    template <class T>
    void operator()(const char* key, T& number)
    {
        const auto& value = object[key];
        const std::string text = value.isString() || value.isNumeric() ? value.asString() : std::string();
        int64_t small = 0; // cut to the width of the field
        uint64_t large = 0;
        if (text.starts_with('-'))
            std::from_chars(text.data(), text.data() + text.size(), small), number = T(small);
        else
            std::from_chars(text.data(), text.data() + text.size(), large), number = T(large);
    }
};

} // namespace

std::string packChatHistory(const ChatHistory& line)
{
    Json::Value list(Json::arrayValue);
    eachField(line, Packer{list.append(Json::objectValue)});
    Json::StreamWriterBuilder compact;
    compact["indentation"] = "";
    return Json::writeString(compact, list) + '\n';
}

void unPackChatHistory(std::string_view text, const std::function<void(ChatHistory)>& found)
{
    static const std::unique_ptr<Json::CharReader> reader(Json::CharReaderBuilder().newCharReader());
    Json::Value list;
    if (!reader->parse(text.data(), text.data() + text.size(), &list, nullptr) || !list.isArray()) return;
    for (const Json::Value& object : list) {
        if (!object.isObject()) continue;
        ChatHistory line;
        eachField(line, Unpacker{object});
        found(std::move(line));
    }
}

void ChatDBUtil::openDB(uint64_t account)
{
    const std::string id = std::to_string(account);
    m_lines = "chat" + id, m_unread = "chatunread" + id, m_translations = "chattranslate" + id;
    m_db.setSchema(
        "create table if not exists " + m_lines +
        " (senderID integer , chatid integer primary key, content text );create table if not exists " +
        m_unread + " (senderID integer primary key, under_count integer );create table if not exists " +
        m_translations + " (chatid integer primary key, content text , sendtime integer)");
}

std::string ChatDBUtil::sql(const char* before, const std::string& table, const char* after) const
{
    return before + table + after;
}

void ChatDBUtil::insertData(uint64_t partnerId, const ChatHistory& line)
{
    m_db.run(
        sql("insert or ignore into ", m_lines, " values(?,?,?)"), partnerId, line.un64Id,
        packChatHistory(line));
}

void ChatDBUtil::deleteData(uint64_t partnerId, uint64_t lineId)
{
    m_db.run(sql("delete from ", m_lines, " where senderID=? and chatid=?"), partnerId, lineId);
}

void ChatDBUtil::deletePartner(uint64_t partnerId)
{
    m_db.run(sql("delete from ", m_lines, " where senderID=?"), partnerId);
    m_db.run(sql("delete from ", m_unread, " where senderID=?"), partnerId);
}

void ChatDBUtil::getDataInfo(const std::function<void(uint64_t, ChatHistory)>& found)
{
    m_db.each(
        sql("select senderID,content from ", m_lines, " order by chatid"), [&](const Database::Row& row) {
            const auto partner = uint64_t(row.number(0));
            unPackChatHistory(row.text(1), [&](ChatHistory line) { found(partner, std::move(line)); });
        });
}

void ChatDBUtil::updateUnderData(uint64_t partnerId, uint64_t unread)
{
    m_db.run(sql("replace into ", m_unread, " values(?,?)"), partnerId, unread);
}

void ChatDBUtil::getUnreadData(std::map<uint64_t, uint64_t>& unread)
{
    m_db.each(sql("select senderID,under_count from ", m_unread, ""), [&](const Database::Row& row) {
        unread[uint64_t(row.number(0))] = uint64_t(row.number(1));
    });
}

void ChatDBUtil::insertTranslateData(uint64_t lineId, const std::string& text)
{
    m_db.run(sql("replace into ", m_translations, " values(?,?,?)"), lineId, text, SSTimer::getServerTime());
}

void ChatDBUtil::deleteTranslateData(uint64_t lineId)
{
    m_db.run(sql("delete from ", m_translations, " where chatid=?"), lineId);
}

void ChatDBUtil::clearTranslateData(int64_t beforeSec)
{
    m_db.run(sql("delete from ", m_translations, " where sendtime<?"), beforeSec);
}

std::set<uint64_t> ChatDBUtil::getAllTranslate()
{
    std::set<uint64_t> ids;
    m_db.each(sql("select chatid from ", m_translations, ""), [&](const Database::Row& row) {
        ids.insert(uint64_t(row.number(0)));
    });
    return ids;
}

std::string ChatDBUtil::getTranslateById(uint64_t lineId)
{
    std::string text;
    m_db.each(
        sql("select content from ", m_translations, " where chatid=?"),
        [&](const Database::Row& row) { text = row.text(0); }, lineId);
    return text;
}
