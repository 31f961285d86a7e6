#include "Config/Activity.h"
#include "Config/Building.h"
#include "Config/City.h"
#include "Config/Global.h"
#include "Config/Grants.h"
#include "Config/Item.h"
#include "Config/Xml/Castle.h"
#include "LocalServer/Account/Praise.h"
#include "LocalServer/City/Barracks.h"
#include "LocalServer/City/City.h"
#include "LocalServer/County.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Events/Counts.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Store/PaidPack.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Events/SpecialEventMsg.h"
#include "Protocol/League/LeagueHelpMsg.h"

static std::map<int16_t, Building> beginning(int64_t now)
{
    std::map<int16_t, Building> all;
    const auto put = [&](int position, int kind, int level) {
        all[int16_t(position)] = {.kind = int16_t(kind), .level = int16_t(level), .collectedSec = now - 7200};
    };
    static constexpr int once[][2] = {// those whose position is their kind, and their level
                                      {1, 8},  {2, 7},  {3, 5},  {4, 5},  {5, 7},  {6, 5},  {7, 1},
                                      {8, 1},  {13, 5}, {21, 7}, {22, 5}, {23, 5}, {24, 3}, {25, 5},
                                      {26, 5}, {27, 5}, {28, 5}, {29, 5}, {30, 8}, {31, 3}, {32, 5},
                                      {33, 8}, {34, 6}, {58, 3}, {68, 5}};
    for (const auto& [kind, level] : once)
        put(kind, kind, level);
    static constexpr int fields[][2] = {{51, 6}, {52, 6}, {53, 5}, {54, 4}, {51, 6}, {52, 6}, {53, 5}};
    for (int position = 71; const auto& [kind, level] : fields)
        put(position++, kind, level);
    for (int kind = 100; kind <= 105; ++kind)
        put(kind, kind, 1);
    all[100].areaState = all[101].areaState = 3; // won already
    return all;
}

