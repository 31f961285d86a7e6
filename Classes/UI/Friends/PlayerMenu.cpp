#include "UI/Friends/PlayerMenu.h"

#include "App/OpenUrl.h"
#include "Logic/CUserManager.h"
#include "Logic/PlayerUser.h"
#include "UI/Chat/ChatTwoPersonUI.h"
#include "UI/Foundation/Menus/CFlyMenu.h"
#include "UI/Foundation/Tips/CSystemTip.h"

void lookAtPlayer(uint64_t id, int serverId)
{
    if (!GetMainPlayer()->isSelf(id))
        CUserManager::singleton().requestPlayerInfo(id, serverId); // his page opens when it comes
}

void showPlayerMenu(const SOtherPlayer& player)
{
    if (GetMainPlayer()->isSelf(player.id)) return;
    CFlyMenu::showUI(
        {player.name,
         {{"tid_rank_menu_look", "icons/eye.png", [player] { lookAtPlayer(player.id, player.serverId); }},
          {"tid_rank_menu_copy_name", "icons/copy.png",
           [player] {
               OpenUrl::setClipboard(player.name);
               CSystemTip::showTid("tid_chat_main_copy_text_ok");
           }},
          {"tid_rank_menu_send_mail", "icons/chat.png", [player] {
               talkTo(
                   {.un64PlayerId = player.id,
                    .nServerId = player.serverId ? player.serverId : GetMainPlayer()->getServerId(),
                    .strPlayerName = player.name,
                    .strPlayerLeagueName = player.league,
                    .nHead = player.head});
           }}}});
}
