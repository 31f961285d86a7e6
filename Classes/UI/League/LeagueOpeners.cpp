#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/KingdomMap.h"
#include "UI/Foundation/Items/ItemAnswers.h"
#include "UI/Foundation/Notices/News.h"
#include "UI/Foundation/ScreenOpeners.h"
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

// An open tip stays: who taps "Join" there would join another league than he has read of.
static IUniqueDialog* showJoinTip()
{
    auto& tips = LeagueJoinTipManager::singleton();
    return tips.mayShow() ? showUniqueDialog<LeagueJoinTipUI>(tips.takeTip()) : nullptr;
}

static const Opener s_openers([](ScreenOpeners& open) {
    const auto show = [](const SLeagueInfo& league) {
        if (auto* member = LeagueViewMemberUI::_getDialog()) member->closeUI(); // they told of another league
        if (auto* members = LeagueOtherMemberUI::_getDialog()) members->closeUI();
        showUniqueDialog<LeagueInfoUI>(league);
    };
    open.listen(leagues().otherLeagueCame, whileThere(show));
    open.listen(LeagueJoinTipManager::singleton().tipDue, [] { tellNews(News::Invitation, showJoinTip); });
    open.listen(
        "ALL_SCREENS_CLOSED", [] { LeagueJoinTipManager::singleton().takeTip(); }); // he is on his way
    ItemAnswers::singleton().isInLeague = [] { return leagues().isSelfInLeague(); };
    ItemAnswers::singleton().isLeagueClosed = [] { return leagues().isInBattleMap(); };
});
