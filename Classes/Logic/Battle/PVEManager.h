#pragma once
#include "Logic/Manager.h"
#include "Protocol/Map/PveMsg.h"

// The stages that the player has won, and the reward of each day for his stars.
class PVEManager final : public Manager<PVEManager> {
public:
    struct Section {
        int chapter = 0, section = 0; // 0: none
        auto operator<=>(const Section&) const = default;
    };
    Signal<> changed; // stars, or the day's reward

    void init();
    void OnGameReloaded() override { m_state = {}; }
    void onNewMorning() override;

    int getStarNumByChapter(int chapter, int section) const;
    int getStarTotal() const;
    int getDailyRewardStage() const; // that the stars reach; 0: none
    enum class Reward { None, Ready, Taken, TakenWithMoreStars };
    Reward getDailyRewardState() const;
    int64_t getNextGetRewardTime() const; // seconds
    void requestPveDialyReward(int stage) const;

    int getCurUnLockChapter() const; // 0: none
    Section getCurUnLockSection() const;
    int getNextUnLockLv(int chapter, int section) const;
    bool getIsUnLockLvBySectionID(int chapter, int section) const; // the castle is high enough
    bool getBoxState(int chapter, int section, int stars) const
    {
        return getStarNumByChapter(chapter, section) >= stars;
    }
    int64_t getMedalNum() const;
    bool isChallenged() const { return m_state.challenged || !m_state.chapters.empty(); } // he has fought
    void setChallenged(bool challenged) { m_state.challenged = challenged; }
    void refreshChapterInfo(int chapter, int section, int stars); // after a battle; the best counts

private:
    void onChapterInfo(const CMSG_SYNC_PVE_CHAPTER_INFO& m);
    void onDailyReward(const CMSG_PVE_DAILY_REWARD_RETURN& m);
    bool isOpen(int chapter, int section) const; // by the stars before it
    struct State {
        int claimedStage = 0; // today; 0: none
        std::vector<PVE_CHAPTER> chapters;
        bool challenged = false;
    } m_state;
};
