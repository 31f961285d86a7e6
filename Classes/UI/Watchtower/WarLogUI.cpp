#include "UI/Watchtower/WarLogUI.h"

#include "Base/DateTime.h"
#include "Config/Image.h"
#include "Logic/Map/CWatchTowerManager.h"
#include "Logic/PlayerDisplay.h"
#include "UI/City/COpeatorBuilding.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/WhileThere.h"
#include "UI/Watchtower/CWatchTowerUI.h"

static const Opener s_log([](ScreenOpeners& open) {
    const auto show = [] { showUniqueDialog<WarLogUI>(); };
    open.listen(CWatchTowerManager::singleton().warLogCame, whileThere(show));
});
static const BuildingAction s_ask(61, [](auto&) { CWatchTowerManager::singleton().reqWarLog(); });

void WarLogCellUI::show(const FightRecordInfo& fight)
{
    // The first name is that of the player's side, whoever attacked.
    const std::string ownSide = getNameWithLeague(fight.attackerLeague, fight.attackerName);
    const std::string other = getNameWithLeague(fight.defenderLeague, fight.defenderName);
    const bool attacked = fight.isAttacker, attackerWon = bool(fight.attackerWon) == attacked;
    ui.text("m_pTextAtkName", own, attacked ? ownSide : other);
    ui.text("m_pTextDefName", own, attacked ? other : ownSide);
    ui.show("m_pImageWin_L", attackerWon);
    ui.show("m_pImageWin_R", !attackerWon);
    ui.text("m_pTextAtkWin", attackerWon ? "guild_warnote_win" : "guild_warnote_fail");
    ui.text("m_pTextDefWin", attackerWon ? "guild_warnote_fail" : "guild_warnote_win");
    ui.text("m_pTextTime", own, FormateDateFromNow(fight.time));
    const char* icon = attacked ? "war_record_icon_attack" : "war_record_icon_defend";
    ui.image("m_pImageAtk", CImagePathConfig::singleton().getPath(icon));
}

void WarLogUI::bindController()
{
    ui.localise("m_pTextInfo", "m_pTextDesc1", "m_pTextDesc2", "m_pTextDesc3");
}

void WarLogUI::initData(const NoData&)
{
    m_fights.clear();
    const auto& log = CWatchTowerManager::singleton().getWarLog();
    for (auto fight = log.rbegin(); fight != log.rend(); ++fight)
        m_fights.add<WarLogCellUI>(*fight);
    if (log.empty()) m_fights.add<CNoneCellText>("war_log_empty");
}
