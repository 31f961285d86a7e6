#include "UI/Foundation/Rewards/TellReward.h"

#include "Net/Taps.h"
#include "UI/Foundation/Notices/News.h"
#include "UI/Foundation/Rewards/HeldRewards.h"
#include "UI/Foundation/Rewards/RewardEffect.h"

bool isElsewhere()
{
    return Taps::singleton().hasGoneOn();
}

void tellReward(const Rewards& rewards)
{
    constexpr size_t kMostAtAGlance = 6;
    auto& effect = RewardEffect::singleton();
    const bool isMuch = rewards.size() > kMostAtAGlance;
    if (!isElsewhere()) return effect.showNewReward(rewards);
    if (!isMuch) return effect.showReward(rewards);
    needNoTip(rewards);
    tellNews(News::Gains, [=]() -> IUniqueDialog* {
        needNoTip(rewards, -1); // counted until now
        RewardEffect::singleton().showNewReward(rewards);
        return nullptr;
    });
}
