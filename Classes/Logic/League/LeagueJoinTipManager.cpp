#include "Logic/League/LeagueJoinTipManager.h"

#include "Config/Xml/League.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/CGameLoad.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Tutorial/CTutorialManager.h"

void LeagueJoinTipManager::init()
{
    receive(&LeagueJoinTipManager::onRecommended);
    listen(CGameLoad::singleton().mainUIDue, [this] { tryTipJoinLeague(); });
    listen(LeagueDataManager::singleton().invited, [this](const SLeagueInviteSyncInfo& invite) {
        setTip(
            {SLeagueJoinTip::Invited, invite.leagueId, int(invite.bannerId), invite.leagueName,
             invite.shortName});
    });
}

bool LeagueJoinTipManager::mayShow() const
{
    return m_state.tip.kind && !LeagueDataManager::singleton().isSelfInLeague() &&
        !CTutorialManager::singleton().isInTutorial();
}

void LeagueJoinTipManager::tryTipJoinLeague()
{
    m_state = {};
    updateTipTime();
}

void LeagueJoinTipManager::updateTipTime()
{
    m_state.timer = nullptr;
    if (LeagueDataManager::singleton().isSelfInLeague()) return;
    const auto* row = League_recommendXml::singleton().getCellByKey(m_state.step);
    const int delay = row ? row->Times - m_state.waitedSec : 0;
    if (delay <= 0) return; // that was the last one
    ++m_state.step;
    m_state.waitedSec = row->Times;
    m_state.timer = DelayCaller::create([this] { onTimeOut(); });
    m_state.timer->start(delay * 1000LL);
}

void LeagueJoinTipManager::onTimeOut()
{
    if (LeagueDataManager::singleton().isSelfInLeague()) return;
    if (!CTutorialManager::singleton().isInTutorial()) send(CMSG_QUERY_RECOMMEND_LEAGUE_REQUEST{});
    const DelayCallerPtr running = m_state.timer; // this call is its
    updateTipTime();
}

void LeagueJoinTipManager::setTip(const SLeagueJoinTip& tip)
{
    m_state.tip = tip;
    tipDue();
}

void LeagueJoinTipManager::onRecommended(const CMSG_QUERY_RECOMMEND_LEAGUE_RETURN& m)
{
    setTip({SLeagueJoinTip::Recommended, m.leagueId, int(m.bannerId), m.leagueName, m.shortName});
}

MADE_HERE(LeagueJoinTipManager);
