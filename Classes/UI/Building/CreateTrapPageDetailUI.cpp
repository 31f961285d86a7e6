#include "UI/Building/CreateTrapPageDetailUI.h"

#include "Base/DateTime.h"
#include "Config/Building.h"
#include "Engine/Core/KeyValueStore.h"
#include "Logic/City/BuildingBuyResManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Soldier/CTrapManager.h"
#include "UI/City/COpeatorBuilding.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/Growth/ResourceNeeds.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"

static constexpr struct {
    int resource;
    const char* text;
} kCosts[] = {
    {kAttrWood, "m_pTextWood"},
    {kAttrFood, "m_pTextFood"},
    {kAttrIron, "m_pTextmithril"},
    {kAttrSilver, "m_pTextCrystal"}};

static void showTrap(Controls& ui, const TrapConfig& trap)
{
    ui.text("m_pTextName", "build_ui_pitfall_name", tr(trap.pitfall_name));
    ui.text("m_pTextInfo", "build_ui_pitfall_text", tr(trap.pitfall_text));
    ui.text("m_pTextOwn", "build_ui_pitfall_single_num", getFormatCount(traps().getTrapNum(trap.id)));
    ui.text(
        "m_pTextCacpity", "build_ui_pitfall_sum", getFormatCount(traps().getAllTrapNum()),
        getFormatCount(CTrapManager::getConfigMaxCapacity()));
    ui.show("m_pBtnRemove", traps().getTrapNum(trap.id) > 0);
}

static std::string lastTrapKey() // that he made, on this device
{
    return GetMainPlayer()->getKey("strLastCreateIndex");
}

static bool isBusy()
{
    return traps().getRemainTime() > 0;
}

// CreateTrapPageDetailUI

void CreateTrapPageDetailUI::bindController()
{
    ui.localise("m_pTextPutbuilding", "m_pTextRemove");
    ui.text("m_pTextBuildnow", "build_ui_pitfall_btn_1");
    ui.text("m_pTextBuildonce", "build_ui_pitfall_btn_2");
    ui.hide("m_playerRemove_schedule");
    ui.click("m_pBtnBuild", [this] { onClickNormal(); });
    ui.click("m_pBtnBuild_now", [this] { onClickGold(); });
    ui.click("m_pBtnRemove", [this] {
        if (const TrapConfig* trap = m_pages.chosen()) destroyTraps(*trap);
    });
    ui.click("m_pBtnResourceBuy", [this] {
        for (const SNeed& need : needsOfResources(costs()))
            if (!need.isMet()) return need.go();
    });
    join(CUserManager::singleton(), static_cast<IUserListener*>(this));
    listen(traps().trapsChanged, [this] {
        if (isBusy()) {
            closeUI();
            showUniqueDialog<CreateTrapPageSpeedUI>();
            return;
        }
        const int64_t chosen = m_count.amount();
        refreshUI();
        if (chosen) m_count.set(chosen);
    });
}

void CreateTrapPageDetailUI::initData(const int& trap)
{
    if (isBusy()) { // someone asks for the workshop, whatever it does
        closeUI();
        showUniqueDialog<CreateTrapPageSpeedUI>();
        return;
    }
    const int last = KeyValueStore::singleton().getInt(lastTrapKey(), CTrapManager::getCreateMaxTrapId());
    m_pages.fill(trap ? trap : last);
    refreshUI();
}

void CreateTrapPageDetailUI::refreshUI()
{
    const TrapConfig* trap = m_pages.chosen();
    m_pages.showArrows();
    if (!trap) return;
    showTrap(ui, *trap);
    const bool isLocked = trap->sort_id > CTrapManager::getCreateMaxSortId();
    ui.show("m_playerLockTip", isLocked);
    ui.show("m_playerHide", !isLocked);
    ui.text("m_pTextHide", "build_ui_pitfall_make_unlock", CTrapManager::getBuildingLvlByTrapId(trap->id));
    setSliderMaxNum();
    updateCosts();
}

void CreateTrapPageDetailUI::setSliderMaxNum()
{
    const TrapConfig& trap = *m_pages.chosen();
    int most = traps().getTrapMaxCapacity();
    const int level = CBuildingDataManager::singleton().getHighestLvl(kTrapWorkshop);
    if (const auto* workshop = CBuildingFunctionConfig::singleton().getTrapFunction(kTrapWorkshop, level))
        most = std::min(most, workshop->max_trap.get(trap.level));
    const int usual = traps().getDefaultNum();
    m_count.setRange(0, most);
    m_count.set(usual && usual <= most ? usual : most);
}

std::vector<NumberValue> CreateTrapPageDetailUI::costs() const
{
    std::vector<NumberValue> all;
    if (const TrapConfig* trap = m_pages.chosen())
        for (const auto& [resource, amount] : trap->cost)
            all.push_back({resource, int(std::min<int64_t>(amount * m_count.amount(), INT32_MAX))});
    return all;
}

int64_t CreateTrapPageDetailUI::getGold() const
{
    const TrapConfig* trap = m_pages.chosen();
    if (!trap) return 0;
    const int64_t seconds = CTrapManager::secondsFor(trap->id, int(m_count.amount()));
    const PlayerUser& player = *GetMainPlayer();
    return player.getResourceAndTimeCost(costs()) +
        player.getResourceAndTimeCost(std::vector<NumberValue64>{{100, seconds}});
}

