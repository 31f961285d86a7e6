// What waits behind the HUD's buttons, and those that show only then.
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/City/CWarDamageRecoupManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/League/CLeagueTechManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/League/LeagueHelpDataManager.h"
#include "Logic/Lord/LogicLordPrison.h"
#include "Logic/Lord/LogicLordSkill.h"
#include "Logic/PlayerUser.h"
#include "Logic/Task/LogicAchievement.h"
#include "Logic/Task/PlotTaskManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/MainUI/HudButtons.h"

static int helpsWanted()
{
    return LeagueHelpDataManager::singleton().getCountUnDeal();
}

static int lordsNews() // what he can claim, and points for new skills
{
    constexpr int kLordFunction = 4;
    const bool hasSkills = PlotTaskManager::singleton().isMainUIFunctionUnlock(kLordFunction);
    return LogicAchievement::singleton().getAlreadyNum() +
        (hasSkills ? LogicLordSkill::singleton().getTipNum() : 0);
}

static const HudBadge s_badges[] = {
    {"m_pTextLordTip", lordsNews},
    {"m_pTextCircle_2", [] { return HeroDataManager::singleton().getHeroTipNum(); }},
    {"m_pTextCircle",
     [] {
         const auto& league = LeagueDataManager::singleton();
         if (league.isInBattleMap()) return league.getBattleCount(0);
         return helpsWanted() + league.getGiftTipNum() + CLeagueTechManager::singleton().getTipNum() +
             league.getBattleCount(0) + league.getUnreadInvites() + league.getPendingJoinRequests() +
             league.getNewBoardMessages();
     }},
    {"m_pTextBusinessTip", [] { return EventOperationsManager::singleton().getTipNum(); }},
    {"m_pTextFree_Help", helpsWanted},
};

template <int Effect>
static int always()
{
    return Effect;
}

static const HudSign s_signs[] = {
    {"m_pNodeEffectAlarm", [] { return LeagueDataManager::singleton().isBeAttack() ? 1088 : 0; }},
    {"m_pNodeEffectUnion", [] { return LeagueDataManager::singleton().isSelfInLeague() ? 0 : 8173; }},
    // Whoever never was in a league gets something for joining one.
    {"m_pNodeEffectUnion", [] { return GetMainPlayer()->getExtraAttr(kExtraLeague) ? 0 : 8006; }},
    // What is on sale, burns or is fought for glitters with its button.
    {"m_pNodeGoldBuy", always<8175>},
    {"m_pNodeGiftPack", always<1097>},
    {"m_pNodeCheapDay7Eff", always<8315>},
    {"m_pNodeGiftHour12Eff", always<8315>},
    {"m_pNodeEffect_contest", always<20013>},
    {"m_pImgFire", always<1131>},
};

static const HudButton s_help(
    "m_playerFree_Help", [] { return helpsWanted() > 0; },
    [] { LeagueHelpDataManager::singleton().sendHelpAll(); });

static const HudButton s_prison(
    "m_pPanelBeCaught", [] { return LogicLordPrison::singleton().isHeld(); },
    [] { ScreenClasses::openOrTell("LordPrisonedDebuffUI"); });

static const HudButton s_damage(
    "m_pWarDamageRecoup", [] { return !CWarDamageRecoupManager::singleton().getItems().empty(); },
    [] { ScreenClasses::openOrTell("CWarDamageRecoupUI"); });
