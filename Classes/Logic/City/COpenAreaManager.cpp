/*
 * Keeps the number of open city areas and answers from it which areas and positions are open and
 * how many buildings of a kind may stand. Requests leave the number alone; it changes when the
 * server reports it. The base report only announces a change, while the answer to an opening also
 * announces the new area.
 */
#include "Logic/City/COpenAreaManager.h"

#include "App/AFAppEvent.h"
#include "Config/Building.h"
#include "Engine/Core/MadeHere.h"
#include "Protocol/City/BuildingMsg.h"

void COpenAreaManager::init()
{
    receive(&COpenAreaManager::onMsgSynBaseInfo, &COpenAreaManager::onMsgSynAreaOpend);
}

void COpenAreaManager::sendOpenAreaOpen(int area) const
{
    send(CMSG_OPEN_AREA_REQUEST{.areaId = int8_t(area)});
}

void COpenAreaManager::sendGoldOpenArea(int area) const
{
    send(CMSG_GOLD_OPEN_AREA_REQUEST{.areaId = int8_t(area)});
}

bool COpenAreaManager::isPositionOpened(int position) const
{
    return isAreaOpened(CBuildingAreaConfig::singleton().getOpenIndex(position));
}

const openArea* COpenAreaManager::getCurrentOpenConfig() const
{
    return CBuildingAreaConfig::singleton().getOpenArea(m_state.openCount);
}

int COpenAreaManager::getBuildMaxNum(int kind) const
{
    const openArea* row = getCurrentOpenConfig();
    int most = 0;
    // Without a row for this count, or an entry for the kind, the result stays 0.
    if (row)
        for (const auto& limit : row->res_build_num)
            if (limit.id == kind) most = limit.value; // the last one counts
    return most;
}

void COpenAreaManager::onMsgSynBaseInfo(const CMSG_BUILDING_BASE_INF& m)
{
    m_state.openCount = m.openAreas;
    areasChanged();
}

void COpenAreaManager::onMsgSynAreaOpend(const CMSG_OPEN_AREA_RETURN& m)
{
    // Stored before the signals, so that listeners who ask back already see the new area as open.
    m_state.openCount = m.openAreas;
    areasChanged();
    areaOpened(m.openAreas);
    raise("OpenArea");
    AFAppEvent::singleton().UnlockNewarea(m.openAreas);
}

MADE_HERE(COpenAreaManager);
