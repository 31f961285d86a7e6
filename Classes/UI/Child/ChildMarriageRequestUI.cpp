#include "UI/Child/ChildMarriageRequestUI.h"

#include "Base/DateTime.h"
#include "Base/SSTimer.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerUser.h"
#include "UI/Chat/Group/GroupChatChooseMemberUI.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Notices/News.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/Rewards/TellReward.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/WhileThere.h"

// What becomes of proposals

static std::string namesOf(const std::vector<uint64_t>& players)
{
    std::string names;
    for (const uint64_t player : players)
        names += (names.empty() ? "" : ", ") + children().getPlayerName(player);
    return names;
}

static void tellAnswers(const ChildDataManager::ProposalResult& result)
{
    std::string text;
    if (!result.accepted.empty())
        text = tr("posterity_adult_propose_manner_friend_tips2", namesOf(result.accepted));
    if (!result.refused.empty())
        text += (text.empty() ? "" : "\n") +
            tr("posterity_adult_propose_manner_friend_tips5", namesOf(result.refused));
    const FilledText line = result.accepted.empty()
        ? FilledText("posterity_adult_propose_manner_friend_tips5", namesOf(result.refused))
        : FilledText("posterity_adult_propose_manner_friend_tips2", namesOf(result.accepted));
    tellAnswer([text] { return showUniqueDialog<ChildRequestTipsUI>(text); }, line);
}

static const Opener s_answers([](ScreenOpeners& open) {
    open.listen(children().proposalsAnswered, tellAnswers);
    const auto showCandidates = [](const ChildMarriageProposeGlobalData& found) {
        showUniqueDialog<ChildMarriageProposeGlobalUI>(found);
    };
    open.listen(children().candidatesFound, whileThere(showCandidates));
    open.listen(
        children().noCandidates, [] { CSystemTip::showTid("posterity_adult_propose_manner_match_tips"); });
    open.listen(
        children().acceptFailed, [] { CSystemTip::showTid("posterity_adult_propose_manner_chat_tips"); });
    open.listen(
        children().engaged, [](uint64_t) { CSystemTip::showTid("posterity_adult_marriage_select_tips"); });
    open.listen(children().blessed, [](const std::vector<ChildBlessingReward>& rewards) {
        if (rewards.empty()) return CSystemTip::showTid("posterity_marriage_task_chat_tips");
        tellReward(toRewards(rewards));
    });
});

static bool tellProposedBefore(uint64_t player, uint64_t id)
{
    const auto* child = children().getChild(id);
    if (!child || !children().hasProposed(player, id)) return false;
    CSystemTip::showTid(
        "posterity_adult_propose_manner_friend_tips6", child->calledName(), children().getPlayerName(player));
    return true;
}

static void askToPropose(uint64_t child, std::function<void()> propose)
{
    showUniqueDialog<ChildRequestComfirmUI>({child, false, std::move(propose)});
}

static void closeAfterProposal()
{
    CMessageBoxMgr::singleton().showTip("posterity_adult_propose_manner_tips");
    if (auto* players = GroupChatChooseMemberUI::_getDialog()) players->closeUI();
    if (auto* screen = ChildMarriageRequestUI::_getDialog()) screen->closeUI();
}

// A way to ask

void ChildMarriageRequestItemUI::bindController()
{
    ui.click("m_pBtnSend", [this] { onClickBtn(); });
}

void ChildMarriageRequestItemUI::show(uint64_t child, ChildMarriageRequestType type)
{
    m_child = child;
    m_type = type;
    ui.text("m_pTxtChannelName", numbered("posterity_adult_propose_way_%d", int(type)));
    ui.text("m_pTxtChannelInfo", numbered("posterity_adult_propose_way_%d_d", int(type)));
    static constexpr const char* kIcons[] = {"icons/league", "icons/chat", "icons/friends", "icons/dice"};
    ui.image("m_pImgIcon", kIcons[int(type) - 1]);
    follow(*this, [this] { onUpdateUI(); });
}

