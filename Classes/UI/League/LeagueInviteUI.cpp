#include "UI/League/LeagueInviteUI.h"

#include "Logic/Chat/ChatManager.h"
#include "Logic/City/BuildingLevelText.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/League/LeagueSearchManager.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/UIManager.h"
#include "UI/League/LeagueTexts.h"

using Nobody = LeagueSearchManager::Nobody;

void LeagueInviteUICell::bindController()
{
    ui.localise("m_pTextInvite");
    ui.click("Cell3", [this] { onCellClicked(); });
}

void LeagueInviteUICell::show(const SLeagueInvitePlayerInfo& player, int row)
{
    m_player = player;
    setVisible(!leagues().isInvited(player.playerId));
    showHead(ui, "m_pImgPlayers", player.headId);
    ui.text("m_pTextName", own, player.playerName);
    ui.showLong("m_pTextName");
    ui.text("m_pTextAtk_num", own, FormateNumber(int64_t(player.power)));
    ui.text("m_pTextLang", own, languageName(player.language));
    ui.text("m_pTextHeroLv", own, getBuildingLvString(player.castleLevel));
    if (size_t(row) + 2 >= searches().getPlayers().size()) searches().askMorePlayers();
}

void LeagueInviteUICell::onCellClicked()
{
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"guild_msg_invite_player", m_player.playerName},
         .stands = whileInLeague(),
         .buttonText = "guild_msg_invite_btn"},
        [player = m_player] {
            auto* screen = LeagueInviteUI::_getDialog();
            if (leagues().requestInvite(player.playerId, player.playerName) && screen) screen->leaveGap();
        });
}

static bool tellFull()
{
    const SLeagueInfo& league = leagues().getLeague();
    if (league.memberCount < league.maxMemberCount) return false;
    CSystemTip::showTid("prompt_box_fail_invite");
    return true;
}

static void callAll()
{
    if (leagues().may(LeagueRight::Invite) && !tellFull()) leagues().requestBroadcast();
}

void LeagueInviteUI::bindController()
{
    ui.localise(
        "m_pTextInfo", "m_pTextAnnouncement", "m_pTextAnnouncement_All", "m_pTextBulletin", "m_pBtnSearch");
    ui.input("m_pTextField");
    ui.click("m_pBtnSearch", [this] {
        scheduleOnce( // beyond the tap, whose second one would ask nothing again
            "search", [this](float) { search(); }, 0);
    });
    ui.click("m_pBtnAnnouncement_All", [this] { inviteAll(); });
    ui.click("m_pBtnAnnouncement", [] {
        if (tellFull() || !ChatManager::singleton().isCanSpeek()) return; // he would pay for nothing
        askToPay(
            "guild_msg_invite", LeagueConfigManager::singleton().invite_announce_cost, whileInLeague(),
            callAll);
    });
    follow(*this, [this] {
        showCost();
        if (searches().isSearchingPlayers() && searches().getPlayers().empty()) // one page after the other
            ui.await<CMSG_RESP_LEAGUE_INVITE_LIST>("m_pPanelList");
    });
    listen(searches().playersCame, [this](bool isEnd) {
        updateList();
        if (isEnd && searches().getPlayers().empty() && searches().whyNobody() == Nobody::OfThatName)
            CSystemTip::showTid("msg_alliance_invite_search_null");
    });
    listen(leagues().left, [this] { closeUI(); });
}

void LeagueInviteUI::initControls()
{
    search();
}

void LeagueInviteUI::showCost()
{
    const NumberValue& cost = LeagueConfigManager::singleton().invite_announce_cost;
    showPrice(ui, "m_pTextGold", cost);
    ui.allow("m_pBtnAnnouncement", GetMainPlayer()->getValue(cost.id) >= cost.value);
}

void LeagueInviteUI::search()
{
    searches().searchPlayers(ui.typed("m_pTextField"));
}

// The finger on its way to the next one must not meet the one after him.
void LeagueInviteUI::leaveGap()
{
    updateList();
    UIManager::singleton().whenAtRest(*this, [] { searches().removeInvited(); });
}

void LeagueInviteUI::updateList()
{
    m_players.fill(searches().getPlayers());
    const bool isEmpty = searches().getPlayers().empty();
    const Nobody why = searches().whyNobody();
    ui.show("m_pTextTips", isEmpty && !searches().isSearchingPlayers());
    ui.text(
        "m_pTextTips",
        why == Nobody::Uninvited        ? "guild_invite_all_invited"
            : why == Nobody::OfThatName ? "msg_alliance_invite_search_null"
                                        : "guild_invite_none");
    ui.gray("m_pBtnAnnouncement_All", isEmpty);
}

void LeagueInviteUI::inviteAll()
{
    if (searches().getPlayers().empty()) return;
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "confirmation_box_invite_all",
         .stands = whileOpen<LeagueInviteUI>(),
         .buttonText = "button_text_determine1"},
        [] {
            if (tellFull()) return;
            const bool hasRoom = std::ranges::all_of(searches().getPlayers(), [](const auto& player) {
                return leagues().isInvited(player.playerId) || leagues().requestInvite(player.playerId);
            });
            searches().removeInvited();
            if (!hasRoom) return; // and he was told
            if (auto* screen = _getDialog()) screen->search();
            CSystemTip::showTid("prompt_box_success_invite");
        });
}
