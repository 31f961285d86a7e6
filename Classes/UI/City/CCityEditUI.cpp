#include "UI/City/CCityEditUI.h"

#include "Logic/City/CBuildingDataManager.h"
#include "UI/City/COpeatorBuilding.h"
#include "UI/Foundation/Layouts/LayoutParts.h"
#include "UI/MainUI/CMainUI.h"

void CCityEditUI::bindController()
{
    ui.localise("m_pTextTip", "m_pBtnSave", "m_pBtnCancel");
    ui.click("m_pBtnCancel", [this] { onKeyBackImplement(); });
    ui.click("m_pBtnSave", [] { CBuildingDataManager::singleton().endEdit(); });
    listen(CBuildingDataManager::singleton().cityChanged, [this] {
        if (!CBuildingDataManager::singleton().isInEditStatus()) closeUI();
    });
}

static void showHud(bool visible) // its buttons would lie over fields, and lead away
{
    Node* hud = CMainUI::_getDialog() ? CMainUI::_getDialog()->ui.reader.FindRoot() : nullptr;
    if (hud) hud->setVisible(visible); // not the screen itself: each tip that comes shows it again
}

void CCityEditUI::initControls()
{
    showHud(false);
    closeByBackKey(
        *this, [this] { return isOpen(); }, [this] { onKeyBackImplement(); });
}

void CCityEditUI::onClose()
{
    showHud(true);
}

void CCityEditUI::onKeyBackImplement()
{
    CBuildingDataManager::singleton().errorEdit();
}

static const BuildingAction s_move(63, [](auto&) {
    CBuildingDataManager::singleton().startEdit();
    showUniqueDialog<CCityEditUI>();
});
