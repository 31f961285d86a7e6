#include "UI/League/LeagueJoinTipUI.h"

#include "Config/Global.h"
#include "Logic/League/LeagueDataManager.h"
#include "UI/League/LeagueFlagCell.h"

void LeagueJoinTipUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextBtnJoin");
    ui.click("m_pBtnJoin", [this] { onBtnJoinClicked(); });
    listen(LeagueDataManager::singleton().ownerInfoCame, [this] {
        if (LeagueDataManager::singleton().isSelfInLeague()) closeUI(); // another one has taken him meanwhile
    });
}

void LeagueJoinTipUI::initData(const SLeagueJoinTip& tip)
{
    ui.text(
        "m_pTextTip", tip.kind == SLeagueJoinTip::Invited ? "guild_join_tip_invited" : "guild_join_tip_free");
    ui.text("m_pTextLeague", own, tip.shortName, tip.name);
    LeagueFlagCell::create(tip.flag, ui.find(Name<>("img_league_icon")));
}

void LeagueJoinTipUI::onBtnJoinClicked()
{
    auto& leagues = LeagueDataManager::singleton();
    if (!leagues.isSelfInLeague()) {
        if (data.kind == SLeagueJoinTip::Recommended) leagues.apply(data.leagueId);
        if (data.kind == SLeagueJoinTip::Invited) leagues.sendInviteResult(data.leagueId, true);
    }
    closeUI();
}

void GuildRewardTipUI::bindController()
{
    const int reward = CGlobalConfig::singleton().LeagueJoinOrCreate.Reward;
    ui.localise("m_pTextTitle", "Text_Ok");
    ui.text("m_pTextTip", own, reward);
    ui.text("m_pTextBMFontNum", "guild_join_reward_text_2", reward);
    ui.click("m_pBtnSkip", [this] { closeUI(); });
}
