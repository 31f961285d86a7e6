#pragma once
#include "Config/Xml/ScienceGrow.h"
#include "Logic/Manager.h"
#include "Protocol/Events/ScienceGrowMsg.h"

// Rewards for the sum of all research levels, in stages. Each has a free part, and one for those who bought the pack of
// its stage.
class ScienceGrowManager final : public Manager<ScienceGrowManager> {
public:
    using Row = Tech_grow_lvXml::Cell;
    enum Part { kFree = 1, kPaid = 2 };
    static constexpr int kPage = 28; // of the event hub
    Signal<bool> rewardsTaken;       // true: and the stage is another one
    Signal<> packageBought;

    void init();
    void OnGameReloaded() override { m_state = {}; }
    int getCurStage() const { return m_state.stage; }
    static std::vector<const Row*> getScienceGrowStageInfo(int stage);
    bool isShowScienceGrow() const;
    bool isRewardReceived(int reward, int parts) const;
    bool isRewardEnabled(int reward, Part part) const; // the level is reached, and the pack is bought
    int getReceiveFlag(int reward) const;              // the parts that can be taken now
    bool isRewardCanGet(int reward) const;             // and that there are
    int getCountReceiveReward(int stage) const;
    bool isBought(int stage) const { return m_state.bought.contains(uint8_t(stage)); }
    static int getPackage(int stage); // a gift pack; 0: there is none
    static const Tech_grow_typeXml::Cell* findPackage(int pack);
    bool requestScieneceGrowAward(int reward) const;
    bool requestAllScieneceGrowAward() const;

private:
    void onScieneceGrowInfo(const CMSG_SYNC_SCIENCE_GROW_INFO& m);
    void onScieneceGrowGiftInfo(const CMSG_SYNC_SCIENCE_GROW_GIFT_INFO& m);
    void onScieneceGrowAwardReturn(const CMSG_GET_SCIENCE_GROW_AWARD_RETURN& m);
    void onAllScieneceGrowAwardReturn(const CMSG_GET_ALL_SCIENCE_GROW_AWARD_RETURN& m);
    void taken(int stage, const std::vector<NumberValue>& items);
    struct State {
        int stage = 0;
        std::map<int32_t, uint8_t> received; // parts by reward
        std::set<uint8_t> bought;
    } m_state;
};
