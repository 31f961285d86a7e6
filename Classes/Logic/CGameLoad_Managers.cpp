// What the game consists of, in the order of making: as many rows a frame as it has time for. A new manager or table
// gets its place here.
#include "App/AFAppEvent.h"
#include "Base/WordFilters.h"
#include "Config/Activity.h"
#include "Config/Buff.h"
#include "Config/Building.h"
#include "Config/City.h"
#include "Config/Dominion.h"
#include "Config/Global.h"
#include "Config/Hero.h"
#include "Config/Item.h"
#include "Config/League.h"
#include "Config/Lord.h"
#include "Config/Mail.h"
#include "Config/Model.h"
#include "Config/Quest.h"
#include "Config/Research.h"
#include "Config/Shop.h"
#include "Config/Soul.h"
#include "Config/Xml/Achievement.h"
#include "Logic/Activity/AnniversaryManager.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Activity/COperationActivityManager.h"
#include "Logic/Activity/ChampionshipManager.h"
#include "Logic/Activity/CommonExchangeManager.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Activity/Games/CAskAnswerActivityManager.h"
#include "Logic/Activity/Games/CFlipCardManager.h"
#include "Logic/Activity/Games/LogicLuckyBox.h"
#include "Logic/Activity/Games/LogicLuckyStore.h"
#include "Logic/Activity/Games/LuckyLineManager.h"
#include "Logic/Activity/Games/LuckyWheelManager.h"
#include "Logic/Activity/Games/RuinsManager.h"
#include "Logic/Activity/Games/SolomonManager.h"
#include "Logic/Activity/Games/SweetyActivityManager.h"
#include "Logic/Activity/Games/WishMasterManager.h"
#include "Logic/Activity/Gifts/AccumulationManager.h"
#include "Logic/Activity/Gifts/C7DayskingRoadActivityManager.h"
#include "Logic/Activity/Gifts/CBeginnerSignManager.h"
#include "Logic/Activity/Gifts/CCastleRewardManager.h"
#include "Logic/Activity/Gifts/CConquestEraManager.h"
#include "Logic/Activity/Gifts/CDailySignManager.h"
#include "Logic/Activity/Gifts/FixTimeEnjoyManager.h"
#include "Logic/Activity/Gifts/LogicBeginnerSignkill.h"
#include "Logic/Activity/Gifts/LogicSevenDayGift.h"
#include "Logic/Activity/RushRankManager.h"
#include "Logic/Activity/Wars/CBlackKnightActivityManager.h"
#include "Logic/Activity/Wars/CMobilizationManager.h"
#include "Logic/Activity/Wars/COverlordActivityManager.h"
#include "Logic/Activity/Wars/CWorldBossActivityManager.h"
#include "Logic/Activity/Wars/HolyActivityManager.h"
#include "Logic/Activity/Wars/KingdomExpeditionManager.h"
#include "Logic/Activity/Wars/OverlordBuffWarManager.h"
#include "Logic/Activity/Wars/WarKingManager.h"
#include "Logic/Activity/WeekCycleActivityManager.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Battle/CBattleReport.h"
#include "Logic/Battle/LogicBattle.h"
#include "Logic/Battle/PVEManager.h"
#include "Logic/CGameLoad.h"
#include "Logic/CKeepLive.h"
#include "Logic/CMergeServerManager.h"
#include "Logic/CUserManager.h"
#include "Logic/Chat/CChatBubbleManager.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/Chat/GroupChatManager.h"
#include "Logic/Child/ChildDataManager.h"
#include "Logic/City/BuildingBuyResManager.h"
#include "Logic/City/CBankManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CBuildingFortressManager.h"
#include "Logic/City/CCityDurableManager.h"
#include "Logic/City/CCityPlusManager.h"
#include "Logic/City/COpenAreaManager.h"
#include "Logic/City/CTradeManager.h"
#include "Logic/City/CWarDamageRecoupManager.h"
#include "Logic/City/CWishPoolManager.h"
#include "Logic/City/CWorkerManger.h"
#include "Logic/City/NpcDialogManager.h"
#include "Logic/Dominion/CDominionBuildingManager.h"
#include "Logic/Dominion/CDominionMemberManager.h"
#include "Logic/Dominion/DominionInfomationManager.h"
#include "Logic/Dominion/LeagueDominionDataManager.h"
#include "Logic/Empire/CEmperorWarActivityManager.h"
#include "Logic/Empire/CEmpireRewardManager.h"
#include "Logic/Empire/COtherEmpireBattleManager.h"
#include "Logic/Empire/CWorldTrendManager.h"
#include "Logic/Friends/CRankManager.h"
#include "Logic/Friends/CRedEnvelopesManager.h"
#include "Logic/Friends/CSocialityManager.h"
#include "Logic/Friends/FriendsManager.h"
#include "Logic/Hero/CHideSoldierManager.h"
#include "Logic/Hero/CSoulManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/League/CLeagueTechManager.h"
#include "Logic/League/GarrisonManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/League/LeagueHelpDataManager.h"
#include "Logic/League/LeagueJoinTipManager.h"
#include "Logic/League/LeagueNewsManager.h"
#include "Logic/League/LeagueSearchManager.h"
#include "Logic/League/LeagueWarRecords.h"
#include "Logic/LogicAccount.h"
#include "Logic/Lord/LogicLordEquipment.h"
#include "Logic/Lord/LogicLordPrison.h"
#include "Logic/Lord/LogicLordSkill.h"
#include "Logic/Lord/LogicSkin.h"
#include "Logic/Mail/CMailManager.h"
#include "Logic/Map/BattleMapVisit.h"
#include "Logic/Map/CFavoriteManager.h"
#include "Logic/Map/CWatchTowerManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Map/LogicAnubis.h"
#include "Logic/NotifyMessage.h"
#include "Logic/Science/CScienceManager.h"
#include "Logic/Science/ScienceGrowManager.h"
#include "Logic/Soldier/CTrapManager.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Logic/Store/AccRebateManager.h"
#include "Logic/Store/CDailySmallGiftManager.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/CItemShopManager.h"
#include "Logic/Store/CNoviceRechargeManager.h"
#include "Logic/Store/COnlineRewardsVipManager.h"
#include "Logic/Store/CProductManager.h"
#include "Logic/Store/CRechargeFullManager.h"
#include "Logic/Store/CRechargeSignManager.h"
#include "Logic/Store/DailyRechargeManager.h"
#include "Logic/Store/DragonShopManager.h"
#include "Logic/Store/GroupBuyPrivilegeManager.h"
#include "Logic/Store/LogicWeeklyPass.h"
#include "Logic/Store/MonthCardManager.h"
#include "Logic/Store/PointMallManager.h"
#include "Logic/Store/PveShopManager.h"
#include "Logic/Store/VipShopManager.h"
#include "Logic/Store/WeeklyPrivilegeManager.h"
#include "Logic/Task/LogicAchievement.h"
#include "Logic/Task/LogicPowerTask.h"
#include "Logic/Task/PlotTaskManager.h"
#include "Logic/Task/TaskDataManager.h"
#include "Logic/Tutorial/CTaskGuideManager.h"
#include "Logic/Tutorial/CTutorialManager.h"
#include "Logic/UserDataDBManager.h"
#include "Logic/Wife/WifeDataManager.h"

