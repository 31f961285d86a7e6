#include "UI/Building/CreateTrapUI.h"

#include "Config/Building.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Soldier/CTrapManager.h"
#include "UI/Building/CreateTrapPageDetailUI.h"
#include "UI/City/COpeatorBuilding.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Growth/JobView.h"

static void speedUp()
{
    const int workshop = CBuildingDataManager::singleton().getHighestLvlBuidingIndex(kTrapWorkshop);
    constexpr int kFinishForGold = 20;
    if (hasSpeedUpItem(SpeedUpTarget::Traps))
        ScreenClasses::openOrTell("CItemSpeedUpUI", SpeedUpTarget{workshop, SpeedUpTarget::Traps});
    else
        COpeatorBuilding::singleton().command(kFinishForGold, workshop);
}

void CreateTrapNormalCell::bindController()
{
    ui.localise("m_pButtonup");
    ui.click("m_pButtonup", speedUp);
    setClickFunction([this](Widget&) {
        if (traps().getRemainTime() < 1) showUniqueDialog<CreateTrapPageDetailUI>(m_trap);
    });
}

void CreateTrapNormalCell::show(const TrapConfig* trap)
{
    m_trap = trap->id;
    const bool isLocked = trap->sort_id > CTrapManager::getCreateMaxSortId();
    const bool isMade = traps().isTrapCreating(m_trap) && traps().getRemainTime() > 0;
    ui.image("m_pImageIcon", trap->pitfall_icon);
    ui.gray("m_pImageIcon", isLocked);
    ui.text("m_pTextName", "build_ui_pitfall_name", tr(trap->pitfall_name));
    ui.text("m_pTextOwn", "build_ui_pitfall_single_num", getFormatCount(traps().getTrapNum(m_trap)));
    ui.text("m_pTextInfo", "build_ui_pitfall_make_unlock", CTrapManager::getBuildingLvlByTrapId(m_trap));
    ui.show("m_pTextInfo", isLocked);
    ui.show("m_pButtonNext", !isLocked && traps().getRemainTime() < 1);
    ui.show("m_pLayerBuilding_1", isMade);
    if (isMade) showJob(ui, "LoadingBar_1", "m_pTextTime", "build_ui_pitfall_make_time", traps().job());
    setTouchEnabled(!isLocked);
}

void CreateTrapUI::bindController()
{
    ui.localise("m_pTextInfo");
    follow(*this, [this] { initList(); });
    const auto& kinds = CTrapConfigManager::singleton().getAll();
    const auto newest = kinds.find(CTrapManager::getCreateMaxSortId());
    if (newest != kinds.end()) m_traps.scrollBy(float(std::distance(kinds.begin(), newest)));
}

void CreateTrapUI::initList()
{
    std::vector<const TrapConfig*> kinds;
    for (const auto& [sortId, trap] : CTrapConfigManager::singleton().getAll())
        kinds.push_back(&trap);
    refill<CreateTrapNormalCell>(m_traps, kinds);
    ui.text(
        "m_pTextCacpity", "build_ui_pitfall_sum", getFormatCount(traps().getAllTrapNum()),
        getFormatCount(CTrapManager::getConfigMaxCapacity()));
}
