// Events in which chance decides: lucky boxes, the scratch card, treasure cards, the board of twenty-five.
#include "Base/DateTime.h"
#include "Config/Global.h"
#include "Config/Item.h"
#include "Config/Xml/FlipCard.h"
#include "Config/Xml/GiftPack.h"
#include "Config/Xml/Lucky.h"
#include "Config/Xml/Recharge.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Store/PaidPack.h"
#include "Protocol/Events/FlipCardMsg.h"
#include "Protocol/Events/LuckyBoxMsg.h"
#include "Protocol/Events/LuckyLineMsg.h"
#include "Protocol/Events/LuckyStoreMsg.h"

#include <random>

static int draw(int count) // from 0
{
    static std::mt19937 s_random{std::random_device{}()};
    return count > 0 ? int(s_random() % unsigned(count)) : 0;
}

static void give(LocalServer& server, int type, int32_t id, int32_t count)
{
    type == 1 ? server.earn(id, count) : addItems(server, id, count);
}

namespace {
struct LuckyBoxes {
    struct Box {
        int32_t times = 0, luck = 0;
    };
    Box usual, newServer;
    bool hasCoins = false;
};
struct ScratchCards {
    int64_t day = 0;
    int32_t luck = 1, goods = 1, flags = 0;
};
struct TreasureCards {
    std::vector<TreasureCardRewardData> board;
    std::map<uint8_t, TreasureCardRewardData> turned;
    int32_t refreshes = 0, times = 1;
    uint8_t last = 255; // that was turned; 255: none
};
} // namespace

static constexpr int kCoins[] = {21, 25}; // of the usual box, and of new servers

static const OnPaid s_coins([](PaidPack& paid) {
    const auto* gift = Shop_giftXml::singleton().getCellByKey(paid.smallGift);
    const Recharge_pointXml::Cell* best = nullptr; // what its price reaches: every pack brings some
    for (const auto* tier : Recharge_pointXml::singleton().getDataArr())
        if (gift && (!best || (tier->Point <= gift->Power && tier->Point > best->Point))) best = tier;
    if (!best) return;
    paid.server.earn(kCoins[0], best->Coupons);
    paid.server.earn(kCoins[1], best->CouponsNew);
});

static Responder boxes([](LocalServer& server) {
    auto& own = server.data<LuckyBoxes>("LuckyBox");
    constexpr int kTimes = 7;
    server.onEnter([&] {
        const EventPeriod period = periodOf(server, 635);
        const bool isFirst = !std::exchange(own.hasCoins, true);
        for (const int coins : kCoins)
            server.earn(coins, isFirst ? 12 : 0);
        server.push(CMSG_SYNC_LUCKY_TURNTABLE_INFO{
            .nextTimes = own.usual.times,
            .luckyValue = own.usual.luck,
            .nextTimesNewServer = own.newServer.times,
            .luckyValueNewServer = own.newServer.luck,
            .beginTime = period.begin,
            .endTime = period.end});
    });
    const auto turn = [&server](LuckyBoxes::Box& box, int coins, int turns) {
        std::vector<LuckyTurnTableReward> rewards;
        constexpr size_t kMain = 1; // the prize that is due when luck is full
        const auto* row = Other_activityXml::singleton().getCellByIndex(0);
        const auto* drop = row ? CClientDropConfig::singleton().getDropBoxInfo(row->Drop) : nullptr;
        if (!drop || drop->items.size() <= kMain || turns < 1 || turns > 10 || server.has(coins) < turns)
            return rewards;
        server.earn(coins, -turns);
        for (int i = 0; i < turns; ++i) {
            const bool isLucky = ++box.luck >= CGlobalConfig::singleton().Turntable.lucky;
            const auto& prize = isLucky ? drop->items[kMain] : *drawPrize(row->Drop);
            if (isLucky) box.luck = 0;
            rewards.push_back({uint8_t(prize.Type), prize.ID, int32_t(prize.Num)});
            if (prize.Type == kTimes)
                box.times += int32_t(prize.Num);
            else
                give(
                    server, prize.Type, prize.ID,
                    int32_t(prize.Num) * std::max(1, std::exchange(box.times, 0)));
        }
        return rewards;
    };
    server.on<CMSG_LUCKY_TURNTABLE_TURN_REQUEST>([&, turn](auto& request) {
        auto rewards = turn(own.usual, kCoins[0], request.turns);
        server.push(CMSG_LUCKY_TURNTABLE_TURN_RETURN{
            .turns = int32_t(rewards.size()), .rewards = rewards, .luckyValue = own.usual.luck});
    });
    server.on<CMSG_LUCKY_TURNTABLE_TURN_NEW_SERVER_REQUEST>([&, turn](auto& request) {
        auto rewards = turn(own.newServer, kCoins[1], request.turns);
        server.push(CMSG_LUCKY_TURNTABLE_TURN_NEW_SERVER_RETURN{
            .turns = int32_t(rewards.size()), .rewards = rewards, .luckyValue = own.newServer.luck});
    });
});

