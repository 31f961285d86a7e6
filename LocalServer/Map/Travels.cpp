/*
 * Answers questions about marches from what is kept in Travels: which armies are out, how fast
 * they go, when they arrive and on which map they are seen. speedOf gives the speed, and secondsOf
 * and endMsOf derive the time from the speed stored in the march, which therefore must be set and
 * above zero before they are asked.
 */
#include "LocalServer/Map/Travels.h"

#include "Config/Global.h"
#include "Config/Hero.h"
#include "Config/Map.h"
#include "Config/Xml/Soldier.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Map/MapLand.h"
#include "Protocol/Map/MarchSpeed.h"

#include <cmath>

static constexpr uint32_t kUsualSpeed = 1500;

std::vector<March> armiesOut(const Travels& own)
{
    std::vector<March> all = own.marches;
    for (const auto* stays : {&own.gathering, &own.camping, &own.rallies})
        for (const auto& [queue, stay] : *stays)
            all.push_back(stay.march);
    all.insert(all.end(), own.fighting.begin(), own.fighting.end());
    std::erase_if(all, [](const March& march) { return march.troops.empty(); }); // scouts
    return all;
}

bool isDriven(const Travels& own, uint32_t camel)
{
    return std::ranges::any_of(own.marches, [camel](const March& march) {
        return march.kind == kMarchDriveCamel && march.target == camel;
    });
}

double secondsOf(const March& m)
{
    // The speed is in thousandths: 30 tiles across and 40 down are 50, which at 1500 take 33.3
    // seconds.
    return std::hypot(double(m.toX) - m.fromX, double(m.toY) - m.fromY) * 1000 / m.speed;
}

int64_t endMsOf(const March& m)
{
    return m.startMs + int64_t(secondsOf(m) * 1000);
}

int64_t soldiersOf(const March& m)
{
    int64_t soldiers = 0;
    for (const auto& troop : m.troops)
        soldiers += troop.heroTroops;
    return soldiers;
}

uint32_t mapOf(LocalServer& server, const March& m)
{
    if (isAfar(m.kind)) return serverNextDoor(server);
    return server.data<Travels>("Travels").leftBehind.contains(m.id) ? homeServer(server)
                                                                     : mapOfCastle(server);
}

int armyTypeOf(uint32_t hero)
{
    const auto* row = HeroConfig::singleton().getHeroCfgInfoByID(int(hero));
    return row && !row->arms.empty() ? row->arms[0] : 1;
}

// By way of the harbours it is farther than the map shows.
static uint32_t acrossTheSea(const March& m, uint32_t speed)
{
    int unused = 0;
    const int way = CHarborConfig::singleton().getExpeditionDistance(m.fromX, m.fromY, m.toX, m.toY, unused);
    const double shown = std::hypot(double(m.toX) - m.fromX, double(m.toY) - m.fromY);
    // secondsOf measures the straight line, so the longer way is put into the speed: 50 tiles
    // shown and 100 by sea turn 1500 into 750. It stays at least 1, as secondsOf divides by it.
    return way > 0 ? std::max(1u, uint32_t(speed * shown / way)) : speed;
}

static uint32_t speedOfScouts()
{
    const int speed = CGlobalConfig::singleton().getSpyInfoCfg()->speed;
    return speed > 0 ? uint32_t(speed) : kUsualSpeed;
}

uint32_t speedOf(LocalServer& server, const March& m)
{
    if (isAfar(m.kind) && m.kind >= kMarchHome) return m.speed; // the way back is as long
    constexpr int64_t kCartSpeed = 500, kTrading = 12;          // the latter is an effect
    if (isCart(m.kind)) return uint32_t(kCartSpeed * (10'000 + effectOf(server, kTrading)) / 10'000);
    // 0 stands for no troop seen yet; a march without troops goes at the speed of scouts.
    uint32_t slowest = m.troops.empty() ? speedOfScouts() : 0;
    for (const auto& troop : m.troops) {
        const auto* soldiers = SoldiersXml::singleton().getHeadByKey(armyTypeOf(troop.heroId));
        const auto* soldier = soldiers ? soldiers->getCellByIndex(0) : nullptr;
        const uint32_t speed = soldier ? uint32_t(soldier->March_Speed) : kUsualSpeed;
        if (!slowest || speed < slowest) slowest = speed;
    }
    int64_t haste = 10'000;
    // Effects add up in ten-thousandths before they multiply: 1'500 and 500 make 1.2 times the
    // speed. A march home gets those of its way out.
    for (const int effect : speedEffectsOf(getWayOut(m.kind)))
        haste += effectOf(server, effect);
    const auto speed = uint32_t(slowest * haste / 10'000);
    return isAfar(m.kind) ? acrossTheSea(m, speed) : speed;
}
