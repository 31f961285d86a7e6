#include "UI/Foundation/Growth/JobView.h"

#include "Base/DateTime.h"
#include "UI/Foundation/CBaseUIHelper.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"

// The coin and its price stand in the middle of their button, however long it is.
static void centreInButton(Text& price)
{
    constexpr float kGap = 6;
    auto* button = dynamic_cast<Button*>(price.getParent());
    if (!button) return;
    Node* coin = nullptr;
    const Rect line = price.getBoundingBox();
    for (const auto& part : button->getChildren())
        if (const Rect box = part->getBoundingBox(); dynamic_cast<ImageView*>(part.get()) &&
            part->isVisible() && box.h < line.h * 2 && box.y < line.top() && box.top() > line.y)
            coin = part.get();
    if (!coin) return;
    const float coinWidth = coin->getContentSize().w, width = std::min(price.getRenderedSize().w, line.w);
    const float coinAt = (button->getContentSize().w - coinWidth - kGap - width) / 2;
    const float textAt = coinAt + coinWidth + kGap;
    coin->setPosition({coinAt + coin->getAnchorPoint().x * coinWidth, coin->getPosition().y});
    price.setPosition({textAt + price.getAnchorPoint().x * line.w, price.getPosition().y});
}

void showGold(Controls& ui, Name<TextHolder> name, int64_t gold, Nothing nothing)
{
    const bool enough = GetMainPlayer()->getValue(kAttrGold) >= gold;
    const bool isFree = !gold && nothing == Nothing::IsFree;
    ui.text(name, costText(isFree ? "ui_gold_free_oc" : "job_gold", getFormatCount(gold), !enough));
    auto* price = dynamic_cast<Text*>(ui.find(name));
    if (price && !isFree) centreInButton(*price);
}

// A login tells how many seconds are left, and who is busy hears it some seconds later: the end seems to move.
static constexpr int64_t kHeardLate = 10;

Stands whileRuns(std::function<RunningJob()> job, int64_t freeSec)
{
    return [job, freeSec, end = job().endSec] {
        const RunningJob now = job();
        return now.secondsLeft() > freeSec && now.endSec <= end + kHeardLate; // else it is another one
    };
}

Stands whileAsLong(const std::function<RunningJob()>& job)
{
    return [runs = whileRuns(job), job, end = job().endSec] {
        return runs() && job().endSec >= end - kHeardLate;
    };
}

Stands whileNoDearer(Stands stands, std::function<int64_t()> price)
{
    return [stands = std::move(stands), price, told = price()] { return stands() && price() <= told; };
}

// The price is that of the moment: with the league's help the player's gold may be enough after all.
static void askForGold(
    const char* textId, const char* buttonId, const std::function<int64_t()>& gold, const Stands& stands,
    const std::function<int64_t()>& secondsLeft, const std::function<void()>& pay)
{
    const auto question = [=] {
        return ConfirmParam{
            .text = {textId, gold()},
            .stands = whileNoDearer(stands, gold), // than he sees now
            .buttonText = buttonId,
            .cost = gold(),
            .checkGold = true,
            .secondsLeft = secondsLeft};
    };
    const BoxFunction answered = [pay](eMessageBoxEvent event) {
        if (event == kBoxConfirmed) pay();
    };
    auto* box = CMessageBoxMgr::singleton().showConfirm(question(), answered);
    const auto look = [=, told = gold()](float) mutable {
        const int64_t now = !stands() ? told : gold();
        if (std::exchange(told, now) != now) box->change(question(), answered);
    };
    if (Node* root = box->ui.reader.FindRoot()) root->schedule("price", look, 1);
}

void askToFinishForGold(
    const std::function<int64_t()>& gold, const std::function<RunningJob()>& job,
    const std::function<void()>& finish, int64_t freeSec)
{
    if (gold() <= 0) return finish();
    askForGold(
        "build_gold_up_text", "build_gold_up_btn", gold, whileRuns(job, freeSec),
        [job] { return job().secondsLeft(); }, finish);
}

void askToBuyAtOnce(
    const std::function<int64_t()>& gold, const Stands& stands, const std::function<void()>& buy,
    const std::function<int64_t()>& secondsLeft)
{
    askForGold("build_once_finish", "item_pop_btn_01", gold, stands, secondsLeft, buy);
}

void showJob(
    Controls& ui, Name<LoadingBar> bar, Name<TextHolder> time, const Tid& timeId, const RunningJob& job,
    std::function<void()> onEnd)
{
    if (LoadingBar* filling = ui.find(bar)) {
        const auto step = [filling, job](float) { filling->setPercent(job.percent()); };
        step(0);
        filling->schedule("job", step); // with the full second, as the time: each of them costs a frame
    }
    ui.countdown(time, timeId, job.secondsLeft(), std::move(onEnd));
}

void JobView::follow(std::function<RunningJob()> job, std::function<void()> onEnd)
{
    auto* clock = dynamic_cast<Node*>(m_ui.find(m_names.time));
    if (!clock) return;
    show(job());
    const auto step = [this, clock, job = std::move(job), onEnd = std::move(onEnd)](float) {
        const RunningJob now = job();
        show(now);
        if (now.secondsLeft() > 0) return;
        const auto end = onEnd; // unscheduling destroys this function
        clock->unschedule("job");
        if (end) end();
    };
    clock->schedule("job", step, 0.25f);
}

void JobView::show(const RunningJob& job)
{
    m_ui.percent(m_names.bar, job.percent());
    m_ui.text(m_names.time, own, FormateDateTime(unsigned(job.secondsLeft())));
    showGold(m_ui, m_names.gold, m_names.price(job.secondsLeft()));
}
