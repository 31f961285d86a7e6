#pragma once
#include "Logic/CGameLoad.h"
#include "Logic/Manager.h"
#include "Protocol/Wars/DominionActionMsg.h"

struct CMSG_QUERY_DOMINION_DEFEND_NUM_RETURN;
struct CMSG_UPDATE_CITY_DOMINION_DEFEND_TIME;
struct CMSG_SYNC_DOMINION_DEFEND_STATUS;

// The war for the throne comes again every few days. No message tells when: it follows from the table and from the day
// on which a server opened. The world hears of it some time before. Here is also who is king, and who was.
class CEmpireBattleManager final : public Manager<CEmpireBattleManager>, public IGameLoadListener {
public:
    enum class Target { Palace, Capital };
    struct Cycle {
        int64_t beginSec = 0; // of the present war, or of the first one
        int number = 0;       // from 0 on
        bool hasBegun = false;
    };
    using King = CMSG_QUERY_KING_INFO_RETURN; // without a name there is none
    using History = std::vector<History_Data>;
    Signal<> fightChanged, kingCame, historyCame;
    Signal<const std::map<int, int64_t>&> defendersCame; // heroes, by dominion
    Signal<const std::map<int, int64_t>&> cannonsFired;  // the damage, by dominion

    void init();
    void OnGameReloaded() override { m_state = {}; }
    void onComplete() override; // the game is loaded: the clock runs

    int64_t getFightOpenTime() const; // of the first war on any server
    int getFightIntervals() const;
    Cycle getDominionFightState(Target target, int server) const;
    int64_t getNextOpenTime(Target target) const { return getNextOpenTime(target, ownServer()); }
    int64_t getNextOpenTime(Target target, int server) const;
    // the next opening, and when it is announced
    // Otherwise the king is protected.
    std::pair<int64_t, int64_t> getNextNotiTime(Target target) const;
    bool isFighting() const { return SSTimer::getServerTime() >= m_state.defendEndSec; }
    int64_t getSecondsToNextOpen() const;
    std::string getDominionActionDes() const; // what it is all about

    void requestKingInfo() const { send(CMSG_QUERY_KING_INFO_REQUEST{}); }
    void requestActionHistory();
    void requestIntegralData() const { send(CMSG_QUERY_DOMINION_ACTION_INTEGRAL_REQUEST{}); }
    void queryDominionDefendNum(const std::vector<int>& dominions) const;
    const King& getKing() const { return m_state.king; }
    bool isKingTold() const { return m_state.isKingTold; } // else nobody knows whether there is one
    bool isKing() const;                                                                 // the player
    const History& getHistory() const { return m_state.history; }                        // the latest first
    const std::vector<Integral_Data>& getIntegrals() const { return m_state.integrals; } // the best first

private:
    static int ownServer();
    void onCannonDamage(const CMSG_CANNON_BATTLE_DAMAGE& m);
    void onIntegral(const CMSG_QUERY_DOMINION_ACTION_INTEGRAL_RETURN& m);
    void onHistory(const CMSG_QUERY_DOMINION_ACTION_HISTORY_RETURN& m);
    void onKingInfo(const CMSG_QUERY_KING_INFO_RETURN& m);
    void onKingPlayer(const CMSG_SYNC_KING_INFO& m) { m_state.kingPlayer = uint64_t(m.kingPlayerId); }
    void onActionEnd(const CMSG_DOMINION_ACTION_END& m);
    void onDefendNum(const CMSG_QUERY_DOMINION_DEFEND_NUM_RETURN& m);
    void onDefendTime(const CMSG_UPDATE_CITY_DOMINION_DEFEND_TIME& m);
    void onDefendStatus(const CMSG_SYNC_DOMINION_DEFEND_STATUS& m);
    void tick();
    void updateChangeTimeNoti();
    void announceOpening();
    struct State {
        King king;
        bool isKingTold = false;
        uint64_t kingPlayer = 0;
        History history, historyPages; // those that came before the last page
        std::vector<Integral_Data> integrals;
        int64_t defendEndSec = 0;
        bool wasFighting = true, isMuted = true; // muted: no notices of the phases
        int64_t phaseSec = 0;                    // when the next one begins
        int phaseHoldSec = 0;                    // how long the throne must be held in it
        std::pair<int64_t, int64_t> notice;      // the opening that is announced next, and when
        int64_t lastNoticeSec = 0;
        DelayCallerPtr clock;
    } m_state;
};
