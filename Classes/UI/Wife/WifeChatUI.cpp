#include "UI/Wife/WifeChatUI.h"

#include "App/AudioManager.h"
#include "Base/DateTime.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Chat/EmojiManager.h"
#include "Logic/Wife/WifeDataManager.h"
#include "UI/Foundation/Layouts/KeepShape.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Notices/News.h"
#include "UI/Foundation/Rewards/RewardEffect.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/Rewards/TellReward.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Sight.h"
#include "UI/Foundation/Texts/WrappedText.h"
#include "UI/Wife/WifeDateEndUI.h"
#include "UI/Wife/WifeMainViewUI.h"

#include <cmath>

void WifeChatCell::show(const WifeTalk::Line& line, int wife)
{
    if (const auto* row = WifeXml::singleton().getHeadByKey(wife)) {
        ui.image("m_pImageIcon", row->Head_Icon);
        ui.text("m_pTextName", "family_plain", tr(row->Name));
    }
    ui.text("m_pTextDate", own, FormateDateDay(SSTimer::getServerTime()));
    auto* label = ui.find(Name<Text>("m_pTextInput"));
    if (!label) return;
    const int face = EmojiManager::getEmojiID(line.Dialogue);
    if (const auto* emoji = face ? EmojiManager::getEmojiConfig(face) : nullptr)
        return showFace(*label, *emoji);
    TextInfo text = *TextConfigManager::singleton().getConfig(
        line.type == WifeTalk::kNarrator ? "family_told" : "family_says");
    text.text = tr(line.Dialogue);
    const Size size = getContentSize(), box = label->getContentSize();
    label->setTextArea({0, 0}); // how long it would be in one line
    showText(*label, text);
    const float width = std::min(box.w, std::ceil(label->getRenderedSize().w));
    // Each line begins where reading does, whichever side the bubble grows from: so the text is as narrow as that.
    label->setPosition(
        label->getPosition() + Vec2{(side() - label->getAnchorPoint().x) * (box.w - width), 0});
    label->setContentSize({width, box.h});
    const float more = std::max(0.f, showWrapped(*label, text) - box.h);
    setContentSize({size.w, size.h + more}); // the bubble grows with it
    fitBubble(width);
}

float WifeChatCell::side()
{
    const Node* bubble = ui.find(Name<>("m_pImageBg"));
    return bubble ? bubble->getAnchorPoint().x : 0.5f;
}

void WifeChatCell::fitBubble(float width)
{
    if (auto* bubble = ui.find(Name<ImageView>("m_pImageBg")))
        bubble->setContentSize({std::max(width + 56, 130.f), bubble->getContentSize().h});
}

void WifeChatCell::showFace(Text& label, const EmojiConfigInfo& emoji)
{
    constexpr float kSide = 110;
    const Rect place = label.getBoundingBox();
    label.setText("");
    auto face = make<ImageView>(emoji.image);
    face->setContentSize({kSide, kSide});
    showEmoji(face.get(), emoji);
    face->setAnchorPoint({});
    face->setPosition({place.x + side() * (place.w - kSide), place.y});
    label.getParent()->addChild(face);
    setContentSize({getContentSize().w, getContentSize().h + kSide - place.h});
    fitBubble(kSide);
}

void WifeChatUI::bindController()
{
    ui.localise("m_pTextContin", "m_pTextTitle");
    ui.click("m_pBtnBack", [this] { leave(); });
    ui.hide("m_pNodeChoice");
    for (const char* name : {"m_pListViewAll", "m_pPanelBottomClick"})
        if (Widget* widget = ui.find(Name<Widget>(name)))
            widget->setTouchFunction([this](Widget& touched, TouchKind touch) {
                const ListView* lines = m_lines.view(); // it remembers its own last touch only
                follow(touch, &touched == lines && lines->hasMoved());
            });
    listen(
        WifeDataManager::singleton().dateAnswered,
        [this](const CMSG_WIFE_DATE_ANSWER_RETURN& m, bool& isShown) {
            m_rewards.hold(toRewards(m.rewards));
            isShown = true;
        });
    listen(WifeDataManager::singleton().reconnected, [this] {
        if (m_talk) m_talk->askAgain();
    });
}

