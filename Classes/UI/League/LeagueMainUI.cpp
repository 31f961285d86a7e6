#include "UI/League/LeagueMainUI.h"

#include "Logic/Activity/Wars/CBlackKnightActivityManager.h"
#include "Logic/League/CLeagueTechManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/League/LeagueHelpDataManager.h"
#include "Logic/League/LeagueNewsManager.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/League/LeagueMemberUI.h"
#include "UI/League/LeagueScrollMsgUI.h"

// The entries that only open a screen.
static constexpr struct {
    const char *button, *screen;
} kEntries[] = {
    {"m_pBtnLeagueWar", "LeagueWarRallyUI"},      {"m_pBtnLeagueTech", "CLeagueTechUI"},
    {"m_pBtnLeagueShop", "CLeagueShopUI"},        {"m_pBtnLeagueHelp", "CLeagueHelpUI"},
    {"m_pBtnLeagueProp", "LeagueDominionInfoUI"}, {"m_pBtnLeagueBuilding", "DominionBuildingUI"},
    {"m_pBtnLeagueGift", "CLeagueGiftUI"},        {"m_pBtnLeagueMail", "CLeagueBoard"},
    {"m_pBtnLeagueManager", "LeagueManageUI"},    {"m_pLayerAnnouncement", "LeagueScrollMsgUI"},
};

LeagueMainUI::LeagueMainUI() : UniqueDialog({.layout = "ui/alliance_main.csb", .directClose = true})
{
    leagues().onQueryLeagueMemberInfo();
}

LeagueMainUI::~LeagueMainUI()
{
    leagues().onLeaguePanelClose();
}

void LeagueMainUI::bindController()
{
    ui.localise(
        "m_pTextInfo", "m_pTextLeagueWar", "m_pTextLeagueTech", "m_pTextLeagueShop", "m_pTextLeagueHelp",
        "m_pTextLeagueProp", "m_pTextLeagueBuilding", "m_pTextLeagueGift", "m_pTextMail", "m_pTextInvite",
        "m_pTextMember", "m_pTextManagement", "m_pTextUnionmessage");
    for (const auto& entry : kEntries)
        ui.click(entry.button, [screen = entry.screen] { ScreenClasses::openOrTell(screen); });
    ui.click("m_pBtnLeagueMember", [this] { openMembers(); });
    ui.click("m_pBtnLeagueInvite", [] {
        leagues().may(LeagueRight::Invite) ? ScreenClasses::openOrTell("LeagueInviteUI") : tellNoRight();
    });
    ui.click("m_pBtnUnionmessage", [] {
        leagues().may(LeagueRight::GroupChat) ? ScreenClasses::openOrTell("ChatGroupUI") : tellNoRight();
    });
    ui.click("m_pBtnBlackKnightAct", [] { ScreenClasses::openOrTell("BlackKnightActivityMainUI"); });
    listen(leagues().left, [this] { closeUI(); });
    follow(*this, [this] {
        if (leagues().getLeagueId()) m_head.setLeagueInfo(leagues().getLeague());
        updateBadges();
        updateLeagueScroll();
        RefreshTextBlackKnightStage();
    });
    schedule(
        "league news", [](float) { LeagueNewsManager::singleton().requestNewer(); }, 5);
}

void LeagueMainUI::initData(const NoData&)
{
    askServer(*this, [] {
        CBlackKnightActivityManager::singleton().requestBlackKnightQueryOpenTime();
        LeagueNewsManager::singleton().requestNews();
    });
}

// That the knights come, or are there
void LeagueMainUI::RefreshTextBlackKnightStage()
{
    using Knights = CBlackKnightActivityManager;
    const auto& knights = Knights::singleton();
    const auto stage = knights.GetStage();
    ui.show("m_pBtnBlackKnightAct", stage == Knights::StartChosen || stage == Knights::Waves);
    if (stage == Knights::StartChosen)
        ui.countdown(
            "m_pTextBlackKnightStage", "activity_220_ui_league_txt2",
            knights.GetBattleStageOpenTime() - SSTimer::getServerTime(), {});
    else
        ui.text("m_pTextBlackKnightStage", "activity_220_ui_league_txt3");
}

void LeagueMainUI::updateBadges()
{
    showBadge(ui, "m_pTextWar", leagues().getBattleCount(0));
    showBadge(ui, "m_pTextCircle", leagues().getUnreadInvites() + leagues().getPendingJoinRequests());
    showBadge(ui, "m_pTextMailNum", leagues().getNewBoardMessages());
    showBadge(ui, "m_pTextGift", leagues().getGiftTipNum());
    showBadge(ui, "m_pTextHelp", LeagueHelpDataManager::singleton().getCountUnDeal());
    showBadge(ui, "m_pTextTech", CLeagueTechManager::singleton().getTipNum());
    ui.gray("m_pBtnLeagueInvite", !leagues().may(LeagueRight::Invite));
    ui.gray("m_pBtnUnionmessage", !leagues().may(LeagueRight::GroupChat));
}

void LeagueMainUI::updateLeagueScroll()
{
    const auto& news = LeagueNewsManager::singleton().getNews();
    if (!news.empty()) {
        ui.plain("m_pTextAnnouncement", getTextInfo(news.front()).text.text);
        return ui.showLong("m_pTextAnnouncement");
    }
    if (!LeagueNewsManager::singleton().isTold()) return ui.plain("m_pTextAnnouncement", "");
    const std::string& notice = leagues().getLeague().notice;
    ui.text("m_pTextAnnouncement", own, notice.empty() ? tr("guild_msg_guildnew1") : notice);
    ui.showLong("m_pTextAnnouncement");
}

void LeagueMainUI::openMembers()
{
    auto* members = showUniqueDialog<LeagueMemberUI>();
    if (members && leagues().getPendingJoinRequests() > 0) members->showPendingMemberOnly();
}
