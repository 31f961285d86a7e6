#pragma once
#include "Logic/Chat/GroupChatManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// A member of a group, or what can be done with its members.
struct SGroupSlot {
    enum Kind { Member, Add, Remove, Done } kind = Member;
    GroupChatMember member{};
    bool canGo = false;
};
class GroupChatSettingMemberCell final : public IBaseUIComponent {
public:
    GroupChatSettingMemberCell() : IBaseUIComponent("ui/group_chat_setting_cell.csb") {}
    void show(const SGroupSlot& slot);
};

// Who is in a group, and what the player may do with it. A group that the server does not know yet is put together here.
class GroupChatSettingUI final : public UniqueDialog<GroupChatSettingUI, ChatGroup> {
public:
    GroupChatSettingUI() : UniqueDialog({.layout = "ui/group_chat_setting.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const ChatGroup& group) override;

    void removeMember(uint64_t playerId);
    void setDelVisible(bool on);
    void chooseMembers();

private:
    void addMembers(const std::vector<uint64_t>& playerIds);
    void updateGroup();
    void updateMembers();
    void onRename() const;
    void onCreate();
    void askToLeave() const;
    bool m_isRemoving = false;
};
