/*
 * Labels the three help dialogs, and gives two pictures on the first a tap that opens the matching
 * page.
 */
#include "UI/MainUI/MainHelpUI.h"

void MainHelpUI::bindController()
{
    ui.localise(
        "m_pTextTerritory", "m_pTextExpedition", "m_pTextClick_1", "m_pTextClick_2", "m_pTextTerritoryDetail",
        "m_pTextExpeditionDetail");
    // The lambda captures nothing, so opening a page needs no state of this dialog.
    ui.click("m_pImgTerritory", [] { showUniqueDialog<MainHelpTerritory>(); });
    ui.click("m_pImgExpedition", [] { showUniqueDialog<MainHelpExpedition>(); });
}

void MainHelpTerritory::bindController()
{
    ui.localise(
        "m_pTextTerritory", "m_pTextTerritory_1", "m_pTextTerritory_2", "m_pTextTerritory_3",
        "m_pTextExpedition_0", "m_pTextExpedition_1", "m_pTextExpedition_2");
}

void MainHelpExpedition::bindController()
{
    ui.localise(
        "m_pTextExpedition", "m_pTextTerritory_0", "m_pTextTerritory_1", "m_pTextExpedition_0",
        "m_pTextExpedition_1", "m_pTextExpedition_2", "m_pTextExpedition_3");
}
