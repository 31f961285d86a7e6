#include "UI/Chat/Group/GroupChatSettingUI.h"

#include "Base/DateTime.h"
#include "Config/Global.h"
#include "Config/Lord.h"
#include "UI/Chat/Group/GroupChatChooseMemberUI.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Inputs/InputBoxUI.h"
#include "UI/Foundation/Lists/CellRows.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"

static const auto& limits()
{
    return CGlobalConfig::singleton().GroupChat;
}

void GroupChatSettingMemberCell::show(const SGroupSlot& slot)
{
    const bool isMember = slot.kind == SGroupSlot::Member;
    const auto* head = CLordHeadConfig::singleton().getHeadInfo(slot.member.headId);
    ui.show("m_pImageIcon", isMember);
    if (head) ui.image("m_pImageIcon", head->SmallIcon);
    ui.text("m_TextName", "group_text_member_everybody", slot.member.name);
    ui.showLong("m_TextName");
    ui.show("m_pBtnDel", slot.canGo);
    ui.show("m_pImageAdd", slot.kind == SGroupSlot::Add);
    ui.show("m_pImageSub", slot.kind == SGroupSlot::Remove);
    ui.show("m_pImageOK", slot.kind == SGroupSlot::Done);
    ui.show("m_pImageBg", !isMember);
    const auto withScreen = [](auto act) {
        return [act] {
            if (auto* screen = GroupChatSettingUI::_getDialog()) act(*screen);
        };
    };
    ui.click("m_pBtnDel", withScreen([id = slot.member.playerId](auto& screen) { screen.removeMember(id); }));
    ui.click("m_pImageBg", withScreen([kind = slot.kind](auto& screen) {
                 kind == SGroupSlot::Add ? screen.chooseMembers()
                                         : screen.setDelVisible(kind == SGroupSlot::Remove);
             }));
}

void GroupChatSettingUI::bindController()
{
    ui.localise("m_pBtnLeave", "m_pBtnDel", "m_pBtnRename", "m_pBtnCreate");
    ui.click("m_pBtnLeave", [this] { askToLeave(); });
    ui.click("m_pBtnDel", [this] { askToLeave(); });
    ui.click("m_pBtnRename", [this] { onRename(); });
    ui.click("m_pBtnCreate", [this] { onCreate(); });
    ui.click("m_pBtnHelp", [] {
        showUniqueDialog<CHelpUI>({"grp_text_rule_info", limits().member_max, limits().leave_time / 60});
    });
    listen(groups().membersChanged, [this](const ChatGroup& group) {
        if (group.groupId != data.groupId) return;
        data = group;
        updateMembers();
    });
    listen(groups().groupsChanged, [this] {
        const ChatGroup* group = groups().getGroup(data.groupId);
        if (!group || group->name == data.name) return;
        data.name = group->name;
        updateGroup();
    });
    listen(groups().groupEnded, [this](int64_t group) {
        if (group != data.groupId) return;
        if (auto* choice = GroupChatChooseMemberUI::_getDialog()) choice->closeUI();
        if (auto* name = InputBoxUI::_getDialog()) name->closeUI();
        closeUI();
    });
}

void GroupChatSettingUI::initData(const ChatGroup&)
{
    if (data.members.empty()) // their portraits are known already: the window opens as high as it stays
        for (const GroupChatHead& head : data.heads)
            data.addMember({head.playerId, {}, head.headId});
    m_isRemoving = false;
    updateGroup();
    updateMembers();
    if (data.isTemp()) return;
    askServer(*this, [this] { groups().requestMemberList(data.groupId); });
    if (data.members.empty()) ui.await<CMSG_GROUP_CHAT_MEMBER_LIST_RETURN>("m_pListViewMember");
}

void GroupChatSettingUI::updateGroup()
{
    const bool isTemp = data.isTemp(), isHost = data.isHost();
    ui.text("m_pTxtInfo", "group_chat_build_topic1", data.name);
    ui.showLong("m_pTxtInfo");
    if (isTemp)
        ui.text("m_pTxtTips", "group_chat_build_jiemian1", limits().member_max);
    else
        ui.text("m_pTxtTips", "grpchat_text_quit_introduce");
    ui.show("m_pPanelNew", isTemp);
    ui.show("m_pPanelHost", !isTemp && isHost);
    ui.show("m_pPanelMember", !isTemp && !isHost);
}

