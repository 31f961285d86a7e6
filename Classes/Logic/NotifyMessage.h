#pragma once
#include "Logic/Manager.h"

#include <map>
#include <string>
#include <vector>

// A manager with timed work that the player hears of while the game is closed. When the work changes, it calls
// onNotifyMessageChanged.
class INotifyMsgListioner {
public:
    struct Notification {
        int64_t afterSec = 0;                 // from now on; 0: not at all
        std::vector<std::string> values = {}; // for {1}, {2} of the kind's text
        std::string textId = {};              // in place of the kind's own
    };
    using Notifications = std::vector<Notification>;

    explicit INotifyMsgListioner(int kind); // one manager for each kind
    virtual ~INotifyMsgListioner();
    virtual Notifications getNotifications() const = 0;
    void onNotifyMessageChanged() const;

private:
    const int m_kind;
};

struct NotifyMsg {
    int kind = 0;
    int64_t time = 0; // seconds since 1970
    std::string text;
};

// The device's notifications: what all managers have to tell, without those at night, too close to each other or
// switched off. A file hands them to the app's Java side.
class NotifyMessage final : public Manager<NotifyMessage> {
public:
    static constexpr auto file = "brightwald2_notify_file.txt";
    static constexpr int kAllKinds = 0;
    void init();
    void OnGameReloaded() override; // the server tells the switches again
    void onOtherPlayer() override;  // the phone rings for him alone
    void onRegisterListener(int kind, const INotifyMsgListioner* source) { m_sources[kind] = source; }
    void onUnregisterListener(int kind) { m_sources.erase(kind); }
    void onNotifyChanged(int kind);
    void onFlagChanged(int pushType, bool on); // the player's choice; a push type covers several kinds
    bool isOn(int pushType) const;
    const std::vector<NotifyMsg>& getLocalNotifyData() const { return m_schedule; }

private:
    void onSynClosePush(const struct CMSG_SYN_CLOSE_PUSH& m);
    void setPushType(int pushType, bool on);
    void refresh(int kind);
    void schedule();
    void change(); // writes the file once a frame
    void save();

    std::map<int, const INotifyMsgListioner*> m_sources; // by kind
    std::map<int, std::vector<NotifyMsg>> m_messages;    // by kind, until it is refreshed
    std::map<int, bool> m_kinds, m_pushTypes;            // switched off: false
    std::vector<NotifyMsg> m_schedule;
    bool m_isSaving = false;
};
