#include "Protocol/Paid.h"

#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Account/ServerNameMsg.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/City/BankMsg.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/City/BuildingOperation.h"
#include "Protocol/City/CityBuffMsg.h"
#include "Protocol/City/ScienceMsg.h"
#include "Protocol/City/SoldierMsg.h"
#include "Protocol/City/TrapMsg.h"
#include "Protocol/City/WishPoolMsg.h"
#include "Protocol/Events/AnniversaryMsg.h"
#include "Protocol/Events/CommonExchangeMsg.h"
#include "Protocol/Events/DailySignMsg.h"
#include "Protocol/Events/FlipCardMsg.h"
#include "Protocol/Events/LuckyBoxMsg.h"
#include "Protocol/Events/LuckyLineMsg.h"
#include "Protocol/Events/LuckyWheelMsg.h"
#include "Protocol/Events/OperationActivityMsg.h"
#include "Protocol/Events/SolomonMsg.h"
#include "Protocol/Events/SweetyActivityMsg.h"
#include "Protocol/Family/ChildMsg.h"
#include "Protocol/Family/WifeMsg.h"
#include "Protocol/League/LeagueBoardMsg.h"
#include "Protocol/League/LeagueBossMsg.h"
#include "Protocol/League/LeagueBuildMsg.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/League/LeagueShopMsg.h"
#include "Protocol/League/LeagueTechMsg.h"
#include "Protocol/League/MarketMsg.h"
#include "Protocol/Lord/HeroMsg.h"
#include "Protocol/Lord/HeroSoulMsg.h"
#include "Protocol/Lord/ItemMsg.h"
#include "Protocol/Lord/LordCatchMsg.h"
#include "Protocol/Lord/LordEquipMsg.h"
#include "Protocol/Lord/LordSkillMsg.h"
#include "Protocol/Map/BuildupMsg.h"
#include "Protocol/Map/MapMsg.h"
#include "Protocol/Map/MarchMsg.h"
#include "Protocol/Map/PveMsg.h"
#include "Protocol/Social/ChatMsg.h"
#include "Protocol/Social/GroupChatMsg.h"
#include "Protocol/Social/RedEnvelopesMsg.h"
#include "Protocol/Store/CamelShopMsg.h"
#include "Protocol/Store/ItemShopMsg.h"
#include "Protocol/Store/PointMallMsg.h"
#include "Protocol/Store/VipShopMsg.h"
#include "Protocol/Store/WeeklyPassMsg.h"
#include "Protocol/Tasks/QuestMsg.h"
#include "Protocol/Wars/EmperorWarMsg.h"
#include "Protocol/Wars/WorldBossMsg.h"

#include <algorithm>

