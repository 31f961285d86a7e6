#include "UI/Battle/BattleUseMiceSkillUi.h"

#include "Config/Xml/Strategy.h"
#include "Engine/Widgets/Text.h"
#include "Logic/Battle/LogicBattle.h"

void BattleUseMiceSkillCell::show(const SBattleMiceDispItemMeta& strategy)
{
    ui.hide("m_pPage2");
    ui.image("m_pIcon", strategy.image);
    ui.text("m_pNameLab", strategy.name, strategy.level);
    ui.plain("m_pDisptLab", formatText(strategy.desc, {strategy.values.begin(), strategy.values.end()}));
    Text* words = ui.find(Name<Text>("m_pDisptLab"));
    if (!words) return;
    const Size room = words->getContentSize();
    words->setTextArea({room.w, 0});
    const float more = words->getRenderedSize().h - room.h;
    if (more > 0) setContentSize({getContentSize().w, getContentSize().h + more});
}

void BattleUseMiceSkillCell::show(BattleSkillManager::Coming strategy, Comes how)
{
    ui.hide("m_pPage1");
    const auto* row = StrategyXml::singleton().getCellByKey(strategy.type, strategy.level);
    if (!row) return;
    ui.image("m_pIcon", row->strategy_image);
    const auto& stage = how == Comes::New ? row->strategy_lock : row->strategy_up;
    ui.text(
        "m_pLockTip", how == Comes::New ? "battle_strategy_tips1" : "battle_strategy_tips3", stage.chapter,
        stage.section, tr(row->strategy_name, strategy.level));
}

void BattleUseMiceSkillUi::initData(const NoData&)
{
    m_strategies.clear();
    const StageBattle* stage = LogicBattle::singleton().getStage();
    if (!stage) return;
    const BattleSkillManager& skills = stage->battle.skills;
    for (const auto& [type, strategy] : skills.getAllUnlockedMiceDispItemMetas())
        m_strategies.add<BattleUseMiceSkillCell>(strategy);
    using Comes = BattleUseMiceSkillCell::Comes;
    if (skills.getNextUnlockMiceType().level)
        m_strategies.add<BattleUseMiceSkillCell>(skills.getNextUnlockMiceType(), Comes::New);
    if (skills.getNextUpgradeMiceType().level)
        m_strategies.add<BattleUseMiceSkillCell>(skills.getNextUpgradeMiceType(), Comes::Better);
}
