/*
 * Registers sample screens for heroes, souls, soldiers, research, the bag and its shops. The
 * helpers in the unnamed namespace tell the state that a group of screens shares, and the table
 * then opens a dialog on top of it. Ids link the two halves: a dialog opened for a hero, soul or
 * study counts on the helper having told that same id. Times are given as seconds from now, so
 * running work has the same time left whenever the sample is opened. Entries without a helper open
 * their dialog straight away.
 */
#include "Logic/Hero/CSoulManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/Science/CScienceManager.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Logic/Store/DragonShopManager.h"
#include "Protocol/City/ScienceMsg.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Bag/CBagItemShopAllUI.h"
#include "UI/Bag/UsedItemInBatches.h"
#include "UI/Hero/HeroDetailUI.h"
#include "UI/Hero/HeroHeadIcon.h"
#include "UI/Hero/HeroIntroductionUI.h"
#include "UI/Hero/HeroSourceUI.h"
#include "UI/Hero/HeroStorageUI.h"
#include "UI/Hero/HeroUpgreadItemUI.h"
#include "UI/Hero/SoulScreens.h"
#include "UI/Lord/CRoleUI.h"
#include "UI/Lord/ChangeRoleNameUI.h"
#include "UI/Science/CScienceInfoUI.h"
#include "UI/Science/CScienceMainUI.h"
#include "UI/Science/ScienceTreeSkill.h"
#include "UI/Soldier/CFariyProduceUI.h"
#include "UI/Soldier/CFariyReliveUI.h"
#include "UI/Soldier/CSoldierInfoUI.h"
#include "UI/Soldier/HideSoldierUI.h"
#include "UI/Soldier/SoldierCells.h"
#include "UI/Soldier/SoldierLevelUp.h"
#include "UI/Store/CBuyResourceUI.h"

namespace {

// Tells two heroes and their souls, opens the details of one and changes to the wanted tab. Only
// heroes 1 and 12 are told, so id should be one of them.
Node* hero(int id, HeroDetailUI::LabelType tab)
{
    HeroDataManager::singleton().OnGameReloaded(); // with this sample's tables
    // Soul records go out before the heroes. Each key is repeated as the first field of its
    // record.
    CMSG_SYNC_HERO_SOUL souls;
    souls.embedded[1] = {1, 10801, 2};
    souls.embedded[2] = {2, 10805, 3};
    tell(souls);
    tell(CMSG_HERO_INFO{
        .heroes = {
            {{.heroId = 1, .level = 12, .experience = 6100, .grade = 5},
             {.heroId = 12, .level = 20, .experience = 21000, .grade = 13, .souls = {{1, 2}}}}}});
    auto* screen = showUniqueDialog<HeroDetailUI>(id);
    // Calls the tab handler itself instead of clicking a widget, and skips it if no dialog was
    // opened.
    if (screen) screen->onLabelChanged(tab);
    return screen;
}

// Tells one embedded soul, 101, and two in the bag, 105 and 106. The entries below use these ids:
// 101 as the worn soul and the one to upgrade, 105 as the one chosen in exchange.
void tellSouls()
{
    CSoulManager::singleton();
    CMSG_SYNC_HERO_SOUL souls;
    souls.embedded[101] = {101, 10801, 2};
    souls.bag[105] = {105, 10804, 1};
    souls.bag[106] = {106, 10801, 1};
    tell(souls);
}

// Tells the studied levels and what is being studied. Zero means that nothing runs, and the time
// left is then zero too; study(202) leaves 45 seconds. 202 is not among the levels, so it runs as
// a study without a level so far.
void study(int running)
{
    CScienceManager::singleton();
    // The cast is needed because braces do not allow an int to narrow to int16_t silently.
    tell(CMSG_SCIENCE_INFO{
        .runningId = int16_t(running),
        .secondsLeft = running ? 45 : 0,
        .levels = {{101, 3}, {102, 1}, {201, 1}}});
}

// Tells the army, the injured and, if asked, running work. A zero leaves that queue empty:
// sampleSoldiers(45) only trains, sampleSoldiers(0, 45) only heals.
void sampleSoldiers(int64_t trainingSec = 0, int64_t healingSec = 0)
{
    LogicNewSoldier::singleton();
    CMSG_SYS_SOLDIER_INFO all;
    // The first element spells out std::pair and so fixes the type of the list; the plain braces
    // after it would not compile without that.
    for (const auto& [id, count] : {std::pair(1002, 1200), {2002, 600}, {4003, 900}, {8001, 150}})
        all.soldiers.push_back({id, count});
    // The injured are told in either case, so the hospital has somebody to show even when no
    // healing runs.
    all.injured.push_back({1, 60});
    all.injured.push_back({4, 1240});
    // Read once, so that both ends are counted from the same moment.
    const int64_t now = SSTimer::getServerTime();
    // A training entry carries its own end, whereas healing below has one healEndTime for the
    // whole message.
    if (trainingSec) all.training.push_back({1, 50, now + trainingSec});
    // The comma keeps both assignments under the one condition; a semicolon in its place would set
    // healEndTime even when nobody heals.
    if (healingSec) all.healing.push_back({2, 30}), all.healEndTime = now + healingSec;
    tell(all);
}

} // namespace

