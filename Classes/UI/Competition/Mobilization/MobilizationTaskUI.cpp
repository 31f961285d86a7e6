/*
 * Runs the page of a league that takes part: the board of tasks, the player's own task, his
 * remaining attempts and the league's progress; at the end it also feeds the own task to the
 * queues of the HUD. Buttons send requests, some after a confirmation, and the page is redrawn
 * when the manager signals a change. The same cell class serves the board and the own card; its
 * kind and the task's state decide what it shows. If the league turns out not to have joined, the
 * page gives way to the entrance.
 */
#include "UI/Competition/Mobilization/MobilizationTaskUI.h"

#include "Base/DateTime.h"
#include "Config/Client.h"
#include "Config/Xml/Mobilization.h"
#include "Logic/Activity/Wars/CMobilizationManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "UI/Competition/Mobilization/MobilizationEnterUI.h"
#include "UI/Competition/Mobilization/MobilizationRewardUI.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/MainUI/QueueSlots.h"

// A task

void MobilizationTaskCell::bindController()
{
    ui.localise("Text_Abandon", "Text_Accept", "Text_Complete", "Text_Mine", "m_pTextDelete");
    // The handlers read m_task at the tap and not when they are bound, so a cell that is shown
    // again with another task sends the new id.
    ui.click("m_pButtonAccept", [this] { mobilization().requestAcceptMobilizationTask(m_task.taskId); });
    ui.click("m_pButtonReset", [this] { askToDelete(); });
    ui.click("m_pButtonAbandon", [this] { askToAbandon(); });
    ui.click("m_pButtonComplete", [this] { mobilization().requestCompleteMobilizationTask(m_task.taskId); });
}

void MobilizationTaskCell::show(const MobilizationTaskSimple& task)
{
    m_task = task;
    const auto* row = League_event_taskXml::singleton().getCellByKey(task.taskId);
    // A task without a config row leaves the cell's look and state as they were, though m_task is
    // already the new one.
    if (!row) return;
    // The order decides: a refresh time marks a deleted task whatever the kind; next, anything on
    // the board is available; only the own card is left to ask whether its task is complete.
    m_state = task.refreshTime > 0                        ? State::Deleted
        : m_kind == Kind::Listed                          ? State::Available
        : mobilization().isMineMobilizationTaskComplete() ? State::Finished
                                                          : State::Own;
    const bool isThere = m_state != State::Deleted, isOwn = m_kind == Kind::Own;
    const std::string name = tr(row->Name, getFormatCount(row->Progress));
    // The own card shows progress, cut off at the goal: 130 of 100 reads as 100. The board shows
    // the time allowed, in one unit if it is whole and in two if not: 7200 s is exactly 2 hours,
    // 5400 s leaves 1800 and needs hours and minutes. From a day on, the check is for whole days.
    if (isOwn)
        ui.text(
            "m_pTextName", "event_league_task_cell_name_2", name, getFormatCount(row->Progress),
            getFormatCount(std::min<int64_t>(mobilization().getOwnProgress(), row->Progress)));
    else
        ui.text(
            "m_pTextName", "event_league_task_cell_name_1", name,
            FormateTimeTrim(
                unsigned(row->Time), row->Time % (row->Time < kDaySec ? kHourSec : kDaySec) ? 2 : 1));
    ui.show("m_pTextName", isThere);
    ui.show("m_pTextDelete", !isThere);
    ui.show("m_pImageLock", !isThere);
    ui.show("m_pImageIcon", isThere);
    ui.image("m_pImageIcon", row->Icon);
    ui.gray("m_pPanelBg", !isThere);
    ui.show("m_pImageScoreBg", isThere);
    ui.text("m_pTextScore", own, row->Score);
    const std::string frame = CClientGlobalConfig::singleton().getMobilizationQualityImage(row->Level);
    // Level 0 has no frame, and neither has a deleted task.
    ui.show("m_pImageColor", row->Level && isThere);
    if (!frame.empty()) ui.image("m_pImageColor", frame);
    static constexpr Name<> kFrame{"m_pImageColor"};
    // The shine is a child of the frame. The old one is taken off even if the new level has none,
    // or a cell shown again would keep or pile up effects.
    if (Node* old = ui.find(kFrame)) old->removeAllChildren();
    if (const int shine = CClientGlobalConfig::singleton().getOnlineRewardQualityEffect(row->Level);
        shine > 0)
        ui.effect(kFrame, shine);
    // Relies on m_state, so it has to come after the state is chosen.
    updateTime();
    ui.show("m_pButtonAbandon", m_state == State::Own);
    ui.show("m_pButtonAccept", m_state == State::Available);
    ui.show("m_pButtonReset", m_state == State::Available);
    ui.show("m_pButtonComplete", m_state == State::Finished);
}

