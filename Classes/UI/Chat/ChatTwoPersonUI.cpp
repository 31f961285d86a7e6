#include "UI/Chat/ChatTwoPersonUI.h"

#include "Config/Global.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/Chat/EmojiManager.h"
#include "Logic/Chat/GroupChatManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Chat/Group/GroupChatSettingUI.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"

static bool mayMakeGroups()
{
    return CBuildingDataManager::singleton().getHighestLvl(kCastle) >=
        CGlobalConfig::singleton().GameFriend.level;
}

ChatTwoPersonUI::ChatTwoPersonUI()
    : UniqueDialog({.layout = "ui/chat_talkinfo.csb", .directClose = true}),
      m_lines(
          ui, "m_pPanelChat",
          [this] { return ChatManager::singleton().getHistoryByPlayerId(data.partnerId); }),
      m_input(ui, m_lines, [this](auto& text) {
          return EmojiManager::isEmojiSendEnable(text) &&
              ChatManager::singleton().sendChatMessageWithChatCD(
                  eCC_Personal, text, data.partnerId, data.serverId);
      })
{
}

void ChatTwoPersonUI::bindController()
{
    bindChatTools(ui);
    ui.click("m_pBtnClose", [this] { onKeyBackImplement(); });
    ui.click("m_pButtonGroup", [this] { makeGroup(); });
    ui.hide("m_pButtonGroup1");
    auto& chat = ChatManager::singleton();
    listen(chat.talkMoved, [this](uint64_t partner, size_t added, size_t removed) {
        if (partner == data.partnerId) m_lines.moved(added, removed);
    });
    listen(chat.talkEnded, [this](uint64_t partner) {
        if (partner == data.partnerId) onKeyBackImplement();
    });
    listen(chat.translated, [this](uint64_t line) { m_lines.changed(line); });
}

void ChatTwoPersonUI::initData(const STalk&)
{
    auto& chat = ChatManager::singleton();
    if (!data.partnerId) // opened by its name: the last one
        if (const auto talks = chat.getPersonalSummary(); !talks.empty())
            data.partnerId = chat.getFindId(*talks[0]);
    const ContactInfo* contact = chat.getContactInfo(data.partnerId);
    ui.text(
        "m_pTextChatText", "tid_chat_main_playname_title",
        contact ? getNameWithLeague(contact->strPlayerLeagueName, contact->strPlayerName) : "");
    ui.showLong("m_pTextChatText");
    const bool isNear = !data.serverId || data.serverId == GetMainPlayer()->getServerId();
    ui.show("m_pButtonGroup", contact && isNear && KingdomMap::singleton().getSelfMapType() == 0);
    ui.gray("m_pButtonGroup", !mayMakeGroups());
    m_input.openFor({eCC_Personal, data.partnerId});
    chat.setPersonalId(data.partnerId);
    chat.setContactInfoRead(data.partnerId);
    m_lines.reload();
}

void ChatTwoPersonUI::makeGroup() const
{
    const auto& global = CGlobalConfig::singleton();
    auto& groups = GroupChatManager::singleton();
    if (!mayMakeGroups()) {
        showUniqueDialog<CHelpUI>({"friend_text_level_limit2", global.GameFriend.level});
        return;
    }
    if (groups.reachMax()) {
        CMessageBoxMgr::singleton().showTip({"grpchat_text_limit_noway", global.GroupChat.group_max});
        return;
    }
    const PlayerUser& self = *GetMainPlayer();
    const GroupChatMember player{self.getQoxID(), self.getName(), int32_t(self.getValue(kAttrPortrait))};
    showUniqueDialog<GroupChatSettingUI>(ChatGroup(player, groups.getNewMemberInfo(data.partnerId)));
}

void ChatTwoPersonUI::onKeyBackImplement()
{
    const auto closed = std::exchange(data.closed, nullptr);
    closeUI();
    if (closed) closed();
}

void ChatTwoPersonUI::onClose()
{
    ChatManager::singleton().setPersonalId(0);
}

void talkTo(const ContactInfo& partner, std::function<void()> closed)
{
    if (GetMainPlayer()->isSelf(partner.un64PlayerId)) return;
    ChatManager::singleton().addContactInfo(partner); // or he is one already
    showUniqueDialog<ChatTwoPersonUI>({partner.un64PlayerId, uint16_t(partner.nServerId), std::move(closed)});
}