static const Samples s_growth({
    {"hero list", [] { return showUniqueDialog<HeroStorageUI>(); }},
    {"hero introduction", [] { return showUniqueDialog<HeroIntroductionUI>(5); }},
    {"hero pieces from", [] { return showUniqueDialog<HeroQualitySourceUI>(5); }},
    {"hero pieces", [] { return showUniqueDialog<HeroChipInfoUI>(10405); }},
    {"barracks level", [] { return showUniqueDialog<CSoldierLvUpTip>({.building = 28, .level = 8}); }},
    {"soldiers compared",
     [] { return showUniqueDialog<SoldierLevelUpInfoUI>({.current = 1002, .next = 1003}); }},
    {"hero skill", [] { return showUniqueDialog<HeroSkillInfoUI>({.position = 0, .id = 11, .level = 2}); }},
    {"hero joins", [] { return showUniqueDialog<HeroShowUI>(8); }},
    {"hero story", [] { return showUniqueDialog<HeroLegendUI>(8); }},
    {"hero books", [] { return showUniqueDialog<HeroUpgreadItemUI>(1); }},
    {"hero book for whom", [] { return showUniqueDialog<HeroAddExpUI>(10420); }},
    widgetSample(
        "hero head",
        [](Node& holder) {
            // A bare widget has no dialog to return, so it is hung on the holder that widgetSample
            // passes in.
            const auto icon = HeroHeadIcon::create(12, 5, 20, 13);
            icon->setArmyPercent(60);
            holder.addChild(icon);
        }),
    {"training",
     [] {
         sampleSoldiers();
         return showUniqueDialog<CFariyProduceUI>();
     }},
    {"training runs",
     [] {
         // One batch of 50 that ends 45 seconds from now.
         sampleSoldiers(45);
         return showUniqueDialog<CFariyProduceUI>();
     }},
    {"hospital",
     [] {
         sampleSoldiers();
         return showUniqueDialog<CFariyReliveUI>();
     }},
    {"hospital heals",
     [] {
         // The leading zero keeps the training queue empty, so only the healing runs.
         sampleSoldiers(0, 45);
         return showUniqueDialog<CFariyReliveUI>();
     }},
    {"soldier info", [] { return showUniqueDialog<CSoldierInfoUI>(2002); }},
    {"soldier skill", [] { return showUniqueDialog<CSoldierSkillInfoUI>(2); }},
    {"lord", [] { return showUniqueDialog<CRoleUI>(); }},
    {"patrol", [] { return showUniqueDialog<HideSoldierUI>(); }},
    {"who goes on patrol", [] { return showUniqueDialog<HideSoldierSettingUI>(); }},
    {"new name", [] { return showUniqueDialog<ChangeRoleNameUI>(); }},
    {"souls for a place",
     [] {
         tellSouls();
         return showUniqueDialog<SoulUse>({.hero = 12, .slot = 3});
     }},
    {"another soul",
     [] {
         // The worn soul has to be the embedded one that tellSouls has just told.
         tellSouls();
         return showUniqueDialog<SoulChange>({.hero = 12, .slot = 0, .worn = 101});
     }},
    {"soul exchange",
     [] {
         tellSouls();
         SSoulExchange exchange;
         // 101 is embedded and 105 lies in the bag, so the exchange is between a worn soul and a
         // spare one.
         exchange.hero = 12, exchange.worn = 101, exchange.chosen = 105;
         return showUniqueDialog<SetHeroSoulCheckUI>(exchange);
     }},
    {"soul upgrade",
     [] {
         tellSouls();
         return showUniqueDialog<SoulUpgrade>(101);
     }},
    {"academy", [] { return showUniqueDialog<CScienceMainUI>(); }},
    {"research levels", [] { return showUniqueDialog<ScienceUpgradTipUI>({101}); }},
    {"bag", [] { return showUniqueDialog<CBagItemShopAllUI>(CBagItemShopAllUI::kBag); }},
    {"item shop", [] { return showUniqueDialog<CBagItemShopAllUI>(CBagItemShopAllUI::kShop); }},
    {"goods of the camel in the bag",
     [] {
         DragonShopManager::singleton();
         // Two shops, with four goods in the first and three in the second. Only good 12 sets more
         // than its first field.
         tell(CMSG_SYS_CAMEL_SHOP_INFO{
             .refreshCount = 1, .shops = {{1, {{2}, {7}, {10}, {12, 0, 1}}}, {2, {{3}, {6}, {11}}}}});
         return showUniqueDialog<CBagItemShopAllUI>(CBagItemShopAllUI::kDragonShop);
     }},
    {"league shop in the bag",
     [] { return showUniqueDialog<CBagItemShopAllUI>(CBagItemShopAllUI::kLeagueShop); }},
    {"shop of resources",
     [] { return showUniqueDialog<CBuyResourceUI>({.attribute = kAttrFood, .amount = 25'000}); }},
    {"use items", [] { return showUniqueDialog<UsedItemInBatches>({.itemId = 10001}); }},
    {"use items for a level",
     [] {
         // most is a function and not a number; here it answers 5 at every call.
         return showUniqueDialog<UsedItemInBatches>(
             {.preview = UseParams::LordExp, .itemId = 10001, .most = [] { return 5; }});
     }},
    {"choose from a box", [] { return showUniqueDialog<ChooseItemInBatches>(10010); }},
    {"choose soldiers", [] { return showUniqueDialog<ChooseSoldierInBatches>(10501); }},
    {"pieces", [] { return showUniqueDialog<NormalPieceComposeUI>(10904); }},
    {"soul pieces", [] { return showUniqueDialog<SoulPieceComposeUI>(10909); }},
    {"hero level", [] { return hero(12, HeroDetailUI::kLevel); }},
    {"hero skills", [] { return hero(1, HeroDetailUI::kSkills); }},
    {"hero souls", [] { return hero(12, HeroDetailUI::kSouls); }},
    {"research tree",
     [] {
         study(202);
         return showUniqueDialog<CScienceInfoUI>();
     }},
    {"research needs",
     [] {
         // Nothing runs here, and 105 is not among the told levels, so the window shows a study
         // that has not been started.
         study(0);
         return showUniqueDialog<ScienceTreeSkill_Second>(105);
     }},
    {"research running",
     [] {
         // The id told as running and the id given to the window must be the same.
         study(202);
         return showUniqueDialog<ScienceTreeSkill_First>(202);
     }},
});
