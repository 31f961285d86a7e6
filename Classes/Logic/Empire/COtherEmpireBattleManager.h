#pragma once
#include "Logic/Empire/CEmpireBattleManager.h"
#include "Logic/Pending.h"

// The throne of another kingdom, whose map the player looks at: its king, and those before him.
class COtherEmpireBattleManager final : public Manager<COtherEmpireBattleManager> {
public:
    Signal<> kingCame, historyCame;

    void init();
    void OnGameReloaded() override { m_state = {}; }
    void queryKingInfo(int server);     // the answer opens the screen
    void justShowKingPanel(int server); // it is known that there is no king
    void queryHistoryInfo();            // once for each kingdom
    void setKingDefendEndTime(int64_t endSec) { m_state.defendEndSec = endSec; }

    const CEmpireBattleManager::King& getKing() const { return m_state.king; }
    const CEmpireBattleManager::History& getHistory() const { return m_state.history; }
    bool isFighting() const { return SSTimer::getServerTime() >= m_state.defendEndSec; }
    int64_t getSecondsToNextOpen() const;

private:
    void onKingInfo(const CMSG_QUERY_SERVER_KING_INFO_RETURN& m);
    void onHistory(const CMSG_QUERY_SERVER_DOMINION_ACTION_HISTORY_RETURN& m);
    struct State {
        int server = 0;
        CEmpireBattleManager::King king;
        CEmpireBattleManager::History history, historyPages;
        Pending historyAsked;
        int64_t defendEndSec = 0;
    } m_state;
};
