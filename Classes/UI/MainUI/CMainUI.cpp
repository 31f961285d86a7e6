#include "UI/MainUI/CMainUI.h"

#include "Config/Client.h"
#include "Config/Item.h"
#include "Engine/Core/Random.h"
#include "Engine/Effects/Particles.h"
#include "Engine/Scene/Actions.h"
#include "Engine/Widgets/OffsetScrollView.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Activity/Gifts/CBeginnerSignManager.h"
#include "Logic/Battle/PVEManager.h"
#include "Logic/CGameLoad.h"
#include "Logic/CGameLogic.h"
#include "Logic/Chat/CChatBubbleManager.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CWorkerManger.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Science/CScienceManager.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/COnlineRewardsVipManager.h"
#include "Logic/Store/PveShopManager.h"
#include "Logic/Task/LogicPowerTask.h"
#include "Logic/Task/PlotTaskManager.h"
#include "Logic/Task/TaskDataManager.h"
#include "Logic/Tutorial/CTutorialManager.h"
#include "UI/City/NewCityMapUI.h"
#include "UI/Foundation/Flight.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Layouts/LayoutParts.h"
#include "UI/Foundation/Rewards/RewardEffect.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/MainUI/CityAlerts.h"

static const Opener s_main([](ScreenOpeners& open) {
    open.listen(CGameLoad::singleton().mainUIDue, [] { showUniqueDialog<CMainUI>(); });
});

// The buttons that only open a screen.
static constexpr struct {
    const char *button, *screen;
    int function = 0;            // its row in the table of unlocks
    const char* event = nullptr; // for tutorials and others who listen
} kScreens[] = {
    {"m_pPowerClick", "CRoleDetailUI"}, {"m_pLayerVip", "CVipUI"},
    {"m_pLayerGuest", "HeroStorageUI"}, {"m_pLayerBag", "CBagItemShopAllUI"},
    {"m_pLayerTask", "TaskUI"},         {"m_pLayerMail", "CMailAllUI", 0, "ClickMainUIMailButton"},
    {"m_pLayerMap", "Travel", 1},       {"m_pPanelHelp", "MainHelpUI"},
    {"m_pPanelPve", "PVEMainUI"},
};

static bool areStagesRewarded() // today's waits
{
    return PVEManager::singleton().getDailyRewardState() == PVEManager::Reward::Ready;
}
static const HudBadge s_stageShop("m_pTextPveTipNum", [] { // goods that wait there for medals
    return areStagesRewarded() ? 0 : PveShopManager::singleton().getTipNum();
});

void CMainUI::bindController()
{
    for (const auto& row : kScreens)
        ui.click(row.button, [this, screen = row.screen, function = row.function, event = row.event] {
            if (!isOpenYet(function)) return PlotTaskManager::singleton().tellHowToUnlock(function);
            if (event) raise(event);
            ScreenClasses::openOrTell(screen);
        });
    ui.click("m_pLayerMall_two", [] {
        if (!CGiftPackManager::singleton().getAllInfo().empty()) ScreenClasses::openOrTell("CGiftPackNewUI");
    });
    ui.click("m_pLayerUnion", [] { // where kingdoms meet it leads to their battles
        const bool isInWar = LeagueDataManager::singleton().isInBattleMap();
        raise(isInWar ? "ClickMainUIForceButton" : "ClickMainUIUnionButton");
        ScreenClasses::openOrTell("League");
    });
    ui.click("m_pLayerBtn_Business", [] { // the page that its number speaks of, else the first week
        const auto& fair = EventOperationsManager::singleton();
        const auto pages = fair.getPages();
        const auto waits = std::ranges::find_if(pages, [&](int page) { return fair.getTipNum(page) > 0; });
        ScreenClasses::openOrTell(
            "EventOperationsUI", waits == pages.end() ? CBeginnerSignManager::kPage : *waits);
    });
    m_columns.bind();
    ui.click("m_pLayerTask_Tips", [this] { onTaskTipLayerClicked(); });
    for (const char* arrow : {"m_pImageTask_Tips_Left", "m_pImageTask_Tips_Right"})
        ui.click(arrow, [this] { slideTask(); });
    ui.click("m_pLayerHead", [] { CUserManager::singleton().requestSelfInfo(); }); // which opens his page
    ui.click("m_pNorBuildBtn", [] { goToWork(0); });
    ui.click("m_pGoldBuildBtn", [] { goToWork(1); });
    ui.localise("m_pTextPve");
    ui.localise(
        "m_pTextGuest", "m_pTextBag", "m_pTextTask", "m_pTextMail", "m_pText_business_title",
        "m_pText_gift_title", "m_pText_day7_title", "m_pText_newbie_title", "m_pText_activity_title",
        "m_pNorBuildFreeTitle", "m_pGoldBuildFreeTitle");
    ui.localise(
        "m_pText_fire_title", "m_pText_hit_title", "m_pText_free_help_title", "m_pText_skill_title",
        "m_pText_war_damage_recoup_title", "m_pTextPowerUp", "m_pText_slaughter_title",
        "m_pText_champion_title", "m_pText_search_camel_title", "m_pTextworld");
    ui.localise(
        "m_pText_wishmaster_title", "m_pText_collect_title", "m_pText_solomon_title", "m_pText_day7Ac_title",
        "m_pText_cheap_day7_title", "m_pText_gift_hour12_title", "m_pText_AccRebate_title", "m_pTextConquer",
        "m_pTextDominion", "m_pTextEmperorBuf", "m_pText_contest_title");
    join(CUserManager::singleton(), static_cast<IUserListener*>(this));
    listen(CGameLogic::singleton().userInfoComplete, [this] { updateEverySecond(); });
    listen(GetMainPlayer()->spendableChanged, [this](int attribute) { onMainPlayerAttrChange(attribute); });
    listen(ChatManager::singleton().unreadChanged, [this] { updateChatNum(); });
    listen(CChatBubbleManager::singleton().redTipsChanged, [this] { updateChatNum(); });
    listen(RewardEffect::singleton().shown, [this](const RewardInfo& reward, Node& from) {
        flyReward(reward, from);
    });
    auto& buildings = CBuildingDataManager::singleton();
    listen(buildings.cityChanged, [this] { updateWorkers(); });
    listen(buildings.buildingChanged, [this](int) { updateWorkers(); });
    listen(CWorkerManger::singleton().workersChanged, [this] { updateWorkers(); });
    listen(PlotTaskManager::singleton().tasksChanged, [this] { updatePlotTask(); });
    listen(TaskDataManager::singleton().questsChanged, [this] { updatePlotTask(); });
    listen(buildings.workFinished, [this](int position) { tellPowerOfBuilding(position); });
    listen(CScienceManager::singleton().scienceStudyFinish, [this](int science, int level) {
        tellPowerOfResearch(science, level);
    });
}

