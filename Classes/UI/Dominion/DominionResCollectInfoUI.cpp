#include "UI/Dominion/DominionResCollectInfoUI.h"

#include "Logic/City/CCityPlusManager.h"
#include "Logic/Dominion/CDominionBuildingManager.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/Follow.h"

void DominionResCollectInfoUI::bindController()
{
    ui.localise("Text_7", "Text_8", "Text_9", "m_pOkBtn");
    ui.click("m_pOkBtn", [this] { closeUI(); });
    listen(CCityPlusManager::singleton().bonusesChanged, [this](int) { ask(); }); // he may gather faster now
}

void DominionResCollectInfoUI::initData(const int& territory)
{
    data = territory;
    const auto* row = Alliance_territoryXml::singleton().getCellByKey(territory);
    ui.text("m_pTextTitle", "guild_text", row ? tr(row->name) : "");
    follow(*this, [this] { refresh(); });
    ask();
}

void DominionResCollectInfoUI::ask()
{
    if (const auto* mine = forts().getSelfBuildingInfo(data))
        forts().requestCollectTime(mine->posX, mine->posY);
}

void DominionResCollectInfoUI::refresh()
{
    const auto* mine = forts().getSelfBuildingInfo(data);
    if (!mine) return closeUI(); // it was taken down
    const auto& gathering = forts().getGathering();
    auto known = *mine;
    if (const auto* detail = forts().getLeagueBuildingDetail(data)) { // it knows how fast it empties
        known.storedAmount = detail->storedAmount, known.collectSpeed = detail->secondAmount;
        known.stateTime = detail->stateTime;
    }
    ui.text("m_pLeftLab", own, getFormatCount(CDominionBuildingManager::getStockNow(known)));
    ui.text("m_pCollectedLab", own, getFormatCount(gathering.now()));
    ui.text("m_pSpeedLab", own, getFormatCount(gathering.perSec100 * 36));
}
