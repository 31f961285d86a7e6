#pragma once
#include "Logic/Manager.h"
#include "Protocol/Wars/DominionActionMsg.h"

// What the king may give to members of his league, and who has got it.
class CEmpireRewardManager final : public Manager<CEmpireRewardManager> {
public:
    Signal<> rewardsCame;
    Signal<int> rewardChanged; // this item

    void init();
    void OnGameReloaded() override { m_state.clear(); }
    void requestRewardInfo() const { send(CMSG_KING_REWARD_INFO_REQUEST{}); }
    void requestRewardToMember(int item, uint64_t player) const; // not while the throne can be attacked
    const std::map<int, KingRewardInfo>& getRewardInfos() const { return m_state; }
    const KingRewardInfo* getRewardInfoByItemID(int item) const { return lookUp(m_state, item); }
    bool isMemberRewarded(uint64_t player, int item) const;

private:
    void onRewards(const CMSG_KING_REWARD_INFO_RETURN& m);
    void onBestowed(const CMSG_BESTOW_KING_REWARD_RETURN& m);
    std::map<int, KingRewardInfo> m_state;
};
