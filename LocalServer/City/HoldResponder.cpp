#include "Config/Global.h"
#include "Config/HoldCart.h"
#include "Config/Item.h"
#include "Config/Xml/Village.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Lord/Bag.h"

namespace {
struct Attack {
    int64_t sinceSec = 0;
    int16_t happy = 0; // its people, before
};
struct Holds {
    int64_t taxSec = 0, eventSec = 0;
    std::map<int16_t, int16_t> events, questions; // that wait, by position
    std::map<int32_t, int32_t> waiting = {{3, 2400}, {10001, 2}};
    std::map<int16_t, Attack> attacks; // of the events, by position

    static Holds ofNewPlayer() { return {.waiting = {}}; }
};
constexpr int kLeastHappy = 2, kHappiest = 5, kDefends = 1, kCapacity = 10'000; // of the cart
constexpr int64_t kQuietSec = 43'200; // until something else happens
} // namespace

static void tellHolds(LocalServer& server)
{
    const auto& own = server.data<Holds>("Holds");
    CMSG_CPART_BUILD_DATA_INFO info{
        .lastTaxTime = own.taxSec, .lastEventTime = own.eventSec, .usedCapacity = 0, .capacity = kCapacity};
    for (const auto& [position, event] : own.events)
        info.events[position] = event;
    for (const auto& [position, question] : own.questions)
        info.questions[position] = question;
    for (const auto& [id, amount] : own.waiting)
        info.rewards[id] = amount;
    server.push(info);
}

static void makeHappy(LocalServer& server, int16_t position, int happy)
{
    auto& buildings = cityOf(server).buildings;
    const auto hold = buildings.find(position);
    if (hold == buildings.end()) return;
    hold->second.areaState = int8_t(happy);
    server.push(CMSG_UPDATE_BUILDING{.building = tell(server, position, hold->second)});
}

static int happyAt(LocalServer& server, int16_t position)
{
    return cityOf(server).buildings[position].areaState;
}

// Enemies come to the second hold of the player, the people of the first one have a question. Enemies stay until they are
// beaten.
static void happen(LocalServer& server)
{
    auto& own = server.data<Holds>("Holds");
    own.eventSec = server.now();
    own.questions.clear();
    std::vector<int16_t> held;
    for (const auto& [position, building] : cityOf(server).buildings)
        if (building.areaState && !own.events.contains(position)) held.push_back(position);
    if (!held.empty()) own.questions[held[0]] = int16_t(101 + server.now() % 2);
    if (held.size() < 2 || !own.events.empty()) return;
    own.events[held[1]] = 1;
    own.attacks[held[1]] = {server.now(), int16_t(happyAt(server, held[1]))};
    makeHappy(server, held[1], kDefends);
}

// Its people are happier than before. While it was not the player's it has brought nothing.
static void winBack(LocalServer& server, int16_t village)
{
    auto& attacks = server.data<Holds>("Holds").attacks;
    const Attack attack = lookUp(attacks, village, Attack{server.now()});
    attacks.erase(village);
    if (const auto hold = cityOf(server).buildings.find(village); hold != cityOf(server).buildings.end())
        hold->second.collectedSec += server.now() - attack.sinceSec;
    makeHappy(server, village, std::clamp(attack.happy + 1, kLeastHappy + 1, kHappiest));
}

static void takeHold(LocalServer& server, int16_t position)
{
    const auto hold = cityOf(server).buildings.find(position);
    if (hold == cityOf(server).buildings.end() || hold->second.areaState) return;
    hold->second.collectedSec = server.now();
    makeHappy(server, position, kLeastHappy);
}

void villageWon(LocalServer& server, int village)
{
    auto& own = server.data<Holds>("Holds");
    const auto event = own.events.find(int16_t(village));
    if (event == own.events.end()) {
        if (const auto* row = VillageXml::singleton().getCellByKey(village)) addAll(server, row->Reward1);
        return takeHold(server, int16_t(village));
    }
    for (const auto* level : Village_event_1Xml::singleton().getDataArr())
        if (const auto* row = level->getCellByKey(event->second)) addAll(server, row->village_event_1_reward);
    own.events.erase(event);
    winBack(server, int16_t(village));
    tellHolds(server);
}

