#include "UI/Wife/WifeGameDinner.h"

#include "Engine/Core/Random.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Wife/WifeDataManager.h"

static constexpr int kPlates = 6, kBitesOfPlate = 10;

void WifeGameDinner::bindController()
{
    SmallGame::bindController();
    ui.click("m_pImgDish", [this] { onClickDinner(); });
}

void WifeGameDinner::begin()
{
    m_bites = 0;
    for (int plate = 1; plate <= kPlates; ++plate)
        ui.image(numbered("m_pImgDish_meat%d", plate), "family/plate");
}

void WifeGameDinner::onClickDinner()
{
    auto* dish = ui.find(Name<ImageView>("m_pImgDish"));
    if (!isPlaying() || !dish) return;
    dish->stopAllActions();
    dish->setScale(1);
    dish->runAction(act::sequence(act::scaleTo(0.05f, 0.94f), act::scaleTo(0.08f, 1)));
    addScore(1, dish->getPosition());
    const Size size = dish->getContentSize();
    addHearts(*dish, {randomFloat(0, size.w), size.h});
    if (++m_bites % kBitesOfPlate == 0 && m_bites <= kPlates * kBitesOfPlate)
        ui.image(numbered("m_pImgDish_meat%d", m_bites / kBitesOfPlate), "family/plate_empty");
}

void WifeGameDinner::send(int score)
{
    WifeDataManager::singleton().requestDining(wife(), score);
}
