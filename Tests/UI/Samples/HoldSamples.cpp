/*
 * Registers sample screens for the holds, the bank and the wishing pool. sampleHolds lays the
 * common ground by telling the buildings and the state of the holds; invest and wishes call it
 * first and add their own message. Dialogs open after the data is told. Times are offsets from the
 * server clock, so the age of a hold's output and the time left at the bank do not depend on the
 * day.
 */
#include "Base/SSTimer.h"
#include "Logic/City/CBankManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CBuildingFortressManager.h"
#include "Logic/City/CWishPoolManager.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Bank/BankInfoDetailUI.h"
#include "UI/Bank/BankInfoUI.h"
#include "UI/City/CWishPoolUI.h"
#include "UI/Fortress/BuildingFortressEventUI.h"
#include "UI/Fortress/BuildingFortressInfoUI.h"
#include "UI/Fortress/BuildingFortressLvUpUI.h"
#include "UI/Fortress/BuildingFortressManagerUI.h"

namespace {

// Tells ordinary buildings and four holds, 100 to 103, each with another level and areaState. The
// entries below pick their hold by these numbers.
void sampleHolds()
{
    CBuildingDataManager::singleton();
    CBuildingFortressManager::singleton();
    const int64_t begin = SSTimer::getServerTime() - 4000;
    // The kind doubles as the position, so each kind can appear once. Any state but zero also gets
    // 5000 seconds left: only hold 102 is at work.
    const auto hold = [&](int16_t kind, int16_t level, int8_t happy, int8_t state = 0) {
        return MSG_BUILDING_INFO{
            .position = kind,
            .kind = kind,
            .level = level,
            .outputStartTime = begin,
            .secondsLeft = state ? 5000 : 0,
            .state = state,
            .areaState = happy};
    };
    tell(CMSG_BUILDING_INFO{
        .buildings = {
            {.position = 1, .kind = 1, .level = 8},
            {.position = 10, .kind = 10, .level = 1},
            {.position = 24, .kind = 24, .level = 3},
            hold(100, 4, 4),
            hold(101, 3, 1),
            hold(102, 2, 2, 2),
            hold(103, 1, 0)}});
    CMSG_CPART_BUILD_DATA_INFO info{
        .lastTaxTime = begin,
        .battleReportId = 1,
        .lastEventTime = begin,
        .usedCapacity = 3330,
        .capacity = 10'000};
    // The question of hold 100 is number 101, the pair that "hold asks" hands to its dialog.
    info.events[101] = 1;
    info.questions[100] = 101;
    info.rewards[10001] = 2;
    tell(info);
}

// leftSec counts from now, and a negative value puts the end in the past: -10 makes an investment
// that ended ten seconds ago.
void invest(int gold, int plan, int64_t leftSec)
{
    sampleHolds();
    CBankManager::singleton();
    tell(CMSG_INVEST_INFO{
        .goldAmount = gold,
        .planIndex = uint8_t(plan),
        .investEndTime = SSTimer::getServerTime() + leftSec,
        .bankLevel = 1});
}

// Opens the pool with the given number of free wishes; zero gives the screen where wishes cost
// gold.
Node* wishes(int free)
{
    sampleHolds();
    CWishPoolManager::singleton();
    tell(CMSG_WISHINGPOOL_INFO{.info = {3, free, 1}});
    return showUniqueDialog<CWishPoolUI>();
}

} // namespace

static const Samples s_holds({
    {"holds",
     [] {
         sampleHolds();
         return showUniqueDialog<BuildingFortressManagerUI>();
     }},
    {"levels of holds",
     [] {
         sampleHolds();
         auto* screen = showUniqueDialog<BuildingFortressManagerUI>();
         // The second page is reached by a click, as a player would do it; if no widget has this
         // name, the first page stays.
         if (auto* tab = screen->ui.reader.FindWidget("m_pBtnUpgrade")) tab->click();
         return screen;
     }},
    {"hold to improve",
     [] {
         sampleHolds();
         return showUniqueDialog<BuildingFortressLvUpUI>({100});
     },
     {},
     true},
    {"hold",
     [] {
         sampleHolds();
         return showUniqueDialog<BuildingFortressLvUpUI>({100, true});
     },
     {},
     true},
    {"hold to be won",
     [] {
         sampleHolds();
         return showUniqueDialog<BuildingFortressInfoUI>(103);
     },
     {},
     true},
    {"hold asks",
     [] {
         sampleHolds();
         return showUniqueDialog<BuildingFortressEventUI>({100, 101});
     },
     {},
     true},
    {"bank",
     [] {
         invest(500, 1, 40'000);
         return showUniqueDialog<BankInfoUI>();
     }},
    {"bank takes gold",
     [] {
         // No gold and no time left: the state before anything is invested.
         invest(0, 0, 0);
         return showUniqueDialog<BankInfoDetailUI>(0);
     }},
    {"gold grows",
     [] {
         invest(500, 1, 40'000);
         return showUniqueDialog<BankInfoDetailUI>(1);
     }},
    {"gold has grown",
     [] {
         // The same 500 gold and plan as in "gold grows", but the end has passed.
         invest(500, 1, -10);
         return showUniqueDialog<BankInfoDetailUI>(1);
     }},
    {"free wishes", [] { return wishes(3); }},
    {"wishes for gold", [] { return wishes(0); }},
    {"how many wishes",
     [] {
         // The pool opens first and its node is dropped; the sample returns the window opened
         // after it.
         wishes(3);
         return showUniqueDialog<FreeWishCountUI>({3});
     }},
});
