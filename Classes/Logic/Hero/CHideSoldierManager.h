#pragma once
#include "Logic/Manager.h"
#include "Logic/RunningJob.h"
#include "Protocol/City/PatrolMsg.h"

// The soldiers that the player has sent on a patrol, out of harm's way, and until when.
class CHideSoldierManager final : public Manager<CHideSoldierManager> {
public:
    using Soldiers = std::map<int, int64_t>; // by soldier id
    Signal<> patrolChanged;
    Signal<bool> patrolAnswered; // a request to go or to come back: whether it was granted

    void init();
    void OnGameReloaded() override { m_state = {}; }

    bool isBusy() const { return getLessTime() > 0; }
    int getLessTime() const; // seconds
    RunningJob job() const;
    int getLevel() const { return m_state.level; } // of the wall when the patrol left
    const Soldiers& getHideSoldiers() const { return m_state.soldiers; }
    int64_t getHideSoldierNumByType(int type) const;
    int64_t getAllHideSoldierNum() const;
    bool requestPatrol(const Soldiers& soldiers) const;
    // As many of each kind, as long as there are enough of it: `owned` says how many.
    static std::vector<int64_t> spread(int64_t room, const std::vector<int64_t>& owned);
    bool requestCancelPatrol() const { return send(CMSG_CANCEL_PATROL_REQUEST{}); }

private:
    void onPatrolInfo(const CMSG_SYNC_PATROL_INFO& m);
    void onPatrolReturn(const CMSG_PATROL_RETURN& m);
    void onCancelPatrolReturn(const CMSG_CANCEL_PATROL_RETURN& m);
    void setPatrol(const auto& m);
    void setTimeCaller(int64_t endTime);

    struct State {
        int level = 0;
        int64_t endTime = 0, totalSec = 0; // by the server's clock
        Soldiers soldiers;
        DelayCallerPtr end; // tells the server
    } m_state;
};

// All that the player has, by soldier id: in the city, on marches and on patrol. They count for his power, eat, and are
// told as his, wherever they are.
std::map<int, int64_t> ownedSoldiers();
