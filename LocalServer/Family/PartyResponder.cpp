// Events with more than one step: the big picture, the treasure map, pudding hour, and the places of
// those who bought or spent most.
#include "Base/DateTime.h"
#include "Config/Xml/Anniversary.h"
#include "Config/Xml/Dessert.h"
#include "Config/Xml/Solomon.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Social/Letters.h"
#include "Protocol/Events/AnniversaryMsg.h"
#include "Protocol/Events/SolomonMsg.h"
#include "Protocol/Events/SweetyActivityMsg.h"

#include <bit>
#include <random>

// A count of zero or less gives 0 without touching the generator. Otherwise the result is 0 to
// count - 1, so a die needs 1 + draw(6).
static int draw(int count) // from 0
{
    static std::mt19937 s_random{std::random_device{}()};
    return count > 0 ? int(s_random() % unsigned(count)) : 0;
}

// Keys count from 1, so the photo in progress is the number completed plus one. With 3 photos and
// all 3 completed, min(4, 3) keeps the last one in use.
static const auto* photoOf(const CMSG_SYNC_ANNIVERSARY_DONATE_INFO& own) // that appears, or the last one
{
    const auto& photos = Anniversary_donateXml::singleton();
    return photos.getHeadByKey(std::min(own.completedPhotos + 1, int(photos.getDataArr().size())));
}

static Responder picture([](LocalServer& server) {
    auto& own = server.data<CMSG_SYNC_ANNIVERSARY_DONATE_INFO>("Anniversary");
    constexpr int kEvent = 646;
    // Box n is bit n - 1 of rewardMask, so box 3 is the value 4. The prizes have to be collected
    // before the total and the mask are zeroed, because both decide what is still owed.
    const auto endDay = [&] { // its boxes come by mail, if he has earned them
        Prizes left;
        if (const auto* photo = photoOf(own))
            for (const auto* box : photo->getDataArr())
                if (own.donateTotal >= box->DonateNum && !(own.rewardMask >> (box->DonateID - 1) & 1))
                    for (const auto& reward : box->DonateReward)
                        left.push_back({reward.id, reward.count});
        sendGifts(server, left);
        own.donateTotal = own.rewardMask = 0;
    };
    server.onNewDay(endDay);
    // endDay is captured as a copy, since the local one is gone when this set-up returns. It must
    // run before own is emptied, or boxes that were earned but not opened would be lost with the
    // round.
    onNewRound(server, kEvent, [&, endDay] { endDay(), own = {}; });
    const auto tell = [&] {
        const EventPeriod period = periodOf(server, kEvent);
        own.beginTime = period.begin, own.donateEndTime = period.end;
        // Zero in both fields marks an untouched round, which is also how own looks after the
        // reset above, so each new round gets this head start when it is first told.
        if (!own.donatedValue && !own.completedPhotos) own.donatedValue = 1240; // others have given already
        server.push(own);
    };
    server.onEnter(tell);
    server.on<CMSG_ANNIVERSARY_DONATE_INFO_REQUEST>([=](auto&) { tell(); });
    server.on<CMSG_ANNIVERSARY_DONATE_REQUEST>([&](auto& request) {
        const auto& photos = Anniversary_donateXml::singleton();
        const int last = int(photos.getDataArr().size()); // when it is done, gifts still open the day's boxes
        const auto* photo = photos.getHeadByKey(std::min(own.completedPhotos + 1, last));
        // The order matters: items are spent only once the photo and the count have passed. A
        // refusal is the reply with its default fields.
        if (!photo || request.donateCount < 1 ||
            !spendItems(server, photo->DonateItemID, request.donateCount))
            return server.push(CMSG_ANNIVERSARY_DONATE_RETURN{});
        own.donateTotal += request.donateCount;
        own.donatedValue += request.donateCount * 100; // everybody gives with him
        // One gift can finish several photos, and what is left over carries on. With a DonateMax
        // of 5000, a value of 5240 completes the photo and leaves 240 for the next. After the last
        // photo the loop stops and the value just keeps growing.
        for (; photo && own.completedPhotos < last && own.donatedValue >= photo->DonateMax;
             photo = photos.getHeadByKey(own.completedPhotos + 1))
            own.donatedValue -= photo->DonateMax, ++own.completedPhotos;
        server.push(CMSG_ANNIVERSARY_DONATE_RETURN{
            .donateCount = request.donateCount,
            .result = 0,
            .completedPhotos = own.completedPhotos,
            .donatedValue = own.donatedValue});
    });
    server.on<CMSG_ANNIVERSARY_DONATE_REWARD_REQUEST>([&](auto& request) {
        const auto* photo = photoOf(own);
        // The request names a box by its flag, and bit_width turns that into the key: flag 4 gives
        // box 3.
        const auto* box = photo ? photo->getCellByKey(std::bit_width(uint32_t(request.boxFlag))) : nullptr;
        if (!box || own.rewardMask & request.boxFlag)
            return server.push(CMSG_ANNIVERSARY_DONATE_REWARD_RETURN{.boxFlag = request.boxFlag});
        // This bit refuses a second opening and also keeps endDay from mailing the same box again.
        own.rewardMask |= request.boxFlag;
        for (const auto& reward : box->DonateReward)
            addItems(server, reward.id, reward.count);
        server.push(CMSG_ANNIVERSARY_DONATE_REWARD_RETURN{.boxFlag = request.boxFlag, .result = 0});
    });
    server.on<CMSG_ANNIVERSARY_SHARE_REWARD_REQUEST>([&](auto& request) {
        // Here the bits stand for photos, not for boxes: flag 2 is the second photo. Sharing again
        // is answered in the same way but earns nothing. shareMask outlasts the day and is emptied
        // only with the round.
        const auto* photo =
            Anniversary_donateXml::singleton().getHeadByKey(std::bit_width(uint32_t(request.boxFlag)));
        if (photo && !(own.shareMask & request.boxFlag))
            server.earn(photo->ShareSchedule.first, photo->ShareSchedule.second);
        own.shareMask |= request.boxFlag;
        server.push(CMSG_ANNIVERSARY_SHARE_REWARD_RETURN{.boxFlag = request.boxFlag, .result = 0});
    });
});