// By position: what they have produced since it was collected, as much as the cart takes. It begins anew.
static std::map<int16_t, int64_t> takeCycles(LocalServer& server)
{
    std::vector<int16_t> positions;
    std::vector<HoldCart::Hold> cart;
    for (auto& [position, building] : cityOf(server).buildings) {
        const auto* village = VillageXml::singleton().getCellByKey(position);
        if (building.areaState < kLeastHappy || !village || village->village_income_time <= 0) continue;
        const int64_t cycles = (server.now() - building.collectedSec) / village->village_income_time;
        positions.push_back(position);
        cart.push_back({building.kind, building.collectedSec, cycles});
        building.collectedSec += cycles * village->village_income_time;
    }
    HoldCart::load(cart, kCapacity);
    std::map<int16_t, int64_t> taken;
    for (size_t i = 0; i < cart.size(); ++i)
        taken[positions[i]] = cart[i].cycles;
    return taken;
}

static Responder hold([](LocalServer& server) {
    auto& own = server.data<Holds>("Holds");
    server.onEnter([&] {
        if (!own.taxSec) own.taxSec = server.now() - 3600;
        if (server.now() - own.eventSec >= kQuietSec) happen(server);
        tellHolds(server);
    });
    server.on<CMSG_CPART_BUILD_UNLOCK_REQUEST>( // he has won it
        [&](auto& request) { takeHold(server, request.position); });
    server.on<CMSG_CPART_BUILD_REFRESH_TAX_REQUEST>([&](auto&) {
        if (server.hasEnded(own.eventSec + kQuietSec)) happen(server);
        tellHolds(server);
    });
    server.on<CMSG_CPART_BUILD_TAX_REQUEST>([&](auto&) {
        CMSG_CPART_BUILD_TAX_RETURN answer;
        const auto give = [&](int id, int64_t amount) {
            if (!amount) return;
            const bool isItem = ItemConfig::singleton().getItemInofByID(id);
            auto& gains = isItem ? answer.items : answer.resources;
            const auto same = std::ranges::find(gains, id, &NumberValue::id);
            if (same != gains.end())
                same->value += int(amount);
            else
                gains.push_back({id, int(amount)});
            isItem ? addItems(server, id, int(amount)) : server.earn(id, amount);
        };
        const auto& taxes = CGlobalConfig::singleton().Village;
        const int64_t periods =
            std::min<int64_t>((server.now() - own.taxSec) / std::max(1, taxes.Taxtime), taxes.maxitem);
        for (const auto& [id, amount] : own.waiting)
            give(id, amount);
        for (const auto& [position, cycles] : takeCycles(server)) {
            const auto& building = cityOf(server).buildings[position];
            const auto* row = Village_rewardXml::singleton().getCellByKey(position, building.level);
            if (!row) continue;
            for (const auto& item : row->reward_item)
                give(item.id, item.count * periods);
            const auto& income = building.areaState == 2 ? row->village_reward_1
                : building.areaState == 3                ? row->village_reward_2
                : building.areaState == 4                ? row->village_reward_3
                                                         : row->village_reward_4;
            for (const auto& item : income)
                give(item.id, produced(server, item.id, double(item.count * cycles)));
            if (cycles) server.push(CMSG_UPDATE_BUILDING{.building = tell(server, position, building)});
        }
        own.waiting.clear();
        own.taxSec = server.now() - (server.now() - own.taxSec) % std::max(1, taxes.Taxtime); // it goes on
        server.push(answer);
        tellHolds(server);
    });
    server.on<CMSG_CPART_BUILD_EVENT_REQUEST>([&](auto& request) {
        if (!own.questions.erase(request.position)) return; // he tapped twice
        const int happy = happyAt(server, request.position) + (request.wrongAnswer ? -1 : 1);
        makeHappy(server, request.position, std::clamp(happy, kLeastHappy, kHappiest));
        CMSG_CPART_BUILD_EVENT_RETURN answer;
        for (const auto& [position, question] : own.questions)
            answer.questions[position] = question;
        answer.rewards.push_back({10001, request.wrongAnswer ? 1 : 3});
        addItems(server, 10001, answer.rewards[0].value);
        server.push(answer);
    });
    server.on<CMSG_CPART_BUILD_TOOL_REQUEST>(
        [&](auto& request) { server.push(CMSG_CPART_BUILD_TOOL_RETURN{.tool = request.tool}); });
});
