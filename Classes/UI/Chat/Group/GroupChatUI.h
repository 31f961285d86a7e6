#pragma once
#include "UI/Chat/ChatParts.h"
#include "UI/Foundation/IUniqueDialog.h"

// The talk of a group. It opens with the group's number.
class GroupChatUI final : public UniqueDialog<GroupChatUI, int64_t> {
public:
    GroupChatUI();
    void bindController() override;
    void initData(const int64_t& group) override;
    void onClose() override;

private:
    void updateGroupName();
    ChatLines m_lines;
    ChatInput m_input;
};
