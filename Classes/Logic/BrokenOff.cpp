#include "Logic/BrokenOff.h"

#include "Engine/Core/KeyValueStore.h"
#include "Logic/CGameLogic.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tip.h"

void BrokenOff::init()
{
    listen(CGameLogic::singleton().loginLeft, [this] {
        if (CGameLogic::singleton().getGameState() == E_Game_State::Entering) return; // it comes again
        if (!KeyValueStore::singleton().getBool(key())) return;
        remember(false);
        showTip({.textId = m_tipId});
    });
}

void BrokenOff::remember(bool goesOn)
{
    auto& store = KeyValueStore::singleton();
    goesOn ? store.setBool(key(), true) : store.remove(key());
}

std::string BrokenOff::key() const
{
    return m_name + std::to_string(GetMainPlayer()->getQoxID());
}
