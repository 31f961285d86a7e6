#include "UI/Dominion/DominionResCollectInfoUI.h"

#include "Logic/City/CCityPlusManager.h"
#include "Logic/Dominion/CDominionBuildingManager.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/ScreenOpeners.h"

static constexpr int kGatheringBonus = 7; // a row of the bonus table

void DominionResCollectInfoUI::bindController()
{
    ui.localise("Text_7", "Text_8", "Text_9", "m_pTextBoost", "m_pOkBtn");
    ui.click("m_pBufBtn", [] { ScreenClasses::openOrTell("CCityPlusDetail", kGatheringBonus); });
    ui.click("m_pOkBtn", [this] { closeUI(); });
    listen(CCityPlusManager::singleton().bonusesChanged, [this](int) { ask(); }); // he may gather faster now
}

void DominionResCollectInfoUI::initData(const int& territory)
{
    const auto* row = Alliance_territoryXml::singleton().getCellByKey(territory);
    ui.text("m_pTextTitle", "guild_text", row ? tr(row->name) : "");
    follow(*this, [this] { refresh(); });
    askServer(*this, [this] { ask(); });
}

void DominionResCollectInfoUI::ask()
{
    const auto* mine = forts().getSelfBuildingInfo(data);
    if (!mine) return;
    forts().requestDetail(data, mine->posX, mine->posY);
    forts().requestCollectTime(mine->posX, mine->posY);
    ui.await<CMSG_LEAGUE_BUILD_COLLECT_TIME_RETURN>("m_pCollectedLab");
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
    const auto* row = Alliance_territoryXml::singleton().getCellByKey(data);
    const int64_t usual = row ? row->packing_rate : 0, speed = gathering.perSec100;
    ui.text(
        "m_pSpeedLab", own, getFormatCount(speed * 36), usual && usual < speed ? speed * 100 / usual : 100);
    for (const char* label : {"m_pCollectedLab", "m_pSpeedLab"}) // what is known may be another mine's
        ui.showNone(label, true, "m_pCollectedLab");
    const auto* boost = CCityPlusManager::singleton().getDataByCityPlusType(kGatheringBonus);
    ui.countdown("m_pBuffTimeLab", "map_march_time", boost ? boost->secondsLeft() : 0, {});
}
