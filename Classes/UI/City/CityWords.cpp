// What scripts do in the city, and the ways to what is done there.
#include "Config/Item.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CCityDurableManager.h"
#include "Logic/Science/CScienceManager.h"
#include "Logic/Soldier/CTrapManager.h"
#include "Logic/Task/TaskCount.h"
#include "UI/Building/CItemSpeedUpUI.h"
#include "UI/City/CNewMainCityUI.h"
#include "UI/City/NewCityMapUI.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/UIManager.h"
#include "UI/Map/MapWays.h"
#include "UI/Tutorial/CTutorialOverlay.h"
#include "UI/Tutorial/ScreenWords.h"

static CNewMainCityUI* city()
{
    const NewCityMapUI* map = NewCityMapUI::_getDialog();
    return map ? map->getMainCityUI() : nullptr;
}

static bool hasRing(int kind) // the building's buttons are there
{
    const auto* building =
        city() ? CBuildingDataManager::singleton().getBuilding(city()->getSelectedBuilding()) : nullptr;
    return building && building->getBuildTpye() == kind;
}

// Conditions

// A building that is only being built has level 0.
static int levelOf(int kind)
{
    const int level = CBuildingDataManager::singleton().getHighestLvl(kind);
    return level == 1 && !TaskCounts::singleton().get(kTaskBuildings, kind) ? 0 : level;
}

static bool isWorkedOn(int kind)
{
    return std::ranges::any_of(CBuildingDataManager::singleton().getAllBuildings(), [=](const auto& each) {
        return each.second.getBuildTpye() == kind && each.second.isBusy();
    });
}

static bool isCastleTold() // its new level shows; what follows from that waits
{
    return findOpenDialog("main_level_up_1");
}

static const ScriptCondition s_levels[] = {
    {"BuildLV",
     [](auto& s) {
         if (isCastleTold()) return false;
         const int level = levelOf(s.number("build")), wanted = s.number("lv");
         if (s.number("upgrading"))
             return level > wanted || (level == wanted && isWorkedOn(s.number("build")));
         return s.number("equal") ? level == wanted : level >= wanted;
     }},
    {"BuildsLevel",
     [](auto& s) {
         if (isCastleTold()) return false;
         for (const auto& pair : table::split(s.text("build_lv"), ';'))
             if (const auto each = table::numbers(pair, ','); each.size() == 2 && levelOf(each[0]) < each[1])
                 return false;
         return true;
     }},
    {"BuildFirst",
     [](auto& s) {
         const int kind = s.number("build");
         return !isCastleTold() && CBuildingDataManager::singleton().getBuildingNums(kind) > 0 &&
             CBuildingDataManager::singleton().getHighestLvl(kind) <= 1;
     }},
};

// Goals

static const ScriptGoal s_built("ListenForBuildDone", [](auto& s) -> const char* {
    const auto* building = CBuildingDataManager::singleton().getBuilding(s.number("idx"));
    if (building && building->getLevel() < s.number("lv")) return "Step";
    if (auto* story = CTutorialOverlay::_getDialog()) story->closeUI(); // it told the player to wait
    return nullptr;
});

static const ScriptGoal s_researchWord("DoTechResearch", [](auto&) -> const char* {
    const auto& sciences = CScienceManager::singleton();
    if (sciences.isResearchScienceNow() || sciences.getScienceTotalLevel() > 0) return nullptr;
    if (findOpenDialog("science_check2")) return "AtCheckUI";
    if (findOpenDialog("science_school_1")) return "AtTechUI";
    return hasRing(kAcademy) ? "AtMenu" : "AtFirst";
});

static bool hasTraps() // or makes some
{
    const auto& traps = CTrapManager::singleton();
    return traps.getAllTrapNum() > 0 || traps.getNowCreateNum() > 0;
}

static const ScriptGoal s_draw("DoTenDraw", [](auto&) { return hasTraps() ? nullptr : "AtFirst"; });
static const ScriptGoal s_trap("DoMakeTrap", [](auto&) -> const char* {
    if (hasTraps()) return nullptr;
    if (findOpenDialog("trap_list_2")) return "AtTrapUI";
    return hasRing(kTrapWorkshop) ? "AtMenu" : "AtFirst";
});

