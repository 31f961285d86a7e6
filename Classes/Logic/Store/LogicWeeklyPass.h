#pragma once
#include "Config/Xml/WeeklyPass.h"
#include "Logic/Activity/EventTimes.h"
#include "Logic/Manager.h"
#include "Protocol/Store/WeeklyPassMsg.h"

// The weekly passes. Items given to one raise its level; each level has a free gear of rewards and up to two that are
// unlocked for gold or with a pack.
class LogicWeeklyPass final : public Manager<LogicWeeklyPass> {
public:
    using Pass = CMSG_SUPERCHAMPIONSHIP_ACTION_RETURN; // the player's
    using Gained = std::vector<NumberValue>;
    static constexpr int kGears[] = {4, 2, 1}; // their bits

    Signal<int> changed; // a pass
    struct Donated {
        int pass = 0, gained = 0; // experience
        int luck = 1;             // times as much as usual
        bool isLevelUp = false;
    };
    Signal<const Donated&> donated;

    void init();
    void OnGameReloaded() override { m_state = {}; }

    int getActivityID(int page) const; // of the event hub; 0: none is shown there
    EventTimes::Round getRound(int pass) const;
    bool checkActivityEnable(int pass) const; // it runs; else the player is told why nothing happens
    Pass getUserInfo(int pass) const;
    int getOpenGears(int pass) const; // bits
    // How a gear is opened: with gold, or with that pack of the table. The second paid one follows the first.
    static constexpr int kGold = -1, kNothing = -2;
    int getUnlock(int pass, size_t gear) const;
    bool isOffered(int pass, int way) const; // the gear that it opens is locked yet
    bool isAllOpen(int pass) const;          // no gear is locked
    int getNextUnlock(int pass) const;       // kNothing: all are open
    static bool isWeeklyPassPackage(int packType);
    using Levels = std::vector<const Weekly_pass_rewardXml::Cell*>;
    static Levels getLevels(int pass);
    int getTakenGears(int pass, int level) const;
    bool isReady(int pass, int level) const; // something waits there
    int countReady(int pass) const;
    bool isNewSeverActivityEnable() const; // a pass for new servers runs
    int getActivityTips(int pass) const;   // those, and whether there is something to give
    int64_t getMissingExp(int pass) const; // up to the highest level

    void requestActivityInfo(int pass) const; // the player's pass; one that is over comes in another message
    void requestReward(int pass, int level) const; // 0: of all levels
    enum class Give { Single, Chosen };            // by a tap, or as many as he chose
    void requestDonate(int pass, int count, Give how = Give::Single) const;
    void requestGoldUnlock(int pass) const;

private:
    void onConfig(const CMSG_SYNC_SUPERCHAMPIONSHIP_CONFIG& m);
    void onPass(const Pass& m);
    void onOldPass(const CMSG_SUPERCHAMPIONSHIP_SHOWACTION_RETURN& m);
    void onReward(const CMSG_SUPERCHAMPIONSHIP_REWARD_RETURN& m);
    void onDonate(const CMSG_SUPERCHAMPIONSHIP_DONATE_RETURN& m);
    void onPack(const CMSG_SYNC_SUPERCHAMPIONSHIP_GIFT_ID& m);
    void onGoldUnlock(const CMSG_SUPERCHAMPIONSHIP_GOLD_UNLOCK_RETURN& m);
    void change(int pass);
    struct State {
        std::map<int, SuperChampionshipActionInfo> actions;
        std::map<int, Pass> passes;
    } m_state;
};
