#include "LocalServer/Map/Marches.h"

#include "Config/Global.h"
#include "Config/Monster.h"
#include "Config/Shop.h"
#include "Config/Xml/Item.h"
#include "Config/Xml/Soldier.h"
#include "Engine/Core/Json.h"
#include "LocalServer/City/Barracks.h"
#include "LocalServer/City/Bonuses.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Events/Counts.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/League/KnownLeagues.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/WarLetters.h"
#include "LocalServer/Social/Letters.h"
#include "LocalServer/Wars/Battlefield.h"
#include "Protocol/Lord/HeroMsg.h"
#include "Protocol/Map/MapBattleMsg.h"
#include "Protocol/Map/MarchSpeed.h"

#include <cmath>

static constexpr int kFightSec = 3;

void Marches::goOn()
{
    for (const March& march : std::vector(m_own.marches)) {
        tell(march);
        await(march);
    }
    for (const auto& [queue, stay] : std::map(m_own.gathering))
        goOnGathering(queue);
    for (const auto& [queue, stay] : std::map(m_own.camping))
        awaitEndOfDigging(queue);
    for (const auto& [queue, stay] : std::map(m_own.rallies))
        awaitRally(queue);
    for (const March& march : std::vector(m_own.fighting)) {
        tell(march);
        awaitEndOfFight(march);
    }
    awaitEndOfPlacements();
    tellCamps();
    tellRallies();
    tellWhoIsOut();
}

uint16_t Marches::freeQueue() const
{
    const auto isUsed = [&](uint16_t queue) {
        const auto has = [&](const March& march) { return march.queue == queue; };
        return m_own.gathering.contains(queue) || m_own.camping.contains(queue) ||
            m_own.rallies.contains(queue) || std::ranges::any_of(m_own.marches, has) ||
            std::ranges::any_of(m_own.fighting, has);
    };
    uint16_t queue = 1;
    while (isUsed(queue))
        ++queue;
    return queue;
}

// On the way

void Marches::takeAlong(March& m)
{
    auto& home = m_server.data<Soldiers>("Soldier").own;
    for (auto& [hero, soldiers] : m.troops) {
        const int type = armyTypeOf(hero);
        soldiers = uint32_t(std::min<int64_t>(soldiers, home[soldierOf(m_server, type)]));
        muster(m_server, type, -int64_t(soldiers));
    }
}

static bool breaksPeace(int kind) // the game has asked him first
{
    const bool isHelp = isOneOf(kind, {kMarchReinforce, kMarchDefendDominion, kMarchDefendFort});
    return isHelp || isOneOf(kind, {kMarchScout, kMarchAttack, kMarchAttackAfar});
}

void Marches::leave(March m, int fights)
{
    if (breaksPeace(m.kind)) endShield(m_server);
    if (fights > 1) m.id = ++m_own.lastMarch, m_own.fights[m.id] = fights;
    if (!m.queue) m.queue = freeQueue();
    takeAlong(m);
    constexpr int kFood = 3;
    if (isOneOf(m.kind, {kMarchMonster, kMarchBoss})) earnVigour(m, -fights);
    if (isScout(m.kind)) m_server.earn(kFood, -foodOfScout(m_server, m.target));
    if (m.kind == kMarchHolyMonster) payAttack();
    m.fromX = m_own.castleX, m.fromY = m_own.castleY;
    start(m);
}

void Marches::start(March m)
{
    if (!m.id) m.id = ++m_own.lastMarch; // on the way home it is still the same
    m.startMs = nowMs();
    m.speed = speedOf(m_server, m);
    m_own.marches.push_back(m);
    tellWhoIsOut();
    tell(m);
    if (m.kind % kMarchHome == kMarchReinforce) tellWars(m_server); // his friend may be attacked
    await(m);
}

void Marches::at(int64_t dueMs, std::function<void(Marches&)> what) const
{
    const double left = double(dueMs - m_server.now() * 1000) / 1000;
    m_server.later(std::max(0.0, left), [then = *this, dueMs, what = std::move(what)]() mutable {
        then.m_dueMs = dueMs;
        what(then);
    });
}

void Marches::await(const March& m)
{
    at(endMsOf(m), [id = m.id, start = m.startMs](Marches& then) { then.arrive(id, start); });
}

