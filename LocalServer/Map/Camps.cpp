#include "LocalServer/Map/Camps.h"

#include "Config/Monster.h"
#include "Config/Shop.h"
#include "Config/Xml/Soldier.h"
#include "Engine/Core/Json.h"
#include "LocalServer/City/Barracks.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Events/Counts.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Lord/Prison.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Marches.h"
#include "LocalServer/Social/Letters.h"
#include "Protocol/Map/MapMsg.h"
#include "Protocol/Map/MarchMsg.h"

#include <cmath>
#include <numbers>

static constexpr uint32_t kLessons = 12; // an hour, for each hero who gathers

Camps::Camps(Marches& marches, LocalServer& server)
    : m_marches(marches),
      m_server(server),
      m_gathering(server.data<Travels>("Travels").gathering),
      m_camping(server.data<Travels>("Travels").camping)
{
}

void Camps::goOn()
{
    for (const auto& [queue, stay] : std::map(m_gathering))
        awaitHarvest(queue);
    for (const auto& [queue, stay] : std::map(m_camping))
        awaitEndOfDigging(queue);
    tell();
}

void Camps::stay(const March& m)
{
    m_camping[m.queue] = {m, m_marches.nowMs() / 1000, 0};
    tell();
    awaitEndOfDigging(m.queue);
}

void Camps::awaitEndOfDigging(uint16_t queue)
{
    Stay& camp = m_camping[queue];
    if (!paceDigging(m_server, camp)) return;
    m_marches.at(camp.endSec * 1000, [queue, id = camp.march.id, endSec = camp.endSec](Marches& then) {
        const auto& all = then.camps.m_camping;
        const auto camp = all.find(queue);
        if (camp != all.end() && camp->second.march.id == id && camp->second.endSec == endSec)
            then.camps.end(queue);
    });
}

static int resourceOf(const March& m) // of the field where it leads
{
    return int(m.target - kFields) / 100;
}

void Camps::gather(const March& m) // until they can carry no more
{
    const int64_t nowSec = m_marches.nowMs() / 1000;
    m_gathering[m.queue] = {m, nowSec, nowSec + secondsToGather(m)};
    awaitHarvest(m.queue);
    tellFields(m_server, m_server.data<Travels>("Travels"));
}

int64_t Camps::secondsToGather(const March& m) const
{
    const int64_t most = std::min(fullFieldOf(m.target), loadOf(m_server, m, resourceOf(m)));
    const int64_t aSecond = gatheredASecond(m_server);
    return (most + aSecond - 1) / aSecond;
}

void Camps::changePace() // what they have gathered remains, the rest takes less time or more
{
    const int64_t now = m_server.now();
    for (auto& [queue, stay] : m_gathering) {
        const int64_t before = stay.endSec - stay.startSec, seconds = secondsToGather(stay.march);
        if (stay.endSec <= now || seconds == before) continue;
        stay.startSec = now - (now - stay.startSec) * seconds / before;
        stay.endSec = stay.startSec + seconds;
        awaitHarvest(queue);
    }
    for (const auto& [queue, stay] : std::map(m_camping))
        awaitEndOfDigging(queue);
    tellFields(m_server, m_server.data<Travels>("Travels"));
}

void Camps::awaitHarvest(uint16_t queue)
{
    const Stay& stay = m_gathering[queue];
    const auto left = uint32_t(std::max<int64_t>(0, stay.endSec - m_server.now()));
    m_server.push(CMSG_NOTIFY_COLLECT_INFO{
        .totalTime = uint32_t(stay.endSec - stay.startSec),
        .remainingTime = left,
        .tileX = stay.march.toX,
        .tileY = stay.march.toY,
        .queueId = queue,
        .resourceId = uint32_t(stay.march.target - kFields),
        .collectValue = kLessons});
    m_marches.at(stay.endSec * 1000, [queue, id = stay.march.id, end = stay.endSec](Marches& then) {
        const auto& all = then.camps.m_gathering;
        const auto stay = all.find(queue);
        if (stay != all.end() && stay->second.march.id == id && stay->second.endSec == end)
            then.camps.end(queue);
    });
}

