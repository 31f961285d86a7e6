#include "UI/Dominion/DominionResStoreUI.h"

#include "Base/DateTime.h"
#include "Config/Client.h"
#include "Config/Xml/League.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Dominion/CDominionBuildingManager.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/PlayerDisplay.h"
#include "Protocol/Map/MarchSpeed.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/ScreenOpeners.h"

void DominionResStoreCell::show(int resource)
{
    const auto* icon = CClientGlobalConfig::singleton().getUICommonIcon(resource);
    if (!icon) return;
    ui.image("m_pImageIcon", icon->Image);
    ui.text("m_pTextName", icon->tid);
}

void DominionResStoreCell::showAmounts(int64_t from, int64_t there)
{
    const int64_t more = amount.amount();
    ui.text("m_pTopResLab", own, FormateNumber(from - more));
    ui.text(
        "m_pBtmResLab", more ? "guild_building_view_res_2" : "guild_building_view_res", FormateNumber(there),
        FormateNumber(more));
}

void DominionResStoreUI::bindController()
{
    ui.click("m_pOpBtn", [this] { onClickTrade(); });
    for (int resource = kFirst; resource < kFirst + kKinds; ++resource)
        if (auto* cell = m_list.add<DominionResStoreCell>(resource)) {
            cell->changed = [this] { onChosen(); };
            m_cells.push_back(cell);
        }
    listen(forts().storageCame, [this] {
        m_isTold = true;
        updateData();
    });
    listen(forts().buildingsChanged, [this] {
        if (!findStorehouse()) closeUI();
    });
}

const SLeagueBuildSynInfoBase* DominionResStoreUI::findStorehouse() const
{
    return forts().getSelfBuildingInfo(data.first);
}

void DominionResStoreUI::initData(const std::pair<int, int>&)
{
    const auto* building = findStorehouse();
    if (!building) return closeUI();
    const auto isUnderWay = [](const auto& march) { // an empty one on its way home is no hindrance
        return isOneOf(march.second.marchType, {kMarchStore, kMarchFetch});
    };
    if (std::ranges::any_of(KingdomMap::singleton().getOwnerMarches(), isUnderWay)) {
        CMessageBoxMgr::singleton().showTip("guild_building_warehouse_march_failed_tip");
        return closeUI();
    }
    ui.text(
        "m_pTextTitle",
        stores() ? "guild_building_view_deitail_title_3" : "guild_building_view_deitail_title_2");
    ui.text(
        "m_pTextTop", stores() ? "guild_building_view_store_my_res" : "guild_building_view_store_wh_res_2");
    ui.text(
        "m_pOpBtn", stores() ? "guild_building_view_store_store_btn" : "guild_building_view_store_take_btn");
    const Vec2 tile{float(building->posX), float(building->posY)};
    constexpr int kTradeSpeed = 12;
    // In tiles a second.
    const double speed = 0.5 * (1 + GetMainPlayer()->getEffectValue(kTradeSpeed) / 10'000.0);
    ui.text(
        "m_pTimeLab", own,
        FormatTimeString(int64_t(KingdomMap::singleton().distanceFromMyCastle(tile) / speed), 3));
    askServer(*this, [this, x = building->posX, y = building->posY] {
        if (!isRepeatedAsk()) m_isTold = false; // what he knows may be another storehouse's, or old
        updateData();
        forts().requestStorage(x, y);
        ui.await<CMSG_STOREHOUSE_INFO_RETURN>("m_pListView");
    });
}

DominionResStoreUI::Limits DominionResStoreUI::getLimits()
{
    const auto* row = Alliance_warehouseXml::singleton().getCellByKey(
        CBuildingDataManager::singleton().getHighestLvl(kCastle));
    return row ? Limits{row->resource_num, row->resource_max} : Limits{};
}

int64_t DominionResStoreUI::room() const
{
    const auto& storage = forts().getStorage();
    if (!m_isTold) return 0;
    if (!stores()) return storage.total();
    const Limits limits = getLimits();
    return std::max<int64_t>(0, std::min(limits.today - storage.storedToday, limits.total - storage.total()));
}

int64_t DominionResStoreUI::has(int resource, bool atHome) const
{
    if (atHome) return GetMainPlayer()->getValue(resource);
    return lookUp(forts().getStorage().contents, resource, 0);
}

int64_t DominionResStoreUI::chosen() const
{
    int64_t all = 0;
    for (const auto* cell : m_cells)
        all += cell->amount.amount();
    return all;
}

void DominionResStoreUI::updateData()
{
    const Limits limits = getLimits();
    const auto& storage = forts().getStorage();
    ui.show("m_pTodayLimitLab", stores() && m_isTold);
    ui.show("m_pTotalLimitLab", m_isTold);
    ui.text("m_pTodayLimitLab", own, FormateNumber(storage.storedToday), FormateNumber(limits.today));
    ui.text("m_pTotalLimitLab", own, FormateNumber(storage.total()), FormateNumber(limits.total));
    m_isLimiting = true;
    for (size_t i = 0; i < m_cells.size(); ++i) {
        auto& amount = m_cells[i]->amount;
        const int64_t most = std::min(room(), has(kFirst + int(i), stores()));
        amount.setSliderEnd(most); // the knobs of the others stay where they are
        const int64_t chosen = std::min(amount.amount(), most);
        amount.setRange(0, most);
        amount.set(chosen);
    }
    m_isLimiting = false;
    onChosen();
}

void DominionResStoreUI::onChosen() // what one kind takes, the others lack
{
    if (m_isLimiting) return;
    m_isLimiting = true;
    for (size_t i = 0; i < m_cells.size(); ++i) {
        const int resource = kFirst + int(i);
        auto& amount = m_cells[i]->amount;
        const int64_t left = std::max<int64_t>(0, room() - (chosen() - amount.amount()));
        amount.setRange(0, std::min(left, has(resource, stores())));
        m_cells[i]->showAmounts(has(resource, stores()), has(resource, !stores()));
    }
    m_isLimiting = false;
    ui.allow("m_pOpBtn", chosen() > 0);
}

void DominionResStoreUI::onClickTrade()
{
    const auto* building = findStorehouse();
    if (!building || !HeroQueueDataManager::singleton().canExpedition()) return;
    std::vector<NumberValue64> resources;
    for (size_t i = 0; i < m_cells.size(); ++i)
        if (const int64_t amount = m_cells[i]->amount.amount())
            resources.push_back({kFirst + int(i), amount});
    if (resources.empty()) return;
    if (stores())
        forts().store(building->posX, building->posY, resources);
    else
        forts().takeOut(building->posX, building->posY, resources);
    closeUI();
}

static const Opener s_refused([](ScreenOpeners& open) {
    open.listen(forts().storeRefused, [](const char* why) { CMessageBoxMgr::singleton().showTip(why); });
});
