#include "LocalServer/Map/Marches.h"

#include "Config/Dominion.h"
#include "LocalServer/City/Barracks.h"
#include "LocalServer/City/Bonuses.h"
#include "LocalServer/Events/Season.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Map/Attackers.h"
#include "LocalServer/Map/MapLand.h"
#include "Protocol/Lord/HeroMsg.h"
#include "Protocol/Map/MarchMsg.h"
#include "Protocol/Map/MarchSpeed.h"

Marches::Marches(LocalServer& server, int64_t dueMs)
    : costs(server),
      rallies(*this, server),
      camps(*this, server),
      placements(*this, server),
      fights(*this, server),
      giants(*this, server),
      m_server(server),
      m_own(server.data<Travels>("Travels")),
      m_ways(m_own.marches),
      m_dueMs(dueMs)
{
}

void Marches::goOn()
{
    for (const March& march : std::vector(m_ways)) {
        tell(march);
        await(march);
    }
    for (const March& march : m_own.fighting)
        tell(march);
    fights.goOn();
    placements.goOn();
    camps.goOn();
    rallies.goOn();
    tellWhoIsOut();
}

uint16_t Marches::freeQueue() const
{
    const auto isUsed = [&](uint16_t queue) {
        const auto has = [&](const March& march) { return march.queue == queue; };
        return m_own.gathering.contains(queue) || m_own.camping.contains(queue) ||
            m_own.rallies.contains(queue) || std::ranges::any_of(m_ways, has) ||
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
    costs.pay(m, fights);
    m.fromX = m_own.castleX, m.fromY = m_own.castleY;
    start(m);
}

void Marches::start(March m)
{
    if (!m.id) m.id = ++m_own.lastMarch; // on the way home it is still the same
    m.startMs = nowMs();
    m.speed = speedOf(m_server, m);
    m_ways.push_back(m);
    tellWhoIsOut();
    tell(m);
    if (getWayOut(m.kind) == kMarchReinforce) tellWars(m_server); // his friend may be attacked
    await(m);
}

void Marches::at(int64_t dueMs, std::function<void(Marches&)> what) const
{
    const double left = double(dueMs - m_server.nowMs()) / 1000;
    m_server.later(std::max(0.0, left), [&server = m_server, dueMs, what = std::move(what)] {
        Marches then(server, dueMs);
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

void Marches::arrive(int64_t id, int64_t startMs)
{
    const auto found = find(id);
    if (found == m_ways.end() || found->startMs != startMs) return; // called home, or sped up
    const March m = *found;
    m_ways.erase(found);
    if (isBuildUpAttackMarch(m.kind)) tellWars(m_server);
    const bool isHome = m.kind >= kMarchHome;
    const bool isLate = comesTooLate(m_server, m, nowMs() / 1000);
    const bool isPeaceful = isHome || isLate || staysThere(m.kind) || isCart(m.kind) ||
        isOneOf(m.kind, {kMarchGather, kMarchPutUp, kMarchTakeDown, kMarchDriveCamel});
    m_server.push(CMSG_NOTIFY_MARCH_END{
        .marchId = id,
        .returned = isHome,
        .marchType = m.kind,
        .silent = !isPeaceful}); // a banner would cover the fight, which is told when it is over
    if (!isPeaceful) {
        tell(m); // most kinds are off the game's list now, though not yet on their way home
        return fights.begin(m);
    }
    m_server.push(CMSG_SYNC_REMOVE_MARCH{.marchId = id});
    if (isHome) return comeHome(m);
    if (!isLate) return act(m);
    costs.payBack(m);
    goHome(m);
}

void Marches::act(const March& m)
{
    switch (m.kind) {
    case kMarchGather: return camps.gather(m);
    case kMarchStore:
    case kMarchFetch: exchangeGoods(m_server, m); [[fallthrough]];
    case kMarchTrade: m_own.carts.erase(m.id); return goHome(m);
    case kMarchPutUp: return placements.putUp(m);
    case kMarchTakeDown: return placements.takeDown(m);
    case kMarchDriveCamel: driveCamel(m_server, m); return goHome(m);
    default: return camps.stay(m);
    }
}

void Marches::goHome(March m, uint16_t x, uint16_t y)
{
    m.target = m_server.playerId, m.kind = uint8_t(getWayHome(m.kind));
    const std::pair home = m_own.leftBehind.contains(m.id) ? std::pair(m.fromX, m.fromY)
                                                           : std::pair(m_own.castleX, m_own.castleY);
    m.fromX = x, m.fromY = y;
    std::tie(m.toX, m.toY) = home;
    start(m);
}

void Marches::comeHome(const March& m)
{
    m_own.fights.erase(m.id), m_own.leftBehind.erase(m.id);
    costs.forget(m.id);
    for (const auto& troop : m.troops)
        muster(m_server, armyTypeOf(troop.heroId), troop.heroTroops);
    if (isStoreCart(m.kind)) unloadGoods(m_server, m.id);
    if (const auto cart = m_own.carts.extract(m.id)) // what it has gathered, or didn't bring to a friend
        for (const auto& [resource, amount] : cart.mapped())
            m_server.earn(resource, amount);
    m_server.push(CMSG_HERO_QUEUE_ARMY_RETURN{.expeditionId = m.queue});
    tellWhoIsOut();
}

void Marches::callBack(int64_t id) // it turns where it is
{
    const auto found = find(id);
    if (found == m_ways.end() || found->kind >= kMarchHome) return;
    const March m = *found;
    m_ways.erase(found);
    if (isBuildUpAttackMarch(m.kind)) tellWars(m_server);
    const double share = std::min(1.0, double(m_server.nowMs() - m.startMs) / 1000 / secondsOf(m));
    m_server.push(CMSG_NOTIFY_MARCH_END{.marchId = id, .marchType = m.kind, .silent = 1});
    m_server.push(CMSG_SYNC_REMOVE_MARCH{.marchId = id, .immediate = 1});
    costs.payBack(m);
    goHome(m, uint16_t(m.fromX + (m.toX - m.fromX) * share), uint16_t(m.fromY + (m.toY - m.fromY) * share));
    if (m.kind == kMarchDriveCamel) tellVisitors(m_server, m_own); // anybody may drive it now
}

void Marches::callAllBack()
{
    for (const March& march : std::vector(m_ways))
        if (!m_own.leftBehind.contains(march.id)) callBack(march.id);
    camps.endAll();
    rallies.leaveAll();
}

void Marches::changeMap(bool toWar)
{
    if (!toWar) callAllBack(), tell(); // the game has forgotten them
    m_own.leftBehind.clear();
    for (const auto* all : {&m_ways, &m_own.fighting})
        for (const March& march : *all)
            if (toWar) m_own.leftBehind.insert(march.id);
    tellTower(m_server);
}

void Marches::speedUp(int64_t id, int percent)
{
    const auto found = find(id);
    if (found == m_ways.end()) return;
    const double left = secondsOf(*found) * 1000 - double(m_server.nowMs() - found->startMs);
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

std::pair<uint16_t, uint16_t> Marches::placeOf(int64_t target) const
{
    for (const auto* one : County::kAll)
        if (one->id == target) return {one->x, one->y};
    if (const auto one = m_own.guardians.find(target); one != m_own.guardians.end())
        return {one->second.x, one->second.y};
    if (const auto* dominion = CDominionConfig::singleton().getConfig(int(target - kDominions)))
        return {uint16_t(dominion->x), uint16_t(dominion->y)};
    if (target == kInvader) return kInvaderPlace;
    if (const auto* fort = fortOf(m_server, target)) return {fort->x, fort->y};
    return {};
}

void Marches::sendHome(uint16_t queue)
{
    camps.end(queue);
    const auto march = std::ranges::find(m_ways, queue, &March::queue);
    if (march != m_ways.end()) callBack(march->id);
}

void Marches::callHelpBack()
{
    const auto helps = [](const March& m) {
        return isOneOf(m.kind, {kMarchReinforce, kMarchDefendDominion, kMarchDominionRallyAttack});
    };
    for (const March& march : std::vector(m_ways))
        if (helps(march)) callBack(march.id);
    for (const auto& [queue, stay] : std::map(m_own.camping))
        if (helps(stay.march)) camps.end(queue);
    rallies.leaveAll();
}

void Marches::callBackFrom(int kind, int64_t place)
{
    const auto isThere = [=](const March& m) { return m.kind == kind && m.target == place; };
    for (const March& march : std::vector(m_ways))
        if (isThere(march)) callBack(march.id);
    for (const auto& [queue, stay] : std::map(m_own.camping))
        if (isThere(stay.march)) camps.end(queue);
}

void Marches::tell() const
{
    for (const March& march : m_ways)
        tell(march);
}

void Marches::tellIn(uint32_t map) const
{
    const auto isThere = [&](const March& march) { return mapOf(m_server, march) == map; };
    for (const March& march : m_ways)
        if (isThere(march)) show(march);
    for (const March& march : m_own.fighting)
        if (march.target && isThere(march)) show(march); // else its fight is over
}

static SMarchSyncInfo recordOf(LocalServer& server, const March& m)
{
    const auto travelled = int64_t(double(server.nowMs() - m.startMs) * m.speed / 1000);
    SMarchSyncInfo info;
    info.marchId = m.id, info.queueId = m.queue, info.ownerId = server.playerId, info.marchType = m.kind;
    info.speed = m.speed, info.srcTileX = m.fromX, info.srcTileY = m.fromY;
    info.destTileX = m.toX, info.destTileY = m.toY;
    info.travelled = uint32_t(std::max<int64_t>(0, travelled)), info.marchParam = std::to_string(m.target);
    info.championBannerId = uint32_t(bannerOfSeason(server));
    return info;
}

void Marches::tell(const March& m) const
{
    m_server.push(
        CMSG_NOTIFY_OWNER_MARCH{.march = recordOf(m_server, m), .ownerMarchValue = mapOf(m_server, m)});
    show(m);
}

void Marches::show(const March& m) const
{
    m_server.push(CMSG_SYNC_MARCH_NEW{
        .marches = {recordOf(m_server, m)},
        .marchArmies = {{.armies = armiesOf(m_server, m.troops)}},
        .rallyArmies = {{}},
        .marchExtraIds = {0}});
}

void Marches::tellWhoIsOut() const
{
    CMSG_HERO_QUEUE_EXPEDITION_INFO out;
    for (const March& m : armiesOut(m_own)) {
        ExpeditionQueue queue{.expeditionId = m.queue};
        queue.heroes.assign(m.troops.begin(), m.troops.end());
        out.expeditions.push_back(queue);
    }
    m_server.push(out);
}

void Marches::tellArmy(int64_t id) const
{
    CMSG_SYNC_MARCH_ARMY_INFO_NEW army{.marchId = id};
    const auto add = [&](const March& march) {
        const auto armies = armiesOf(m_server, march.troops);
        army.armies.assign(armies.begin(), armies.end());
    };
    for (const March& march : m_ways)
        if (march.id == id) add(march);
    for (const auto& [queue, stay] : m_own.gathering)
        if (stay.march.target == id) add(stay.march);
    for (const auto& [queue, stay] : m_own.camping)
        if (kTents + queue == id) add(stay.march);
    m_server.push(army);
}

void Marches::tellQueue(uint16_t queue) const
{
    const auto march = std::ranges::find(m_ways, queue, &March::queue);
    m_server.push(CMSG_SELF_MARCH_QUEUE_RETURN{
        .armies = march == m_ways.end() ? std::vector<SMarchArmyInfo>() : armiesOf(m_server, march->troops)});
}
