/*
 * Connects the signals of LogicBattle to the screens and sounds of a battle. A request for troops
 * opens the choice of heroes. A challenge changes the scene: leaveCityAndMap clears the old
 * screens, and showBattle opens the field and the overlay and listens to the new stage. A result
 * opens its own screen, and leaving closes the battle's screens before the city returns. Screens
 * are looked up by class when they are to be closed, so one that is not open is simply passed
 * over.
 */
#include "App/AudioManager.h"
#include "Logic/Battle/LogicBattle.h"
#include "Logic/Battle/PVEManager.h"
#include "Logic/Map/NoviceMap.h"
#include "UI/Battle/BattleAimsUi.h"
#include "UI/Battle/BattleMainUI.h"
#include "UI/Battle/BattleResultUi.h"
#include "UI/Battle/BattleScenarioUi.h"
#include "UI/Battle/NewBattleMap.h"
#include "UI/Battle/PVEMainUI.h"
#include "UI/City/NewCityMapUI.h"
#include "UI/Foundation/SceneChangeUI.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/UIManager.h"
#include "UI/MainUI/HudCalls.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Map/MapWays.h"
#include "UI/March/HeroExpeditionUI.h"

static constexpr int kMarchMusic = 3, kBattleMusic = 203, kCityMusic = 1;
static const std::vector<int> kBattleSounds = {84, 63, 65, 67, 69, 206, 213, 208, 19, 210, 211, 212, 28, 29,
                                               30, 31, 10, 77, 71, 74,  75,  68,  76, 91,  214, 215, 216};

static void chooseTroops(const LogicBattle::Start& start)
{
    constexpr int kBattle = -2; // no march
    // The callback keeps its own copy of start, since it is called after this function has
    // returned.
    showUniqueDialog<HeroExpeditionUI>(
        {.marchType = kBattle, .sendCallback = [start](auto& heroes, auto& soldiers, int) {
             constexpr int kTrumpets = 84;
             AudioManager::singleton().PlayEffect(kTrumpets);
             // The heroes and soldiers come by reference from the screen, so they are passed on
             // before it closes.
             start(heroes, soldiers);
             if (auto* screen = HeroExpeditionUI::_getDialog()) screen->closeUI();
         }});
}

// What the tutorial waits for in the first chapter.
static void tellTutorial(int script)
{
    const SBattleSetup& setup = LogicBattle::singleton().getSetup();
    // The tutorial events belong to the first chapter alone; other battles raise none of them
    // here.
    if (setup.type != eBT_Pve || setup.chapter != 1) return;
    constexpr int kStrategyStage = 4;
    // The strategy stage has to be tested before the general case, which would match it too.
    // Section 4 with script 4 raises GuidePVE_mice_begin, section 4 with script 2 raises
    // GuidePVE4_1, and section 3 with any script from 2 to 5 raises GuidePVE3_1.
    if (setup.section == 1 && script == 1)
        raise("GuidePVE1_1");
    else if (setup.section == kStrategyStage && script == kStrategyStage)
        raise("GuidePVE_mice_begin");
    else if (setup.section >= 2 && setup.section <= 5 && script >= 2 && script <= 5)
        raise("GuidePVE" + std::to_string(setup.section) + "_1");
}

template <class Screen>
static void closeIfOpen()
{
    if (auto* screen = Screen::_getDialog()) screen->closeDirectly();
}

static void leaveCityAndMap()
{
    if (!LogicBattle::singleton().getStage()) return; // it came to nothing
    UIManager::singleton().closeAllAutoCloseDialog();
    KingdomMapView::singleton().close();
    closeIfOpen<NewCityMapUI>();
    HudCalls::close();
}

