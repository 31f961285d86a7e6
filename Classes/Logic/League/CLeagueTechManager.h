#pragma once
#include "Config/League.h"
#include "Logic/Activity/RewardSteps.h"
#include "Logic/CLogicStateManager.h"
#include "Logic/Manager.h"
#include "Logic/ReportEnd.h"
#include "Logic/RunningJob.h"
#include "Protocol/League/LeagueTechMsg.h"

// What a league knows together: one technology at a time is studied, and its members shorten that by donations. They
// also give to the league itself; the day's score opens boxes.
class CLeagueTechManager final : public Manager<CLeagueTechManager>, public ILogicState {
public:
    enum eDonateType { kNormal, kCritical };
    enum ELeagueDonateType { kLeagueFood, kLeagueWood, kLeagueGold };
    Signal<> techsChanged, donateInfoChanged, rewardsChanged;
    Signal<const std::vector<NumberValue>&> donated; // what it has brought: kinds of resources
    Signal<int> bonusCame;                           // so many times as much
    static constexpr int kStudyTime = 100;           // a kind: seconds of the study
    static constexpr int kLeagueMoney = 15;          // a kind
    // Whether he still is where he took one of the day's boxes: else what is in it flies past him.
    std::function<bool()> waitsForBox = [] { return true; };

    void init();
    void OnGameReloaded() override;
    void onNewDay() override;
    int getType() const override { return 0; }
    void calculateState() override;

    int getLevel(int techId) const;
    const TechInfo* getTech(int techId) const;                   // of its level; null: unknown
    std::vector<const TechInfo*> getTechsByType(int type) const; // in the order of the tree
    int getCurTotalLevByType(int type) const;
    int getMaxTotalLevByType(int type) const;
    int getCurAllTotalLevel() const;
    bool isOpen(int type) const; // the type before it is known well enough
    int getStudyTechId() const { return m_state.studying; }
    RunningJob job() const; // of the study
    int64_t getStudyTechTime(int techId) const;

    enum class Upgrade { Possible, LacksMoney, LacksTechs, Busy, NoRight, Highest };
    Upgrade checkUpgrade(int techId) const;
    static bool isMet(const PreviousTech& needed);
    void requestUpgrade(int techId);

    int getFreeTimes() const { return m_state.freeTimes; }
    static int getMaxFreeTimes();
    int64_t getNextFreeTime() const { return m_state.nextFreeTime; } // by the server's clock; 0: none is due
    bool isInCoolDown() const;                                       // he has joined too lately to give
    int getTipNum() const;                                           // free donations, for the badges
    std::vector<NumberValue> getTechDonateReward(eDonateType type) const;
    static std::vector<NumberValue> getLeagueDonateReward(ELeagueDonateType type);
    int getAccelerateTime(eDonateType type) const; // seconds, of one
    void requestDonateNew(eDonateType type, int techId, int times);
    void requestLeagueDonateNew(ELeagueDonateType type, int times);

    int getDonateScore() const { return m_state.score; }
    static int64_t getNextRefreshTime(); // seconds until it begins anew
    RewardSteps getDailyRewards() const;
    void requestDailyTaskRewardByID(int id) const;

private:
    void onMsgScienceInfo(const CMSG_LEAGUE_SCIENCE_INFO& m);
    void onMsgError(const CMSG_LEAGUE_SCIENCE_ERROR& m);
    void onMsgUpgradeStar(const CMSG_LEAGUE_SCIENCE_BROADCAST_UPGRADE_START& m);
    void onMsgComplete(const CMSG_LEAGUE_SCIENCE_BROADCAST_UPGRADE_COMPLETE& m);
    void onMsgSyncLeagnueDonateInfoNew(const CMSG_SYNC_LEAGUE_DONATE_INFO_NEW& m);
    void onMsgSyncLeagnueDonateRewardInfo(const CMSG_SYN_LEAGUE_DONATE_REWARD_INFO& m);
    void onMsgLeagnueDonateRewardReturn(const CMSG_LEAGUE_DONATE_REWARD_RETURN& m);
    void onMsgDoLeagnueDonateCritNewReturn(const CMSG_DO_LEAGUE_DONATE_CRIT_NEW_RETURN& m);
    void onMsgLeagnueTechDonateNewReturn(const CMSG_LEAGUE_SCIENCE_DONATE_NEW_RETURN& m);
    bool hasTimes(int times) const; // and says if not

    struct State {
        std::map<int, int> levels;
        int studying = 0;
        int64_t studyEndSec = 0; // by SSTimer::getTimeCountSEC
        int freeTimes = 0;
        int64_t nextFreeTime = 0;
        ReportedEnd nextFree;
        uint32_t claimed = 0; // bit n-1: box n
        int score = 0;        // of today
    } m_state;
};

inline CLeagueTechManager& techs()
{
    return CLeagueTechManager::singleton();
}
