#pragma once
#include "Base/LookUp.h"
#include "Config/GameConfigManager.h"
#include "Config/Records.h"

#include <map>

// The lists that mails are sorted into.
ROW(MailGroupRow, (int) id, (string) name, (string) icon);
struct MailGroupInfo : MailGroupRow {
    int index = 0; // its place in the file
};
struct CMailConfig : BaseConfig<CMailConfig> {
    static constexpr auto file = "resource/xml/mail.xml";
    std::vector<MailGroupInfo> rows;
    void loadData();
    const MailGroupInfo* getGroupInfo(int type) const;
    const std::vector<MailGroupInfo>& getData() const { return rows; }
};

// The title and body of the server's own mails.
ROW(SysMailInfo, (int) Type, (int) Accessory_Show, (string) Title_Tid, (string) Main_Tid);
struct CSystemMailConfig : BaseConfig<CSystemMailConfig> {
    static constexpr auto file = "resource/xml/system_mail.xml";
    std::map<int, SysMailInfo> rows;
    void loadData();
    const SysMailInfo* getSysMailInfo(int type) const; // never null
    // Append what stands for {1}, {2}, ... The server sends plain values and ids, separated by commas.
    void getTitleArg(int type, const std::string& argText, std::vector<std::string>& values) const;
    void getContentArg(int type, const std::string& argText, std::vector<std::string>& values) const;
};

// Notifications on the device, for when the game is closed.
ROW(NotifyCfgInfo, (int) Type, (Commas<Items<int>>) IdSet, (string) Txt, (string) Txt_title);
ROW(NotifyRules, (Exact<IntPair>) Disabletime, (int) Offspacetime, (int) Newsspacetime);
// `Disabletime`: latest and earliest second of the day.
struct NotifyConfig : BaseConfig<NotifyConfig>, NotifyRules {
    static constexpr auto file = "resource/xml/push.xml";
    std::map<int, NotifyCfgInfo> rows;
    void loadData();
    const NotifyCfgInfo* getNotifyByTypeID(int type) const { return lookUp(rows, type); }
};

// The faces in chat: `t` is the code that a line holds, GiftID the pack that unlocks it.
ROW(EmojiConfigInfo, (int) ID, (string) t, (string) image, (int) animation, (int) GiftID);
struct CEmojiConfig : BaseConfig<CEmojiConfig> {
    static constexpr auto file = "resource/xml/chat_face.xml";
    std::map<int, EmojiConfigInfo> rows;
    void loadData();
    const std::map<int, EmojiConfigInfo>& getEmojiAllData() const { return rows; }
    int getEmojiNums() const { return int(rows.size()); }
};
