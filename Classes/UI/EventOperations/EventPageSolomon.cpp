#include "UI/EventOperations/EventPageSolomon.h"

#include "App/AudioManager.h"
#include "Base/Format.h"
#include "Config/Item.h"
#include "Logic/City/NpcDialogManager.h"
#include "UI/EventOperations/EventOperationsUI.h"
#include "UI/EventOperations/EventPages.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/MainUI/HudButtons.h"
#include "UI/Tutorial/NpcQuestionAndAnswerUI.h"

static constexpr int kFaces = 6;

static SolomonManager& solomon()
{
    return SolomonManager::singleton();
}

void EventPageSolomon::bindController()
{
    ui.localise("m_pTxtTip", "m_pTxtPress");
    ui.click("m_pLayoutTip", [] { CHelpUI::open("solomon_info_1"); });
    ui.click("m_pLayoutBox", [] { SolomonChooseBox::open({}); });
    if (Widget* die = ui.find(Name<Widget>("m_pLayoutPower"))) {
        die->setTouchEnabled(true);
        die->setTouchFunction([this](Widget&, TouchKind kind) { onPressDice(kind); });
    }
    const auto* item = SolomonManager::getRules()
        ? ItemConfig::singleton().getItemInofByID(SolomonManager::getRules()->Item)
        : nullptr;
    if (item) ui.image("m_pImgCoin", item->IconFile);
    listen(solomon().rolled, [this](int points) {
        m_won.hold(toRewards(solomon().takeRewards()));
        m_points = points;
        m_isBusy = true; // the die may have given up
        points > 0 ? throwDie() : endRoll();
    });
    listen(solomon().answered, [this](const SolomonManager::Answered& answered) { onAnswered(answered); });
    askServer(*this, [] { solomon().requestSolomonInfo(); });
    follow(*this, [this] {
        refreshUI();
        if (!m_isBusy && isQuestionDue()) ask(); // he left before he answered, or the throw's answer was lost
    });
}

void EventPageSolomon::refreshUI()
{
    const auto* rules = SolomonManager::getRules();
    if (!rules) return;
    ui.text("m_pTxtCount", "wheel_tokens", getFormatCount(solomon().getSolomonCoin()));
    ui.show("m_pTxtTime", solomon().getMapID());
    if (solomon().hasFreeTime())
        ui.text("m_pTxtTime", "solomon_free");
    else
        ui.countdown(
            "m_pTxtTime", "solomon_next_free", solomon().getNextFreeTime() - SSTimer::getServerTime(), {});
    ui.show("m_pImgGo", !m_isBusy && solomon().getRollCount() > 0);
    if (m_isBusy) return; // the server is ahead of the piece: the rest would tell where it goes
    loadMap();
    constexpr int kMarks = 10; // that the layout has
    const int laps = solomon().getCircleCount();
    for (int i = 1; i <= kMarks; ++i) {
        ui.show(numbered("m_pImgPlace%d", i), i <= rules->Value);
        ui.show(numbered("m_pImgProgress%d", i), i <= std::min(laps, rules->Value));
    }
    TextInfo progress = FilledText("event_progress", laps, rules->Value).get();
    if (laps >= rules->Value) progress.color = {255, 0, 0, 255}, progress.hasColor = true; // a box waits
    ui.text("m_pTxtProgress", progress);
    ui.show("m_pNdBoxEffect", solomon().canTakeReward());
}

void EventPageSolomon::loadMap()
{
    Node* holder = ui.find(Name<>("m_pLayoutMap"));
    const int map = std::max(1, solomon().getMapID());
    if (!holder) return;
    if (!m_map || m_map->getMapID() != map) {
        holder->removeAllChildren();
        m_map = makeCell<SolomonMap>(map);
        if (!m_map) return;
        holder->addChild(Ref<Node>(m_map));
    }
    if (m_map->getCurPos() != solomon().getPosition()) m_map->setCurPos(solomon().getPosition());
}

// The die turns for as long as it is held, and until the server has thrown it.
void EventPageSolomon::onPressDice(TouchKind kind)
{
    const bool isTold = solomon().getMapID(); // else a free throw would take a coin
    if (kind == TouchKind::Began && !m_isBusy && isTold) {
        m_points = 0;
        m_isBusy = m_isPressed = true;
        if (!solomon().requestRollDice()) {
            endRoll();
            return CSystemTip::showTid("solomon_times_5");
        }
        constexpr int kRattles = 204;
        m_sound = AudioManager::singleton().PlayEffect(kRattles, true);
        m_run.start([this] {
            if (m_points) return throwDie();
            endRoll();
            solomon().requestSolomonInfo(); // the free throw may still be there
        });
        refreshUI();
    } else if (kind == TouchKind::Ended || kind == TouchKind::Cancelled) {
        m_isPressed = false;
        AudioManager::singleton().StopEffect(m_sound);
        throwDie();
    }
}

