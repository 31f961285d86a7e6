// What waits behind the HUD's buttons, and those that show only then.
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/City/CWarDamageRecoupManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/League/CLeagueTechManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/League/LeagueHelpDataManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/MainUI/HudButtons.h"

static int helpsWanted()
{
    return LeagueHelpDataManager::singleton().getCountUnDeal();
}

static const HudBadge s_badges[] = {
    {"m_pTextCircle_2", [] { return HeroDataManager::singleton().getHeroTipNum(); }},
    {"m_pTextCircle",
     [] {
         const auto& league = LeagueDataManager::singleton();
         return helpsWanted() + league.getGiftTipNum() + CLeagueTechManager::singleton().getTipNum() +
             league.getBattleCount(0);
     }},
    {"m_pTextBusinessTip", [] { return EventOperationsManager::singleton().getTipNum(); }},
    {"m_pTextFree_Help", helpsWanted},
};

static const HudButton s_help(
    "m_playerFree_Help", [] { return helpsWanted() > 0; }, [] { LeagueHelpDataManager::singleton().sendHelpAll(); });

static const HudButton s_damage(
    "m_pWarDamageRecoup", [] { return !CWarDamageRecoupManager::singleton().getItems().empty(); },
    [] { ScreenClasses::openOrTell("CWarDamageRecoupUI"); });
