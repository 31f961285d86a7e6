#include "UI/Foundation/Events/TurnCard.h"

#include "Engine/Scene/Actions.h"

void TurnCard::lie(bool isUp)
{
    m_isUp = isUp;
    ui.show("m_pImageBack", !isUp);
    ui.show("m_pPanelFace", isUp);
}

void TurnCard::turn(bool isUp, std::function<void()> done)
{
    constexpr float kHalfSec = 0.14f, kThin = 0.05f;
    Node* card = ui.find(Name<>("m_pPanelCard"));
    m_isUp = isUp;
    if (!card) {
        if (done) done();
        return;
    }
    card->stopAllActions();
    card->runAction(act::sequence(
        act::scaleTo(kHalfSec, kThin, 1), act::call([this, isUp] { lie(isUp); }),
        act::scaleTo(kHalfSec, 1, 1), act::call([done] {
            if (done) done();
        })));
}