static bool staysThere(int kind)
{
    return isOneOf(kind, {kMarchCamp, kMarchReinforce, kMarchDefendFort, kMarchDefendDominion});
}

static bool comesTooLate(LocalServer& server, const Travels& own, const March& m, int64_t nowSec)
{
    switch (m.kind) {
    case kMarchMonster:
    case kMarchInvaderRallyAttack: return lookUp(own.beaten, m.target, int64_t(0)) > nowSec; // they ran away
    case kMarchAttack:
    case kMarchRallyAttack: // the player has joined his league
        return lookUp(ownLeague(server).ranks, uint64_t(m.target), 0u) > kApplicant;
    case kMarchBoss: return !lifeOfBoss(server, own);
    case kMarchHolyMonster: return holyGuards(server, own).empty();
    case kMarchGather: // another army of his works there
        return std::ranges::any_of(
            own.gathering, [&](const auto& each) { return each.second.march.target == m.target; });
    case kMarchCamp: // there is no room for a second tent
        return std::ranges::any_of(own.camping, [&](const auto& each) {
            const March& camp = each.second.march;
            return camp.kind == m.kind && camp.toX == m.toX && camp.toY == m.toY;
        });
    case kMarchAnubisRallyAttack: {
        const auto guardian = own.guardians.find(m.target);
        return guardian == own.guardians.end() || guardian->second.endSec <= nowSec;
    }
    case kMarchDominionRallyAttack: { // it is the league's by now, or the war for the throne is over
        const auto dominion = int32_t(m.target - kDominions);
        return server.data<OwnDominions>("Dominions").levels.contains(dominion) ||
            (dominion == kThrone && throneWar(server).safeUntil(server.now()));
    }
    default: return false;
    }
}

void Marches::arrive(int64_t id, int64_t startMs)
{
    const auto found = find(id);
    if (found == m_own.marches.end() || found->startMs != startMs) return; // called home, or sped up
    const March m = *found;
    m_own.marches.erase(found);
    if (isBuildUpAttackMarch(m.kind)) tellWars(m_server);
    const bool isHome = m.kind >= kMarchHome;
    m_server.push(CMSG_NOTIFY_MARCH_END{.marchId = id, .returned = isHome, .marchType = m.kind});
    const bool isLate = comesTooLate(m_server, m_own, m, nowMs() / 1000);
    const bool isPeaceful = isHome || isLate || staysThere(m.kind) || isCart(m.kind) ||
        isOneOf(m.kind, {kMarchGather, kMarchPutUp, kMarchTakeDown, kMarchDriveCamel});
    if (!isPeaceful) return fight(m);
    m_server.push(CMSG_SYNC_REMOVE_MARCH{.marchId = id});
    if (isHome) return comeHome(m);
    if (isLate) {
        payBack(m);
        return goHome(m, m.toX, m.toY);
    }
    switch (m.kind) {
    case kMarchGather: return gather(m);
    case kMarchStore:
    case kMarchFetch: exchangeGoods(m_server, m); [[fallthrough]];
    case kMarchTrade: m_own.carts.erase(id); return goHome(m, m.toX, m.toY);
    case kMarchPutUp: return putUp(m);
    case kMarchTakeDown: return takeDown(m);
    case kMarchDriveCamel: return drive(m);
    default: return stay(m);
    }
}

void Marches::goHome(March m, uint16_t x, uint16_t y)
{
    m.target = m_server.playerId, m.kind = uint8_t(m.kind + kMarchHome);
    const std::pair home = m_own.leftBehind.contains(m.id) ? std::pair(m.fromX, m.fromY)
                                                           : std::pair(m_own.castleX, m_own.castleY);
    m.fromX = x, m.fromY = y;
    std::tie(m.toX, m.toY) = home;
    start(m);
}

void Marches::comeHome(const March& m)
{
    m_own.fights.erase(m.id), m_own.leftBehind.erase(m.id);
    m_server.data<std::set<int64_t>>("PaidRallies").erase(m.id);
    for (const auto& troop : m.troops)
        muster(m_server, armyTypeOf(troop.heroId), troop.heroTroops);
    if (isStoreCart(m.kind)) unloadGoods(m_server);
    if (const auto cart = m_own.carts.extract(m.id)) // it was called back
        for (const auto& [resource, amount] : cart.mapped())
            m_server.earn(resource, amount);
    m_server.push(CMSG_HERO_QUEUE_ARMY_RETURN{.expeditionId = m.queue});
    tellWhoIsOut();
}

