/*
 * Puts the player into four situations and checks where the name of a place leads and what the
 * map's menu offers. Whereabouts::be first moves his castle by messages from the server and then
 * turns the view to the map that he looks at. Small helpers build a name as a letter, a trend or a
 * chat line shows it and give back its text and its tap. The tests then read the current server,
 * the centre of the view and the menu's buttons.
 */
#include "Config/Dominion.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Chat/ChatFunction.h"
#include "Logic/Map/MapRules.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Map/MapMsg.h"
#include "Protocol/Social/ChatMsg.h"
#include "Tests/UI/Probe.h"
#include "UI/Chat/ChatFunctionText.h"
#include "UI/Empire/CWorldTrendUI.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Mail/CMailUI.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Map/MapWays.h"

// His kingdom, the map on which his castle stands and the one that he looks at are three things. Whatever names a place or
// offers something there is asked from each of these situations.
namespace {

// Dividing a server by kServersPerMap gives its map, so kLeagueWar lies on map 1 and kEmperorWar
// on map 2.
constexpr int kLeagueWar = KingdomMap::kServersPerMap, kEmperorWar = 2 * kLeagueWar, kNextDoor = 2;

struct Situation {
    const char* name;
    int castle, seen; // servers; 0: his own
};
constexpr Situation kSituations[] = {
    {"at home", 0, 0},
    {"another kingdom's map", 0, kNextDoor},
    {"the leagues' war", kLeagueWar, kLeagueWar},
    {"the war for the crown", kEmperorWar, kEmperorWar}};

class Whereabouts : public ScreenTest {
protected:
    // His own server is 1 from here on, which is why the tests read 1 wherever a situation or a
    // place says 0.
    Whereabouts()
    {
        enterSample();
        GetMainPlayer()->setServerId(1); // as the login server tells
        ScreenOpeners::singleton();
        view.show();
        run(0.1);
    }
    // The view is a singleton and would stay open for the next test.
    ~Whereabouts() override { view.close(); }
    void be(const Situation& situation)
    {
        // A whole division: 0 at home, 1 and 2 in the wars. It also shifts the castle's column, to
        // 630, 631 or 632.
        const int64_t war = situation.castle / KingdomMap::kServersPerMap;
        server.push(CMSG_SYN_ATTRIBUTE_CHANGE{.attributeNumber = kAttrMap, .value = war});
        server.push(CMSG_NOTIFY_OWNER_CASTLE{.tileX = uint16_t(630 + war), .tileY = 630});
        run(1);
        // Goes there after the castle's messages have had their second. Column 600 is 18 away from
        // the 618 of the letters, so a tap that leads nowhere can be told from one that arrives.
        goToPlace({situation.seen, 600, 640});
        run(1);
    }
    KingdomMapView& view = KingdomMapView::singleton();
    KingdomMap& map = KingdomMap::singleton();
};

struct NamedPlace {
    std::string text;
    std::function<void()> tap;
};

// The tap holds its own copy of the cell's pointer, so that the cell still lives when the test
// taps after this function has returned.
NamedPlace inLetter(int server, int x, int y)
{
    constexpr char kText[] = "m_pTextDestination";
    const auto cell = makeCell<IBaseUIComponent>("ui/city_watchtower_list_1.csb");
    CMailUI::SetPositionLabel(cell->ui, kText, "watchtower_to", server, x, y);
    return {Probe(cell.get()).text(kText), [=] { Probe(cell.get()).click(kText); }};
}

NamedPlace inTrend(int dominion)
{
    const auto cell = makeCell<CWorldTrendDetailUI>();
    cell->show({.dominionId = dominion});
    return {Probe(cell.get()).text("m_pTextTargetCoord"), [cell] {
                Probe(cell.get()).click("m_pTextTargetCoord");
            }};
}

// The line carries nothing but the extension, so text and action come from its JSON alone.
NamedPlace inChat(const std::string& extension)
{
    ChatHistory line;
    line.strExtend = extension;
    const ChatFunctionText told = createFunctionFromJson(line);
    return {told.text.text, told.action};
}

} // namespace

