/*
 * Keeps the rallies in which the player's troops wait, and turns them into attacks when their time
 * is up. call and join prepare a march and hand it to gather, which takes the troops, stores the
 * stay under its queue and sets the clock through await; setOff then starts the attack, unless
 * leave has sent the troops home before. The stays live in the shared Travels data, but the clocks
 * do not, so goOn has to set them again.
 */
#include "LocalServer/Map/Rallies.h"

#include "Config/Global.h"
#include "LocalServer/City/Bonuses.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Marches.h"

Rallies::Rallies(Marches& marches, LocalServer& server)
    : m_marches(marches),
      m_server(server),
      m_own(server.data<Travels>("Travels").rallies)
{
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
    // An option beyond the list takes the last wait: option 3 of a dominion, which has three,
    // gives Time3. No wait is shorter than 20 seconds.
    return std::max(kLeastSec, waits[std::min<size_t>(rally.buildupOption, waits.size() - 1)]);
}

void Rallies::goOn()
{
    for (const auto& [queue, stay] : std::map(m_own))
        await(queue);
    tell();
}

void Rallies::call(const CMSG_START_BUILDUP& request)
{
    March m{.target = int64_t(request.targetId), .kind = request.battleType};
    std::tie(m.toX, m.toY) = m_marches.placeOf(m.target);
    // An x of 0 means that the place is unknown here, so the request's own coordinates are used.
    // If they give none either, the call ends before an id is drawn or anything is paid.
    if (!m.toX) m.toX = request.targetX, m.toY = request.targetY; // next door
    if (!m.toX) return;
    m.id = ++m_server.data<Travels>("Travels").lastMarch;
    m_marches.costs.payForRally(m.id, request);
    m.troops.assign(request.heroes.begin(), request.heroes.end());
    gather(m, m_server.endOfWork(waitOf(request)));
}

void Rallies::join(const CMSG_JOIN_BUILDUP& request)
{
    constexpr int64_t kMillHill = kDominions + 7;
    const auto isThere = [](const auto& each) { return each.second.march.id == kFriendsRally; };
    // The friends' rally has one fixed id, so the player can be in it only once; a second request
    // is ignored. Unlike call, joining costs nothing here.
    if (int64_t(request.buildupId) != kFriendsRally || std::ranges::any_of(m_own, isThere)) return;
    March m{.id = kFriendsRally, .target = kMillHill, .kind = kMarchDominionRally};
    std::tie(m.toX, m.toY) = m_marches.placeOf(m.target);
    m.troops.assign(request.heroes.begin(), request.heroes.end());
    gather(m, endOfFriendsRally(m_server));
}

void Rallies::gather(March rally, int64_t endSec)
{
    if (!isOneOf(rally.kind, {kMarchInvaderRally, kMarchAnubisRally})) endShield(m_server);
    // The queue has to be chosen first: it is the key of the stay, and goes along in the march.
    rally.queue = m_marches.freeQueue();
    m_marches.takeAlong(rally);
    m_own[rally.queue] = {rally, m_server.now(), endSec};
    m_marches.tellWhoIsOut();
    tell();
    await(rally.queue);
}

void Rallies::await(uint16_t queue)
{
    const Stay& stay = m_own[queue];
    // The clock is not stopped when a rally is left, so it remembers queue and id instead of the
    // stay. setOff compares the id, as another rally may wait in that queue by then.
    m_marches.at(
        stay.endSec * 1000, [queue, id = stay.march.id](Marches& then) { then.rallies.setOff(queue, id); });
}

void Rallies::setOff(uint16_t queue, int64_t id)
{
    const auto rally = m_own.find(queue);
    if (rally == m_own.end() || rally->second.march.id != id) return;
    // Copied before the entry is erased, which would destroy it.
    March m = rally->second.march;
    m_own.erase(rally);
    m.kind = uint8_t(m.kind + (m.kind == kMarchAnubisRally ? 2 : 1)); // the attack itself
    const auto& own = m_server.data<Travels>("Travels");
    // The castle may have moved during the wait, so the way starts where it stands now.
    m.fromX = own.castleX, m.fromY = own.castleY;
    m_marches.start(m);
    tell();
}

void Rallies::leave(int64_t id)
{
    // The map is sorted by queue, so an id has to be searched for; an unknown one changes nothing.
    const auto rally = std::ranges::find(m_own, id, [](const auto& each) { return each.second.march.id; });
    if (rally == m_own.end()) return;
    const March m = rally->second.march;
    m_own.erase(rally);
    m_marches.costs.payBack(m);
    m_marches.comeHome(m);
    tell();
}

void Rallies::leaveAll()
{
    // leave erases from m_own, so the loop runs over a copy.
    for (const auto& [queue, stay] : std::map(m_own))
        leave(stay.march.id);
}

void Rallies::callOff(int64_t target)
{
    for (const auto& [queue, stay] : std::map(m_own))
        if (stay.march.target == target) leave(stay.march.id);
}

void Rallies::follow(int64_t target, uint16_t x, uint16_t y)
{
    for (auto& [queue, stay] : m_own) {
        March& m = stay.march;
        if (m.target != target) continue;
        m.toX = x, m.toY = y;
        m_server.push(CMSG_UPDATE_OWNER_BUILDUP{.buildupId = uint64_t(m.id), .targetX = x, .targetY = y});
    }
}

uint8_t battleOf(int rally)
{
    switch (rally) {
    case kMarchDominionRally: return 1;
    case kMarchInvaderRally: return 5;
    case kMarchRallyAfar: return 9;
    case kMarchFortRally: return 13;
    case kMarchAnubisRally: return 14;
    default: return 0;
    }
}

void Rallies::tell() const
{
    CMSG_SYNC_OWNER_BUILDUP all;
    for (const auto& [queue, stay] : m_own) {
        const bool isForDominion = stay.march.kind == kMarchDominionRally; // then its id stands for the place
        // The number of a dominion needs both coordinates: the lower 16 bits go into targetX, the
        // rest into targetY. 70'000 becomes 4'464 and 1.
        const auto dominion = uint32_t(stay.march.target - kDominions);
        all.buildups.push_back(
            {.buildupId = uint64_t(stay.march.id),
             .battleType = battleOf(stay.march.kind),
             .buildupFlag = stay.march.id != kFriendsRally,
             .buildupWord = queue,
             .buildupEndTime = uint32_t(stay.endSec),
             .targetX = isForDominion ? uint16_t(dominion) : stay.march.toX,
             .targetY = isForDominion ? uint16_t(dominion >> 16) : stay.march.toY});
        all.buildupTexts.push_back(std::to_string(
            stay.march.kind == kMarchRallyAfar ? serverNextDoor(m_server) : homeServer(m_server)));
    }
    m_server.push(all);
    tellWars(m_server);
}
