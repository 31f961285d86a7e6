#pragma once
#include "Logic/Manager.h"

struct CMSG_NOTIFY_OWNER_CASTLE;

// The player's way to the battle map of a war and back. The server moves his castle there; his map attribute tells where
// it stands.
class BattleMapVisit final : public Manager<BattleMapVisit> {
public:
    enum Map { Home, LeagueWar, EmperorWar };
    Signal<> castleMoved; // between the maps: what one looked at is another world now
    Signal<> thrownOut;   // home, without having asked for it

    void init();
    void OnGameReloaded() override { m_state = {}; }
    static bool isOn(Map map);
    static Map getLookedAt();                   // he may watch the war for the crown from home
    void leaves() { m_state.wantsHome = true; } // he asks the server for it

private:
    void onOwnerCastle(const CMSG_NOTIFY_OWNER_CASTLE&);
    struct State {
        bool isOnTheWay = false, wantsHome = false;
    } m_state;
};
