#pragma once
#include "Logic/CLoadingManager.h"
#include "Protocol/Account/LoginMsg.h"

// While a lost connection is made anew: all is as it was, until the server has told it again.
inline bool isToldAgain()
{
    return CLoadingManager::singleton().isGlobalMsgType(CMSG_USERINFO_RETURN{}.id);
}
