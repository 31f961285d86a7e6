// The player moves buildings: two places are exchanged at a time, the server hears of all of them at the end.
#include "Logic/CLoadingManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/COpenAreaManager.h"
#include "Logic/Tip.h"
#include "Protocol/City/BuildingMsg.h"

static constexpr size_t kMostSwaps = 1000; // that one message holds

// Any selection and swaps left from an earlier round are dropped here, so placeOf and errorEdit
// see just the swaps of this round.
void CBuildingDataManager::startEdit()
{
    m_state.edit = {.isOn = true};
    cityChanged();
}

// Replays the swaps in the order they were made. With (3,5) and then (5,8), the server's 3 goes to
// 5 and on to 8, its 5 ends at 3 and its 8 at 5.
int CBuildingDataManager::placeOf(int serverPosition) const
{
    int position = serverPosition;
    for (const auto& [one, other] : m_state.edit.swaps)
        position = position == one ? other : position == other ? one : position;
    return position;
}

static void exchange(std::map<int, CMainCityBuilding>& buildings, int one, int other)
{
    // Both nodes are taken out before one is put back, so both keys are free and no insert can
    // meet an occupied place. An empty plot gives an empty node, and then the other building just
    // moves.
    auto first = buildings.extract(one), second = buildings.extract(other);
    for (auto* each : {&first, &second}) {
        if (each->empty()) continue;
        each->key() = each == &first ? other : one;
        each->mapped().setIndex(each->key());
        buildings.insert(std::move(*each));
    }
}

void CBuildingDataManager::putEditIndex(int position)
{
    auto& edit = m_state.edit;
    if (!CBuildingAreaConfig::singleton().isCanMove(position))
        return showTip({.textId = "build_move_ui_error"});
    if (edit.selected == position || !COpenAreaManager::singleton().isPositionOpened(position)) return;
    // The first tap has to hit a building, an empty plot selects nothing. The second may hit
    // either.
    if (edit.selected < 0) {
        if (getBuilding(position)) edit.selected = position;
        if (getBuilding(position)) editSelected(position);
        return;
    }
    const int from = std::exchange(edit.selected, -1);
    exchange(m_state.buildings, from, position);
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
        // The ends of works are kept by position, and the buildings now stand at others.
        restartEnds();
    }
    cityChanged();
}

void CBuildingDataManager::errorEdit()
{
    if (!m_state.edit.isOn) return;
    // Backwards, since each swap began from what the one before it had left. After (3,5) and
    // (5,8), undoing (3,5) first would put the wrong buildings back.
    for (auto swap = m_state.edit.swaps.rbegin(); swap != m_state.edit.swaps.rend(); ++swap)
        exchange(m_state.buildings, swap->first, swap->second); // and what was finished meanwhile stays so
    m_state.edit = {};
    cityChanged();
}
