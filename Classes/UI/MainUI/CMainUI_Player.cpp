#include "Config/Global.h"
#include "Config/Xml/Lord.h"
#include "Engine/Scene/Actions.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/FilledText.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/TextStyles.h"
#include "UI/MainUI/CMainUI.h"

void CMainUI::onMainPlayerAttrChange(int attribute)
{
    const PlayerUser& player = *GetMainPlayer();
    const auto changed = [&](int own) { return attribute == own || attribute == kAttrAll; };
    if (changed(kAttrGold))
        ui.text("m_pTextGoldnum", own, getFormatValue(kAttrGold, player.getValue(kAttrGold)));
    if (changed(kAttrPower))
        ui.text("m_pEffectFighting", own, getFormatValue(kAttrPower, player.getValue(kAttrPower)));
    if (changed(kAttrVigour))
        ui.percent("LoadingBar_1", player.getValue(kAttrVigour), CGlobalConfig::singleton().getMaxVigour());
    if (changed(kAttrVipLevel)) ui.text("m_pBmfVip", own, player.getValue(kAttrVipLevel));
    if (changed(kAttrLordLevel) || changed(kAttrLordExp)) showLordLevel();
    if (attribute == kAttrAll) onMainPlayerNameChange();
}

void CMainUI::showLordLevel()
{
    const PlayerUser& player = *GetMainPlayer();
    const int64_t level = player.getValue(kAttrLordLevel);
    ui.plain("m_pTextLevel", std::to_string(level));
    const auto* row = Lord_level_growXml::singleton().getCellByKey(int(level));
    const bool isHighest = !row || !Lord_level_growXml::singleton().getCellByKey(int(level) + 1);
    const int64_t needed = isHighest ? 0 : row->Exp;
    ui.percent("LoadingBar_lordLv", player.getValue(kAttrLordExp), needed);
}

void CMainUI::onMainPlayerNameChange()
{
    ui.plain("m_pTextLords_Name", GetMainPlayer()->getName());
    ui.showLong("m_pTextLords_Name");
}

// Power that a work has brought is told by that work.
static bool isToldElsewhere(int attribute, bool isMore, int reason)
{
    if (attribute != kAttrPower) return false;
    return reason == 0 || reason == 5 || reason == 6 || (isMore && (reason == 2 || reason == 4));
}

void CMainUI::onMainPlayerAttrChange(int attribute, int64_t before, int64_t now, int reason)
{
    static constexpr struct {
        int attribute;
        const char* label;
    } kLabels[] = {
        {kAttrFood, "m_pTextMain_resource2"},   {kAttrWood, "m_pTextMain_resource1"},
        {kAttrIron, "m_pTextMain_resource3"},   {kAttrSilver, "m_pTextMain_resource4"},
        {kAttrPower, "m_pEffectFighting"},
    };
    if (before == now || isToldElsewhere(attribute, now > before, reason)) return;
    for (const auto& row : kLabels)
        if (row.attribute == attribute) showGain(row.label, before, now);
}

// The difference rises to the number, or falls from it.
void CMainUI::showGain(const char* name, int64_t before, int64_t now)
{
    Node* label = ui.find(Name<>{name});
    if (!label) return;
    const bool isMore = now > before;
    const Vec2 near{6, label->getContentSize().h / 2 - 5}, far = near - Vec2{0, 60};
    const auto text = make<Text>();
    applyText(*text, FilledText(isMore ? "main_ui_res_add" : "main_ui_res_reduce", std::abs(now - before)).get());
    text->setAnchorPoint({0, 0.5f});
    text->setPosition(isMore ? far : near);
    label->addChild(Ref<Node>(text));
    const Ref<IEffect> effect(IEffect::createFromID(isMore ? 7102 : 7103, label));
    if (effect) effect->setPosition({100, label->getContentSize().h / 2});
    text->runAction(act::sequence(
        act::moveTo(1, isMore ? near : far), act::fadeOut(0.2f), act::call([effect] {
            if (effect) effect->removeFromParent();
        }),
        act::removeSelf()));
}
