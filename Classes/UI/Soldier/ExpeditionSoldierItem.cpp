#include "UI/Soldier/ExpeditionSoldierItem.h"

#include "Base/Format.h"
#include "UI/Soldier/SoldierCells.h"

void ExpeditionSoldierItem::show(const SoldierInfo& owned)
{
    m_owned = owned;
    const auto* row = LogicNewSoldier::getSoldierConfigById(owned.soldierId);
    if (!row) return;
    CSoldierImageCell::createCell(owned.soldierId, ui.find(Name<>("m_pTypeIcon")));
    ui.text("m_pTextName", own, tr(row->Name));
    ui.showLong("m_pTextName");
    ui.text("m_pTextArmyNum", own, getFormatCount(owned.num));
    m_amount.setRange(0, owned.num);
    setIsCure(false);
}

void ExpeditionSoldierItem::setIsCure(bool on)
{
    ui.show("m_pPanelInput", !on);
    ui.show("m_pTextCure", on);
    if (on) ui.localise("m_pTextCure");
}
