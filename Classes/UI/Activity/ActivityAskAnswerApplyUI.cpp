/*
 * Shows the days of the exam and lets the player start or resume it. refresh() draws the whole
 * page from quiz() and runs again when that reports a change. start() opens the questions directly
 * if the exam is running; otherwise it sends a request and locks the buttons through m_beginning
 * until the status leaves CanStart. The opener at the end shows the questions once the exam has
 * begun, apart from this dialog.
 */
#include "UI/Activity/ActivityAskAnswerApplyUI.h"

#include "Base/DateTime.h"
#include "Logic/Activity/Games/CAskAnswerActivityManager.h"
#include "Logic/CLoadingManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "UI/Activity/ActivityAskAnswerQuestionUI.h"
#include "UI/Activity/ActivityAskAnswerResultUI.h"
#include "UI/Activity/EventScreens.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Layouts/KeepShape.h"
#include "UI/Foundation/ScreenOpeners.h"

using Outcome = CAskAnswerActivityManager::Outcome;
using Status = CAskAnswerActivityManager::Status;

static bool isCastleHighEnough()
{
    return CBuildingDataManager::singleton().getHighestLvl(kCastle) >= quiz().getNeedCastleLv();
}

void ActivityAskAnswerDayCell::show(int day)
{
    // Days count from 0 at the beginning of the event, and the date is in UTC. tm_mon starts at 0
    // too, hence the 1 added below.
    const time_t begin = quiz().getBegin() + day * kDaySec;
    std::tm date{};
    gmtime_r(&begin, &date);
    ui.text("m_pTextUTC", "Sage_index_date_text", date.tm_mon + 1, date.tm_mday);
    ui.text("m_pTextStageName", "Sage_index_time_text4_" + std::to_string(quiz().typeOf(day)));
    const Outcome outcome = quiz().getOutcome(day);
    // The manager's status belongs to today. Other days get None, or today's result would mark
    // them too.
    const Status status = outcome == Outcome::Today ? quiz().getStatus() : Status::None;
    const bool isPassed = outcome == Outcome::Passed || status == Status::Passed;
    // Relies on the order of the enum: Failed and whatever follows it count as failed.
    const bool isFailed = outcome == Outcome::Failed || status >= Status::Failed;
    ui.image("Image_bg", outcome == Outcome::Today ? "theme/cell_selected" : "theme/cell");
    ui.show("m_imgTempStageSuc", isPassed);
    ui.show("m_imgTempStageFail", isFailed);
    ui.show("m_imgTempStageCur", outcome == Outcome::Today && !isPassed && !isFailed);
}

void ActivityAskAnswerApplyUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextActivityDesc", "m_pRewardBtn");
    ui.click("m_pRewardBtn", [] { showUniqueDialog<ActivityAskAnswerResultReward>(); });
    ui.click("m_pHelpBtn", [] { callHelpUI("Sage_trek_text_help"); });
    ui.click("m_pBtnStart", [this] { start(); });
    listen(quiz().changed, [this] { refresh(); });
}

void ActivityAskAnswerApplyUI::initControls()
{
    keepShape(ui.find(Name<ImageView>("m_pImageActivity")));
    refresh();
    askServer(*this, [] { quiz().request_CMSG_ASK_MODULE_INFO_REQUEST(); });
}

static int tipOf(int day, Status status) // number of its text; 0: none
{
    static constexpr int kTips[CAskAnswerActivityManager::kDays][7] = {// by status
                                                                       {0, 2, 2, 3, 0, 0, 0},
                                                                       {0, 2, 2, 3, 4, 4, 0},
                                                                       {0, 2, 2, 5, 2, 2, 4},
                                                                       {0, 2, 2, 5, 6, 6, 4},
                                                                       {0, 0, 0, 7, 8, 8, 6}};
    // Before the first day the number is negative and must not reach the table.
    if (day < 0) return 0;
    // Counted from 0, days 1 and 3 repeat the exam of the day before. If day 2 was passed, day 3
    // gets text 5 unless it is locked; if not, a status of number 4 takes 6 from the fourth row.
    const bool isRepeat = day == 1 || day == 3; // of an exam that one has to pass once
    if (isRepeat && status != Status::Locked && quiz().getOutcome(day - 1) == Outcome::Passed)
        return day == 1 ? 3 : 5;
    return kTips[day][int(status)];
}

void ActivityAskAnswerApplyUI::refresh()
{
    const auto round = quiz().getRound();
    if (!round.isSeen()) return closeAsOver(*this, round);
    const int day = quiz().getDay();
    ui.text("m_pStageTxt", day < 0 ? "Sage_index_time_text1" : "Sage_index_time_text2");
    showClock(ui, "m_pTimeTxt", round, [this] { refresh(); });
    ui.show("m_pTextStageDesc", day >= 0);
    ui.text("m_pTextStageDesc", "Sage_index_exam_" + std::to_string(std::max(1, quiz().getCurStageType())));
    std::vector<int> days;
    for (int each = 0; each < quiz().kDays; ++each)
        days.push_back(each);
    m_days.fill<ActivityAskAnswerDayCell>(days);

    const Status status = quiz().getStatus();
    const int tip = tipOf(day, status);
    // A castle that is too low goes before the tip about the day. With tip 0 the label is hidden,
    // and the 2 below merely fills the key.
    ui.show("m_pTextCurExamTip", !isCastleHighEnough() || tip);
    if (!isCastleHighEnough())
        ui.text("m_pTextCurExamTip", "Sage_index_warning_text_1", quiz().getNeedCastleLv());
    else
        ui.text("m_pTextCurExamTip", "Sage_index_warning_text_" + std::to_string(std::max(2, tip)));
    ui.text("m_pBtnStart", status == Status::Running ? "Sage_index_btn_go_on" : "Sage_index_btn_start");

    // What he opened now, the exam would cover. An earlier answer may come in between.
    if (status != Status::CanStart) m_beginning.end();
    // True from start() until the status is another one. The buttons stay shut for that time, so a
    // second tap cannot send the request again.
    const bool isBeginning = m_beginning.isRunning();
    const bool mayGoOn = status == Status::CanStart || status == Status::Running;
    ui.allow("m_pBtnStart", isCastleHighEnough() && mayGoOn && !isBeginning);
    ui.allow("m_pRewardBtn", !isBeginning);
    ui.allow("m_pHelpBtn", !isBeginning);
    const Widget* button = ui.find(Name<Widget>("m_pBtnStart"));
    // Ends the wait that start() put on the button.
    if (button && !isBeginning) CLoadingManager::singleton().removeListener(*button);
}

void ActivityAskAnswerApplyUI::start()
{
    // refresh() allows the button for CanStart and Running, so what is left here is the running
    // exam.
    if (quiz().getStatus() != Status::CanStart) return (void) showUniqueDialog<ActivityAskAnswerQuestionUI>();
    quiz().request_CMSG_ASK_MODULE_START_REQUEST();
    // Must come before refresh(), which reads it to lock the buttons.
    m_beginning.begin();
    refresh();
    ui.await("m_pBtnStart", 0); // until it has begun
}

// Its clock runs from now on, whether he still looks at the event's page or not.
static const Opener s_begun([](ScreenOpeners& open) {
    open.listen(quiz().begun, [] { showUniqueDialog<ActivityAskAnswerQuestionUI>(); });
});

// 0 is no event, even if the quiz has no number either.
static const EventScreen s_quiz(
    [](unsigned event) { return event && event == CAskAnswerActivityManager::GetAskAnswerActivityId(); },
    [](unsigned) { showUniqueDialog<ActivityAskAnswerApplyUI>(); });
