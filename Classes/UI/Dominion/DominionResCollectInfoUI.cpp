#include "UI/Dominion/DominionResCollectInfoUI.h"

#include "Logic/Dominion/CDominionBuildingManager.h"
#include "Logic/PlayerDisplay.h"

static CDominionBuildingManager& buildings()
{
    return CDominionBuildingManager::singleton();
}

void DominionResCollectInfoUI::bindController()
{
    ui.localise("Text_7", "Text_8", "Text_9", "m_pOkBtn");
    ui.click("m_pOkBtn", [this] { closeUI(); });
    listen(buildings().gatheringCame, [this] { refresh(); });
    schedule(
        "gathering", [this](float) { refresh(); }, 1);
}

void DominionResCollectInfoUI::initData(const int& territory)
{
    data = territory;
    const auto* row = Alliance_territoryXml::singleton().getCellByKey(territory);
    ui.text("m_pTextTitle", "guild_text", row ? tr(row->name) : "");
    refresh();
    if (const auto* mine = buildings().getSelfBuildingInfo(territory))
        buildings().requestCollectTime(mine->posX, mine->posY);
}

void DominionResCollectInfoUI::refresh()
{
    const auto* mine = buildings().getSelfBuildingInfo(data);
    if (!mine) return closeUI(); // it was taken down
    const auto& gathering = buildings().getGathering();
    ui.text("m_pLeftLab", own, getFormatCount(CDominionBuildingManager::getStockNow(*mine)));
    ui.text("m_pCollectedLab", own, getFormatCount(gathering.now()));
    ui.text("m_pSpeedLab", own, getFormatCount(gathering.perSec100 * 36));
}
