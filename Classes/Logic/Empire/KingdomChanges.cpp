/*
 * Checks on the client whether a new kingdom name or banner may be asked for, and sends the
 * request only then. Both share one check of king and waiting time, which shows the reason for a
 * refusal itself.
 */
#include "Logic/Empire/KingdomChanges.h"

#include "Logic/CUserManager.h"
#include "Logic/Empire/CEmpireBattleManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tip.h"
#include "Protocol/Account/ServerNameMsg.h"

static bool mayChange(int64_t waitSec)
{
    const SServerInfo* kingdom = CUserManager::singleton().getServerInfo(GetMainPlayer()->getServerId());
    const std::string king = kingdom ? kingdom->kingName : "";
    // Either sign is enough: the king's player id or his name in the server list.
    const bool isKing = CEmpireBattleManager::singleton().isKing() || king == GetMainPlayer()->getName();
    if (!isKing && !king.empty()) return showTip({.textId = "serverlist_not_king", .values = {king}}), false;
    // Rounded up to minutes, so 61 seconds show as 2 and a single second never as 0.
    if (waitSec > 0)
        showTip({.textId = "serverlist_cname_money_3", .values = {std::to_string((waitSec + 59) / 60)}});
    return waitSec <= 0;
}

bool requestKingdomName(const std::string& name)
{
    return mayChange(CUserManager::singleton().getCanSetNameTime()) &&
        MessageSubject::singleton().send(CMSG_CHANGE_SERVER_NAME_REQUEST{.serverName = name});
}

bool requestKingdomBanner(int banner)
{
    return mayChange(CUserManager::singleton().getCanSetBannerTime()) &&
        MessageSubject::singleton().send(CMSG_CHANGE_SERVER_FLAG_REQUEST{.bannerId = banner});
}
