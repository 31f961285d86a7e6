#pragma once
#include "Logic/Manager.h"
#include "Protocol/League/LeagueHelpMsg.h"

// Members of a league shorten each other's work. Here are those who wait for help, and what the player waits for.
class LeagueHelpDataManager final : public Manager<LeagueHelpDataManager> {
public:
    using Requests = std::vector<SLeagueHelpInfo>;
    Signal<> changed;                    // the lists
    Signal<const SLeagueHelpInfo&> gone; // one was answered
    Signal<> rewardCountChanged;

    void init();
    void OnGameReloaded() override { m_state = {}; }
    void onNewDay() override { setRewardCount(0); }

    const Requests& getOwn() const { return m_state.own; }
    const Requests& getOthers() const { return m_state.others; }
    int getCountUnDeal() const;                                             // for the badges
    int getRewardCount() const { return std::max(0, m_state.rewardCount); } // today
    static int getHonourPerHelp();
    static int getMaxRewards(); // a day

    void requestQueryHelpData();
    void sendHelpAll();
    void sendHandle(const SLeagueHelpInfo& request);
    void sendScieceHelp() const; // for the running research
    void snedBuildingHelp(int position) const;

private:
    void onMsgUICount(const CMSG_SYNC_LEAGUE_HELP_COUNT_EX& m);
    void onMsgInfoUpdate(const CMSG_SYNC_LEAGUE_HELP& m);
    void onMsgMyData(const CMSG_SYNC_OWNER_LEAGUE_HELP& m);
    void onMsgCount(const CMSG_SYNC_LEAGUE_HELP_COUNT& m);
    void onMsgTip(const CMSG_NOTIFY_BE_LEAGUE_HELP& m);
    void onMsgHelpRewardCount(const CMSG_SYNC_LEAGUE_HELP_REWARD_COUNT& m);
    void setRewardCount(int count);
    void setHelped(uint64_t playerId, int kind, int building, int research, int helped);
    Requests& listOf(uint64_t playerId);

    struct State {
        Requests own, others;
        int waiting = 0;
        int rewardCount = -1;     // not known yet
        bool nobodyWaits = false; // the server has said it
    } m_state;
};
