#pragma once
#include "Logic/CGameLogic.h"
#include "Logic/Map/MapObjects.h"
#include "Logic/Map/ModelMarchInfo.h"
#include "Logic/Pending.h"
#include "Protocol/Map/BuildupMsg.h"
#include "Protocol/Map/DominionMsg.h"
#include "Protocol/Map/MapBattleMsg.h"
#include "Protocol/Wars/DominionActionMsg.h"

#include <map>
#include <set>
#include <tuple>

// What the player knows of the kingdom map: the server that is looked at, what stands there, who marches, and where the
// own castle and marches are. It asks the server for what lies around the middle of the view; KingdomMapView draws it.
class KingdomMap final : public Manager<KingdomMap>, public IGameLogicListener {
public:
    enum class Gone { AtOnce, Dies, BurnsDown };
    Signal<const MapObject&> objectChanged; // new, or told anew
    Signal<const MapObject&, Gone> objectGone;
    Signal<> cleared;
    Signal<const ModelMarchInfo&> marchChanged;
    Signal<int64_t> marchToFollow;                 // a story begins with it
    Signal<const ModelMarchInfo&, bool> marchGone; // true: at once, else when it has played its arrival
    Signal<> queuesChanged;                        // own marches and gatherings
    Signal<> ownCastleMoved;                       // to another place than before
    Signal<> serverChanged;
    Signal<int64_t> armyInfoCame; // of a march, or of the troops at an object
    Signal<const CMSG_SYNC_ALL_DOMINION_OCCUPY&> occupationCame;
    Signal<const CMSG_CANNON_BATTLE_DAMAGE&> cannonsFired;   // at the king's city
    Signal<const CMSG_SYNC_NAME_INFO&> nameCame;             // of a player
    Signal<const CMSG_RESPONSE_MONSTER_POS&> searchAnswered; // see requestObjectPos

    void init();
    void OnGameReloaded() override;
    void onQuickLogin() override;

    // The server that is looked at
    static constexpr int kServersPerMap = 1'000'000; // a server's number tells which map is meant
    static bool isEventMap(int64_t server) { return server >= kServersPerMap; } // no kingdom
    int getSelfMapType() const;
    int getSelfServerID() const;
    int getCurrentServer() const { return m_state.viewedServer ? m_state.viewedServer : getSelfServerID(); }
    bool isSelfServer() const { return getCurrentServer() == getSelfServerID(); }
    bool IsServerMsg(unsigned server) const;
    void enableSync(int server = 0, Vec2 centre = {-1, -1}); // 0: the own one; the view's tile, if it moves
    void disableSync();
    bool isWatched() const { return m_isWatched; }
    // A story of the tutorial in place of the own kingdom: what happens there, NoviceMap tells. 0: none.
    static constexpr unsigned kStory = 999'999; // the kingdom of its records
    void enterNoviceMap(int scene);
    int getNoviceMapSceneID() const { return m_state.noviceScene; }

    // What stands where
    MapObjects& getObjects() { return m_state.objects; }
    const MapObject* getObject(int x, int y) const { return m_state.objects.findAt(x, y); }
    Vec2 getSelfPos() const { return m_state.ownCastle; }
    float distanceFromMyCastle(Vec2 tile) const { return m_state.ownCastle.distance(tile); }
    int getToOtherSvrPlayerDistance(Vec2 tile) const; // by way of the harbours
    static constexpr int kSide = 1200;                // tiles of the playable map
    void viewMoved(Vec2 centre);                      // asks for what is there, when it went far enough

    void lookAgain() // asks once more for what is there
    {
        if (m_isWatched && !m_state.noviceScene && !isQuerying() && m_state.lastQuery.x >= 0)
            query(m_state.lastQuery);
    }
    bool isQuerying() const { return m_query.isRunning(); }

