/*
 * Keeps king and history of one foreign kingdom at a time. Choosing a kingdom through
 * queryKingInfo or justShowKingPanel starts the state afresh; the history is asked for that server
 * and gathered in pages until the last batch. Opening times come from CEmpireBattleManager.
 */
#include "Logic/Empire/COtherEmpireBattleManager.h"

#include "Engine/Core/MadeHere.h"

void COtherEmpireBattleManager::init()
{
    receive(&COtherEmpireBattleManager::onKingInfo, &COtherEmpireBattleManager::onHistory);
}

void COtherEmpireBattleManager::queryKingInfo(int server)
{
    // Only the end of the protection survives, as it is set from outside through
    // setKingDefendEndTime. History and its pending mark go, so the next kingdom's can be asked
    // for.
    m_state = {.server = server, .defendEndSec = m_state.defendEndSec};
    send(CMSG_QUERY_SERVER_KING_INFO_REQUEST{.serverId = server});
}

void COtherEmpireBattleManager::justShowKingPanel(int server)
{
    m_state = {.server = server, .defendEndSec = m_state.defendEndSec};
    kingCame();
}

void COtherEmpireBattleManager::queryHistoryInfo()
{
    // Nothing is sent if the history is there or its question is still open.
    if (!m_state.history.empty() || !m_state.historyAsked.begin()) return;
    m_state.historyPages.clear();
    send(CMSG_QUERY_SERVER_DOMINION_ACTION_HISTORY_REQUEST{.serverId = m_state.server});
}

int64_t COtherEmpireBattleManager::getSecondsToNextOpen() const
{
    using Wars = CEmpireBattleManager;
    const int64_t next = Wars::singleton().getNextOpenTime(Wars::Target::Palace, m_state.server);
    return std::max<int64_t>(0, next - SSTimer::getServerTime());
}

void COtherEmpireBattleManager::onKingInfo(const CMSG_QUERY_SERVER_KING_INFO_RETURN& m)
{
    m_state.king = {
        .kingLordId = m.kingLordId,
        .leagueFlag = m.leagueFlag,
        .kingName = m.kingName,
        .spareText = m.spareText,
        .leagueName = m.leagueName};
    kingCame();
}

void COtherEmpireBattleManager::onHistory(const CMSG_QUERY_SERVER_DOMINION_ACTION_HISTORY_RETURN& m)
{
    auto& pages = m_state.historyPages;
    pages.insert(pages.end(), m.entries.begin(), m.entries.end());
    if (!m.lastBatch) return;
    // Closed only by the last batch, for the pages before it belong to the same question.
    m_state.historyAsked.end();
    m_state.history = std::exchange(pages, {});
    std::ranges::sort(m_state.history, std::greater(), &History_Data::term);
    historyCame();
}

MADE_HERE(COtherEmpireBattleManager);
