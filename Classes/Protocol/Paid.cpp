#include "Protocol/Paid.h"

#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Account/ServerNameMsg.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/City/BankMsg.h"
#include "Protocol/City/BuildingMsg.h"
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
#include "Protocol/Events/SolomonMsg.h"
#include "Protocol/Events/SweetyActivityMsg.h"
#include "Protocol/Family/ChildMsg.h"
#include "Protocol/Family/WifeMsg.h"
#include "Protocol/League/LeagueBossMsg.h"
#include "Protocol/League/LeagueBuildMsg.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/League/LeagueShopMsg.h"
#include "Protocol/League/LeagueTechMsg.h"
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
#include "Protocol/Social/RedEnvelopesMsg.h"
#include "Protocol/Store/CamelShopMsg.h"
#include "Protocol/Store/ItemShopMsg.h"
#include "Protocol/Store/PointMallMsg.h"
#include "Protocol/Store/VipShopMsg.h"
#include "Protocol/Store/WeeklyPassMsg.h"
#include "Protocol/Tasks/QuestMsg.h"
#include "Protocol/Wars/EmperorWarMsg.h"

#include <algorithm>

template <class Request, class Answer = void>
static constexpr PaidRequest paid()
{
    if constexpr (std::is_void_v<Answer>)
        return {Request{}.id, 0};
    else
        return {Request{}.id, Answer{}.id};
}

