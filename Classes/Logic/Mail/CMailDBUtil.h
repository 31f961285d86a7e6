#pragma once
#include "Base/Database.h"
#include "Engine/Core/Single.h"
#include "Protocol/Social/MailMsg.h"

#include <functional>

// Every mail that was downloaded, a table for each account, so that a login fetches only new ones.
class CMailDBUtil final : public Single<CMailDBUtil> {
public:
    static constexpr auto file = "mail2.db";
    void openDB(uint64_t account);
    void insertData(const MailInfo& mail); // one that is stored already stays
    void updateFlag(int64_t id, int32_t flag);
    void deleteData(int64_t id);
    void getDataInfo(const std::function<void(MailInfo)>& found);

private:
    Database m_db{file};
    std::string m_table;
};

// The attachments as stored files have them: bytes, small end first.
std::string packAccessories(const List8<MailAccessory>& accessories);
List8<MailAccessory> unpackAccessories(std::string_view bytes); // what is cut off is left out
