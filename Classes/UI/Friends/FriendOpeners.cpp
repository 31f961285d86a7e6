#include "Config/Global.h"
#include "Logic/Friends/CRedEnvelopesManager.h"
#include "Logic/Friends/CSocialityManager.h"
#include "Logic/Friends/FriendsManager.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Items/ItemAnswers.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Texts/BBRichText.h"
#include "UI/Foundation/WhileThere.h"
#include "UI/Friends/PlayerMenu.h"

static const Opener s_friends([](ScreenOpeners& open) {
    BBRichText::addClickPlayEvent([](uint64_t player) { lookAtPlayer(player, 0); }); // whom any text names
    const auto tellRules = [](int received) {
        const auto& rules = CGlobalConfig::singleton().GameFriend;
        showUniqueDialog<CHelpUI>({"friend_text_info_help1", rules.send, rules.get, received});
    };
    open.listen(FriendsManager::singleton().giftsCounted, whileThere(tellRules));
    ItemAnswers::singleton().redEnvelopes = [] {
        return int(CRedEnvelopesManager::singleton().getValidOrdinaryGiftNum());
    };
});