// The treasure map

static Responder treasureMap([](LocalServer& server) {
    auto& own = server.data<CMSG_SYNC_SOLOMON_INFO>("Solomon");
    // The number of fields is also the last position on the map. An unknown map has 0, by which
    // goOn notices that there is no further one.
    const auto fieldsOf = [](int map) {
        const auto* row = Solomon_positionXml::singleton().getHeadByKey(map);
        return row ? int(row->getDataArr().size()) : 0;
    };
    const auto tell = [&] {
        // A mapId of 0 means that he has never played. Players who aren't new start with two
        // circles already made.
        if (!own.mapId) own.mapId = 1, own.circleCount = server.isNewPlayer ? 0 : 2;
        server.push(own);
    };
    // Moves the piece and only notes rewards; the caller hands them out. Returns true if the map
    // was finished. From 18 on a map of 20 fields a 5 leads to 20, not beyond: field 20 pays, then
    // the next map begins at 0, or map 1 after the last.
    const auto goOn = [&, fieldsOf, tell](int steps, std::vector<NumberValue>& rewards) { // and over the edge
        const int last = fieldsOf(own.mapId);
        own.position = std::min(own.position + steps, last);
        const auto* field = Solomon_positionXml::singleton().getCellByKey(own.mapId, own.position);
        if (field && field->Type == 2)
            own.answerTag = 1;
        else if (field)
            rewards.push_back({field->RewardItem.first, field->RewardItem.second});
        if (own.position < last) return false;
        // A question on the last field lapses here, as the piece has left that map.
        own.position = own.answerTag = 0;
        ++own.circleCount;
        own.mapId = fieldsOf(own.mapId + 1) ? own.mapId + 1 : 1;
        return true;
    };
    const auto give = [&server](const std::vector<NumberValue>& rewards) {
        for (const auto& [id, count] : rewards)
            addItems(server, id, count);
    };
    server.onEnter(tell);
    server.on<CMSG_SOLOMON_INFO_REQUEST>([=](auto&) { tell(); });
    server.on<CMSG_SOLOMON_ROLL_DICE_REQUEST>([&, goOn, give, tell](auto& request) {
        const auto* rules = SolomonXml::singleton().getCellByIndex(0);
        // Without rules, or without the coin he wants to use, nothing changes and no answer is
        // sent. Only a roll without a coin moves nextFreeTime.
        if (!rules || (request.useCoin && !spendItems(server, rules->Item, 1))) return;
        if (!request.useCoin) own.nextFreeTime = server.now() + rules->CD;
        CMSG_SOLOMON_ROLL_DICE_RETURN answer{.dice = 1 + draw(6)};
        const bool isAcross = goOn(answer.dice, answer.rewards);
        give(answer.rewards);
        server.push(answer);
        if (isAcross) tell();
    });
    server.on<CMSG_SOLOMON_ANWSER_QUESTIONS_REQUEST>([&, goOn, give, tell](auto& request) {
        CMSG_SOLOMON_ANWSER_QUESTIONS_RETURN answer{.outcome = 3, .outcomeValue = 10001};
        // Must be cleared before goOn, because the extra step may land on another question and set
        // it again.
        own.answerTag = 0;
        bool isAcross = false;
        if (request.answer) { // a mistake
            answer.rewards = {};
            // This item is reported through outcomeValue and not in rewards, so give below doesn't
            // add it a second time.
            addItems(server, answer.outcomeValue, 1);
        } else if (draw(2)) {
            answer.outcome = 1, answer.outcomeValue = 1;
            isAcross = goOn(1, answer.rewards);
        } else {
            answer.outcome = 2, answer.outcomeValue = 0;
            answer.rewards = {{10008, 2}};
        }
        give(answer.rewards);
        server.push(answer);
        if (isAcross) tell();
    });
    server.on<CMSG_SOLOMON_CHOOSE_REWARD_REQUEST>([&](auto& request) {
        const auto* rules = SolomonXml::singleton().getCellByIndex(0);
        // Without rules an empty list is walked, so the refusal below is sent. Circles are the
        // currency: if Value is 2, a player with 3 keeps 1.
        for (const auto& [id, count] : rules ? rules->Reward : decltype(rules->Reward)())
            if (id == request.itemId && own.circleCount >= rules->Value) {
                own.circleCount -= rules->Value;
                addItems(server, id, count);
                return server.push(CMSG_SOLOMON_CHOOSE_REWARD_RETURN{.result = 1, .itemId = id, .count = 1});
            }
        server.push(CMSG_SOLOMON_CHOOSE_REWARD_RETURN{});
    });
});

