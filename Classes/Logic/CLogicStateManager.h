#pragma once
#include "Logic/CGameLoad.h"

#include <map>
#include <unordered_map>
#include <vector>

// A manager that grants effects which the server does not send: it keeps the ids of their buffs.
class ILogicState {
public:
    virtual ~ILogicState();
    virtual int getType() const = 0;   // one state of each type
    virtual void calculateState() = 0; // fills getClearVec
    const std::vector<int>& getVec() const { return m_buffs; }
    void onChange(); // after whatever the buffs depend on has changed

protected:
    std::vector<int>& getClearVec()
    {
        m_buffs.clear();
        return m_buffs;
    }

private:
    std::vector<int> m_buffs;
};

// Adds these effects to the server's, which win. It does so when the game is loaded and after each change.
class CLogicStateManager final : public Single<CLogicStateManager>, public IGameLoadListener {
public:
    Signal<> changed; // the effects were computed anew

    void init();
    void addLogicState(ILogicState* state); // a later one of its type takes its place
    void delRegLogicState(ILogicState* state);
    void synchronization();
    void onComplete() override { synchronization(); }
    // The buffs for target 2 or 3; null: none. Those of target 1, the player, count for both.
    const std::vector<int>* getEffectListByTargetType(int target) const;

private:
    std::map<int, ILogicState*> m_states; // by type
    std::map<int, std::vector<int>> m_granted;
};