void Marches::callBack(int64_t id) // it turns where it is
{
    const auto found = find(id);
    if (found == m_own.marches.end() || found->kind >= kMarchHome) return;
    const March m = *found;
    m_own.marches.erase(found);
    if (isBuildUpAttackMarch(m.kind)) tellWars(m_server);
    const double share = std::min(1.0, double(m_server.now() * 1000 - m.startMs) / 1000 / secondsOf(m));
    m_server.push(CMSG_NOTIFY_MARCH_END{.marchId = id, .marchType = m.kind, .silent = 1});
    m_server.push(CMSG_SYNC_REMOVE_MARCH{.marchId = id, .immediate = 1});
    payBack(m);
    goHome(m, uint16_t(m.fromX + (m.toX - m.fromX) * share), uint16_t(m.fromY + (m.toY - m.fromY) * share));
    if (m.kind == kMarchDriveCamel) tellVisitors(m_server, m_own); // anybody may drive it now
}

void Marches::callAllBack()
{
    for (const March& march : std::vector(m_own.marches))
        if (!m_own.leftBehind.contains(march.id)) callBack(march.id);
    for (const auto& stays : {m_own.gathering, m_own.camping})
        for (const auto& [queue, stay] : stays)
            endStay(queue);
    for (const auto& [queue, stay] : std::map(m_own.rallies))
        leaveRally(stay.march.id);
}

void Marches::changeMap(bool toWar)
{
    if (!toWar) callAllBack(), tell(); // the game has forgotten them
    m_own.leftBehind.clear();
    for (const auto* all : {&m_own.marches, &m_own.fighting})
        for (const March& march : *all)
            if (toWar) m_own.leftBehind.insert(march.id);
}

void Marches::speedUp(int64_t id, int percent)
{
    const auto found = find(id);
    if (found == m_own.marches.end()) return;
    const double left = secondsOf(*found) * 1000 - double(m_server.now() * 1000 - found->startMs);
    found->startMs -= int64_t(left * percent / 100);
    tell(*found);
    await(*found);
    if (isBuildUpAttackMarch(found->kind)) tellWars(m_server);
}

// What they do there

void Marches::defend(const CMSG_START_DEFEND& request)
{
    March m{.target = int64_t(request.targetId), .kind = request.battleType};
    std::tie(m.toX, m.toY) = placeOf(m.kind == kMarchDefendDominion ? kDominions + m.target : m.target);
    if (const auto* fort = m.toX ? nullptr : fortOf(m_server, m.target)) m.toX = fort->x, m.toY = fort->y;
    if (!m.toX) std::tie(m.toX, m.toY) = kFortPlace;
    m.troops.assign(request.heroes.begin(), request.heroes.end());
    leave(m);
}

void Marches::trade(int64_t player, const std::vector<NumberValue>& goods)
{
    March m{.target = player, .kind = kMarchTrade};
    std::tie(m.toX, m.toY) = placeOf(player);
    if (!m.toX) return;
    m.id = ++m_own.lastMarch;
    for (const auto& [resource, amount] : goods) {
        const int64_t given = std::min<int64_t>(amount, m_server.has(resource));
        m_server.earn(resource, -given);
        m_own.carts[m.id].push_back({resource, int32_t(given)});
    }
    leave(m);
}

void Marches::stay(const March& m)
{
    m_own.camping[m.queue] = {m, nowMs() / 1000, 0};
    tellCamps();
    awaitEndOfDigging(m.queue);
}

void Marches::awaitEndOfDigging(uint16_t queue)
{
    Stay& camp = m_own.camping[queue];
    if (!paceDigging(m_server, camp)) return;
    at(camp.endSec * 1000, [queue, id = camp.march.id, endSec = camp.endSec](Marches& then) {
        const auto camp = then.m_own.camping.find(queue);
        if (camp != then.m_own.camping.end() && camp->second.march.id == id && camp->second.endSec == endSec)
            then.endStay(queue);
    });
}

static int resourceOf(const March& m) // of the field where it leads
{
    return int(m.target - kFields) / 100;
}

void Marches::gather(const March& m) // until they can carry no more
{
    m_own.gathering[m.queue] = {m, nowMs() / 1000, nowMs() / 1000 + secondsToGather(m)};
    goOnGathering(m.queue);
    tellFields(m_server, m_own);
}