void EventPageSolomon::showDie(float place)
{
    constexpr float kMiddle = 50, kSwing = 43; // percent
    ui.image("m_pImgDice", numbered("events/die_%d.png", int(place) % kFaces + 1));
    if (m_isPressed) ui.percent("m_pLoadingBarPower", kMiddle - kSwing * std::cos(place / 2));
}

void EventPageSolomon::throwDie()
{
    if (m_isPressed || !m_points) return;
    const int points = std::exchange(m_points, 0);
    AudioManager::singleton().PlayEffect(205);
    m_run.stopAt(
        {std::min(points, kFaces) - 1}, [](int) {}, [this, points] { walk(points); });
}

void EventPageSolomon::walk(int steps)
{
    constexpr float kReadSec = 0.8f;
    m_isBusy = true;
    if (!m_map) return endRoll();
    ui.show("m_pImgWalk");
    ui.text("m_pTxtWalkNum", "solomon_walk", steps);
    const auto go = [this, steps](float) {
        ui.hide("m_pImgWalk");
        m_map->moveBy(steps, [this] { arrive(); });
    };
    scheduleOnce("walk", go, kReadSec);
}

void EventPageSolomon::arrive()
{
    const auto* field = Solomon_positionXml::singleton().getCellByKey(m_map->getMapID(), m_map->getCurPos());
    if (field && field->Type == SolomonManager::kSurprise && !m_won.isEmpty())
        CSystemTip::showTid("solomon_reward_info_9");
    isQuestionDue() ? ask() : endRoll(); // what he has won would lie under the question
}

bool EventPageSolomon::isQuestionDue() const
{
    return solomon().isAnswerDue() && isShown(); // it would open over another page of the hub
}

void EventPageSolomon::ask()
{
    m_isBusy = true;
    ui.hide("m_pImgGo");
    const auto question = NpcDialogManager::drawQuestion();
    if (question.text.empty()) return solomon().requestAnswerQuestion(false); // the server waits for one
    showUniqueDialog<NpcQuestionAndAnswerUI>(
        {question, [](bool isRight) { solomon().requestAnswerQuestion(isRight); }, false});
}

void EventPageSolomon::onAnswered(const SolomonManager::Answered& answered)
{
    using Outcome = SolomonManager::Outcome;
    m_won.hold(toRewards(solomon().takeRewards()));
    if (answered.outcome == Outcome::Advance) return walk(answered.value);
    if (answered.outcome == Outcome::Jump && m_map)
        return walk(m_map->countFields() - 1 - m_map->getCurPos());
    endRoll();
}

void EventPageSolomon::endRoll() // the map is where the server has it, perhaps a new one
{
    m_won.show();
    m_run.stopNow();
    AudioManager::singleton().StopEffect(m_sound);
    m_isBusy = m_isPressed = false;
    refreshUI();
}

// The choice

void SolomonItemCell::show(const NumberValue& reward)
{
    m_reward = reward;
    const auto* item = ItemConfig::singleton().getItemInofByID(reward.id);
    showRewards(
        ui.find(Name<>("m_pPanelItem")), {{RewardInfo::Item, reward.id, reward.value}}, {.perLine = 1});
    if (item) ui.text("m_pTxtName", item->NameID);
    ui.show("m_pCheckBoxBg1", solomon().canTakeReward());
}

void SolomonChooseBox::bindController()
{
    ui.localise("m_pTxtHeader", "m_pTxtTip", "m_pBtnTake");
    ui.click("m_pBtnTake", [this] {
        solomon().requestChooseReward(m_chosen);
        closeUI();
    });
}

void SolomonChooseBox::initData(const NoData&)
{
    m_rewards.clear();
    if (const auto* rules = SolomonManager::getRules())
        for (const auto& [id, count] : rules->Reward)
            if (auto* cell = m_rewards.add<SolomonItemCell>(NumberValue{id, count}))
                cell->setClickFunction([this, reward = NumberValue{id, count}](Widget&) {
                    choose(reward.id == m_chosen.id ? NumberValue{} : reward);
                });
    choose({});
}

void SolomonChooseBox::choose(NumberValue reward)
{
    m_chosen = solomon().canTakeReward() ? reward : NumberValue{};
    if (const ListView* list = m_rewards.view())
        for (Widget* item : list->getItems())
            if (auto* cell = dynamic_cast<SolomonItemCell*>(item))
                cell->setChosen(cell->reward().id == m_chosen.id);
    ui.allow("m_pBtnTake", m_chosen.id);
}

static const EventPage s_lampPage(SolomonManager::kPage, makeWhole<EventPageSolomon>);

static const HudButton s_lampButton(
    "m_pLayerBtn_Solomon",
    [] { return solomon().isUnlock() && (solomon().getRollCount() > 0 || solomon().canTakeReward()); },
    [] { EventOperationsUI::open(SolomonManager::kPage); });