template <class... Made>
static void make()
{
    (Made::singleton(), ...);
}
using Row = void (*)();

static constexpr Row kTables[] = {
    make<CVipCfg, CSystemMailConfig, CActivityIconConfig, CLordHeadConfig, CMailConfig, CModelConfig>,
    make<HeroConfig>,
    make<CBuffEffect>,
    make<ScienceConfig>,
    make<CDominionPlaceConfig>,
    make<CLeagueTechConfig>,
    make<CItemShopConfig, CBuildingFunctionConfig>,
    make<CClientBuildingConfigManager>,
    make<HeroSkillConfig>,
    make<CBuildingLevelUpConfig>,
    make<QuestConfig>,
    make<SoulConfig, CGlobalConfig>,
    make<CClientDropConfig>,
    make<AchievementXml>,
};

static constexpr Row kManagers[] = {
    make<ItemManager>,
    make<HeroDataManager, CSoulManager>,
    make<LogicNewSoldier>,
    make<CTrapManager>,
    make<HeroQueueDataManager>,
    make<CHideSoldierManager>,
    make<CKeepLive, CKeyWords, CScienceManager, CUserManager>,
    make<QueueConfig>,
    make<KingdomMap, CBuildingDataManager>,
    make<BuildingBuyResManager>,
    make<CWorkerManger>,
    make<COpenAreaManager>,
    make<CCityDurableManager>,
    make<CCityPlusManager>,
    make<CFavoriteManager>,
    make<CWatchTowerManager>,
    make<LogicAnubis, COperationActivityManager>,
    make<CWorldTrendManager, CEmperorWarActivityManager>,
    make<LogicSkin>,
    make<NpcDialogManager>,
    make<CBankManager>,
    make<CBuildingFortressManager>,
    make<CTradeManager>,
    make<CWarDamageRecoupManager>,
    make<CWishPoolManager>,
    make<PlotTaskManager, TaskDataManager, CTutorialManager, CTaskGuideManager>,
    make<LogicAchievement, LogicPowerTask>,
    make<AFAppEvent, LogicAccount, NotifyMessage, UserDataDBManager, CMergeServerManager>,
    make<WifeDataManager, ChildDataManager>,
    make<CChatBubbleManager, ChatManager, GroupChatManager, CMailManager>,
    [] { // of this login's account
        ChatManager::singleton().loadLocalData();
        GroupChatManager::singleton().loadLocalData();
        CMailManager::singleton().loadLocalData();
    },
    make<FriendsManager, CSocialityManager, CRankManager, CRedEnvelopesManager>,
    make<CItemShopManager>,
    make<PVEManager, LogicBattle, CBattleReport>,
    make<LogicLordEquipment>,
    make<LogicLordSkill>,
    make<LogicLordPrison>,
    make<CProductManager, CGiftPackManager, LogicWeeklyPass, MonthCardManager>,
    make<DailyRechargeManager, CRechargeSignManager, CNoviceRechargeManager, CRechargeFullManager>,
    make<WeeklyPrivilegeManager, GroupBuyPrivilegeManager, PointMallManager>,
    make<DragonShopManager, PveShopManager, VipShopManager>,
    make<COnlineRewardsVipManager, CDailySmallGiftManager, AccRebateManager>,
    make<LeagueDataManager>,
    make<LeagueDominionDataManager>,
    make<CDominionMemberManager>,
    make<CDominionBuildingManager>,
    make<DominionInfomationManager>,
    make<CEmpireBattleManager, COtherEmpireBattleManager, CEmpireRewardManager>,
    make<LeagueSearchManager>,
    make<LeagueNewsManager>,
    make<GarrisonManager>,
    make<LeagueWarRecords>,
    make<LeagueHelpDataManager, CLeagueTechManager>,
    make<LeagueJoinTipManager>,
    make<CActivityManager, EventOperationsManager>,
    make<CWorldBossActivityManager>,
    make<KingdomExpeditionManager>,
    make<CMobilizationManager, WarKingManager>,
    make<ChampionshipManager, RuinsManager, WishMasterManager>,
    make<ScienceGrowManager>,
    make<CDailySignManager, CBeginnerSignManager, CCastleRewardManager, FixTimeEnjoyManager>,
    make<LogicBeginnerSignkill>,
    make<LogicLuckyBox, LogicLuckyStore, LogicSevenDayGift, LogicSevenDayGiftNew, AnniversaryManager>,
    make<CFlipCardManager, LuckyLineManager, SolomonManager, SweetyActivityManager>,
    make<LuckyWheelManager, AccumulationManager, WeekCycleActivityManager, CommonExchangeManager>,
    make<C7DayskingRoadActivityManager, RushRankManager, CAskAnswerActivityManager>,
    make<HolyActivityManager, CConquestEraManager>,
    make<BattleMapVisit, COverlordActivityManager, OverlordBuffWarManager, CBlackKnightActivityManager>,
};

bool CGameLoad::makeTables(int row)
{
    kTables[row]();
    return size_t(row) + 1 < std::size(kTables);
}

bool CGameLoad::makeManagers(int row)
{
    kManagers[row]();
    return size_t(row) + 1 < std::size(kManagers);
}
