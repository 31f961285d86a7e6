#pragma once
#include "Base/LookUp.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/Map/BuildupMsg.h"
#include "Protocol/Map/DefendArmyMsg.h"
#include "Protocol/Map/MapBattleMsg.h"

#include <deque>

// A rally: it gathers, marches and fights. The first player of a side leads it; before a city or a monster the first
// defender stands for the target.
struct ClientLeagueBuildupBattleSyncInfo {
    uint8_t battleType = 0;
    uint64_t battleId = 0;
    uint8_t rallyTimeType = 0;
    uint32_t gatherEndTime = 0, arriveTime = 0;
    uint16_t leaderX = 0, leaderY = 0, maxAttackHeroes = 0, maxDefendHeroes = 0;
    uint32_t targetPos = 0; // x and 65536 y, or the id of a dominion
    std::vector<SLeagueBattlePlayerInfo> attackers, defenders;
    struct Side {
        std::string shortName; // of its league
        int32_t serverId = 0;
        int64_t power = 0;
    } attack, defence;
    uint32_t version = 0;
    uint32_t invasionId = 0, territoryId = 0; // of the target, if it is one
    uint64_t territoryBuildingId = 0, territoryLeagueId = 0;

    uint16_t targetX() const { return uint16_t(targetPos); }
    uint16_t targetY() const { return uint16_t(targetPos >> 16); }
    bool isDominionBattle() const { return battleType == 1 || battleType == 10; }
    bool isMonster() const { return battleType == 5 || battleType == 14; }
    bool isTerritory() const { return battleType == 13; }
    int countHeroes(bool attackSide) const; // without the one who stands for the target
};

// One player's army in a rally or a garrison, and its way there.
struct LeagueBattleArmy : SLeagueBattlePlayerInfo {
    int queueId = 0;
    int64_t startTime = 0, arriveTime = 0; // 0: it is there, or nobody has told
    int64_t power = 0;                     // of the player; 0: the league knows it
    bool isOwn() const;
    bool isOnWay() const;
};

// One who marches against another.
struct ClientLeagueNormalBattleSyncInfo {
    struct Side {
        uint64_t playerId = 0;
        std::string name;
        uint32_t headId = 0;
        uint16_t x = 0, y = 0;
        std::string shortName;
        int32_t serverId = 0;
    } attack, defence;
    uint64_t battleId = 0;
    uint8_t battleType = 0;
    uint32_t arriveTime = 0, startTime = 0, version = 0;
};

// The battles of a league. The server lists them with their versions; those that this lacks are asked for in batches,
// and come whole or as two halves.
class LeagueBattles {
public:
    using Ids = std::vector<uint64_t>;
    using Rallies = std::map<uint64_t, ClientLeagueBuildupBattleSyncInfo>;
    using Attacks = std::map<uint64_t, ClientLeagueNormalBattleSyncInfo>;
    bool isAttacked = false;
    CMSG_SYNC_DEFEND_INFO defences;               // who of the player's troops defends what
    std::map<uint64_t, uint64_t> dominionBattles; // on the battlefield: battle, target

    void lineBroke();
    void sync(const CMSG_SYNC_LEAGUE_BATTLE_COUNT& m);
    Ids take(const CMSG_SYNC_LEAGUE_BATTLE_INFO_NEW& m); // those that changed
    Ids take(const CMSG_SYNC_LEAGUE_HALF_BATTLE_INFO_NEW& m);
    void setArriveTime(uint64_t battleId, uint32_t sec);
    void take(const CMSG_RESPONSE_BUILDUP_BATTLE_MOVE_TIME& m);

    const Rallies& rallies() const { return m_rallies; }
    const Attacks& attacks() const { return m_attacks; }
    const ClientLeagueBuildupBattleSyncInfo* findRally(uint64_t id) const { return lookUp(m_rallies, id); }
    int count(int type) const;                     // 1: rallies, 2: others, else all
    const uint32_t* getVersion(uint64_t id) const; // null: there is no such battle any more
    bool isChanged(uint64_t id) const;             // since it was asked for
    Ids getChanged(int type) const;                // as `count`
    Ids getRalliesOn(uint32_t dominion) const;
    std::vector<LeagueBattleArmy> getArmies(uint64_t rally) const; // of the attackers

    void ask(uint32_t number, const Ids& ids); // an empty list is no question
    bool isAsking() const { return !m_questions.empty(); }
    uint32_t nextNumber(uint32_t last) const;
    CMSG_QUERY_LEAGUE_BATTLE takeQuestion(); // without ids: there is nothing to ask

private:
    struct Meta {
        uint32_t version = 0;
        bool isRally = false;
    };
    template <class Half>
    struct Halves {
        std::map<uint64_t, Half> attack, defence;
        bool hold(uint64_t id, uint32_t version) const;
    };
    void join(const SLeagueBuildupBattleHalfAtkSyncInfo& a, const SLeagueBuildupBattleHalfDefSyncInfo& d);
    void join(const SLeagueNormalBattleHalfAtkSyncInfo& a, const SLeagueNormalBattleHalfDefSyncInfo& d);
    template <class Half>
    void take(const std::vector<Half>& came, bool isAttack, Halves<Half>& halves, Ids& joined);

    std::map<uint64_t, Meta> m_index;
    Rallies m_rallies;
    Attacks m_attacks;
    CMSG_RESPONSE_BUILDUP_BATTLE_MOVE_TIME m_ways; // to the rally that was asked about last
    Halves<SLeagueBuildupBattleHalfAtkSyncInfo> m_rallyHalves;
    Halves<SLeagueNormalBattleHalfAtkSyncInfo> m_attackHalves;
    std::map<uint32_t, std::deque<uint64_t>> m_questions; // by number
};

int64_t getHeroMarchPower(const SMarchArmyInfo& army);
std::map<int, int> getArmyShares(const std::vector<SMarchArmyInfo>& armies); // percent, by type of army
int64_t getTroopPower(const SLeagueBattlePlayerInfo& player);
int64_t getSoldierNum(const SLeagueBattlePlayerInfo& player);
