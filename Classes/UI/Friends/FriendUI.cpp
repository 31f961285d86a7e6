#include "UI/Friends/FriendUI.h"

#include "App/OpenUrl.h"
#include "App/PlatformImpl.h"
#include "Config/Xml/Friends.h"
#include "Engine/Text/Characters.h"
#include "Logic/CGameLogic.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Chat/ChatTwoPersonUI.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Events/ActivityMarkBoxPreviewUI.h"
#include "UI/Foundation/Figures.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Friends/PlayerMenu.h"
#include "UI/League/LeagueTexts.h"

static constexpr Name<TextField> kCode{"m_pTextFieldCode"};
void FriendGoldRankCell::bindController()
{
    ui.click("m_pImageButton", [this] {
        showPlayerMenu({m_player.playerId, int(m_player.serverId), m_player.name, "", int(m_player.headId)});
    });
}

void FriendGoldRankCell::show(const InviteContributeInfo& player, int row)
{
    m_player = player;
    const int rank = row + 1;
    ui.show("m_pImageRanknum", rank <= 3);
    if (rank <= 3) ui.image("m_pImageRanknum", "events/medal_" + std::to_string(rank));
    setRankEff(ui.find(Name<>("m_pNodeEffect")), rank);
    ui.show("m_pTextRanknum", rank > 3);
    ui.text("m_pTextRanknum", "rank_list_rank", rank);
    showHead(ui, "m_pImageIcon", int(player.headId));
    ui.text("m_pTextName", "rank_list_name", player.name);
    ui.showLong("m_pTextName");
    ui.text("m_pTextAtknum", "rank_list_value", getFormatCount(int64_t(player.gold)));
}

FriendUI::FriendUI()
    : UniqueDialog({.layout = "ui/friend_invited.csb", .directClose = true}),
      m_tabs(
          ui,
          {{"m_pLayer_One", "m_pTextOne", "m_pImgOne", "Panel_10"},
           {"m_pLayer_Two", "m_pTextTwo", "m_pImgTwo", "Panel_20"},
           {"m_pLayer_Three", "m_pTextThree", "m_pImgThree", "Panel_30"}},
          [this](int page) { showPage(page); })
{
}

void FriendUI::bindController()
{
    ui.localise(
        "m_pTextInfo", "m_pTextInvitedFriend", "m_pTextTotalReward", "m_pTextNoInviteTip",
        "m_pTextInviteMethodTip", "m_pTextInputCodeTip", "m_pTextInviteTip", "m_pTextWasInvitedTip",
        "m_pBtnTwiterInvited", "m_pBtnFBInvited", "m_pBtnTwitterInvite", "m_pBtnFaceBookInvite",
        "m_pBtnTakeReward", "m_pBtnCheckMsg", "m_pBtnSendMsg");
    ui.click("m_pBtnClose", [this] { onKeyBackImplement(); });
    ui.click("m_pLayer_One", [this] { // leads back from the friends, too
        showFriends(false);
        m_tabs.choose(kInvite);
    });
    for (const char* button : {"m_pBtnTwiterInvited", "m_pBtnTwitterInvite"})
        ui.click(button, [this] { invite(); });
    for (const char* button : {"m_pBtnFBInvited", "m_pBtnFaceBookInvite"})
        ui.click(button, [this] {
            m_tabs.choose(kInvite);
            chooseFriends();
        });
    if (TextField* field = ui.input(kCode))
        field->setEventFunction(
            [this](TextField&, auto) { ui.allow("m_pBtnTakeReward", !ui.typed(kCode).empty()); });
    ui.allow("m_pBtnTakeReward", false);
    ui.click("m_pBtnTakeReward", [this] { invites().RequestInviteReward(withPlainDigits(ui.typed(kCode))); });
    ui.click("m_pBtnCheckMsg", [] {
        if (const auto* inviter = invites().getInviteUserData())
            talkTo(
                {.un64PlayerId = inviter->playerId,
                 .nServerId = int(inviter->serverId),
                 .strPlayerName = inviter->name,
                 .strPlayerLeagueName = inviter->infoText2,
                 .nHead = int32_t(inviter->infoValue5)});
    });
    ui.click("m_pBtnSendMsg", [] { lookAtPlayer(invites().getInviteQoxId(), 0); });
    listen(invites().inviteChanged, [this] {
        showScore();
        showGold();
        showInviter();
        if (m_tabs.current() == kAccept) invites().RequestInviteUserInfo(); // the code was taken
    });
    listen(invites().inviterCame, [this] { showInviter(); });
    listen(invites().goldListCame, [this] { showGold(); });
}

void FriendUI::initControls()
{
    const auto* rules = Invite_rewardXml::singleton().getHeadByIndex(0);
    ui.text("m_pDesc1", own, rules ? rules->InviteCityLv : 0, rules ? rules->InviteIPoint : 0);
    ui.text(
        "m_pDesc2", own, rules ? rules->InviteGold : 0, getFormatCount(rules ? rules->InviteGoldLimit : 0));
    if (rules)
        showRewards(ui.find(Name<>("m_pListReward")), toRewards(rules->InviteReward2), {.centred = true});
    showScore();
    showInviter();
    m_tabs.choose(kInvite);
    askServer(*this, [this] {
        invites().RequestInviteInfo();
        ui.await<CMSG_INVITE_INFO_RESP>("Panel_10");
        if (m_tabs.current() == kGold) invites().RequestInviteGoldList();
        if (m_tabs.current() == kAccept) invites().RequestInviteUserInfo();
    });
}

