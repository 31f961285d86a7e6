#include "UI/Chat/ChatMainUI.h"

#include "Logic/Chat/ChatManager.h"

ChatMainUI::ChatMainUI()
    : UniqueDialog({.layout = "ui/chat_main.csb", .directClose = true}),
      m_lines(
          ui, "m_pPanelChat", [this] { return &ChatManager::singleton().getHistoryByChannel(m_channel); }),
      m_input(
          ui, m_lines,
          [this](auto& text) { return ChatManager::singleton().sendChatMessageWithChatCD(m_channel, text); }),
      m_tabs(
          ui,
          {{"m_pButtonQuality", "m_pTextQuality", "m_pImgGlobalSel", "m_pPanel_1"},
           {"m_pButtonCombat", "m_pTextCombat", "m_pImgleaguelSel", "m_pPanel_2"}},
          [this](int tab) { showChannel(tab == 0 ? eCC_World : eCC_League); })
{
}

void ChatMainUI::bindController()
{
    ui.localise("m_pTextChatText");
    auto& chat = ChatManager::singleton();
    listen(chat.linesMoved, [this](ChatChannel channel, size_t added, size_t removed) {
        if (isLeagueChannel(channel) == isLeagueChannel(m_channel)) m_lines.moved(added, removed);
    });
    listen(chat.translated, [this](uint64_t line) { m_lines.changed(line); });
}

void ChatMainUI::initData(const ChatChannel& channel)
{
    m_tabs.choose(isLeagueChannel(channel) ? 1 : 0);
}

void ChatMainUI::showChannel(ChatChannel channel)
{
    m_channel = channel;
    m_lines.reload();
}
