#pragma once
#include "Config/Building.h"
#include "Logic/RunningJob.h"

struct MSG_BUILDING_INFO;

// Kinds of buildings that the code knows by number; the others are only data.
enum BuildingType {
    kCastle = 1,
    kWall = 2,
    kWatchTower = 4,
    kInn = 6,
    kBank = 10,
    kAcademy = 21,
    kSmithy = 22,
    kTrapWorkshop = 23,
    kWishPool = 24,
    kEmbassy = 25,
    kWarHall = 27,
    kBarracks = 28, // of infantry; 29 riders, 30 archers, 31 siege
    kHeroesHall = 33,
    kHospital = 34,
    kFirstField = 51, // of food, wood, iron, silver
    kLastField = 54,
    kPrison = 58,
    kFirstHold = 100, // outside the wall
    kLastHold = 105,
};
constexpr int kHonourLevel = 30; // levels above it count anew, as stars
enum BuildingState { kIdle, kConstructing, kUpgrading, kRemoving };

int64_t secondsFor(const LevelUpInfo& level); // with what the player's effects save

// One building of the player's city: what the server last told, and what the tables say about its kind and level. It
// draws nothing; the city's screen asks for its look.
class CMainCityBuilding {
public:
    void setInfo(const MSG_BUILDING_INFO& info);
    int getIndex() const { return m_position; }
    void setIndex(int position) { m_position = position; }
    int getBuildTpye() const { return m_kind; }
    int getLevel() const { return m_level; }
    BuildingState getNowStatus() const { return m_status; }
    bool isBusy() const { return m_status != kIdle; }
    bool isOutsideWall() const { return m_kind >= kFirstHold && m_kind <= kLastHold; }

    // Only outside the wall: 0 locked, 1 unlocked, 2 to 5 it brings something, more and more.
    int getCpartHappyState() const { return m_areaState; }
    bool isToBeWon() const { return isOutsideWall() && m_areaState < 2; } // for the first time or again
    int64_t getCpartOutputTime() const { return m_outputSec; } // when that began, by the server's clock

    // Rows of the tables; null: this kind or level has none.
    const ClientBuildingInfo* getClientInfo() const { return m_client; }
    const LevelUpInfo* getLevelUpInfo() const { return m_nextLevel; }
    const ResourceFunction* getResourceFunction() const { return m_resource; }

    RunningJob job() const;           // the work on it
    double getStorage() const;        // grown since the server told it, at most its capacity
    void setStorage(double amount);   // from now on
    bool isResourceFull() const;      // worth collecting
    int64_t getMsUntilFull() const;   // 0: it is, or stores nothing
    int64_t getSecondsToFill() const; // when it is empty

private:
    double getGrowth() const; // a second
    int getFullAmount() const;
    int m_position = 0, m_kind = 0, m_level = 0;
    BuildingState m_status = kIdle;
    int m_areaState = 0;
    int64_t m_outputSec = 0;
    int64_t m_endSec = 0, m_storedSec = 0; // by SSTimer::getTimeCountSEC
    double m_stored = 0;
    const ClientBuildingInfo* m_client = nullptr;
    const LevelUpInfo* m_nextLevel = nullptr;
    const ResourceFunction* m_resource = nullptr;
};
