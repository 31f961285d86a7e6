#pragma once
#include "Logic/Manager.h"
#include "Protocol/Map/DominionMsg.h"
#include "Protocol/Map/MapBattleMsg.h"
#include "Protocol/Wars/EmperorWarMsg.h"
#include "Protocol/Wars/LeagueBattlefieldMsg.h"

// What moves the kingdom: the battles for dominions, and who holds the holy places.
class CWorldTrendManager final : public Manager<CWorldTrendManager> {
public:
    using Battles = std::vector<SDominionBattleInfoBase>;
    using HolyPlaces = std::vector<SHolyPlaceMonsterNum>;
    using Forces = std::vector<LeagueForceBattleMap>;
    Signal<> trendCame; // all of it
    Signal<const Forces&> forcesCame;
    Signal<const std::string&> centreCame; // the force that holds the middle of the kingdoms' battle map

    void init();
    void OnGameReloaded() override;
    void onOtherPlayer() override { m_state = {}; }
    int getCount() const { return m_state.count; }                                // of the battles under way
    void sendMsgToRequstWorldTrendInfo();                                         // `trendCame` follows
    void requestForces() const { send(CMSG_LEAGUE_BATTLEFIELD_FORCE_REQUEST{}); } // of the battlefield
    void requestCentre() const { send(CMSG_WORLD_BATTLE_CENTER_FORCE_ID_REQUEST{}); }
    // When a rally will strike; the league's battles know it then.
    void sendMsgToRequestArriveTime(uint64_t battle) const
    {
        send(CMSG_QUERY_BUILDUP_BATTLE_ATK_TIME{.battleId = int64_t(battle)});
    }
    const Battles& getBattles() const { return m_state.battles; }
    const HolyPlaces& getHolyPlaces() const { return m_state.holyPlaces; } // the nearest first

private:
    void onCount(const CMSG_SYNC_ALL_DOMINION_BATTLE_COUNT& m);
    void onForces(const CMSG_LEAGUE_BATTLEFIELD_FORCE_RETURN& m) { forcesCame(m.forces); }
    void onCentre(const CMSG_WORLD_BATTLE_CENTER_FORCE_ID_RETURN& m);
    void onPage(const CMSG_SYNC_ALL_DOMINION_BATTLE& m);
    struct State {
        int count = 0;
        Battles battles, newBattles; // the new ones come in several messages
        HolyPlaces holyPlaces, newHolyPlaces;
    } m_state;
};