int64_t Marches::secondsToGather(const March& m) const
{
    const int64_t most = std::min(fullFieldOf(m.target), loadOf(m_server, m, resourceOf(m)));
    const int64_t aSecond = gatheredASecond(m_server);
    return (most + aSecond - 1) / aSecond;
}

void Marches::changePace() // what they have gathered remains, the rest takes less time or more
{
    const int64_t now = m_server.now();
    for (auto& [queue, stay] : m_own.gathering) {
        const int64_t before = stay.endSec - stay.startSec, seconds = secondsToGather(stay.march);
        if (stay.endSec <= now || seconds == before) continue;
        stay.startSec = now - (now - stay.startSec) * seconds / before;
        stay.endSec = stay.startSec + seconds;
        goOnGathering(queue);
    }
    for (const auto& [queue, stay] : std::map(m_own.camping))
        awaitEndOfDigging(queue);
    tellFields(m_server, m_own);
}

static constexpr uint32_t kLessons = 12; // an hour, for each hero who gathers

void Marches::goOnGathering(uint16_t queue)
{
    const Stay& stay = m_own.gathering[queue];
    const auto left = uint32_t(std::max<int64_t>(0, stay.endSec - m_server.now()));
    m_server.push(CMSG_NOTIFY_COLLECT_INFO{
        .totalTime = uint32_t(stay.endSec - stay.startSec),
        .remainingTime = left,
        .tileX = stay.march.toX,
        .tileY = stay.march.toY,
        .queueId = queue,
        .resourceId = uint32_t(stay.march.target - kFields),
        .collectValue = kLessons});
    at(stay.endSec * 1000, [queue, id = stay.march.id, end = stay.endSec](Marches& then) {
        const auto stay = then.m_own.gathering.find(queue);
        if (stay == then.m_own.gathering.end()) return;
        if (stay->second.march.id == id && stay->second.endSec == end) then.endStay(queue);
    });
}

