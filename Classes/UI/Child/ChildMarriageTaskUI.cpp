/*
 * Three windows take an engagement to its end. The first shows both sides' task and closes itself
 * once the status is no longer Running; the second waits for the player to sign while the status
 * is Done; the third shows the pair and what the marriage gives. They share no state but the
 * child's id in `data` and look the child up in the manager again at need, so a child that has
 * gone simply draws nothing. Signing only sends a request: the third window comes later, from the
 * manager's signal or from a full refresh.
 */
#include "UI/Child/ChildMarriageTaskUI.h"

#include "App/AudioManager.h"
#include "Base/DateTime.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerUser.h"
#include "UI/Child/ChildMarriageParts.h"
#include "UI/Child/ChildPayment.h"
#include "UI/Child/ChildrenMainUI.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Figures.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Notices/News.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Task/TaskRoute.h"

// The first row serves both sides. An empty table gives null, so callers test the result before
// they use it.
static const Posterity_taskXml::Cell* task() // of both
{
    const auto rows = Posterity_taskXml::singleton().getDataArr();
    return rows.empty() ? nullptr : rows[0];
}

// Without a row this is false, which is why onClickJump tests task() itself before it takes the
// other way.
static bool isTold() // the league hears of it; else there is something to do elsewhere
{
    return task() && task()->Chain == 1;
}

void ChildMarriageTaskUI::bindController()
{
    ui.localise("m_pTxtTitle", "m_pTxtTaskLabel", "m_pBtnCancel");
    ui.click("m_pBtnGoto", [this] { onClickJump(); });
    ui.click("m_pBtnCancel", [this] { onClickCancel(); });
    // A zero id names no single child, so it is taken to concern this one too.
    listen(children().childChanged, [this](uint64_t child) {
        if (!child || child == data) updateUI();
    });
    // The child's record holds the player's own count and a done flag for the partner; the
    // partner's count comes only with this signal, so the window keeps it.
    listen(children().partnerProgress, [this](uint64_t child, uint32_t progress) {
        if (child != data) return;
        m_partnerProgress = progress;
        updateUI();
    });
}

void ChildMarriageTaskUI::initData(const uint64_t&)
{
    // The window is drawn before the server answers. Until then the partner's side reads 0, unless
    // partnerPartDone is already set.
    m_partnerProgress = 0;
    updateUI();
    askServer(*this, [this] { children().requestTaskProgress(data); });
}

void ChildMarriageTaskUI::updateUI()
{
    const auto* child = children().getChild(data);
    if (!child) return;
    if (children().getMarriageTaskStatus(data) != ChildDataManager::Task::Running)
        return closeUI(); // done, or over
    showBetrothed(ui, Side::Left, ownChild(*child));
    showBetrothed(ui, Side::Right, partnerOf(*child));
    // The done flag outweighs the count: with a goal of 5, a side that is marked done but whose
    // count still says 2 is passed on as 5.
    const auto goal = uint32_t(ChildDataManager::getTaskGoal());
    updateTaskState(Side::Left, child->task.ownPartDone ? goal : child->task.progress);
    updateTaskState(Side::Right, child->task.partnerPartDone ? goal : m_partnerProgress);
    // Past the deadline the difference would be negative, so it is held at 0.
    ui.countdown( // the manager asks the server to end it
        "m_pTxtTaskTime", own, std::max<int64_t>(0, int64_t(child->deadline) - SSTimer::getServerTime()), {});
    updateShareTime();
}

// Surplus progress is cut for the text: 7 of 5 reads 5 of 5 and counts as done.
void ChildMarriageTaskUI::updateTaskState(Side side, uint32_t progress)
{
    if (!task()) return;
    const auto goal = uint32_t(task()->Progress);
    const bool isDone = progress >= goal;
    const bool isLeft = side == Side::Left;
    ui.text(
        isLeft ? "m_pTxtLeftTaskDesc" : "m_pTxtRightTaskDesc",
        isDone ? "posterity_task_done" : "posterity_task_open",
        tr(task()->Name, tr("posterity_task_count", std::min(progress, goal), goal)));
    ui.show(isLeft ? "m_pImgLeftOK" : "m_pImgRightOK", isDone);
}

// Works out the state of the button. It is blocked when the player's part is done or a wait is
// running, and the wait counts only for a task told to the league. Without a league it is merely
// gray, so that onClickJump can still answer.
void ChildMarriageTaskUI::updateShareTime()
{
    const bool isDone = children().isOwnTaskDone(data);
    const int64_t wait = isTold() ? children().getBlessingWait() : 0;
    const bool hasListeners = !isTold() || LeagueDataManager::singleton().isSelfInLeague();
    ui.allow("m_pBtnGoto", !isDone && wait <= 0);
    if (!hasListeners) ui.gray("m_pBtnGoto", true); // a tap tells what is missing
    ui.text("m_pTxtGoto", isTold() ? "posterity_marriage_task_btn_1" : "posterity_marriage_task_btn_2");
    ui.show("m_pTxtShareTime", !isDone && wait > 0);
    // At zero this method runs again, finds no wait, hides the clock and frees the button.
    if (!isDone && wait > 0) ui.countdown("m_pTxtShareTime", own, wait, [this] { updateShareTime(); });
}