static void showBattle()
{
    StageBattle* stage = LogicBattle::singleton().getStage();
    // Without a stage the city or the map is still open, as leaveCityAndMap has left it, so just
    // its music is put back in place of the march.
    if (!stage) {
        const bool isOnMap = KingdomMapView::singleton().isOpen();
        return AudioManager::singleton().PlayBackground(isOnMap ? NoviceMap::getMusic() : kCityMusic);
    }
    AudioManager::singleton().PlayBackground(kBattleMusic);
    showUniqueDialog<NewBattleMap>();
    showUniqueDialog<BattleMainUI>();
    // Static, because the connections must outlast this call. Those of the battle before are
    // dropped first, so that they do not pile up.
    static std::vector<Connection> s_listening; // to the present battle
    s_listening.clear();
    s_listening.push_back(
        stage->battle.story.connect([](int story) { showUniqueDialog<BattleScenarioUi>(story); }));
    s_listening.push_back(stage->battle.aimsDue.connect([] {
        constexpr int kFanfare = 90;
        AudioManager::singleton().PlayEffect(kFanfare);
        showUniqueDialog<BattleAimsUi>(BattleAims::Introduced);
    }));
    s_listening.push_back(stage->battle.scriptEnded.connect(tellTutorial));
    if (stage->getSetup().type == eBT_Village) raise("GuideVilliage");
}

static void closeBattle()
{
    // The screens that lie over the field go first and the field itself last.
    closeIfOpen<BattleResultUi>();
    closeIfOpen<BattleBossResultUi>();
    closeIfOpen<BattleScenarioUi>();
    closeIfOpen<BattleAimsUi>();
    closeIfOpen<BattleMainUI>();
    closeIfOpen<NewBattleMap>();
}

// Back to the city, and to the screens that the battle came from.
static void goHome(const SBattleSetup& setup)
{
    closeBattle(); // before the battle itself goes
    // The setup is copied into the last callback, because the reference may no longer hold when
    // that runs.
    SceneChangeUI::showUI(
        {.map = EMapType::MainCity,
         .covered =
             [] {
                 leaveMap(); // a notice may have led there
                 showUniqueDialog<NewCityMapUI>();
                 HudCalls::open();
                 AudioManager::singleton().PlayBackground(kCityMusic);
             },
         .done =
             [setup] {
                 // A stage leads back to its chapter and section, and the boss to his own screen
                 // above the activities; other battles end in the city.
                 if (setup.type == eBT_Pve) showUniqueDialog<PVEMainUI>({setup.chapter, setup.section});
                 if (setup.type != eBT_Boss) return;
                 ScreenClasses::open("ActivityUI");
                 ScreenClasses::open("WoldbossActivityMainUI");
             }});
}

// No other code calls these functions by name: the static Opener registers them when the program
// starts.
static const Opener s_battle([](ScreenOpeners& open) {
    LogicBattle& logic = LogicBattle::singleton();
    open.listen(logic.troopsAsked, chooseTroops);
    open.listen(logic.challenged, [] {
        AudioManager::singleton().PlayBackground(kMarchMusic);
        // The sounds are loaded ahead, while the scene changes, and not at their first use in the
        // fight.
        AudioManager::singleton().PreloadEffect(kBattleSounds);
        SceneChangeUI::showUI(
            {.map = EMapType::Battle, .covered = leaveCityAndMap, .done = showBattle, .isReady = [] {
                 return LogicBattle::singleton().isReady();
             }});
    });
    open.listen(logic.resultCame, [](const SBattleResult& result) {
        // The audio is stopped before the result screens open, because they play their own sound
        // while being filled, and a later stop would cut it off.
        AudioManager::singleton().StopAllBackgroundAudio();
        AudioManager::singleton().StopAllEffectAudio();
        if (result.type == eBT_Boss)
            showUniqueDialog<BattleBossResultUi>(result);
        else
            showUniqueDialog<BattleResultUi>(result);
    });
    open.listen(logic.left, goHome);
    open.listen(logic.bossClosed, [] { ScreenClasses::open("WoldbossActivityMainUI"); });
});