// The way home is never closed, however one came to the map.
bool CMainUI::isOpenYet(int function) const
{
    return (function == kMapFunction && m_wayTo == Place::City) ||
        PlotTaskManager::singleton().isMainUIFunctionUnlock(function);
}

void CMainUI::initControls()
{
    showWayTo(Place::Kingdom);
    updateChatNum();
    onMainPlayerAttrChange(kAttrAll);
    updateWorkers();
    updateEverySecond();
    schedule(
        "second", [this, last = SSTimer::getTimeCountSEC()](float) mutable { // in one frame with the clocks
            if (std::exchange(last, SSTimer::getTimeCountSEC()) != last) updateEverySecond();
        });
    closeByBackKey(
        *this, [this] { return m_queues.isOpen(); }, [this] { closeQueues(); });
}

void CMainUI::setChoices(const Choices& choices)
{
    m_chat.goOnReading(choices.chat);
    if (choices.areEventsOut != m_columns.areEventsOut()) m_columns.slideEvents();
    if (choices.isTaskOut != m_isTaskOut && !showsStory()) slideTask(); // a story waits for him at home
}

void CMainUI::updateEverySecond()
{
    m_buttons.update();
    m_columns.closeUp(m_wayTo == Place::Kingdom);
    m_queues.update();
    m_hint.update();
    updateFreeWorks();
    nameWay();
    ui.show("m_pWeather", Particles::areEnabled()); // the player may want none
    constexpr int kAsking = 1018;
    ui.show("m_pPanelHelp", CTutorialManager::singleton().isTutorialDone(kAsking));
    ui.show("m_pPanelPveGreenTip", areStagesRewarded());
    ui.show("m_pImgVipTip", COnlineRewardsVipManager::isDailyBoxCanReceive());
    ui.show("m_pPanelPowerUp", LogicPowerTask::singleton().isCanAllReceived());
    if (const int64_t left = getWarSecondsLeft(); left >= 60)
        ui.text("m_pTextWarTime", "main_war_time_m", (left + 59) / 60);
    else if (left)
        ui.text("m_pTextWarTime", "main_war_time_s", left);
}

// What shows in the city only, and on the map only
static constexpr struct {
    const char* control;
    bool inCity;
} kPlaces[] = {
    {"m_pPanelBuilding", true}, {"panel_top_gift", true}, {"m_pLayerQueue", true},
    {"m_pImgworld", true},      {"m_pImgCity", false},    {"m_pPanelPve", true},
};

void CMainUI::showWayTo(Place place)
{
    const bool isInCity = place == Place::Kingdom, comesHome = isInCity && m_wayTo != place;
    m_wayTo = place;
    nameWay();
    for (const auto& [control, inCity] : kPlaces)
        ui.show(control, inCity == isInCity);
    updatePlotTask();
    if (comesHome && !m_isTaskOut && showsStory()) slideTask();
    m_columns.closeUp(isInCity);
    if (!isInCity) m_queues.close();
    runWeatherEffect(isInCity ? Place::City : Place::Kingdom);
    scheduleOnce(
        "buttons", [this](float) { m_buttons.update(); }, 0); // once the map is open, or closed
}

