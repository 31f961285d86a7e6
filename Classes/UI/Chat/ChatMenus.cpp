#include "UI/Chat/ChatMenus.h"

#include "App/OpenUrl.h"
#include "Logic/CUserManager.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/Dominion/CDominionMemberManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Chat/ChatFunctionText.h"
#include "UI/Chat/ChatMainUI.h"
#include "UI/Chat/ChatPopMenuUI.h"
#include "UI/Chat/ChatTwoPersonUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"

namespace {

struct Person { // whom the menu is about
    uint64_t id;
    int server;
    std::string name, league;
};

using Menu = std::vector<ChatMenuItem>;

void addSlave(Menu& items, const Person& player) // of the king's city
{
    if (!CDominionMemberManager::singleton().mayChain()) return;
    items.push_back({"tid_chat_main_slave_text", "icons/chain.png", [=] {
                         CDominionMemberManager::singleton().requestKingsCity(player.id);
                     }});
}

void addInvite(Menu& items, const Person& player)
{
    auto& leagues = LeagueDataManager::singleton();
    if (!player.league.empty() || leagues.isMember(player.id)) return; // he may have joined since he spoke
    if (!leagues.isSelfInLeague() || !leagues.may(LeagueRight::Invite)) return;
    items.push_back({"tid_chat_main_invite", "icons/invite.png", [=] {
                         LeagueDataManager::singleton().requestInvite(player.id, player.name);
                     }});
}

void lookAt(const Person& player)
{
    if (GetMainPlayer()->isSelf(player.id)) return ScreenClasses::openOrTell("CRoleUI");
    CUserManager::singleton().requestPlayerInfo(player.id, player.server);
}

void addCopy(Menu& items, const std::string& words)
{
    if (words.empty()) return;
    items.push_back({"tid_chat_main_copy_text", "icons/copy.png", [=] {
                         OpenUrl::setClipboard(words);
                         CSystemTip::showTid("tid_chat_main_copy_text_ok");
                     }});
}

void askToBlock(const Person& player)
{
    CMessageBoxMgr::singleton().showConfirm(
        {.text = FilledText("chat_menu_blacklist_sure", player.name), .stands = Stands::Lasts}, [=] {
            if (ChatManager::singleton().addBlock(player.id))
                CSystemTip::showTid("chat_menu_blacklist_check", player.name);
        });
}

void addBlock(Menu& items, const Person& player)
{
    items.push_back({"tid_chat_main_screen", "icons/block.png", [=] { askToBlock(player); }});
}

void addReport(Menu& items, const Person& player, const std::string& words)
{
    if (words.empty()) return;
    items.push_back(
        {"tid_chat_main_report", "icons/warning.png",
         [=] { ChatManager::singleton().sendChatReportToServer(player.id, player.name, words); },
         ChatManager::singleton().getReportEnableSec(), "tid_chat_main_report_cd"});
}

} // namespace

void talkTo(const ChatHistory& line)
{
    std::function<void()> closed;
    auto* chat = ChatMainUI::_getDialog();
    if (chat && line.eChannel != eCC_Group) { // a group's talk stays below
        closed = [channel = line.eChannel] { showUniqueDialog<ChatMainUI>(channel); };
        chat->closeDirectly();
    }
    talkTo(
        {.un64PlayerId = line.un64SenderId,
         .nServerId = line.sFromServerId,
         .strPlayerName = line.strName,
         .strPlayerLeagueName = line.strLeagueName,
         .nHead = line.cHead,
         .cVip = line.cVipLevel},
        closed);
}

void showLineMenu(const ChatHistory& line)
{
    const bool isOwn = GetMainPlayer()->isSelf(line.un64SenderId);
    const Person player{line.un64SenderId, line.sFromServerId, line.strName, line.strLeagueName};
    const std::string words = getRealString(line);
    Menu items;
    if (!isOwn) addSlave(items, player), addInvite(items, player);
    addCopy(items, words);
    items.push_back({"tid_chat_main_look", "icons/eye.png", [=] { lookAt(player); }});
    if (!isOwn && line.eChannel != eCC_Personal)
        items.push_back({"tid_chat_main_send_mail", "icons/mail.png", [=] { talkTo(line); }});
    if (!isOwn && line.eChannel != eCC_Group) addBlock(items, player); // who is in a group is heard there
    if (!isOwn) addReport(items, player, line.strContent);
    showUniqueDialog<ChatPopMenuUI>({getNameWithLeague(line.strLeagueName, line.strName), items});
}

void showTalkMenu(const ChatHistory& lastLine)
{
    auto& chat = ChatManager::singleton();
    const uint64_t partner = chat.getFindId(lastLine);
    const auto* contact = chat.getContactInfo(partner);
    const Person player{
        partner, contact ? contact->nServerId : lastLine.sFromServerId, contact ? contact->strPlayerName : "",
        contact ? contact->strPlayerLeagueName : ""};
    Menu items;
    addSlave(items, player);
    addInvite(items, player);
    addCopy(items, getRealString(lastLine));
    items.push_back({"tid_chat_main_look", "icons/eye.png", [player] {
                         lookAt(player);
                         if (auto* open = ChatMainUI::_getDialog()) open->closeDirectly();
                     }});
    items.push_back({"tid_chat_main_send_mail", "icons/mail.png", [player] {
                         showUniqueDialog<ChatTwoPersonUI>({player.id, uint16_t(player.server)});
                     }});
    items.push_back(
        {"tid_chat_main_del", "icons/trash.png", [=] { ChatManager::singleton().deleteContact(partner); }});
    addBlock(items, player);
    addReport(items, player, partner == lastLine.un64SenderId ? lastLine.strContent : "");
    showUniqueDialog<ChatPopMenuUI>({getNameWithLeague(player.league, player.name), items});
}
