#include "UI/Friends/FriendUI.h"

#include "App/OpenUrl.h"
#include "App/PlatformImpl.h"
#include "Config/Xml/Friends.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/PlayerNodes.h"
#include "UI/Foundation/Rewards/RewardEffect.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Friends/PlayerMenu.h"
#include "UI/League/LeagueTexts.h"

static constexpr Name<TextField> kCode{"m_pTextFieldCode"};
static CSocialityManager& invites()
{
    return CSocialityManager::singleton();
}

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
        "m_pBtnTwiterInvited", "m_pBtnTakeReward", "m_pBtnCheckMsg", "m_pBtnSendMsg");
    ui.input(kCode);
    ui.click("m_pBtnTwiterInvited", [this] { invite(); });
    ui.click("m_pBtnTakeReward", [this] {
        const TextField* field = ui.find(kCode);
        if (field) invites().RequestInviteReward(field->getText());
    });
    ui.click("m_pBtnCheckMsg", [] {
        if (const auto* inviter = invites().getInviteUserData())
            talkTo({.playerId = inviter->playerId, .playerName = inviter->name}, "");
    });
    ui.click("m_pBtnSendMsg", [] { lookAtPlayer(invites().getInviteQoxId(), 0); });
    listen(invites().inviteChanged, [this] {
        showScore();
        showInviter();
    });
    listen(invites().inviterCame, [this] { showInviter(); });
    listen(invites().goldListCame, [this] { showGold(); });
}

void FriendUI::initControls()
{
    const auto* rules = Invite_rewardXml::singleton().getHeadByIndex(0);
    ui.text("m_pDesc1", own, rules ? rules->InviteCityLv : 0, rules ? rules->InviteIPoint : 0);
    ui.text("m_pDesc2", own, rules ? rules->InviteGold : 0, rules ? rules->InviteGoldLimit : 0);
    if (rules)
        showRewards(ui.find(Name<>("m_pListReward")), toRewards(rules->InviteReward2), {.centred = true});
    showScore();
    showInviter();
    invites().RequestInviteInfo();
    ui.await<CMSG_INVITE_INFO_RESP>("Panel_10");
    m_tabs.choose(kInvite);
}

void FriendUI::showPage(int page)
{
    if (page == kGold) {
        showGold();
        invites().RequestInviteGoldList();
    }
    if (page == kAccept && invites().getInviteQoxId() && !invites().getInviteUserData())
        invites().RequestInviteUserInfo();
}

void FriendUI::showScore()
{
    const auto* rules = Invite_rewardXml::singleton().getHeadByIndex(0);
    ui.text("m_pScore", own, invites().getScore());
    ui.text("m_pInviteFriendCount", own, invites().getInviteNum(), rules ? rules->InviteNum : 0);
    const RewardSteps boxes = invites().getBoxes();
    m_boxes.show(boxes, [boxes](int box) {
        const RewardStep& step = boxes.all()[size_t(box)];
        if (step.state == RewardStep::Ready) return invites().RequestInviteScoreReward(box + 1);
        RewardEffect::singleton().showRewardCustomise(
            toRewards(step.rewards), tr("invite_reward_box", step.mark), RewardEffect::Rays::Off);
    });
}

void FriendUI::showGold()
{
    const auto* rules = Invite_rewardXml::singleton().getHeadByIndex(0);
    ui.text(
        "m_pRichTextWeek", own, getFormatCount(invites().getWeekGold()),
        getFormatCount(rules ? rules->InviteGoldLimit : 0));
    ui.text("m_pRichTextTotal", own, getFormatCount(int64_t(invites().getTotalGold())));
    m_friends.fill(invites().getGoldList());
    ui.show("m_pTextNoInviteTip", invites().getGoldList().empty());
}

void FriendUI::showInviter()
{
    const bool wasInvited = invites().getInviteQoxId() != 0;
    const auto* inviter = invites().getInviteUserData();
    ui.show("Panel_11", !wasInvited);
    ui.show("Panel_31", wasInvited);
    ui.text("m_pRichTextInvite", own, inviter ? inviter->name : "");
    ui.showLong("m_pRichTextInvite");
}

// The app's own way to tell friends; the text is at hand for any other way, too.
void FriendUI::invite()
{
    OpenUrl::setClipboard(CSocialityManager::getInviteText());
    CSystemTip::showTid("invite_reward_copied");
    PlatformImpl::singleton().inviteFriends(
        tr("invite_reward_twitter_title"), CSocialityManager::getInviteText(),
        "0 " + std::to_string(GetMainPlayer()->getQoxID()));
}
