#include "Logic/Activity/COperationActivityManager.h"

#include "Config/Dominion.h"
#include "Config/Model.h"
#include "Config/Xml/Operation.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Tip.h"

#include <cmath>
#include <numbers>

void COperationActivityManager::init()
{
    receive(&COperationActivityManager::onConfig, &COperationActivityManager::onCamels);
}

// When they run

unsigned COperationActivityManager::GetActivityId(int type) const
{
    const unsigned* id = lookUp(m_state.events, type);
    return id ? *id : 0;
}

bool COperationActivityManager::IsOperationRuning(int type) const
{
    const unsigned id = GetActivityId(type);
    return id && CActivityManager::singleton().getRound(id).isRunning();
}

const CamelXml::Head* COperationActivityManager::getCamelRow() const
{
    return CamelXml::singleton().getHeadByKey(int(m_state.camelArt));
}

void COperationActivityManager::onConfig(const CMSG_SYNC_OPERATION_ACTION_CONFIG& m)
{
    auto& list = CActivityManager::singleton();
    for (const auto& [type, id] : std::exchange(m_state.events, {}))
        list.deleteAction(id);
    m_state.camelArt = m.camelConfigId;
    for (const auto& action : m.actions) {
        const auto* row = Operation_actionXml::singleton().getCellByKey(int(action.actionType));
        if (!row || action.endTime < SSTimer::getServerTime()) continue;
        const auto* camels = action.actionType == kCamels ? getCamelRow() : nullptr;
        const auto id = unsigned(camels ? camels->activityID : row->ActivityID);
        m_state.events[int(action.actionType)] = id;
        list.insertAction({.activityId = id, .firstRoundTime = action.beginTime, .endTime = action.endTime});
    }
}

// The cities of the camels

static constexpr std::pair<int, int> kSteps[] = { // by direction
    {-1, 1}, {-1, 0}, {-1, -1}, {0, 1}, {0, -1}, {1, 1}, {1, 0}, {1, -1}};

static int directionOf(Vec2 way)
{
    static constexpr int kDown[] = {6, 7, 4, 2, 1}, kUp[] = {6, 5, 3, 0, 1}; // from right to left
    constexpr float kEighth = std::numbers::pi_v<float> / 4;
    const bool isUp = way.y > 0;
    if (!int(way.x)) return isUp ? 3 : 4;
    if (!int(way.y)) return way.x > 0 ? 6 : 1;
    const auto eighths = unsigned(std::ceil(std::abs(std::atan2(way.y, way.x)) / kEighth - 0.5f));
    if (eighths > 4) return 1;
    return isUp ? kUp[eighths] : kDown[eighths];
}

static Vec2 wayTo(const DominionInfo& city, Vec2 tile) // to the nearest edge of it
{
    const auto* model = CModelConfig::singleton().getDominionInfo(city.Model);
    const int side = model ? model->Grid : 1;
    const float left = float(city.x - side / 2), top = float(city.y - side / 2);
    return Vec2{std::clamp(tile.x, left, left + float(side)), std::clamp(tile.y, top, top + float(side))} - tile;
}

COperationActivityManager::Directions COperationActivityManager::GetNearestCamelCity(Vec2 tile)
{
    constexpr int kCamelCity = 3;
    Directions around;
    for (size_t i = 0; i < around.size(); ++i) {
        const Vec2 next = tile + Vec2{float(kSteps[i].first), float(kSteps[i].second)};
        const auto isOutside = [](float place) { return place < 0 || place >= KingdomMap::kSide; };
        if (isOutside(next.x) || isOutside(next.y)) around[i].cityId = -1;
    }
    const DominionInfo *nearest = nullptr, *main = nullptr;
    const auto farness = [&](const DominionInfo& city) {
        return tile.distance({float(city.x), float(city.y)});
    };
    for (const auto& [id, city] : CDominionConfig::singleton().getAllConfig(0)) {
        if (city.Lv == SLocateCamelCity::kMain) main = &city;
        if (city.Lv == kCamelCity && (!nearest || farness(city) < farness(*nearest))) nearest = &city;
    }
    for (const DominionInfo* city : {nearest, main}) // where both lie, it is the main one
        if (city)
            around[size_t(directionOf(wayTo(*city, tile)))] = {city->ID, city->Lv, city->Icon, city->TID};
    return around;
}

// The camels

void COperationActivityManager::DoSearchCamel()
{
    m_state.isSearching = true;
    requestCamels();
}

void COperationActivityManager::onCamels(const CMSG_ALL_CAMELS_RETURN& m)
{
    camelsCame(m.camels);
    if (!std::exchange(m_state.isSearching, false)) return;
    const Vec2 home = KingdomMap::singleton().getSelfPos();
    const auto placeOf = [](const CamelPosInfo& camel) { return Vec2{float(camel.posX), float(camel.posY)}; };
    const CamelPosInfo* found = nullptr;
    for (const CamelPosInfo& camel : m.camels) {
        if (camel.inactive) continue;
        if (m_state.driven && camel.camelId == m_state.driven) return camelFound(placeOf(camel));
        if (!found || home.distance(placeOf(camel)) < home.distance(placeOf(*found))) found = &camel;
    }
    m_state.driven = 0;
    if (found) return camelFound(placeOf(*found));
    if (const auto* row = getCamelRow()) showTip({.textId = row->tid_retrieve_look_no});
}

void COperationActivityManager::request_DRIVE_CAMEL(
    const SCamelSyncInfoBase& camel, int direction, const std::vector<QueueHeroInfo>& heroes)
{
    m_state.driven = camel.camelValue;
    send(CMSG_DRIVE_CAMEL_REQUEST{
        .objectId = camel.objectId,
        .posX = camel.tileX,
        .posY = camel.tileY,
        .direction = direction,
        .heroes = heroes});
}
