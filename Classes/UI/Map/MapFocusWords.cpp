// What tutorials point at on the kingdom map, and the way to the fight for a dominion.
#include "Config/Dominion.h"
#include "Config/Monster.h"
#include "Engine/Core/Random.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/MapRules.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Map/Models/MapBaseModel.h"
#include "UI/Tutorial/CTutorialUI.h"
#include "UI/Tutorial/ScreenWords.h"

// Searches the square reaching 16 tiles each way from the centre and takes only objects that the
// view also finds by id and that wanted accepts. At equal distance the first one met stays.
// Returns null if nothing fits.
template <class Wanted>
static const MapObject* findNearest(Wanted wanted) // to the middle of the view
{
    constexpr int kAround = 16;
    const Vec2 centre = view().getCenterPos();
    const int x = int(centre.x), y = int(centre.y);
    const MapObject* nearest = nullptr;
    const auto distance = [&](const MapObject& object) { return object.tiles.centre().distance(centre); };
    KingdomMap::singleton().getObjects().eachIn(
        x - kAround, y - kAround, x + kAround, y + kAround, [&](MapObject& object) {
            if (view().findMapObj(object.id) && wanted(object) &&
                (!nearest || distance(object) < distance(*nearest)))
                nearest = &object;
        });
    return nearest;
}

static const MapObject* findFreeField(int resource)
{
    return findNearest([=](const MapObject& object) {
        const auto* field = object.as<SResourceSyncInfoBase>();
        const auto* row =
            field ? CResourceConfig::singleton().getResourceConfigInfo(field->resourceId) : nullptr;
        // An occupierId of 0 counts as free. Other kinds of object and fields without a config row
        // are passed over.
        return row && row->type == resource && !field->occupierId;
    });
}

// A type given by the step is searched alone. Without one, kIron goes before kWood whatever the
// distance: an iron field 15 tiles away wins over a wood field 2 tiles away.
static const MapObject* findResource(const ScriptStep& s)
{
    constexpr int kIron = 4, kWood = 3;
    if (const int wanted = s.number("type")) return findFreeField(wanted);
    const MapObject* best = findFreeField(kIron);
    return best ? best : findFreeField(kWood);
}

static const MapObject* findAliens(const ScriptStep&)
{
    return findNearest([](const MapObject& object) { return object.kind == MapKind::AlienCastle; });
}

static bool isAttackable(const MapObject& object)
{
    const auto* dominion = object.as<SDominionSynInfoBase>();
    return dominion &&
        LeagueDataManager::singleton().checkDominionAttackable(int(dominion->dominionConfigId), false);
}

// Returns the ring's control if it belongs to this step's element and is still running or was
// used. This holds a step to one target, where a new search at each call could jump to another
// object. A control that is not null implies a ring, so the last line may read it.
static Widget* focusOf(const ScriptStep& s) // what the ring of this step is around already
{
    const CTutorialUI* ring = CTutorialUI::_getDialog();
    const bool isOwn = ring && ring->getFocus().owner == s.element;
    Widget* control = isOwn ? ring->getFocus().control.get() : nullptr;
    return control && (control->isRunning() || ring->wasUsed(s.element)) ? control : nullptr;
}

// It may still have to come. A script goes on without what does not exist.
static StepState pointAtObject(const ScriptStep& s, int64_t id)
{
    // Without a focus the step still waits at 2999 ms and is done at 3000.
    constexpr int64_t kComesMs = 3000;
    Widget* focus = focusOf(s);
    if (!focus) focus = view().getFocus(id);
    if (focus) return pointAt(s, focus);
    return s.passedMs < kComesMs ? StepState::Waits : StepState::Done;
}

static bool isOnMap(const ScriptStep& s) // whoever closes its menu is led back to it
{
    return view().isOpen() && KingdomMap::singleton().getObjects().find(s.number("id"));
}

