#include "UI/Building/CNewBuildingDetail.h"

#include "Base/DateTime.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Tutorial/CTaskGuideManager.h"
#include "UI/Building/BuildingGains.h"
#include "UI/Building/BuildingRequirements.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Growth/JobView.h"

#include <set>

static void closeOpenScreen()
{
    if (auto* screen = CNewBuildingDetail::_getDialog()) screen->closeUI();
}

namespace {
// What a level lacked when the player came to it. It lives in the screen's layout.
struct FirstNeeds final : Node {
    std::pair<int, int> level;   // and before it its kind
    std::set<size_t> areMissing; // counted from the list's end: a builder may leave its beginning
};
} // namespace

// What he gets while he looks keeps its place, or the next row would slip under his finger.
static std::vector<SNeed> missingFirst(Node* root, std::pair<int, int> level, std::vector<SNeed> needs)
{
    if (!root) return needs;
    static constexpr const char* kName = "first needs";
    auto* seen = static_cast<FirstNeeds*>(root->getChildByName(kName));
    if (!seen) {
        const auto node = make<FirstNeeds>();
        node->setName(kName);
        root->addChild(node);
        seen = node.get();
    }
    const bool isNew = std::exchange(seen->level, level) != level;
    if (isNew) seen->areMissing.clear();
    std::vector<SNeed> first, others;
    size_t left = needs.size();
    for (SNeed& need : needs) {
        if (isNew && !need.isMet()) seen->areMissing.insert(left);
        (seen->areMissing.contains(left--) ? first : others).push_back(std::move(need));
    }
    std::ranges::move(others, std::back_inserter(first));
    return first;
}

std::vector<SNeed> showOrder(Controls& ui, int kind, const LevelUpInfo& level)
{
    auto needs = missingFirst(ui.reader.FindRoot(), {kind, level.level}, needsOf(kind, level));
    ui.text("Text_2", "build_up_ui_up_time2", FormatTimeString(unsigned(secondsFor(level)), 3));
    ui.text(
        "m_pTextTitmeTotal", "build_up_ui_up_time1", FormatTimeString(unsigned(level.requirement_time), 3));
    ui.show("m_pTextTitmeTotal", secondsFor(level) < level.requirement_time);
    const auto comes = [](const SNeed& need) { return need.isMet() || need.canBuy; };
    const auto isBought = [&](const SNeed& need) { return need.isInPrice || comes(need); };
    ui.gray("m_pBtnBuildonce", !std::ranges::all_of(needs, comes)); // they still lead to what is missing
    ui.gray("m_pBtnBuildnow", !std::ranges::all_of(needs, isBought));
    const bool isNew = level.level <= 1;
    ui.text("m_pTextBuildonce", isNew ? "build_create_ui_btn_create" : "build_up_ui_btn_up");
    ui.text("m_pTextBuildnow", isNew ? "build_create_ui_btn_create_once" : "build_up_ui_btn_up_once");
    showGold(ui, "m_pTextBuildgoldnum", buildings().goldToBuild(level));
    return needs;
}

void CNewBuildingDetail::bindController()
{
    ui.localise("m_pTextBuildType", "m_pTextBuildPossess");
    ui.click("m_pBtnBuildonce", [this] { onClickConfirm(); });
    ui.click("m_pBtnBuildnow", [this] { onClickByGem(); });
}

void CNewBuildingDetail::initData(const BuildingPlot& plot)
{
    if (const CMainCityBuilding* building = buildings().getBuilding(plot.position))
        data.kind = building->getBuildTpye();
    follow(*this, [this] { refreshDetailUI(); });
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
    const auto& looks = CClientBuildingConfigManager::singleton();
    const auto* look = looks.getInfo(data.kind, level + 1);
    if (!look) look = looks.getInfo(data.kind, level);             // it looks no different then
    if (!next || !look || level >= kHonourLevel) return closeUI(); // honour has a screen of its own
    ui.text("m_pTextBuildTitle", "build_up_ui_title_build_name", tr(look->name_tid));
    m_picture.show(*look);
    for (const char* part : {"m_pImgArrow", "m_pImgNext", "Text_8"})
        ui.show(part, level > 0);
    ui.plain("m_pTextBuildlevel", level ? std::to_string(level) : tr("build_create_ui_lv"));
    ui.plain("Text_8", std::to_string(level + 1));
    const auto needs = showOrder(ui, data.kind, *next);
    refill<BuildingCellWiget>(m_needs, needs);
    const auto stopsHim = [](const SNeed& need) { return !need.isMet() && !need.canBuy && need.go; };
    m_missing = size_t(std::ranges::find_if(needs, stopsHim) - needs.begin());
    refill<CBuildingDescriptionCell>(m_gains, gainsOf(data.kind, level));
}

void CNewBuildingDetail::getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found)
{
    if (name != "m_pBtnBuildonce" || m_missing >= m_needs.size())
        return IUniqueDialog::getWidgetAsync(name, found);
    const Widget* row = m_needs.view()->getItems()[m_missing];
    found(dynamic_cast<const BuildingCellWiget&>(*row).ui.reader.FindWidget("m_pBtnBuildlist"));
}

void CNewBuildingDetail::onClickConfirm()
{
    if (const LevelUpInfo* next = getLevelUpInfo()) orderLevel(data, *next, closeOpenScreen);
}

void CNewBuildingDetail::onClickByGem()
{
    const LevelUpInfo* next = getLevelUpInfo();
    if (!next) return;
    orderForGold(data, *next, [level = getLevel()] {
        CTaskGuideManager::singleton().closeTaskGuide(); // it pointed at the other way
        if (!level) closeOpenScreen();                   // else the next one may follow
    });
}
