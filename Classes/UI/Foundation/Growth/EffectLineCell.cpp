#include "UI/Foundation/Growth/EffectLineCell.h"

void EffectLineCell::show(const EffectSum::Line& line, int row)
{
    ui.show("m_pImageBg", row % 2 == 0);
    ui.text("m_pTextName", own, line.name);
    const char* style = line.change < 0 ? "effect_value_less"
        : line.change > 0               ? "effect_value_more"
                                        : "effect_value_same";
    ui.text("m_pTextValue", style, line.value);
}

void fitToWidth(const List& list)
{
    const ListView* view = list.view();
    if (!view) return;
    for (Widget* line : view->getItems())
        line->setContentSize(
            {std::min(line->getContentSize().w, view->getContentSize().w), line->getContentSize().h});
}
