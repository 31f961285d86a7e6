#include "UI/Foundation/Rewards/RewardEffect.h"

#include "Engine/App/View.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Bag/ItemManager.h"
#include "UI/Foundation/Notices/News.h"
#include "UI/Foundation/Rewards/HeldRewards.h"
#include "UI/Foundation/Rewards/NewRewardEffect.h"
#include "UI/Foundation/Rewards/RewardCell.h"
#include "UI/Foundation/Rewards/TellReward.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/UIManager.h"

static constexpr size_t kMostWaiting = 50, kMostFlying = 100; // more than anybody looks at

// Where the next ones fly: below those that are still there.
static float topOfFlight(const Node& layer, float height)
{
    constexpr float kFromTop = 300; // clear of the lists that most rewards are taken from
    const float view = layer.getContentSize().h;
    const float first = std::min(view, std::max(view - kFromTop, height)); // many begin higher
    float top = first;
    for (const auto& flying : layer.getChildren())
        if (dynamic_cast<const RewardCell*>(flying.get())) top = std::min(top, flying->getPosition().y);
    return top < height ? first : top;
}

// Each comes in from the right, stays for a moment, and leaves to the left, a little later than the one above it.
void RewardEffect::showReward(const Rewards& rewards, const std::function<void()>& done)
{
    constexpr float kMoveSec = 0.2f, kBetweenSec = 0.1f, kReadSec = 0.25f;
    Widget* layer = UIManager::singleton().getEffectLayer();
    if (!layer) return;
    if (layer->getChildren().size() + rewards.size() > kMostFlying) {
        if (done) done();
        return;
    }
    needNoTip(rewards);
    const Size view = layer->getContentSize();
    float top = 0;
    for (size_t i = 0; i < rewards.size(); ++i) {
        const auto cell = RewardCell::createCell();
        if (!cell) return;
        cell->setInfo(rewards[i]);
        const Size size = cell->getContentSize();
        if (!i) top = topOfFlight(*layer, float(rewards.size()) * size.h);
        const float y = top - float(i + 1) * size.h, late = float(i) * kBetweenSec;
        cell->setPosition({view.w, y});
        layer->addChild(cell);
        const bool isLast = i + 1 == rewards.size();
        cell->runAction(act::sequence(
            act::delay(late), act::moveTo(kMoveSec, {(view.w - size.w) / 2, y}), act::delay(0.5f),
            act::callWith([this, reward = rewards[i]](Node& node) { shown(reward, node); }),
            act::delay(1 + kReadSec * float(rewards.size() - 1)), act::moveTo(kMoveSec, {-size.w, y}),
            act::call([done = isLast ? done : nullptr] {
                if (done) done();
            }),
            act::delay(late), act::removeSelf()));
    }
}

void RewardEffect::showNewReward(const Rewards& rewards, SetUp setUp, int autoCloseSec)
{
    needNoTip(rewards);
    if (NewRewardEffect::_getDialog()) {
        if (m_waiting.size() < kMostWaiting) m_waiting.push_back({rewards, std::move(setUp)});
        return;
    }
    if (View::singleton().getTextInput()) // he writes: it waits, as news do
        return tellNews(News::Purchase, [=, this]() -> IUniqueDialog* {
            needNoTip(rewards, -1); // counted above
            showNewReward(rewards, setUp, autoCloseSec);
            return nullptr;
        });
    auto* dialog = showUniqueDialog<NewRewardEffect>(rewards);
    if (!dialog) return;
    constexpr float kLow = 90; // what was just told stays readable below the window
    if (auto* tip = CSystemTip::_getDialog())
        tip->updatePanelPosition({dialog->getContentSize().w / 2, kLow});
    if (setUp) setUp(*dialog);
    dialog->setAutoCloseDelayTime(autoCloseSec);
}

void RewardEffect::showRewardCustomise(
    const Rewards& rewards, const std::string& title, Rays rays, SetUp setUp)
{
    showNewReward(rewards, [=](NewRewardEffect& dialog) {
        dialog.setTitleText(title);
        dialog.setEffect(rays == Rays::On);
        if (setUp) setUp(dialog);
    });
}

bool RewardEffect::showNextReward()
{
    if (m_waiting.empty()) {
        if (const auto allClosed = std::exchange(m_allClosed, nullptr)) allClosed();
        return false;
    }
    const SWaiting next = std::move(m_waiting.front());
    m_waiting.pop_front();
    needNoTip(next.rewards, -1); // counted when it began to wait
    showNewReward(next.rewards, next.setUp);
    return true;
}

// What the bag's items and boxes gave

static void showGains(const SRewards& gains)
{
    Rewards rewards;
    for (const auto& gain : gains.rewards)
        rewards.push_back({.type = RewardInfo::Type(gain.kind), .id = gain.id, .count = gain.count});
    if (gains.inDialog)
        tellReward(rewards);
    else
        RewardEffect::singleton().showReward(rewards);
}

static const Opener s_rewards([](ScreenOpeners& open) {
    open.listen(ItemManager::singleton().rewardsCame, showGains);
});
