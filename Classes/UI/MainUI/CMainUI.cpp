#include "UI/MainUI/CMainUI.h"

#include "Logic/CGameLoad.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/Chat/EmojiManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "Logic/Task/PlotTaskManager.h"
#include "Logic/Task/TaskDataManager.h"
#include "UI/City/NewCityMapUI.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/PlayerNodes.h"
#include "UI/Foundation/ScreenOpeners.h"

static const Opener s_main([](ScreenOpeners& open) {
    open.listen(CGameLoad::singleton().mainUIDue, [] { showUniqueDialog<CMainUI>(); });
});

// The buttons that only open a screen.
static constexpr struct {
    const char *button, *screen;
    int function = 0; // its row in the table of unlocks
} kScreens[] = {
    {"m_pLayerHead", "CSetingUI"}, // until there is the lord's page, which leads there
    {"m_pPowerClick", "CRoleDetailUI"},
    {"m_pLayerVip", "CVipUI"},
    {"m_pLayerMall_two", "CGiftPackNewUI"},
    {"m_pLayerGuest", "HeroDetailUI"}, // until there is the list of all heroes
    {"m_pLayerBag", "CBagItemShopAllUI"},
    {"m_pLayerTask", "TaskUI"},
    {"m_pLayerTask_Tips", "PlotTaskUI"},
    {"m_pLayerMail", "CMailAllUI"},
    {"m_pLayerUnion", "LeagueJoinSearchUI"},
    {"m_pLayerMap", "KingdomMap", 1},
    {"m_pPanelChatClick", "ChatMainUI"},
    {"m_pLayerBtn_Business", "EventOperationsUI"},
    {"m_pPanelGiftPack", "CRecommendGiftPackUI"},
    {"m_pLayerBtn_Activity", "ActivityUI", 13},
};

static constexpr struct {
    const char *button, *time, *text, *bar, *free;
} kWorkers[] = {
    {"m_pNorBuildBtn", "m_pNorBuildTime", "m_pTextNorBuildTime", "m_pBarNorBuildTime",
     "m_pNorBuildFreeTitle"},
    {"m_pGoldBuildBtn", "m_pGoldBuildTime", "m_pTextGoldBuildTime", "m_pBarGoldBuildTime",
     "m_pGoldBuildFreeTitle"}};

static void showBuilding(int position) // with its ring, also from the map
{
    if (!NewCityMapUI::_getDialog()) ScreenClasses::open("KingdomMap");
    goToBuilding(position);
}

void CMainUI::bindController()
{
    for (const auto& row : kScreens)
        ui.click(row.button, [screen = row.screen, function = row.function] {
            const auto& plot = PlotTaskManager::singleton();
            if (!plot.isMainUIFunctionUnlock(function)) return plot.tellHowToUnlock(function);
            ScreenClasses::openOrTell(screen);
        });
    for (int worker = 0; worker < int(std::size(kWorkers)); ++worker)
        ui.click(kWorkers[worker].button, [this, worker] { onClickBuildBtn(worker); });
    ui.localise(
        "m_pTextGuest", "m_pTextBag", "m_pTextTask", "m_pTextMail", "m_pTextUnion", "m_pText_business_title",
        "m_pText_gift_title", "m_pText_activity_title", "m_pNorBuildFreeTitle", "m_pGoldBuildFreeTitle");
    join(CUserManager::singleton(), static_cast<IUserListener*>(this));
    listen(ChatManager::singleton().linesMoved, [this](ChatChannel, size_t, size_t) { updateChat(); });
    auto& buildings = CBuildingDataManager::singleton();
    listen(buildings.cityChanged, [this] { updateWorkers(); });
    listen(buildings.buildingChanged, [this](int) { updateWorkers(); });
    listen(PlotTaskManager::singleton().tasksChanged, [this] { updatePlotTask(); });
    listen(TaskDataManager::singleton().questsChanged, [this] { updateTaskCount(); });
    listen(TaskDataManager::singleton().dailyChanged, [this] { updateTaskCount(); });
}

