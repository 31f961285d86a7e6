// What scripts of tutorials do with the HUD.
#include "UI/MainUI/CMainUI.h"
#include "UI/Tutorial/CTutorialOverlay.h"

static void flyToTasks(const ScriptStep& s) // a picture of the story becomes the icon of the task list
{
    auto* story = CTutorialOverlay::_getDialog();
    const auto* hud = CMainUI::_getDialog();
    Node* icon = hud ? hud->ui.reader.FindController("m_pPanelPlotEff") : nullptr;
    const auto arrived = [] {
        if (auto* there = CMainUI::_getDialog()) there->showNoviceIconEffect();
    };
    const bool flies = story && icon &&
        story->flyTo(*icon, s.text("node"), s.real("scale", 1), s.real("duration", 3), arrived);
    if (story && !flies) story->closeUI();
}

static const ScriptAction s_actions[] = {
    {"ScaleToNoviceIcon", flyToTasks,
     [](auto&) { return CTutorialOverlay::_getDialog() ? StepState::Waits : StepState::Done; }},
    {"SetPlotButtonTipVisible",
     [](auto&) {
         if (auto* hud = CMainUI::_getDialog()) hud->setWaitForClickPlotButton(true);
     }},
};
