#include "UI/Chat/Group/GroupChatShareUI.h"

#include "Base/DateTime.h"
#include "Engine/Widgets/CheckBox.h"

void GroupChatBar::show(const ChatGroup& group, bool isChosen)
{
    setClickFunction([id = group.groupId](Widget&) {
        if (auto* screen = GroupChatShareUI::_getDialog()) screen->choose(id);
    });
    if (auto* holder = ui.find(Name<>("m_pPanelIcon")))
        if (auto heads = makeCell<GroupChatHeadIcon>()) {
            heads->show(group.heads);
            holder->removeAllChildren();
            holder->addChild(heads);
        }
    ui.text("m_pTextName", "group_chat_build_topic1", group.name);
    const auto* lines = GroupChatManager::singleton().getGroupChatHistory(group.groupId);
    const ChatHistory* last = lines && !lines->empty() ? &lines->back() : nullptr;
    showLastWords(ui, last);
    ui.plain("m_pTextDateTime", last ? FormateDateFromNow(last->tSendTime) : "");
    if (auto* box = ui.find(Name<CheckBox>("m_pCheckBoxCheck"))) box->showSelected(isChosen);
}

void GroupChatShareUI::bindController()
{
    ui.localise("m_pTxtInfo", "m_pBtnShare", "m_pTextTips");
    ui.click("m_pBtnShare", [this] { onSendMessage(); });
    listen(GroupChatManager::singleton().groupsChanged, [this] { updateGroupList(); });
}

void GroupChatShareUI::initData(const ShareFunction&)
{
    m_chosen = 0;
    updateGroupList();
}

void GroupChatShareUI::updateGroupList()
{
    const auto& groups = GroupChatManager::singleton();
    if (!groups.getGroup(m_chosen)) m_chosen = 0;
    m_groups.clear();
    for (const ChatGroup& group : groups.getGroups())
        m_groups.add<GroupChatBar>(group, group.groupId == m_chosen);
    ui.show("m_pTextTips", groups.getGroups().empty());
    ui.allow("m_pBtnShare", m_chosen);
}

void GroupChatShareUI::choose(int64_t groupId)
{
    m_chosen = m_chosen == groupId ? 0 : groupId;
    updateGroupList();
}

void GroupChatShareUI::onSendMessage()
{
    const auto share = data;
    const int64_t group = m_chosen;
    closeUI();
    if (share && group) share(group);
}