int64_t loadOf(LocalServer& server, const March& m, int resource)
{
    double load = 0;
    for (const auto& army : armiesOf(server, m.troops)) {
        const int soldier = int(army.soldierId);
        const auto* row = SoldiersXml::singleton().getCellByKey(soldier / 1000, soldier);
        if (row) load += row->Load * army.soldierCount;
    }
    constexpr int kLoad = 5, kGatheringLoad = 56; // effects
    load = load * (10'000 + effectOf(server, kLoad) + effectOf(server, kGatheringLoad)) / 10'000;
    return int64_t(load) / std::max(1, CTradeConfig::singleton().getResourceWeight(resource));
}

static int64_t learntBy(const Stay& gatherers, int64_t nowSec) // each of the heroes
{
    const auto* row =
        CResourceConfig::singleton().getResourceConfigInfo(unsigned(gatherers.march.target - kFields));
    const auto seconds = double(std::min(nowSec, gatherers.endSec) - gatherers.startSec);
    return row ? int64_t(seconds / 3600 * kLessons * row->hero_exp_base * (1 + row->hero_exp_arg)) : 0;
}

void Camps::harvest(const Stay& stay)
{
    constexpr int kGatherReport = 41;
    const int64_t field = stay.march.target - kFields;
    const int resource = resourceOf(stay.march);
    const int64_t most = std::min(fullFieldOf(stay.march.target), loadOf(m_server, stay.march, resource));
    const int64_t grown = (m_server.now() - stay.startSec) * gatheredASecond(m_server);
    const int64_t amount = afterTax(m_server, m_server.now() < stay.endSec ? std::min(grown, most) : most);
    m_server.data<Travels>("Travels").carts[stay.march.id].push_back({resource, int32_t(amount)});
    if (resource == kAttrFood) countFood(m_server, amount);
    countHarvest(m_server, resource, amount);
    const int64_t experience = learntBy(stay, m_server.now());
    for (const auto& troop : stay.march.troops)
        teach(m_server, int32_t(troop.heroId), experience);
    Json::Value letter;
    letter["nResourceID"] = Json::Int64(field), letter["nValue"] = Json::Int64(amount);
    letter["nExp"] = Json::Int64(experience);
    letter["serverid"] = homeServer(m_server);
    letter["nResourcePosX"] = stay.march.toX, letter["nResourcePosY"] = stay.march.toY;
    report(m_server, kGatherReport, writeJson(letter), {}, m_marches.nowMs() / 1000);
}

void Camps::end(uint16_t queue)
{
    if (const auto worker = m_gathering.extract(queue)) {
        const Stay& stay = worker.mapped();
        m_server.push(CMSG_NOTIFY_STOP_COLLECT{.queueId = queue});
        harvest(stay);
        tellFields(m_server, m_server.data<Travels>("Travels"));
        m_marches.goHome(stay.march);
    }
    if (const auto camp = m_camping.extract(queue)) {
        const Stay& stay = camp.mapped();
        m_server.push(CMSG_OBJECT_LEAVE_SCENE{.objectId = kTents + queue, .serverId = mapOfCastle(m_server)});
        bringFromMine(m_server, stay);
        tell();
        m_marches.goHome(stay.march);
    }
}

void Camps::endAll()
{
    for (const auto& stays : {m_gathering, m_camping})
        for (const auto& [queue, stay] : stays)
            end(queue);
}

static SStationSynInfoBase tentOf(LocalServer& server, const March& m)
{
    const double degrees = std::atan2(m.toY - m.fromY, m.toX - m.fromX) * 180 / std::numbers::pi;
    SStationSynInfoBase tent{
        .objectId = kTents + m.queue,
        .ownerId = server.playerId,
        .headId = uint32_t(playerHead(server)),
        .castleLevel = uint8_t(castleOf(server)),
        .playerName = playerName(server),
        .leagueShortName = ownLeague(server).shortName,
        .tileX = m.toX,
        .tileY = m.toY,
        .direction = uint16_t(std::fmod(degrees + 360, 360))};
    for (const auto& army : armiesOf(server, m.troops))
        tent.soldiers[army.soldierId] += army.soldierCount;
    return tent;
}

void Camps::tell() const
{
    CMSG_SYNC_DEFEND_INFO all;
    CMSG_STATION_SYNC tents{.serverId = mapOfCastle(m_server)};
    for (const auto& [queue, stay] : m_camping) {
        const March& m = stay.march;
        switch (m.kind) {
        case kMarchReinforce:
            all.castles.push_back(
                {.queueId = queue, .ownerId = uint64_t(m.target), .targetX = m.toX, .targetY = m.toY});
            break;
        case kMarchDefendDominion:
            all.dominions.push_back({.queueId = queue, .dominionId = uint32_t(m.target)});
            break;
        case kMarchDefendFort:
            all.leagueBuilds.push_back({.queueId = queue, .targetX = m.toX, .targetY = m.toY});
            break;
        default:
            all.stations.push_back({.queueId = queue, .targetX = m.toX, .targetY = m.toY});
            tents.stations.push_back(tentOf(m_server, m));
        }
    }
    m_server.push(all);
    if (!tents.stations.empty()) m_server.push(tents);
}