// The members, five in a row, and behind them what the host may do

void GroupChatSettingUI::updateMembers()
{
    std::vector<SGroupSlot> slots;
    const bool isHost = data.isHost(), hasOthers = data.count() > 1;
    const bool isRemoving = m_isRemoving && isHost && hasOthers;
    for (const auto& member : data.members)
        slots.push_back({SGroupSlot::Member, member, isRemoving && member.playerId != data.hostId});
    if (isHost && !isRemoving && !data.reachMax()) slots.push_back({SGroupSlot::Add});
    if (isHost && hasOthers) slots.push_back({isRemoving ? SGroupSlot::Done : SGroupSlot::Remove});

    auto* list = ui.find(Name<ListView>("m_pListViewMember"));
    auto* model = ui.find(Name<Widget>("m_pPanelModel"));
    if (!list || !model) return;
    constexpr size_t kInRow = 5;
    fillRows<GroupChatSettingMemberCell>(
        *list, *model, kInRow, slots,
        [](GroupChatSettingMemberCell& cell, const SGroupSlot& slot) { cell.show(slot); });
}

void GroupChatSettingUI::setDelVisible(bool on)
{
    m_isRemoving = on;
    updateMembers();
}

void GroupChatSettingUI::removeMember(uint64_t playerId)
{
    data.removeMember(playerId);
    if (!data.isTemp()) groups().requestDelMember(data.groupId, playerId);
    updateMembers();
}

void GroupChatSettingUI::chooseMembers()
{
    showUniqueDialog<GroupChatChooseMemberUI>(
        {.members = data.memberIds(), .chosen = [group = data.groupId](const std::vector<uint64_t>& picked) {
             auto* screen = GroupChatSettingUI::_getDialog();
             if (screen && screen->data.groupId == group) screen->addMembers(picked);
         }});
}

static Stands whileMember(int64_t group) // who made it may end it, or send him away
{
    return [group] { return groups().getGroup(group) != nullptr; };
}

void GroupChatSettingUI::addMembers(const std::vector<uint64_t>& playerIds)
{
    if (playerIds.empty()) return;
    if (data.isTemp()) {
        for (const uint64_t id : playerIds)
            data.addMember(groups().getNewMemberInfo(id));
        return updateMembers();
    }
    const FilledText question = playerIds.size() > 1
        ? FilledText("grpchat_text_ask_joincheck")
        : FilledText("grpchat_text_ask_join", groups().getPlayerName(playerIds[0]));
    CMessageBoxMgr::singleton().showConfirm(
        TwoButtonParam{
            .text = question,
            .stands = whileMember(data.groupId),
            .yesText = "ui_msg_btn_confirm",
            .noText = "ui_msg_btn_cancel"},
        [group = data.groupId, playerIds] {
            groups().requestAddMember(group, playerIds);
            if (auto* screen = GroupChatSettingUI::_getDialog())
                screen->ui.await<CMSG_GROUP_CHAT_ADD_MEMBER_RETURN>("m_pListViewMember");
        });
}

void GroupChatSettingUI::onRename() const
{
    showUniqueDialog<InputBoxUI>(
        {.text = data.name,
         .maxBytes = limits().name_length,
         .confirmed = [group = data.groupId](const std::string& name) {
             groups().requestRenameGroup(group, cleanName(name));
         }});
}

void GroupChatSettingUI::onCreate()
{
    groups().requestCreateGroup(data.name, data.memberIds()); // its answer opens it
    closeUI();
}

void GroupChatSettingUI::askToLeave() const // or to end it, for who made it
{
    const bool isHost = data.isHost();
    if (const int64_t left = groups().getQuitGroupLeftTime(data.groupId))
        return CSystemTip::showTid(
            isHost ? "grp_text_10min_jiesan" : "grp_text_maxtime_10min", limits().leave_time / 60,
            FormatTimeString(left, 4));
    CMessageBoxMgr::singleton().showConfirm(
        TwoButtonParam{
            .text = isHost ? "grpchat_text_twiceask_master" : "grpchat_text_twiceask_normal",
            .stands = whileMember(data.groupId),
            .yesText = "ui_msg_btn_confirm",
            .noText = "ui_msg_btn_cancel"},
        [isHost, group = data.groupId] {
            isHost ? groups().requestDelGroup(group) : groups().requestExitGroup(group);
        });
}