static const unsigned kPaid[] = {
    // Account
    CMSG_CHANGE_NAME_REQUEST{}.id,
    CMSG_CHANGE_SIGNATURE_REQUEST{}.id,
    CMSG_CHANGE_AVATAR_REQUEST{}.id,
    CMSG_USE_ITEM_AND_CHANGE_CHAT_BUBBLE{}.id,
    CMSG_NPC_HELP_REQUEST{}.id,
    CMSG_CHANGE_SERVER_FLAG_REQUEST{}.id,
    CMSG_CHANGE_SERVER_NAME_REQUEST{}.id,
    CMSG_BUY_ALIEN_REWARD_TIMES_REQUEST{}.id,
    CMSG_BUY_MOBILIZATION_TASK_TIMES_REQUEST{}.id,
    // City
    CMSG_INVEST_REQUEST{}.id,
    CMSG_BUILDING_OPERAT_REQUEST{}.id,
    CMSG_EMPLOY_WORKER_REQUEST{}.id,
    CMSG_GOLD_OPEN_AREA_REQUEST{}.id,
    CMSG_CITY_BUFF_USE{}.id,
    CMSG_CITY_BUFF_GET_USE{}.id,
    CMSG_OUTFIRE_REQUEST{}.id,
    CMSG_SCIENCE_GOLD_STUDY_REQUEST{}.id,
    CMSG_SCIENCE_NORMAL_STUDY_REQUEST{}.id,
    CMSG_SCIENCE_GOLD_SPEED{}.id,
    CMSG_SCIENCE_ITEM_SPEED{}.id,
    CMSG_SOLDIER_NORMAL_PRODUCE_REQUEST{}.id,
    CMSG_SOLDIER_GOLD_PRODUCE_REQUEST{}.id,
    CMSG_SOLDIER_GOLD_SPEED_PRODUCE_REQUEST{}.id,
    CMSG_SOLDIER_ITEM_SPEED_PRODUCE_REQUEST{}.id,
    CMSG_SOLDIER_DISMISS_REQUEST{}.id,
    CMSG_SOLDIER_NORMAL_CURE_REQUEST{}.id,
    CMSG_SOLDIER_GOLD_CURE_REQUEST{}.id,
    CMSG_SOLDIER_GOLD_SPEED_CURE_REQUEST{}.id,
    CMSG_SOLDIER_ITEM_SPEED_CURE_REQUEST{}.id,
    CMSG_TRAP_BUILD{}.id,
    CMSG_TRAP_GOLD_ACCELERATE{}.id,
    CMSG_TRAP_ITEM_ACCELERATE{}.id,
    CMSG_TRAP_DESTROY{}.id,
    CMSG_WISHING{}.id,
    CMSG_FREE_WISHES{}.id,
    // Events
    CMSG_COMMON_EXCHAGE_GET_REWARD_REQUEST{}.id,
    CMSG_TREASURE_CARD_REFRESH_REQUEST{}.id,
    CMSG_TREASURE_CARD_GET_REWARD_REQUEST{}.id,
    CMSG_LUCKY_LINE_OPEN_REQUEST{}.id,
    CMSG_WHEEL_TURN_REQUEST{}.id,
    CMSG_APPEND_SIGN_REQUEST{}.id,
    CMSG_ANNIVERSARY_DONATE_REQUEST{}.id,
    CMSG_SOLOMON_ROLL_DICE_REQUEST{}.id,
    CMSG_DESSERT_ACTION_GET_REWARD_REQUEST{}.id,
    CMSG_DESSERT_ACTION_RESET_ALL_REWARD_REQUEST{}.id,
    CMSG_LUCKY_TURNTABLE_TURN_REQUEST{}.id,
    CMSG_LUCKY_TURNTABLE_TURN_NEW_SERVER_REQUEST{}.id,
    CMSG_ACHIEVEMENT_RECEIVE_REWARD_REQUEST{}.id,
    // Family
    CMSG_WIFE_CHILD_MARRY_ACCEPT_REQUEST{}.id,
    CMSG_WIFE_CHILD_STUDY_FREE_REQUEST{}.id,
    CMSG_WIFE_CHILD_STUDY_GOLD_REQUEST{}.id,
    CMSG_WIFE_CHILD_EXERCISE_REQUEST{}.id,
    CMSG_WIFE_CHILD_NAME_REQUEST{}.id,
    CMSG_WIFE_SEND_GIFT_REQUEST{}.id,
    CMSG_WIFE_GOLD_ADD_COUNT_NEW_REQUEST{}.id,
    CMSG_WIFE_START_GAME_REQUEST{}.id,
    CMSG_WIFE_HUNTING_REQUEST{}.id,
    CMSG_WIFE_MODIFY_SCHEDULE_REQUEST{}.id,
    CMSG_WIFE_ADD_DATE_TIME_REQUEST{}.id,
    CMSG_WIFE_ADD_DATE_TIME_BY_GOLD_REQUEST{}.id,
    CMSG_WIFE_QUICK_FINISH_DATE_REQUEST{}.id,
    // League
    CMSG_STORE_RESOURCE_REQUEST{}.id,
    CMSG_LEAGUE_SHOP_BUY{}.id,
    CMSG_REQUEST_BROADCAST_INVITE{}.id,
    CMSG_MODIFY_LEAGUE_NUMBER_VALUE{}.id,
    CMSG_MODIFY_LEAGUE_STRING_VALUE{}.id,
    CMSG_LEAGUE_SCIENCE_DONATE_NEW_REQUEST{}.id,
    CMSG_DO_LEAGUE_DONATE_CRIT_NEW_REQUEST{}.id,
    CMSG_CREATE_LEAGUE{}.id,
    CMSG_CHANGE_MEMBER_POWER{}.id, // one rank more
    CMSG_LEAGUE_BOSS_ITEM_USE_REQUEST{}.id,
    // Lord
    CMSG_LORD_MATERIAL_MERGE{}.id,
    CMSG_LORD_MATERIAL_DECOMPOSE{}.id,
    CMSG_LORD_GEM_MERGE{}.id,
    CMSG_LORD_GEM_DECOMPOSE{}.id,
    CMSG_LORD_GEM_PUT{}.id,
    CMSG_HERO_SOLDIER_RECRUIT_REQUEST{}.id,
    CMSG_HERO_SOUL_STRENGTHEN{}.id,
    CMSG_LORD_EQUIP_NORMAL_AWAKE{}.id,
    CMSG_LORD_EQUIP_NORMAL_MERGE{}.id,
    CMSG_HERO_RECRUIT_HERO{}.id,
    CMSG_HERO_UPGRADE_SKILL_LEVEL{}.id,
    CMSG_HERO_USE_EXP_BALL{}.id,
    CMSG_ITEM_USE{}.id,
    CMSG_ITEM_USE_CHOOSE{}.id,
    CMSG_ITEM_EQUIP_COMPLEX{}.id,
    CMSG_ITEM_ADD_SOLDIER{}.id,
    CMSG_ITEM_SELL{}.id,
    CMSG_LORD_EQUIP_GOLD_MERGE{}.id,
    CMSG_LORD_EQUIP_GOLD_AWAKE{}.id,
    CMSG_LORD_EQUIP_GOLD_SPEED_MERGE{}.id,
    CMSG_LORD_EQUIP_ITEM_SPEED_MERGE{}.id,
    CMSG_LORD_PACKAGE_ADD{}.id,
    CMSG_LORD_SKILL_UPGRADE_REQUEST{}.id,
    CMSG_LORD_SKILL_USE_ACTIVE_REQUEST{}.id,
    CMSG_LORD_PAY_RANSOM_REQUEST{}.id,
    CMSG_LORD_REWARD_LORD_REQUEST{}.id,
    CMSG_LORD_CATCH_USE_KEY_ITEM{}.id,
    CMSG_LORD_BACK_LORD_REQUEST{}.id,
    // Chat
    CMSG_SEND_LUCKY_GIFT_REQUEST{}.id,
    CMSG_CHAT_SEND{}.id, // with a horn
    CMSG_GROUP_CHAT_CREATE_REQUEST{}.id,
    // Shops
    CMSG_CAMEL_SHOP_BUY_REQUEST{}.id,
    CMSG_ITEM_SHOP_BUY_REQUEST{}.id,
    CMSG_BUY_REWARD_POINT_SHOP_ITEM_REQUEST{}.id,
    CMSG_CAMEL_SHOP_REFRESH_REQUEST{}.id,
    CMSG_PVE_SHOP_BUY_REQUEST{}.id,
    CMSG_PVE_SHOP_REFRESH_REQUEST{}.id,
    CMSG_VIP_SHOP_BUY_REQUEST{}.id,
    CMSG_SUPERCHAMPIONSHIP_DONATE_REQUEST{}.id,
    CMSG_SUPERCHAMPIONSHIP_GOLD_UNLOCK_REQUEST{}.id,
    // Wars
    CMSG_START_MARCH{}.id,
    CMSG_START_DEFEND{}.id,
    CMSG_DRIVE_CAMEL_REQUEST{}.id,
    CMSG_MARKET_SUPPORT{}.id,
    CMSG_MARCH_USE_ITEM{}.id,
    CMSG_START_BUILDUP{}.id,
    CMSG_JOIN_BUILDUP{}.id,
    CMSG_MOVE_CASTLE{}.id,
    CMSG_WORLD_BOSS_CHALLENGE_REQUEST{}.id,
    CMSG_WORLD_BATTLE_NEW_SIGN_UP_REQUEST{}.id,
};

static bool isFree(unsigned request, const char* frame) // one of a paid kind
{
    CMSG_BUILDING_OPERAT_REQUEST work;
    if (request == work.id && getData(work, frame))
        return BuildingOperation(work.operation) == BuildingOperation::Collect;
    using enum ELeagueAttrType;
    const auto isFreeSetting = [=](auto change) { // its flag and its names are paid
        if (request != change.id || !getData(change, frame)) return false;
        return change.attrType != BannerId && change.attrType != LeagueName && change.attrType != ShortName;
    };
    return isFreeSetting(CMSG_MODIFY_LEAGUE_NUMBER_VALUE{}) ||
        isFreeSetting(CMSG_MODIFY_LEAGUE_STRING_VALUE{});
}

bool costsSomething(unsigned request, const char* frame)
{
    return std::ranges::count(kPaid, request) && !isFree(request, frame);
}
