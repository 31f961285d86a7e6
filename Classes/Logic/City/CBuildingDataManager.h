#pragma once
#include "Logic/CLogicStateManager.h"
#include "Logic/City/CMainCityBuilding.h"
#include "Logic/Manager.h"
#include "Logic/NotifyMessage.h"
#include "Protocol/City/BuildingOperation.h"

#include <deque>
#include <optional>

struct CMSG_BUILDING_INFO;
struct CMSG_NOTIFY_CASTLE_REBUILD;
struct CMSG_SYN_UPGRADE_REWARD;
struct CMSG_UPDATE_BUILDING;
struct CMSG_BUILDING_OPERAT_RETURN;
struct CMSG_BUILDING_OPERAT_REQUEST;

struct SLevelReward {
    int level = 0, kind = 2;
    bool isCastle() const { return kind == 2; } // else the lord's
};

// The buildings of the player's city by their position. It asks the server for work on them and mirrors its answers.
class CBuildingDataManager final : public Manager<CBuildingDataManager>,
                                   public ILogicState,
                                   public INotifyMsgListioner {
public:
    Signal<> cityChanged;        // all of them are others now
    Signal<int> buildingChanged; // position; it may be gone
    Signal<int> workFinished;    // position: it is built or has a new level
    Signal<int> buildingGivenUp; // position, or its new level: what it took comes back
    Signal<> rewardsWait;        // for a new level: takeUpReward
    Signal<> castleRebuilt;      // and what was lost came back
    static constexpr int kLastPosition = 114;

    CBuildingDataManager();
    void init();
    void OnGameReloaded() override { m_state = {}; }
    int getType() const override { return 6; }
    void calculateState() override;                  // what barracks and honour levels grant
    Notifications getNotifications() const override; // when the fields he emptied last are full

    const std::map<int, CMainCityBuilding>& getAllBuildings() const { return m_state.buildings; }
    const CMainCityBuilding* getBuilding(int position) const { return lookUp(m_state.buildings, position); }
    void setStorage(int position, double amount); // until the server tells it anew
    void keepHarvests(); // before a bonus begins or ends: what fields have grown until then stays as it is
    const CMainCityBuilding* getBuildingByType(int kind) const; // the first one
    int getHighestLvlBuidingIndex(int kind) const;              // its position; -1: there is none
    int getHighestLvl(int kind) const;                          // 0: there is none
    bool getBuildingCanLevelUp(int position) const;
    static int64_t goldToBuild(const LevelUpInfo& level); // at once, with all that is missing
    std::vector<int> getBuildable(int position) const; // kinds for this free plot that are not at their limit
    int getEmtpyIndexByBuildingType(int kind) const;   // a free plot for one more; -1: there is none
    int getBuildingNums(int kind) const;
    int64_t getEmbassySupportArmyNumEx() const; // soldiers of others whom the city can take

    std::optional<SLevelReward> takeUpReward(); // the next one that the player has not seen

    void request(BuildingOperation operation, int position, int kind = 0);
    bool isBeingOrdered(int position); // a level, still without an answer; who comes back for it is told so
    int countOrderedWorks() const;     // without an answer: each takes a builder
    // Ends the work that is still the given one; without work it removes the building, if a builder is free.
    void cancelNowBuildingStatus(BuildingState status, int position);
    void requestPaid( // with items or gold for the missing resources
        BuildingOperation operation, int position, int kind, const std::vector<NumberValue>& items);
    void sendItemBuildSpeedUp(int position, int item, int count) const;
    void sendFinfishNow(int position); // its time is up, or what is left is free

    void collect(int position);        // nothing while the server has not answered the last time
    void collectSameTypeRes(int kind); // each full field of the kind, one after the other
    enum class Lock { Stands, Locked, Free };
    Lock getSpecBuildingCurState(int kind) const; // of one that a function of the game opens

    // Moving buildings
    Signal<int> editSelected; // the next tap says where it goes
    Signal<int> collected;    // position, a moment ago
    bool isInEditStatus() const { return m_state.edit.isOn; }
    void startEdit();
    void putEditIndex(int position);
    void endEdit();   // the server hears of it
    void errorEdit(); // all stand as before

private:
    int placeOf(int serverPosition) const; // where that building stands while the player moves them
    void restartEnds();
    void collectNext();
    void onMsgSynBuildingBaseInfo(const CMSG_BUILDING_INFO& m);
    void msgUpdateBuilding(const CMSG_UPDATE_BUILDING& m);
    void onMsgSynSingleBuilding(const CMSG_BUILDING_OPERAT_RETURN& m);
    void onMsgBuildingUpReward(const CMSG_SYN_UPGRADE_REWARD& m);
    void onMsgLostReturn(const CMSG_NOTIFY_CASTLE_REBUILD& m);
    void order(const CMSG_BUILDING_OPERAT_REQUEST& request);
    void apply(const MSG_BUILDING_INFO& info);

    struct Order {
        int64_t tap = 0;
        bool takesBuilder = false;
    };
    struct State {
        std::map<int, CMainCityBuilding> buildings;
        std::map<int, DelayCallerPtr> ends; // of the work at a position
        std::map<int, Order> orders;        // of levels, by position
        std::deque<SLevelReward> rewards;
        std::deque<int> toCollect; // positions
        DelayCallerPtr collector;
        std::map<int, int64_t> collectedSec; // when the server was asked; gone with its answer
        int lastCollected = 0;
        struct {
            bool isOn = false;
            int selected = -1;
            std::vector<std::pair<int, int>> swaps = {};
        } edit;
    } m_state;
};

inline CBuildingDataManager& buildings()
{
    return CBuildingDataManager::singleton();
}