static const PaidRequest kPaid[] = {
    // Account
    paid<CMSG_CHANGE_NAME_REQUEST, CMSG_CHANGE_NAME_RETURN>(),
    paid<CMSG_CHANGE_SIGNATURE_REQUEST, CMSG_CHANGE_SIGNATURE_RETURN>(),
    paid<CMSG_CHANGE_AVATAR_REQUEST>(),
    paid<CMSG_USE_ITEM_AND_CHANGE_CHAT_BUBBLE>(),
    paid<CMSG_NPC_HELP_REQUEST, CMSG_NPC_HELP_RETURN>(),
    paid<CMSG_CHANGE_SERVER_FLAG_REQUEST>(),
    paid<CMSG_CHANGE_SERVER_NAME_REQUEST>(),
    paid<CMSG_BUY_ALIEN_REWARD_TIMES_REQUEST, CMSG_BUY_ALIEN_REWARD_TIMES_RETURN>(),
    paid<CMSG_BUY_MOBILIZATION_TASK_TIMES_REQUEST, CMSG_BUY_MOBILIZATION_TASK_TIMES_RETURN>(),
    // City
    paid<CMSG_INVEST_REQUEST, CMSG_INVEST_RETURN>(),
    paid<CMSG_BUILDING_OPERAT_REQUEST, CMSG_BUILDING_OPERAT_RETURN>(),
    paid<CMSG_EMPLOY_WORKER_REQUEST, CMSG_WORKER_INFO>(),
    paid<CMSG_GOLD_OPEN_AREA_REQUEST, CMSG_OPEN_AREA_RETURN>(),
    paid<CMSG_CITY_BUFF_USE>(),
    paid<CMSG_CITY_BUFF_GET_USE, CMSG_CITY_BUFF_GET_USE_RETURN>(),
    paid<CMSG_OUTFIRE_REQUEST, CMSG_SYN_CITYDEFENSE_FIRE>(),
    paid<CMSG_SCIENCE_GOLD_STUDY_REQUEST, CMSG_SCIENCE_OPERAT_RETURN>(),
    paid<CMSG_SCIENCE_NORMAL_STUDY_REQUEST, CMSG_SCIENCE_OPERAT_RETURN>(),
    paid<CMSG_SCIENCE_GOLD_SPEED, CMSG_SCIENCE_OPERAT_RETURN>(),
    paid<CMSG_SCIENCE_ITEM_SPEED, CMSG_SCIENCE_OPERAT_RETURN>(),
    paid<CMSG_SOLDIER_NORMAL_PRODUCE_REQUEST, CMSG_SOLDIER_NORMAL_PRODUCE_RETURN>(),
    paid<CMSG_SOLDIER_GOLD_PRODUCE_REQUEST, CMSG_SOLDIER_PRODUCE_OVER_RETURN>(),
    paid<CMSG_SOLDIER_GOLD_SPEED_PRODUCE_REQUEST, CMSG_SOLDIER_PRODUCE_OVER_RETURN>(),
    paid<CMSG_SOLDIER_ITEM_SPEED_PRODUCE_REQUEST, CMSG_SOLDIER_ITEM_SPEED_PRODUCE_RETURN>(),
    paid<CMSG_SOLDIER_NORMAL_CURE_REQUEST, CMSG_SOLDIER_NORMAL_CURE_RETURN>(),
    paid<CMSG_SOLDIER_GOLD_CURE_REQUEST, CMSG_SOLDIER_CURE_OVER_RETURN>(),
    paid<CMSG_SOLDIER_GOLD_SPEED_CURE_REQUEST, CMSG_SOLDIER_CURE_OVER_RETURN>(),
    paid<CMSG_SOLDIER_ITEM_SPEED_CURE_REQUEST, CMSG_SOLDIER_ITEM_SPEED_CURE_RETURN>(),
    paid<CMSG_TRAP_BUILD, CMSG_TRAP_CONSTRUCTOR_INFO>(),
    paid<CMSG_TRAP_GOLD_ACCELERATE, CMSG_TRAP_CONSTRUCTOR_INFO>(),
    paid<CMSG_TRAP_ITEM_ACCELERATE, CMSG_TRAP_ITEM_ACCELERATE_RETURN>(),
    paid<CMSG_WISHING, CMSG_WISHING_RETURN>(),
    paid<CMSG_FREE_WISHES, CMSG_FREE_WISHES_RETURN>(),
    // Events
    paid<CMSG_COMMON_EXCHAGE_GET_REWARD_REQUEST, CMSG_COMMON_EXCHAGE_GET_REWARD_RETURN>(),
    paid<CMSG_TREASURE_CARD_REFRESH_REQUEST, CMSG_TREASURE_CARD_REWARD_INFO_RETURN>(),
    paid<CMSG_TREASURE_CARD_GET_REWARD_REQUEST, CMSG_TREASURE_CARD_GET_REWARD_RETURN>(),
    paid<CMSG_LUCKY_LINE_OPEN_REQUEST, CMSG_LUCKY_LINE_OPEN_RETURN>(),
    paid<CMSG_WHEEL_TURN_REQUEST, CMSG_WHEEL_TURN_RETURN>(),
    paid<CMSG_APPEND_SIGN_REQUEST, CMSG_NEW_SYN_ONLINE_INFO>(),
    paid<CMSG_ANNIVERSARY_DONATE_REQUEST, CMSG_ANNIVERSARY_DONATE_RETURN>(),
    paid<CMSG_SOLOMON_ROLL_DICE_REQUEST, CMSG_SOLOMON_ROLL_DICE_RETURN>(),
    paid<CMSG_DESSERT_ACTION_GET_REWARD_REQUEST, CMSG_DESSERT_ACTION_GET_REWARD_RETURN>(),
    paid<CMSG_DESSERT_ACTION_RESET_ALL_REWARD_REQUEST, CMSG_DESSERT_ACTION_RESET_ALL_REWARD_RETURN>(),
    paid<CMSG_LUCKY_TURNTABLE_TURN_REQUEST, CMSG_LUCKY_TURNTABLE_TURN_RETURN>(),
    paid<CMSG_ACHIEVEMENT_RECEIVE_REWARD_REQUEST, CMSG_ACHIEVEMENT_RECEIVE_REWARD_RETURN>(),
    // Family
    paid<CMSG_WIFE_CHILD_MARRY_ACCEPT_REQUEST, CMSG_WIFE_CHILD_MARRY_ACCEPT_RETURN>(),
    paid<CMSG_WIFE_CHILD_STUDY_FREE_REQUEST, CMSG_WIFE_CHILD_STUDY_FREE_RETURN>(),
    paid<CMSG_WIFE_CHILD_STUDY_GOLD_REQUEST, CMSG_WIFE_CHILD_STUDY_GOLD_RETURN>(),
    paid<CMSG_WIFE_CHILD_EXERCISE_REQUEST, CMSG_WIFE_CHILD_EXERCISE_RETURN>(),
    paid<CMSG_WIFE_CHILD_NAME_REQUEST, CMSG_WIFE_CHILD_NAME_RETURN>(),
    paid<CMSG_WIFE_SEND_GIFT_REQUEST, CMSG_WIFE_SEND_GIFT_RETURN>(),
    paid<CMSG_WIFE_GOLD_ADD_COUNT_NEW_REQUEST, CMSG_WIFE_GOLD_ADD_COUNT_NEW_RETURN>(),
    paid<CMSG_WIFE_START_GAME_REQUEST, CMSG_WIFE_START_GAME_RETURN>(),
    paid<CMSG_WIFE_HUNTING_REQUEST, CMSG_WIFE_HUNTING_RETURN>(),
    paid<CMSG_WIFE_MODIFY_SCHEDULE_REQUEST, CMSG_WIFE_MODIFY_SCHEDULE_RETURN>(),
    paid<CMSG_WIFE_ADD_DATE_TIME_REQUEST, CMSG_WIFE_ADD_DATE_TIME_RETURN>(),
    paid<CMSG_WIFE_ADD_DATE_TIME_BY_GOLD_REQUEST, CMSG_WIFE_ADD_DATE_TIME_RETURN>(),
    paid<CMSG_WIFE_QUICK_FINISH_DATE_REQUEST, CMSG_WIFE_QUICK_FINISH_DATE_RETURN>(),
    // League
    paid<CMSG_STORE_RESOURCE_REQUEST, CMSG_STORE_RESOURCE_RETURN>(),
    paid<CMSG_LEAGUE_SHOP_BUY, CMSG_LEAGUE_SHOP_BUY_RETURN>(),
    paid<CMSG_REQUEST_BROADCAST_INVITE>(),
    paid<CMSG_MODIFY_LEAGUE_NUMBER_VALUE, CMSG_SYNC_LEAGUE_NUMBER_VALUE>(),
    paid<CMSG_MODIFY_LEAGUE_STRING_VALUE, CMSG_SYNC_LEAGUE_STRING_VALUE>(),
    paid<CMSG_LEAGUE_SCIENCE_DONATE_NEW_REQUEST, CMSG_LEAGUE_SCIENCE_DONATE_NEW_RETURN>(),
    paid<CMSG_DO_LEAGUE_DONATE_CRIT_NEW_REQUEST, CMSG_DO_LEAGUE_DONATE_CRIT_NEW_RETURN>(),
    paid<CMSG_CREATE_LEAGUE>(),
    paid<CMSG_LEAGUE_BOSS_ITEM_USE_REQUEST, CMSG_LEAGUE_BOSS_ITEM_USE_RETURN>(),
    // Lord
    paid<CMSG_LORD_MATERIAL_MERGE, CMSG_LORD_MATERIAL_MERGE_RETURN>(),
    paid<CMSG_LORD_MATERIAL_DECOMPOSE, CMSG_LORD_MATERIAL_DECOMPOSE_RETURN>(),
    paid<CMSG_LORD_GEM_MERGE, CMSG_LORD_GEM_MERGE_RETURN>(),
    paid<CMSG_LORD_GEM_PUT, CMSG_LORD_GEM_PUT_RETURN>(),
    paid<CMSG_HERO_SOLDIER_RECRUIT_REQUEST, CMSG_HERO_SOLDIER_RECRUIT_RETURN>(),
    paid<CMSG_HERO_SOUL_STRENGTHEN, CMSG_HERO_SOUL_STRENGTHEN_RESULT>(),
    paid<CMSG_LORD_EQUIP_NORMAL_AWAKE, CMSG_LORD_EQUIP_MERGE_SYN>(),
    paid<CMSG_LORD_EQUIP_NORMAL_MERGE, CMSG_LORD_EQUIP_MERGE_SYN>(),
    paid<CMSG_HERO_RECRUIT_HERO>(),
    paid<CMSG_HERO_UPGRADE_SKILL_LEVEL>(),
    paid<CMSG_HERO_USE_EXP_BALL>(),
    paid<CMSG_ITEM_USE>(),
    paid<CMSG_ITEM_USE_CHOOSE, CMSG_ITEM_USE_RESULT>(),
    paid<CMSG_ITEM_ADD_SOLDIER, CMSG_ITEM_ADD_SOLDIER_SUC>(),
    paid<CMSG_ITEM_SELL>(),
    paid<CMSG_LORD_EQUIP_GOLD_MERGE, CMSG_LORD_EQUIP_MERGE_SYN>(),
    paid<CMSG_LORD_EQUIP_GOLD_AWAKE, CMSG_LORD_EQUIP_MERGE_SYN>(),
    paid<CMSG_LORD_EQUIP_GOLD_SPEED_MERGE>(),
    paid<CMSG_LORD_EQUIP_ITEM_SPEED_MERGE, CMSG_LORD_EQUIP_MERGE_SYN>(),
    paid<CMSG_LORD_PACKAGE_ADD, CMSG_LORD_PACKAGE_ADD_RETURN>(),
    paid<CMSG_LORD_SKILL_UPGRADE_REQUEST, CMSG_LORD_SKILL_UPGRADE_RETURN>(),
    paid<CMSG_LORD_SKILL_USE_ACTIVE_REQUEST, CMSG_LORD_SKILL_USE_ACTIVE_RETURN>(),
    paid<CMSG_LORD_PAY_RANSOM_REQUEST, CMSG_LORD_PAY_RANSOM_RETURN>(),
    paid<CMSG_LORD_REWARD_LORD_REQUEST, CMSG_LORD_REWARD_LORD_RETURN>(),
    paid<CMSG_LORD_CATCH_USE_KEY_ITEM, CMSG_LORD_CATCH_USE_KEY_ITEM_RETURN>(),
    paid<CMSG_LORD_BACK_LORD_REQUEST, CMSG_LORD_BACK_LORD_RETURN>(),
    // Chat
    paid<CMSG_SEND_LUCKY_GIFT_REQUEST, CMSG_SEND_LUCKY_GIFT_RETURN>(),
    paid<CMSG_CHAT_SEND, CMSG_CHAT_SEND_RETURN>(), // with a horn
    // Shops
    paid<CMSG_CAMEL_SHOP_BUY_REQUEST, CMSG_CAMEL_SHOP_BUY_RETURN>(),
    paid<CMSG_ITEM_SHOP_BUY_REQUEST, CMSG_ITEM_SHOP_BUY_RETURN>(),
    paid<CMSG_BUY_REWARD_POINT_SHOP_ITEM_REQUEST, CMSG_BUY_REWARD_POINT_SHOP_ITEM_RETURN>(),
    paid<CMSG_CAMEL_SHOP_REFRESH_REQUEST, CMSG_SYS_CAMEL_SHOP_INFO>(),
    paid<CMSG_PVE_SHOP_BUY_REQUEST, CMSG_PVE_SHOP_BUY_RETURN>(),
    paid<CMSG_PVE_SHOP_REFRESH_REQUEST, CMSG_SYNC_PVE_SHOP_INFO>(),
    paid<CMSG_VIP_SHOP_BUY_REQUEST, CMSG_VIP_SHOP_BUY_RETURN>(),
    paid<CMSG_SUPERCHAMPIONSHIP_DONATE_REQUEST, CMSG_SUPERCHAMPIONSHIP_DONATE_RETURN>(),
    paid<CMSG_SUPERCHAMPIONSHIP_GOLD_UNLOCK_REQUEST, CMSG_SUPERCHAMPIONSHIP_GOLD_UNLOCK_RETURN>(),
    // Wars
    paid<CMSG_START_MARCH, CMSG_NOTIFY_OWNER_MARCH>(),
    paid<CMSG_MARCH_USE_ITEM>(),
    paid<CMSG_START_BUILDUP, CMSG_SYNC_OWNER_BUILDUP>(),
    paid<CMSG_MOVE_CASTLE>(),
    paid<CMSG_WORLD_BATTLE_NEW_SIGN_UP_REQUEST, CMSG_WORLD_BATTLE_NEW_SIGN_UP_RETURN>(),
};

