#pragma once
#include "Config/Xml/Achievement.h"
#include "Logic/Manager.h"
#include "Protocol/Tasks/QuestMsg.h"

// Long goals with several levels, each with a reward and points; the points allow the lord's next title. The server
// knows what was rewarded, how far the player is is counted here.
class LogicAchievement final : public Manager<LogicAchievement> {
public:
    enum State { kInProgress, kCanClaim, kClaimed };
    struct AchieveData {
        int achievementId = 0, level = 0; // the level to show
        State state = kInProgress;
        int64_t progress = 0, target = 0;
        const AchievementXml::Head* head() const;
        const AchievementXml::Cell* cell() const;
    };
    Signal<> changed; // progress, points or title
    Signal<> titleRaised;

    void init();
    void OnGameReloaded() override { m_state = {}; }

    int getAchievementById(int id) const;     // the level that was claimed last; 0: none
    int getShowAchievementById(int id) const; // the one after it, or the last there is
    AchieveData getAchievement(int id, int level) const;
    std::vector<AchieveData> getAchievements() const; // what can be claimed first, what is over last
    int getAlreadyNum() const;                        // things to claim, the title included
    int getScore() const { return m_state.score; }

    int getAchievementLordTitleLv() const { return m_state.title; }
    // the present one, or one above it; null: none
    const Achievement_titleXml::Cell* getTitle(int more = 0) const;
    int getUpgradeNeedScore() const;
    bool isLordTitleUpgradeEnable() const;

    bool requestAchievementReceiveReward(int id) const
    {
        return send(CMSG_ACHIEVEMENT_RECEIVE_REWARD_REQUEST{.achievementId = id});
    }
    bool requestAchievementUpLordTitle() const { return send(CMSG_UPTITLE_LORD_REQUEST{}); }

private:
    void onAll(const CMSG_SYN_ALL_QUEST& m);
    void onClaimed(const CMSG_ACHIEVEMENT_RECEIVE_REWARD_RETURN& m);
    void onTitle(const CMSG_UPTITLE_LORD_RETURN& m);

    struct Known {
        int score = 0, title = 1;
        std::map<int, int> claimed; // levels by achievement
    } m_state;
};
