/*
 * Offers the kinds that can be built on a plot, either as a list of cells or as a view with a page
 * for each kind. Both share the castle check and the counts, and both lead on through openPage.
 * The paged dialog keeps m_kinds in the order of its pages, so that the number of the current page
 * yields the chosen kind.
 */
#include "UI/Building/CCreateListNewBuildingUI.h"

#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/COpenAreaManager.h"
#include "UI/Building/CHonorBuildingDetail.h"
#include "UI/Building/CNewBuildingDetail.h"

static int castleLevelFor(int kind)
{
    const auto& levels = CBuildingLevelUpConfig::singleton();
    return CBuildingLevelUpConfig::getBuildRequirelvlFromInfo(levels.getBuildInfo(kind, 1), kCastle);
}

static bool isLocked(int kind)
{
    // Reaching the level is enough: with 5 needed, a castle of level 5 unlocks the kind and one of
    // level 4 doesn't.
    return buildings().getHighestLvl(kCastle) < castleLevelFor(kind);
}

static void showCounts(Controls& ui, int kind)
{
    const int castle = castleLevelFor(kind);
    // A kind that asks for no castle level shows no such line, though its text is still set.
    ui.show("m_pTextTwo", castle > 0);
    ui.text("m_pTextTwo", isLocked(kind) ? "build_create_ui_need_red" : "build_create_ui_need", castle);
    ui.text(
        "m_pTextThree", "build_create_ui_num", buildings().getBuildingNums(kind),
        COpenAreaManager::singleton().getBuildMaxNum(kind));
}

static void openPage(const BuildingPlot& plot)
{
    // A free plot has no building and leads to the page for new ones, which needs the kind as
    // well. The honour page gets the position alone and finds the kind through the building.
    const CMainCityBuilding* building = buildings().getBuilding(plot.position);
    if (building && building->getLevel() >= kHonourLevel)
        showUniqueDialog<CHonorBuildingDetail>(plot.position);
    else
        showUniqueDialog<CNewBuildingDetail>(plot);
}

void ListNewBuildingCell::show(const BuildingPlot& plot)
{
    const auto* look = CClientBuildingConfigManager::singleton().getInfo(plot.kind, 1);
    if (!look) return;
    ui.image("m_pImageBuilding", look->small_icon);
    ui.text("m_pTextOne", "build_create_ui_text", tr(look->name_tid));
    showCounts(ui, plot.kind);
    // The plot is copied, as the reference is only good for this call. The lock is worked out
    // again at the tap, so a castle that has grown since the cell was filled counts at once.
    ui.click("m_pButtonNext", [plot] {
        if (!isLocked(plot.kind)) openPage(plot);
    });
    ui.gray("m_pButtonNext", isLocked(plot.kind));
}

void CCreateListNewBuildingUI::bindController()
{
    ui.localise("m_pTextPutbuilding");
    ui.click("m_pLayerBtnBack", [this] { closeUI(); });
    listen(buildings().buildingChanged, [this](int position) {
        if (position == data.position) closeUI(); // the plot is taken
    });
}

void CCreateListNewBuildingUI::initData(const BuildingPlot& plot)
{
    m_kinds.clear();
    for (const int kind : buildings().getBuildable(plot.position))
        m_kinds.add<ListNewBuildingCell>(BuildingPlot{plot.position, kind});
}

void CNewBuildingCell::show(int kind)
{
    const auto* look = CClientBuildingConfigManager::singleton().getInfo(kind, 1);
    if (!look) return;
    ui.image("m_pImgBuilding", look->small_icon);
    ui.text("m_pTextBuilding", look->name_tid);
    ui.show("m_pImgLock", isLocked(kind));
}

void CCreateNewBuildingUI::bindController()
{
    ui.text("Text_1", "build_create_ui_btn_create");
    ui.click("m_pBtnBuilding_up", [this] {
        // Must be read before closeUI, since data and the page view belong to the dialog that is
        // being closed.
        const BuildingPlot plot{data.position, chosen()};
        closeUI();
        if (plot.kind) openPage(plot);
    });
    if (PageView* view = pages()) view->setPageFunction([this](PageView&) { onPageMove(); });
}

void CCreateNewBuildingUI::initData(const BuildingPlot& plot)
{
    m_kinds = buildings().getBuildable(plot.position);
    if (PageView* view = pages()) {
        view->removeAllPages();
        for (const int kind : m_kinds)
            if (const auto cell = makeCell<CNewBuildingCell>()) {
                cell->show(kind);
                view->addPage(cell);
            }
        view->jumpToPage(0);
    }
    // Fills in the texts and the button for the first page, without relying on the jump to report
    // a page turn.
    onPageMove();
}

int CCreateNewBuildingUI::chosen()
{
    const PageView* view = pages();
    // A missing view or a negative page counts as page 0. If there are no kinds, that too is out
    // of range and the result is 0, which the button takes as no choice.
    const size_t page = view ? size_t(std::max(0, view->getCurrentPage())) : 0;
    return page < m_kinds.size() ? m_kinds[page] : 0;
}

void CCreateNewBuildingUI::onPageMove()
{
    const int kind = chosen();
    const auto* look = CClientBuildingConfigManager::singleton().getInfo(kind, 1);
    if (!look) return;
    ui.text("m_pTextOne", look->descrip_tid);
    showCounts(ui, kind);
    ui.allow("m_pBtnBuilding_up", !isLocked(kind));
}
