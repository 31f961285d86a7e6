/*
 * Runs an exam as a loop: showQuestion() fills the page from the quiz manager, answer() sends the
 * choice or the timeout, onAnswered() colours the answers, and goOn() leads to the next question
 * or to a result dialog. Two signals drive it, the reply to an answer and the change of the exam's
 * counts, and goOn() copes with either coming first. m_index is the sum of right and wrong answers
 * when the page was filled, so a larger sum later means that the server has counted this question.
 */
#include "UI/Activity/ActivityAskAnswerQuestionUI.h"

#include "App/AudioManager.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Activity/Games/CAskAnswerActivityManager.h"
#include "UI/Activity/ActivityAskAnswerResultUI.h"
#include "UI/Foundation/Tips/CSystemTip.h"

#include <cmath>
#include <random>

static constexpr int kShownSec = 2; // the right answer

void ActivityAskAnswerCell::bindController()
{
    // A copy of the function is called, so it stays alive even if m_answer is replaced during the
    // call.
    ui.click("m_ImgNormal", [this] {
        if (const auto chosen = m_answer.chosen) chosen(m_answer.number);
    });
}

void ActivityAskAnswerCell::show(const SQuizAnswer& answer, int place)
{
    m_answer = answer;
    // The letter follows the place in the list, not the answer's number: place 0 takes
    // Sage_answer_letter_1 whichever answer was shuffled there.
    ui.text("m_pTextAnswerLetterIndex", "Sage_answer_letter_" + std::to_string(place + 1));
    ui.text("m_pTextAnswerDesc", answer.text);
    mark(Plain);
    if (answer.isUnmarked) ui.await<CMSG_ASK_MODULE_ANSWER_RETURN>("m_ImgNormal");
}

void ActivityAskAnswerCell::mark(Mark mark)
{
    ui.show("m_pImgRight", mark == Right);
    ui.show("m_pImgError", mark == Wrong);
    if (Text* text = ui.find(Name<Text>("m_pTextAnswerDesc"))) {
        constexpr Color kOnPaper{80, 56, 32, 255}, kOnColour{255, 255, 255, 255};
        TextStyle style = text->getTextStyle();
        style.color = mark == Plain ? kOnPaper : kOnColour;
        style.outline = mark == Plain ? 0 : 2;
        text->setTextStyle(style);
    }
}

void ActivityAskAnswerQuestionUI::bindController()
{
    ui.localise("m_pTextTitle");
    listen(quiz().answered, [this](auto& m) { onAnswered(m); });
    listen(quiz().changed, [this] {
        using Status = CAskAnswerActivityManager::Status;
        // Passed and Failed keep the page open, because the last answer and the result dialog may
        // still have to be shown.
        const Status status = quiz().getStatus();
        if (status != Status::Running && status != Status::Passed && status != Status::Failed) {
            CSystemTip::showTid("event_clock_over"); // its day is over, and nobody answers any more
            return closeUI();
        }
        if (m_isNextDue) goOn();
        // It was counted, and the connection broke before it was answered.
        const auto goOnUnheard = [this](float) {
            // Waits a second to give the reply its chance. With m_index 4 and counts of 3 right
            // and 2 wrong, question 5 is counted; if no answer is shown by then, the state is
            // taken from the manager instead of the reply.
            const auto& exam = quiz().getExam();
            const auto now = quiz().getStatus();
            if (m_isAnswerShown || exam.rightCount + exam.wrongCount <= m_index) return;
            m_state = now == CAskAnswerActivityManager::Status::Passed ? Passed
                : now == CAskAnswerActivityManager::Status::Failed     ? Failed
                                                                       : Running;
            goOn();
        };
        scheduleOnce("unheard", goOnUnheard, 1);
    });
}

void ActivityAskAnswerQuestionUI::showQuestion()
{
    const auto& exam = quiz().getExam();
    const int type = quiz().getCurStageType();
    // Counts from 0: after 3 right and 1 wrong this is 4, and the player reads question 5.
    m_index = exam.rightCount + exam.wrongCount;
    const auto* question = quiz().getQuestion(m_index);
    const auto* rules = quiz().getRules(type);
    if (!question || !rules) return closeUI();
    m_question = question->list;
    ui.text("m_pTextQuestionIndex", "Sage_answer_question", m_index + 1, tr(question->question));
    ui.show("m_pTextCoinNum", exam.coins > 0); // not every server gives some
    ui.text("m_pTextCoinNum", "Sage_answer_coins", int(exam.coins));
    ui.text("m_pTextCorrectNum", "Sage_answer__prompt_num", int(exam.rightCount), rules->maxtask);
    ui.text("m_pTextQuestPassTip", "Sage_answer__tips_1", rules->needscore);

    std::vector<SQuizAnswer> answers;
    const auto choose = [this](int number) {
        AudioManager::singleton().PlayEffect(4);
        answer(number);
    };
    const int unmarked = quiz().getUnmarkedAnswer(m_question); // he has left, and comes back
    for (const std::string* text :
         {&question->choice1, &question->choice2, &question->choice3, &question->choice4}) {
        // Numbered before the shuffle, so choice2 stays number 2 wherever it lands. The server's
        // rightAnswer is compared with this number.
        const int number = int(answers.size()) + 1;
        answers.push_back({number, *text, choose, number == unmarked});
    }
    std::mt19937 order(unsigned(exam.examStartTime + m_question)); // the same whenever he comes back
    std::ranges::shuffle(answers, order);
    m_answers.fill<ActivityAskAnswerCell>(answers);
    if (unmarked == quiz().kOutOfTime) ui.await<CMSG_ASK_MODULE_ANSWER_RETURN>("m_pListAnswers");
    // From here answer() accepts a choice again; the flag has blocked it since the last reply.
    m_isAnswerShown = false;

    constexpr int kWithoutClock = 1;
    ui.show("m_pImgCountDownBg", type != kWithoutClock);
    if (type != kWithoutClock) burnCandle(quiz().getCurCountDownMaxTime(type, m_index + 1));
}

