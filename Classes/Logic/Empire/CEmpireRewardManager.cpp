/*
 * Keeps the king's rewards by item and sends his gifts to players. A full list from the server
 * replaces the map; a successful gift then changes its one entry in place, so no new list is
 * needed. Giving is refused here while CEmpireBattleManager says that the throne can be attacked.
 */
#include "Logic/Empire/CEmpireRewardManager.h"

#include "Engine/Core/MadeHere.h"
#include "Logic/Empire/CEmpireBattleManager.h"
#include "Logic/Tip.h"

void CEmpireRewardManager::init()
{
    receive(&CEmpireRewardManager::onRewards, &CEmpireRewardManager::onBestowed);
}

void CEmpireRewardManager::requestRewardToMember(int item, uint64_t player) const
{
    if (CEmpireBattleManager::singleton().isFighting())
        return showTip({.textId = "msg_empire_reward_fail_war"});
    send(CMSG_BESTOW_KING_REWARD_REQUEST{.itemId = item, .playerId = int64_t(player)});
}

bool CEmpireRewardManager::isMemberRewarded(uint64_t player, int item) const
{
    const auto* reward = getRewardInfoByItemID(item);
    // An item that is not in the map counts as not given.
    return reward && std::ranges::count(reward->receivers, int64_t(player), &KingRewardPlayer::playerId);
}

void CEmpireRewardManager::onRewards(const CMSG_KING_REWARD_INFO_RETURN& m)
{
    m_state.clear();
    for (const KingRewardInfo& reward : m.rewards)
        m_state[reward.itemId] = reward;
    rewardsCame();
}

void CEmpireRewardManager::onBestowed(const CMSG_BESTOW_KING_REWARD_RETURN& m)
{
    if (m.result != 1) return showTip({.textId = "msg_empire_reward_fail_power"});
    if (auto* reward = lookUp(m_state, m.itemId)) {
        // Never below 0, even if the local count was already used up.
        reward->remainingCount = std::max(0, reward->remainingCount - 1);
        reward->receivers.push_back({m.playerId, m.playerName});
    }
    // Raised also for an item that is not in the map, so listeners must be ready for a null
    // lookup.
    rewardChanged(m.itemId);
}

MADE_HERE(CEmpireRewardManager);
