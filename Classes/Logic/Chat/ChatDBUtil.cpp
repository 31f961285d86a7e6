#include "Logic/Chat/ChatDBUtil.h"

#include "Base/SSTimer.h"
#include "Engine/Core/Json.h"

#include <json/reader.h>

#include <charconv>

namespace {

template <class Line, class F> // the names that stored files use
void eachField(Line& line, F field)
{
    if (line.eChannel == eCC_Group) {
        field("n64GroupId", line.un64ReceiverId);
        field("unChatId", line.un64Id);
    } else {
        field("sFromServerId", line.sFromServerId);
        field("un64Id", line.un64Id);
        field("un64ReceiverId", line.un64ReceiverId);
        field("eChannel", line.eChannel);
    }
    field("un64SenderId", line.un64SenderId);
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
    return writeJson(list) + '\n';
}

void unPackChatHistory(std::string_view text, const std::function<void(ChatHistory)>& found)
{
    static const std::unique_ptr<Json::CharReader> reader(Json::CharReaderBuilder().newCharReader());
    Json::Value list;
    if (!reader->parse(text.data(), text.data() + text.size(), &list, nullptr) || !list.isArray()) return;
    for (const Json::Value& object : list) {
        if (!object.isObject()) continue;
        ChatHistory line;
        if (object.isMember("n64GroupId")) line.eChannel = eCC_Group;
        eachField(line, Unpacker{object});
        found(std::move(line));
    }
}

void ChatStore::openDB(uint64_t account)
{
    const std::string id = std::to_string(account), name = m_form.lines;
    m_lines = name + id, m_unread = name + "unread" + id, m_translations = name + "translate" + id;
    m_db.setSchema(
        sql("create table if not exists ", m_lines, std::string("(") + m_form.columns + ");") +
        sql("create table if not exists ", m_unread,
            std::string("(") + m_form.talkColumn + " integer primary key, under_count integer);") +
        sql("create table if not exists ", m_translations,
            "(chatid integer primary key, content text , sendtime integer)"));
    m_translated.clear();
    m_db.each(sql("select chatid from ", m_translations, ""), [&](const Database::Row& row) {
        m_translated.insert(uint64_t(row.number(0)));
    });
}

void ChatStore::clearTable()
{
    for (const auto& table : {m_lines, m_unread, m_translations})
        m_db.run(sql("delete from ", table, ""));
    m_translated.clear();
}

std::string ChatStore::sql(const char* before, const std::string& table, const std::string& after) const
{
    return before + table + ' ' + after;
}

void ChatStore::insertData(uint64_t talkId, const ChatHistory& line)
{
    m_db.run(
        sql("insert or ignore into ", m_lines,
            std::string("(") + m_form.talkColumn + ",chatid,content) values(?,?,?)"),
        talkId, line.un64Id, packChatHistory(line));
}

void ChatStore::deleteData(uint64_t talkId, uint64_t lineId)
{
    m_db.run(
        sql("delete from ", m_lines, std::string("where ") + m_form.talkColumn + "=? and chatid=?"), talkId,
        lineId);
    deleteTranslateData(lineId);
}

void ChatStore::deleteTalk(uint64_t talkId)
{
    const std::string ofTalk = std::string("where ") + m_form.talkColumn + "=?";
    std::vector<uint64_t> lines;
    if (!m_translated.empty())
        m_db.each(
            sql("select chatid from ", m_lines, ofTalk),
            [&](const Database::Row& row) { lines.push_back(uint64_t(row.number(0))); }, talkId);
    for (const uint64_t line : lines)
        deleteTranslateData(line);
    m_db.run(sql("delete from ", m_lines, ofTalk), talkId);
    m_db.run(sql("delete from ", m_unread, ofTalk), talkId);
}

void ChatStore::getDataInfo(const std::function<void(uint64_t, ChatHistory)>& found)
{
    const std::string columns = std::string("select ") + m_form.talkColumn + ",content from ";
    m_db.each(sql(columns.c_str(), m_lines, "order by chatid"), [&](const Database::Row& row) {
        const auto talk = uint64_t(row.number(0));
        unPackChatHistory(row.text(1), [&](ChatHistory line) { found(talk, std::move(line)); });
    });
}

void ChatStore::updateUnderData(uint64_t talkId, uint64_t unread)
{
    m_db.run(sql("replace into ", m_unread, "values(?,?)"), talkId, unread);
}

void ChatStore::getUnreadData(std::map<uint64_t, uint64_t>& unread)
{
    m_db.each(sql("select * from ", m_unread, ""), [&](const Database::Row& row) {
        unread[uint64_t(row.number(0))] = uint64_t(row.number(1));
    });
}

std::string ChatStore::getTranslateById(uint64_t lineId)
{
    std::string text;
    if (isTranslated(lineId))
        m_db.each(
            sql("select content from ", m_translations, "where chatid=?"),
            [&](const Database::Row& row) { text = row.text(0); }, lineId);
    return text;
}

void ChatStore::insertTranslateData(uint64_t lineId, const std::string& text)
{
    if (m_db.run(
            sql("replace into ", m_translations, "values(?,?,?)"), lineId, text, SSTimer::getServerTime()))
        m_translated.insert(lineId);
}

void ChatStore::deleteTranslateData(uint64_t lineId)
{
    if (m_translated.erase(lineId)) m_db.run(sql("delete from ", m_translations, "where chatid=?"), lineId);
}

void ChatStore::clearTranslateData(int64_t beforeSec)
{
    std::vector<uint64_t> old;
    m_db.each(
        sql("select chatid from ", m_translations, "where sendtime<?"),
        [&](const Database::Row& row) { old.push_back(uint64_t(row.number(0))); }, beforeSec);
    for (const uint64_t line : old)
        deleteTranslateData(line);
}
