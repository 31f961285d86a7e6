/*
 * Shows a number that pops up, drifts upwards and then removes itself, so its creator need not
 * clean up.
 */
#include "UI/Battle/BattlePoptipObject.h"

#include "Engine/Core/Random.h"
#include "Engine/Scene/Actions.h"
#include "Engine/Text/Label.h"
#include "Render/RenderMgr.h"
#include "UI/Foundation/Texts/TextStyles.h"

BattlePoptipObject::BattlePoptipObject(int64_t value, const std::string& textId)
{
    RenderMgr::singleton().SetUpNode(*this);
    auto number = make<Label>();
    number->setStyle(
        withStyle({.size = 40, .outline = 4}, *TextConfigManager::singleton().getConfig(textId)));
    number->setText(tr(textId, value));
    addChild(number);
}

void BattlePoptipObject::playAnim(float seconds, float rise)
{
    constexpr int kDrift = 20;
    setScale(0.1f);
    // For one second in all, it grows for 0.2 and rises for 0.8, straying up to 20 to either side.
    runAction(act::sequence(
        act::scaleTo(0.2f * seconds, 1),
        act::moveBy(0.8f * seconds, {float(randomInt(-kDrift, kDrift)), rise}), act::removeSelf()));
}