void MobilizationTaskCell::updateTime()
{
    // The full length of the red bar, against which the rest of the wait is measured.
    constexpr int64_t kNewTaskSec = 1800;
    const bool isDeleted = m_state == State::Deleted;
    ui.show("m_pPanelTime", m_state != State::Available);
    ui.show("m_pLoadingBarTimeRed", isDeleted);
    ui.show("m_pLoadingBarTime", !isDeleted);
    // An available task has no running time; its panel has just been hidden.
    if (m_state == State::Available) return;
    const int64_t left = m_task.refreshTime - SSTimer::getServerTime();
    // The refresh time is on the server's clock but the job's end is on that of getTimeCountSEC,
    // so the remaining seconds are carried over. Refresh at 5000 with the server at 4400 leaves
    // 600; with the counter at 100 the job ends at 700. The own task brings its job ready made.
    const RunningJob job =
        isDeleted ? RunningJob{SSTimer::getTimeCountSEC() + left, kNewTaskSec} : mobilization().getOwnJob();
    showJob(ui, isDeleted ? "m_pLoadingBarTimeRed" : "m_pLoadingBarTime", "m_pTextLoadingBarTime", own, job);
}

void MobilizationTaskCell::askToDelete() const
{
    constexpr auto kDeleteTasks = LeagueRight(30);
    // The right is checked before the box opens; without it the player gets only a tip.
    if (!LeagueDataManager::singleton().may(kDeleteTasks))
        return CSystemTip::showTid("msg_guild_buildinfo_requirePower");
    // The id is copied into both functions, because the cell may show another task or be gone
    // while the box is open. The box stands on the task still being on the board.
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "msg_event_league_delete_task_text",
         .stands = [task = m_task.taskId] { return mobilization().isOnBoard(task); },
         .buttonText = "ui_msg_btn_confirm"},
        [task = m_task.taskId] { mobilization().requestDeleteMobilizationTask(task); });
}

void MobilizationTaskCell::askToAbandon() const
{
    // Needs no league right, unlike deleting; the condition here is that the manager still lets
    // this very task be abandoned.
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "msg_event_league_abandon_task_text",
         .stands = [task = m_task.taskId] { return mobilization().mayAbandon(task); },
         .buttonText = "ui_msg_btn_confirm"},
        [task = m_task.taskId] { mobilization().requestAbandonMobilizationTask(task); });
}

// The page

void MobilizationTaskUI::bindController()
{
    bindMobilizationButtons(ui);
    ui.localise("Text_List", "m_pTextNoTask");
    ui.click("m_pImageBox", [] { showUniqueDialog<MobilizationRewardUI>(); });
    ui.click("m_pButtonBuy", [this] { buyTimes(); });
    listen(mobilization().infoCame, [this] {
        // The entrance page leaves when the league has joined, this one when it has not, so the
        // two cannot keep sending the player back and forth.
        if (mobilization().hasJoined()) return updateTasks();
        if (!isOpen()) return;
        closeUI();
        openMobilization();
    });
    listen(mobilization().tasksChanged, [this] { updateTasksList(); });
    listen(mobilization().ownTaskChanged, [this] { updateMyTask(); });
    // The head, the attempts and the score are refreshed together here, while the cards are
    // redrawn by the signals above.
    follow(*this, [this] {
        const auto round = mobilization().getRound();
        showMobilizationHead(
            ui, round.isRunning() ? "event_league_time_1" : "event_league_time_2", round.changesAt);
        updateRemainingTimes();
        updateInfo();
    });
}

void MobilizationTaskUI::initControls()
{
    // The known tasks are drawn first, so the page isn't empty until the answer comes.
    updateTasks();
    askServer(*this, [] { mobilization().requestMobilizationActionTaskInfo(); });
}

void MobilizationTaskUI::updateTasks()
{
    updateMyTask();
    updateTasksList();
}

void MobilizationTaskUI::updateRemainingTimes()
{
    const int left = mobilization().getMobilizationTaskLeftTimes();
    ui.text("m_pTextRemainingTimes", own, left);
    // Buying is offered only with no attempts left and only if there is a price at all.
    ui.show("m_pButtonBuy", !left && mobilization().getBuyTaskTimesCost());
}

