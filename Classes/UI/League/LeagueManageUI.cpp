#include "UI/League/LeagueManageUI.h"

#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Map/MapRules.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/UIManager.h"
#include "UI/League/LeagueInfoUI.h"

void LeagueManageUI::bindController()
{
    ui.localise(
        "m_pTextInfo", "m_pTextSet", "m_pTextBanner", "m_pTextRanking", "m_pTextInformation",
        "m_pTextContribution", "m_pTextExit", "m_pTextGlobalRank");
    ui.click("m_pBtnSet", [] {
        leagues().mayChangeSettings() ? ScreenClasses::openOrTell("LeagueInfoChangeUI") : tellNoRight();
    });
    ui.click("m_pBtnBanner", [] {
        leagues().may(LeagueRight::ChangeFlag) ? ScreenClasses::openOrTell("LeagueFlagChangeUI")
                                               : tellNoRight();
    });
    ui.click("m_pBtnInformation", [] { showUniqueDialog<LeagueInfoUI>(leagues().getLeague()); });
    ui.click("m_pBtnRanking", [] { openLeagueRank(kRankLeaguePower); });
    ui.click("m_pBtnGlobalRank", [] { openLeagueRank(kRankWorldLeaguePower); });
    ui.click("m_pBtnContribution", [] { ScreenClasses::openOrTell("GuildContributionRankUI"); });
    ui.click("m_pBtnExit", onClickExit);
    listen(leagues().left, [this] { closeUI(); });
    follow(*this, [this] { update(); });
}

void LeagueManageUI::update()
{
    ui.gray("m_pBtnSet", !leagues().mayChangeSettings());
    ui.gray("m_pBtnBanner", !leagues().may(LeagueRight::ChangeFlag));
    if (leagues().getLeagueId()) m_head.setLeagueInfo(leagues().getLeague());
}

void LeagueManageUI::onClickExit()
{
    if (KingdomMap::singleton().getSelfMapType()) return CSystemTip::showTid("lord_war_event_msg_4");
    if (MapRules::isInBuildUpAttack()) return CSystemTip::showTid("msg_guild_quit_inAttack");
    const bool isLeader = leagues().isLeader();
    const auto isOther = [](const auto& entry) {
        return entry.second.memberRank > LeagueDataManager::kApplicant &&
            !GetMainPlayer()->isSelf(entry.first);
    };
    if (isLeader && std::ranges::any_of(leagues().getMembers(), isOther))
        return CSystemTip::showTid("msg_guild_bossquit_no");
    CMessageBoxMgr::singleton().showConfirm(
        {.text = isLeader ? "msg_guild_bossquit" : "msg_guild_quitguild",
         .stands = unchanged([] { return std::pair(leagues().getLeagueId(), leagues().isLeader()); }),
         .buttonText = "ui_msg_btn_confirm"},
        [] {
            leagues().doExit();
            UIManager::singleton().closeAllAutoCloseDialog();
        });
}
