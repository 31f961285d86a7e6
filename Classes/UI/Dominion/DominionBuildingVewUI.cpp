#include "UI/Dominion/DominionBuildingVewUI.h"

#include "Base/DateTime.h"
#include "Config/Client.h"
#include "Config/Lord.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/League/GarrisonManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Tip.h"
#include "UI/Dominion/DominionBuildingUI.h"
#include "UI/Dominion/DominionResCollectInfoUI.h"
#include "UI/Dominion/DominionResStoreUI.h"
#include "UI/Dominion/LeagueBuildingTexts.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Layouts/BarBelow.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/League/LeagueTexts.h"
#include "UI/Map/MapWays.h"
#include "UI/March/HeroMarchCell.h"
#include "UI/March/MarchStart.h"

using Forts = CDominionBuildingManager;

// Cells

void DominionBuildingViewTextCell::show(const std::pair<std::string, std::string>& line)
{
    ui.text("m_pTextTitle", "guild_text", line.first);
    ui.text("m_pTextValue", "guild_text", line.second);
}

void DominionBuildingViewPlayerCell::show(const LeagueBuildQueueInfo& army, bool isOpen, bool canWithdraw)
{
    ui.localise("m_pWithdrawBtn");
    ui.show("m_pLayer1");
    ui.hide("m_pLayer2");
    showHead(ui, "m_pHeadIcon", int(army.headId));
    ui.text("m_pTextName", own, getNameWithLeague(army.leagueShortName, army.playerName));
    ui.text("m_pTextArmyNum", own, army.armies.size());
    ui.show("m_pImageNormal", !isOpen);
    ui.show("m_pImageDrop", isOpen);
    ui.show("m_pWithdrawBtn", canWithdraw);
}

void DominionBuildingViewPlayerCell::showFree(const char* text, bool isFull)
{
    ui.hide("m_pLayer1");
    ui.show("m_pLayer2");
    ui.text("m_pTiplab", text);
    ui.show("m_pLockImg", isFull);
    ui.show("m_pAddImg", !isFull);
}

// The screen

void DominionBuildingVewUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pDestoryBtn", "m_pViewBtn");
    ui.click("m_pViewBtn", [this] { onViewBtnClicked(); });
    ui.click("m_pDestoryBtn", [this] { onDestoryBtnClicked(); });
    ui.click("m_pCoordLab", [this] { goToPlace({0, m_building.posX, m_building.posY}); });
    const auto refresh = [this] { updatePageData(); };
    const auto refreshOwn = [this](int territory) {
        if (territory == m_building.territoryId) updatePageData();
    };
    listen(forts().detailCame, refreshOwn);
    listen(forts().storageCame, refresh);
    listen(forts().buildingsChanged, [this] { // somebody has put in more, or taken it out
        const auto* own = forts().getSelfBuildingInfo(m_building.territoryId);
        if (own && type() == Forts::kStorehouse && own->storedAmount != m_detail.storedAmount)
            requestRefreshData();
    });
    listen(leagues().left, [this] { closeUI(); });
    listen(KingdomMap::singleton().objectChanged, [this](const MapObject& object) {
        if (object.id == data) requestRefreshData();
    });
    listen(KingdomMap::singleton().objectGone, [this](const MapObject& object, KingdomMap::Gone) {
        if (object.id == data) closeUI();
    });
    listen(KingdomMap::singleton().queuesChanged, refresh); // his army may have arrived
    schedule(
        "building lines", [this](float) { showLines(); }, 1);
}

