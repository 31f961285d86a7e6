#pragma once
#include "UI/Chat/ChatParts.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Tabs.h"

// The chat of the world and of the league. It opens with a channel.
class ChatMainUI final : public UniqueDialog<ChatMainUI, ChatChannel> {
public:
    ChatMainUI();
    void bindController() override;
    void initData(const ChatChannel& channel) override;

private:
    void showChannel(ChatChannel channel);
    ChatChannel m_channel = eCC_World;
    ChatLines m_lines;
    ChatInput m_input;
    Tabs m_tabs;
};