    // Marches
    const std::map<int64_t, ModelMarchInfo>& getOwnerMarches() const { return m_state.ownMarches; }
    const ModelMarchInfo* getMarch(int64_t id) const;
    // Where it begins and ends: in the middle of what stands there, not at its first tile.
    std::pair<Vec2, Vec2> getWay(const ModelMarchInfo& march) const;
    // Numbered as the colours of the lines are.
    enum class Relation { Own = 1, Other, Hostile, League = 6 };
    Relation getMapMarchType(const ModelMarchInfo& march) const;
    void doMarch(
        int kind, Vec2 tile, int64_t target, const std::vector<QueueHeroInfo>& heroes, int times = 1) const;
    void startBuildup(
        int kind, int64_t target, int waitOption, const std::vector<QueueHeroInfo>& heroes,
        bool onlyHeSpeedsUp = false) const;
    void startDefend(int kind, int64_t target, const std::vector<QueueHeroInfo>& heroes) const;
    bool isSpeedUpEnable(int64_t march) const;
    enum class Payment { OwnItem, Gold }; // with gold `item` is a good of the item shop
    void useMarchItem(int64_t march, Payment payment, int item) const;
    using ArmyInfo = CMSG_SYNC_MARCH_ARMY_INFO_NEW;
    void sendMoveCastleByServer(int ticket) const; // to the server that is looked at
    void moveCastle(int x, int y, Payment payment, int item) const;
    void requestMarchArmyInfo(int64_t id);
    const ArmyInfo* getMarchArmyInfoByObjectId(int64_t id) const { return lookUp(m_state.armyInfos, id); }

    // Searching. The numbers of the kinds are the server's.
    enum class SearchKind : uint16_t { Monster = 2, Resource = 4, Alien = 256 };
    // The nearest one that is known; asked again soon, the next one. Null: no more.
    const MapObject* FindMapObject(SearchKind kind, int level, int resourceType = 0);
    const MapObject* findMonsterNearby(int level) { return FindMapObject(SearchKind::Monster, level); }
    void reqNameInfo(int64_t player) const { send(CMSG_QUERY_NAME_INFO{.playerId = player}); }
    void requestOccupation() const; // who holds which dominion of the server that is looked at
    void requestObjectPos(SearchKind kind, int level, int resourceType = 0) const;
    void markFound(int64_t object) { m_state.found.ids.insert(object); } // the next search offers another one

    // Gatherings, by queue
    struct Gathering : CMSG_NOTIFY_COLLECT_INFO {
        int64_t receivedSec = 0;
        RunningJob job() const { return {receivedSec + remainingTime, totalTime}; }
    };
    const std::map<int, Gathering>& getGatherings() const { return m_state.gatherings; }
    const Gathering* getResourceCollectInfo(int x, int y) const;
    void recallQueue(int queue) const;