void ActivityAskAnswerQuestionUI::burnCandle(int fullSec)
{
    const int64_t now = SSTimer::getServerTime(), told = quiz().getExam().questionTime;
    // The time starts when the last answer has been shown: by this dialog's own note if it heard
    // the reply, else by the server's questionTime, else now. With 30 seconds, a reply at 1000 and
    // now 1005, it began at 1002 and 27 are left. A start still ahead is clamped to the full 30.
    const int64_t begin = m_answeredSec ? m_answeredSec + kShownSec : told ? told + kShownSec : now;
    const int64_t endMs =
        SSTimer::getTimeCountMS() + std::clamp<int64_t>(fullSec - (now - begin), 0, fullSec) * 1000;
    Widget* candle = ui.find(Name<Widget>("m_pImgCandle"));
    const float height = candle ? candle->getContentSize().h : 0;
    // Reckoned from size and anchor, not from the present position, which the last question may
    // have left burnt down. With height 200 and anchor 0.5 it starts at 100, stands at 0 at half
    // time and ends at -100.
    const float whole = candle ? height * candle->getAnchorPoint().y : 0; // where it stands before it burns
    const auto burn = [this, endMs, fullSec, candle, height, whole](float) {
        const float left = float(std::max<int64_t>(0, endMs - SSTimer::getTimeCountMS())) / 1000;
        // Rounded up, so that 0 appears only when the time is really over.
        ui.plain("m_pTextCD", std::to_string(int(std::ceil(left))));
        if (candle)
            candle->setPosition(
                {candle->getPosition().x, whole - height * (1 - left / float(std::max(1, fullSec)))});
        // The tick goes on until onAnswered() stops it, so answer() has to turn the repeats away.
        if (left <= 0) answer(quiz().kOutOfTime);
    };
    schedule("candle", burn, 0.1f);
}

void ActivityAskAnswerQuestionUI::answer(int number)
{
    // Any unmarked answer but zero counts as one on its way. This holds for taps and for the
    // candle alike.
    if (m_isAnswerShown || quiz().getUnmarkedAnswer(m_question)) return; // only once
    quiz().request_CMSG_ASK_MODULE_ANSWER_REQUEST(m_question, number);
    // Over the list it would lie on an answer that he hasn't chosen: the tapped one shows its own.
    if (number == quiz().kOutOfTime) ui.await<CMSG_ASK_MODULE_ANSWER_RETURN>("m_pListAnswers");
}

void ActivityAskAnswerQuestionUI::onAnswered(const CMSG_ASK_MODULE_ANSWER_RETURN& m)
{
    // A late reply to another question must not colour this one.
    if (m.questionId != m_question) return;
    const int chosen = quiz().getUnmarkedAnswer(m_question);
    unschedule("candle");
    m_isAnswerShown = true;
    m_answeredSec = SSTimer::getServerTime();
    m_state = m.examState;
    for (Widget* item : m_answers.view() ? m_answers.view()->getItems() : std::vector<Widget*>()) {
        auto* cell = dynamic_cast<ActivityAskAnswerCell*>(item);
        if (!cell) continue;
        // With right answer 2 and choice 3, cell 2 turns Right, 3 Wrong and the others Plain. If 2
        // was chosen, none is Wrong.
        const bool isRight = cell->getNumber() == m.rightAnswer;
        cell->mark(isRight ? cell->Right : cell->getNumber() == chosen ? cell->Wrong : cell->Plain);
    }
    AudioManager::singleton().PlayEffect(chosen == m.rightAnswer ? 514 : 520);
    // The same kShownSec is added in burnCandle(), so the pause doesn't cost time on the next
    // question.
    runAction(act::sequence(act::delay(kShownSec), act::call([this] { goOn(); })));
}

void ActivityAskAnswerQuestionUI::goOn()
{
    const auto& exam = quiz().getExam();
    // If the sum still equals m_index, the changed listener calls again later. Going on now would
    // show the same question once more, or open a result whose rightCount lacks the last answer.
    m_isNextDue = exam.rightCount + exam.wrongCount == m_index; // not counted yet
    if (m_isNextDue) return;
    if (m_state == Passed) {
        AudioManager::singleton().PlayEffect(518);
        showUniqueDialog<ActivityAskAnswerResultSuc>(exam.rightCount);
    } else if (m_state == Failed) {
        AudioManager::singleton().PlayEffect(31);
        showUniqueDialog<ActivityAskAnswerResultFail>(exam.rightCount);
    } else {
        showQuestion();
    }
}