void CMainUI::makeRoomForRing(bool isOpen)
{
    m_chat.makeRoomForRing(isOpen);
    m_columns.hideLeft(isOpen);
    ui.show("panel_top_gift", !isOpen && m_wayTo == Place::Kingdom); // on a tablet the ring reaches it
}

void CMainUI::nameWay() // the war that his kingdom joins comes and goes
{
    const int map = KingdomMap::singleton().getSelfMapType();
    ui.text(
        "m_pTextMap",
        m_wayTo == Place::City ? "main_btn_city"
            : map == 1         ? "lord_war_event_mainui_text1"
            : map == 2         ? "champion_war_event_main_page_map_btn"
                               : "main_btn_world");
    const bool hasForce = LeagueDataManager::singleton().isInBattleMap();
    ui.text("m_pTextUnion", hasForce ? Tid("champion_war_event_main_page_force_btn") : own);
    ui.show("m_pImgLeague", !hasForce);
    ui.show("m_pImgForce", hasForce);
}

// The weather of the city or the map, or one that both know; it changes now and then on the way home.
void CMainUI::runWeatherEffect(Place here)
{
    Node* layer = ui.find(Name<>{"m_pWeather"});
    if (!layer) return;
    const auto& weathers = CClientGlobalConfig::singleton().bg_effect;
    const BgEffect &own = weathers[here == Place::City ? 1 : 3], &common = weathers[2];
    const bool isCommon = m_weather && m_weather == common.effectId;
    const int chance = isCommon ? common.chance : own.chance;
    const bool changes = m_weather ? here == Place::City && randomInt(0, 99) < chance : randomInt(0, 1) > 0;
    m_weather = (isCommon != changes ? common : own).effectId;
    layer->removeAllChildren();
    const Size size = getContentSize();
    IEffect* effect = m_weather ? IEffect::createFromID(m_weather, layer) : nullptr;
    if (effect)
        effect->setPosition(
            m_weather == common.effectId ? Vec2{size.w / 2, size.h / 2} : Vec2{size.w, size.h});
    const auto* city = NewCityMapUI::_getDialog();
    if (city && city->getView()) onMoveScrollView(*city->getView());
}

// The light of the city's own weather turns while the ground moves below it.
void CMainUI::onMoveScrollView(const OffsetScrollView& ground)
{
    const Node* layer = ui.find(Name<>{"m_pWeather"});
    const bool isCitys = m_weather && m_weather == CClientGlobalConfig::singleton().bg_effect[1].effectId;
    if (!layer || !isCitys || m_wayTo == Place::City || layer->getChildren().empty()) return;
    const auto degrees = [](Vec2 way) { return std::atan2(way.y, way.x) * 57.2958f; };
    const Size size = ground.getInnerSize();
    const Vec2 corner{-size.w, -size.h};
    const float from = degrees(corner), to = degrees(corner - ground.getOffset());
    layer->getChildren().front()->setRotation(-(from + (to - from) / 2.1f + 12));
}

// What the player got flies from where it showed to the button or number that holds it.
void CMainUI::flyReward(const RewardInfo& reward, Node& from)
{
    if (!isShown()) return;
    if (reward.type == RewardInfo::Item) return flyItemGain(&from, reward.id);
    if (reward.type != RewardInfo::Attribute) return;
    const auto* icon = CClientGlobalConfig::singleton().getUICommonIcon(reward.id);
    if (reward.id != kAttrHonour || !icon) return flyResource(&from, reward.id);
    constexpr int kIcons = 3;
    constexpr float kPauseSec = 0.2f;
    runAction(act::repeat(
        act::sequence(
            act::call([this, picture = icon->Image, source = Ref<Node>(&from)] {
                flyTo("m_pLayerUnion", picture, *source);
            }),
            act::delay(kPauseSec)),
        kIcons));
}

void CMainUI::showNoviceIconEffect()
{
    constexpr int kArrives = 8046;
    Node* icon = ui.find(Name<>{"m_pPanelPlotEff"});
    if (!icon) return;
    const Size size = icon->getContentSize();
    if (IEffect* effect = IEffect::createFromID(kArrives, icon))
        effect->setPosition({size.w / 2, size.h / 2});
    icon->runAction(act::sequence(act::delay(0.1f), act::scaleTo(0.2f, 1.5f), act::scaleTo(0.3f, 1)));
}

void CMainUI::flyItemGain(Node* from, int item)
{
    const ItemCfgInfo* row = ItemConfig::singleton().getItemInofByID(item);
    if (from && row) flyTo("m_pLayerBag", row->IconFile, *from);
}

void CMainUI::flyTo(
    const char* button, const std::string& picture, const Node& from, std::function<void()> landed)
{
    if (const Ref<Node> target(ui.find(Name<>{button})); target)
        fly(Ref<Node>(make<ImageView>(picture)), *this, {from, target, 1, std::move(landed)});
}
