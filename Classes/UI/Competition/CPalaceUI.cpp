#include "UI/Competition/CPalaceUI.h"

#include "UI/Foundation/Figures.h"
#include "UI/Task/TaskUI.h"

void CPalaceUI::bindController()
{
    ui.localise(
        "m_pTextLordTask", "m_pTextMainTask", "m_pTextPalace_title", "m_pTextHeroSay1", "m_pTextHeroSay2");
    // They lie above it: only a task that leads to the city, which it would cover, closes it (TaskRoute).
    ui.click("m_pBtnLordTask", [] { ScreenClasses::openOrTell("AchievementUI"); });
    ui.click("m_pBtnMainTask", [] { showUniqueDialog<TaskUI>(TaskUI::kDaily); });
}

void CPalaceUI::initControls()
{
    static constexpr const char* kHeroes[][2] = {
        {"m_pNodeBody1", "people/hero_full_2.png"}, {"m_pNodeBody2", "people/hero_full_7.png"}};
    constexpr float kSide = 400;
    for (const auto& [place, hero] : kHeroes)
        if (Node* node = ui.find(Name<>(place))) node->addChild(makeFigure(hero, kSide));
}
