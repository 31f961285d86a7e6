// The player moves buildings: two places are exchanged at a time, the server hears of all of them at the end.
#include "Logic/CLoadingManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/COpenAreaManager.h"
#include "Logic/Tip.h"
#include "Protocol/City/BuildingMsg.h"

static constexpr size_t kMostSwaps = 1000; // that one message holds

void CBuildingDataManager::startEdit()
{
    m_state.edit = {.isOn = true, .before = m_state.buildings};
    cityChanged();
}

int CBuildingDataManager::placeOf(int serverPosition) const
{
    int position = serverPosition;
    for (const auto& [one, other] : m_state.edit.swaps)
        position = position == one ? other : position == other ? one : position;
    return position;
}

void CBuildingDataManager::putEditIndex(int position)
{
    auto& edit = m_state.edit;
    if (!CBuildingAreaConfig::singleton().isCanMove(position))
        return showTip({.textId = "build_move_ui_error"});
    if (edit.selected == position || !COpenAreaManager::singleton().isPositionOpened(position)) return;
    if (edit.selected < 0) {
        if (getBuilding(position)) edit.selected = position;
        if (getBuilding(position)) editSelected(position);
        return;
    }
    const int from = std::exchange(edit.selected, -1);
    auto moved = m_state.buildings.extract(from), other = m_state.buildings.extract(position);
    for (auto* each : {&moved, &other}) {
        if (each->empty()) continue;
        each->key() = each == &moved ? position : from;
        each->mapped().setIndex(each->key());
        m_state.buildings.insert(std::move(*each));
    }
    edit.swaps.emplace_back(from, position);
    buildingChanged(from);
    buildingChanged(position);
    if (edit.swaps.size() >= kMostSwaps) errorEdit();
}

void CBuildingDataManager::endEdit()
{
    CMSG_EXCHANGE_BUILDING_REQUEST request;
    for (const auto& [one, other] : m_state.edit.swaps)
        request.exchanges.push_back({int16_t(one), int16_t(other)});
    m_state.edit = {};
    if (!request.exchanges.empty()) {
        send(request);
        CLoadingManager::singleton().setGlobalLoading(
            CMSG_EXCHANGE_BUILDING_RETURN{}.id, CLoadingManager::kPatienceMs);
        restartEnds();
    }
    cityChanged();
}

void CBuildingDataManager::errorEdit()
{
    if (!m_state.edit.isOn) return;
    m_state.buildings = std::move(m_state.edit.before);
    m_state.edit = {};
    cityChanged();
}
