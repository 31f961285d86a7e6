#include "UI/Task/PlotTaskUI.h"

#include "Config/Building.h"
#include "Config/Xml/Unlock.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CMainCityBuilding.h"
#include "Logic/City/COpenAreaManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PerPlayer.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Logic/Task/TaskCount.h"
#include "Logic/Tutorial/CTutorialManager.h"
#include "UI/Foundation/Flight.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Items/ItemAnswers.h"
#include "UI/Foundation/Rewards/RewardEffect.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Task/TaskRoute.h"

using Status = PlotTaskManager::Status;
static constexpr Name<> kReward{"m_pPanelItem"};
static constexpr int kSlots = 7;        // for the rewards of a chapter
static constexpr int kPlotFlash = 8042; // an effect

static PlotTaskManager& plot()
{
    return PlotTaskManager::singleton();
}

static bool isLocked(int attribute) // and he is told why
{
    enum { kIronFunction = 20, kSilverFunction };
    const int function = attribute == kAttrIron ? kIronFunction
        : attribute == kAttrSilver              ? kSilverFunction
                                                : 0;
    if (!function || plot().isMainUIFunctionUnlock(function)) return false;
    plot().tellHowToUnlock(function);
    return true;
}

static const Opener s_plot([](ScreenOpeners& open) {
    ItemAnswers::singleton().isAttributeLocked = isLocked;
    open.listen(
        plot().functionUnlocked, [](int function) { // the castle's new level tells of the others itself
            if (const auto* row = Unlock_lvXml::singleton().getCellByKey(function); row && row->Chapter)
                CSystemTip::showInfo(
                    {.text = {row->FuncDes}, .title = {row->PowerName}, .icon = row->PicturePath});
        });
});

// One task

void PlotTaskCell::bindController()
{
    ui.localise("Text_Go", "Text_Receive");
    ui.click("m_pButtonGo", [this] { onButtonGoClicked(); });
    ui.click("m_pButtonReceive", [this] {
        ui.await<CMSG_PLOT_QUEST_COMPLETED_NEW>("m_pButtonReceive");
        flash(ui.find(kReward), kPlotFlash);
        plot().requestCompleteQuest(getTaskID());
    });
}

void PlotTaskCell::onButtonGoClicked()
{
    const auto& row = *m_task.row;
    const bool needsLeague =
        row.Type == kTaskHelpLeague || row.Type == kTaskDonate || row.Type == kTaskGiveHelp;
    if (needsLeague && !LeagueDataManager::singleton().isSelfInLeague())
        return CSystemTip::showTid("daily_tasks_limit_no_guild");
    if (row.Type == kTaskHold && COpenAreaManager::singleton().isPositionOpened(row.SkipValue))
        raise("OpenArea");
    if (!TaskRoute::go(targetOf(row), row.GuideID)) return;
    if (row.Type == kTaskTraining) LogicNewSoldier::singleton().setNeedRecruitNum(row.Progress);
    if (auto* story = PlotTaskUI::_getDialog())
        story->closeUI(); // whatever the way: the guide points below it
}

void PlotTaskCell::show(const PlotTaskManager::Task& task)
{
    m_task = task;
    ui.text("m_pTextName", "task_text", plot().getTaskNameText(task));
    ui.text("m_pTextProgress", "task_progress", getFormatCount(task.progress), getFormatCount(task.target));
    ui.percent("m_pLoadingBar", task.progress, task.target);
    ui.show("m_pButtonGo", task.status == Status::InProgress && task.row->GuideID);
    ui.show("m_pButtonReceive", task.status == Status::Complete);
    ui.show("m_pImageCompleted", task.status == Status::Received);
    ui.image("m_pImageBg", task.status == Status::Complete ? "theme/cell_selected" : "theme/cell");
    showRewards(ui.find(kReward), toRewards(std::vector{task.row->RewardItem}), {.side = 90});
    ui.gray(kReward, task.status == Status::Received);
}

// The chapter

