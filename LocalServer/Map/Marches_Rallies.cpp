#include "Config/Dominion.h"
#include "Config/Global.h"
#include "LocalServer/City/Bonuses.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Marches.h"
#include "Protocol/League/LeagueMsg.h"

static void payForRally(LocalServer& server, const CMSG_START_BUILDUP& request, int64_t march)
{
    const auto* dominion =
        CDominionConfig::singleton().getConfig(int(int64_t(request.targetId) - kDominions));
    if (!dominion) return;
    if (request.buildupContext) { // who calls it pays in the league's place
        server.data<std::set<int64_t>>("PaidRallies").insert(march);
        if (server.earn) server.earn(1, -CGlobalConfig::singleton().Gold_cost);
        return;
    }
    uint64_t& money = ownLeague(server).money;
    money -= std::min(money, uint64_t(std::max(0, dominion->Attack_Cost)));
    server.push(CMSG_QUERY_LEAGUE_MONEY_RETURN{.leagueMoney = money});
}

std::vector<int> waitsOf(int rally)
{
    const auto& rules = CGlobalConfig::singleton();
    const auto& castle = rules.CastleBuildupTime;
    const auto& dominion = rules.DominionBuildupTime;
    if (isOneOf(rally, {kMarchDominionRally, kMarchFortRally}))
        return {dominion.Time1, dominion.Time2, dominion.Time3};
    return {castle.Time1, castle.Time2, castle.Time3, castle.Time4};
}

static int waitOf(const CMSG_START_BUILDUP& rally)
{
    constexpr int kLeastSec = 20;
    const auto waits = waitsOf(rally.battleType);
    return std::max(kLeastSec, waits[std::min<size_t>(rally.buildupOption, waits.size() - 1)]);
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
    if (target == kFort) return kFortPlace;
    return {};
}

void Marches::rally(const CMSG_START_BUILDUP& request)
{
    March m{.id = ++m_own.lastMarch, .target = int64_t(request.targetId), .kind = request.battleType};
    std::tie(m.toX, m.toY) = placeOf(m.target);
    if (!m.toX) m.toX = request.targetX, m.toY = request.targetY; // next door
    if (!m.toX) return;
    payForRally(m_server, request, m.id);
    m.troops.assign(request.heroes.begin(), request.heroes.end());
    gatherFor(m, m_server.endOfWork(waitOf(request)));
}

void Marches::join(const CMSG_JOIN_BUILDUP& request)
{
    constexpr int64_t kMillHill = kDominions + 7;
    const auto isThere = [](const auto& each) { return each.second.march.id == kFriendsRally; };
    if (int64_t(request.buildupId) != kFriendsRally || std::ranges::any_of(m_own.rallies, isThere)) return;
    March m{.id = kFriendsRally, .target = kMillHill, .kind = kMarchDominionRally};
    std::tie(m.toX, m.toY) = placeOf(m.target);
    m.troops.assign(request.heroes.begin(), request.heroes.end());
    gatherFor(m, endOfFriendsRally(m_server));
}

void Marches::gatherFor(March rally, int64_t endSec)
{
    if (!isOneOf(rally.kind, {kMarchInvaderRally, kMarchAnubisRally})) endShield(m_server);
    rally.queue = freeQueue();
    takeAlong(rally);
    m_own.rallies[rally.queue] = {rally, m_server.now(), endSec};
    tellWhoIsOut();
    tellRallies();
    awaitRally(rally.queue);
}

void Marches::awaitRally(uint16_t queue)
{
    const Stay& stay = m_own.rallies[queue];
    at(stay.endSec * 1000, [queue, id = stay.march.id](Marches& then) { then.endRally(queue, id); });
}

void Marches::endRally(uint16_t queue, int64_t id)
{
    if (!m_own.rallies.contains(queue) || m_own.rallies[queue].march.id != id) return;
    March m = m_own.rallies.extract(queue).mapped().march;
    m.kind = uint8_t(m.kind + (m.kind == kMarchAnubisRally ? 2 : 1)); // the attack itself
    m.fromX = m_own.castleX, m.fromY = m_own.castleY;
    start(m);
    tellRallies();
}

void Marches::leaveRally(int64_t id)
{
    const auto rally =
        std::ranges::find(m_own.rallies, id, [](const auto& each) { return each.second.march.id; });
    if (rally == m_own.rallies.end()) return;
    const March m = m_own.rallies.extract(rally).mapped().march;
    payBack(m);
    comeHome(m);
    tellRallies();
}

void Marches::callOffRallies(int64_t target)
{
    for (const auto& [queue, stay] : std::map(m_own.rallies))
        if (stay.march.target == target) leaveRally(stay.march.id);
}

void Marches::callHelpBack()
{
    const auto helps = [](const March& m) {
        return isOneOf(m.kind, {kMarchReinforce, kMarchDefendDominion, kMarchDominionRallyAttack});
    };
    for (const March& march : std::vector(m_own.marches))
        if (helps(march)) callBack(march.id);
    for (const auto& [queue, stay] : std::map(m_own.camping))
        if (helps(stay.march)) endStay(queue);
    for (const auto& [queue, stay] : std::map(m_own.rallies))
        leaveRally(stay.march.id);
}

void Marches::callBackFrom(int kind, int64_t place)
{
    const auto isThere = [=](const March& m) { return m.kind == kind && m.target == place; };
    for (const March& march : std::vector(m_own.marches))
        if (isThere(march)) callBack(march.id);
    for (const auto& [queue, stay] : std::map(m_own.camping))
        if (isThere(stay.march)) endStay(queue);
}
