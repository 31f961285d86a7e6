#pragma once
#include "Logic/Manager.h"
#include "Protocol/League/LeagueMsg.h"

#include <set>

struct SAnubisItemMeta { // an item that summons a boss of this type
    int typeId = 0, itemId = 0, ownedCount = 0, cost = 0;
};

// The bosses that a league summons onto the map: with which items, where the player did, how often he may attack them.
class LogicAnubis final : public Manager<LogicAnubis> {
public:
    void init();
    void OnGameReloaded() override { m_state = {}; }

    static bool isAnubisType(int64_t invasion) { return invasion > 10000; } // of all invaders on the map
    static bool isAnubisActivity(unsigned event);
    static int getAnubisTypeByAnubisId(int64_t boss);      // 0: there is none
    static bool isValid(int type);                         // it can be summoned now
    static std::vector<SAnubisItemMeta> getAlreadyItems(); // those that the player has and may use now
    static int getMaxAtkNum(int type);
    static int getLeftAtkNum(int type); // without the marches that are on their way
    void requestUseAnubisItem(int item, int x, int y) const;

    // Invaders may be attacked as often as one likes, but only some of the attacks are rewarded. More can be bought.
    Signal<> rewardedAttackBought;
    static int getAlienLeftTimes();
    void requestBuyAlienTimes() const;

    bool isNewAnubis(int x, int y, bool forget); // the player has summoned one there

private:
    void onUsed(const struct CMSG_LEAGUE_BOSS_ITEM_USE_RETURN& m);
    void onBought(const struct CMSG_BUY_ALIEN_REWARD_TIMES_RETURN& m);
    void onSchedule(const CMSG_SYNC_LEAGUE_BOSS_ACTION_CONFIG& m);
    struct State {
        std::set<std::pair<int, int>> summonedSpots;
    } m_state;
};