void DominionBuildingVewUI::initData(const int64_t& id)
{
    const MapObject* object = KingdomMap::singleton().getObjects().find(id);
    const auto* seen = object ? object->as<SLeagueBuildSynInfoBase>() : nullptr;
    for (const auto& [territory, known] : forts().getAllSelfBuildingInfo())
        if (!seen && int64_t(known.buildingId) == id) seen = &known;
    if (!seen) return closeUI();
    m_building = *seen;
    const auto* row = Alliance_territoryXml::singleton().getCellByKey(m_building.territoryId);
    const auto* look = Forts::getTerritorIconInfo(m_building.territoryId);
    if (look) ui.image("m_pIcon", look->icon);
    ui.text(
        "m_pTextName", "guild_text", getNameWithLeague(m_building.leagueShortName, row ? tr(row->name) : ""));
    ui.text("m_pCoordLab", "guild_dominion_place", m_building.posX, m_building.posY);
    for (const char* button : {"m_pDestoryBtn", "m_pViewBtn"})
        showBarBelow(ui, "m_pArmyItemList", button, isSelfBulding());
    ui.gray("m_pDestoryBtn", !forts().mayBuild());
    m_rows.clear();
    ui.text("m_pDestTip", "guild_none");
    m_detail = {};
    askServer(*this, [this] { requestRefreshData(); });
}

bool DominionBuildingVewUI::showStandingTower()
{
    const auto* own = forts().getSelfBuildingInfo(m_building.territoryId);
    if (!own || type() != Forts::kTower || !Forts::getBuildingState(*own, 0).isBuilt) return false;
    m_building = *own;
    m_detail = {
        .territoryId = own->territoryId,
        .valueRate = own->valueRate,
        .occupierLeagueId = own->occupierLeagueId};
    showPage();
    return true;
}

void DominionBuildingVewUI::requestRefreshData()
{
    if (showStandingTower()) return;
    const auto* own = forts().getSelfBuildingInfo(m_building.territoryId);
    forts().requestDetail(m_building.territoryId, m_building.posX, m_building.posY);
    if (own && type() == Forts::kStorehouse) forts().requestStorage(own->posX, own->posY);
    ui.await<CMSG_LEAGUE_BUILDING_DETAIL_RETURN>("m_pArmyItemList");
}

bool DominionBuildingVewUI::isSelfBulding() const
{
    return leagues().isSelfInLeague() && m_building.ownerLeagueId == leagues().getLeagueId();
}

bool DominionBuildingVewUI::isHeld(const Detail& detail) const
{
    if (!detail.occupierLeagueId) return isSelfBulding();
    return leagues().isSelfInLeague() && detail.occupierLeagueId == leagues().getLeagueId();
}

int DominionBuildingVewUI::type() const
{
    const auto* row = Alliance_territoryXml::singleton().getCellByKey(m_building.territoryId);
    return row ? row->building_type : 0;
}

void DominionBuildingVewUI::updatePageData()
{
    if (showStandingTower()) return;
    const Detail* detail = forts().getLeagueBuildingDetail(m_building.territoryId);
    if (!detail) return;
    m_building.buildingValue = detail->buildingValue, m_building.valueRate = detail->valueRate;
    m_building.stateTime = detail->stateTime, m_building.buildState = detail->buildState;
    m_building.strengthValue = detail->strengthValue, m_building.occupierLeagueId = detail->occupierLeagueId;
    m_building.storedAmount = detail->storedAmount;
    if (type() == Forts::kMine) m_building.collectSpeed = detail->secondAmount;
    m_detail = *detail;
    showPage();
}

void DominionBuildingVewUI::showPage()
{
    const auto state = Forts::getBuildingState(m_building, m_building.collectors.size());
    ui.text("m_pStateLab", getStateColorTid(state.buildingType, state.stateKind), tr(state.stateTid));
    showBuildingValue(ui, "m_pValueLab", m_building, state);
    m_rows.clear();
    for (const Line& line : describe(m_detail))
        m_rows.add<DominionBuildingViewTextCell>(line);
    initArmyInfo(m_detail);
}

void DominionBuildingVewUI::showLines() // once a second: some of them count
{
    if (!m_detail.territoryId) return; // not told yet
    const auto lines = describe(m_detail);
    size_t shown = 0;
    for (Widget* row : m_rows.view()->getItems()) {
        auto* cell = dynamic_cast<DominionBuildingViewTextCell*>(row);
        if (!cell) break;
        if (shown < lines.size()) cell->show(lines[shown]);
        ++shown;
    }
    if (shown != lines.size()) showPage(), requestRefreshData(); // it is finished, or taken
}

