/*
 * Lists the aims of the running battle and holds the battle still meanwhile. When they are
 * introduced, another layout plays its opening, then the content shrinks, flies to its goal and
 * the dialog closes by itself. Whichever way it closes, onClose() lets the battle go on.
 */
#include "UI/Battle/BattleAimsUi.h"

#include "Engine/Scene/Actions.h"
#include "Logic/Battle/LogicBattle.h"
#include "UI/Battle/BattleUseMiceSkillUi.h"

void BattleAimCell::show(const SSBattleTaskMeta& task)
{
    // An aim that is neither a defeat nor reached yet keeps the picture of the layout.
    if (task.kind == SSBattleTaskMeta::Defeat)
        ui.image("m_pImage", "pmrt_new/ui3/battle/battle_fail_cond.png");
    else if (task.isTriggered)
        ui.image("m_pImage", "pmrt_new/ui3/box/box_star1.png");
    ui.text("m_pText", own, tr(task.textId));
}

const char* BattleAimsUi::getUIFilePath() const
{
    return data == BattleAims::Introduced ? "ui/battle_task_aims_2.csb" : info.layout;
}

void BattleAimsUi::bindController()
{
    ui.localise("Text_Title", "m_pOkBtn", "m_pInfoBtn", "m_pTextTips", "m_pTextHint");
    ui.click("m_pOkBtn", [this] { closeUI(); });
    ui.click("m_pInfoBtn", [] { showUniqueDialog<BattleUseMiceSkillUi>(); });
    const StageBattle* stage = LogicBattle::singleton().getStage();
    // Without a stage the list stays empty, and the two texts below stay as the layout has them.
    if (!stage) return;
    const auto& tasks = stage->battle.events.getTasks();
    for (const bool lost : {false, true}) // the ways to lose come last
        for (const auto& task : tasks)
            if ((task.kind == SSBattleTaskMeta::Defeat) == lost && !task.textId.empty())
                m_aims.add<BattleAimCell>(task);
    ui.show("m_pTextTips", !m_aims.size()); // the boss has none
    ui.show("m_pTextHint", m_aims.size());
}

void BattleAimsUi::initControls()
{
    LogicBattle::singleton().pause();
    // Remembers that this dialog has paused the battle, so that onClose() resumes it once and only
    // after a pause.
    m_pauses = true;
    if (data != BattleAims::Introduced) return;
    ui.reader.PlayAnimation("begin", [this] { flyAway(); });
}

void BattleAimsUi::flyAway()
{
    Node* content = ui.find(Name<>("m_pContRoot"));
    const Node* goal = ui.find(Name<>("m_pFlyDestNd"));
    // Without both nodes there is nothing to fly; closing at once keeps the battle from standing
    // still.
    if (!content || !goal) return closeUI();
    constexpr float kFlightSec = 0.5f;
    ui.reader.PlayAnimation("small");
    content->runAction(
        act::sequence(act::moveTo(kFlightSec, goal->getPosition()), act::call([this] { closeUI(); })));
}

void BattleAimsUi::onClose()
{
    if (std::exchange(m_pauses, false)) LogicBattle::singleton().resume();
}
