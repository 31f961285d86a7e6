#include "UI/City/CCityEditUI.h"

#include "Logic/City/CBuildingDataManager.h"
#include "UI/City/COpeatorBuilding.h"

void CCityEditUI::bindController()
{
    ui.localise("m_pTextTip", "m_pBtnSave", "m_pBtnCancel");
    ui.click("m_pBtnCancel", [this] { onKeyBackImplement(); });
    ui.click("m_pBtnSave", [this] {
        CBuildingDataManager::singleton().endEdit();
        closeUI();
    });
}

void CCityEditUI::onKeyBackImplement()
{
    CBuildingDataManager::singleton().errorEdit();
    closeUI();
}

static const BuildingAction s_move(63, [](auto&) {
    CBuildingDataManager::singleton().startEdit();
    showUniqueDialog<CCityEditUI>();
});
