/*
 * Ends an exam with a dialog for success or failure, each opened with the number of right answers
 * and showing the rewards for it. Closing either one also closes the question page beneath,
 * through closeExam(). A third dialog lists the best rewards of the exams and works without a
 * running one.
 */
#include "UI/Activity/ActivityAskAnswerResultUI.h"

#include "Logic/Activity/Games/CAskAnswerActivityManager.h"
#include "UI/Activity/ActivityAskAnswerQuestionUI.h"
#include "UI/Foundation/Events/AcitiviRankMarkOrRankUI.h"
#include "UI/Foundation/Rewards/RewardItems.h"

static void closeExam()
{
    // The question page may already be gone, and then there is nothing to close.
    if (auto* exam = ActivityAskAnswerQuestionUI::_getDialog()) exam->closeUI();
}

static void showRewardsOf(Controls& ui, int rightAnswers)
{
    const auto rewards = toRewards(quiz().getRewardItems(quiz().getCurStageType(), rightAnswers));
    showRewards(ui.find(Name<>("m_pPanelItem")), rewards, {.side = 110, .perLine = 4, .centred = true});
}

void ActivityAskAnswerResultSuc::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextTip3", "m_pBtnOk");
    ui.click("m_pBtnOk", [this] { closeUI(); });
}

void ActivityAskAnswerResultSuc::initData(const int& rightAnswers)
{
    const int type = quiz().getCurStageType();
    const auto* rules = quiz().getRules(type);
    // Without rules the total falls back to the player's own number, so 7 right reads as 7 of 7.
    ui.text("m_pTextPassRate", own, rightAnswers, rules ? rules->maxtask : rightAnswers);
    ui.text("m_pTextPassTip", "Sage_success_exam_" + std::to_string(std::max(1, type)));
    showRewardsOf(ui, rightAnswers);
}

void ActivityAskAnswerResultSuc::onClose()
{
    closeExam();
}

void ActivityAskAnswerResultFail::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextTip1", "m_pTextTip3", "m_pBtnOk");
    ui.click("m_pBtnOk", [this] { closeUI(); });
}

void ActivityAskAnswerResultFail::initData(const int& rightAnswers)
{
    ui.text("m_pTextTip2", own, rightAnswers);
    showRewardsOf(ui, rightAnswers);
}

void ActivityAskAnswerResultFail::onClose()
{
    closeExam();
}

void ActivityAskAnswerResultReward::initControls()
{
    constexpr int kFinal = 3;
    for (int place = 1; place <= kFinal; ++place) { // the final first
        // Place 1 is type 3 and place 3 is type 1. The place picks caption and medal, the type the
        // rules and rewards.
        const int type = kFinal + 1 - place;
        const auto* rules = quiz().getRules(type);
        if (!rules) continue;
        m_exams.add<AcitiviRankMarkOrRankUI>(Stu_Activity_Rank_Mark_Info{
            .caption = {"Sage_reward_titile_" + std::to_string(place)},
            .rewards = toRewards(quiz().getRewardItems(type, rules->maxtask)),
            .medal = place});
    }
}