void CMainUI::initControls()
{
    showWayTo(Place::Kingdom);
    updateChat();
    onMainPlayerAttrChange(kAttrAll);
    updateWorkers();
    updatePlotTask();
    updateTaskCount();
}

// The next thing to do for the story, and how many rewards wait

void CMainUI::updatePlotTask()
{
    const auto& plot = PlotTaskManager::singleton();
    const auto tasks = plot.getTasks();
    const bool isOver = tasks.empty() || tasks.front().status == PlotTaskManager::Status::Received;
    for (const auto& row : kScreens)
        ui.gray(row.button, !plot.isMainUIFunctionUnlock(row.function));
    ui.show("m_pImgTask_Ok", plot.isRewardCanReceive());
    if (isOver) return ui.text("m_pTextTask_Tips", "main_task_over");
    const auto& task = tasks.front();
    const std::string name = plot.getTaskNameText(task);
    if (task.status == PlotTaskManager::Status::Complete)
        return ui.text("m_pTextTask_Tips", "main_task_take", name);
    ui.text("m_pTextTask_Tips", "main_task_next", name, task.progress, task.target);
}

void CMainUI::updateTaskCount()
{
    const auto& tasks = TaskDataManager::singleton();
    showBadge(ui, "m_pTextMain_task_tip", tasks.getRewardQusetCount() + tasks.isDailyRewardCanGot());
}

void CMainUI::showWayTo(Place place)
{
    ui.text("m_pTextMap", place == Place::City ? "main_btn_city" : "main_btn_world");
    ui.show("m_pImgCity", place == Place::City);
    ui.show("m_pImgworld", place == Place::Kingdom);
}

void CMainUI::updateChat()
{
    const auto& lines = ChatManager::singleton().getHistoryByChannel(eCC_World);
    const auto last = std::find_if(lines.rbegin(), lines.rend(), [](const ChatHistory& line) {
        return !EmojiManager::getEmojiID(line.strContent);
    });
    if (last == lines.rend()) return ui.text("m_pTextChat", own);
    ui.text("m_pTextChat", "main_chat_last", last->strName, last->strContent);
    ui.showLong("m_pTextChat");
}

void CMainUI::onMainPlayerAttrChange(int attribute)
{
    const PlayerUser& player = *GetMainPlayer();
    const auto changed = [&](int own) { return attribute == own || attribute == kAttrAll; };
    if (changed(kAttrGold))
        ui.text("m_pTextGoldnum", own, getFormatValue(kAttrGold, player.getValue(kAttrGold)));
    if (changed(kAttrPower))
        ui.text("m_pEffectFighting", own, getFormatValue(kAttrPower, player.getValue(kAttrPower)));
    if (changed(kAttrVipLevel)) ui.text("m_pBmfVip", own, player.getValue(kAttrVipLevel));
    if (changed(kAttrLordLevel)) ui.plain("m_pTextLevel", std::to_string(player.getValue(kAttrLordLevel)));
    if (attribute == kAttrAll) onMainPlayerNameChange();
}

void CMainUI::onMainPlayerNameChange()
{
    ui.plain("m_pTextLords_Name", GetMainPlayer()->getName());
    ui.showLong("m_pTextLords_Name");
}

// The builders

void CMainUI::updateWorkers()
{
    const auto works = CBuildingDataManager::singleton().getBusyBuildings();
    for (size_t i = 0; i < std::size(kWorkers); ++i) {
        const auto& [button, time, text, bar, free] = kWorkers[i];
        ui.show(time, i < works.size());
        ui.show(free, i >= works.size());
        if (i < works.size()) showJob(ui, bar, text, own, works[i]->job());
    }
}

void CMainUI::onClickBuildBtn(int worker)
{
    const auto works = CBuildingDataManager::singleton().getBusyBuildings();
    const bool isBusy = size_t(worker) < works.size();
    showBuilding(isBusy ? works[size_t(worker)]->getIndex() : kCastle); // an idle one is shown the first task
}