std::vector<DominionBuildingVewUI::Line> DominionBuildingVewUI::describe(const Detail& detail) const
{
    std::vector<Line> lines;
    const auto* row = Alliance_territoryXml::singleton().getCellByKey(m_building.territoryId);
    const auto state = Forts::getBuildingState(m_building, m_building.collectors.size());
    const int64_t value = Forts::getValueNow(m_building), most = row ? row->building_value_max : 0;
    const int64_t missing = state.stateKind == Forts::kIsOccupied ? value : most - value;
    if (detail.valueRate && missing > 0)
        lines.emplace_back(
            tr("guild_building_view_left"),
            FormatTimeString(Forts::secondsFor(missing, detail.valueRate), 3));
    const bool hasDefenders = type() == Forts::kFort || state.isCanBuild();
    if (hasDefenders)
        lines.emplace_back(
            tr("guild_building_view_defenders"),
            getFormatCount(detail.defendingSoldiers) + " / " +
                getFormatCount(forts().getMaxDefendSoldierNum()));
    if (hasDefenders && detail.strengthValue)
        lines.emplace_back(tr("guild_building_view_strength"), FormateNumber(int64_t(detail.strengthValue)));
    if (type() == Forts::kStorehouse && state.isBuilt) {
        lines.emplace_back(tr("guild_building_view_stored"), getFormatCount(int64_t(detail.storedAmount)));
        lines.emplace_back(tr("guild_building_view_put_in"), getFormatCount(int64_t(detail.secondAmount)));
        for (const auto& [resource, amount] : forts().getStorage().contents)
            if (const auto* icon = CClientGlobalConfig::singleton().getUICommonIcon(resource);
                icon && amount && isSelfBulding())
                lines.emplace_back(tr(icon->tid), getFormatCount(amount));
    }
    if (type() == Forts::kMine && state.isBuilt) {
        const int64_t stock = Forts::getStockNow(m_building);
        lines.emplace_back(tr("guild_building_view_stock"), getFormatCount(stock));
        if (row && row->resource > stock)
            lines.emplace_back(tr("guild_building_view_collected"), getFormatCount(row->resource - stock));
        lines.emplace_back(
            tr("guild_building_view_speed"), getFormatCount(int64_t(detail.secondAmount) * 36));
    }
    return lines;
}

