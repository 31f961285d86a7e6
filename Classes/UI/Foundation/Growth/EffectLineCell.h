#pragma once
#include "Logic/EffectSum.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Lists/List.h"

// What something gives: "March speed   +5 %". More than now is green, less is red. m_effects.fill<EffectLineCell>(sum.lines());
class EffectLineCell final : public IBaseUIComponent {
public:
    EffectLineCell() : IBaseUIComponent("ui/effect_line.csb") {}
    void show(const EffectSum::Line& line, int row);
};
void fitToWidth(const List& list); // all its lines, where it is narrower than they are
