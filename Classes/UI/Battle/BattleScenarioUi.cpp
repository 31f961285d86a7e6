#include "UI/Battle/BattleScenarioUi.h"

#include "Config/Lord.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Battle/LogicBattle.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/Layouts/LayoutParts.h"

void BattleScenarioUi::bindController()
{
    ui.rich("m_pTalkContText");
    ui.click("m_pPanelTouchNext", [this] { next(); });
}

void BattleScenarioUi::initControls()
{
    closeByBackKey(
        *this, [this] { return isOpen(); }, [this] { onKeyBackImplement(); });
}

void BattleScenarioUi::initData(const int& story)
{
    if (!std::exchange(m_pauses, true)) LogicBattle::singleton().pause();
    m_animations.clear();
    m_steps = loadScenarioData(story);
    m_step = 0;
    if (m_steps.empty()) return (void) runAction(act::call([this] { closeUI(); })); // in the next frame
    showStep();
}

void BattleScenarioUi::next()
{
    if (++m_step >= m_steps.size()) return closeUI();
    showStep();
}

void BattleScenarioUi::showStep()
{
    m_animations.beginStep(int(m_step));
    const bool isLine = std::holds_alternative<SBattleScenarioDialogue>(m_steps[m_step]);
    ui.show("m_pTalkPage", isLine);
    ui.enable("m_pPanelTouchNext", isLine);
    std::visit([this](const auto& step) { show(step); }, m_steps[m_step]);
}

void BattleScenarioUi::show(const SBattleScenarioAnimation& animation)
{
    const bool waits =
        m_animations.playAnimation(ui.find(Name<>("m_pImageEffNode")), int(m_step), animation, [this] {
            runAction(act::call([this] { next(); }));
        }); // the animation must not go while it tells so
    if (!waits) next();
}

void BattleScenarioUi::show(const SBattleScenarioDialogue& dialogue)
{
    const std::string me = GetMainPlayer()->getName();
    const bool isMine = dialogue.image.empty();
    ui.text("m_pTextName", own, isMine ? me : tr(dialogue.name));
    ui.show("m_pTextName", isMine || !dialogue.name.empty());
    ui.text("m_pTalkContText", dialogue.text, me);
    ui.show("m_pTalkContText", !dialogue.text.empty());
    const auto* lord = CLordHeadConfig::singleton().getHeadInfo(int(GetMainPlayer()->getValue(kAttrFigure)));
    ui.image("m_pLeftPortraitSpt", !isMine ? dialogue.image : lord ? lord->BigIcon : "");
}

void BattleScenarioUi::onClose()
{
    m_animations.clear();
    if (std::exchange(m_pauses, false)) LogicBattle::singleton().resume();
}
