#include "UI/Foundation/Layouts/NewMark.h"

#include "UI/Foundation/IEffect.h"

void showNewMark(Controls& ui, Name<> mark, bool isNew)
{
    constexpr int kSparkle = 14204;
    constexpr float kDrawnFor = 132;
    ui.show(mark, isNew);
    Node* label = isNew ? ui.find(mark) : nullptr;
    if (!label || label->getChildByTag(kSparkle)) return;
    IEffect* sparkle = IEffect::adorn(kSparkle, label);
    if (!sparkle) return;
    const Size size = label->getContentSize();
    sparkle->setTag(kSparkle);
    sparkle->setPosition({size.w / 2, size.h / 2});
    sparkle->setScale(size.w / kDrawnFor);
}