static const ScriptGoal s_speedUp("DoAccelerate", [](auto& s) -> const char* {
    const auto& buildings = CBuildingDataManager::singleton();
    const int kind = s.number("build"), position = buildings.getHighestLvlBuidingIndex(kind);
    const auto* building = buildings.getBuilding(position);
    if (!building || buildings.getHighestLvl(kind) > s.number("lv")) return nullptr;
    if (!building->isBusy()) return s.mayBeAnswered() ? "AtStart" : nullptr; // nothing to do there
    const auto* items = CItemSpeedUpConfigManager::singleton().getInfo(1);
    if (items && !ItemManager::singleton().isHaveItem(items->ItemId)) return nullptr;
    const auto* screen = CItemSpeedUpUI::_getDialog();
    const SpeedUpTarget work = screen ? screen->getTarget() : SpeedUpTarget();
    if (work.kind == SpeedUpTarget::Building && work.position == position) {
        if (findOpenDialog("messagebox_ok_0")) return "ToConfirm";
        return screen->isFree() || screen->getClickItemID() > 0 ? "ToUse" : "AtPropAcc";
    }
    return city() && city()->getSelectedBuilding() == position ? "AtMenu" : "AtMain";
});

static const ScriptGoal s_league("JoinLeague", [](auto&) -> const char* {
    return ScriptCondition::holdAll("JoinLeague", {}) || findOpenDialog("alliance_create_1") ? nullptr
                                                                                             : "AtFirst";
});

static void flyFromBuildings(const ScriptStep& s) // something rises from each, and they meet in the middle
{
    constexpr int kRises = 7100, kFlies = 7101;
    constexpr float kRisesSec = 0.916f;
    Node* layer = UIManager::singleton().getMainLayer();
    if (!city() || !layer) return;
    const auto stage = make<Node>();
    const Size window = layer->getContentSize();
    stage->setPosition({window.w / 2, window.h / 2});
    layer->addChild(stage, 100);
    const float seconds = s.real("time");
    stage->runAction(act::sequence(act::delay(seconds), act::removeSelf()));
    const auto kinds = table::numbers(s.text("types"), ',');
    for (const auto& [position, building] : CBuildingDataManager::singleton().getAllBuildings()) {
        const Widget* slot = city()->getBuildingLay(position);
        if (!slot || std::ranges::find(kinds, building.getBuildTpye()) == kinds.end()) continue;
        const Vec2 from = stage->toNodeSpace(slot->toWorldSpace({}));
        if (IEffect* rises = IEffect::createFromID(kRises, stage.get())) rises->setPosition(from);
        IEffect* flies = IEffect::createFromID(kFlies, stage.get());
        if (!flies) continue;
        flies->setPosition(from);
        flies->runAction(
            act::sequence(act::delay(kRisesSec), act::moveTo(std::max(0.1f, seconds - kRisesSec), {})));
    }
}

static StepState waitForCity(const ScriptStep&)
{
    const auto* map = findOpenDialog("maincity");
    return map && map->isVisible() ? StepState::Done : StepState::Waits;
}

static const ScriptAction s_words[] = {
    {"BuildingEffect", flyFromBuildings,
     [](auto& s) { return float(s.passedMs) < s.real("time") * 1000 ? StepState::Waits : StepState::Done; }},
    {"MainCityBurn",
     [](auto& s) { CCityDurableManager::singleton().setFireTime(s.number("visible") > 0 ? 600 : 0); }},
    {"SetBuildStorage",
     [](auto& s) { CBuildingDataManager::singleton().setStorage(s.number("build"), s.number("value")); }},
    {"UnlockBuild",
     [](auto& s) {
         if (const int id = s.number("id"))
             CBuildingDataManager::singleton().requestPaid(BuildingOperation::BuildForGold, id, id, {});
     }},
    {"ShowNpcScienceEff",
     [](auto&) {
         if (city()) city()->showNpcScienceEff();
     }},
    {"ShowNpcWishEff",
     [](auto&) {
         if (city()) city()->showNpcWishEff();
     }},
    {"WaitForEnterCity", nullptr, waitForCity},
    {"EnterMainCity",
     [](auto& s) {
         if (waitForCity(s) == StepState::Waits) leaveMap();
     },
     waitForCity},
    {"CloseCityMenu",
     [](auto&) {
         if (city()) city()->closeMenu();
     }},
    {"MoveMainCityMap",
     [](auto& s) {
         if (!city()) return;
         const float seconds = s.real("time");
         if (s.has("zoom")) city()->setScrollZoomScale(s.real("zoom"), seconds);
         if (const auto place = table::numbers(s.text("pos"), ','); place.size() > 1)
             city()->moveScrollViewTo({float(place[0]), float(place[1])}, seconds);
         else if (s.has("index"))
             city()->moveScrollViewToBuidling(s.number("index"), seconds);
     }},
};