TEST_F(Whereabouts, ATapLeadsToThePlaceThatIsNamedOrNowhere)
{
    constexpr int kFort = 3, kCity = 5001, kCrownCity = 6001;
    // An unknown id gives an empty place instead of reading through null.
    const auto dominion = [](int id) {
        const auto* row = CDominionConfig::singleton().getConfig(id);
        return row ? placeOf(*row) : MapPlace();
    };
    // For id 3 this makes {"type":11,"dominion_id":3}.
    const auto won = [](int id) { return R"({"type":11,"dominion_id":)" + std::to_string(id) + "}"; };
    const struct {
        const char* name;
        MapPlace place; // 0: in his own kingdom
        std::function<NamedPlace()> make;
    } places[] = {
        {"letter from home", {0, 618, 640}, [] { return inLetter(0, 618, 640); }},
        {"letter from next door", {kNextDoor, 618, 640}, [] { return inLetter(kNextDoor, 618, 640); }},
        {"letter from a war", {kLeagueWar, 618, 640}, [] { return inLetter(kLeagueWar, 618, 640); }},
        {"fight for a fort", dominion(kFort), [] { return inTrend(kFort); }},
        {"fight for a war's city", dominion(kCity), [] { return inTrend(kCity); }},
        {"a fort is won", dominion(kFort), [&] { return inChat(won(kFort)); }},
        {"a war's city is won", dominion(kCity), [&] { return inChat(won(kCity)); }},
        {"a city of the other war is won", dominion(kCrownCity), [&] { return inChat(won(kCrownCity)); }}};
    for (const auto& situation : kSituations)
        for (const auto& [name, place, make] : places) {
            SCOPED_TRACE(std::string(situation.name) + ": " + name);
            // Comes before the name is made, since its text and its tap may depend on where he is.
            be(situation);
            ASSERT_EQ(map.getCurrentServer(), situation.seen ? situation.seen : 1);
            const NamedPlace named = make();
            const bool saysWar = named.text.find("Event map") != std::string::npos;
            if (named.text.find(':') != std::string::npos) { // else it has a name
                EXPECT_EQ(saysWar, KingdomMap::isEventMap(place.server)) << named.text;
            }
            named.tap();
            run(1);
            // A tap may lead only to the map on which his castle stands. At home his castle is on
            // map 0, so a letter from a war, on map 1, leads nowhere; in the leagues' war both are
            // 1 and it leads there.
            const bool isOnHisMap =
                place.server / KingdomMap::kServersPerMap == situation.castle / KingdomMap::kServersPerMap;
            const int there = place.server ? place.server : 1;
            // Either the place's own server or, if the tap leads nowhere, the one that he was
            // looking at before.
            EXPECT_EQ(map.getCurrentServer(), isOnHisMap ? there : situation.seen ? situation.seen : 1);
            EXPECT_EQ(view.getCenterPos().distance(place.tile) < 2, isOnHisMap);
        }
}

TEST_F(Whereabouts, WhatBelongsToHisKingdomIsOfferedThereOnly)
{
    constexpr int kGnome = 10903, kFree = 600; // an item, and a column without anything
    // Called for its effect: the manager has to be there when the item comes.
    ItemManager::singleton();
    server.push(CMSG_ITEM_INFO{.items = {{kGnome, 1}}});
    const struct {
        const char* button;
        std::vector<int> seen; // servers on whose map it is offered
    } offers[] = {
        {"cart", {0, kLeagueWar, kEmperorWar}}, // move the castle
        {"tent", {0, kLeagueWar, kEmperorWar}},
        {"flag", {0}}, // put something up
        {"skull", {0}},
        {"ship", {kNextDoor}}}; // move to this kingdom
    for (const auto& situation : kSituations) {
        be(situation);
        EXPECT_EQ(MapRules::isAtHome(), !situation.seen) << situation.name;
        view.openMenuAt(kFree, 640);
        // A button has to be in the menu exactly when the seen server is in its list: next door
        // there is the ship and none of the other four.
        for (const auto& [button, seen] : offers)
            EXPECT_EQ(
                view.findForGuide(std::string("menu/") + button) != nullptr,
                std::ranges::count(seen, situation.seen) == 1)
                << situation.name << ": " << button;
    }
}
