#include "UI/Battle/BattleTroopInfoUi.h"

#include "Config/Hero.h"
#include "Config/Xml/GridMap.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Battle/BattleHelper.h"
#include "Logic/Battle/IBattleAttackableAgent.h"
#include "UI/Foundation/IEffect.h"

std::string getBattleFace(int hero, int icon)
{
    if (const auto* row = NewMapTroopIconXml::singleton().getCellByKey(icon)) return row->TroopIcon;
    const auto* row = HeroConfig::singleton().getHeroCfgInfoByID(hero);
    return row ? row->IconSmall : "";
}

void BattleTroopInfoUi::bindController()
{
    ui.hide("m_pPage2", "m_pBeenAimedImg");
    setMPPercent(0);
}

void BattleTroopInfoUi::show(const SBattleFightData& troop)
{
    ui.image("m_pHeroIcon", getBattleFace(troop.heroId, troop.icon));
    const std::string army = GetArmyTypeIcon(troop.soldierType);
    ui.image("m_pArmyTypeIcon", army);
    ui.show("m_pArmyTypeIcon", !army.empty());
    if (troop.side == eBPT_Attacker)
        if (LoadingBar* bar = ui.find(Name<LoadingBar>("m_pHpProgBar")))
            bar->setPicture("theme/bar_green.png");
    setSoldierAmount(troop.amount, getLeftHpPercent(troop.amount, troop.maximum));
}

void BattleTroopInfoUi::setSoldierAmount(int64_t amount, float hpPercent)
{
    if (std::exchange(m_amount, amount) == amount) return;
    ui.plain("m_pHpText", std::to_string(amount));
    ui.percent("m_pHpProgBar", 25 + hpPercent * 75 / 100); // who stands never shows next to nothing
}

void BattleTroopInfoUi::setMPPercent(float percent)
{
    const int pips = int(percent) == 100 ? kPips : int(percent / (100.f / kPips));
    if (std::exchange(m_pips, pips) == pips) return;
    for (int i = 1; i <= kPips; ++i)
        ui.show(("m_pMpCell" + std::to_string(i)).c_str(), i <= pips);
}

void BattleTroopInfoUi::play(const char* holder, int effect, const char* text)
{
    Node* node = ui.find(Name<>(holder));
    const std::string name = std::to_string(effect);
    if (!node || node->getChildByName(name)) return; // it still plays
    IEffect* played = IEffect::createFromID(effect, node);
    if (played) played->setName(name);
    if (played && text) played->ui.text("m_Text01", text);
}

void BattleTroopInfoUi::setRestraintVisible(bool visible)
{
    if (std::exchange(m_restrains, visible) == visible) return;
    if (visible) return play("m_pSkillEffRootNode_2", 61109, "battle_main_status_2");
    if (Node* node = ui.find(Name<>("m_pSkillEffRootNode_2"))) node->removeAllChildren();
}

void BattleTroopInfoUi::playSkillShifaEffect()
{
    if (Node* face = ui.find(Name<>("m_pHeroIcon"))) {
        face->stopAllActions();
        face->setScale(1);
        face->runAction(act::sequence(act::scaleTo(0.2f, 1.12f), act::delay(0.1f), act::scaleTo(0.3f, 1)));
    }
    play("m_pSkillEffRootNode_1", 61107);
}

void BattleTroopInfoUi::playSkillRiestEffect(float delaySec)
{
    Node* mark = ui.find(Name<>("m_pBeenAimedImg"));
    if (!mark) return;
    mark->stopAllActions();
    const auto blink = act::repeat(act::sequence(act::fadeTo(0.25f, 128), act::fadeTo(0.25f, 255)), 3);
    mark->runAction(act::sequence(act::delay(delaySec), act::show(), blink, act::hide()));
}

void BattleTroopInfoUi::playDieEffect()
{
    if (std::exchange(m_isDead, true)) return;
    ui.hide("m_pPage1");
    ui.show("m_pPage2");
    play("m_pPage2", 61108, "battle_main_status_1");
}
