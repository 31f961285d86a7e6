#pragma once
#include "Base/VectorRegister.h"
#include "Logic/Battle/BattleDetailReport.h"
#include "Logic/Manager.h"
#include "Logic/Pending.h"
#include "Protocol/Social/MailMsg.h"

#include <deque>
#include <set>

class IBattleReportListener {
public:
    virtual ~IBattleReportListener() = default;
    virtual void onFinish(bool success) = 0; // the report asked for is there, or will not come
};

// Fetches what a battle's mail does not say: from the device, the game server or the server of battle files. Each request
// ends with one word to the listeners.
class CBattleReport final : public Manager<CBattleReport>, public VectorRegister<IBattleReportListener> {
public:
    void init();
    void OnGameReloaded() override { m_state = {}; }

    enum class From { GameServer, Files };
    void requestDownload(const std::string& id, From from = From::GameServer);
    bool requestBattleReport(const std::string& id); // of the game server; false: it was asked already
    const BattleDetailReport* findReport(const std::string& id) const; // null: it is not loaded
    const BattleDetailReport* getReport() const { return findReport(m_state.current); }
    const std::string& getCurrReportID() const { return m_state.current; }
    const char* whyNot() const { return m_state.whyNot; } // a text for the last one that will not come

    // What a file holds: the text's length and the packed text. "": it is no report.
    static std::string uncompressData(const std::string& file);

private:
    void onBATTLE_DETAIL_REPORT(const CMSG_BATTLE_DETAIL_REPORT& m);
    void download(const std::string& id);
    void store(const std::string& id, const std::string& file); // for the next time, too
    bool take(const std::string& id, const std::string& file);
    bool read(const std::string& id);
    static constexpr char kGone[] = "msg_mail_battledetail_delete";
    void dispathFinish(bool success, const char* whyNot = kGone);
    void fail(const std::string& id, const char* whyNot = kGone);
    struct State {
        std::string current, asked; // asked: of the game server
        Pending request;
        std::set<std::string> downloads;
        std::deque<BattleDetailReport> reports; // the newest first
        unsigned login = 0;
        const char* whyNot = kGone;
    } m_state;
    unsigned m_logins = 0; // an answer for the last account is none for this one
};
