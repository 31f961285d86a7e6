/*
 * Sorts a request by its id: it is looked up in a fixed table of message ids, and a hit means yes.
 * The mailbox operation is the one exception, because a single id there covers several operations,
 * so its frame is decoded and the operation decides. The many includes are there only for the
 * message types whose ids fill the table. Nothing is changed or remembered between calls, apart
 * from the table itself, which is built once.
 */
#include "Protocol/FreeOrders.h"

#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/City/BankMsg.h"
#include "Protocol/City/ScienceMsg.h"
#include "Protocol/City/SkinMsg.h"
#include "Protocol/City/TrapMsg.h"
#include "Protocol/Events/AccumulationMsg.h"
#include "Protocol/Events/AnniversaryMsg.h"
#include "Protocol/Events/ChampionshipMsg.h"
#include "Protocol/Events/ConquestEraMsg.h"
#include "Protocol/Events/DailyRechargeMsg.h"
#include "Protocol/Events/DailySignMsg.h"
#include "Protocol/Events/KingRoadMsg.h"
#include "Protocol/Events/LuckyWheelMsg.h"
#include "Protocol/Events/NoviceRechargeMsg.h"
#include "Protocol/Events/RechargeSignMsg.h"
#include "Protocol/Events/ScienceGrowMsg.h"
#include "Protocol/Events/SecretBossMsg.h"
#include "Protocol/Events/SolomonMsg.h"
#include "Protocol/Events/SweetyActivityMsg.h"
#include "Protocol/Events/WeekCycleMsg.h"
#include "Protocol/Events/WishMasterMsg.h"
#include "Protocol/Family/WifeMsg.h"
#include "Protocol/League/LeagueGiftMsg.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/League/LeagueTechMsg.h"
#include "Protocol/Lord/HeroSoulMsg.h"
#include "Protocol/Lord/LordCatchMsg.h"
#include "Protocol/Lord/LordEquipMsg.h"
#include "Protocol/Map/PveMsg.h"
#include "Protocol/Social/FriendMsg.h"
#include "Protocol/Social/GroupChatMsg.h"
#include "Protocol/Social/InviteMsg.h"
#include "Protocol/Social/MailMsg.h"
#include "Protocol/Social/RedEnvelopesMsg.h"
#include "Protocol/Store/AccRebateMsg.h"
#include "Protocol/Store/GiftPackMsg.h"
#include "Protocol/Store/GroupBuyMsg.h"
#include "Protocol/Store/MonthCardMsg.h"
#include "Protocol/Store/SevenDayGiftMsg.h"
#include "Protocol/Store/WeeklyPassMsg.h"
#include "Protocol/Tasks/DailyTaskMsg.h"
#include "Protocol/Tasks/PlotTaskMsg.h"
#include "Protocol/Tasks/QuestMsg.h"
#include "Protocol/Wars/HolyPlaceMsg.h"
#include "Protocol/Wars/WorldBossMsg.h"

#include <algorithm>

