#pragma once
#include "Config/Xml/League.h"
#include "Logic/Manager.h"
#include "Protocol/League/LeagueBuildMsg.h"

// The buildings that the player's league has put on the map: forts, mines that members gather from, towers and a
// storehouse. Each row of the territory table can stand there once. What one of them holds is asked for by its tile.
class CDominionBuildingManager final : public Manager<CDominionBuildingManager> {
public:
    enum Type { kFort = 1, kMine, kTower, kStorehouse };
    enum StateKind { // 1 to 8: of a building, with texts of their own
        kMayBuild,
        kStands,
        kGrows,
        kIsRepaired,
        kIsDefended,
        kGrowsDefended,
        kRepairedDefended,
        kIsOccupied,
        kIsUsed,
        kLocked = 100, // the league lacks something
        kOnlyOne       // of this type, and it has one
    };
    struct SGuildBuildingState {
        int territoryId = 0, buildingType = 0, stateKind = 0;
        std::string stateTid;
        bool isBuilt = false;
        bool isCanBuild() const; // its value changes by the second
    };
    using Building = SLeagueBuildSynInfoBase;
    using Detail = CMSG_LEAGUE_BUILDING_DETAIL_RETURN;
    struct Storage {
        int64_t storedToday = 0;
        std::map<int, int64_t> contents; // by resource
        int64_t total() const;
    };
    // What the player's army gathers in the league's mine.
    struct Gathering {
        int64_t beginSec = 0, endSec = 0, collected = 0; // at the beginning
        int64_t perSec100 = 0;                           // hundredths
        int64_t now() const;
    };
    struct Requirement {
        const char *text, *icon;
        int64_t has = 0, needs = 0;
    };

    Signal<> buildingsChanged; // the league's
    Signal<int> detailCame;    // of this territory
    Signal<> storageCame;
    Signal<> gatheringCame;           // or how long a destruction takes
    Signal<const char*> storeRefused; // a text id

    void init();
    void OnGameReloaded() override { m_state = {}; }
    void onNewDay() override;

    // Tables
    static std::vector<int> getAllGuildBuildingTypes();
    static std::vector<int> getTerritorsByType(int type);
    static const Alliance_iconXml::Head* getTerritorIconInfo(int territory);
    static std::vector<Requirement> getRequirements(int territory);

    // The league's buildings
    // The buildings by territory.
    const std::map<int, Building>& getAllSelfBuildingInfo() const { return m_state.buildings; }
    const Building* getSelfBuildingInfo(int territory) const { return lookUp(m_state.buildings, territory); }
    const Building* getSelfBuildingInfo(int x, int y) const;
    int getBuildingNum(int type) const;
    static SGuildBuildingState getBuildingState(const Building& building, size_t collectors);
    static SGuildBuildingState getBuildingState(const Detail& detail, uint64_t owner, size_t collectors);
    // of one that is not there: whether it may be
    SGuildBuildingState getSelfBuildingState(int territory) const;
    static int64_t secondsFor(int64_t value, uint64_t valueRate);
    static int64_t getValueNow(const Building& building); // it grows or falls until the server says more
    static int64_t getStockNow(const Building& building); // of a mine: what is left in it
    int64_t getMaxDefendSoldierNum() const;               // of a fort; each one makes the others stronger
    bool mayBuild() const;                                // the player's rank allows it

    // Asking
    void requestDetail(int territory, int x, int y) const;
    const Detail* getLeagueBuildingDetail(int territory) const;
    void build(int territory, int x, int y) const { operate(1, territory, x, y); }
    void demolish(int territory, int x, int y) const { operate(3, territory, x, y); }
    void requestStorage(int x, int y) const;
    const Storage& getStorage() const { return m_state.storage; }
    void store(int x, int y, const std::vector<NumberValue64>& resources) const;
    void takeOut(int x, int y, const std::vector<NumberValue64>& resources) const;
    void requestCollectTime(int x, int y) const;
    // Who takes a building that is not his tears it down. How long that still takes must be asked for.
    using Destruction = CMSG_SYNC_lEAGUE_BUILD_DESTORY_INFO;
    bool isTornDown(int x, int y) const; // another league's, or one of the own that others hold
    void request_QUERY_lEAGUE_BUILD_DESTORY_INFO(int x, int y) const;
    const Destruction* getGuildBuildingTimeMeta(int x, int y) const
    {
        return lookUp(m_state.destructions, std::pair(x, y));
    }
    const Gathering& getGathering() const { return m_state.gathering; } // the last one that was asked for

private:
    void operate(int operation, int territory, int x, int y) const;
    void onOperated(const CMSG_LEAGUE_BUILDING_OPERAT_RETURN& m);
    void onBuildings(const CMSG_SELF_LEAGUEBUILD_SYNC& m);
    void onStored(const CMSG_STORE_RESOURCE_RETURN& m);
    void onDetail(const CMSG_LEAGUE_BUILDING_DETAIL_RETURN& m);
    void onStorage(const CMSG_STOREHOUSE_INFO_RETURN& m);
    void onAdded(const CMSG_ADD_LEAGUEBUILD& m) { take(m.building); }
    void onUpdated(const CMSG_UPDATE_LEAGUEBUILD& m) { take(m.building); }
    void onDeleted(const CMSG_DELETE_LEAGUEBUILD& m);
    void onStoreNum(const CMSG_UPDATE_lEAGUE_BUILD_STORENUM& m);
    void onCollectTime(const CMSG_LEAGUE_BUILD_COLLECT_TIME_RETURN& m);
    void onDestructionTime(const Destruction& m);
    void take(const Building& building);
    struct State {
        std::map<int, Building> buildings;
        Detail detail;
        Storage storage;
        Gathering gathering;
        std::map<std::pair<int, int>, Destruction> destructions; // by tile
    } m_state;
};

inline CDominionBuildingManager& forts()
{
    return CDominionBuildingManager::singleton();
}
