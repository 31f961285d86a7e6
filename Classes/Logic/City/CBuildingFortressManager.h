#pragma once
#include "Logic/City/CMainCityBuilding.h"
#include "Logic/Manager.h"
#include "Logic/ReportEnd.h"
#include "Protocol/City/BuildingMsg.h"

struct HoldIncome { // what waits outside the wall
    using Amounts = std::map<int, int64_t>;
    bool isFull = false; // nothing more can be stored
    int64_t used = 0;    // of the capacity
    Amounts resources, items;
    void add(int id, int64_t amount);
};

// A producing hold fills its cart, then the cart drives to the city.
struct HoldCycle {
    int64_t leftSec = 0, allSec = 0; // of this part of it; 0: it brings nothing
    bool drives = false;
};

// The holds outside the wall: each is won by a fight and then brings something in cycles, which waits until the player
// collects it. Taxes come beside that.
class CBuildingFortressManager final : public Manager<CBuildingFortressManager> {
public:
    Signal<> changed;                                                  // the record, or what can be collected
    Signal<> incomeCame;                                               // the player has collected it
    Signal<const CMSG_CPART_BUILD_EVENT_RETURN&, bool&> eventAnswered; // set: somebody shows it

    void init();
    void OnGameReloaded() override { m_state = {}; }
    void requestSvrInfo() const { send(CMSG_CPART_BUILD_REFRESH_TAX_REQUEST{}); }
    void requestCollect() const { send(CMSG_CPART_BUILD_TAX_REQUEST{}); }
    void answerEvent(int position, bool right) const;
    void startFight(int position) const; // for one that is still locked, or where something happens

    const CMSG_CPART_BUILD_DATA_INFO& getInfo() const { return m_state.info; }
    int getEventID(int position) const;              // 0: there is none
    int getBattleEventToCastleLv(int eventId) const; // 0: it is no battle
    int getHaveFortressBuildingNum(int kind) const;  // unlocked ones
    bool isHaveAwardGet() const;
    // Tax periods that have passed, and the seconds of the running one.
    int recordCurGetItemsNum(int64_t* runningSec = nullptr) const;
    HoldIncome getCapAndReward() const;
    HoldIncome::Amounts getHourly(int kind) const; // what holds of the kind bring
    int64_t getOneHourResCount(int kind) const;
    static HoldCycle getCycle(const CMainCityBuilding& hold);
    static int64_t getResNumByBuff(int id, int64_t amount); // resources grow by the player's effects
    // What a hold brings in a day at this level, if its people are as happy as that: resources and items.
    static std::vector<NumberValue64> getDaily(int position, int level, int happy);

private:
    void waitForIncome();
    void onCMSG_CPART_BUILD_DATA_INFO(const CMSG_CPART_BUILD_DATA_INFO& m);
    void onCMSG_CPART_BUILD_EVENT_RETURN(const CMSG_CPART_BUILD_EVENT_RETURN& m);
    void onCMSG_CPART_BUILD_TAX_RETURN(const CMSG_CPART_BUILD_TAX_RETURN& m);
    struct State {
        CMSG_CPART_BUILD_DATA_INFO info;
        DelayCallerPtr incomeDue;
        ReportedEnd nextEvent;
    } m_state;
};

inline CBuildingFortressManager& holds()
{
    return CBuildingFortressManager::singleton();
}
