/*
 * Brings the game up, takes it through the background and back, and clears its screens away at the
 * end. The start goes from search paths and pictures to the frame rate and design size, then to a
 * scene that is filled first and run last. From then on Stage, a layer of that scene, does the
 * work of each frame. The lower methods let a caller look at open screens, controls and texts,
 * open a screen or move the clock.
 */
#include "App/Launch/AppDelegate.h"

#include "App/AssetsDownloaderArab.h"
#include "App/AudioManager.h"
#include "App/CSystemEnvironment.h"
#include "App/ConselManager.h"
#include "App/Launch/Stage.h"
#include "App/UtilArSetting.h"
#include "Base/SSTimer.h"
#include "Config/Image.h"
#include "Config/Language.h"
#include "Config/MissingText.h"
#include "Config/Text.h"
#include "Config/Version.h"
#include "Engine/App/Director.h"
#include "Engine/App/Scheduler.h"
#include "Engine/App/View.h"
#include "Engine/Audio/Audio.h"
#include "Engine/Core/Files.h"
#include "Engine/Core/KeyValueStore.h"
#include "Engine/Layout/PictureIndex.h"
#include "Engine/Render/Sheet.h"
#include "Engine/Scene/Action.h"
#include "Logic/Battle/LogicBattle.h"
#include "Logic/CGameLogic.h"
#include "Logic/PlayerUser.h"
#include "Render/Encryption.h"
#include "Render/RenderMgr.h"
#include "Render/ShaderMgr.h"
#include "Render/UtilPlistReader.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Rewards/RewardEffect.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/UIManager.h"
#include "UI/Login/LogoUI.h"

#include <cstdlib>

static constexpr float kDesignWidth = 768, kForegroundSec = 1 / 30.f, kBackgroundSec = 0.2f;
// After 301 s the game starts anew: no count-down may end before.
static constexpr float kCatchUpSec = 300.99f;

// The delegate is built on the first call and lives as long as the process, so the pointer stays
// good and must not be deleted.
extern "C" Application* createApplication()
{
    static AppDelegate delegate;
    return &delegate;
}

// Layouts name the sample art without folders and endings, and it stands in for pictures that are missing.
static void usePictures()
{
    PictureIndex::singleton().addAll("art/");
    PlistTextureConfig::loadPlistInfo(
        [](const std::string& sheet, bool /*permanent*/) { SheetCache::singleton().addSheet(sheet); });
    TextureCache::singleton().setFilterChoice(
        [](const std::string& file) { return TextureAliasXml::singleton().isSmooth(file); });
}

static void initGame(Scene& scene) // in this order
{
    placeholderMode().on = true; // screens without a layout can be used all the same
    showMissingText = showIdAndValues;
    UIManager::singleton().initialize(&scene);
    CLanguageConfig::singleton();
    LoginServerConfig::singleton();
    CSystemEnvironment::singleton();
    AssetsDownloaderArab::singleton();
    UtilArSetting::singleton().addLanguageSearchPaths();
    UtilPlistReader::singleton(); // its lists lie in these paths
    CGameLogic::singleton().SetGameState(E_Game_State::Login);
    AudioManager::singleton().Init();
    CGameLogic::singleton().preInitData();
    ScreenOpeners::singleton();
    // The dialog may be null, and then there is nothing to set up.
    if (auto* logo = showUniqueDialog<LogoUI>()) logo->initUI();
}

bool AppDelegate::applicationDidFinishLaunching()
{
    Files& files = Files::singleton();
    auto paths = files.getSearchPaths();
    paths.insert(paths.begin(), "resource/");
    files.setSearchPaths(paths);
    Encryption::init(); // before another thread reads files
    usePictures();

    Director& director = Director::singleton();
    director.setFrameInterval(kForegroundSec);
    // Stage drops fractions of a second: a pause of 300.99 s counts as 300 and the game goes on,
    // one of 301 s reloads it. The limit lies just under that edge, so it covers the pauses after
    // which running actions are still needed.
    ActionManager::singleton().setCatchUpLimit(kCatchUpSec);
    View& view = View::singleton();
    const Size frame = view.getFrameSize();
    constexpr float kLeastHeight = 1024; // a tablet's: in a wide window the buttons would cover each other
    // The width is fixed and the height follows the window's shape. A window of 1080 x 2400 gives
    // 768 x 1706.7; one of 1920 x 1080 would give a height of 432 and gets 1024 instead.
    view.setDesignSize({kDesignWidth, std::max(kLeastHeight, kDesignWidth * frame.h / frame.w)});

    auto scene = make<Scene>();
    scene->addChild(make<Stage>(), Stage::kZOrder);
    // Whole seconds are the seed, set before initGame so that numbers drawn there with drand48 and
    // its kin depend on it too.
    srand48(long(wallClockMs() / 1000));
    initGame(*scene);
    ConselManager::singleton().Init();
    ShaderMgr::singleton();
    RenderMgr::singleton().Init();
    director.runScene(scene);
    return true;
}

