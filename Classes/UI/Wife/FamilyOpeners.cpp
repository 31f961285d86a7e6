// What the family gives arrives, wherever the player has gone since he asked for it.
#include "Logic/Wife/WifeDataManager.h"
#include "UI/Foundation/Notices/News.h"
#include "UI/Foundation/Rewards/RewardEffect.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Wife/WifeHuntUI.h"
#include "UI/Wife/WifeMainViewUI.h"

template <class Host>
static void playPaidGame(int wife)
{
    if (auto* best = WifeHuntRankUI::_getDialog()) best->closeUI(); // it was tapped at the same time
    const auto* host = Host::_getDialog();
    if (host && host->isVisible() && showUniqueDialog<Host>()->play(wife)) return;
    tellNews(News::Game, [wife]() -> IUniqueDialog* {
        if (auto* screen = showUniqueDialog<Host>()) screen->play(wife);
        return nullptr; // the game itself holds back what else there is to tell
    });
}

template <class Host>
static bool isTaken(const SGameReward& reward) // by the game that it is for
{
    const auto* host = Host::_getDialog();
    return host && host->getGame() && host->getGame()->take(reward);
}

static void showGifts(const std::vector<NumberValue>& items, const std::string& title)
{
    if (items.empty()) return;
    showAfterHearts([gifts = toRewards(items), title] {
        RewardEffect::singleton().showRewardCustomise(gifts, title, RewardEffect::Rays::On);
    });
}

static void showCatch(const SHuntResult& hunt)
{
    isTaken<WifeHuntUI>(hunt);
    if (hunt.score) return showGifts(hunt.items, tr("wife_game_hunt_10", hunt.score));
    if (hunt.items.empty()) return;
    showAfterHearts([gifts = toRewards(hunt.items)] { RewardEffect::singleton().showNewReward(gifts); });
}

static const Opener s_family([](ScreenOpeners& open) {
    open.listen(wives().itemsGot, [](const auto& items) { showGifts(items, tr("wife_get_reward")); });
    open.listen(wives().gameStarted, playPaidGame<WifeMainViewUI>);
    open.listen(wives().huntStarted, playPaidGame<WifeHuntUI>);
    open.listen(wives().gameRewarded, [](const SGameReward& reward) {
        if (!isTaken<WifeMainViewUI>(reward) && !isTaken<WifeHuntUI>(reward))
            showGifts(reward.items, tr("wife_get_reward"));
    });
    open.listen(wives().huntRewarded, showCatch);
});
