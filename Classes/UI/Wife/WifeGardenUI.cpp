#include "UI/Wife/WifeGardenUI.h"

#include "Config/Xml/Wife.h"
#include "Engine/Core/Random.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Wife/WifeDataManager.h"
#include "UI/Foundation/Figures.h"

static constexpr int kRoses = 5;

void WifeGardenUI::bindController()
{
    SmallGame::bindController();
    for (int rose = 1; rose <= kRoses; ++rose)
        ui.click(numbered("m_pImg_%d", rose), [this, rose] { water(rose); });
}

void WifeGardenUI::begin()
{
    m_times = 0;
    letDry();
}

void WifeGardenUI::letDry() // all roses are thirsty
{
    m_watered = 0;
    for (int rose = 1; rose <= kRoses; ++rose)
        if (Node* node = ui.find(Name<>(numbered("m_pImg_%d", rose)))) {
            node->setColor({150, 130, 120, 255});
            node->setScale(0.8f);
        }
}

void WifeGardenUI::water(int rose)
{
    const int bit = 1 << rose;
    Node* node = ui.find(Name<>(numbered("m_pImg_%d", rose)));
    if (!isPlaying() || m_watered & bit || !node) return;
    m_watered |= bit;
    ++m_times;
    if (Node* can = ui.find(Name<>("m_pImgCan"))) {
        can->stopAllActions();
        can->setRotation(0);
        can->setPosition(node->getPosition() + Vec2{70, 110});
        can->runAction(act::sequence(act::rotateTo(0.15f, -35), act::delay(0.3f), act::rotateTo(0.15f, 0)));
    }
    node->setColor({255, 255, 255, 255});
    node->runAction(act::sequence(act::scaleTo(0.3f, 1.15f), act::scaleTo(0.15f, 1)));
    addScore(1, node->getPosition());
    WifeDataManager::singleton().requestWatering(wife()); // each one pleases her
    const auto* row = Wife_gameXml::singleton().getHeadByKey(game());
    if (row && !row->Dialogue.empty())
        say(ui, row->Dialogue[size_t(randomInt(0, int(row->Dialogue.size()) - 1))]);
    const auto* play = Wife_gameXml::singleton().getCellByKey(game(), 1);
    if (m_times >= (play ? play->maxmount : kRoses)) return finish();
    constexpr float kDrySec = 0.6f;
    if (m_times % kRoses == 0)
        scheduleOnce(
            "dry", [this](float) { letDry(); }, kDrySec);
}
