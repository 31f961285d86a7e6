#pragma once
#include "Logic/Manager.h"

struct CMSG_ARMY_LOSS_REWARD_RETURN;
struct CMSG_EXTRA_ATTRIBUTE_INFO;
struct CMSG_SYNC_VEC_EXTRAATTR;

// What the player may claim for soldiers whom he lost in war.
class CWarDamageRecoupManager final : public Manager<CWarDamageRecoupManager> {
public:
    using Items = std::map<int, int>; // by id
    Signal<> changed;

    void init();
    void OnGameReloaded() override { m_items.clear(); }
    void sendMsgToRecoup() const;
    const Items& getItems() const { return m_items; } // that wait to be claimed

private:
    void onArmyLossRewardReturn(const CMSG_ARMY_LOSS_REWARD_RETURN& m);
    void onSyncVecExtrattr(const CMSG_SYNC_VEC_EXTRAATTR& m);
    void onExtraAttributes(const CMSG_EXTRA_ATTRIBUTE_INFO& m);
    Items m_items;
};
