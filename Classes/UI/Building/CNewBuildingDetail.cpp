#include "UI/Building/CNewBuildingDetail.h"

#include "Base/DateTime.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CWorkerManger.h"
#include "UI/Building/BuildingGains.h"
#include "UI/Building/BuildingRequirements.h"
#include "UI/Foundation/Growth/JobView.h"

static void closeOpenScreen()
{
    if (auto* screen = CNewBuildingDetail::_getDialog()) screen->closeUI();
}

void showOrder(Controls& ui, List& list, int kind, const LevelUpInfo& level)
{
    const auto needs = needsOf(kind, level);
    for (const SNeed& need : needs)
        list.add<BuildingCellWiget>(need);
    ui.text("Text_2", "build_up_ui_up_time2", FormatTimeString(unsigned(secondsFor(level)), 3));
    ui.text(
        "m_pTextTitmeTotal", "build_up_ui_up_time1", FormatTimeString(unsigned(level.requirement_time), 3));
    ui.show("m_pTextTitmeTotal", secondsFor(level) < level.requirement_time);
    const bool isPossible =
        std::ranges::all_of(needs, [](const SNeed& need) { return need.isMet() || need.canBuy; });
    for (const char* button : {"m_pBtnBuildonce", "m_pBtnBuildnow"}) // they still lead to what is missing
        ui.gray(button, !isPossible);
    const bool isNew = level.level <= 1;
    ui.text("m_pTextBuildonce", isNew ? "build_create_ui_btn_create" : "build_up_ui_btn_up");
    ui.text("m_pTextBuildnow", isNew ? "build_create_ui_btn_create_once" : "build_up_ui_btn_up_once");
    showGold(ui, "m_pTextBuildgoldnum", buildings().goldToBuild(level));
}

void CNewBuildingDetail::bindController()
{
    ui.localise("m_pTextBuildType", "m_pTextBuildPossess");
    ui.click("m_pBtnBuildonce", [this] { onClickConfirm(); });
    ui.click("m_pBtnBuildnow", [this] { onClickByGem(); });
    join(CUserManager::singleton(), static_cast<IUserListener*>(this));
    listen(buildings().buildingChanged, [this](int) { refreshDetailUI(); });
    listen(CWorkerManger::singleton().workersChanged, [this] { refreshDetailUI(); });
}

void CNewBuildingDetail::initData(const BuildingPlot& plot)
{
    data = plot;
    if (const CMainCityBuilding* building = buildings().getBuilding(plot.position))
        data.kind = building->getBuildTpye();
    refreshDetailUI();
}

int CNewBuildingDetail::getLevel() const
{
    const CMainCityBuilding* building = buildings().getBuilding(data.position);
    return building ? building->getLevel() : 0;
}

const LevelUpInfo* CNewBuildingDetail::getLevelUpInfo() const
{
    const CMainCityBuilding* building = buildings().getBuilding(data.position);
    if (building && building->isBusy()) return nullptr;
    return CBuildingLevelUpConfig::singleton().getBuildInfo(data.kind, getLevel() + 1);
}

void CNewBuildingDetail::refreshDetailUI()
{
    const int level = getLevel();
    const LevelUpInfo* next = getLevelUpInfo();
    const auto* look = CClientBuildingConfigManager::singleton().getInfo(data.kind, level + 1);
    if (!next || !look || level >= kHonourLevel) return closeUI(); // honour has a screen of its own
    ui.text("m_pTextBuildTitle", "build_up_ui_title_build_name", tr(look->name_tid));
    ui.image("m_pimgBuilding", look->small_icon);
    ui.plain("m_pTextBuildlevel", std::to_string(level));
    ui.plain("Text_8", std::to_string(level + 1));
    m_needs.clear();
    showOrder(ui, m_needs, data.kind, *next);
    m_gains.fill<CBuildingDescriptionCell>(gainsOf(data.kind, level));
}

void CNewBuildingDetail::onClickConfirm()
{
    if (const LevelUpInfo* next = getLevelUpInfo()) orderLevel(data, *next, closeOpenScreen);
}

void CNewBuildingDetail::onClickByGem()
{
    if (const LevelUpInfo* next = getLevelUpInfo()) orderForGold(data, *next, closeOpenScreen);
}