    // Rallies of the player, and his troops that stay elsewhere
    struct Rally : SOwnerBuildupSyncInfo {
        int64_t receivedSec = 0;
        int server = 0; // where it attacks
        int boss = 0;   // a row of InvasionXml, if it is one
        int marchKind() const;
        RunningJob job() const; // until the others must be there
        Vec2 tile() const;
        bool isOwn() const { return buildupFlag; } // he has called it
    };
    const std::vector<Rally>& getBuildups() const { return m_state.buildups; }
    void leaveBuildup(uint64_t id) const { send(CMSG_EXIT_BUILDUP{.buildupId = id}); }
    struct Camp {
        int queue = 0, kind = 0; // a march's
        Vec2 tile;
        int64_t place = 0; // the player, dominion or league building that they help
    };
    const std::vector<Camp>& getCamps() const { return m_state.camps; }

private:
    friend struct NoviceMap; // speaks as the server would
    template <class List>
    void takeObjects(unsigned server, const List& records);
    void onCastles(const CMSG_CASTLE_SYNC& m) { takeObjects(m.serverId, m.castles); }
    void onMonsters(const CMSG_MONSTER_SYNC& m) { takeObjects(m.serverId, m.monsters); }
    void onResources(const CMSG_RESOURCE_SYNC& m) { takeObjects(m.serverId, m.resources); }
    void onDominions(const CMSG_DOMINION_SYNC& m) { takeObjects(m.serverId, m.dominions); }
    void onStations(const CMSG_STATION_SYNC& m) { takeObjects(m.serverId, m.stations); }
    void onHarbors(const CMSG_HARBOR_SYNC& m) { takeObjects(m.serverId, m.harbors); }
    void onThirdForces(const CMSG_THIRDFORCE_SYNC& m) { takeObjects(m.serverId, m.thirdForces); }
    void onAliens(const CMSG_ALIEN_SYNC& m) { takeObjects(m.serverId, m.aliens); }
    void onPlacements(const CMSG_PLACEMENT_SYNC& m) { takeObjects(m.serverId, m.placements); }
    void onCamels(const CMSG_CAMEL_SYNC& m) { takeObjects(m.serverId, m.camels); }
    void onLeagueBuildings(const CMSG_LEAGUEBUILD_SYNC& m) { takeObjects(m.serverId, m.buildings); }
    void onHolyMonsters(const CMSG_HOLY_PLACE_MONSTER_SYNC& m) { takeObjects(m.serverId, m.monsters); }
    void onBosses(const CMSG_BOSS_SYNC& m) { takeObjects(m.serverId, m.bosses); }
    void onObjectLeaves(const CMSG_OBJECT_LEAVE_SCENE& m);
    void onMonsterDies(const CMSG_MONSTER_DIE& m) { removeObject(m.serverId, m.objectId, Gone::Dies); }
    void onCastleBurns(const CMSG_OBJECT_DELAY_LEAVE& m);
    void removeObject(unsigned server, int64_t id, Gone how);
    void onQueryFinished(const CMSG_QUERY_MAP_RESULT& m);
    void onOwnerCastle(const CMSG_NOTIFY_OWNER_CASTLE& m);
    void onMarches(const CMSG_SYNC_MARCH_NEW& m);
    void onServerMarches(const CMSG_SYNC_MARCH_NEW& m)
    {
        if (!m_state.noviceScene) onMarches(m); // a story has its own
    }
    void onMarchRemoved(const CMSG_SYNC_REMOVE_MARCH& m) { removeMarch(m.marchId, m.immediate); }
    void removeMarch(int64_t id, bool atOnce);
    bool isMarchedTo(const MapObject& object) const;
    void onOwnerMarch(const CMSG_NOTIFY_OWNER_MARCH& m);
    void onMarchEnd(const CMSG_NOTIFY_MARCH_END& m);
    void onCollect(const CMSG_NOTIFY_COLLECT_INFO& m);
    void onStopCollect(const CMSG_NOTIFY_STOP_COLLECT& m);
    void onMarchArmyInfo(const ArmyInfo& m);
    void onQueueArmyInfo(const struct CMSG_SELF_MARCH_QUEUE_RETURN& m);
    void onSyncBuildup(const CMSG_SYNC_OWNER_BUILDUP& m);
    void onUpdateOwnerBuildup(const CMSG_UPDATE_OWNER_BUILDUP& m);
    void onSyncDefendInfo(const CMSG_SYNC_DEFEND_INFO& m);
    void onSyncBattleInfo(const CMSG_SYNC_BATTLE_INFO& m);
    void onOccupation(const CMSG_SYNC_ALL_DOMINION_OCCUPY& m) { occupationCame(m); }
    void onCannonDamage(const CMSG_CANNON_BATTLE_DAMAGE& m) { cannonsFired(m); }
    void onPlacementLimitCount(const CMSG_PLACEMENT_LIMIT_COUNT& m);
    void onNameInfo(const CMSG_SYNC_NAME_INFO& m) { nameCame(m); }
    void onSearchAnswered(const CMSG_RESPONSE_MONSTER_POS& m) { searchAnswered(m); }
    void query(Vec2 centre);
    template <class M>
    void sendOff(const M& troops, int64_t target) const;
    void clearView();
    void showLastSeen();
    void leaveStory();

    struct State {
        MapObjects objects;
        MapObjects lastSeen; // in this kingdom, when he went back to his city
        int lastSeenServer = 0;
        std::map<int64_t, ModelMarchInfo> marches, ownMarches;
        std::map<int, Gathering> gatherings;
        std::vector<Rally> buildups;
        std::vector<Camp> camps;
        std::map<int64_t, ArmyInfo> armyInfos;
        int64_t askedForQueue = 0; // the own march whose queue the server was asked for
        // What the last searches for the same have found.
        struct Found {
            std::pair<SearchKind, int> what; // and the kind of fields
            int64_t sinceSec = 0;
            std::set<int64_t> ids;
        } found;
        Vec2 ownCastle, lastQuery{-100, -100}, centre{-100, -100}; // of the view
        int answersDue = 0;                                        // near the throne a query has two
        int viewedServer = 0;                                      // 0: the own one
        int noviceScene = 0;
        Vec2 realCastle; // while a story has moved the own one
    } m_state;
    bool m_isWatched = false; // the view is open: it outlives a quick login
    Pending m_query{[this] { lookAgain(); }};
};

inline KingdomMap& map()
{
    return KingdomMap::singleton();
}