// Pudding hour

static Responder kitchen([](LocalServer& server) {
    auto& own = server.data<CMSG_DESSERT_ACTION_REWARD_INFO_RETURN>("Dessert");
    server.onNewDay([&] { own.refreshCount = 0; }); // each has its free ones
    // An end time of 0 means that no rest is running. The eaten desserts stay in the list until
    // the rest is over, and with them the count on which nextBite bases its price.
    const auto tidyUp = [&] {                       // after the rest
        if (own.cooldownEndTime && own.cooldownEndTime <= server.now())
            own.desserts.clear(), own.cooldownEndTime = 0;
    };
    // The price follows the number already eaten: after 3 it is row 4, and from the ninth on it
    // stays at row 10.
    const auto nextBite = [&own] { // what it costs
        const int bite = 1 + int(std::ranges::count(own.desserts, 1, &DessertRewardInfo::eaten));
        return Dessert_make_tasteXml::singleton().getCellByKey(std::min(bite, 10));
    };
    server.onEnter([&, tidyUp, nextBite] {
        const EventPeriod period = periodOf(server, 625);
        // Comes before nextBite, so that after a finished rest the first price is told again and
        // no old end time.
        tidyUp();
        const auto* cost = nextBite();
        server.push(CMSG_SYNC_DESSERT_ACTION_QUEST_INFO{
            .beginTime = period.begin,
            .endTime = period.end,
            .useItemCount = cost ? cost->Cost_item.count : 0,
            .cooldownEndTime = own.cooldownEndTime});
    });
    server.on<CMSG_DESSERT_ACTION_REWARD_INFO_REQUEST>([&, tidyUp](auto&) {
        tidyUp();
        server.push(own);
    });
    const auto clear = [&own](int plate) {
        std::erase_if(own.plates, [plate](auto& dish) { return dish.plateId == plate; });
    };
    server.on<CMSG_DESSERT_ACTION_SET_REWARD_REQUEST>([&, clear](auto& request) {
        // The first entry decides which plate is emptied. The old dishes must go before the new
        // ones come in, or they would be erased together.
        if (!request.plates.empty()) clear(request.plates[0].plateId);
        own.plates.insert(own.plates.end(), request.plates.begin(), request.plates.end());
        server.push(CMSG_DESSERT_ACTION_SET_REWARD_RETURN{});
    });
    server.on<CMSG_DESSERT_ACTION_RESET_REWARD_REQUEST>([&, clear](auto& request) {
        clear(request.plateId);
        server.push(CMSG_DESSERT_ACTION_RESET_REWARD_RETURN{.plateId = request.plateId});
    });
    server.on<CMSG_DESSERT_ACTION_COOKING_REQUEST>([&](auto&) {
        // The plates become the desserts and are left empty for the next cooking. The end time
        // must be cleared too, else tidyUp would throw away the new desserts as soon as the old
        // time had passed.
        own.desserts = std::exchange(own.plates, {});
        own.cooldownEndTime = 0;
        server.push(CMSG_DESSERT_ACTION_COOKING_RETURN{});
    });
    server.on<CMSG_DESSERT_ACTION_GET_REWARD_REQUEST>([&, nextBite](auto&) {
        const auto dish = std::ranges::find(own.desserts, 0, &DessertRewardInfo::eaten);
        if (dish == own.desserts.end()) return;
        // Must be asked before the dish is marked as eaten, or this bite would cost as much as the
        // one after it.
        const auto* cost = nextBite();
        const auto* row = Dessert_make_dropXml::singleton().getCellByKey(dish->plateId, dish->rewardId);
        if (cost && !spendItems(server, cost->Cost_item.id, cost->Cost_item.count)) return;
        if (row) addItems(server, row->ItemID, row->Num);
        dish->eaten = 1;
        const auto* rules = Dessert_makeXml::singleton().getCellByKey(1);
        // Dishes are eaten from the front, so when the last in the list is eaten, all are, and the
        // rest begins.
        if (rules && std::next(dish) == own.desserts.end())
            own.cooldownEndTime = server.now() + rules->Refresh_Dessert;
        server.push(
            CMSG_DESSERT_ACTION_GET_REWARD_RETURN{.plateId = dish->plateId, .rewardId = dish->rewardId});
    });
    server.on<CMSG_DESSERT_ACTION_RESET_ALL_REWARD_REQUEST>([&](auto&) {
        const auto* rules = Dessert_makeXml::singleton().getCellByKey(1);
        // Below 0 a refresh is free. With 2 free ones, the third has paid = 0 and costs row 1, the
        // fourth row 2, and from the fifth on it stays at row 3. The price is taken before
        // anything is cleared.
        const int paid = own.refreshCount - (rules ? rules->Refresh_free : 0);
        const auto* price = Dessert_make_refreshXml::singleton().getCellByKey(std::clamp(paid + 1, 0, 3));
        if (paid >= 0 && price && !spend(server, {1, price->Cost_gold})) return;
        ++own.refreshCount;
        own.plates.clear(), own.desserts.clear();
        server.push(CMSG_DESSERT_ACTION_RESET_ALL_REWARD_RETURN{.refreshCount = own.refreshCount});
    });
});
