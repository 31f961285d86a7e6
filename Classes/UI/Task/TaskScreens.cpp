// The ways of tasks to screens and pages, and out of the game.
#include "App/OpenUrl.h"
#include "App/PlatformImpl.h"
#include "Config/Version.h"
#include "Logic/Activity/ChampionshipManager.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Activity/Gifts/LogicBeginnerSignkill.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Store/MonthCardManager.h"
#include "Protocol/Social/ChatElements.h"
#include "Protocol/Tasks/DailyTaskMsg.h"
#include "Protocol/Tasks/QuestMsg.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Hero/HeroDetailUI.h"
#include "UI/Store/CGiftPackNewUI.h"
#include "UI/Task/PlotTaskUI.h"
#include "UI/Task/TaskRoute.h"
#include "UI/Task/TaskUI.h"

namespace {
struct Screen {
    int number;
    const char* name;
    std::any data = {};
    bool needsLeague = false;
    bool (*isOn)() = nullptr; // none: always
};
} // namespace

static constexpr int kTasksOfTheDay = 17, kChampionship = 21;
static const Screen s_screens[] = {
    {1, "LeagueJoinSearchUI"},
    {2, "HeroStorageUI"},
    {3, "CRoleUI"},
    {4, "CRoleUI"},
    {5, "EventOperationsUI", 2},
    {7, "CLeagueHelpUI", {}, true},
    {8, "CLeagueTechUI", {}, true},
    {12, "ChatMainUI", eCC_League},
    {13, "ChatMainUI", eCC_World},
    {14, "CLeagueGiftUI", {}, true},
    {15, "WifeMainViewUI"},
    {.number = 16,
     .name = "EventOperationsUI",
     .data = int(MonthCardManager::Gift),
     .isOn = [] { return hub().isShown(MonthCardManager::Gift); }},
    {kTasksOfTheDay, "TaskUI", int(TaskUI::kDaily)},
    {18, "CLeagueShopUI", {}, true},
    {.number = 19,
     .name = "BeginnerSignkillUI",
     .isOn = [] { return LogicBeginnerSignkill::singleton().isCanReward(); }},
    {20, "BuildingFortressManagerUI"},
    {.number = kChampionship,
     .name = "ChampionshipUI",
     .isOn = [] { return ChampionshipManager::singleton().canShowChampionShip(); }},
    {22, "PVEMainUI"},
};

static bool goToHero(int label)
{
    const auto& heroes = HeroDataManager::singleton().getActiveHeroID();
    if (heroes.empty()) {
        CSystemTip::showTid("hero_none");
        return false;
    }
    auto* screen = showUniqueDialog<HeroDetailUI>(heroes.front());
    if (screen) screen->onLabelChanged(HeroDetailUI::LabelType(label));
    return screen;
}

static bool isOver() // and he is told
{
    CSystemTip::showTid("hub_none");
    return false;
}

static bool goToScreen(const TaskTarget& target)
{
    constexpr int kFirstLabel = 9, kLastLabel = 11; // of a hero: level, skills, souls
    if (target.skipValue >= kFirstLabel && target.skipValue <= kLastLabel)
        return goToHero(target.skipValue - kFirstLabel);
    const auto screen = std::ranges::find(s_screens, target.skipValue, &Screen::number);
    if (screen == std::end(s_screens)) return true;
    if (screen->isOn && !screen->isOn()) return isOver();
    const bool isAway = screen->needsLeague && !LeagueDataManager::singleton().isLeagueFunctionEnable();
    if (isAway || (screen->needsLeague && !LeagueDataManager::singleton().isSelfInLeague())) {
        CSystemTip::showTid(isAway ? "msg_not_guilds_champion_war" : "daily_tasks_limit_no_guild");
        return false;
    }
    const bool hasPage = screen->number == kChampionship && target.emptyIndex > 0;
    ScreenClasses::openOrTell(screen->name, hasPage ? std::any(target.emptyIndex) : screen->data);
    return true;
}

static bool goToWeb(const TaskTarget& target)
{
    OpenUrl::open_url(CUrlConfig::singleton().getTaskUrl(target.web.c_str()));
    return MessageSubject::singleton().send(
        CMSG_UPDATE_QUEST_REQUEST{.questType = target.type, .progress = 1});
}

static bool shareGame(const TaskTarget& target)
{
    if (target.skipValue != 1) return true;
    const std::string address = CUrlConfig::singleton().getTaskUrl("QuestShareUrl");
    PlatformImpl::singleton().facebookAppshare(address.c_str(), [](bool succeeded) {
        if (succeeded) MessageSubject::singleton().send(CMSG_DAILY_TASKS_FACEBOOK_SHARE{});
    });
    return true;
}

static bool goToShop(const TaskTarget& target)
{
    if (!std::ranges::count(CGiftPackNewUI::getPages(), target.emptyIndex)) return isOver();
    CGiftPackNewUI::open({.page = target.emptyIndex});
    return true;
}

static const TaskRoute s_routes[] = {
    {1, goToScreen},
    {3, goToWeb},
    {6, shareGame},
    {7, [](const TaskTarget&) { return true; }},
    {10, goToShop}};
