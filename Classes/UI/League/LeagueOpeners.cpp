#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/KingdomMap.h"
#include "UI/Foundation/Items/ItemAnswers.h"
#include "UI/Foundation/Notices/News.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/UIManager.h"
#include "UI/Foundation/WhileThere.h"
#include "UI/League/LeagueInfoUI.h"
#include "UI/League/LeagueJoinSearchUI.h"
#include "UI/League/LeagueJoinTipUI.h"
#include "UI/League/LeagueMainUI.h"
#include "UI/League/LeagueMemberUI.h"
#include "UI/League/LeagueViewMemberUI.h"

// The HUD's league button: home, or the way to one.
static const ScreenClasses::Open s_league = ScreenClasses::add("League", [](const std::any&) {
    constexpr int kChampionship = 2; // on its map leagues only gather for battles
    if (KingdomMap::singleton().getSelfMapType() == kChampionship)
        return ScreenClasses::openOrTell("LeagueWarRallyUI");
    if (leagues().getLeagueId()) return void(showUniqueDialog<LeagueMainUI>());
    showUniqueDialog<LeagueJoinSearchUI>();
    if (!GetMainPlayer()->getExtraAttr(kExtraLeague)) showUniqueDialog<GuildRewardTipUI>();
});

// A tip about a league waits until he is in his city and no dialog is open: on the map it would hide a fight. It waits for
// an open tip, too: who taps "Join" there would join another league than he has read of.
static void showJoinTip()
{
    auto& tips = LeagueJoinTipManager::singleton();
    if (!tips.mayShow()) return;
    const auto screens = UIManager::singleton().getOpenScreens();
    const bool isLoaded = CGameLogic::singleton().isGameState(); // before that a tutorial may begin
    const bool isInCity = UIManager::singleton().findScreen("NewCityMapUI");
    const bool isBusy = !isLoaded || !isInCity || !isNewsWelcome() ||
        std::ranges::any_of(screens, [](const IUniqueDialog* screen) { return screen->isAutoClosable(); });
    if (isBusy) return DelayCaller::callOnce(showJoinTip, 1000, "league join tip");
    showUniqueDialog<LeagueJoinTipUI>(tips.takeTip());
}

static const Opener s_openers([](ScreenOpeners& open) {
    const auto show = [](const SLeagueInfo& league) {
        if (auto* member = LeagueViewMemberUI::_getDialog()) member->closeUI(); // they told of another league
        if (auto* members = LeagueOtherMemberUI::_getDialog()) members->closeUI();
        showUniqueDialog<LeagueInfoUI>(league);
    };
    open.listen(leagues().otherLeagueCame, whileThere(show));
    open.listen(LeagueJoinTipManager::singleton().tipDue, showJoinTip);
    open.listen(
        "ALL_SCREENS_CLOSED", [] { LeagueJoinTipManager::singleton().takeTip(); }); // he is on his way
    ItemAnswers::singleton().isInLeague = [] { return leagues().isSelfInLeague(); };
    ItemAnswers::singleton().isLeagueClosed = [] { return leagues().isInBattleMap(); };
});
