#include "UI/Wife/SmallGame.h"

#include "App/AudioManager.h"
#include "Config/Xml/Wife.h"
#include "Engine/Scene/Actions.h"
#include "Engine/Scene/PauseAll.h"
#include "Engine/Widgets/Text.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Rewards/NewRewardEffect.h"
#include "UI/Foundation/Rewards/RewardEffect.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/Texts/TextStyles.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/UIManager.h"

static constexpr Name<> kTip{"panel_dialog"};
static constexpr Name<> kHeartsAir{"m_pNodeAddEffect"}; // of a host
static constexpr float kHeartsStaySec = 0.6f, kHeartsGoSec = 0.4f;

void SmallGame::bindController()
{
    ui.click("m_pBtnBack", [this] { leave(); });
}

void SmallGame::start(int wife)
{
    const auto* row = Wife_gameXml::singleton().getHeadByKey(m_game);
    if (!row) return closeGame();
    m_wife = wife;
    m_score = m_answers = 0;
    m_reward = {.wife = wife};
    m_left = float(row->time);
    m_state = Ready;
    m_undisturbed.emplace();
    setVisible(true);
    ui.text("m_pTextScore", own, 0);
    if (hasClock()) showTime(row->time);
    showTip(row->Game_rule);
    const float readySec = row->Ready_Time > 0 ? float(row->Ready_Time) : 1.5f;
    if (Node* tip = ui.find(kTip)) tip->runAction(act::sequence(act::delay(readySec), act::fadeOut(0.4f)));
    unscheduleAll();
    getReady();
    scheduleOnce(
        "ready", [this](float) { run(); }, readySec);
}

void SmallGame::showTip(const std::string& textId)
{
    ui.text("m_pTextTip", textId);
    Node* tip = ui.find(kTip);
    if (!tip) return;
    tip->stopAllActions();
    tip->setCascadeOpacity(true);
    tip->setOpacity(255);
}

void SmallGame::run()
{
    m_state = Playing;
    begin();
    if (!hasClock()) return;
    schedule("clock", [this](float seconds) {
        if (isClockStopped()) return;
        m_left = std::max(0.f, m_left - seconds);
        showTime(int(std::ceil(m_left)));
        if (m_left <= 0) finish();
    });
}

void SmallGame::showTime(int seconds)
{
    ui.text("m_pBmfTextTime", own, seconds);
}

void SmallGame::finish()
{
    if (!isPlaying()) return;
    stopClock();
    send(m_score);
    if (m_answers >= countAnswers()) endWithReward();
}

void SmallGame::stopClock()
{
    if (!isPlaying()) return;
    m_state = Sent;
    wives().endPlay(paidFor());
    withdrawQuestion(); // it is too late to leave
    unscheduleAll();
    end();
    m_reply.begin();
    constexpr float kSoonSec = 0.7f;
    scheduleOnce(
        "counts", [this](float) { showTip("family_game_counts"); }, kSoonSec);
}

bool SmallGame::take(const SGameReward& reward)
{
    if (reward.wife != m_wife || m_state == Closed) return false;
    m_reward.favour += reward.favour;
    for (const NumberValue& item : reward.items) {
        const auto same = std::ranges::find(m_reward.items, item.id, &NumberValue::id);
        same == m_reward.items.end() ? m_reward.items.push_back(item) : void(same->value += item.value);
    }
    ++m_answers;
    if (isEndedByServer()) stopClock();
    if (m_state == Sent && m_answers >= countAnswers()) endWithReward();
    return true;
}

void SmallGame::endUnanswered() // the reward comes with the next sync
{
    CSystemTip::showTid("family_game_late");
    closeGame();
}

void SmallGame::endWithReward()
{
    m_reply.end();
    if (getFarewellSec() <= 0) return closeGame();
    unscheduleAll();
    scheduleOnce(
        "farewell", [this](float) { closeGame(); }, getFarewellSec());
}

void SmallGame::playSound()
{
    const auto* row = Wife_gameXml::singleton().getHeadByKey(m_game);
    const int64_t now = SSTimer::getTimeCountMS();
    if (!row || row->Game_Audio.empty() || now - m_soundMs < getSoundRestMs()) return;
    m_soundMs = now;
    AudioManager::singleton().PlayEffect(row->Game_Audio[chooseSound(row->Game_Audio.size())]);
}