void MobilizationTaskUI::buyTimes()
{
    const auto price = mobilization().getBuyTaskTimesCost();
    // The price is read anew at the tap and may be missing by then; it is dereferenced below.
    if (!price) return;
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "msg_event_league_buy_times_text",
         .stands = unchanged([] { return mobilization().getBuyTaskTimesCost(); }),
         .buttonText = "item_pop_btn_01",
         .cost = *price,
         .checkGold = true},
        [] { mobilization().requestBuyMobilizationTaskTimes(); });
}

void MobilizationTaskUI::updateInfo()
{
    if (const auto* grade = League_eventXml::singleton().getCellByKey(1, mobilization().getGrade()))
        ui.text("m_pTextSegmentName", own, tr(grade->LeagueName));
    const int level = mobilization().getMobilizationRewardLevel();
    ui.text("m_pBMFontLabelLv", own, level);
    const auto& levels = League_event_rewardXml::singleton();
    // The bar runs towards the next level. At level 3 with 450 points and level 4 at 600 it shows
    // 450 of 600. On the top level there is no next row: the bar is filled as 1 of 1 and the text
    // compares with the current level. If neither row exists, the text stays as it was.
    const auto *next = levels.getCellByKey(level + 1), *target = next ? next : levels.getCellByKey(level);
    const int64_t score = mobilization().getLeagueScore();
    ui.percent("m_pLoadingBar", next ? score : 1, next ? next->Score : 1);
    if (target) ui.text("m_pTextProgress", own, getFormatCount(score), getFormatCount(target->Score));
}

void MobilizationTaskUI::updateMyTask()
{
    Node* holder = ui.find(Name<>("m_pPanelMine"));
    if (!holder) return;
    // Task 0 means that the player has none: the hint takes the place of the card, whose holder is
    // hidden.
    const int task = mobilization().getOwnTask();
    ui.show("m_pTextNoTask", !task);
    ui.text("m_pTextNoTask", mobilization().isOpen() ? own : Tid("msg_event_league_accept_failure_2"));
    holder->setVisible(task);
    if (!task) return;
    // The card is made at the first need and used again afterwards. If it could not be made, the
    // next update tries once more.
    if (!m_ownCard && (m_ownCard = makeCell<MobilizationTaskCell>(MobilizationTaskCell::Kind::Own)))
        holder->addChild(m_ownCard);
    if (!m_ownCard) return;
    m_ownCard->show({.taskId = task});
    // Once the task's time is over the card is drawn again from the manager's state. A new caller
    // replaces the one before it on every update, so the delay belongs to the current task.
    m_taskEnd = DelayCaller::create([this] { updateMyTask(); }); // unfinished
    // The delay is in milliseconds: 90 seconds left make 90000.
    m_taskEnd->start(mobilization().getOwnJob().secondsLeft() * 1000);
}

void MobilizationTaskUI::updateTasksList()
{
    m_tasks.fill<MobilizationTaskCell>(mobilization().getTasks());
}

// In the queues of the HUD

static const QueueKind s_ownTask(kQueueMobilization, [] {
    const auto& league = mobilization();
    // An empty list means no entry in the queues: the league has to take part and the round has to
    // be open.
    if (!league.hasJoined() || !league.isOpen()) return std::vector<QueueSlot>();
    const auto* row = League_event_taskXml::singleton().getCellByKey(league.getOwnTask());
    // This is the slot for a player without a task; the branches below change it for a finished or
    // a running one. Pressing opens the page in each case, so even a finished task is handed in
    // there.
    QueueSlot slot{
        .icon = queuePicture("lianmengzongdongyuan_icon2"),
        .title = tr("main_ui_queue_mobilization_title"),
        .button = QueueSlot::Go,
        .press = openMobilization};
    // No row means no own task, or one that the config doesn't know. The slot then waits for the
    // player only while he has attempts left.
    if (!row) {
        slot.isWaiting = league.getMobilizationTaskLeftTimes() > 0;
    } else if (league.isMineMobilizationTaskComplete()) {
        slot.hint = tr("main_ui_queue_mobilization_done");
        slot.button = QueueSlot::Claim;
        slot.isWaiting = true;
    } else {
        // Uses the text of the own card, so both name the task and its progress in the same way.
        slot.title =
            tr("event_league_task_cell_name_2", tr(row->Name, getFormatCount(row->Progress)),
               getFormatCount(row->Progress), getFormatCount(league.getOwnProgress()));
        slot.job = league.getOwnJob();
    }
    return std::vector{slot};
});