void CreateTrapPageDetailUI::updateCosts()
{
    const TrapConfig* trap = m_pages.chosen();
    if (!trap) return;
    bool isEnough = true;
    for (const auto& [resource, text] : kCosts)
        ui.text(text, "build_ui_pitfall_res", 0);
    for (const auto& [id, amount] : costs())
        for (const auto& [resource, text] : kCosts) {
            if (resource != id) continue;
            const bool has = GetMainPlayer()->getResValue(id) >= amount;
            ui.text(
                text, has ? "build_ui_pitfall_res" : "build_ui_pitfall_res_red", getFormatValue(id, amount));
            isEnough &= has;
        }
    showGold(ui, "Text_6", getGold(), Nothing::IsNothing);
    ui.text(
        "m_pTextTime", "build_ui_pitfall_make_time",
        FormatTimeString(CTrapManager::secondsFor(trap->id, int(m_count.amount())), 3));
    const bool canMake = m_count.amount() > 0 && trap->sort_id <= CTrapManager::getCreateMaxSortId();
    ui.allow("m_pBtnBuild", canMake);
    ui.allow("m_pBtnBuild_now", canMake);
    ui.show("m_pBtnResourceBuy", !isEnough);
}

static bool hasRoom()
{
    const bool has = traps().getTrapMaxCapacity() > 0;
    if (!has) CSystemTip::showTid("build_pit_num_top");
    return has;
}

void CreateTrapPageDetailUI::onClickNormal()
{
    const TrapConfig* trap = m_pages.chosen();
    if (!trap || !hasRoom()) return;
    const int id = trap->id, count = int(m_count.amount());
    BuildingBuyResManager::singleton().pay(
        BuildingBuyResManager::MakeTraps, costs(), [id, count](auto boxes) {
            KeyValueStore::singleton().setInt(lastTrapKey(), id);
            traps().sendNormalCreate(id, count, std::move(boxes));
        });
}

void CreateTrapPageDetailUI::onClickGold()
{
    const TrapConfig* trap = m_pages.chosen();
    if (!trap || !hasRoom()) return;
    askToBuyAtOnce(
        [] { return _getDialog()->getGold(); }, whileOpen<CreateTrapPageDetailUI>(),
        [id = trap->id, count = int(m_count.amount())] {
            KeyValueStore::singleton().setInt(lastTrapKey(), id);
            traps().sendGlodCreate(id, count);
        });
}

// CreateTrapPageSpeedUI

void CreateTrapPageSpeedUI::bindController()
{
    ui.localise("m_pTextPutbuilding", "m_pTextRemove");
    ui.text("m_pTextBuildnow", "build_ui_pitfall_make_speed_gold");
    ui.text("m_pTextBuildonce", "build_ui_pitfall_make_speed_item");
    ui.hide("m_playerLockTip", "m_playerHide", "m_pBtnResourceBuy", "m_pTextTime", "m_pImgTime");
    ui.show("m_playerRemove_schedule");
    ui.click("m_pBtnBuild_now", [this] { onClickGold(); });
    ui.click("m_pBtnBuild", [] {
        ScreenClasses::openOrTell("CItemSpeedUpUI", SpeedUpTarget{kTrapWorkshop, SpeedUpTarget::Traps});
    });
    ui.click("m_pBtnRemove", [this] {
        if (const TrapConfig* trap = m_pages.chosen()) destroyTraps(*trap);
    });
    listen(traps().trapsChanged, [this] {
        if (!isBusy()) return closeUI();
        refreshUI();
        updateTimeUI();
    });
}

void CreateTrapPageSpeedUI::initData(const NoData&)
{
    if (!isBusy()) return closeUI();
    m_pages.fill(traps().getNowCreateId()); // another one would look like a wrong order
    refreshUI();
    updateTimeUI();
}

void CreateTrapPageSpeedUI::refreshUI()
{
    m_pages.showArrows();
    if (const TrapConfig* trap = m_pages.chosen()) showTrap(ui, *trap);
    if (const TrapConfig* made = CTrapConfigManager::singleton().getTrap(traps().getNowCreateId()))
        ui.text("m_pTextRemove_now", "build_ui_pitfall_make_speed_name", tr(made->pitfall_name));
}

void CreateTrapPageSpeedUI::updateTimeUI()
{
    showJob(ui, "m_pImgLoadingProgress", "m_pTextRemove_time", own, traps().job());
    const auto gold = [] {
        return GetMainPlayer()->getResourceAndTimeCost(
            std::vector<NumberValue64>{{100, traps().getRemainTime()}});
    };
    showGold(ui, "Text_6", gold());
    schedule(
        "end", [this, gold](float) { isBusy() ? showGold(ui, "Text_6", gold()) : closeUI(); }, 1);
}

void CreateTrapPageSpeedUI::onClickGold()
{
    askToFinishForGold(
        [] { return GetMainPlayer()->getSingleTimeCost(100, traps().getRemainTime()); },
        [] { return traps().job(); }, [] { traps().sendGoldSpeedUp(); });
}
