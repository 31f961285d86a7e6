#include "UI/Chat/Group/GroupChatUI.h"

#include "Logic/Chat/ChatManager.h"
#include "Logic/Chat/EmojiManager.h"
#include "Logic/Chat/GroupChatManager.h"
#include "UI/Chat/ChatTwoPersonUI.h"
#include "UI/Chat/Group/GroupChatSettingUI.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/UIManager.h"
#include "UI/Foundation/WhileThere.h"
#include "UI/Mail/CMailAllUI.h"

GroupChatUI::GroupChatUI()
    : UniqueDialog({.layout = "ui/chat_talkinfo.csb", .directClose = true}),
      m_lines(ui, "m_pPanelChat", [this] { return groups().getGroupChatHistory(data); }),
      m_input(ui, m_lines, [this](auto& text) {
          return EmojiManager::isEmojiSendEnable(text) &&
              groups().sendChatMessageWithChatCD(data, "[chat_type: eCC_Group]" + text);
      })
{
}

void GroupChatUI::bindController()
{
    bindChatTools(ui);
    ui.hide("m_pButtonGroup");
    ui.click("m_pButtonGroup1", [this] {
        if (const ChatGroup* group = groups().getGroup(data)) showUniqueDialog<GroupChatSettingUI>(*group);
    });
    listen(groups().linesMoved, [this](int64_t group, size_t added, size_t removed) {
        if (group == data) m_lines.moved(added, removed);
    });
    listen(groups().groupEnded, [this](int64_t group) {
        if (group == data) closeUI();
    });
    listen(ChatManager::singleton().translated, [this](uint64_t line) { m_lines.changed(line); });
}

void GroupChatUI::initData(const int64_t&)
{
    if (!data && !groups().getGroups().empty()) data = groups().getGroups()[0].groupId; // opened by its name
    m_input.openFor({eCC_Group, uint64_t(data)});
    follow(*this, [this] { updateGroupName(); });
    groups().setReadGroup(data);
    m_lines.reload();
}

void GroupChatUI::updateGroupName()
{
    const ChatGroup* group = groups().getGroup(data);
    ui.text("m_pTextChatText", "group_chat_build_topic1", group ? group->name : "");
    ui.showLong("m_pTextChatText");
}

void GroupChatUI::onClose()
{
    groups().setReadGroup(0);
}

// The new group lies over the player's talks, wherever he made it.
static const Opener s_created([](ScreenOpeners& open) {
    const auto show = [](const ChatGroup& group) {
        if (auto* talk = ChatTwoPersonUI::_getDialog()) talk->closeDirectly();
        if (!CMailAllUI::_getDialog()) {
            UIManager::singleton().closeAllAutoCloseDialog();
            showUniqueDialog<CMailAllUI>(kMailTalk);
        }
        showUniqueDialog<GroupChatUI>(group.groupId);
    };
    open.listen(groups().created, whileThere(show));
});