// A task done elsewhere closes this window and the children's screen before the route is followed;
// nothing of this window is used after closeUI(). A told task is shared first, and if that fails
// the window stays open.
void ChildMarriageTaskUI::onClickJump()
{
    if (!children().getChild(data) || !task()) return;
    if (!isTold()) {
        closeUI();
        if (auto* nursery = ChildrenMainUI::_getDialog()) nursery->closeUI();
        TaskRoute::go(targetOf(*task()), 0);
        return;
    }
    if (!LeagueDataManager::singleton().isSelfInLeague())
        return CSystemTip::showTid("daily_tasks_limit_no_guild");
    if (!children().shareForBlessings(data)) return;
    closeUI();
    CSystemTip::showTid("tid_chat_share_mail_ok");
}

// The box may outlast this window, so both of its functions hold a copy of the id and not `this`.
// Its question stands only while the task is Running: once both sides are done, or it is over,
// there is nothing left to break off.
void ChildMarriageTaskUI::onClickCancel()
{
    const auto* child = children().getChild(data);
    if (!child) return;
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"posterity_adult_btn_interrupt_tips", child->partnerPlayerName},
         .stands =
             [id = data] { return children().getMarriageTaskStatus(id) == ChildDataManager::Task::Running; }},
        [id = data] { children().requestCancelMarryTask(id); });
}

// The wedding

void ChildMarriageSucCheckUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextLocalSend", "m_pBtnOk");
    ui.click("m_pBtnOk", [this] { children().requestMarryTaskComplete(data); });
    // While the child is there and its status is still Done, changes are passed over. After that
    // the window closes, whatever the outcome. With a real id the congratulation is left to the
    // `married` signal below; with id 0 it is opened here if completionResult is 1.
    listen(children().childChanged, [this](uint64_t changed) {
        const auto* child = children().getChild(data);
        if (!child || children().getMarriageTaskStatus(data) == ChildDataManager::Task::Done) return;
        if (!changed && child->task.completionResult == 1) // the answer was lost
            showUniqueDialog<ChildMarriageCongratulationUI>(data);
        closeUI(); // signed, or the partner has gone
    });
    schedule(
        "clock", [this](float) { updateWorldTime(); }, 1);
}

void ChildMarriageSucCheckUI::initData(const uint64_t& id)
{
    // The clock ticks first after a second, so the time is written once by hand.
    updateWorldTime();
    const auto* child = children().getChild(id);
    if (!child) return;
    showBetrothed(ui, Side::Left, ownChild(*child));
    showBetrothed(ui, Side::Right, partnerOf(*child));
    ui.text("m_pTxtLeftParentName", own, GetMainPlayer()->getName()); // a certificate names no league
    ui.text("m_pTxtRightParentName", own, child->partnerPlayerName);
}

void ChildMarriageSucCheckUI::updateWorldTime()
{
    ui.text("m_pTextMarryTime", own, FormateGmDate(SSTimer::getServerTime()));
}

// Gives an empty text when the child is not known.
static FilledText whoMarried(uint64_t id)
{
    const auto* child = children().getChild(id);
    if (!child) return {};
    return {
        "posterity_married_title", GetMainPlayer()->getName(), child->partnerPlayerName,
        partnerOf(*child).name};
}

// Registered for the whole game, not by a window, so the news arrives whichever screen is open.
// The text is built when the signal comes, while the window is opened by id and reads the child
// then.
static const Opener s_married([](ScreenOpeners& open) {
    open.listen(children().married, [](uint64_t child) {
        tellAnswer(
            [child] { return showUniqueDialog<ChildMarriageCongratulationUI>(child); }, whoMarried(child));
    });
});

void ChildMarriageCongratulationUI::bindController()
{
    ui.localise("m_pTextBtntext1", "m_pTextJazzTitle", "m_pTextPowerTitle", "m_pTextLocalSend");
    ui.click("m_pBtnOK", [this] { closeUI(); });
}

// Whatever the control names say, the player's child goes into the first picture and the partner
// into the second, without regard to gender.
void ChildMarriageCongratulationUI::initData(const uint64_t& id)
{
    constexpr int kBells = 513, kRays = 1300;
    const auto* child = children().getChild(id);
    if (!child) return;
    const SBetrothed partner = partnerOf(*child);
    ui.effect("m_pBgNode", kRays);
    ui.image("m_pImgChild_boy", child->picture());
    if (partner.looks()) ui.image("m_pImgChild_girl", partner.looks()->AdultImage);
    // The pair of figures appears only when the looks of both are known and their genders differ;
    // otherwise both are hidden and the texts stand alone.
    const bool isCouple = child->looks() && partner.looks() && child->gender() != partner.looks()->Gender;
    for (const char* name : {"m_pImgChild_boy", "m_pImgChild_girl"}) {
        ui.show(name, isCouple);
        if (Node* figure = ui.find(Name<>(name))) breathe(*figure);
    }
    ui.text("m_pTextTitle", own, GetMainPlayer()->getName(), child->partnerPlayerName, partner.name);
    AudioManager::singleton().PlayEffect(kBells);
    showTalent(ui, "m_pTextJazzDesc", "m_pTextJazzValue", int(child->firstTalent));
    ui.text("m_pTextStuntEffNumPlus1", "family_marriage_bonus", children().getMarriageBonus(id));
    ui.text("m_pTextPowerNum", own, getFormatCount(children().getTalentPower(id, int(child->firstTalent))));
}