const PaidRequest* findPaid(unsigned request)
{
    const auto* found = std::ranges::find(kPaid, request, &PaidRequest::request);
    return found == std::end(kPaid) ? nullptr : found;
}

bool isFree(unsigned request, const char* frame) // of a league's settings its flag and its names are paid
{
    using enum ELeagueAttrType;
    const auto isFreeSetting = [=](auto change) {
        if (request != change.id) return false;
        getData(change, frame);
        return change.attrType != BannerId && change.attrType != LeagueName && change.attrType != ShortName;
    };
    return isFreeSetting(CMSG_MODIFY_LEAGUE_NUMBER_VALUE{}) ||
        isFreeSetting(CMSG_MODIFY_LEAGUE_STRING_VALUE{});
}

bool tellsWhatIsLeft(unsigned message)
{
    static const unsigned kPurse[] = {
        CMSG_SYN_ATTRIBUTE_CHANGE{}.id, CMSG_SYN_EXTRA_ATTRIBUTE_CHANGE{}.id, CMSG_ITEM_INFO{}.id};
    return std::ranges::count(kPurse, message);
}

bool tellsWhyNot(unsigned message)
{
    static const unsigned kRefusals[] = {
        CMSG_SYSTEM_MESSAGE{}.id, CMSG_LEAGUE_ERROR{}.id, CMSG_NOTIFY_MODIFY_LEAGUE_VALUE_RESULT{}.id};
    return std::ranges::count(kRefusals, message);
}
