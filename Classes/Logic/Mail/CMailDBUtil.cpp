/*
 * Stores mails in a database, one table for each account. openDB must come first, since it sets
 * the table name that the other statements are built with. Gifts are packed into a single column
 * on writing and unpacked on reading.
 */
#include "Logic/Mail/CMailDBUtil.h"

#include <cstring>

static constexpr size_t kHead = 8, kEntry = 12; // the length of all and the count; id, kind, count

std::string packAccessories(const List8<MailAccessory>& accessories)
{
    std::string bytes;
    const auto put = [&](int32_t number) {
        bytes.append(reinterpret_cast<const char*>(&number), sizeof number);
    };
    // Two gifts give a length of 8 + 24 = 32, then the count 2, then the six numbers.
    put(int32_t(kHead + kEntry * accessories.size()));
    put(int32_t(accessories.size()));
    for (const MailAccessory& entry : accessories)
        put(entry.id), put(entry.kind), put(entry.count);
    return bytes;
}

List8<MailAccessory> unpackAccessories(std::string_view bytes)
{
    List8<MailAccessory> accessories;
    // The entries are counted by the bytes at hand, not by the head: 32 bytes give entries at 8
    // and 20. An incomplete last entry is dropped, and fewer than 20 bytes give an empty list.
    for (size_t at = kHead; at + kEntry <= bytes.size(); at += kEntry) {
        int32_t numbers[3];
        std::memcpy(numbers, bytes.data() + at, kEntry);
        accessories.push_back({.kind = numbers[1], .id = numbers[0], .count = numbers[2]});
    }
    return accessories;
}

void CMailDBUtil::openDB(uint64_t account)
{
    m_table = "record" + std::to_string(account);
    m_db.setSchema(
        "create table if not exists " + m_table +
        " (id integer primary key ,senderID integer,senderName text,receiverID integer,type integer,flag "
        "integer,title text,content text,time integer,accessory text)");
}

void CMailDBUtil::insertData(const MailInfo& m)
{
    // A mail whose id is already stored keeps its old row, flag included. The values must follow
    // the order of the columns in openDB.
    m_db.run(
        "insert or ignore into " + m_table + " values(?,?,?,?,?,?,?,?,?,?)", m.id, m.senderID, m.senderName,
        m.receiverID, m.type, m.flag, m.title, m.content, m.time, packAccessories(m.accessory));
}

void CMailDBUtil::updateFlag(int64_t id, int32_t flag)
{
    // The flag is replaced whole, so it must hold all bits: read and taken together are 5.
    m_db.run("update " + m_table + " set flag=? where id=?", flag, id);
}

void CMailDBUtil::deleteData(int64_t id)
{
    m_db.run("delete from " + m_table + " where id=?", id);
}

void CMailDBUtil::getDataInfo(const std::function<void(MailInfo)>& found)
{
    // Columns are read by their position in openDB's table, where time is 8 and accessory 9.
    m_db.each("select * from " + m_table, [&](const Database::Row& row) {
        found({
            .id = row.number(0),
            .senderID = row.number(1),
            .senderName = std::string(row.text(2)),
            .receiverID = row.number(3),
            .type = int32_t(row.number(4)),
            .flag = int32_t(row.number(5)),
            .title = std::string(row.text(6)),
            .content = std::string(row.text(7)),
            .accessory = unpackAccessories(row.text(9)),
            .time = row.number(8),
        });
    });
}
