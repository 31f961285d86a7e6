#include "UI/Wife/WifeFlipCardUI.h"

#include "Engine/Core/Random.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Wife/WifeDataManager.h"
#include "UI/Foundation/Tips/CSystemTip.h"

static constexpr int kCards = 6;

void WifeFlipCardUI::bindController()
{
    SmallGame::bindController();
    for (int card = 0; card < kCards; ++card)
        ui.click(numbered("m_pPanelClick_%d", card + 1), [this, card] { onPukeClick(card); });
    listen(WifeDataManager::singleton().cardChosen, [this](const CMSG_WIFE_CHOOSE_CARD_RETURN& m) {
        const auto turn = WifeDataManager::Turn(m.turn);
        if (isPlaying())
            showCard(m.card, turn, m.gameOver);
        else if (m.gameOver) // the clock was faster
            m_title = turn == WifeDataManager::kPlayers ? kLost : kWon;
    });
}

void WifeFlipCardUI::getReady()
{
    constexpr float kBetweenSec = 0.1f, kFlightSec = 0.25f;
    const Node* table = ui.find(Name<>("m_pPanelContent"));
    for (int number = 0; number < kCards; ++number) {
        Node* card = ui.find(Name<>(numbered("m_pImgPuke_%d", number + 1)));
        if (!card || !table) continue;
        const Vec2 place = card->getPosition();
        card->setPosition({table->getContentSize().w / 2, place.y + 400});
        card->runAction(act::sequence(
            act::delay(kBetweenSec * float(number)), act::easeOut(act::moveTo(kFlightSec, place))));
    }
}

void WifeFlipCardUI::begin()
{
    m_turned = 0;
    m_title = kDraw;
    for (int card = 1; card <= kCards; ++card)
        ui.image(numbered("m_pImgPuke_%d", card), "family/card_back");
    showTurn(true);
}

void WifeFlipCardUI::showTurn(bool isPlayers)
{
    m_isMyTurn = isPlayers;
    ui.text("m_pTextTurn", isPlayers ? "family_card_my_turn" : "family_card_her_turn");
}

void WifeFlipCardUI::onPukeClick(int card)
{
    if (!isPlaying() || isGooseFound() || m_turned & 1 << card) return;
    if (!m_isMyTurn) return CSystemTip::showTid("ui_wife_flip_card_so_quick");
    m_turned |= 1 << card;
    m_isMyTurn = false;
    choose(card, WifeDataManager::kPlayers);
}

void WifeFlipCardUI::choose(int card, WifeDataManager::Turn turn)
{
    m_answer.begin();
    WifeDataManager::singleton().requestChooseCard(wife(), card, turn);
}

void WifeFlipCardUI::showCard(int number, WifeDataManager::Turn turn, bool isGoose)
{
    Node* card = ui.find(Name<>(numbered("m_pImgPuke_%d", number + 1)));
    m_answer.end();
    if (!card || number >= kCards) return;
    m_turned |= 1 << number;
    playSound();
    const char* picture = isGoose ? "family/card_goose" : "family/card_rose";
    card->runAction(act::sequence(
        act::scaleTo(0.12f, 0.05f, 1),
        act::call([this, picture, number] { ui.image(numbered("m_pImgPuke_%d", number + 1), picture); }),
        act::scaleTo(0.12f, 1, 1)));
    if (isGoose) {
        const bool isLost = turn == WifeDataManager::kPlayers;
        m_title = isLost ? kLost : kWon;
        ui.text("m_pTextTurn", isLost ? "family_card_lost" : "family_card_won");
        if (hasClock()) stopClock(); // the reward follows
        return;
    }
    showTurn(turn == WifeDataManager::kHers);
    if (!m_isMyTurn) goOn();
}

void WifeFlipCardUI::goOn()
{
    constexpr float kThinkSec = 0.9f;
    scheduleOnce(
        "hers", [this](float) { turnHers(); }, kThinkSec);
}

int WifeFlipCardUI::getWifeFlipIndex() const
{
    std::vector<int> left;
    for (int card = 0; card < kCards; ++card)
        if (!(m_turned & 1 << card)) left.push_back(card);
    return left.empty() ? -1 : left[size_t(randomInt(0, int(left.size()) - 1))];
}

void WifeFlipCardUI::turnHers()
{
    if (const int card = getWifeFlipIndex(); card >= 0) choose(card, WifeDataManager::kHers);
}

void WifeFlipCardUI::send(int) // the time is up
{
    WifeDataManager::singleton().requestCardTimeout(wife());
}

// In a tutorial

void WifeFlipCardByGuideUI::bindController()
{
    WifeFlipCardUI::bindController();
    ui.hide("Image_15", "m_pBmfTextTime");
    listen<int>("EVENT_WIFE_FLIP_CARD_BY_GUIDE_EVENT", [this](int what) { updateUI(what); });
}

Widget* WifeFlipCardByGuideUI::getEmptyCard()
{
    return ui.find(Name<Widget>(numbered("m_pPanelClick_%d", std::max(0, getWifeFlipIndex()) + 1)));
}

void WifeFlipCardByGuideUI::setTextTip(const std::string& textId)
{
    ui.text("m_pTextTip", textId);
    Node* tip = ui.find(Name<>("panel_dialog"));
    if (!tip) return;
    tip->stopAllActions();
    tip->setOpacity(255);
}

void WifeFlipCardByGuideUI::choose(int card, WifeDataManager::Turn turn)
{
    constexpr int kGoose = 3; // the player's second one, with hers between
    showCard(card, turn, turn == WifeDataManager::kPlayers && countTurned() == kGoose);
}

void WifeFlipCardByGuideUI::updateUI(int what)
{
    constexpr int kOver = 1;
    if (what == kOver) return closeGame();
    turnHers();
    if (Node* tip = ui.find(Name<>("panel_dialog"))) // what she has said to it; now he is to turn one
        tip->runAction(act::sequence(act::delay(0.8f), act::fadeOut(0.3f)));
}