void PlotTaskUI::bindController()
{
    ui.localise("Text_Reward", "Text_Receive", "Text_TaskList");
    ui.click("m_pButtonReceive", [this] {
        ui.await<CMSG_PLOT_QUEST_RECEIVE_AWARD_NEW>("m_pButtonReceive");
        for (int slot = 1; slot <= kSlots; ++slot)
            flash(ui.find(Name<>(numbered("m_pLayout_%d", slot))), kPlotFlash);
        plot().requestReceiveChapterAward();
    });
    listen(plot().chapterRewarded, [this](int) { closeUI(); });
}

static PerPlayer<int> s_lastRead;

int PlotTaskUI::lastRead()
{
    return *s_lastRead;
}

void PlotTaskUI::initControls()
{
    *s_lastRead = plot().getChapterID();
    follow(*this, [this] { refreshUI(); });
    showHint();
}

void PlotTaskUI::refreshUI()
{
    const auto* chapter = plot().getChapter();
    if (!chapter) return closeUI();
    int castle = 0;
    const bool isLocked = plot().isChapterLock(&castle);
    ui.text("m_pTextTitle", own, tr(chapter->Chapter));
    ui.text("m_pTextChapterTitle", own, tr(chapter->PowerName));
    ui.text("m_pTextChapterInfo", own, tr(chapter->PowerText));
    ui.image("m_pImageChapter", tr(chapter->PicturePath));
    ui.show("m_pPanelLock", isLocked);
    ui.show("m_pPanelContent", !isLocked);
    const auto* building = CClientBuildingConfigManager::singleton().getInfo(kCastle, 1);
    ui.text("m_pTextLock", own, building ? tr(building->name_tid) : "", castle);
    showInSlots(ui, "m_pLayout_%d", kSlots, toRewards(chapter->RewardItem, chapter->RewardNature));

    auto tasks = plot().getTasks();
    // While he looks at them they keep their places: he would tap another row than he aims at.
    std::ranges::stable_sort(tasks, {}, [this](const auto& task) {
        return std::ranges::find(m_order, task.row->TasksID) - m_order.begin();
    });
    m_order.clear();
    for (const auto& task : tasks)
        m_order.push_back(task.row->TasksID);
    const auto done = std::ranges::count_if(tasks, [](auto& t) { return t.status != Status::InProgress; });
    ui.text(
        "m_pTextProgress", own, plot().getChapterID(), Plot_quest_newXml::singleton().getDataArr().size());
    ui.text("m_pTextTasks", own, done, tasks.size());
    ui.percent("m_pLoadingBarChapter", done, int64_t(tasks.size()));
    refill<PlotTaskCell>(m_tasks, tasks);
    ui.allow("m_pButtonReceive", plot().isChapterCanComplete());
}

void PlotTaskUI::showHint() // where a newcomer begins
{
    constexpr float kSeconds = 2;
    const auto tasks = plot().getTasks();
    const bool isFirst = !tasks.empty() && tasks.front().chapter == 1 && tasks.front().row->TasksID == 1 &&
        tasks.front().status != Status::Received;
    if (!isFirst || CTutorialManager::singleton().isInTutorial()) return;
    getWidgetAsync("go_1", [](Widget* button) {
        IEffect* finger =
            button && button->isVisible() ? IEffect::createFromID(kEffectFinger, button) : nullptr;
        if (!finger) return;
        const Size size = button->getContentSize();
        finger->setPosition({size.w / 2, size.h / 2});
        finger->runAction(act::sequence(act::delay(kSeconds), act::removeSelf()));
    });
}

void PlotTaskUI::getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found)
{
    const bool isReceive = name.starts_with("receive_"), isPlace = name.starts_with("cell_");
    if (!isReceive && !isPlace && !name.starts_with("go_")) return IUniqueDialog::getWidgetAsync(name, found);
    const int wanted = std::atoi(name.c_str() + name.find('_') + 1);
    int place = 0;
    if (m_tasks.view())
        for (Widget* item : m_tasks.view()->getItems())
            if (auto* cell = dynamic_cast<PlotTaskCell*>(item);
                cell && wanted == (isPlace ? place++ : cell->getTaskID()))
                return found(cell->ui.reader.FindWidget(isReceive ? "m_pButtonReceive" : "m_pButtonGo"));
    found(nullptr);
}
