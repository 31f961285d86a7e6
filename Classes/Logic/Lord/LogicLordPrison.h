#pragma once
#include "Logic/Manager.h"
#include "Logic/PlayerUser.h"
#include "Protocol/Lord/LordCatchMsg.h"

#include <array>

// Captured lords on both sides: the player's own, when somebody holds him, and those in the player's prison. Amounts
// stand in the order food, wood, iron. All times are the server's.
class LogicLordPrison final : public Manager<LogicLordPrison>, public ISSTimerListener {
public:
    enum OwnState { kAtHome, kCaptured, kPunished, kReturning };
    enum PrisonerState { kHeld = 1, kServing }; // serving: he works off his sentence
    static constexpr std::array kResources = {kAttrFood, kAttrWood, kAttrIron};
    using Amounts = std::array<int64_t, 3>;
    using Prisoners = std::vector<LordCathInfo>;

    Signal<> ownLordChanged;          // his state, captor, ransom or reward
    Signal<bool, bool> rewardOffered; // told to all, to the league
    Signal<> prisonersChanged;
    Signal<> punishmentsChanged;

    void init();
    void OnGameReloaded() override { m_state = {}; }
    void onNewDay() override;
    int onTimeUp(uint64_t lateMs) override; // every second

    // The player's own lord
    const CMSG_LORD_CATCH_BASE_SYN& getLordCatchBaseInfo() const { return m_state.own; }
    const CMSG_LORD_CATCHER_INFO_RETURN& getLordCatcherInfo() const { return m_state.captor; }
    bool isHeld() const { return m_state.own.state == kCaptured || m_state.own.state == kPunished; }
    int64_t getOwnEnd() const; // of that state
    int64_t getCaughtRemainTime() const;
    Amounts getRansom() const
    {
        return {m_state.own.ransomFood, m_state.own.ransomWood, m_state.own.ransomIron};
    }
    Amounts getReward() const
    {
        return {m_state.own.rewardFood, m_state.own.rewardWood, m_state.own.rewardIron};
    }
    int getFirstMissing() const;      // a resource that the ransom lacks; 0: none
    int64_t getIssueRewardCD() const; // seconds until the reward may be announced again
    static int64_t weightOf(const Amounts& amounts);
    static int64_t getMinWeight();
    int64_t leastReward() const { return weightOf(getReward()) + getMinWeight(); } // the next one, by weight
    void requestCatcherInfo() const;
    bool requestPayRansom() const;                                             // false: something is missing
    bool requestReturn() const { return send(CMSG_LORD_BACK_LORD_REQUEST{}); } // at once, for gold
    bool requestUseKey() const { return isHeld() && send(CMSG_LORD_CATCH_USE_KEY_ITEM{}); }
    bool requestReward(const Amounts& reward, bool tellAll, bool tellLeague);

    // The player's prison
    const Prisoners& getCatchLordInfos() const { return m_state.prisoners; }
    const LordCathInfo* getPrisionerInfo(int64_t playerId) const;
    static bool canBePunished(const LordCathInfo& prisoner);    // in the second part of his stay
    int64_t getSecondsLeft(const LordCathInfo& prisoner) const; // of what he does now
    static int getExecuteTime();                                // how long that second part is
    static int getMaxPrisonerCount();                           // 0: there is no prison
    static int getEnslaveTime();
    int getHighestPrisoner() const; // his level
    void requestPrisoners() const { send(CMSG_LORD_CATCH_INFO_REQUEST{}); }
    bool requestRansom(int64_t playerId, const Amounts& ransom) const; // false: he has gone
    bool requestRelease(int64_t playerId) const;
    bool requestExecute(int64_t playerId) const;
    void checkWhenBuySheild(std::function<void()> use) const; // a shield sets prisoners free: he is asked

    // Punishments of prisoners, each once a day
    // With the newest last.
    const std::vector<PunishRecord>& GetPunishRecordVector() const { return m_state.punishments; }
    int GetTodayPunishTimes() const { return int(m_state.punishedToday.size()); }
    static int GetTodayMaxPunishTimes();
    bool CanTodayPunishSlave() const { return GetTodayPunishTimes() < GetTodayMaxPunishTimes(); }
    bool CanPunishSlave(int64_t playerId) const;
    bool requestPunish(int64_t playerId) const;

    // What the player's own lord suffered, as mails
    bool isBePusishMailRecord(int64_t mail) const { return m_state.mails.contains(mail); }
    void requestSetBePunishMailRecordFlag(int64_t mail) const;
    void requestDeleteBePunishMailRecord(int64_t mail);

private:
    void onOwnLord(const CMSG_LORD_CATCH_BASE_SYN& m);
    void onCaptor(const CMSG_LORD_CATCHER_INFO_RETURN& m);
    void onCaptured(const CMSG_LORD_BE_CATCH& m);
    void onRansomPaid(const CMSG_LORD_PAY_RANSOM_RETURN& m);
    void onReward(const CMSG_LORD_REWARD_LORD_RETURN& m);
    void onBack(const CMSG_LORD_BACK_LORD_RETURN& m);
    void onReleased(const CMSG_LORD_BE_RELEASE& m);
    void onPunished(const CMSG_LORD_BE_EXECUTE& m);
    void onRansomSet(const CMSG_LORD_UPDATE_RANSOM& m);
    void onKeyUsed(const CMSG_LORD_CATCH_USE_KEY_ITEM_RETURN& m);

    void onPrisoners(const CMSG_LORD_CATCH_INFO_RETURN& m);
    void onNewPrisoner(const CMSG_LORD_CATCH_LORD& m);
    void onRansom(const CMSG_LORD_SET_RANSOM_RETURN& m);
    void onRelease(const CMSG_LORD_RELEASE_LORD_RETURN& m);
    void onExecute(const CMSG_LORD_EXECUTE_LORD_RETURN& m);
    void onDefeat(const CMSG_LORD_BE_DEFEAT& m);
    void onPaidFree(const CMSG_LORD_BE_PAY_RANSOM& m);
    void onEscape(const CMSG_LORD_ESCAPE& m);

    void onPunishments(const CMSG_LORD_PUNISH_INFO& m);
    void onPunish(const CMSG_LORD_PUNISH_RETURN& m);
    void onOwnPunishments(const CMSG_LORD_BE_PUNISH_RECORD_INFO& m);

    void goOn(OwnState state, int64_t start, int64_t end); // no captor any more, no ransom, no reward
    void removePrisoner(int64_t playerId);
    void releaseWhoseTimeIsOver();
    LordCathInfo* find(int64_t playerId);

    struct State {
        CMSG_LORD_CATCH_BASE_SYN own;
        CMSG_LORD_CATCHER_INFO_RETURN captor;
        Prisoners prisoners;
        std::map<int64_t, DelayCallerPtr> released; // asked for
        int64_t rewardReadySec = 0;
        bool isToldToAll = false, isToldToLeague = false; // the reward that he has asked for
        std::vector<PunishRecord> punishments;
        std::set<int64_t> punishedToday, mails;
    } m_state;
};

inline LogicLordPrison& prison()
{
    return LogicLordPrison::singleton();
}
