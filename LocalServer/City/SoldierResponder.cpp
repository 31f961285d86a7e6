#include "Config/Buff.h"
#include "Config/Xml/Soldier.h"
#include "Config/Xml/WarDamage.h"
#include "LocalServer/City/Barracks.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Events/Contests.h"
#include "LocalServer/Events/Counts.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Lord/WarRecord.h"
#include "LocalServer/Paying.h"
#include "Protocol/Lord/HeroMsg.h"

#include <bit>

namespace {
using Counts = std::map<int32_t, int32_t>;
} // namespace

int32_t soldierOf(LocalServer& server, int32_t type)
{
    const auto& own = server.data<Soldiers>("Soldier").own;
    const auto found = own.lower_bound(type * 1000);
    int32_t best = found != own.end() && found->first / 1000 == type ? found->first : type * 1000 + 1;
    const auto* kind = SoldiersXml::singleton().getHeadByKey(type);
    const int barracks = kind ? levelOf(cityOf(server), kind->BuildID) : 0;
    if (kind)
        for (const auto* each : kind->getDataArr())
            if (each->Upgrade_Build <= barracks) best = std::max(best, each->ArmID);
    return best;
}

void tellSoldiers(LocalServer& server)
{
    auto& own = server.data<Soldiers>("Soldier");
    std::map<int32_t, int64_t> raised;
    for (const auto& [id, count] : own.own)
        raised[soldierOf(server, id / 1000)] += count;
    own.own = std::move(raised);
    CMSG_SYS_SOLDIER_INFO all{.healEndTime = own.healEndSec};
    for (const auto& [id, count] : own.own)
        all.soldiers.push_back({id, count});
    for (const auto& [type, batch] : own.training)
        all.training.push_back(batch);
    for (const auto& [type, count] : own.injured)
        all.injured.push_back({type, count});
    for (const auto& [type, count] : own.healing)
        all.healing.push_back({type, count});
    server.push(all);
}

static void addPower(LocalServer& server, int32_t soldier, int64_t count) // below 0: they fell
{
    if (const auto* row = SoldiersXml::singleton().getCellByKey(soldier / 1000, soldier))
        server.earn(kAttrPower, int64_t(row->Power * double(count)));
}

void raiseSoldiers(LocalServer& server)
{
    const auto& own = server.data<Soldiers>("Soldier");
    const auto before = own.own;
    tellSoldiers(server);
    for (const auto& [id, count] : before) {
        const int32_t type = id / 1000, now = soldierOf(server, type);
        if (now == id) continue;
        const int64_t all = count + lookUp(own.away, type, int64_t(0));
        addPower(server, id, -all);
        addPower(server, now, all);
        const int32_t injured = lookUp(own.injured, type, 0), healing = lookUp(own.healing, type, 0);
        const auto* batch = lookUp(own.training, type);
        const int32_t trained = batch ? batch->count : 0;
        server.push(CMSG_SOLDIER_CHANGE_LEVEL{
            .soldierType = type,
            .level = int16_t(now % 1000),
            .countBefore = count,
            .countAfter = count,
            .injuredBefore = injured,
            .injuredAfter = injured,
            .trainingBefore = trained,
            .trainingAfter = trained,
            .healingBefore = healing,
            .healingAfter = healing});
    }
}

void muster(LocalServer& server, int32_t type, int64_t count)
{
    auto& own = server.data<Soldiers>("Soldier");
    int64_t &there = own.own[soldierOf(server, type)], &away = own.away[type];
    count = std::max(count, -there);
    there += count;
    away = std::max<int64_t>(0, away - count);
    tellSoldiers(server);
}

