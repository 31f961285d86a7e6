#pragma once
#include "Config/Xml/Championship.h"
#include "Logic/Activity/EventTimes.h"
#include "Logic/CUserManager.h"
#include "Protocol/Events/ChampionshipMsg.h"

// The championship: seasons of some weeks, with breaks between them. Tasks bring experience, its levels bring rewards,
// further ones to who has bought a pack. Each season has a round of rewards; they repeat.
class ChampionshipManager final : public Manager<ChampionshipManager>, public IUserListener {
public:
    using Quest = ChampionshipQuestData;
    using Level = Championship_lvXml::Cell;
    enum Kind { kOrdinary = 1, kAdvanced = 2 }; // of a level's rewards: bits
    Signal<> changed;                           // season, week, level, rewards or packs
    Signal<> questsChanged;

    void init();
    void OnGameReloaded() override;
    void onOtherPlayer() override { m_config = {}, restartClock(); }

    // Seasons
    EventTimes::Round getRound() const;        // the present season, or the next one
    static constexpr int kShopExperience = 31; // a page of the item shop
    bool isActive() const { return getRound().isRunning(); }
    bool isValid() const;           // seasons go on, be it a break
    int getCurrentSeasonID() const; // from 1; a break belongs to the season before it
    int64_t getLeftTime() const;    // seconds to the end of the season, or to the next one; 0: there is none
    int getNumOfWeeks() const;
    int getCurrentWeek() const;       // from 1; in a break one more than there are
    int getCurRewardRounds() const;   // 0: there are no rewards
    bool canShowChampionShip() const; // in a season, a while before it, and as long as rewards wait

    // Tasks; week 0 holds those of the whole season
    static bool isFinished(const Quest& quest) { return quest.state == 3; }
    std::vector<Quest> getWeekTask(int week) const; // the finished ones last
    std::pair<int, int> getSeasonProgress() const;  // finished, all
    int64_t getWeekExp(int week) const;
    static int getMaxWeekExp();
    void requestChampionshipQuest(); // once after each season's beginning
    bool isBoxSigned() const;        // this week's
    bool canSignBox() const { return isAdvanceRewardEnable() && isActive() && !isBoxSigned(); }
    void requestGainExpReward() const;

    // Levels
    std::vector<const Level*> getLevels() const; // of the present round
    int64_t getCurrentExp() const;
    int getRewardLevel() const { return getLevelAt(getCurrentExp()); }
    int getLevelAt(int64_t exp) const;
    int64_t getCanBuyValue() const; // experience up to the highest level
    int countRewardsUpTo(int level) const;
    bool isAdvanceRewardEnable() const { return !m_state.all.boughtPackages.empty(); }
    bool isBought(int package) const { return m_state.all.boughtPackages.count(uint32_t(package)); }
    int getTaken(int level) const;       // kinds
    int getReceiveFlag(int level) const; // kinds that wait
    bool isRewardCanGet() const;
    void requestGainReward(int level = 0) const; // 0: of all levels

    int getExchangeCount() const; // swaps that the player can make in its shop
    static int getShop();
    bool isChatBoxEnabled(int frame) const { return m_state.frames.count(uint32_t(frame)); }

private:
    void onConfig(const CMSG_SYNC_CHAMPIONSHIP_CONFIG& m);
    void onAll(const CMSG_SYN_ALL_QUEST_CHAMPIONSHIP& m);
    void onQuest(const CMSG_UPDATE_QUEST_CHAMPIONSHIP& m);
    void onReward(const CMSG_GAIN_REWARD_RSP_CHAMPIONSHIP& m);
    void onBox(const CMSG_GAIN_EXP_REWARD_RETURN& m);
    void onPackage(const CMSG_SYNC_CHAMPIONSHIP_GIFT_ID& m);
    void onFrames(const CMSG_SYNC_CHAMPIONSHIP_BOX_ID& m) { m_state.frames = m.chatBoxIds; }
    using IUserListener::onMainPlayerAttrChange;
    void onMainPlayerAttrChange(int attribute) override;
    EventTimes::Round getWeek() const;
    void restartClock();
    struct State {
        std::map<std::pair<uint32_t, uint32_t>, Quest> quests; // by week and number
        CMSG_SYN_ALL_QUEST_CHAMPIONSHIP all;
        std::set<uint32_t> frames; // of the chat
        DelayCallerPtr clock, refresh;
        bool areQuestsOld = false;
    } m_state;
    CMSG_SYNC_CHAMPIONSHIP_CONFIG m_config; // survives a reload: the server tells it once
};

inline ChampionshipManager& season()
{
    return ChampionshipManager::singleton();
}