static constexpr int kScratched = 1, kBought = 2, kLuckyPack = 371;
static const OnPaid s_lucky([](PaidPack& paid) {
    if (paid.packType != kLuckyPack) return;
    auto& own = paid.server.data<ScratchCards>("LuckyStore");
    own.flags |= kBought;
    if (const auto* goods = Lucky_shop_newXml::singleton().getCellByKey(1, own.goods))
        addAll(paid.server, goods->goodluck_reward);
    paid.server.push(CMSG_SYNC_LUCKY_SHOP_FLAG{.stateFlags = own.flags});
});

static Responder scratchCard([](LocalServer& server) {
    auto& own = server.data<ScratchCards>("LuckyStore");
    const auto deal = [&] {
        const int64_t today = server.now() / kDaySec;
        if (std::exchange(own.day, today) != today)
            own.luck = 1 + draw(5), own.goods = 1 + draw(2), own.flags = 0;
        server.push(CMSG_SYNC_LUCKY_SHOP_INFO{
            .resetTime = (today + 1) * kDaySec,
            .luckyValue = own.luck,
            .itemsId = own.goods,
            .stateFlags = own.flags,
            .luckyRank = own.luck * 1850,
            .identifier = 1});
    };
    server.onEnter(deal);
    server.onNewDay(deal);
    server.on<CMSG_LUCKY_SHOP_SCRATCH_CARD>([&](auto&) {
        own.flags |= kScratched;
        server.push(CMSG_SYNC_LUCKY_SHOP_FLAG{.stateFlags = own.flags});
    });
});

static Responder treasureCards([](LocalServer& server) {
    constexpr size_t kCards = 9;
    constexpr int kPage = 19, kItem = 1;
    auto& own = server.data<TreasureCards>("TreasureCards");
    const auto deal = [&] {
        own.board.clear(), own.turned.clear();
        own.last = TreasureCards().last;
        own.times = 1;
        const auto* drop = Treasure_card_dropXml::singleton().getHeadByIndex(0);
        const int all = drop ? int(drop->getDataArr().size()) : 0;
        for (size_t i = 0; all && i < kCards; ++i)
            own.board.push_back({drop->DropId, drop->getCellByIndex(unsigned(i) % unsigned(all))->ID});
    };
    const auto tell = [&] {
        const EventPeriod period = periodOf(server, 638);
        CMSG_SYNC_TREASURE_CARD_QUEST_INFO info{
            .beginTime = period.begin,
            .endTime = period.end,
            .refreshCount = own.refreshes,
            .lastPosition = own.last,
            .activityType = kPage};
        info.flippedCards.insert(own.turned.begin(), own.turned.end());
        server.push(info);
    };
    const auto tellBoard = [&, deal] {
        if (own.board.empty() || own.turned.size() >= kCards) deal();
        server.push(
            CMSG_TREASURE_CARD_REWARD_INFO_RETURN{.cardRewards = own.board, .refreshCount = own.refreshes});
    };
    server.onNewDay([&] { own.refreshes = 0; }); // each has its free ones
    server.onEnter(tell);
    server.on<CMSG_TREASURE_CARD_REWARD_INFO_REQUEST>([=](auto&) { tellBoard(); });
    server.on<CMSG_TREASURE_CARD_REFRESH_REQUEST>([&, deal, tell, tellBoard](auto&) {
        const auto* rules = Treasure_cardXml::singleton().getCellByKey(1);
        const int paid = own.refreshes - (rules ? rules->Refresh_free : 0);
        const auto* price = Treasure_card_refreshXml::singleton().getCellByKey(std::clamp(paid + 1, 0, 3));
        if (paid >= 0 && price && !spend(server, {1, price->Cost_gold})) return tell();
        ++own.refreshes;
        deal();
        tellBoard();
    });
    server.on<CMSG_TREASURE_CARD_GET_REWARD_REQUEST>([&](auto& request) {
        if (request.position >= own.board.size() || own.turned.contains(request.position)) return;
        const auto* cost =
            Treasure_card_ShuffleXml::singleton().getCellByKey(kPage, int(own.turned.size()) + 1);
        if (cost && !spendItems(server, cost->Cost_item.id, cost->Cost_item.count)) return;
        std::vector<TreasureCardRewardData> left = own.board;
        for (const auto& [position, card] : own.turned) // each lies there once
            for (auto it = left.begin(); it != left.end(); ++it)
                if (it->entryId == card.entryId) {
                    left.erase(it);
                    break;
                }
        // After each multiplier comes an item: two in a row, or one at the end, would waste what was paid.
        const auto rowOf = [](const TreasureCardRewardData& card) {
            return Treasure_card_dropXml::singleton().getCellByKey(card.dropId, card.entryId);
        };
        const auto isItem = [&](const auto& card) { return rowOf(card) && rowOf(card)->Type == kItem; };
        const int all = int(left.size()), others = int(std::ranges::partition(left, isItem).size()),
                  items = all - others;
        const int from = own.times == 1 && items <= others ? items : 0, to = own.times > 1 ? items : all;
        const TreasureCardRewardData card = left[size_t(from + draw(to - from))];
        own.turned[own.last = request.position] = card;
        const auto* row = rowOf(card);
        const int times = own.times;
        if (row && row->Type == kItem)
            addItems(server, row->ItemID, row->Num * std::exchange(own.times, 1));
        else if (row)
            own.times = row->ItemID;
        server.push(CMSG_TREASURE_CARD_GET_REWARD_RETURN{
            .position = request.position, .reward = card, .multiple = times});
    });
});

