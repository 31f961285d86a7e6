#include "UI/League/LeagueViewMemberUI.h"

#include "Engine/Widgets/FittingList.h"
#include "Logic/City/BuildingLevelText.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/Figures.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/UIManager.h"
#include "UI/League/LeagueMemberList.h"
#include "UI/League/LeagueTexts.h"
#include "UI/March/MarchStart.h"

static constexpr int kColumns = 2; // of what can be done
static constexpr float kButtonHeight = 92, kFigureSide = 208;

void LeagueViewMemberUI::bindController()
{
    ui.localise(
        "m_pBtnInfo", "m_pBtnMail", "m_pBtnLvUp", "m_pBtnLvDown", "m_pBtnSupport", "m_pBtnLeaderTrans",
        "m_pBtnKick", "m_pBtnDefend", "m_pBtnFire", "m_pBtnAgree", "m_pBtnDeny", "m_pTextInfo");
    const auto act = [this](const char* button, std::function<void(uint64_t player)> action) {
        ui.click(button, [this, action = std::move(action)] {
            action(data.member.playerId);
            closeUI();
        });
    };
    ui.click("m_pBtnInfo", [this] {
        CUserManager::singleton().requestPlayerInfo(data.member.playerId, GetMainPlayer()->getServerId());
    });
    ui.click("m_pBtnMail", [this] {
        const bool isOurs = data.leagueId == leagues().getLeagueId();
        talkTo(data.member, isOurs ? leagues().getShortName() : data.leagueShortName, data.leagueId);
    });
    const auto hasCastle = [this] { // on the map; else the player is told
        if (!data.member.castleX) CMessageBoxMgr::singleton().showTip("prompt_box_fail_assistance");
        return data.member.castleX != 0;
    };
    ui.click("m_pBtnSupport", [this, hasCastle] {
        if (hasCastle()) ScreenClasses::openOrTell("CTradeUI", data.member.playerId);
    });
    ui.click("m_pBtnDefend", [this, hasCastle] {
        if (!hasCastle()) return;
        reinforceCastle(
            data.member.playerId, [] { showTip({.textId = "msg_guild_operate_defend_complete"}); });
        closeUI();
    });
    act("m_pBtnLvUp", [](uint64_t player) { leagues().requestPowerChange(player, true); });
    act("m_pBtnLvDown", [](uint64_t player) { leagues().requestPowerChange(player, false); });
    act("m_pBtnAgree", [](uint64_t player) { leagues().handleApplication(player, true); });
    act("m_pBtnDeny", [](uint64_t player) { leagues().handleApplication(player, false); });
    act("m_pBtnFire", [](uint64_t player) {
        if (const int job = leagues().getAdviserJob(player); job >= 0) leagues().reqFireAdviser(job);
    });
    ui.click("m_pBtnKick", [this] {
        ask("guild_msg_except_check", [this] {
            if (leagues().mayKick(data.member) && leagues().requestKick(data.member.playerId)) closeUI();
        });
    });
    ui.click("m_pBtnLeaderTrans", [this] {
        ask("msg_guild_shift", [this] {
            leagues().requestLeader(data.member.playerId);
            UIManager::singleton().closeAllAutoCloseDialog();
        });
    });
    listen(leagues().left, [this] { closeUI(); });
}

void LeagueViewMemberUI::ask(const char* textId, std::function<void()> confirmed)
{
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {textId, data.member.playerName},
         .stands =
             [player = data.member.playerId] { // the screen may show somebody else by now
                 const auto* screen = _getDialog();
                 return screen && screen->data.member.playerId == player && leagues().getMember(player);
             },
         .buttonText = "ui_msg_btn_confirm"},
        std::move(confirmed));
}

void LeagueViewMemberUI::initData(const LeagueViewMemberData&)
{
    follow(*this, [this] { update(); });
}

void LeagueViewMemberUI::update()
{
    const auto* live = lookUp(leagues().getMembers(), data.member.playerId);
    if (live) data.member = *live;
    const SLeagueMemberInfo& member = data.member;
    const int rank = LeagueDataManager::getRankNumber(member.memberRank);
    const bool isOther = !GetMainPlayer()->isSelf(member.playerId), isMember = live && rank > 0;
    const bool mayJudge = live && rank == 0 && mayAnswerApplicants();
    const bool isAdviser = leagues().getAdviserJob(member.playerId) >= 0;

    showLord(ui.find(Name<>("m_pImageFigure")), member.headId, kFigureSide);
    ui.text("m_pText", own, member.playerName);
    ui.show("m_pImageR5", rank == 5);
    ui.text("m_pBMFontLabelLv", own, nameOfRank(rank, live)); // each league may have names of its own
    ui.text("m_pTextAtk", own, getFormatValue(kAttrPower, int64_t(member.power)));
    ui.text("m_pTextHeroLv", own, getBuildingLvString(member.castleLevel));
    ui.show("m_pTextLoard", isMember && leagues().may(LeagueRight::SeeOnline));
    ui.text("m_pTextLoard", own, showOnline(member.lastOfflineTime));
    ui.show("m_pTextApplyContent", rank == 0 && !member.applyText.empty());
    ui.text("m_pTextApplyContent", own, member.applyText);

    const bool isAway = member.inBattle && uint64_t(SSTimer::getServerTime()) < member.inBattleEndTime,
               isNear = isAway == (KingdomMap::singleton().getSelfMapType() != 0); // on the same map
    m_buttons.clear();
    addButton("m_pBtnInfo", true);
    addButton("m_pBtnMail", isOther && !mayJudge);
    addButton("m_pBtnLvUp", isMember && leagues().mayPromote(member));
    addButton("m_pBtnLvDown", isMember && leagues().mayDemote(member));
    addButton("m_pBtnDefend", isMember && isOther && isNear);
    addButton(
        "m_pBtnSupport",
        isMember && isOther && isNear && CBuildingDataManager::singleton().getHighestLvl(kEmbassy) > 0);
    addButton("m_pBtnLeaderTrans", isMember && isOther && leagues().isLeader());
    addButton("m_pBtnFire", isAdviser && leagues().isLeader());
    addButton("m_pBtnKick", isMember && leagues().mayKick(member));
    addButton("m_pBtnDeny", mayJudge);
    addButton("m_pBtnAgree", mayJudge);
    placeButtons();
}

void LeagueViewMemberUI::addButton(const char* name, bool mayUse)
{
    ui.show(name, mayUse);
    if (Node* button = mayUse ? ui.find(Name<>(name)) : nullptr) m_buttons.push_back(button);
}

void LeagueViewMemberUI::placeButtons()
{
    Node* panel = ui.find(Name<>("m_pPanelButtons"));
    if (!panel) return;
    const int count = int(m_buttons.size());
    const float height = kButtonHeight * std::ceil(float(count) / kColumns); // no higher than they need
    growInWindow(*panel, height - panel->getContentSize().h);
    const float width = panel->getContentSize().w / kColumns;
    for (int i = 0; i < count; ++i) {
        const bool isAlone = i + 1 == count && i % kColumns == 0; // in its line
        m_buttons[size_t(i)]->setAnchorPoint({0.5f, 1});
        m_buttons[size_t(i)]->setPosition(
            {width * (isAlone ? kColumns / 2.f : float(i % kColumns) + 0.5f),
             height - kButtonHeight * float(i / kColumns)});
    }
}
