#include "Logic/CLogicStateManager.h"

#include "Base/LookUp.h"
#include "Config/Buff.h"
#include "Logic/CGameLogic.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerUser.h"

ILogicState::~ILogicState() = default;

void ILogicState::onChange()
{
    calculateState();
    if (CGameLogic::singleton().isGameState()) CLogicStateManager::singleton().synchronization();
}

void CLogicStateManager::init()
{
    CGameLoad::singleton().RegListener(this);
}

void CLogicStateManager::addLogicState(ILogicState* state)
{
    if (state) m_states[state->getType()] = state;
}

void CLogicStateManager::delRegLogicState(ILogicState* state)
{
    if (state) m_states.erase(state->getType());
}

const std::vector<int>* CLogicStateManager::getEffectListByTargetType(int target) const
{
    return lookUp(m_granted, target);
}

void CLogicStateManager::synchronization()
{
    constexpr int kPlayer = 1;   // a target
    constexpr int kUnlisted = 4; // a range
    auto& player = *GetMainPlayer();
    buildings().keepHarvests();
    player.keepServerEffects();
    m_granted.clear();
    for (const auto& [type, state] : m_states) {
        state->calculateState(); // the player before may have had what this one lacks
        for (int id : state->getVec()) {
            const auto* buff = CBuffEffect::singleton().getBuffEffectData(id);
            if (!buff) continue;
            const bool isPlayers = buff->Target == kPlayer;
            const bool isServers = isPlayers && player.isServerEffectSend(buff->Type);
            if (isServers) continue;
            if (isPlayers) player.setEffectInfo(buff->Type, buff->ValueShow);
            for (int target : {2, 3})
                if (buff->Range != kUnlisted && (isPlayers || buff->Target == target))
                    m_granted[target].push_back(id);
        }
    }
    changed();
}
