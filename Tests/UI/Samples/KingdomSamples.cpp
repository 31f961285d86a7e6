/*
 * Registers a table of named samples for the kingdom map, the emperor's offices and the news. Most
 * entries hold a function that opens one dialog and returns it; where a screen needs data, the
 * function first passes server messages to tell. The widgetSample entries get a holder node
 * instead and put a single widget into it.
 */
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Protocol/City/SoldierMsg.h"
#include "Protocol/Lord/HeroMsg.h"
#include "Protocol/Wars/EmperorWarMsg.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Empire/CWorldTrendUI.h"
#include "UI/Empire/EmperorHonourUI.h"
#include "UI/Empire/ForceMemberPage.h"
#include "UI/Foundation/Tips/GuildTrapTroopTipbox.h"
#include "UI/Map/Placement/PlaceUseItem.h"
#include "UI/March/CrusadeAnubisUI.h"
#include "UI/March/ExpeditionChoiceHeroUI.h"
#include "UI/Soldier/ExpeditionSoldierItem.h"

// What the kingdom map knows beside castles and marches: guardians, offices, the news.

static constexpr int64_t kGuardian = 67001;

// Tells six heroes whose level and grade follow from their id: hero 3 gets level 8 and grade 3,
// hero 12 level 17 and grade 12.
static void tellHeroes()
{
    CMSG_HERO_INFO heroes;
    for (const int id : {1, 2, 3, 4, 8, 12})
        heroes.heroes.push_back({.heroId = id, .level = 5 + id, .grade = int8_t(id)});
    tell(heroes);
}

// Takes the data by its concrete type, so the samples can pass {} or name only the fields they
// change.
static EmperorHonourUI* openCourt(EmperorHonourUIData data)
{
    return showUniqueDialog<EmperorHonourUI>(data);
}

static const Samples s_kingdom({
    {"march hero choice",
     [] {
         tellHeroes();
         // Heroes 1 and 3 must be among those tellHeroes has just told. Two are chosen out of a
         // maximum of three.
         return showUniqueDialog<ExpeditionChoiceHeroUI>({.heroes = {1, 3}, .maximum = 3});
     }},
    widgetSample(
        "march soldiers",
        [](Node& holder) {
            // makeCell may give null; the holder then stays without a row.
            if (const auto row = makeCell<ExpeditionSoldierItem>()) {
                row->show({1002, 1200});
                row->setPosition({-360, -70});
                holder.addChild(row);
            }
        }),
    {"map guardian",
     [] {
         // The guardian takes its serverId from this same map, so it stands on the server the map
         // is showing. Its end time lies ahead of server time, and its objectId must be the id the
         // dialog is opened with.
         KingdomMap& map = KingdomMap::singleton();
         map.enableSync();
         tell(CMSG_ALIEN_SYNC{
             .aliens =
                 {{.objectId = kGuardian,
                   .invasionId = 10011,
                   .tileX = 628,
                   .tileY = 640,
                   .hpRemaining = 5500,
                   .endTime = SSTimer::getServerTime() + 3000}},
             .serverId = uint32_t(map.getCurrentServer())});
         return showUniqueDialog<CrusadeAnubisUI>(kGuardian);
     }},
    {"map put up",
     [] {
         return showUniqueDialog<PlaceUseItem>({624, 640});
     }},
    {"kingdom news", [] { return showUniqueDialog<CWorldTrendUI>(); }},
    {"emperor offices", [] { return openCourt({}); }},
    {"emperor appoints",
     [] {
         return openCourt(
             {.mode = EmperorHonourUIData::Appoint, .page = EmperorHonourUIData::Servers, .target = 2});
     }},
    {"emperor history", [] { return openCourt({.page = EmperorHonourUIData::Emperors}); }},
    {"emperor city", [] { return showUniqueDialog<DominionState2UI>(6001); }},
    widgetSample(
        "emperor force",
        [](Node& holder) {
            if (const auto page = makeCell<ForceMemberPage>()) {
                page->setPosition({-350, -500});
                holder.addChild(page);
            }
        }),
    widgetSample(
        "caravan plundered",
        [](Node& holder) {
            // The holder goes to create itself, so nothing is added to it here, and play runs only
            // if a box was made.
            if (const auto box = GuildTrapTroopTipbox::create(GuildTrapTroopTipbox::PlunderWon, holder))
                box->play();
        }),
});