void WifeChatUI::initData(const SWifeDate& with)
{
    reachTop(ui.find(Name<ImageView>("m_pImgBg1")), getContentSize().h);
    const auto* dates = Wife_appointment_baseXml::singleton().getHeadByKey(with.wife);
    const auto* date = !dates ? nullptr
        : with.date           ? dates->getCellByKey(with.date)
                              : dates->getCellByIndex(0);
    if (!date || m_talk) return;
    const int wife = m_wife = with.wife;
    if (const auto* row = WifeXml::singleton().getHeadByKey(wife); row && row->Appointment_common)
        AudioManager::singleton().PlayBackground(row->Appointment_common);
    ui.text("m_pTextChatText", "family_name", tr(date->Name));
    ui.image("m_pImgBg1", date->Background);
    m_talk = std::make_unique<WifeTalk>(wife, date->Appointment_ID);
    listen(m_talk->said, [this](const WifeTalk::Line& line) { say(line); });
    listen(m_talk->asked, [this](const WifeTalk::Line& line) { ask(line); });
    listen(m_talk->ended, [this](int ending, bool isNew) { end(ending, isNew); });
    m_talk->begin();
}

void WifeChatUI::onClose()
{
    constexpr int kMusicHome = 454;
    if (WifeMainViewUI::_getDialog())
        AudioManager::singleton().PlayBackground(kMusicHome); // he is back there
}

void WifeChatUI::say(const WifeTalk::Line& line)
{
    showAnswers(false);
    WifeChatCell* cell = nullptr;
    if (line.type == WifeTalk::kShe)
        cell = m_lines.add<WifeChatOtherCell>(line, m_wife);
    else if (line.type == WifeTalk::kMe)
        cell = m_lines.add<WifeChatCell>(line, m_wife);
    else
        cell = m_lines.add<WifeChatNarrationCell>(line, m_wife);
    if (!cell) return;
    cell->setCascadeOpacity(true);
    cell->setOpacity(0);
    cell->runAction(act::fadeIn(0.25f));
    m_lines.view()->forceLayout();
    m_lines.view()->setOffset({0, 0}); // the newest stands at the lower end
    constexpr float kReadingSec = 0.1f;
    if (m_isHeld)
        scheduleOnce(
            "on",
            [this](float) {
                if (m_isHeld) goOn();
            },
            kReadingSec);
}

void WifeChatUI::ask(const WifeTalk::Line& line)
{
    m_isHeld = false;
    showAnswers(true);
    m_answers.clear();
    for (int choice = 1; const auto* text : {&line.Choice1, &line.Choice2}) {
        if (auto* cell = m_answers.add<ChatChoiceCell>(*text)) {
            cell->setClickFunction([this, choice](Widget& chosen) {
                if (!Sight::singleton().isRead() || !m_talk->answer(choice)) return;
                for (Widget* answer : m_answers.view()->getItems())
                    static_cast<ChatChoiceCell*>(answer)->setChosen(answer == &chosen);
                static_cast<ChatChoiceCell&>(chosen).ui.await<CMSG_WIFE_DATE_ANSWER_RETURN>("m_pPanelSelect");
            });
        }
        ++choice;
    }
}

void WifeChatUI::showAnswers(bool visible) // the conversation ends above them
{
    ui.show("m_pNodeChoice", visible);
    ui.show("Panel_bottom", !visible);
    ListView* lines = m_lines.view();
    const Node* answers = ui.find(Name<>("m_pNodeChoice"));
    if (!lines || !answers) return;
    const Rect box = lines->getBoundingBox();
    if (!m_linesBottom) m_linesBottom = box.y;
    const float up = (visible ? std::max(m_linesBottom, answers->getContentSize().h) : m_linesBottom) - box.y;
    if (!up) return;
    lines->setContentSize({box.w, box.h - up});
    lines->setPosition(lines->getPosition() + Vec2{0, up * (1 - lines->getAnchorPoint().y)});
    lines->forceLayout();
    lines->setOffset({0, 0});
}

