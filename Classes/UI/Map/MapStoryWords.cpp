#include "App/AudioManager.h"
#include "Config/XmlFile.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Map/NoviceMap.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tutorial/CTutorialManager.h"
#include "Logic/Tutorial/ScriptWords.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Items/ItemCellUI.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/UIManager.h"
#include "UI/MainUI/HudCalls.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Map/MapGround.h"
#include "UI/Map/MapWays.h"
#include "UI/Map/Models/MapBaseModel.h"

// What scripts of tutorials say about the kingdom map, and about the stories that they tell there.

static std::string wordsOf(const ScriptStep& s) // "text_id" or "text_id,lordName"
{
    const auto parts = table::split(s.text("textID"), ',');
    if (parts.size() == 1) return tr(parts[0]);
    return parts.size() > 1 && parts[1] == "lordName" ? formatText(parts[0], {GetMainPlayer()->getName()})
                                                      : "";
}

constexpr int kEffectItemsLeave = 6036;

static void flyItems(const ScriptStep& s) // from one who stands on the map to another
{
    const MapBaseModel *from = view().findMapObj(s.number("from")), *to = view().findMapObj(s.number("to"));
    Node* layer = UIManager::singleton().getMainLayer();
    if (!from || !to || !layer) return;
    if (IEffect* start = IEffect::createFromID(kEffectItemsLeave, layer))
        start->setPosition(from->getMenuPlace());
    for (int i = 0; i < std::min(s.number("num", 1), 10); ++i) {
        const auto item = ItemCellUI::createItemCell(ItemCellUI::Style::Plain, {72, 72});
        if (!item) return;
        item->setItemID(s.number("item"));
        item->hideItemCount();
        item->setPosition(from->getMenuPlace());
        item->setVisible(false);
        layer->addChild(item, 100);
        item->runAction(act::sequence(
            act::delay(0.12f * float(i)), act::show(),
            act::jumpTo(std::max(0.1f, s.real("duration")), to->getMenuPlace(), 120, 1), act::removeSelf()));
    }
}

template <class Use>
static void forLines(const ScriptStep& s, Use use) // marches; 0 counts for nothing
{
    for (const int line : table::numbers(s.text("lineID"), ','))
        if (line) use(line);
}

static bool isMapOpen(const ScriptStep&)
{
    return view().isOpen();
}
static StepState waitForMap(const ScriptStep& s)
{
    return isMapOpen(s) ? StepState::Done : StepState::Waits;
}

static void showStory(const ScriptStep& s)
{
    const auto place = table::numbers(s.text("pos"), ',');
    if (place.size() != 2) return;
    UIManager::singleton().closeAllAutoCloseDialog(); // the map of all provinces, too
    enterMap();
    NoviceMap::enterStory(s.number("map"));
    HudCalls::setVisible(false);
    view().focusPos({float(place[0]), float(place[1])});
}

static const Opener s_stage([](ScreenOpeners& open) { // whatever ends the story, he needs the way home
    open.listen(KingdomMap::singleton().cleared, [] { HudCalls::setVisible(true); });
    open.listen(CTutorialManager::singleton().ended, [] { HudCalls::setVisible(true); });
});

static void moveStory(const ScriptStep& s)
{
    if (const auto place = table::numbers(s.text("pos"), ','); place.size() == 2)
        view().focusPos({float(place[0]), float(place[1])}, s.real("duration", 1));
}

void enterScene(int scene)
{
    enterMap();
    NoviceMap::enter(scene);
    AudioManager::singleton().PlayBackground(NoviceMap::getMusic());
    view().focusPos(KingdomMap::singleton().getSelfPos());
}

static const ScriptCondition s_onMap[] = {{"AtBigMap", isMapOpen}, {"AtNoviceMap", isMapOpen}};

static const ScriptAction s_storyWords[] = {
    {"EnterKingdomMap", [](auto&) { enterMap(); }, waitForMap},
    {"WaitForEnterMap", nullptr, waitForMap},
    {"EnterNoviceMap", [](auto&) { enterScene(std::max(1, KingdomMap::singleton().getNoviceMapSceneID())); },
     waitForMap},
    {"NoviceMapScene", [](auto& s) { enterScene(s.number("id")); }},
    {"NoviceMapBuilding", [](auto& s) { NoviceMap::addConfigBuildings(s.number("BuildingID")); }},
    {"NoviceMapMarch", [](auto& s) { forLines(s, NoviceMap::addConfigMarch); }},
    {"NoviceMapRemoveMarch", [](auto& s) { forLines(s, NoviceMap::removeConfigMarch); }},
    {"NoviceMapSetMarchStatus",
     [](auto& s) {
         forLines(s, [&](int line) { NoviceMap::setConfigMarchStatus(line, s.number("status")); });
     }},
    {"NoviceMapRemoveMonster", [](auto& s) { NoviceMap::removeConfigMonster(s.number("monsterID")); }},
    {"NoviceMapFocusPos",
     [](auto& s) {
         const float seconds = s.number("animate") ? s.real("duration", 0.15f) : 0;
         view().focusPos({float(s.number("x")), float(s.number("y"))}, seconds);
     }},
    {"FocusMapMarch", [](auto& s) { view().followMarch(s.number("id")); }},
    {"StoryShowKindomMap", showStory, waitForMap},
    {"StoryMoveKindomMap", moveStory,
     [](auto& s) {
         const bool waits = s.number("wait", 1) && float(s.passedMs) < s.real("duration", 1) * 1000;
         return waits ? StepState::Waits : StepState::Done;
     }},
    {"StorySetMapMarch", [](auto& s) { NoviceMap::addStoryMarches(*s.element); }},
    {"StoryFollowMapMarch",
     [](auto& s) { view().followMarch(s.number("id"), std::clamp(s.real("ratio", 0.667f), 0.01f, 1.f)); }},
    {"BuildingSay",
     [](auto& s) {
         view().buildingSay(s.number("id"), s.number("lordHead"), s.number("emoji"), wordsOf(s));
     }},
    {"MonsterFlyItem", flyItems},
};