// The map moves on until there is one.
static StepState lookFor(const ScriptStep& s, const MapObject* (*find)(const ScriptStep&) )
{
    constexpr float kFartherTiles = 8;
    if (Widget* focus = focusOf(s)) return pointAt(s, focus);
    if (!view().isOpen()) return StepState::Lost;
    // Searching in mid-move or during a query could miss objects and would start another move on
    // top of the running one.
    if (view().isMoving() || KingdomMap::singleton().isQuerying()) return StepState::Waits;
    if (const MapObject* found = find(s)) return pointAt(s, view().getFocus(found->id));
    // Goes 8 tiles along a random axis and direction, half the reach of findNearest, so that the
    // searched squares overlap: 84 to 116 around 100, then 92 to 124 around 108.
    const float way = randomInt(0, 1) ? kFartherTiles : -kFartherTiles;
    view().focusPos(view().getCenterPos() + (randomInt(0, 1) ? Vec2{way, 0} : Vec2{0, way}), 0.5f);
    return StepState::Waits;
}

static const DominionInfo* findDominion(const ScriptStep& s)
{
    const int wanted = s.number("goToDomID");
    return CDominionConfig::singleton().getConfig(wanted ? wanted : MapRules::findNearestDominion(0, true));
}

static void focusTile(const ScriptStep& s)
{
    // Without animate a given duration is ignored and the view gets 0 seconds.
    const float seconds = s.number("animate") ? s.real("duration", 0.15f) : 0;
    view().focusPos({float(s.number("x")), float(s.number("y"))}, seconds);
}

static const ScriptAction s_focusWords[] = {
    {"WaitForMapResource", nullptr, [](auto& s) { return lookFor(s, findResource); }},
    {"WaitForMapAlliance", nullptr, [](auto& s) { return lookFor(s, findAliens); }},
    {"FocusDominionByPos", focusTile,
     [](auto& s) {
         // The tile is read anew at each call, so a dominion that arrives during the wait is still
         // found. Until then the id is 0.
         const MapObject* there = KingdomMap::singleton().getObject(s.number("x"), s.number("y"));
         return pointAtObject(s, there && there->kind == MapKind::Dominion ? there->id : 0);
     }},
    {"NearestDominion",
     [](auto& s) {
         if (const auto* dominion = findDominion(s))
             view().focusPos({float(dominion->x), float(dominion->y)}, 0.15f);
     },
     [](auto& s) {
         const auto* dominion = findDominion(s);
         const MapObject* there =
             dominion ? KingdomMap::singleton().getObject(dominion->x, dominion->y) : nullptr;
         return pointAtObject(s, there ? there->id : 0);
     }},
    {"WaitForFocusDominion", nullptr, // who was there already looks where he likes
     [](auto& s) {
         if (!view().isOpen()) return StepState::Waits;
         // At a passedMs of 0 the map was already open, so the view stays where it is. After a
         // wait of, say, 800 ms it is sent to the dominion, and the step ends without waiting for
         // that movement.
         const auto* dominion = s.passedMs ? findDominion(s) : nullptr;
         if (dominion) view().focusPos({float(dominion->x), float(dominion->y)}, 0.15f);
         return StepState::Done;
     }},
    {"FocusMonsterByID", nullptr, [](auto& s) { return pointAtObject(s, s.number("id")); }, isOnMap},
    {"FocusMapObjByID", nullptr, [](auto& s) { return pointAtObject(s, s.number("id")); }, isOnMap},
    {"FocusTradingMarch", [](auto& s) { view().followMarch(s.number("marchId")); },
     [](auto& s) { return pointAtObject(s, s.number("marchId")); }},
};

// The first test that holds names the stage, so their order matters. The chosen object comes
// before findNearest, which could find that same dominion and report ToSelDominion although its
// menu is open. The dialog main_list_2 counts only when no attackable dominion is within reach.
static const ScriptGoal s_attack("DominionAttack", [](auto&) -> const char* {
    if (!LeagueDataManager::singleton().isSelfInLeague() || findOpenDialog("hero_gust")) return nullptr;
    if (findOpenDialog("guild_masswar")) return "AtSelectTime";
    if (!view().isOpen()) return "AtMain";
    const MapObject* chosen = KingdomMap::singleton().getObjects().find(view().getMenuObject());
    if (chosen && isAttackable(*chosen)) return "AtPopMenu";
    if (findNearest(isAttackable)) return "ToSelDominion";
    return findOpenDialog("main_list_2") ? "AtProvinceMap" : "AtBigMap";
});
