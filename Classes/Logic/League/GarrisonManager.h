#pragma once
#include "Logic/League/LeagueBattles.h"
#include "Logic/Manager.h"

struct CMSG_SYNC_LEAGUEBUILD_DEFEND_INFO;
struct CMSG_SYNC_DOMINION_SIMPLE_BATTLE_INFO;
struct CMSG_SYNC_DOMINION_DEFEND_VERSION;

// A place that several armies defend.
struct GarrisonKey {
    enum Kind { Castle, Dominion, LeagueBuilding } kind = Castle;
    uint64_t target = 0; // a player, a dominion, or the tile of a building
    static GarrisonKey building(int x, int y) { return {LeagueBuilding, uint64_t(x) | uint64_t(y) << 16}; }
    int x() const { return int(target & 0xFFFF); }
    int y() const { return int(target >> 16 & 0xFFFF); }
    auto operator<=>(const GarrisonKey&) const = default;
};
struct Garrison {
    std::vector<LeagueBattleArmy> armies;
    int heroMax = 0; // 0: unknown
    uint32_t version = 0;
    int countHeroes() const;
    std::vector<LeagueBattleArmy> ownArmies() const;
};

// Who defends which place, as far as the player has asked. It says when asking again is worth it, and sends armies home.
class GarrisonManager final : public Manager<GarrisonManager> {
public:
    Signal<const GarrisonKey&> garrisonCame, garrisonChanged; // changed: there; it must be asked for

    void init();
    void OnGameReloaded() override { m_state = {}; }
    void request(const GarrisonKey& place) const;
    void requestAnew(const GarrisonKey& place); // what was told before counts no longer
    const Garrison* get(const GarrisonKey& place) const { return lookUp(m_state.garrisons, place); }
    bool isThere(const GarrisonKey& place, const LeagueBattleArmy& army) const; // as far as was told
    static GarrisonKey ownCastle();
    static bool maySendHome(const GarrisonKey& place);
    void sendHome(const GarrisonKey& place, const LeagueBattleArmy& army) const; // another player's
    void sendAllHome(const GarrisonKey& place) const;                            // but the player
    void recall(const std::vector<int>& queues) const;                           // of the player's armies

private:
    void onCastle(const CMSG_SYNC_DEFEND_HERO_INFO_NEW& m);
    void onDominion(const CMSG_SYNC_DOMINION_DEFEND_INFO_NEW& m);
    void onBuilding(const CMSG_SYNC_LEAGUEBUILD_DEFEND_INFO& m);
    void onDominionSize(const CMSG_SYNC_DOMINION_SIMPLE_BATTLE_INFO& m);
    void onCastleVersion(const CMSG_SYNC_DEFEND_VERSION& m);
    void onDominionVersion(const CMSG_SYNC_DOMINION_DEFEND_VERSION& m);
    void sendOneHome(const GarrisonKey& place, const LeagueBattleArmy& army) const;
    void tellDominion(const GarrisonKey& place) const;
    struct State {
        std::map<GarrisonKey, Garrison> garrisons;
        std::map<uint64_t, int> dominionSizes; // told by themselves: how many heroes find room
    } m_state;
};

inline GarrisonManager& garrisons()
{
    return GarrisonManager::singleton();
}
