#include "UI/City/CCityEditUI.h"

#include "Logic/City/CBuildingDataManager.h"
#include "UI/City/COpeatorBuilding.h"
#include "UI/Foundation/Layouts/LayoutParts.h"
#include "UI/MainUI/HudCalls.h"

void CCityEditUI::bindController()
{
    ui.localise("m_pTextTip", "m_pBtnSave", "m_pBtnCancel");
    ui.click("m_pBtnCancel", [this] { onKeyBackImplement(); });
    ui.click("m_pBtnSave", [] { CBuildingDataManager::singleton().endEdit(); });
    listen(CBuildingDataManager::singleton().cityChanged, [this] {
        if (!CBuildingDataManager::singleton().isInEditStatus()) closeUI();
    });
}

void CCityEditUI::initControls()
{
    HudCalls::setVisible(false); // its buttons would lie over fields, and lead away
    closeByBackKey(
        *this, [this] { return isOpen(); }, [this] { onKeyBackImplement(); });
}

void CCityEditUI::onClose()
{
    HudCalls::setVisible(true);
}

void CCityEditUI::onKeyBackImplement()
{
    CBuildingDataManager::singleton().errorEdit();
}

static const BuildingAction s_move(63, [](auto&) {
    CBuildingDataManager::singleton().startEdit();
    showUniqueDialog<CCityEditUI>();
});
