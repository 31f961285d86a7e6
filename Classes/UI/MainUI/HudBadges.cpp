// What waits behind the HUD's buttons, and those that show only then.
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/City/CWarDamageRecoupManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/League/CLeagueTechManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/League/LeagueHelpDataManager.h"
#include "Logic/Lord/LogicLordPrison.h"
#include "Logic/Lord/LogicLordSkill.h"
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
        (hasSkills ? LogicLordSkill::singleton().getLeftSkillNum() : 0);
}

static const HudBadge s_badges[] = {
    {"m_pTextLordTip", lordsNews},
    {"m_pTextCircle_2", [] { return HeroDataManager::singleton().getHeroTipNum(); }},
    {"m_pTextCircle",
     [] {
         const auto& league = LeagueDataManager::singleton();
         return helpsWanted() + league.getGiftTipNum() + CLeagueTechManager::singleton().getTipNum() +
             league.getBattleCount(0) + league.getUnreadInvites() + league.getPendingJoinRequests() +
             league.getNewBoardMessages();
     }},
    {"m_pTextBusinessTip", [] { return EventOperationsManager::singleton().getTipNum(); }},
    {"m_pTextFree_Help", helpsWanted},
};

static const HudSign s_isAttacked("m_pNodeEffectAlarm", 1088, [] {
    return LeagueDataManager::singleton().isBeAttack();
});
static const HudSign s_joinOne("m_pNodeEffectUnion", 8173, [] {
    return !LeagueDataManager::singleton().isSelfInLeague();
});

static const HudButton s_help(
    "m_playerFree_Help", [] { return helpsWanted() > 0; },
    [] { LeagueHelpDataManager::singleton().sendHelpAll(); });

static const HudButton s_prison(
    "m_pPanelBeCaught", [] { return LogicLordPrison::singleton().isHeld(); },
    [] { ScreenClasses::openOrTell("LordPrisonedDebuffUI"); });

static const HudButton s_damage(
    "m_pWarDamageRecoup", [] { return !CWarDamageRecoupManager::singleton().getItems().empty(); },
    [] { ScreenClasses::openOrTell("CWarDamageRecoupUI"); });
