#pragma once
#include "Logic/Manager.h"
#include "Logic/NotifyMessage.h"
#include "Logic/RunningJob.h"
#include "Protocol/City/TrapMsg.h"

#include <optional>

// The traps at the player's wall, and those that are being made.
class CTrapManager final : public Manager<CTrapManager>, public INotifyMsgListioner {
public:
    Signal<> trapsChanged;  // how many there are, or what is being made
    Signal<> trapsFinished; // the workshop shows it

    CTrapManager();
    void init();
    void OnGameReloaded() override;
    Notifications getNotifications() const override;

    int getTrapNum(int trap) const;
    int getAllTrapNum() const;
    const std::map<int, int>& getAllTrap() const { return m_state.traps; } // by id
    int getNowCreateNum() const { return m_state.buildNum; }               // 0: none is being made
    int getNowCreateNumByType(int trap) const { return isTrapCreating(trap) ? m_state.buildNum : 0; }
    bool isTrapCreating(int trap) const { return trap == m_state.buildTrapId; }
    int getNowCreateId() const { return m_state.buildTrapId; }
    int64_t getRemainTime() const;
    int64_t getAllTime() const { return secondsFor(m_state.buildTrapId, m_state.buildNum); }
    static int64_t secondsFor(int trap, int count);
    RunningJob job() const;

    static int getConfigMaxCapacity(); // of the wall, with the player's effects
    int getTrapMaxCapacity() const;    // what is left of it
    static int getCreateMaxSortId();   // -1: no trap can be made
    static int getCreateMaxTrapId();
    static int getBuildingLvlByTrapId(int trap); // from which level of the workshop; -1: never
    int getDefaultNum();                         // to begin with; 0: nothing in particular
    int getHistoryNum();

    bool sendNormalCreate(int trap, int count, std::optional<std::vector<NumberValue>> boxes = {});
    bool sendGlodCreate(int trap, int count);
    bool sendNormalCollect() const { return send(CMSG_TRAP_BUILD_END{}); }
    bool sendStopCreate() const { return send(CMSG_TRAP_BUILD_CANCEL{}); }
    bool sendItemSpeedUp(int item, int count) const
    {
        return send(CMSG_TRAP_ITEM_ACCELERATE{.itemId = item, .count = count});
    }
    bool sendGoldSpeedUp() const { return send(CMSG_TRAP_GOLD_ACCELERATE{}); }
    bool destoryTrap(int trap, int count) const
    {
        return send(CMSG_TRAP_DESTROY{.trapId = trap, .count = count});
    }

private:
    void onMsgUpdate(const CMSG_TRAP_CONSTRUCTOR_INFO& m);
    void onMsgEnd(const CMSG_TRAP_BUILD_END_RETURN& m);
    void onItemSpeedUpEnd(const CMSG_TRAP_ITEM_ACCELERATE_RETURN& m);
    void onMsgTip(const CMSG_TRAP_BUILD_END_TIP& m);
    void msgDestoryReturn(const CMSG_TRAP_DESTROY_RETURN& m);
    void saveRecordBuildNum(int count);

    struct State {
        std::map<int, int> traps;
        int64_t endSec = 0; // by SSTimer::getTimeCountSEC
        int buildNum = 0, buildTrapId = 0;
        DelayCallerPtr end;            // when the workshop looks different
        std::optional<int> historyNum; // 1: he has made some before; none: not read yet
    } m_state;
};

inline CTrapManager& traps()
{
    return CTrapManager::singleton();
}