void SmallGame::addScore(int points)
{
    m_score += points;
    ui.text("m_pTextScore", own, m_score);
}

void SmallGame::addScore(int points, Vec2 place)
{
    if (!isPlaying()) return;
    addScore(points);
    playSound();
    Node* holder = ui.find(Name<>("m_pPanelContent"));
    if (!holder) return;
    auto text = make<Text>();
    text->setTextStyle({.size = 44, .color = {255, 243, 170, 255}, .outline = 4});
    text->setText(tr("build_ui_info_add", points));
    text->setPosition(place);
    text->runAction(act::sequence(
        act::together(act::moveBy(0.6f, {0, 90}), act::sequence(act::delay(0.3f), act::fadeOut(0.3f))),
        act::removeSelf()));
    holder->addChild(text, 20);
}

void SmallGame::addHearts(Node& air, Vec2 place)
{
    constexpr int kFond = 20023;
    if (auto* hearts = IEffect::createFromID(kFond, &air)) hearts->setPosition(place);
}

void SmallGame::leave()
{
    if (m_state == Closed || m_state == Sent) return closeGame();
    m_question = CMessageBoxMgr::singleton().showConfirm(
        {.text = m_leaveText, .stands = Stands::Lasts, .buttonText = "ui_msg_btn_confirm"},
        [game = Ref<SmallGame>(this)](eMessageBoxEvent event) {
            game->m_question = nullptr;
            pauseAll(*game, false);
            if (event != kBoxConfirmed) return;
            if (game->isPlaying()) game->end();
            game->closeGame();
        });
    pauseAll(*this, m_question); // until he has answered
}

void SmallGame::withdrawQuestion()
{
    if (auto* question = std::exchange(m_question, nullptr)) {
        pauseAll(*this, false);
        question->withdraw();
    }
}

void SmallGame::closeGame()
{
    unscheduleAll();
    m_reply.end();
    setVisible(false);
    const State before = std::exchange(m_state, Closed);
    if (before == Closed) return;
    if (before != Sent) wives().endPlay(paidFor()); // he has left it
    withdrawQuestion();
    m_undisturbed.reset();
    closed();
}

void showImpressionAdd(Controls& ui, int points, const std::string& name)
{
    constexpr int kHearts = 20019;
    ui.effect("m_pNodeAddImpress", kHearts);
    Node* holder = ui.find(kHeartsAir);
    if (!holder) return;
    auto text = make<Text>();
    applyText(*text, *TextConfigManager::singleton().getConfig("wife_impress_add"));
    text->setText(name.empty() ? tr("wife_impress_add", points) : tr("wife_hunt_love_up", name, points));
    text->runAction(act::sequence(
        act::delay(kHeartsStaySec),
        act::together(
            act::moveBy(kHeartsGoSec, {0, 60}), act::scaleTo(kHeartsGoSec, 0.85f),
            act::fadeOut(kHeartsGoSec)),
        act::removeSelf()));
    holder->addChild(text);
}

void showAfterHearts(std::function<void()> show)
{
    const bool areRising = std::ranges::any_of(UIManager::singleton().getOpenScreens(), [](auto* screen) {
        const Node* air = screen->ui.reader.FindController(kHeartsAir.value);
        return screen->isVisible() && air && !air->getChildren().empty();
    });
    if (!areRising) return show();
    DelayCaller::callOnce(std::move(show), int64_t((kHeartsStaySec + kHeartsGoSec) * 1000));
}

void showGameGifts(const SmallGame& game)
{
    const SGameReward& given = game.getReward();
    if (given.items.empty()) return;
    showAfterHearts([items = toRewards(given.items), title = game.getRewardTitle()] {
        RewardEffect::singleton().showRewardCustomise(items, title, RewardEffect::Rays::On);
    });
}

void callAfterReward(Node& host, const SmallGame& game, std::function<void()> function)
{
    constexpr char kKey[] = "after reward";
    constexpr float kOpensSec = 0.2f; // its window
    if (!game.isAnswered()) return function();
    host.schedule(kKey, [=, &host, left = kHeartsStaySec + kHeartsGoSec + kOpensSec](float seconds) mutable {
        left -= seconds;
        if (left > 0 || NewRewardEffect::_getDialog()) return;
        host.unschedule(kKey);
        function();
    });
}
