#pragma once
#include "Logic/CLoadingManager.h"
#include "Protocol/Account/LoginMsg.h"

// While a lost connection is made anew: managers have forgotten what they knew, and are told again.
inline bool isToldAgain()
{
    return CLoadingManager::singleton().isGlobalMsgType(CMSG_USERINFO_RETURN{}.id);
}
