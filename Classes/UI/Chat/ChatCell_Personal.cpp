#include "UI/Chat/ChatCell_Personal.h"

#include "Base/DateTime.h"
#include "Config/Lord.h"
#include "Engine/Text/Bidi.h"
#include "Engine/Widgets/CheckBox.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/Chat/EmojiManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Chat/ChatFunctionText.h"
#include "UI/Chat/ChatMainUI.h"
#include "UI/Chat/ChatMenus.h"
#include "UI/Chat/ChatTwoPersonUI.h"
#include "UI/Chat/Group/GroupChatUI.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"

std::vector<SChatTalk> getChatTalks()
{
    std::vector<SChatTalk> talks;
    for (const ChatHistory* last : ChatManager::singleton().getPersonalSummary())
        talks.push_back({.partner = ChatManager::getFindId(*last), .time = last->tSendTime});
    const auto& groups = GroupChatManager::singleton();
    if (!groups.isHeard()) return talks;
    for (const ChatGroup& group : groups.getGroups()) {
        const auto* lines = groups.getGroupChatHistory(group.groupId);
        const bool isSilent = !lines || lines->empty();
        talks.push_back(
            {.group = group.groupId, .time = isSilent ? group.timeStamp : lines->back().tSendTime});
    }
    std::ranges::stable_sort(talks, std::greater(), &SChatTalk::time);
    return talks;
}

void showLastWords(Controls& ui, const ChatHistory* line)
{
    const std::string translation = line ? ChatManager::singleton().getTranslation(*line) : "";
    const std::string words = !line ? "" : translation.empty() ? getRealString(*line) : translation;
    const auto* emoji = EmojiManager::getEmojiConfig(EmojiManager::getEmojiID(words));
    ui.show("m_pImageEmoji", emoji);
    if (emoji) showEmoji(ui.find(Name<ImageView>("m_pImageEmoji")), *emoji);
    ui.plain("m_pTextLastMsg", emoji || !line ? "" : getHeading(*line) + asWritten(words));
    ui.showLong("m_pTextLastMsg");
}

void showChatVip(Controls& ui, int level)
{
    ui.show("Panel_vip", level > 0);
    ui.text("m_pBmfVip", "tid_chat_main_vip", level);
}

void GroupChatHeadIcon::show(const std::vector<GroupChatHead>& heads)
{
    constexpr int kMost = 9;
    constexpr float kMargin = 6, kGap = 2;
    const int count = std::min(kMost, int(heads.size())), columns = count > 4 ? 3 : count > 1 ? 2 : 1;
    const int rows = (count + columns - 1) / columns;
    const Size size = getContentSize();
    const float step = (size.w - 2 * kMargin + kGap) / float(columns),
                top = (size.h + float(rows) * step - kGap) / 2;
    for (int i = 0; i < kMost; ++i) {
        auto* icon = ui.find(Name<ImageView>(numbered("m_ImgIcon%d", i)));
        const auto* head =
            i < count ? CLordHeadConfig::singleton().getHeadInfo(heads[size_t(i)].headId) : nullptr;
        if (!icon) continue;
        icon->setVisible(head);
        if (!head) continue;
        icon->setPicture(head->SmallIcon);
        icon->setAnchorPoint({});
        icon->setContentSize({step - kGap, step - kGap});
        const int row = i / columns,
                  missing = std::max(0, (row + 1) * columns - count); // the last row stands in the middle
        icon->setPosition(
            {kMargin + (float(i % columns) + float(missing) / 2) * step, top - float(row + 1) * step + kGap});
    }
}

void ChatCell_Personal::bindController()
{
    setClickFunction([this](Widget&) { open(); });
    ui.click("m_pPanelCheckBox", [this] {
        if (auto* screen = ChatMainUI::_getDialog()) screen->tryDelPersonChat(m_talk);
    });
    ui.click("m_pImageIcon", [this] {
        for (const ChatHistory* last : ChatManager::singleton().getPersonalSummary())
            if (ChatManager::getFindId(*last) == m_talk.partner) return showTalkMenu(*last);
        open();
    });
}

void ChatCell_Personal::show(const SChatTalk& talk)
{
    m_talk = talk;
    const auto* screen = ChatMainUI::_getDialog();
    const bool isChoosing = screen && screen->isChoosing() && talk.partner;
    ui.show("m_pPanelCheckBox", isChoosing);
    if (auto* box = ui.find(Name<CheckBox>("m_pCheckBoxCheck")))
        box->showSelected(isChoosing && screen->isChosen(talk));
    ui.show("m_pPanelIcon", !talk.partner);
    ui.show("m_pImageIcon", talk.partner);
    talk.partner ? showPartner() : showGroup();
}

void ChatCell_Personal::showPartner()
{
    const auto& chat = ChatManager::singleton();
    const ContactInfo* contact = chat.getContactInfo(m_talk.partner);
    const auto* lines = chat.getHistoryByPlayerId(m_talk.partner);
    const auto* head = contact ? CLordHeadConfig::singleton().getHeadInfo(contact->nHead) : nullptr;
    ui.image("m_pImageIcon", head ? head->SmallIcon : "people/lord_man.png");
    ui.text(
        "m_pTextName", "tid_chat_main_playname",
        contact ? getNameWithLeague(contact->strPlayerLeagueName, contact->strPlayerName)
                : tr("tid_chat_somebody"));
    showBadge(ui, "m_pTextNum", contact ? int(contact->un64Unread) : 0);
    showChatVip(ui, contact ? contact->cVip : 0);
    showLast(lines && !lines->empty() ? &lines->back() : nullptr);
}

void ChatCell_Personal::showGroup()
{
    const auto& groups = GroupChatManager::singleton();
    const ChatGroup* group = groups.getGroup(m_talk.group);
    if (!group) return;
    if (!m_heads) {
        m_heads = makeCell<GroupChatHeadIcon>();
        Node* holder = ui.find(Name<>("m_pPanelIcon"));
        if (m_heads && holder) holder->addChild(m_heads);
    }
    if (m_heads) m_heads->show(group->heads);
    ui.text("m_pTextName", "group_chat_build_topic1", group->name);
    showChatVip(ui, 0);
    showBadge(ui, "m_pTextNum", groups.getUnreadCount(m_talk.group));
    const auto* lines = groups.getGroupChatHistory(m_talk.group);
    showLast(lines && !lines->empty() ? &lines->back() : nullptr);
}

void ChatCell_Personal::showLast(const ChatHistory* line)
{
    showLastWords(ui, line);
    ui.text("m_pTextDate", "tid_chat_main_time", FormateDateFromNow(m_talk.time));
}

void ChatCell_Personal::open() const
{
    const SChatTalk talk = m_talk; // the cell may go with the screen
    if (auto* screen = ChatMainUI::_getDialog(); screen && screen->isChoosing() && talk.partner)
        return screen->tryDelPersonChat(talk);
    if (!talk.partner) {
        showUniqueDialog<GroupChatUI>(talk.group);
        return;
    }
    const ContactInfo* contact = ChatManager::singleton().getContactInfo(talk.partner);
    showUniqueDialog<ChatTwoPersonUI>(
        {.partnerId = talk.partner,
         .serverId = uint16_t(contact ? contact->nServerId : GetMainPlayer()->getServerId())});
}