void ChildMarriageRequestItemUI::onUpdateUI()
{
    const int64_t wait = isChat() ? children().getSendMarryRemainTime() : 0;
    const bool isAllowed =
        m_type != ChildMarriageRequestType::League || LeagueDataManager::singleton().isSelfInLeague();
    ui.gray("m_pBtnSend", wait > 0 || !isAllowed);
    if (wait > 0)
        ui.countdown("m_pTxtSend", "family_plain_time", wait, {});
    else
        ui.text("m_pTxtSend", isChat() ? "posterity_adult_propose_ask" : "posterity_adult_propose_look");
}

void ChildMarriageRequestItemUI::onClickBtn()
{
    const auto* child = children().getChild(m_child);
    if (!child) return;
    if (!ChildDataManager::canPay(ChildDataManager::getMarriageCost(child->officeLevel, child->headId))) {
        CMessageBoxMgr::singleton().showTip("posterity_adult_propose_lack");
        return;
    }
    if (isChat()) return askInChat();
    if (m_type == ChildMarriageRequestType::Players) return askPlayers();
    children().requestRandomMarry(m_child, false);
}

void ChildMarriageRequestItemUI::askInChat()
{
    const bool isLeague = m_type == ChildMarriageRequestType::League;
    if (isLeague && !LeagueDataManager::singleton().isSelfInLeague())
        return CSystemTip::showTid("daily_tasks_limit_no_guild");
    if (const int64_t wait = children().getSendMarryRemainTime())
        return CSystemTip::showTid("posterity_adult_propose_cd", FormatTimeString(wait, 3));
    askToPropose(m_child, [child = m_child, channel = isLeague ? eCC_League : eCC_World] {
        if (children().proposeInChat(child, channel)) closeAfterProposal();
    });
}

void ChildMarriageRequestItemUI::askPlayers()
{
    showUniqueDialog<GroupChatChooseMemberUI>(
        {.members = {GetMainPlayer()->getQoxID()},
         .chosen =
             [child = m_child](const std::vector<uint64_t>& players) {
                 if (players.empty()) return;
                 askToPropose(child, [child, players] {
                     children().requestNewMarry(child, players);
                     closeAfterProposal();
                 });
             },
         .title = "posterity_adult_propose_manner_friend_title",
         .nobody = "posterity_adult_propose_manner_friend_no",
         .button = "posterity_adult_propose_ask",
         .isEverywhere = true,
         .staysOpen = true,
         .mayPick =
             [child = m_child](uint64_t player, size_t picked) {
                 if (tellProposedBefore(player, child)) return false;
                 if (int(picked) < children().getProposalsLeft()) return true;
                 CSystemTip::showTid("posterity_adult_propose_limit2", ChildDataManager::rules().RequestMAX);
                 return false;
             }});
}

// The screen

void ChildMarriageRequestUI::bindController()
{
    ui.localise("m_pTxtTitle", "m_pTxtGift", "m_pTxtChannel");
    listen(children().engaged, [this](uint64_t child) { // somebody has said yes meanwhile
        if (child != data) return;
        if (auto* friends = GroupChatChooseMemberUI::_getDialog()) friends->closeUI();
        closeUI();
    });
    listen(children().candidatesFound, [this](auto&) { closeUI(); }); // they have a screen of their own
}

void ChildMarriageRequestUI::initData(const uint64_t& id)
{
    m_ways.clear();
    const auto* child = children().getChild(id);
    if (!child) return;
    follow(*this, [this, level = child->officeLevel, head = child->headId] {
        showMarriageCost(ui, level, head);
    });
    ui.image("m_pImgChildIcon", child->icon());
    ui.text("m_pTxtChildName", own, child->calledName());
    for (const auto type :
         {ChildMarriageRequestType::League, ChildMarriageRequestType::Kingdom,
          ChildMarriageRequestType::Players, ChildMarriageRequestType::Random})
        if (ChildDataManager::isUnlockRequestType(int(type)))
            m_ways.add<ChildMarriageRequestItemUI>(id, type);
}

void ChildMarriageRequestUI::getWidgetAsync(
    const std::string& name, const std::function<void(Widget*)>& found)
{
    static const std::string kPrefix = "type_";
    if (name.starts_with(kPrefix) && m_ways.view())
        for (Widget* item : m_ways.view()->getItems())
            if (auto* way = dynamic_cast<ChildMarriageRequestItemUI*>(item);
                way && int(way->getType()) == std::atoi(name.c_str() + kPrefix.size()))
                return found(way->ui.find(Name<Widget>("m_pBtnSend")));
    UniqueDialog::getWidgetAsync(name, found);
}