static bool lasts(const Wife_resultXml::Cell* ending) // it gives something for ever
{
    constexpr int kPerfect = 2;
    return ending && ending->Endding == kPerfect && !ending->EffectID.empty();
}

static IUniqueDialog* tellEnding(const Rewards& rewards, int ending, bool isNew)
{
    const auto* row = Wife_resultXml::singleton().getCellByKey(ending);
    const auto reward = [=] {
        if (row && !rewards.empty())
            RewardEffect::singleton().showRewardCustomise(
                rewards, tr(isNew ? "wife_date_end_reward_title" : "family_date_again", tr(row->Result_name)),
                RewardEffect::Rays::On);
    };
    if (isNew && lasts(row))
        return showUniqueDialog<WifeDateGoodEndNewUI>( // first what it gives for ever
            {{row->EffectID.begin(), row->EffectID.end()}, reward});
    reward();
    return nullptr;
}

// He has left before the ending came.
static const Opener s_endings([](ScreenOpeners& open) {
    open.listen(
        WifeDataManager::singleton().dateAnswered, [](const CMSG_WIFE_DATE_ANSWER_RETURN& m, bool& isShown) {
            if (WifeChatUI::_getDialog() || m.rewards.empty()) return;
            const bool isNew = WifeDataManager::singleton().isNewEnding(m.wifeId, m.resultId);
            const auto* row = Wife_resultXml::singleton().getCellByKey(int(m.resultId));
            const auto open = [rewards = toRewards(m.rewards), ending = int(m.resultId), isNew] {
                return tellEnding(rewards, ending, isNew);
            };
            WifeDataManager::singleton().brokenOffDate.remember(false);
            isShown = !isElsewhere();              // else the gifts fly
            if (!isShown && isNew && lasts(row)) { // that waits until he has time for it
                isShown = true;
                return tellNews(News::Gains, open);
            }
            tellAnswer(
                open,
                {isNew ? "wife_date_end_reward_title" : "family_date_again",
                 row ? tr(row->Result_name) : ""});
        });
});

void WifeChatUI::end(int ending, bool isNew)
{
    m_isHeld = false;
    showAnswers(false);
    ui.text("m_pTextContin", "date_end_exit");
    tellEnding(m_rewards.take(), ending, isNew);
}

void WifeChatUI::follow(TouchKind touch, bool hasMoved)
{
    constexpr float kHoldSec = 2;
    if (!m_talk) return;
    if (touch == TouchKind::Began) {
        m_wasOver = m_talk->isOver();
        return scheduleOnce(
            "hold", [this](float) { m_isHeld = true, goOn(); }, kHoldSec);
    }
    if (touch == TouchKind::Moved && !hasMoved) return;
    unschedule("hold");
    const bool wasHeld = std::exchange(m_isHeld, false);
    if (touch != TouchKind::Ended || wasHeld || hasMoved) return;
    if (!m_talk->isOver()) return goOn();
    if (m_wasOver) closeUI(); // else the finger has only let it run to its end
}

void WifeChatUI::goOn()
{
    m_talk->goOn();
    if (m_talk->isWaiting()) ui.await<CMSG_WIFE_DATE_ANSWER_RETURN>("m_pTextContin");
}

void WifeChatUI::leave()
{
    if (!m_talk || !m_talk->isUnderWay()) return closeUI();
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "wife_date_exit_tips",
         .stands = [] { return _getDialog() && _getDialog()->m_talk->isUnderWay(); },
         .buttonText = "ui_msg_btn_confirm"},
        [] {
            auto* screen = _getDialog();
            screen->m_talk->leave();
            screen->closeUI();
        });
}
