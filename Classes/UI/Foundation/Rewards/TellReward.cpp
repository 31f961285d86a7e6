#include "UI/Foundation/Rewards/TellReward.h"

#include "Base/LookUp.h"
#include "Base/SSTimer.h"
#include "Net/MessageSubject.h"
#include "Net/SentRequests.h"
#include "UI/Foundation/Layouts/LayoutParts.h"
#include "UI/Foundation/Lists/TurnedPages.h"
#include "UI/Foundation/Notices/News.h"
#include "UI/Foundation/Rewards/HeldRewards.h"
#include "UI/Foundation/Rewards/RewardEffect.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/UIManager.h"

namespace {
class LastTouch final : public Single<LastTouch>, Listening {
public:
    LastTouch()
    {
        listen(UIManager::singleton().touched, [this] {
            m_before = {
                SSTimer::getTimeCountMS(), SentRequests::singleton().byTaps, getForemost(),
                TurnedPages::singleton().count};
        });
        listen(SentRequests::singleton().sent, [this](unsigned request, const std::string&) {
            m_turnedBefore[request + 1] = TurnedPages::singleton().count; // most answers have the next number
        });
    }
    // It asked for nothing, or has opened a screen or a page; or what is answered now was asked for on another page. Who
    // has rested since does nothing that could be disturbed.
    bool ledElsewhere() const
    {
        if (!m_before || SSTimer::getTimeCountMS() - m_before->atMs >= SSTimer::kPatienceMs) return false;
        const CMsg* answer = MessageSubject::singleton().getMessage();
        const auto* turned = answer ? lookUp(m_turnedBefore, answer->id()) : nullptr;
        if (turned && *turned != TurnedPages::singleton().count) return true;
        return SentRequests::singleton().byTaps == m_before->asked || openedSomething();
    }
    bool openedSomething() const
    {
        return m_before &&
            (getForemost() > m_before->foremost || TurnedPages::singleton().count != m_before->turned);
    }

private:
    struct Before {
        int64_t atMs;
        unsigned asked;
        int foremost;
        unsigned turned;
    };
    std::optional<Before> m_before;
    std::map<unsigned, unsigned> m_turnedBefore; // by the answer
};
} // namespace

static const Opener s_lastTouch([](ScreenOpeners&) { LastTouch::singleton(); });

bool isElsewhere()
{
    return LastTouch::singleton().ledElsewhere();
}

void tellReward(const Rewards& rewards)
{
    constexpr size_t kMostAtAGlance = 6;
    auto& effect = RewardEffect::singleton();
    const bool isMuch = rewards.size() > kMostAtAGlance;
    if (!isElsewhere() || (isMuch && !LastTouch::singleton().openedSomething()))
        return effect.showNewReward(rewards);
    if (!isMuch) return effect.showReward(rewards);
    needNoTip(rewards);
    tellNews(News::Gains, [=]() -> IUniqueDialog* {
        needNoTip(rewards, -1); // counted until now
        RewardEffect::singleton().showNewReward(rewards);
        return nullptr;
    });
}
