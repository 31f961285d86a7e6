/*
 * Shows the name, texts, picture and level of one building, and offers to give it up and to see
 * the table of its levels. Only the position is kept; getBuilding looks the building up again at
 * each step, so a tap after it has gone does nothing. A change at this position fills the dialog
 * again, or closes it if no building is left there.
 */
#include "UI/Building/CHomeTownInfoUI.h"

#include "Logic/City/CBuildingDataManager.h"
#include "UI/Building/BuildingOrder.h"
#include "UI/Building/CBuildingDetailListUI.h"

const CMainCityBuilding* CHomeTownInfoUI::getBuilding() const
{
    return CBuildingDataManager::singleton().getBuilding(data);
}

void CHomeTownInfoUI::bindController()
{
    ui.localise("m_pTextBuildDetail", "m_pTextBuildlevelStarTitle");
    // Both buttons lead to the same table, but initData shows just one of them: this one beside
    // the button for giving up, m_pBtnMore when that is hidden.
    ui.text("m_pBtnBuildnow", "build_ui_operate_btn_4");
    ui.text("m_pBtnMore", "build_ui_operate_btn_4");
    ui.click("m_pBtnBuildonce", [this] { onClickRemoveBuild(); });
    ui.click("m_pBtnBuildnow", [this] { moreDetail(); });
    ui.click("m_pBtnMore", [this] { moreDetail(); });
    listen(CBuildingDataManager::singleton().buildingChanged, [this](int position) {
        if (position != data) return;
        getBuilding() ? initData(position) : closeUI();
    });
}

void CHomeTownInfoUI::initData(const int&)
{
    const CMainCityBuilding* building = getBuilding();
    const ClientBuildingInfo* info = building ? building->getClientInfo() : nullptr;
    if (!info) return;
    ui.text("m_pTextBuildtitle", info->name_tid);
    ui.text("m_pTextBuildtxt", info->descrip_tid);
    // Hidden when it would only repeat the description above it.
    ui.show("m_pTextBuildInfo", info->detail_tid != info->descrip_tid);
    ui.text("m_pTextBuildInfo", info->detail_tid);
    m_picture.show(*info);
    // At exactly kHonourLevel the plain level is still shown; one level more gives 1 in the star
    // panel.
    const bool hasStars = building->getLevel() > kHonourLevel;
    ui.show("m_pTextBuildlevel", !hasStars);
    ui.show("m_pPanelBuildlevelStar", hasStars);
    ui.text("m_pTextBuildlevel", "build_up_ui_lv_next", building->getLevel());
    ui.text("m_pTextBuildlevelStar", "build_info_ui_lv_star", building->getLevel() - kHonourLevel);
    const bool canRemove = CBuildingLevelUpConfig::singleton().isBuildingCanRemove(building->getBuildTpye());
    // Depends on what the building is doing and whether its kind can be removed. Null means that
    // there is nothing to give up, which hides the button.
    const char* label = getCancleButonTid(building->getNowStatus(), canRemove);
    ui.show("m_pBtnBuildonce", label);
    ui.show("m_pBtnBuildnow", label);
    ui.show("m_pBtnMore", !label);
    if (label) ui.text("m_pBtnBuildonce", label);
}

void CHomeTownInfoUI::onClickRemoveBuild()
{
    if (const CMainCityBuilding* building = getBuilding())
        askToGiveUp(*building, [] {
            if (auto* screen = _getDialog()) screen->closeUI();
        });
}

void CHomeTownInfoUI::moreDetail() const
{
    if (const CMainCityBuilding* building = getBuilding())
        showUniqueDialog<CBuildingDetailListUI>({building->getBuildTpye(), building->getLevel()});
}
