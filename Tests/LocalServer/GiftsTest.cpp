// Gifts, boxes and goods are for those who have earned or paid them.
#include "Config/Xml/FlipCard.h"
#include "LocalServer/Lord/Bag.h"
#include "Net/Taps.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Events/ChampionshipMsg.h"
#include "Protocol/Events/CommonExchangeMsg.h"
#include "Protocol/Events/ConquestEraMsg.h"
#include "Protocol/Events/DailySignMsg.h"
#include "Protocol/Events/FlipCardMsg.h"
#include "Protocol/Events/KingRoadMsg.h"
#include "Protocol/Events/LuckyLineMsg.h"
#include "Protocol/Events/LuckyWheelMsg.h"
#include "Protocol/Events/NoviceRechargeMsg.h"
#include "Protocol/Events/RechargeSignMsg.h"
#include "Protocol/Events/ScienceGrowMsg.h"
#include "Protocol/Events/SecretBossMsg.h"
#include "Protocol/Events/SolomonMsg.h"
#include "Protocol/Events/SweetyActivityMsg.h"
#include "Protocol/Events/WeekCycleMsg.h"
#include "Protocol/Events/WishMasterMsg.h"
#include "Protocol/Map/PveMsg.h"
#include "Protocol/Store/CamelShopMsg.h"
#include "Protocol/Store/MonthCardMsg.h"
#include "Protocol/Store/PointMallMsg.h"
#include "Protocol/Store/SevenDayGiftMsg.h"
#include "Protocol/Store/VipShopMsg.h"
#include "Protocol/Store/WeeklyPassMsg.h"
#include "Tests/Directories.h"
#include "Tests/World.h"

namespace {
// Asks a server with a new player for gifts and goods, and checks how often he really gets them.
// The fixture puts its own server in the place of the one that World has, and the requests go
// there through MessageSubject. expectTimes() takes a list of wishes, asks for each several times
// and counts how often owned() differs afterwards. The wishes run on one account without a reset,
// so their order matters, both within a list and from one list to the next.
class Gifts : public World {
protected:
    Gifts()
    {
        Files::singleton().setResourceRoots({kSampleDir, kSampleDir + "resource/"});
        MessageSubject::singleton().setConnection(&own);
        own.enter();
    }
    // The message subject outlives this fixture, so it gets the other server back before own is
    // destroyed. Whatever problems own has noted by then fail the test.
    ~Gifts() override
    {
        EXPECT_EQ(own.problems(), "");
        MessageSubject::singleton().setConnection(&server);
    }
    std::map<int, int64_t> owned()
    {
        constexpr int kAttributes = 45;
        // Attributes and items share one map, with attributes under the keys 1 to 45. Items with a
        // count of zero are left out, so that an entry which merely came into being doesn't look
        // like a gain.
        std::map<int, int64_t> all;
        for (int attribute = 1; attribute <= kAttributes; ++attribute)
            all[attribute] = own.has(attribute);
        for (const auto& [id, count] : own.data<Bag>("Item").counts)
            if (count) all[id] = count;
        return all;
    }
    // Without a number at its end, a wish must change nothing at all, however often it is asked
    // for.
    struct Wish {
        const char* name;
        std::function<void()> ask;
        int times = 0; // that he gets it
    };
    // Sends nothing yet, but returns a function that does, with its own copy of the request. It
    // can be asked again and again, and later changes to the original don't reach it. Where a test
    // wants the request at once, it calls the result with a second pair of parentheses.
    template <class Request>
    static std::function<void()> send(Request request)
    {
        return [request] { // the game wouldn't ask so often
            Taps::singleton().aside([&] { MessageSubject::singleton().send(request); });
        };
    }
    // A try counts when anything in owned() has changed, up or down, so a purchase counts as well
    // as a gift. With three tries, an expected 1 means that the second and third brought nothing,
    // and an expected 2 that the third was refused.
    void expectTimes(const std::vector<Wish>& wishes, int asked = 3)
    {
        for (const Wish& wish : wishes) {
            int times = 0;
            for (int i = 0; i < asked; ++i) {
                const auto before = owned();
                wish.ask();
                times += owned() != before;
            }
            EXPECT_EQ(times, wish.times) << wish.name;
        }
    }
    LocalServer own{{}, LocalServer::Player::New};
};
} // namespace