// The frame is looked at only when the request is the mailbox operation, and it must then hold
// that very message. For other ids the answer depends on the number alone. An id that is not in
// the table gives false, so a new message counts as no free order until somebody adds it.
bool isFreeOrder(unsigned request, const char* frame)
{
    // Each entry makes a temporary message and takes the id from its default value, so the table
    // follows when an id changes in its header. Of the wish lamp's requests it lists 4453 and
    // 4455, but not 4451, so a wipe gives false. The order of the entries doesn't matter to the
    // search. Being static, the table is filled on the first call and kept.
    static const unsigned kOrders[] = {
        CMSG_ARMY_LOSS_REWARD_REQUEST{}.id,
        CMSG_DAILY_VIP_REWARD_REQUEST{}.id,
        CMSG_MICROPAYMENT_DAILY_REWARD_REQUEST{}.id,
        CMSG_NPC_REWARD_REQUEST{}.id,
        CMSG_RECEIVE_CITY_FUND_REWARD{}.id,
        CMSG_RECEIVE_CITY_LV_REWARD{}.id,
        CMSG_RECEIVE_FANS_REWARD{}.id,
        CMSG_RECEIVE_FIRST_BIND_REWARD{}.id,
        CMSG_RECEIVE_OLD_PLAYER_REWARD{}.id,
        CMSG_RECEIVE_REWARD_REQUEST{}.id,
        CMSG_RECEIVE_SIGN_ACTIVITY{}.id,
        CMSG_INVEST_CANCEL_REQUEST{}.id,
        CMSG_INVEST_EARN_REQUEST{}.id,
        CMSG_SCIENCE_CANCEL_STUDY_REQUEST{}.id,
        CMSG_CHANGE_SKIN_REQUEST{}.id,
        CMSG_TRAP_BUILD_CANCEL{}.id,
        CMSG_RECEIVE_ACCUMULATION_REWARD_REQUEST{}.id,
        CMSG_ANNIVERSARY_DONATE_REWARD_REQUEST{}.id,
        CMSG_ANNIVERSARY_SHARE_REWARD_REQUEST{}.id,
        CMSG_GAIN_EXP_REWARD_REQUEST{}.id,
        CMSG_CONQUEST_ERA_REWARD_REQUEST{}.id,
        CMSG_DAILY_RECHARGE_REWARD_REQUEST{}.id,
        CMSG_NEW_ONLINE_REWARD_REQUEST{}.id,
        CMSG_OPEN_VIP_BOX{}.id,
        CMSG_SIGN_REQUEST{}.id,
        CMSG_KING_ROAD_REWARD_REQUEST{}.id,
        CMSG_WHEEL_REWARD_REQUEST{}.id,
        CMSG_RECEIVE_RECHARG_REWARD{}.id,
        CMSG_CHARGE_DAILY_REWARD_REQUEST{}.id,
        CMSG_GET_ALL_SCIENCE_GROW_AWARD_REQUEST{}.id,
        CMSG_GET_SCIENCE_GROW_AWARD_REQUEST{}.id,
        CMSG_ATTACK_SECRET_BOSS_REQUEST{}.id,
        CMSG_ATTACK_SECRET_BOSS_TEN_REQUEST{}.id,
        CMSG_SOLOMON_CHOOSE_REWARD_REQUEST{}.id,
        CMSG_DESSERT_ACTION_RESET_REWARD_REQUEST{}.id,
        CMSG_WEEK_CYCLE_AWARD_REQUEST{}.id,
        CMSG_CHOOSE_WISHMASTER_REWARD_REQUEST{}.id,
        CMSG_GET_WISHMASTER_REWARD_REQUEST{}.id,
        CMSG_WIFE_GET_ACHIEVEMENT_AWARD_REQUEST{}.id,
        CMSG_WIFE_GET_DAILY_AWARD_REQUEST{}.id,
        CMSG_OPEN_LEAGUE_GIFT_INTEGRAL_REWARD_REQUEST{}.id,
        CMSG_RECEIVE_ALL_LEAGUE_GIFT_REQUEST{}.id,
        CMSG_RECEIVE_LEAGUE_GIFT_REQUEST{}.id,
        CMSG_APPLY_ENTER_LEAGUE{}.id,
        CMSG_APPLY_ENTER_LEAGUE_FAST{}.id,
        CMSG_CHANGE_LEAGUE_POSTION{}.id,
        CMSG_EXIT_LEAGUE{}.id,
        CMSG_HANDLE_APPLY_ENTER_LEAGUE{}.id,
        CMSG_HANDLE_INVITE_ENTER_LEAGUE{}.id,
        CMSG_KICK_MEMBER{}.id,
        CMSG_LEAGUE_DONATE_REWARD_REQUEST{}.id,
        CMSG_HERO_SOUL_EMBED{}.id,
        CMSG_LORD_EXECUTE_LORD_REQUEST{}.id,
        CMSG_LORD_RELEASE_LORD_REQUEST{}.id,
        CMSG_LORD_EQUIP_PUT{}.id,
        CMSG_LORD_PACKAGE_SET{}.id,
        CMSG_PVE_DAILY_REWARD_REQUEST{}.id,
        CMSG_FRIEND_ACCEPT_REQUEST{}.id,
        CMSG_FRIEND_APPLY_ADD_REQUEST{}.id,
        CMSG_FRIEND_DELETE_REQUEST{}.id,
        CMSG_GROUP_CHAT_CREATE_REQUEST{}.id,
        CMSG_FB_INVITE_REWARD_REQUEST{}.id,
        CMSG_INVITE_SCORE_REWARD_REQUEST{}.id,
        CMSG_RECEIVE_ACTIVITY_LUCKY_GIFT_REQUEST{}.id,
        CMSG_RECEIVE_ORDINARY_LUCKY_GIFT_REQUEST{}.id,
        CMSG_RECHARGE_GIFT_REWARD_REQUEST{}.id,
        CMSG_GIFTPACK_RECEIVE_FREE_REQUEST{}.id,
        CMSG_GROUP_GIFT_REWARD_REQUEST{}.id,
        CMSG_MONTH_CARD_REWARD_REQUEST{}.id,
        CMSG_RECEIVE_LUXURY_NEW_REWARD{}.id,
        CMSG_RECEIVE_LUXURY_REWARD{}.id,
        CMSG_SUPERCHAMPIONSHIP_REWARD_REQUEST{}.id,
        CMSG_DAILY_TASKS_REWARD_REQUEST{}.id,
        CMSG_PLOT_QUEST_COMPLETED_NEW{}.id,
        CMSG_PLOT_QUEST_RECEIVE_AWARD_NEW{}.id,
        CMSG_GAIN_REWARD_REQUEST{}.id,
        CMSG_HOLY_PLACE_ACTION_REWARD_REQUEST{}.id,
        CMSG_WORLD_BOSS_ACTION_REWARD_REQUEST{}.id,
    };
    // Serves twice: its default id is what the request is compared with, and on a match it takes
    // the decoded frame.
    CMSG_MAILBOX_MAIL_OPERATION mail;
    // The one mailbox operation that counts; the others share the id and give false.
    enum { kTakeGifts = 5 };
    // The order matters: getData has to fill mail before operation is read, and if it fails the
    // answer is false without a look at operation. As this line returns for the mailbox id in
    // either case, adding that id to kOrders would have no effect.
    if (request == mail.id) return getData(mail, frame) && mail.operation == kTakeGifts;
    // The number of hits turns into a bool: 0 is false, and 1 or more is true, so an id listed
    // twice would do no harm.
    return std::ranges::count(kOrders, request);
}