int64_t loadOf(LocalServer& server, const March& m, int resource)
{
    float load = 0;
    for (const auto& army : armiesOf(server, m.troops)) {
        const int soldier = int(army.soldierId);
        const auto* row = SoldiersXml::singleton().getCellByKey(soldier / 1000, soldier);
        if (row) load += row->Load * float(army.soldierCount);
    }
    constexpr int kLoad = 5, kGatheringLoad = 56; // effects
    load *= float(10'000 + effectOf(server, kLoad) + effectOf(server, kGatheringLoad)) / 10'000;
    return int64_t(load) / std::max(1, CTradeConfig::singleton().getResourceWeight(resource));
}

static int64_t learntBy(const Stay& gatherers, int64_t nowSec) // each of the heroes
{
    const auto* row =
        CResourceConfig::singleton().getResourceConfigInfo(unsigned(gatherers.march.target - kFields));
    const auto seconds = double(std::min(nowSec, gatherers.endSec) - gatherers.startSec);
    return row ? int64_t(seconds / 3600 * kLessons * row->hero_exp_base * (1 + row->hero_exp_arg)) : 0;
}

void Marches::harvest(const Stay& stay)
{
    constexpr int kGatherReport = 41;
    const int64_t field = stay.march.target - kFields;
    const int resource = resourceOf(stay.march);
    const int64_t most = std::min(fullFieldOf(stay.march.target), loadOf(m_server, stay.march, resource));
    const int64_t grown = (m_server.now() - stay.startSec) * gatheredASecond(m_server);
    const int64_t amount = m_server.now() < stay.endSec ? std::min(grown, most) : most;
    constexpr int kFood = 3;
    m_server.earn(resource, amount);
    if (resource == kFood) countFood(m_server, amount);
    const int64_t experience = learntBy(stay, m_server.now());
    for (const auto& troop : stay.march.troops)
        teach(m_server, int32_t(troop.heroId), experience);
    Json::Value letter;
    letter["nResourceID"] = Json::Int64(field), letter["nValue"] = Json::Int64(amount);
    letter["nExp"] = Json::Int64(experience);
    letter["serverid"] = 1;
    letter["nResourcePosX"] = stay.march.toX, letter["nResourcePosY"] = stay.march.toY;
    report(m_server, kGatherReport, writeJson(letter), {}, nowMs() / 1000);
}

void Marches::endStay(uint16_t queue)
{
    if (const auto worker = m_own.gathering.extract(queue)) {
        m_server.push(CMSG_NOTIFY_STOP_COLLECT{.queueId = queue});
        harvest(worker.mapped());
        tellFields(m_server, m_own);
        goHome(worker.mapped().march, worker.mapped().march.toX, worker.mapped().march.toY);
    }
    if (const auto camp = m_own.camping.extract(queue)) {
        m_server.push(CMSG_OBJECT_LEAVE_SCENE{.objectId = kTents + queue, .serverId = mapOfCastle(m_server)});
        bringFromMine(m_server, camp.mapped());
        tellCamps();
        goHome(camp.mapped().march, camp.mapped().march.toX, camp.mapped().march.toY);
    }
}

void Marches::sendHome(uint16_t queue)
{
    endStay(queue);
    const auto march = std::ranges::find(m_own.marches, queue, &March::queue);
    if (march != m_own.marches.end()) callBack(march->id);
}

static constexpr int kPost = 1; // a placement

void Marches::putUp(const March& m)
{
    constexpr int kPlacement = 10903; // an item
    const bool isTaken = std::ranges::count(m_own.placed, std::pair(m.toX, m.toY));
    if (isTaken || !spendItems(m_server, kPlacement, 1)) return; // or it stands somewhere else already
    m_own.placed.emplace_back(m.toX, m.toY);
    if (const auto* row = PlacementXml::singleton().getCellByKey(kPost))
        m_own.placedUntil[placementAt(m.toX, m.toY)] = m_server.now() + row->DelTime;
    tellVisitors(m_server, m_own);
    awaitEndOfPlacements();
}

void Marches::awaitEndOfPlacements()
{
    for (const auto& [id, endSec] : m_own.placedUntil) {
        const auto left = double(std::max<int64_t>(0, endSec - m_server.now()));
        m_server.later(left, [*this, id]() mutable {
            const auto end = m_own.placedUntil.find(id); // another one may stand there now
            if (end == m_own.placedUntil.end() || end->second > m_server.now()) return;
            removePlacement(id);
            m_server.push(CMSG_OBJECT_LEAVE_SCENE{.objectId = id, .serverId = kHomeServer});
        });
    }
}

bool Marches::removePlacement(int64_t id)
{
    m_own.placedUntil.erase(id);
    return std::erase_if(
        m_own.placed, [id](const auto& place) { return placementAt(place.first, place.second) == id; });
}

void Marches::takeDown(const March& m)
{
    constexpr int kGold = 1; // an attribute
    if (!removePlacement(placementAt(m.toX, m.toY))) return;
    if (const auto* row = PlacementXml::singleton().getCellByKey(kPost)) m_server.earn(kGold, -row->DelCost);
    m_server.later(2, [*this, id = m.target] {
        m_server.push(CMSG_OBJECT_LEAVE_SCENE{.objectId = id, .serverId = kHomeServer});
    });
}

void Marches::fight(const March& m)
{
    m_own.fighting.push_back(m);
    awaitEndOfFight(m);
}

void Marches::awaitEndOfFight(const March& m)
{
    const int64_t wonMs = endMsOf(m) + kFightSec * 1000;
    const auto isThis = [id = m.id](const March& other) { return other.id == id; };
    if (m.target) {
        at(wonMs, [m, isThis, wonMs](Marches& then) {
            const auto found = std::ranges::find_if(then.m_own.fighting, isThis);
            if (found == then.m_own.fighting.end() || !found->target) return; // awaited since a new day, too
            found->target = 0;                                                // nobody fights there any more
            const bool isLate = comesTooLate(then.m_server, then.m_own, m, wonMs / 1000);
            isLate ? then.payBack(m) : then.endFight(m); // another army of his was faster
        });
    }
    at(wonMs + 1000, [isThis](Marches& then) {
        const auto found = std::ranges::find_if(then.m_own.fighting, isThis);
        if (found == then.m_own.fighting.end()) return;
        const March home = *found; // without the fallen
        then.m_own.fighting.erase(found);
        then.m_server.push(CMSG_SYNC_REMOVE_MARCH{.marchId = home.id, .immediate = 1});
        then.goHome(home, home.toX, home.toY);
    });
}