TEST_F(Gifts, ComeOnceToThoseWhoEarnedThem)
{
    // The same request stands twice in the list below. It must fail while the player has done
    // nothing, and succeed once after the reward of the champion's week, so these lines can't
    // change places.
    CMSG_GAIN_REWARD_REQUEST_CHAMPIONSHIP levels{.rewardRound = 1};
    levels.claimFlags = {{1, 3}, {5, 3}};
    own.obey("/event 660 now");
    own.obey("/event 639 now");
    own.obey("/event 656 now");
    expectTimes({
        {"month card", send(CMSG_MONTH_CARD_REWARD_REQUEST{.cardId = 311})},
        {"seven days", send(CMSG_RECEIVE_LUXURY_REWARD{.day = 1})},
        {"seven days, the new ones", send(CMSG_RECEIVE_LUXURY_NEW_REWARD{.day = 1})},
        {"novice's recharge", send(CMSG_RECEIVE_RECHARG_REWARD{})},
        {"day of a recharge", send(CMSG_CHARGE_DAILY_SING_REQUEST{.day = 0})},
        {"all days of recharges", send(CMSG_CHARGE_DAILY_REWARD_REQUEST{})},
        {"king's road", send(CMSG_KING_ROAD_REWARD_REQUEST{.taskId = 1})},
        {"end of the road", send(CMSG_KING_ROAD_SCORE_REWARD_REQUEST{})},
        {"busy week", send(CMSG_WEEK_CYCLE_AWARD_REQUEST{.taskId = 1})},
        {"an age", send(CMSG_CONQUEST_ERA_REWARD_REQUEST{.eraId = 1, .rewardId = 601})},
        {"a castle's level", send(CMSG_RECEIVE_CITY_LV_REWARD{.rewardIndex = 1})},
        {"researches", send(CMSG_GET_SCIENCE_GROW_AWARD_REQUEST{.rewardLevel = 1, .rewardFlags = 3})},
        {"championship, before he has done anything", send(levels)},
        {"champion's week", send(CMSG_GAIN_EXP_REWARD_REQUEST{.week = 1}), 1},
        {"first level, which this brings", send(levels), 1},
        {"another week", send(CMSG_GAIN_EXP_REWARD_REQUEST{.week = 3})},
        {"gift for hunters", send(CMSG_RECEIVE_SIGN_ACTIVITY{}), 1},
        {"VIP's box", send(CMSG_DAILY_VIP_REWARD_REQUEST{}), 1},
        {"small box", send(CMSG_MICROPAYMENT_DAILY_REWARD_REQUEST{}), 1},
        {"lamp", send(CMSG_WIPE_WISHMASTER_REQUEST{}), 1},
        {"wish that nobody made", send(CMSG_GET_WISHMASTER_REWARD_REQUEST{})},
    });
}

