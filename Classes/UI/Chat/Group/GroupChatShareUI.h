#pragma once
#include "UI/Chat/ChatCell_Personal.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// Where something is to be shared; who opens it does the sharing.
using ShareFunction = std::function<void(int64_t groupId)>;

// A group in the list: its portraits, its name, and what was said there last.
class GroupChatBar final : public CellTemplate {
public:
    GroupChatBar() : CellTemplate("ui/group_chat_bar.csb") {}
    void show(const ChatGroup& group, bool isChosen);
};

// The player chooses one of his groups.
class GroupChatShareUI final : public UniqueDialog<GroupChatShareUI, ShareFunction> {
public:
    GroupChatShareUI() : UniqueDialog({.layout = "ui/group_chat_share.csb", .level = 12, .directClose = true})
    {
    }
    void bindController() override;
    void initData(const ShareFunction& share) override;
    void choose(int64_t groupId); // the chosen one again: none

private:
    void updateGroupList();
    void onSendMessage();
    int64_t m_chosen = 0;
    List m_groups{ui, "m_pListView"};
};