void FriendUI::onClose()
{
    CFacebookManager::singleton().ClearCallback();
}

void FriendUI::onKeyBackImplement()
{
    m_isChoosing ? showFriends(false) : closeUI();
}

void FriendUI::showPage(int page)
{
    showFriends(false);
    if (page == kGold) {
        showGold();
        invites().RequestInviteGoldList();
    }
    if (page != kAccept) return;
    if (!invites().getInviteQoxId()) return findCode();
    invites().RequestInviteUserInfo(); // each time: he changes
}

void FriendUI::showScore()
{
    const auto* rules = Invite_rewardXml::singleton().getHeadByIndex(0);
    ui.text("m_pScore", own, invites().getScore());
    ui.text("m_pInviteFriendCount", own, invites().getInviteNum(), rules ? rules->InviteNum : 0);
    for (const char* count : {"m_pScore", "m_pInviteFriendCount"})
        ui.show(count, invites().isTold());
    const RewardSteps boxes = invites().getBoxes();
    std::vector<BoxLook> looks;
    const auto rowOf = [rules](const RewardStep& box) { return rules->getCellByIndex(unsigned(box.id) - 1); };
    for (const RewardStep& box : boxes.all())
        looks.push_back({rowOf(box)->BoxType});
    const auto tapped = [reached = boxes.reached(), rowOf](const RewardStep& box, const BoxLook& look) {
        if (box.state == RewardStep::Ready) return invites().RequestInviteScoreReward(box.id);
        ActivityMarkBoxPreviewUI::open(
            {.step = box, .reached = reached, .name = rowOf(box)->BoxName, .look = look.type});
    };
    m_boxes.show(boxes, tapped, looks);
}

void FriendUI::showGold()
{
    const auto* rules = Invite_rewardXml::singleton().getHeadByIndex(0);
    ui.text(
        "m_pRichTextWeek", own, getFormatCount(invites().getWeekGold()),
        getFormatCount(rules ? rules->InviteGoldLimit : 0));
    ui.text("m_pRichTextTotal", own, getFormatCount(int64_t(invites().getTotalGold())));
    for (const char* gold : {"m_pRichTextWeek", "m_pRichTextTotal"})
        ui.show(gold, invites().isGoldTold());
    m_friends.fill(invites().getGoldList());
    ui.showNone("Panel_21", !invites().getInviteNum(), "Panel_10");
}

void FriendUI::showInviter()
{
    const bool wasInvited = invites().getInviteQoxId() != 0;
    const auto* inviter = invites().getInviteUserData();
    ui.showNone("m_pPanelNoInviter", !wasInvited, "Panel_10");
    ui.show("Panel_31", wasInvited);
    ui.show("m_pRichTextInvite", inviter);
    ui.allow("m_pBtnCheckMsg", inviter);
    if (!inviter) return;
    showLord(ui.find(Name<>("m_pImgHero")), inviter->lordSkin, 230);
    if (inviter->infoText1.empty())
        ui.text("m_pRichTextInvite", "invite_reward_text_26", inviter->name, inviter->serverId);
    else
        ui.text("m_pRichTextInvite", own, inviter->name, inviter->serverId, inviter->infoText1);
}

// The app's own way to tell friends; the text is at hand for any other way, too.
void FriendUI::invite()
{
    OpenUrl::setClipboard(CSocialityManager::getInviteText());
    CSystemTip::showTid("invite_reward_copied");
    PlatformImpl::singleton().inviteFriends(
        tr("invite_reward_twitter_title"), CSocialityManager::getInviteText(),
        CSocialityManager::getInviteData());
}

void FriendUI::chooseFriends()
{
    CFacebookManager::singleton().FetchFacebookToken([](const std::string&) {
        FriendUI* screen = _getDialog();
        if (!screen || screen->m_tabs.current() != kInvite) return;
        screen->showFriends(true);
        screen->m_faceBookFriends.reload();
    });
}

void FriendUI::showFriends(bool shown)
{
    m_isChoosing = shown;
    ui.show("m_pPanelWays", !shown);
    ui.show("Panel_11", shown);
}

void FriendUI::findCode()
{
    CFacebookManager::singleton().FetchFacebookToken([](const std::string&) {
        if (FriendUI* screen = _getDialog()) screen->requestApprequests("");
    });
}

void FriendUI::requestApprequests(const std::string& address)
{
    CFacebookManager::singleton().RequestApprequests(
        [this](const std::string& next, const std::vector<FacebookApprequest>& requests) {
            const auto invitation = std::ranges::find(requests, 0, &FacebookApprequest::dataKind);
            if (invitation != requests.end())
                showCode("VK" + invitation->dataText);
            else if (!next.empty())
                requestApprequests(next);
        },
        address);
}

void FriendUI::showCode(const std::string& code)
{
    TextField* field = ui.find(kCode);
    if (!field || !field->getText().empty()) return; // the player has begun to type one
    field->setText(code);
    ui.allow("m_pBtnTakeReward", true);
}
