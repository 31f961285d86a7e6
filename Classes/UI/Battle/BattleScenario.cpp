#include "UI/Battle/BattleScenario.h"

#include "Config/Xml/GridMap.h"

std::vector<SBattleScenarioAction> loadScenarioData(int story)
{
    const auto* row = NewMapEventStoryXml::singleton().getCellByKey(story);
    if (!row) return {};
    std::vector<SBattleScenarioAction> steps;
    if (!row->EventStoryAnim.empty())
        steps.emplace_back(
            SBattleScenarioAnimation{row->EventStoryAnim, row->EventStoryAnimName, row->EventStoryAnimSteps});
    steps.emplace_back(
        SBattleScenarioDialogue{row->EventStoryImage, row->EventStoryNameTid, row->EventStoryTid});
    return steps;
}

void BattleScenarioAnimHelper::beginStep(int step)
{
    std::erase_if(m_effects, [step](const SEffPlayMeta& one) {
        if (one.endStep >= step) return false;
        one.effect->removeFromParent();
        return true;
    });
}

bool BattleScenarioAnimHelper::playAnimation(
    Node* parent, int step, const SBattleScenarioAnimation& animation, std::function<void()> onEnd)
{
    const auto effect = make<IBaseUIComponent>();
    if (!parent || animation.layout.empty() || !effect->load(animation.layout)) return false;
    parent->addChild(effect);
    m_effects.push_back({step + animation.steps, effect});
    auto& reader = effect->ui.reader;
    const bool ends =
        !animation.steps && reader.IsAnimationInfoExists(animation.name) && !reader.isLoop(animation.name);
    reader.PlayAnimation(animation.name, ends ? std::move(onEnd) : nullptr);
    return ends;
}

void BattleScenarioAnimHelper::clear()
{
    for (const SEffPlayMeta& one : m_effects)
        one.effect->removeFromParent();
    m_effects.clear();
}
