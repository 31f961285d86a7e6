// What the family gives arrives, wherever the player has gone since he asked for it.
#include "Config/Xml/Wife.h"
#include "Logic/Wife/WifeDataManager.h"
#include "UI/Foundation/Rewards/RewardEffect.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/Rewards/TellReward.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/Tips/TextSysTips.h"
#include "UI/Foundation/WhileThere.h"
#include "UI/Wife/WifeHuntUI.h"
#include "UI/Wife/WifeMainViewUI.h"

template <class Host>
static void playPaidGame(int wife) // for who still waits for it; else it waits for him
{
    const auto* host = Host::_getDialog();
    if (isStillThere() && host && host->isVisible() &&
        host->getWifeId() == wife) // he may visit another by now
        showUniqueDialog<Host>()->play(wife);
    else
        CSystemTip::showTid("family_game_waits");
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
        if (isElsewhere()) return tellReward(gifts);
        RewardEffect::singleton().showRewardCustomise(gifts, title, RewardEffect::Rays::On);
    });
}

static void showCatch(const SHuntResult& hunt)
{
    if (isTaken<WifeHuntUI>(hunt)) return;
    if (hunt.score) return showGifts(hunt.items, tr("wife_game_hunt_10", hunt.score));
    if (hunt.items.empty()) return;
    showAfterHearts([gifts = toRewards(hunt.items)] { RewardEffect::singleton().showNewReward(gifts); });
}

static bool isSeen(int wife) // hearts rise beside her, or the game shows what it has brought
{
    const auto* home = WifeMainViewUI::_getDialog();
    const auto* hunt = WifeHuntUI::_getDialog();
    return (home && home->isVisible() && home->getWifeId() == wife) ||
        (hunt && hunt->getGame() && hunt->getWifeId() == wife);
}

static const Opener s_family([](ScreenOpeners& open) {
    open.listen(wives().favourGained, [](int wife, int points) {
        const auto* row = WifeXml::singleton().getHeadByKey(wife);
        if (row && !isSeen(wife)) TextSysTips::singleton().show({"family_favour_won", tr(row->Name), points});
    });
    open.listen(wives().itemsGot, [](const auto& items) { showGifts(items, tr("wife_get_reward")); });
    open.listen(wives().gameStarted, playPaidGame<WifeMainViewUI>);
    open.listen(wives().huntStarted, playPaidGame<WifeHuntUI>);
    open.listen(wives().gameRewarded, [](const SGameReward& reward) {
        if (!isTaken<WifeMainViewUI>(reward) && !isTaken<WifeHuntUI>(reward))
            showGifts(reward.items, tr("wife_get_reward"));
    });
    open.listen(wives().huntRewarded, showCatch);
});