int64_t bedsOf(LocalServer& server)
{
    constexpr int kMoreBeds = 103;
    int64_t beds = 0;
    for (const auto& [position, building] : cityOf(server).buildings)
        if (const auto* row =
                CBuildingFunctionConfig::singleton().getHospitalFnction(building.kind, building.level);
            row && building.state != 1)
            beds += row->max_cure;
    return beds * (10'000 + effectOf(server, kMoreBeds)) / 10'000;
}

static int64_t freeBeds(LocalServer& server)
{
    const auto& own = server.data<Soldiers>("Soldier");
    int64_t beds = bedsOf(server);
    for (const auto* patients : {&own.injured, &own.healing})
        for (const auto& [type, count] : *patients)
            beds -= count;
    return std::max<int64_t>(0, beds);
}

int64_t bringFallen(LocalServer& server, int32_t type, int64_t count)
{
    if (count < 1) return 0;
    constexpr int kHospital = 34;
    const auto* hospital = CBuildingFunctionConfig::singleton().getHospitalFnction(
        kHospital, levelOf(cityOf(server), kHospital));
    const auto* care =
        hospital ? CBuffEffect::singleton().getBuffEffectData(hospital->atkwoundrate) : nullptr;
    const int64_t share = care && !care->Value.empty() ? int64_t(care->Value.front()) : 0;
    const int64_t saved = std::min(count * share / 10'000, freeBeds(server)), dead = count - saved;
    auto& own = server.data<Soldiers>("Soldier");
    if (saved) own.injured[type] += int32_t(saved);
    own.away[type] = std::max<int64_t>(0, own.away[type] - count);
    const int32_t soldier = soldierOf(server, type);
    addPower(server, soldier, -count);
    countDead(server, soldier, dead);
    tellSoldiers(server);
    return saved;
}

Fallen carryHome(LocalServer& server, int32_t type, int64_t count)
{
    const int32_t soldier = soldierOf(server, type);
    auto& own = server.data<Soldiers>("Soldier");
    count = std::clamp<int64_t>(count, 0, own.own[soldier]);
    const auto* losses = Army_lossrewardXml::singleton().getCellByKey(soldier % 1000);
    Fallen fallen{.wounded = std::min(count, freeBeds(server))};
    fallen.dead = std::min<int64_t>(count - fallen.wounded, losses ? losses->Soldier : 0);
    if (fallen.wounded) own.injured[type] += int32_t(fallen.wounded);
    own.own[soldier] -= fallen.wounded + fallen.dead; // the others have only run away
    addPower(server, soldier, -(fallen.wounded + fallen.dead));
    countDead(server, soldier, fallen.dead);
    tellSoldiers(server);
    return fallen;
}

static int64_t secondsToTrain(LocalServer& server, const SoldiersXml::Cell& cell, int64_t count)
{
    constexpr int kTrainingSpeed = 107, kOfInfantry = 136; // types 2, 4 and 8 follow
    const int own = kOfInfantry + std::countr_zero(unsigned(cell.ArmID / 1000));
    return shortened(server, cell.OneProTime * count, kTrainingSpeed, own);
}

using Costs = std::vector<NumberValue>;

static void add(Costs& costs, const auto& each, int64_t count)
{
    for (const auto& [resource, amount] : each) {
        auto at = std::ranges::find(costs, resource, &NumberValue::id);
        if (at == costs.end()) at = costs.insert(at, {resource, 0});
        at->value += int32_t(amount * count);
    }
}

static void cheapen(LocalServer& server, Costs& costs, int effect, int another = 0)
{
    const int64_t less = effectOf(server, effect) + (another ? effectOf(server, another) : 0);
    const int64_t share = std::max<int64_t>(0, 10'000 - less);
    for (auto& [resource, amount] : costs)
        amount = int(amount * share / 10'000);
}

static Costs costsToTrain(LocalServer& server, const SoldiersXml::Cell& cell, int64_t count)
{
    constexpr int kCheaperTraining = 118, kOfInfantry = 132; // types 2, 4 and 8 follow
    Costs costs;
    add(costs, cell.OneProNeedR, count);
    cheapen(server, costs, kCheaperTraining, kOfInfantry + std::countr_zero(unsigned(cell.ArmID / 1000)));
    return costs;
}

static void pay(LocalServer& server, const Costs& costs) // as far as there is any
{
    for (const auto& [resource, amount] : costs)
        server.earn(resource, -amount);
}

static void countTrained(LocalServer& server, int32_t type, int64_t trained)
{
    constexpr int kTrained = 13; // an extra attribute
    server.setExtra(kTrained, server.data<Soldiers>("Soldier").trained += trained);
    addPower(server, soldierOf(server, type), trained);
    server.didToday(14, int(trained));
    countForTask(server, CommonTask::Soldiers, trained);
    constexpr int kPointsOfASoldier = 2;
    countDeed(server, Deed::Training, trained * kPointsOfASoldier);
    constexpr int kTraining = 127;
    server.reached(kTraining, type, int(trained));
}

void hire(
    LocalServer& server, const std::map<int32_t, int64_t>& room,
    const std::map<int32_t, std::multiset<int64_t>>& others)
{
    auto& own = server.data<Soldiers>("Soldier").own;
    int64_t seconds = 0;
    Costs costs;
    CMSG_HERO_SOLDIER_RECRUIT_RETURN hired{.result = 1};
    for (const auto& [type, count] : room) {
        const int32_t id = soldierOf(server, type);
        const auto* cell = SoldiersXml::singleton().getCellByKey(type, id);
        int64_t missing = count - own[id];
        for (const int64_t led : lookUp(others, type, {}))
            if (missing <= 0) missing += led; // a full one, who has his share of those at home
        if (!cell || missing <= 0) continue;
        own[id] += missing;
        seconds += secondsToTrain(server, *cell, missing);
        add(costs, costsToTrain(server, *cell, missing), 1);
        countTrained(server, type, missing);
        hired.soldiers.push_back({type, own[id]});
    }
    coverCosts(server, costs, {});
    pay(server, costs);
    payForTime(server, seconds);
    server.push(hired);
    tellSoldiers(server);
}

// Every hour, at home and away. When the player is gone for long, the kitchen closes after half a day.
static void eat(LocalServer& server)
{
    constexpr int64_t kMealSec = 3600, kMostMeals = 12;
    auto& own = server.data<Soldiers>("Soldier");
    if (!own.lastMealSec) own.lastMealSec = server.now();
    const int64_t meals = (server.now() - own.lastMealSec) / kMealSec;
    if (meals < 1) return;
    own.lastMealSec += meals * kMealSec;
    double eaten = 0;
    const auto add = [&](int32_t soldier, int64_t count) {
        if (const auto* row = SoldiersXml::singleton().getCellByKey(soldier / 1000, soldier))
            eaten += row->OneConsumeC * double(count);
    };
    for (const auto& [soldier, count] : own.own)
        add(soldier, count);
    for (const auto& [type, count] : own.away)
        add(soldierOf(server, type), count);
    server.earn(kAttrFood, -int64_t(eaten * double(std::min(meals, kMostMeals))));
}

static Responder soldier([](LocalServer& server) {
    auto& own = server.data<Soldiers>("Soldier");
    const auto soldierOf = [&](int32_t type) { return ::soldierOf(server, type); };
    const auto cellOf = [soldierOf](int32_t type) {
        return SoldiersXml::singleton().getCellByKey(type, soldierOf(type));
    };
    struct Healing {
        Costs costs;
        int64_t seconds = 0;
    };
    const auto healingOf = [&server, cellOf](const auto& soldiers) {
        constexpr int kHealingSpeed = 104, kCheaperHealing = 105;
        Healing all;
        for (const auto& [type, count] : soldiers)
            if (const auto* cell = cellOf(type)) {
                add(all.costs, cell->OneReliveNeedr, count);
                all.seconds += int64_t(cell->OneReliveTime) * count;
            }
        all.seconds = shortened(server, all.seconds, kHealingSpeed);
        cheapen(server, all.costs, kCheaperHealing);
        return all;
    };
    const auto collect = [&, soldierOf](int32_t type) {
        int64_t& count = own.own[soldierOf(type)];
        const int32_t trained = own.training[type].count;
        count += trained;
        own.training.erase(type);
        countTrained(server, type, trained);
        server.push(CMSG_SOLDIER_PRODUCE_OVER_RETURN{.soldierType = type, .count = count});
    };
    const auto makeRoom = [&, collect](int32_t type) { // false: others are still being trained
        const auto* batch = lookUp(own.training, type);
        if (batch && batch->endTime > server.now()) return false;
        if (batch) collect(type);
        return true;
    };
    const auto heal = [&, soldierOf] {
        CMSG_SOLDIER_CURE_OVER_RETURN done;
        for (const auto& [type, count] : own.healing) {
            done.soldiers[type] = own.own[soldierOf(type)] += count;
            addPower(server, soldierOf(type), count);
            warRecordOf(server).healed += uint32_t(count);
        }
        static_cast<Counts&>(done.injured) = own.injured;
        own.healing.clear();
        own.healEndSec = 0;
        server.push(done);
    };
    const auto patients = [&, heal](const Counts& chosen) { // none while the doctor is busy
        if (!own.healing.empty() && own.healEndSec <= server.now()) heal();
        Counts there;
        for (const auto& [type, count] : own.healing.empty() ? chosen : Counts())
            if (const int32_t some = std::min(count, lookUp(own.injured, type, 0)); some > 0)
                there[type] = some;
        return there;
    };
    const auto lieDown = [&](const Counts& chosen) {
        for (const auto& [type, count] : chosen)
            own.injured[type] -= count, own.healing[type] += count;
        std::erase_if(own.injured, [](const auto& left) { return left.second < 1; });
    };
    server.onEnter([&] {
        tellSoldiers(server);
        eat(server);
    });
    server.onChanged([&] { eat(server); });
    server.on<CMSG_SOLDIER_NORMAL_PRODUCE_REQUEST>([&, cellOf, makeRoom](auto& request) {
        const auto* cell = cellOf(request.soldierType);
        if (!cell || request.count < 1 || !makeRoom(request.soldierType)) return;
        const Costs costs = costsToTrain(server, *cell, request.count);
        if (request.useItems) coverCosts(server, costs, request.items);
        pay(server, costs);
        const int64_t end = server.endOfWork(secondsToTrain(server, *cell, request.count));
        own.training[request.soldierType] = {request.soldierType, request.count, end};
        server.push(CMSG_SOLDIER_NORMAL_PRODUCE_RETURN{
            .soldierType = request.soldierType, .count = request.count, .endTime = end});
    });
    server.on<CMSG_SOLDIER_GOLD_PRODUCE_REQUEST>([&, collect, makeRoom, cellOf](auto& request) {
        const auto* cell = cellOf(request.soldierType);
        if (!cell || request.count < 1 || !makeRoom(request.soldierType)) return;
        const Costs costs = costsToTrain(server, *cell, request.count);
        coverCosts(server, costs, {});
        pay(server, costs);
        payForTime(server, secondsToTrain(server, *cell, request.count));
        own.training[request.soldierType].count = request.count;
        collect(request.soldierType);
    });
    server.on<CMSG_SOLDIER_GOLD_SPEED_PRODUCE_REQUEST>([&, collect](auto& request) {
        const auto* batch = lookUp(own.training, request.soldierType);
        if (!batch) return;
        payForTime(server, batch->endTime - server.now());
        collect(request.soldierType);
    });
    server.on<CMSG_SOLDIER_ITEM_SPEED_PRODUCE_REQUEST>([&](auto& request) {
        auto* batch = lookUp(own.training, request.soldierType);
        if (!batch) return;
        useOnWork(server, batch->endTime, request.itemId, request.itemCount);
        server.push(CMSG_SOLDIER_ITEM_SPEED_PRODUCE_RETURN{
            .soldierType = request.soldierType, .endTime = batch->endTime});
    });
    server.on<CMSG_SOLDIER_PRODUCE_OVER_REQUEST>([&, collect](auto& request) {
        for (const int32_t type : request.soldierTypes)
            if (const auto* batch = lookUp(own.training, type); batch && server.hasEnded(batch->endTime))
                collect(type);
    });
    server.on<CMSG_SOLDIER_NORMAL_CURE_REQUEST>([&, patients, lieDown, healingOf](auto& request) {
        const Counts chosen = patients(request.soldiers);
        if (chosen.empty()) return;
        const Healing work = healingOf(chosen);
        if (request.useItems) coverCosts(server, work.costs, request.items);
        pay(server, work.costs);
        lieDown(chosen);
        own.healEndSec = server.endOfWork(work.seconds);
        CMSG_SOLDIER_NORMAL_CURE_RETURN reply{.healEndTime = own.healEndSec};
        static_cast<Counts&>(reply.healing) = own.healing;
        static_cast<Counts&>(reply.injured) = own.injured;
        server.push(reply);
    });
    server.on<CMSG_SOLDIER_GOLD_CURE_REQUEST>([&, patients, lieDown, heal, healingOf](auto& request) {
        const Counts chosen = patients(request.soldiers);
        if (chosen.empty()) return;
        const Healing work = healingOf(chosen);
        coverCosts(server, work.costs, {});
        pay(server, work.costs);
        payForTime(server, work.seconds);
        lieDown(chosen);
        heal();
    });
    server.on<CMSG_SOLDIER_GOLD_SPEED_CURE_REQUEST>([&, heal](auto&) {
        payForTime(server, own.healEndSec - server.now());
        heal();
    });
    server.on<CMSG_SOLDIER_ITEM_SPEED_CURE_REQUEST>([&](auto& request) {
        if (own.healing.empty()) return;
        useOnWork(server, own.healEndSec, request.itemId, request.itemCount);
        server.push(CMSG_SOLDIER_ITEM_SPEED_CURE_RETURN{.healEndTime = own.healEndSec});
    });
    server.on<CMSG_SOLDIER_CURE_OVER_REQUEST>([&, heal](auto&) {
        if (server.hasEnded(own.healEndSec)) heal();
    });
    server.on<CMSG_SOLDIER_DISMISS_REQUEST>([&, soldierOf, cellOf](auto& request) {
        int64_t& left = own.own[soldierOf(request.soldierType)];
        const bool areThere = request.count > 0 && left >= request.count;
        const auto* cell = areThere ? cellOf(request.soldierType) : nullptr;
        if (!cell) return;
        s_hasPaid = true;
        left -= request.count;
        addPower(server, soldierOf(request.soldierType), -request.count);
        for (const auto& [resource, amount] : cell->OneFireGetR)
            server.earn(resource, int64_t(amount) * request.count);
        server.push(CMSG_SOLDIER_DISMISS_RETURN{.soldierType = request.soldierType, .count = request.count});
    });
});