void DominionBuildingVewUI::initArmyInfo(const Detail& detail)
{
    const bool isOurs = isHeld(detail);
    auto armies = detail.queueList;
    const auto isOwn = [](const LeagueBuildQueueInfo& army) {
        return GetMainPlayer()->isSelf(army.playerId);
    };
    std::ranges::stable_partition(armies, isOwn);
    const bool isWorkedOn = Forts::getBuildingState(m_building, m_building.collectors.size()).isCanBuild();
    const bool mayWithdraw = isOurs && isSelfBulding() && type() == Forts::kFort && !isWorkedOn &&
        leagues().may(LeagueRight::SendDefendersHome);
    const bool isMined = isSelfBulding() && type() == Forts::kMine && !isWorkedOn;
    for (const auto& army : armies) {
        if (!isSelfBulding() && !isOurs) break; // others keep it to themselves
        if (isMined && !isOwn(army)) continue;  // everybody gathers for himself
        const bool isOnWay = isMined && findOwnMarch(army.marchQueueId);
        const bool isOpen = isMined || m_opened.contains(army.playerId);
        auto* cell = m_rows.add<DominionBuildingViewPlayerCell>(army, isOpen, mayWithdraw && !isOwn(army));
        if (!cell) continue;
        cell->ui.click("m_pLayer1", [this, isMined, id = army.playerId] {
            if (isMined) return void(showUniqueDialog<DominionResCollectInfoUI>(m_building.territoryId));
            if (!m_opened.erase(id)) m_opened.insert(id);
            updatePageData();
        });
        if (isOnWay) { // nothing to tell yet
            cell->ui.hide("m_pImageDrop");
            if (Widget* row = cell->ui.find(Name<Widget>("m_pLayer1"))) row->setTouchEnabled(false);
        }
        cell->ui.click("m_pWithdrawBtn", [this, army] { withdraw(army); });
        if (!isOpen) continue;
        m_rows.add<CBattleDetailHeroList>(army.armies);
        for (const auto& one : army.armies)
            m_rows.add<HeroMarchCell>(one);
    }
    const bool isOpenStore = type() == Forts::kStorehouse &&
        Forts::getBuildingState(m_building, m_building.collectors.size()).isBuilt;
    if (isOurs && (isOpenStore || std::ranges::none_of(armies, isOwn))) addFreePlace(detail);
    if (isOurs && type() == Forts::kStorehouse && forts().getStorage().total())
        if (auto* cell = m_rows.add<DominionBuildingViewPlayerCell>(LeagueBuildQueueInfo{}, false, false)) {
            cell->showFree("guild_building_view_act_tip_5");
            cell->ui.click("m_pLayer2", [territory = m_building.territoryId] {
                showUniqueDialog<DominionResStoreUI>({territory, DominionResStoreUI::TakeOut});
            });
        }
    const auto* look = Forts::getTerritorIconInfo(m_building.territoryId);
    ui.text("m_pDestTip", tip(), look ? tr(look->name) : "");
}

const char* DominionBuildingVewUI::tip() const
{
    const bool isTaken =
        m_building.occupierLeagueId == leagues().getLeagueId() && m_building.occupierLeagueId;
    if (!isSelfBulding())
        return isTaken ? "guild_building_view_building_tip_3" : "guild_building_view_building_tip_6";
    switch (Forts::getBuildingState(m_building, m_building.collectors.size()).stateKind) {
    case Forts::kIsRepaired: return "guild_building_view_building_tip_4";
    case Forts::kGrowsDefended: return "guild_building_view_building_tip_7";
    case Forts::kGrows: return "guild_building_view_building_tip_5";
    default: break;
    }
    return type() == Forts::kStorehouse ? "guild_building_view_building_tip_8"
        : type() == Forts::kMine        ? "guild_building_view_building_tip_1"
        : type() == Forts::kFort        ? "guild_building_view_building_tip_3"
                                        : "guild_none";
}

void DominionBuildingVewUI::addFreePlace(const Detail& detail)
{
    auto* cell = m_rows.add<DominionBuildingViewPlayerCell>(LeagueBuildQueueInfo{}, false, false);
    if (!cell) return;
    const auto state = Forts::getBuildingState(m_building, m_building.collectors.size());
    const bool isFull = (type() == Forts::kFort || state.isCanBuild()) &&
        detail.defendingSoldiers >= forts().getMaxDefendSoldierNum();
    const bool grows = state.stateKind == Forts::kGrows || state.stateKind == Forts::kGrowsDefended;
    cell->showFree(
        isFull                             ? "guild_building_view_act_lock"
            : grows                        ? "guild_building_view_act_tip_3"
            : type() == Forts::kStorehouse ? "guild_building_view_act_tip_4"
            : type() == Forts::kMine       ? "guild_building_view_act_tip_1"
                                           : "guild_building_view_act_tip_2",
        isFull);
    cell->ui.click(
        "m_pLayer2", [this, isFull] { isFull ? ScreenClasses::openOrTell("CLeagueTechUI") : onFreePlace(); });
}