// Of a new player; the others he builds himself.
static std::map<int16_t, Building> firstBuildings(int64_t now)
{
    static constexpr std::pair<int16_t, int16_t> kFirst[] = {
        {1, 1}, {2, 2}, {5, 5}, {6, 6}, {28, 28}, {33, 33}, {71, 51}, {72, 52}, {73, 52}}; // position, kind
    std::map<int16_t, Building> all;
    for (const auto& [position, kind] : kFirst)
        all[position] = {.kind = kind, .collectedSec = now - 36'000}; // full fields
    for (int16_t hold = 100; hold <= 105; ++hold)
        all[hold] = {.kind = hold, .collectedSec = now};
    return all;
}

City& cityOf(LocalServer& server)
{
    auto& city = server.data<City>("Building");
    if (city.buildings.empty())
        city.buildings = server.isNewPlayer ? firstBuildings(server.now()) : beginning(server.now());
    return city;
}

static const EffectSource s_buildingEffects(
    [](LocalServer& server) {
        constexpr int kFirstHold = 100; // holds help when they are won
        std::vector<int> effects;
        const auto add = [&effects](const auto& more) {
            effects.insert(effects.end(), more.begin(), more.end());
        };
        const auto& functions = CBuildingFunctionConfig::singleton();
        for (const auto& [position, b] : cityOf(server).buildings) {
            if (b.state == 1 || (b.kind >= kFirstHold && !b.areaState)) continue;
            if (const auto* buffs = buffsOf(b.kind, b.level)) add(*buffs);
            if (const auto* castle = functions.getHomeTownFunction(b.kind, b.level))
                effects.push_back(castle->attack_army);
            if (const auto* barracks = functions.getSoldierFunction(b.kind, b.level))
                effects.push_back(barracks->soldier_effect);
            if (const auto* house = functions.getFairyFunction(b.kind, b.level))
                effects.push_back(house->soldier_effect);
            if (const auto* glory = Castle_gloryXml::singleton().getCellByKey(b.kind, b.level))
                add(glory->effects);
        }
        return effects;
    },
    false);

// Two buildings have them in a column of their own.
static const ValueSource s_buildingValues([](LocalServer& server) {
    enum { kFasterMarches = 1, kMoreSoldiers = 4 }; // effects
    std::vector<NumberValue> values;
    const auto& functions = CBuildingFunctionConfig::singleton();
    for (const auto& [position, b] : cityOf(server).buildings) {
        if (b.state == 1) continue;
        if (const auto* harbour = functions.getExpeditionFunction(b.kind, b.level))
            values.push_back({kFasterMarches, harbour->expedition_add});
        if (const auto* hall = functions.getAssemblyFunction(b.kind, b.level))
            values.push_back({kMoreSoldiers, hall->attack_army});
    }
    return values;
});

static int64_t paceOf(int resource, std::map<int, int64_t>& effects) // 10'000 without any
{
    constexpr int kAllProduction = 150; // those of each resource follow it
    const bool hasOwn = resource >= kAttrFood && resource <= kAttrSilver;
    return 10'000 + effects[kAllProduction] +
        (hasOwn ? effects[kAllProduction + resource - kAttrFood + 1] : 0);
}

int64_t produced(LocalServer& server, int what, double usual)
{
    if (ItemConfig::singleton().getItemInofByID(what)) return int64_t(usual);
    auto effects = allEffects(server);
    return int64_t(usual * double(paceOf(what, effects)) / 10'000);
}

int32_t stored(LocalServer& server, const Building& b)
{
    const ResourceFunction* row = CBuildingFunctionConfig::singleton().getResourctFunction(b.kind, b.level);
    if (!row) return 0;
    const int64_t grown =
        produced(server, row->harvest_type, row->harvest_num * double(server.now() - b.collectedSec));
    return int32_t(std::min(grown, produced(server, row->harvest_type, row->max_capacity)));
}

// A bonus makes the fields faster from now on: what they have grown before stays as it is.
static void changePace(LocalServer& server)
{
    auto& paces = server.data<std::map<int32_t, int64_t>>("FieldPace"); // by resource
    auto effects = allEffects(server);
    for (int resource = kAttrFood; resource <= kAttrSilver; ++resource) {
        const int64_t pace = paceOf(resource, effects);
        const int64_t before = std::exchange(paces[resource], pace);
        if (!before || before == pace) continue;
        for (auto& [position, b] : cityOf(server).buildings)
            if (const auto* row = CBuildingFunctionConfig::singleton().getResourctFunction(b.kind, b.level);
                row && row->harvest_type == resource)
                b.collectedSec = server.now() - (server.now() - b.collectedSec) * before / pace;
    }
}

static void payBuilding(LocalServer& server, int kind, int level)
{
    const LevelUpInfo* row = CBuildingLevelUpConfig::singleton().getBuildInfo(kind, level);
    if (!row) return;
    for (const auto& [resource, amount] : row->requirement_money)
        server.earn(resource, -amount);
    addAll(server, row->requirement_item, -1);
}

static void giveBack(LocalServer& server, int kind, int level) // half of the resources, as the question says
{
    const LevelUpInfo* row = CBuildingLevelUpConfig::singleton().getBuildInfo(kind, level);
    if (!row) return;
    for (const auto& [resource, amount] : row->requirement_money)
        server.earn(resource, amount / 2);
    addAll(server, row->requirement_item);
}

static int powerOf(int kind, int level)
{
    const LevelUpInfo* row = CBuildingLevelUpConfig::singleton().getBuildInfo(kind, level);
    return row ? row->power : 0;
}

static void praise(LocalServer& server, const Building& b) // for a level that stands
{
    const LevelUpInfo* now = CBuildingLevelUpConfig::singleton().getBuildInfo(b.kind, b.level);
    if (!now) return;
    praiseWork(server, now->power - powerOf(b.kind, b.level - 1), now->LordExp);
    countBuilding(server, now->requirement_time);
    countForTask(server, CommonTask::Buildings, 1);
}

static void findInField(LocalServer& server, const Building& b) // while an event says so
{
    constexpr int kHelpingHands = 602, kKind = 10, kLongSec = 3600;
    const auto* event = SpecialGlobalConfig::singleton().getInfoByID(kKind, kHelpingHands);
    if (!event || !isRunning(server, kHelpingHands) || server.now() - b.collectedSec < kLongSec) return;
    for (const auto& [position, each] : cityOf(server).buildings) {
        if (&each != &b) continue;
        CMSG_SPECIAL_EVENT_DROP found{.buildingId = uint16_t(position)};
        found.drops.assign(event->Item.begin(), event->Item.end());
        server.push(found);
    }
    addAll(server, event->Item);
}

static constexpr int kBuildingSpeed = 100; // an effect

static void work(LocalServer& server, Building& b, int operation, int kind)
{
    const int64_t now = server.now();
    const auto begin = [&](int state) {
        const LevelUpInfo* row =
            CBuildingLevelUpConfig::singleton().getBuildInfo(b.kind, state == 2 ? b.level + 1 : b.level);
        b.state = int8_t(state);
        b.endSec = server.endOfWork(
            !row             ? 60
                : state == 3 ? row->remove_time
                             : shortened(server, row->requirement_time, kBuildingSpeed));
    };
    const auto finish = [&] {
        if (b.state == 3) return void(b.endSec = now); // then the game reports its end
        if (b.state == 2) ++b.level;
        b.state = 0;
    };
    switch (operation) {
    case 1:
    case 2:
        b = {.kind = int16_t(kind), .collectedSec = now};
        payBuilding(server, b.kind, 1);
        return operation == 1 ? begin(1) : void();
    case 3: return giveBack(server, b.kind, 1);
    case 5: return begin(3);
    case 6: b.state = 0; return;
    case 8: payBuilding(server, b.kind, b.level + 1); return begin(2);
    case 9: payBuilding(server, b.kind, ++b.level); return;
    case 10: giveBack(server, b.kind, b.level + 1), b.state = 0; return;
    case 4:
    case 11: return finish();
    case 12:
        changePace(server); // a bonus may have ended unnoticed
        if (const ResourceFunction* row =
                CBuildingFunctionConfig::singleton().getResourctFunction(b.kind, b.level)) {
            server.earn(row->harvest_type, stored(server, b));
            countHarvest(server, row->harvest_type, stored(server, b));
            findInField(server, b);
        }
        b.collectedSec = now;
        return;
    case 16: payToFinish(server, b.endSec - now); return finish();
    case 17: return b.endSec <= now ? finish() : void();
    }
}

// False: the building is not in the state for it, or it is as high as can be.
static bool isPossible(LocalServer& server, const City& city, const CMSG_BUILDING_OPERAT_REQUEST& request)
{
    const auto hasEnded = [&](const Building& b) {
        return server.hasEnded(b.endSec - freeSecondsOf(server));
    };
    const auto& levels = CBuildingLevelUpConfig::singleton();
    const Building* b = lookUp(city.buildings, request.position);
    const bool isNew = request.operation == 1 || request.operation == 2;
    const bool needsBuilder = request.operation == 1 || request.operation == 5 || request.operation == 8;
    const auto works =
        std::ranges::count_if(city.buildings, [](auto& each) { return each.second.state != 0; });
    if (needsBuilder && works > (city.hireEndSec > server.now())) return false;
    if (isNew || !b) return isNew && !b && levels.getBuildInfo(request.kindOrItem, 1);
    switch (request.operation) {
    case 3: return b->state == 1;
    case 4: return b->state == 1 && hasEnded(*b);
    case 5: return !b->state && levels.isBuildingCanRemove(b->kind);
    case 6: return b->state == 3;
    case 7: return b->state == 3 && hasEnded(*b);
    case 8:
    case 9: return !b->state && !levels.isTopBuildLevel(b->kind, b->level);
    case 10: return b->state == 2;
    case 11: return b->state == 2 && hasEnded(*b);
    case 16:
    case 17: return b->state;
    }
    return true;
}

// What the player gives for a work beside its costs: time from items, resources from boxes, gold for what is missing.
static void takeExtras(LocalServer& server, Building& b, const CMSG_BUILDING_OPERAT_REQUEST& request)
{
    if (request.operation == 17) {
        useOnWork(server, b.endSec, request.kindOrItem, request.itemCount);
        return;
    }
    const bool isAtOnce = request.operation == 2 || request.operation == 9;
    const bool isNew = request.operation == 1 || request.operation == 2;
    if (!isNew && request.operation != 8 && !isAtOnce) return;
    const auto* level = CBuildingLevelUpConfig::singleton().getBuildInfo(
        isNew ? request.kindOrItem : b.kind, isNew ? 1 : b.level + 1);
    if (!level) return;
    if (request.useGold) coverCosts(server, level->requirement_money, request.items);
    if (!isAtOnce) return;
    payToFinish(server, shortened(server, level->requirement_time, kBuildingSpeed));
    for (const auto& [item, count] : level->requirement_item)
        buyMissing(server, item, count);
}

static SLeagueHelpInfo helpFor(const Building& b)
{
    constexpr int kNew = 1; // it has no level yet
    return {.building = uint16_t(b.kind), .level = uint16_t(b.state == kNew ? 0 : b.level)};
}

static bool canBeHelped(const Building& b)
{
    constexpr int kRemoval = 3;
    return b.state && b.state != kRemoval;
}

// The league knows a work by the building's kind, so who helps with one field helps with all that are worked on.
static auto shorterBy(LocalServer& server, int kind) // the seconds of whoever helps
{
    return [&server, kind](int64_t seconds) {
        for (auto& [position, b] : cityOf(server).buildings) {
            if (b.kind != kind || !canBeHelped(b)) continue;
            b.endSec -= seconds;
            server.push(CMSG_UPDATE_BUILDING{.building = tell(server, position, b)});
        }
    };
}

static void askForHelp(LocalServer& server, const Building& b)
{
    if (canBeHelped(b)) askLeague(server, helpFor(b), shorterBy(server, b.kind));
}

static void thankForHelp(LocalServer& server, const Building& done) // unless another one still needs it
{
    const auto needsIt = [kind = done.kind](const auto& each) {
        return each.second.kind == kind && canBeHelped(each.second);
    };
    if (std::ranges::none_of(cityOf(server).buildings, needsIt)) thankLeague(server, helpFor(done));
}

static constexpr int64_t kForGood = INT32_MAX; // seconds of a builder who stays

static void assignWorkers(City& own) // who works stays there, the first idle one takes what is new
{
    for (int16_t& place : own.workPlaces)
        if (const Building* b = lookUp(own.buildings, place); !b || !b->state) place = 0;
    for (const auto& [position, b] : own.buildings) {
        if (!b.state || std::ranges::count(own.workPlaces, position)) continue;
        const auto idle = std::ranges::find(own.workPlaces, 0);
        if (idle != own.workPlaces.end()) *idle = position;
    }
}

static void tellWorkers(LocalServer& server)
{
    City& own = cityOf(server);
    assignWorkers(own);
    const int64_t hired = own.hireEndSec == kForGood ? kForGood : own.hireEndSec - server.now();
    server.push(CMSG_WORKER_INFO{
        .workers = {
            {.workerId = 0, .position = own.workPlaces[0]},
            {.workerId = 1,
             .position = own.workPlaces[1],
             .hireSeconds = int32_t(std::max<int64_t>(0, hired))}}});
}

static const OnPaid s_builderPaid([](PaidPack& paid) {
    if (paid.packType != CGlobalConfig::singleton().PermanentBuildPackage.ID) return;
    cityOf(paid.server).hireEndSec = kForGood;
    tellWorkers(paid.server);
});

static Responder building([](LocalServer& server) {
    auto& own = server.data<City>("Building");
    server.onEnter([&] {
        cityOf(server);
        if (!own.hireEndSec) own.hireEndSec = server.now() + 86'400;
        server.push(CMSG_BUILDING_BASE_INF{.openAreas = own.openAreas});
        CMSG_BUILDING_INFO all;
        for (const auto& [position, b] : own.buildings)
            all.buildings.push_back(tell(server, position, b));
        server.push(all);
        for (const auto& [position, b] : own.buildings)
            if (b.state) awaitHelp(server, helpFor(b), shorterBy(server, b.kind));
        tellWorkers(server);
    });
    server.onChanged([&] { changePace(server); });
    onNewLeague(
        server, [] {},
        [&] { // it hears of what he has begun before
            for (const auto& [position, b] : own.buildings)
                askForHelp(server, b);
        });
    server.on<CMSG_BUILDING_OPERAT_REQUEST>([&](auto& request) {
        if (!isPossible(server, own, request)) {
            const Building* known = lookUp(own.buildings, request.position);
            if (known) server.push(CMSG_UPDATE_BUILDING{.building = tell(server, request.position, *known)});
            return;
        }
        Building& b = own.buildings[request.position];
        const Building before = b;
        takeExtras(server, b, request);
        work(server, b, request.operation, request.kindOrItem);
        enum { kBuildAtOnce = 2, kGiveUpBuilding = 3 };
        const bool isBuilt = request.operation == kBuildAtOnce ||
            (before.state == 1 && !b.state && request.operation != kGiveUpBuilding);
        if (isBuilt || b.level > before.level) praise(server, b);
        const bool isCastleRaised = b.kind == 1 && b.level > before.level;
        server.push(CMSG_BUILDING_OPERAT_RETURN{
            .operation = request.operation, .building = tell(server, request.position, b)});
        const bool isBarracks = b.kind >= 28 && b.kind <= 31;
        if (isBarracks && b.level > before.level) raiseSoldiers(server);
        if (request.operation == 12) server.didToday(1, 1);
        if (request.operation == 1 || request.operation == 8) askForHelp(server, b);
        const auto* reward = isCastleRaised ? CUpRewardConfig::singleton().getCityReward(b.level) : nullptr;
        if (reward) {
            addAll(server, *reward);
            server.push(CMSG_SYN_UPGRADE_REWARD{.rewardFlag = 2, .cityLevel = b.level});
        }
        if (isCastleRaised) {
            inviteWives(server), tellPacks(server); // a new wife speaks after the reward's window
            tellCastles(server);
        }
        const auto& share = CGlobalConfig::singleton().FB;
        if (isCastleRaised && b.level == share.CityLv)
            server.earn(kAttrGold, share.Reward); // the window that asks him to share it says so
        if (!b.state) {
            server.reached(9, b.kind, levelOf(own, b.kind));
            server.reached(8, b.kind, countOf(own, b.kind));
        }
        if (request.operation == 7) server.earn(kAttrPower, -powerOf(b.kind, b.level));
        if (request.operation == 3 || request.operation == 7) own.buildings.erase(request.position);
        if (before.state) thankForHelp(server, before);
        tellWorkers(server);
    });
    server.on<CMSG_BUILDING_HELP_REQUEST>([&](auto& request) {
        if (const Building* b = lookUp(own.buildings, request.position)) askForHelp(server, *b);
    });
    server.on<CMSG_EXCHANGE_BUILDING_REQUEST>([&](auto& request) {
        for (const auto& [one, other] : request.exchanges) {
            auto first = own.buildings.extract(one), second = own.buildings.extract(other);
            if (first) first.key() = other, own.buildings.insert(std::move(first));
            if (second) second.key() = one, own.buildings.insert(std::move(second));
            for (int16_t& place : own.workPlaces)
                place = place == one ? other : place == other ? one : place;
        }
        server.push(CMSG_EXCHANGE_BUILDING_RETURN{});
        tellWorkers(server);
    });
    server.on<CMSG_EMPLOY_WORKER_REQUEST>([&](auto& request) {
        const auto& prices = CGlobalConfig::singleton();
        if (own.hireEndSec == kForGood || !spend(server, {kAttrGold, prices.Employ_Gold * request.periods}))
            return;
        own.hireEndSec =
            std::max(own.hireEndSec, server.now()) + int64_t(prices.Employ_Time) * request.periods;
        tellWorkers(server);
    });
    const auto open = [&](int8_t area) { // one after the other
        const auto* row = CBuildingAreaConfig::singleton().getOpenArea(area);
        if (!row || area != own.openAreas + 1 || castleOf(server) < row->home_town_lvl) return false;
        own.openAreas = area;
        server.push(CMSG_OPEN_AREA_RETURN{.openAreas = area});
        return true;
    };
    server.on<CMSG_OPEN_AREA_REQUEST>([open](auto& request) { open(request.areaId); });
    server.on<CMSG_GOLD_OPEN_AREA_REQUEST>([&, open](auto& request) {
        if (open(request.areaId)) server.earn(kAttrGold, -100);
    });
});
