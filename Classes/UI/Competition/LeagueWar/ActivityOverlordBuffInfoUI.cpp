/*
 * Lists the effects of the current war's buff, one row for each. The lookup from war type to
 * effects stands apart from the dialog, so other screens can use it too.
 */
#include "UI/Competition/LeagueWar/ActivityOverlordBuffInfoUI.h"

#include "Config/Buff.h"
#include "Config/Xml/LordWar.h"
#include "Logic/Activity/Wars/OverlordBuffWarManager.h"

void ActivityOverlordBuffAttributeCell::show(int effect, int row)
{
    // Every second row has a background: rows 1 and 3, not 0 and 2.
    ui.show("m_pImgBg", row % 2);
    const auto* data = CBuffEffect::singleton().getBuffEffectData(effect);
    if (!data) return;
    ui.text("m_pTxtName", own, tr(data->getNameTid()));
    ui.text("m_pTxtValue", own, data->getValueString(textDirection().rightToLeft));
}

std::vector<int> effectsOfWarBuff(int type)
{
    const auto* rules = Lord_war_eventXml::singleton().getCellByIndex(0);
    if (!rules) return {};
    // The type leads to an entry of the rules, its buffId to the buff, and that to the effects. If
    // any of these is missing the list is empty.
    const auto found = std::ranges::find(rules->BuffID, type, &Lord_war_eventXml::CBUFFID::warType);
    const auto* buff =
        found == rules->BuffID.end() ? nullptr : CBuffConfig::singleton().getBuff(found->buffId);
    return buff ? std::vector<int>(buff->EffectID.begin(), buff->EffectID.end()) : std::vector<int>();
}

void ActivityOverlordBuffInfoUI::initControls()
{
    const int type = OverlordBuffWarManager::singleton().getBuffWarType();
    if (const auto* buff = Lord_war_event_buffXml::singleton().getCellByKey(type))
        ui.image("m_pImgIcon", buff->Image);
    m_effects.fill<ActivityOverlordBuffAttributeCell>(effectsOfWarBuff(type));
}