void DominionBuildingVewUI::onFreePlace() const
{
    const auto* row = Alliance_territoryXml::singleton().getCellByKey(m_building.territoryId);
    if (!row) return;
    const auto state = Forts::getBuildingState(m_building, 0);
    if (type() == Forts::kStorehouse && state.isBuilt)
        return void(
            showUniqueDialog<DominionResStoreUI>({m_building.territoryId, DominionResStoreUI::Store}));
    if (type() == Forts::kMine && state.isBuilt &&
        CBuildingDataManager::singleton().getHighestLvl(kCastle) < row->unlock_level) {
        CMessageBoxMgr::singleton().showTip(
            {"guild_building_collect_lv_tip", row->unlock_level, tr(row->name)});
        return;
    }
    const Vec2 tile{float(m_building.posX), float(m_building.posY)};
    showQueueUI(
        {.marchType = kMarchDefendFort,
         .distance = KingdomMap::singleton().distanceFromMyCastle(tile),
         .sendCallback = [id = data, tile](auto& heroes, auto& soldiers, int) {
             KingdomMap::singleton().startDefend(kMarchDefendFort, id, queueOf(heroes, soldiers));
             goToPlace({0, tile});
         }});
}

void DominionBuildingVewUI::withdraw(const LeagueBuildQueueInfo& army) const
{
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"remove_queue_explain", army.playerName},
         .stands =
             [building = m_building.territoryId, army] {
                 const Detail* detail = forts().getLeagueBuildingDetail(building);
                 return detail && std::ranges::any_of(detail->queueList, [&](const auto& other) {
                            return other.playerId == army.playerId && other.marchQueueId == army.marchQueueId;
                        });
             },
         .buttonText = "guild_garrison_home"},
        [army, place = GarrisonKey::building(m_building.posX, m_building.posY)] {
            constexpr int kSoonMs = 500;
            if (!leagues().may(LeagueRight::SendDefendersHome))
                return showTip({.textId = "remove_queue_permissions"});
            LeagueBattleArmy other;
            other.playerId = int64_t(army.playerId), other.queueId = army.marchQueueId;
            GarrisonManager::singleton().sendHome(place, other);
            tellSentHome("remove_queue_complete", army.playerName, place, other);
            DelayCaller::callOnce(
                [] {
                    if (auto* screen = _getDialog()) screen->initData(screen->data);
                },
                kSoonMs, "league building");
        });
}

void DominionBuildingVewUI::onViewBtnClicked() const
{
    if (type() == Forts::kFort) return void(showUniqueDialog<DominionFortBuffUI>(m_building.territoryId));
    const auto* look = Forts::getTerritorIconInfo(m_building.territoryId);
    callHelpUI(type() == Forts::kMine ? "guild_building_view_building_tip_9" : look ? look->desc : "");
}

void DominionBuildingVewUI::onDestoryBtnClicked() const
{
    if (!forts().mayBuild()) return showTip({.textId = "guild_building_build_tips"});
    const auto* row = Alliance_territoryXml::singleton().getCellByKey(m_building.territoryId);
    const std::string name = row ? tr(row->name) : "";
    const auto demolish = [building = m_building] {
        forts().demolish(building.territoryId, building.posX, building.posY);
        if (auto* screen = _getDialog()) screen->closeUI();
    };
    auto& boxes = CMessageBoxMgr::singleton();
    const bool isFort = type() == Forts::kFort;
    const Stands stands([building = m_building] {
        const auto* present = forts().getSelfBuildingInfo(building.posX, building.posY);
        return forts().mayBuild() && present && present->territoryId == building.territoryId;
    });
    const ConfirmParam sure{
        .text =
            {isFort ? "guild_building_destory_confirm_tip_1" : "guild_building_destory_confirm_tip_2", name,
             name},
        .stands = stands,
        .buttonText = "guild_building_destory_btn"};
    if (!isFort) return void(boxes.showConfirm(sure, demolish));
    boxes.showConfirm( // a fort is worth two questions
        {.text = {"guild_building_destory_confirm_tip_3", name},
         .stands = stands,
         .buttonText = "guild_building_destory_btn"},
        [sure, demolish] {
            CMessageBoxMgr::singleton().showConfirm(sure, demolish, CMessageBoxMgr::Boxes::Another);
        });
}
