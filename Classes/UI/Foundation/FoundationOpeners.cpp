#include "Logic/CGameLogic.h"
#include "Logic/CLoadingManager.h"
#include "Logic/Question.h"
#include "Logic/Tip.h"
#include "Logic/Tutorial/CTutorialManager.h"
#include "Net/Taps.h"
#include "UI/Foundation/CLoadingUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Notices/News.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/UIManager.h"

// What the logic and the device have to say to the player, whatever screen is open.

static void showLogicTip(const STip& tip)
{
    CSystemTip::showInfo(
        {.text = FilledText(tip.textId, {tip.values.begin(), tip.values.end()}),
         .title = tip.titleId.empty() ? FilledText() : FilledText(tip.titleId),
         .icon = tip.image,
         .priority = tip.priority});
}

// The boxes of the open questions. A question may end before its box does, and the other way round.
class QuestionBoxes final : public Single<QuestionBoxes> {
public:
    void ask(Questions::Id id)
    {
        const SQuestion* question = Questions::singleton().find(id);
        if (!question) return; // a listener has answered already
        ConfirmParam param{
            .text = question->text.empty()
                ? FilledText(question->textId, {question->values.begin(), question->values.end()})
                : FilledText::plain(question->text),
            .stands = question->stands,
            .buttonText = FilledText(question->buttonTextId),
            .backKeyCloses = !question->blocks,
            .outsideTapCloses = question->outsideTapCloses};
        const bool hasCloseButton = question->hasCloseButton;
        auto* box = CMessageBoxMgr::singleton().showConfirm(
            param,
            [this, id](eMessageBoxEvent event) {
                m_open.erase(id);
                Questions::singleton().answer(id, event);
            },
            CMessageBoxMgr::Boxes::Another);
        box->setCloseVisible(hasCloseButton);
        m_open[id] = box;
    }
    void close(Questions::Id id)
    {
        if (const auto open = m_open.extract(id)) open.mapped()->withdraw();
    }

private:
    std::map<Questions::Id, CMessageBoxConfirm*> m_open;
};

static void ask(Questions::Id id)
{
    const SQuestion* question = Questions::singleton().find(id);
    const bool isDue = question && !question->isNews && isNewsWelcome();
    if (!question || question->blocks || isDue) return QuestionBoxes::singleton().ask(id);
    tellNews(
        question->isNews ? News::Message : News::Game, [id]() -> IUniqueDialog* { // when the fight is over
            QuestionBoxes::singleton().ask(id);
            return nullptr;
        });
}

static void askToQuit() // above a question that must be answered, not in its place
{
    if (CTutorialManager::singleton().isInTutorial()) return; // who learns taps many keys
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "ui_msg_quit", .stands = Stands::Lasts, .buttonText = "ui_msg_quit_btn"},
        [] { CGameLogic::singleton().exitGame(); }, CMessageBoxMgr::Boxes::Another);
}

// Mostly a lost line is back before he notices it. All is as it was until then, and what he orders waits.
static void showLoading(bool on)
{
    constexpr float kNoticedSec = 2;
    Node* screens = UIManager::singleton().getMainLayer();
    const auto show = [](float) { // never over a question that the game waits for
        if (!Questions::singleton().isBlocking()) showUniqueDialog<CLoadingUI>();
    };
    if (on && screens && Taps::singleton().isLineAway())
        return screens->scheduleOnce("line", show, kNoticedSec);
    if (on) return show(0);
    if (screens) screens->unschedule("line");
    if (CLoadingUI* open = CLoadingUI::_getDialog()) open->closeUI();
}

static const Opener s_foundation([](ScreenOpeners& open) {
    open.listen(Tips::singleton().shown, showLogicTip);
    open.listen(Questions::singleton().asked, ask);
    open.listen(
        Questions::singleton().closed, [](Questions::Id id) { QuestionBoxes::singleton().close(id); });
    open.listen("NETWORK_LOST", [] { CMessageBoxMgr::singleton().closeAll(); });
    open.listen(UIManager::singleton().quitAsked, askToQuit);
    open.listen(CLoadingManager::singleton().globalLoading, showLoading);
    open.listen(
        CLoadingManager::singleton().loadingBegan, [](Node& panel) { CLoadingCtrl::showOver(panel); });
    open.listen(
        CLoadingManager::singleton().loadingEnded, [](Node& panel) { CLoadingCtrl::hideOver(panel); });
});
