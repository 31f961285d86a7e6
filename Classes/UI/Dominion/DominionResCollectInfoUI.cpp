#include "UI/Dominion/DominionResCollectInfoUI.h"

#include "Logic/Dominion/CDominionBuildingManager.h"
#include "Logic/PlayerDisplay.h"

void DominionResCollectInfoUI::bindController()
{
    ui.localise("Text_7", "Text_8", "Text_9", "m_pOkBtn");
    ui.click("m_pOkBtn", [this] { closeUI(); });
    listen(forts().gatheringCame, [this] { refresh(); });
    schedule(
        "gathering", [this](float) { refresh(); }, 1);
}

void DominionResCollectInfoUI::initData(const int& territory)
{
    data = territory;
    const auto* row = Alliance_territoryXml::singleton().getCellByKey(territory);
    ui.text("m_pTextTitle", "guild_text", row ? tr(row->name) : "");
    refresh();
    if (const auto* mine = forts().getSelfBuildingInfo(territory))
        forts().requestCollectTime(mine->posX, mine->posY);
}

void DominionResCollectInfoUI::refresh()
{
    const auto* mine = forts().getSelfBuildingInfo(data);
    if (!mine) return closeUI(); // it was taken down
    const auto& gathering = forts().getGathering();
    ui.text("m_pLeftLab", own, getFormatCount(CDominionBuildingManager::getStockNow(*mine)));
    ui.text("m_pCollectedLab", own, getFormatCount(gathering.now()));
    ui.text("m_pSpeedLab", own, getFormatCount(gathering.perSec100 * 36));
}
