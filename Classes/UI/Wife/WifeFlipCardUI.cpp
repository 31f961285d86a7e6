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
        if (isPlaying()) onWifeChooseCardReturn(m);
    });
}

void WifeFlipCardUI::begin()
{
    m_turned = 0;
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
    if (!isPlaying() || m_turned & 1 << card) return;
    if (!m_isMyTurn) return CSystemTip::showTid("ui_wife_flip_card_so_quick");
    m_turned |= 1 << card;
    showTurn(false);
    WifeDataManager::singleton().requestChooseCard(wife(), card, WifeDataManager::kPlayers);
}

void WifeFlipCardUI::onWifeChooseCardReturn(const CMSG_WIFE_CHOOSE_CARD_RETURN& m)
{
    constexpr float kThinkSec = 0.9f;
    Node* card = ui.find(Name<>(numbered("m_pImgPuke_%d", m.card + 1)));
    if (!card || m.card >= kCards) return;
    m_turned |= 1 << m.card;
    const char* picture = m.gameOver ? "family/card_goose" : "family/card_rose";
    card->runAction(act::sequence(
        act::scaleTo(0.12f, 0.05f, 1),
        act::call([this, picture, number = m.card + 1] {
            ui.image(numbered("m_pImgPuke_%d", number), picture);
        }),
        act::scaleTo(0.12f, 1, 1)));
    if (m.gameOver) {
        ui.text("m_pTextTurn", m.turn == WifeDataManager::kPlayers ? "family_card_lost" : "family_card_won");
        return stopClock(); // the reward follows
    }
    if (m.turn != WifeDataManager::kPlayers) return showTurn(true);
    scheduleOnce(
        "hers", [this](float) { turnHers(); }, kThinkSec);
}

void WifeFlipCardUI::turnHers()
{
    std::vector<int> left;
    for (int card = 0; card < kCards; ++card)
        if (!(m_turned & 1 << card)) left.push_back(card);
    if (left.empty()) return;
    const int card = left[size_t(randomInt(0, int(left.size()) - 1))];
    WifeDataManager::singleton().requestChooseCard(wife(), card, WifeDataManager::kHers);
}

void WifeFlipCardUI::send(int) // the time is up
{
    WifeDataManager::singleton().requestCardTimeout(wife());
}