void ChildRequestComfirmUI::bindController()
{
    ui.localise("m_pButtonYes", "m_pButtonNo", "m_pTxtTitle");
    ui.click("m_pButtonNo", [this] { closeUI(); });
    listen(children().engaged, [this](uint64_t child) {
        if (child == data.child) closeUI();
    });
    ui.click("m_pButtonYes", [this] {
        const auto agreed = data.agreed;
        closeUI();
        if (agreed) agreed();
    });
}

void ChildRequestComfirmUI::initData(const SMarriageQuestion&)
{
    if (data.isAcceptance) ui.text("m_pTxtTitle", "posterity_accept_title");
    follow(*this, [this] { // he may spend what it costs
        const auto* child = children().getChild(data.child);
        if (!child) return ui.allow("m_pButtonYes", false);
        ui.text(
            "m_pTxtTips", data.isAcceptance ? "posterity_accept_ask" : "posterity_propose_ask",
            child->calledName());
        ui.allow("m_pButtonYes", showMarriageCost(ui, child->officeLevel, child->headId));
    });
}

void ChildRequestTipsUI::initData(const std::string& text)
{
    constexpr float kShownSec = 2;
    ui.plain("m_pTxtContent", text);
    unschedule("close");
    scheduleOnce(
        "close", [this](float) { closeUI(); }, kShownSec);
}

// Whom the server found

void ChildMarriageProposeGlobalUI::bindController()
{
    ui.localise("m_pTxtTitle", "m_pBtnAgree");
    ui.click("m_pBtnPre", [this] { updateUI(m_shown - 1); });
    ui.click("m_pBtnNext", [this] { updateUI(m_shown + 1); });
    ui.click("m_pBtnAgree", [this] { onClickAccept(); });
    ui.click("m_pBtnRefresh", [this] { children().requestRandomMarry(data.child, true); });
    listen(children().noCandidates, [this] { updateRefreshState(); });
    listen(children().engaged, [this](uint64_t child) {
        if (child == data.child) closeUI();
    });
}

void ChildMarriageProposeGlobalUI::initData(const ChildMarriageProposeGlobalData&)
{
    updateUI(0);
    updateRefreshState();
}

void ChildMarriageProposeGlobalUI::updateUI(size_t candidate)
{
    const auto* child = children().getChild(data.child);
    if (!child || candidate >= data.candidates.size()) return;
    m_shown = candidate;
    ui.show("m_pBtnPre", m_shown > 0);
    ui.show("m_pBtnNext", m_shown + 1 < data.candidates.size());
    ui.text("m_pTxtNum", "family_page", m_shown + 1, data.candidates.size());
    const bool isSon = child->gender() == 1;
    showBetrothed(ui, isSon ? Side::Left : Side::Right, ownChild(*child));
    showBetrothed(ui, isSon ? Side::Right : Side::Left, proposedChild(data.candidates[m_shown]));
}

void ChildMarriageProposeGlobalUI::updateRefreshState()
{
    const int64_t wait = children().getNextGlobalMarryRefreshTime(data.child) - SSTimer::getServerTime();
    ui.allow("m_pBtnRefresh", wait <= 0);
    if (wait > 0)
        ui.countdown("m_pTxtRefresh", "family_plain_time", wait, [this] { updateRefreshState(); });
    else
        ui.text("m_pTxtRefresh", "posterity_adult_propose_others");
}

void ChildMarriageProposeGlobalUI::onClickAccept()
{
    if (m_shown >= data.candidates.size()) return;
    const uint64_t player = data.candidates[m_shown].playerId;
    if (tellProposedBefore(player, data.child)) return;
    if (!children().getProposalsLeft())
        return CSystemTip::showTid("posterity_adult_propose_limit2", ChildDataManager::rules().RequestMAX);
    askToPropose(data.child, [child = data.child, player] {
        children().requestNewMarry(child, {player});
        closeAfterProposal();
        if (auto* screen = _getDialog()) screen->closeUI();
    });
}
