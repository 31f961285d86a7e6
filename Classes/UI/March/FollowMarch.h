#pragma once
#include "Logic/CLoadingManager.h"
#include "Protocol/Account/LoginMsg.h"
#include "UI/Foundation/Follow.h"

// For a screen that closes when its march or gathering is over. While a lost connection is made anew, the map has
// forgotten all of them, and is told again.
inline void followMarch(Node& screen, std::function<void()> show)
{
    follow(screen, [show = std::move(show)] {
        const bool isToldAgain = CLoadingManager::singleton().isGlobalMsgType(CMSG_USERINFO_RETURN{}.id);
        if (!isToldAgain) show();
    });
}