void AppDelegate::applicationDidEnterBackground()
{
    Director::singleton().pause();
    KeyValueStore::singleton().saveNow(); // it may be ended there
    Audio::singleton().pauseMusic();
    Audio::singleton().pauseAllEffects();
    // Five steps a second instead of thirty; the return to the foreground must set the short
    // interval again.
    Director::singleton().setFrameInterval(kBackgroundSec);
}

void AppDelegate::applicationWillEnterForeground()
{
    Director::singleton().resume();
    Audio::singleton().resumeMusic();
    Audio::singleton().resumeAllEffects();
    Director::singleton().setFrameInterval(kForegroundSec);
    // The game logic hears of the return last, when the director, the sound and the frame rate
    // have been set back.
    CGameLogic::singleton().onWillEnterForeground();
}

void AppDelegate::applicationWillEnd()
{
    RewardEffect::singleton().clearData(); // or a reward that closes opens the next one
    // While the managers that they know still live. Some screens may be closing already.
    for (IUniqueDialog* screen : UIManager::singleton().getOpenScreens())
        screen->closeDirectly();
    if (const Scene* scene = Director::singleton().getScene())
        for (const auto& layer : scene->getChildren())
            layer->removeAllChildren();
    ReleasePool::drain();
}

std::vector<std::pair<std::string, Node*>> AppDelegate::getOpenScreens()
{
    std::vector<std::pair<std::string, Node*>> screens;
    for (IUniqueDialog* screen : UIManager::singleton().getOpenScreens())
        screens.emplace_back(screen->getScreenName(), screen);
    return screens;
}

Node* AppDelegate::findControl(const std::string& name)
{
    const auto screens = UIManager::singleton().getOpenScreens();
    // The answer lies in shared memory because the callback holds it too: one that comes after
    // this method has returned still writes to something that lives. Such a late answer is lost,
    // and the result is null.
    const auto found = std::make_shared<Widget*>();
    for (auto screen = screens.rbegin(); screen != screens.rend() && !*found; ++screen)
        (*screen)->getWidgetAsync(name, [found](Widget* control) { *found = control; });
    // The search runs from the last open screen to the first and stops at the first hit. If that
    // control is hidden or not running the result is null, even if an earlier screen has one of
    // the same name.
    return *found && (*found)->isRunning() && (*found)->isShown() ? *found : nullptr;
}

std::string AppDelegate::getText(const std::string& id)
{
    const auto& texts = TextConfigManager::singleton();
    return texts.hasConfig(id) ? texts.getText(id) : "";
}

bool AppDelegate::openScreen(const std::string& className)
{
    return ScreenClasses::open(className);
}

// With two open screens A and B the line ends in "screens: A B.", with none in "screens:.". A
// battle's description, if there is one, follows on a line of its own.
std::string AppDelegate::describeState()
{
    const CGameLogic& game = CGameLogic::singleton();
    std::string text = "game state " + std::to_string(int(game.getGameState())) + ", login state " +
        std::to_string(int(game.getLoginState())) + (game.getLoginType() == 1 ? ", quick login" : "") +
        ", player \"" + PlayerUser::singleton().getName() + "\", screens:";
    for (const auto& [name, node] : getOpenScreens())
        text += ' ' + name;
    const std::string battle = LogicBattle::singleton().describe();
    return text + '.' + (battle.empty() ? "" : "\n" + battle);
}

void AppDelegate::clockMoved(int64_t milliseconds)
{
    // Moves add up: 5000 and then -2000 leave the clock 3000 ms ahead. The real clock is kept
    // once, at the first call; if it were read again at the next, the replacement would call
    // itself without end.
    static int64_t s_aheadMs = 0;
    static const auto s_clock = wallClockMs;
    s_aheadMs += milliseconds;
    wallClockMs = [] { return s_clock() + s_aheadMs; };
}
