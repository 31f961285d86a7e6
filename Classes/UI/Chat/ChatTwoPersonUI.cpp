#include "UI/Chat/ChatTwoPersonUI.h"

#include "Logic/Chat/ChatManager.h"

ChatTwoPersonUI::ChatTwoPersonUI()
    : UniqueDialog({.layout = "ui/chat_talkinfo.csb", .directClose = true}),
      m_lines(
          ui, "m_pPanelChat",
          [this] { return ChatManager::singleton().getHistoryByPlayerId(data.partnerId); }),
      m_input(ui, m_lines, [this](auto& text) {
          return ChatManager::singleton().sendChatMessageWithChatCD(
              eCC_Personal, text, data.partnerId, data.serverId);
      })
{
}

void ChatTwoPersonUI::bindController()
{
    auto& chat = ChatManager::singleton();
    listen(chat.talkMoved, [this](uint64_t partner, size_t added, size_t removed) {
        if (partner == data.partnerId) m_lines.moved(added, removed);
    });
    listen(chat.translated, [this](uint64_t line) { m_lines.changed(line); });
}

void ChatTwoPersonUI::initData(const STalk& talk)
{
    data = talk;
    auto& chat = ChatManager::singleton();
    if (!data.partnerId) // opened by its name: the last one
        if (const auto talks = chat.getPersonalSummary(); !talks.empty())
            data.partnerId = chat.getFindId(*talks[0]);
    const ContactInfo* contact = chat.getContactInfo(data.partnerId);
    ui.text("m_pTextChatText", "tid_chat_main_playname_title", contact ? contact->strPlayerName : "");
    chat.setPersonalId(data.partnerId);
    chat.setContactInfoRead(data.partnerId);
    m_lines.reload();
}

void ChatTwoPersonUI::onClose()
{
    ChatManager::singleton().setPersonalId(0);
    if (data.closed) data.closed();
}
