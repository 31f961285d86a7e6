#include "Config/Global.h"
#include "Logic/Friends/CSocialityManager.h"
#include "Logic/Friends/FriendsManager.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Rewards/RewardEffect.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Texts/BBRichText.h"
#include "UI/Friends/PlayerMenu.h"

static const Opener s_friends([](ScreenOpeners& open) {
    BBRichText::addClickPlayEvent([](uint64_t player) { lookAtPlayer(player, 0); }); // whom any text names
    open.listen(FriendsManager::singleton().rewardCame, [](const std::vector<NumberValue>& items) {
        if (!items.empty()) RewardEffect::singleton().showNewReward(toRewards(items));
    });
    open.listen(FriendsManager::singleton().giftsCounted, [](int received) {
        const auto& rules = CGlobalConfig::singleton().GameFriend;
        showUniqueDialog<CHelpUI>({"friend_text_info_help1", rules.send, rules.get, received});
    });
    open.listen(CSocialityManager::singleton().rewardCame, [](const std::vector<NumberValue>& items) {
        RewardEffect::singleton().showNewReward(toRewards(items));
    });
});
