#include "UI/Building/CHomeTownInfoUI.h"

#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CWorkerManger.h"
#include "UI/Building/CBuildingDetailListUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"

static constexpr int kLastPlainLevel = 30; // stars follow

static bool canRemove(const CMainCityBuilding& building)
{
    return CBuildingLevelUpConfig::singleton().isBuildingCanRemove(building.getBuildTpye());
}

const CMainCityBuilding* CHomeTownInfoUI::getBuilding() const
{
    return CBuildingDataManager::singleton().getBuilding(m_position);
}

void CHomeTownInfoUI::bindController()
{
    ui.localise("m_pTextBuildDetail", "m_pTextBuildlevelStarTitle");
    ui.text("m_pBtnBuildnow", "build_info_ui_btn_more");
    ui.text("m_pBtnMore", "build_info_ui_btn_more");
    ui.click("m_pBtnBuildonce", [this] { onClickRemoveBuild(); });
    ui.click("m_pBtnBuildnow", [this] { moreDetail(); });
    ui.click("m_pBtnMore", [this] { moreDetail(); });
    listen(CBuildingDataManager::singleton().buildingChanged, [this](int position) {
        if (position != m_position) return;
        getBuilding() ? initData(position) : closeUI();
    });
}

void CHomeTownInfoUI::initData(const int& position)
{
    m_position = position;
    const CMainCityBuilding* building = getBuilding();
    const ClientBuildingInfo* info = building ? building->getClientInfo() : nullptr;
    if (!info) return;
    ui.text("m_pTextBuildtitle", info->name_tid);
    ui.text("m_pTextBuildtxt", info->descrip_tid);
    ui.image("m_pimgBuilding", info->small_icon);
    const bool hasStars = building->getLevel() > kLastPlainLevel;
    ui.show("m_pTextBuildlevel", !hasStars);
    ui.show("m_pPanelBuildlevelStar", hasStars);
    ui.text("m_pTextBuildlevel", "build_up_ui_lv_next", building->getLevel());
    ui.text("m_pTextBuildlevelStar", "build_info_ui_lv_star", building->getLevel() - kLastPlainLevel);
    const char* label = getCancleButonTid(building->getNowStatus(), canRemove(*building));
    ui.show("m_pBtnBuildonce", label);
    ui.show("m_pBtnBuildnow", label);
    ui.show("m_pBtnMore", !label);
    if (label) ui.text("m_pBtnBuildonce", label);
}

void CHomeTownInfoUI::onClickRemoveBuild()
{
    const CMainCityBuilding* building = getBuilding();
    if (!building) return;
    const BuildingState state = building->getNowStatus();
    const char* question = getCancleMessageContentTid(state, canRemove(*building));
    if (!question) return;
    CMessageBoxMgr::singleton().showConfirm(
        {.text = question, .buttonText = state == kIdle ? "build_remove_cue_btn" : "ui_msg_btn_confirm"},
        [state, position = m_position](eMessageBoxEvent event) {
            if (event != kBoxConfirmed) return;
            CBuildingDataManager::singleton().cancelNowBuildingStatus(state, position);
            if (auto* screen = _getDialog()) screen->closeUI();
        });
}

void CHomeTownInfoUI::moreDetail() const
{
    if (const CMainCityBuilding* building = getBuilding())
        showUniqueDialog<CBuildingDetailListUI>({building->getBuildTpye(), building->getLevel()});
}
