#pragma once
#include "Base/Listening.h"
#include "Protocol/Wars/DominionActionMsg.h"
#include "UI/Foundation/IBaseUIComponent.h"

// The war for the throne on the map: the cannons around the king's city load and fire at it. Lives while the map is open.
class MapAttackEffect final : public Node, Listening {
public:
    MapAttackEffect();

private:
    void tick(); // the cannons load
    void retCannonBattleDamage(const CMSG_CANNON_BATTLE_DAMAGE& m);
    void fire(Vec2 cannon, Vec2 king, int64_t damage);
    void playerHPAction(int64_t damage, Vec2 at);
    int64_t m_nextLabelMs = 0; // one number after the other
    int64_t m_askAgainMs = 0;  // for the defenders
};

// What a soldier shoots on the map, within a march: an arrow or a stone.
void shootAt(Node& march, int trajectory, Vec2 from, Vec2 to);
