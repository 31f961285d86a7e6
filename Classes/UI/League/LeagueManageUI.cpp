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

static const char* whyNotExit() // null: he may
{
    if (KingdomMap::singleton().getSelfMapType()) return "lord_war_event_msg_4";
    if (MapRules::isInBuildUpAttack()) return "msg_guild_quit_inAttack";
    const auto isOther = [](const auto& entry) {
        return entry.second.memberRank > LeagueDataManager::kApplicant &&
            !GetMainPlayer()->isSelf(entry.first);
    };
    const bool isNeeded = leagues().isLeader() && std::ranges::any_of(leagues().getMembers(), isOther);
    return isNeeded ? "msg_guild_bossquit_no" : nullptr;
}

void LeagueManageUI::onClickExit()
{
    if (const char* why = whyNotExit()) return CSystemTip::showTid(why);
    const bool isLeader = leagues().isLeader();
    const auto mayExit = [league = leagues().getLeagueId(),
                          isLeader] { // else only this client would think so
        return leagues().getLeagueId() == league && leagues().isLeader() == isLeader && !whyNotExit();
    };
    CMessageBoxMgr::singleton().showConfirm(
        {.text = isLeader ? "msg_guild_bossquit" : "msg_guild_quitguild",
         .stands = mayExit,
         .buttonText = "ui_msg_btn_confirm"},
        [] {
            leagues().doExit();
            UIManager::singleton().closeAllAutoCloseDialog();
        });
}