TEST_F(Gifts, AreNotForThoseWhoCannotPay)
{
    constexpr int kGold = 1;
    own.obey("/event 628 now");
    // Sets the gold to exactly 100'000 whatever he had: with 500, for example, he earns 99'500.
    own.earn(kGold, 100'000 - own.has(kGold));
    expectTimes({
        {"exchange",
         send(CMSG_COMMON_EXCHAGE_GET_REWARD_REQUEST{.activityId = 628, .exchangeId = 1, .count = 1})},
        {"exchange of less than nothing",
         send(CMSG_COMMON_EXCHAGE_GET_REWARD_REQUEST{.activityId = 628, .exchangeId = 1, .count = -1})},
        {"free turn of the wheel", send(CMSG_WHEEL_TURN_REQUEST{.turns = 1, .wheelType = 1, .turnType = 1}),
         1},
    });
    // From here on he has no tokens, but spoons for two puddings, so three requests for a pudding
    // succeed twice.
    constexpr int kToken = 10701, kSpoon = 10502;
    own.data<Bag>("Item").counts.erase(kToken); // the wheel may have given some
    own.data<Bag>("Item").counts[kSpoon] = 2;   // for two of four puddings
    CMSG_DESSERT_ACTION_SET_REWARD_REQUEST menu;
    for (const int plate : {1, 2, 3, 4})
        menu.plates.push_back({.plateId = plate, .rewardId = 1});
    // The menu has to be set and cooked before the list below asks for the first pudding.
    send(menu)();
    send(CMSG_DESSERT_ACTION_COOKING_REQUEST{})();
    // The order counts here, too. The refused purchase of three goods of a week must not use up
    // what the week allows, since two single ones have to succeed after it.
    expectTimes({
        {"five free turns", send(CMSG_WHEEL_TURN_REQUEST{.turns = 5, .wheelType = 1, .turnType = 1})},
        {"cheaper turn", send(CMSG_WHEEL_TURN_REQUEST{.turns = 1, .wheelType = 1, .turnType = 2})},
        {"lucky line", send(CMSG_LUCKY_LINE_OPEN_REQUEST{.openCount = 1})},
        {"throw of the dice", send(CMSG_SOLOMON_ROLL_DICE_REQUEST{.useCoin = 1})},
        {"treasure card", send(CMSG_TREASURE_CARD_GET_REWARD_REQUEST{.position = 1})},
        {"pudding", send(CMSG_DESSERT_ACTION_GET_REWARD_REQUEST{}), 2},
        {"pack of the camel", send(CMSG_CAMEL_SHOP_BUY_REQUEST{.shopType = 2, .index = 3})},
        {"shelf that the camel hasn't", send(CMSG_CAMEL_SHOP_BUY_REQUEST{.shopType = 1, .index = 9})},
        {"good of a higher VIP", send(CMSG_VIP_SHOP_BUY_REQUEST{.shopId = 3907, .count = 1})},
        {"more than a week has", send(CMSG_VIP_SHOP_BUY_REQUEST{.shopId = 3902, .count = 3})},
        {"good of a week", send(CMSG_VIP_SHOP_BUY_REQUEST{.shopId = 3902, .count = 1}), 2},
        {"weekly pass", send(CMSG_SUPERCHAMPIONSHIP_DONATE_REQUEST{.actionId = 1, .count = 9})},
        {"all levels of the pass", send(CMSG_SUPERCHAMPIONSHIP_GOLD_UNLOCK_REQUEST{.actionId = 1}), 1},
        {"throw at a boss", send(CMSG_ATTACK_SECRET_BOSS_REQUEST{}), 1},
    });
    // Thirteen days go by, and each missed one can be made up for. One of them leaves owned() as
    // it was, so 12 of the 20 tries count, and the tries beyond the thirteenth find no day left.
    constexpr int kPassed = 12; // days since he came, and one that brings as much gold as it costs
    sleep((kPassed + 1) * 86'400);
    own.enter();
    expectTimes({{"missed day", send(CMSG_APPEND_SIGN_REQUEST{}), kPassed}}, 20);
    // Takes exactly what he has, so that no gold is left to pay for new cards.
    own.earn(kGold, -own.has(kGold));
    expectTimes({{"another board of cards", send(CMSG_TREASURE_CARD_REFRESH_REQUEST{})}});
}

TEST_F(Gifts, FollowEachMultiplierOfTheTreasureCards)
{
    constexpr int kTokens = 10701, kMultiplier = 2;
    // What the next answer must carry as its multiple; 1 as long as no multiplier has been drawn.
    int times = 1;
    MessageSubject::singleton().registerListener<CMSG_TREASURE_CARD_GET_REWARD_RETURN>(
        this, [&](const CMSG_TREASURE_CARD_GET_REWARD_RETURN& m) {
            // The card drawn decides about the next one. If it is a multiplier with an ItemID of
            // 3, say, the next answer must have a multiple of 3 and may not be a multiplier
            // itself, and after it times is 1 again.
            const auto* card =
                Treasure_card_dropXml::singleton().getCellByKey(m.reward.dropId, m.reward.entryId);
            EXPECT_EQ(m.multiple, times);
            EXPECT_TRUE(times == 1 || card->Type != kMultiplier);
            times = card->Type == kMultiplier ? card->ItemID : 1;
        });
    for (int board = 0; board < 20; ++board) {
        // Filled up for each board, so that the draws don't run out of tokens midway.
        own.data<Bag>("Item").counts[kTokens] = 1000;
        send(CMSG_TREASURE_CARD_REWARD_INFO_REQUEST{})();
        // Takes each of the nine places once. Were the ninth card a multiplier, times would stay
        // above 1 and the check below would fail.
        for (uint8_t position = 0; position < 9; ++position)
            send(CMSG_TREASURE_CARD_GET_REWARD_REQUEST{.position = position})();
        EXPECT_EQ(times, 1) << "the last card multiplies nothing";
    }
}

TEST_F(Gifts, InAShopAreOthersAfterEachDraw)
{
    std::map<std::string, std::set<int>> shown;
    // Compares with the list just before, not with older ones: a good may come back after two
    // draws, but not after one. The first list is compared with an empty set and passes.
    const auto expectOthers = [&](const std::string& shop, const std::set<int>& goods) {
        for (const int good : goods)
            EXPECT_FALSE(shown[shop].contains(good)) << shop << ' ' << good;
        shown[shop] = goods;
    };
    MessageSubject::singleton().registerListener<CMSG_SYS_CAMEL_SHOP_INFO>(
        this, [&](const CMSG_SYS_CAMEL_SHOP_INFO& m) {
            std::set<int> goods;
            for (const auto& [shelf, places] : m.shops)
                for (const auto& place : places)
                    if (!place.goodsKind) goods.insert(place.shopId);
            expectOthers("camel", goods);
        });
    MessageSubject::singleton().registerListener<CMSG_SYNC_PVE_SHOP_INFO>(
        this, [&](const CMSG_SYNC_PVE_SHOP_INFO& m) {
            std::set<int> goods;
            for (const auto& place : m.goods)
                goods.insert(place.shopId);
            expectOthers("stages", goods);
        });
    constexpr int kGold = 1, kMedals = 38;
    own.earn(kGold, 10'000), own.earn(kMedals, 1000);
    for (int draw = 0; draw < 3; ++draw) {
        send(CMSG_CAMEL_SHOP_REFRESH_REQUEST{})();
        send(CMSG_PVE_SHOP_REFRESH_REQUEST{})();
    }
    // Hands over what own still holds, one message after the other, so that the listeners compare
    // the lists in the order in which they were made.
    while (const auto message = own.PickMsg())
        MessageSubject::singleton().onMessage(*message);
    // A set holds each shopId once, so these sizes also tell that the last list had that many
    // different goods.
    EXPECT_EQ(shown["camel"].size(), 7u);
    EXPECT_EQ(shown["stages"].size(), 4u);
}