static Responder luckyLine([](LocalServer& server) {
    constexpr int kSide = 5, kCards = kSide * kSide;
    auto& cards = server.data<std::set<int32_t>>("LuckyLine"); // that lie face up, from 1
    server.onEnter([&] {
        const EventPeriod period = periodOf(server, 624);
        CMSG_SYNC_LUCKY_LINE_INFO info{.beginTime = period.begin, .endTime = period.end};
        for (int32_t card = 1; card <= kCards; ++card)
            info.cards[card] = int32_t(cards.count(card));
        server.push(info);
    });
    const auto isFull = [&cards](bool row, int number) {
        for (int i = 0; i < kSide; ++i)
            if (!cards.count(1 + (row ? number * kSide + i : i * kSide + number))) return false;
        return true;
    };
    server.on<CMSG_LUCKY_LINE_OPEN_REQUEST>([&, isFull](auto& request) {
        const auto* rules = Lucky_lineXml::singleton().getHeadByIndex(0);
        if (!rules || request.openCount < 1 || request.openCount > kCards - int(cards.size()) ||
            !spendItems(server, rules->Consumption, request.openCount))
            return server.push(CMSG_LUCKY_LINE_OPEN_RETURN{});
        CMSG_LUCKY_LINE_OPEN_RETURN answer{.result = 1, .openCount = request.openCount};
        const auto add = [&](int32_t id, int32_t count) {
            answer.rewards.push_back({id, count});
            addItems(server, id, count);
        };
        for (int i = 0; i < request.openCount; ++i) {
            std::vector<int32_t> closed;
            for (int32_t card = 1; card <= kCards; ++card)
                if (!cards.count(card)) closed.push_back(card);
            const int32_t card = closed[size_t(draw(int(closed.size())))];
            cards.insert(card);
            answer.openedCards.push_back(card);
            const auto* face = rules->getCellByKey(card);
            if (const auto* prize = face ? drawPrize(face->drop) : nullptr)
                add(prize->ID, int32_t(prize->Num));
            const int row = (card - 1) / kSide, column = (card - 1) % kSide;
            if (isFull(true, row))
                add(rules->HorizontalReward[size_t(row)].id, rules->HorizontalReward[size_t(row)].count);
            if (isFull(false, column))
                add(rules->VerticalReward[size_t(column)].id, rules->VerticalReward[size_t(column)].count);
        }
        if (cards.size() == kCards) add(rules->GrandPrize.id, rules->GrandPrize.count), cards.clear();
        server.push(answer);
    });
});
