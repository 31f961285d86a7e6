/*
 * Runs the operation events: their times, the scores of league and player, the camels to be driven
 * into cities and the search for the giant. onConfig rebuilds the events by type and enters them
 * in CActivityManager, whose entries ask back here for their round. Scores are requested for one
 * type at a time and stay until a request finds the event no longer running. The map side answers
 * searches for camels and the giant, and remembers the camel driven last. init ties the server's
 * messages to their handlers.
 */
#include "Logic/Activity/COperationActivityManager.h"

#include "Base/Format.h"
#include "Config/Dominion.h"
#include "Config/Model.h"
#include "Config/Text.h"
#include "Config/Xml/Boss.h"
#include "Config/Xml/Operation.h"
#include "Engine/Core/KeyValueStore.h"
#include "Engine/Core/MadeHere.h"
#include "Engine/Core/Random.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/CGameLogic.h"
#include "Logic/Map/Departure.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/PlayerUser.h"
#include "Logic/Question.h"
#include "Logic/Tip.h"

#include <cmath>
#include <cstdlib>
#include <numbers>

void COperationActivityManager::init()
{
    using Self = COperationActivityManager;
    receive(&Self::onConfig, &Self::onScores, &Self::onCamels, &Self::onBossPlace, &Self::onBossInfo);
    constexpr int kCamelIsHome = 48; // a notice of the server
    CGameLogic::singleton().setSystemText(
        {kCamelIsHome}, [this](auto& textId, auto& parts) { return tellArrival(textId, parts); });
}

// When they run

unsigned COperationActivityManager::GetActivityId(int type) const
{
    // 0 stands for a type that is not in the present configuration.
    return lookUp(m_state.events, type, 0);
}

bool COperationActivityManager::IsOperationRuning(int type) const
{
    return getRound(type).isRunning();
}

int COperationActivityManager::GetActivityType(unsigned event) const
{
    for (const auto& [type, id] : m_state.events)
        if (id == event) return type;
    return -1;
}

EventTimes::Round COperationActivityManager::getRound(int type) const
{
    const EventTimes* times = lookUp(m_state.times, type);
    return times ? times->now() : EventTimes::Round{};
}

const CamelXml::Head* COperationActivityManager::getCamelRow() const
{
    // May be null when the table has no row for the number the server sent; the callers check for
    // it.
    return CamelXml::singleton().getHeadByKey(int(m_state.camelArt));
}

void COperationActivityManager::onConfig(const CMSG_SYNC_OPERATION_ACTION_CONFIG& m)
{
    auto& list = CActivityManager::singleton();
    // The map is emptied before the entries are deleted, so whatever deleteAction sets off already
    // finds no old events here.
    for (const auto& [type, id] : std::exchange(m_state.events, {}))
        list.deleteAction(id);
    m_state.times.clear();
    // Must be set before the loop, because getCamelRow reads it there.
    m_state.camelArt = m.camelConfigId;
    for (const auto& action : m.actions) {
        const auto* row = Operation_actionXml::singleton().getCellByKey(int(action.actionType));
        // Types without a table row and events that are already over are left out.
        if (!row || action.endTime < SSTimer::getServerTime()) continue;
        const auto* camels = action.actionType == kCamels ? getCamelRow() : nullptr;
        // The camels' event takes its number from the row of the present camels, and from the
        // general row if there is none.
        const auto id = unsigned(camels ? camels->activityID : row->ActivityID);
        const int type = int(action.actionType);
        m_state.events[type] = id;
        // Stored before the entry goes into the list, since the entry's round callback looks the
        // times up here. The callback holds just the type, so it reads whatever times are current
        // when it is called.
        m_state.times[type] = {.begin = action.beginTime, .end = action.endTime, .beforeSec = row->showtime};
        list.insertAction(
            {.activityId = id,
             .firstRoundTime = action.beginTime,
             .endTime = action.endTime,
             .endNoticeMinutes = {5, 0}},
            {.round = [this, type] { return getRound(type); }});
    }
    timesChanged();
}

// Points

static int64_t valueOf(const std::vector<std::pair<uint32_t, int64_t>>& points, int kind)
{
    const auto found = std::ranges::find(points, uint32_t(kind), &std::pair<uint32_t, int64_t>::first);
    // A kind the server did not mention counts as 0.
    return found == points.end() ? 0 : found->second;
}

std::vector<COperationActivityManager::Point> COperationActivityManager::getPoints(int type, Side side) const
{
    constexpr int kBoth = 3;
    std::vector<Point> points;
    const auto* event = Operation_actionXml::singleton().getCellByKey(type);
    if (!event) return points;
    const auto& scores = getLeagueScore(type);
    for (const auto* kind : Operation_pointXml::singleton().getDataArr()) {
        const bool counts = std::ranges::find(event->PointType, kind->PointType) != event->PointType.end();
        // A kind is listed if the event counts it and it belongs to the side asked for or to both.
        if (!counts || (kind->Type != int(side) && kind->Type != kBoth)) continue;
        const auto& told = side == Side::League ? scores.pointScores : scores.ownPointScores;
        // The list follows the order of the table and keeps kinds without points, which show 0.
        points.push_back({kind->PointType, valueOf(told, kind->PointType)});
    }
    return points;
}

int64_t COperationActivityManager::getOwnScore(int type) const
{
    int64_t score = 0;
    // Sums what the server sent for the player, without checking the kinds against the event's
    // PointType.
    for (const auto& [kind, value] : getLeagueScore(type).ownPointScores)
        score += value;
    return score;
}

const CMSG_SYNC_OPERATION_ACTION& COperationActivityManager::getLeagueScore(int type) const
{
    // Lets the method return a reference even when no scores have come. Otherwise the reference
    // points into m_state.scores, where a later request can erase the entry, so callers should not
    // keep it.
    static const CMSG_SYNC_OPERATION_ACTION s_none;
    const auto* scores = lookUp(m_state.scores, type);
    return scores ? *scores : s_none;
}

RewardSteps COperationActivityManager::getMarkAwardInfo(int type) const
{
    // The boxes are measured by the player's own points, not by those of the league. Without a
    // table for the type there are no steps.
    RewardSteps boxes(getOwnScore(type), RewardSteps::kByMail);
    if (const auto* table = Operation_markXml::singleton().getHeadByKey(type))
        for (const auto* row : table->getDataArr())
            boxes.add(row->MarkAward, row->MarkReward);
    return boxes;
}

std::vector<int64_t> COperationActivityManager::getMarks(int kind)
{
    std::vector<int64_t> marks;
    if (const auto* row = Operation_pointXml::singleton().getHeadByKey(kind))
        for (const auto* level : row->getDataArr())
            marks.push_back(level->Mark);
    return marks;
}

void COperationActivityManager::request_QUERY_OPERATION_ACTION(int type)
{
    if (IsOperationRuning(type))
        send(CMSG_QUERY_OPERATION_ACTION{.actionType = uint32_t(type)});
    else if (m_state.scores.erase(type)) // of the last one
        scoresChanged();
}

void COperationActivityManager::onScores(const CMSG_SYNC_OPERATION_ACTION& m)
{
    m_state.scores[int(m.actionType)] = m;
    scoresChanged();
}

// The cities of the camels

static constexpr std::pair<int, int> kSteps[] = { // by direction
    {-1, 1}, {-1, 0}, {-1, -1}, {0, 1}, {0, -1}, {1, 1}, {1, 0}, {1, -1}};

static int directionOf(Vec2 way)
{
    static constexpr int kDown[] = {6, 7, 4, 2, 1}, kUp[] = {6, 5, 3, 0, 1}; // from right to left
    constexpr float kEighth = std::numbers::pi_v<float> / 4;
    const bool isUp = way.y > 0;
    // Less than a whole tile sideways counts as straight up or down. A tile inside the city has no
    // way to go at all and gets 4.
    if (!int(way.x)) return isUp ? 3 : 4;
    if (!int(way.y)) return way.x > 0 ? 6 : 1;
    // Rounds the angle to the nearest 45 degrees, 0 being right and 4 left. For (10, 3) it is
    // about 17 degrees, which gives 0 and direction 6; for (10, 10) it is 45, which gives 1 and,
    // upwards, direction 5.
    const auto eighths = unsigned(std::ceil(std::abs(std::atan2(way.y, way.x)) / kEighth - 0.5f));
    if (eighths > 4) return 1;
    return isUp ? kUp[eighths] : kDown[eighths];
}

static Vec2 wayTo(const DominionInfo& city, Vec2 tile) // to the nearest edge of it
{
    const auto* model = CModelConfig::singleton().getDominionInfo(city.Model);
    const int side = model ? model->Grid : 1;
    // With a Grid of 3 and x at 10 the city spans 9 to 12. A tile at 20 gets -8, one at 10 gets 0.
    // A city without a model counts as one tile.
    const float left = float(city.x - side / 2), top = float(city.y - side / 2);
    return Vec2{std::clamp(tile.x, left, left + float(side)), std::clamp(tile.y, top, top + float(side))} -
        tile;
}

COperationActivityManager::Directions COperationActivityManager::GetNearestCamelCity(Vec2 tile)
{
    constexpr int kCamelCity = 3;
    Directions around;
    for (size_t i = 0; i < around.size(); ++i) {
        const Vec2 next = tile + Vec2{float(kSteps[i].first), float(kSteps[i].second)};
        const auto isOutside = [](float place) { return place < 0 || place >= KingdomMap::kSide; };
        // -1 marks a neighbour beyond the edge of the map. At the corner tile (0, 0) that is five
        // of the eight.
        if (isOutside(next.x) || isOutside(next.y)) around[i].cityId = -1;
    }
    const DominionInfo *nearest = nullptr, *main = nullptr;
    const auto farness = [&](const DominionInfo& city) {
        // Which city is nearest goes by its own coordinates, while the direction to it is taken to
        // its edge.
        return tile.distance({float(city.x), float(city.y)});
    };
    for (const auto& [id, city] : CDominionConfig::singleton().getAllConfig(0)) {
        if (city.Lv == SLocateCamelCity::kMain) main = &city;
        if (city.Lv == kCamelCity && (!nearest || farness(city) < farness(*nearest))) nearest = &city;
    }
    // The main city is written last, so it replaces the nearest one if both have the same
    // direction.
    for (const DominionInfo* city : {nearest, main}) // where both lie, it is the main one
        if (city)
            around[size_t(directionOf(wayTo(*city, tile)))] = {city->ID, city->Lv, city->Icon, city->TID};
    return around;
}

// The camels

void COperationActivityManager::DoSearchCamel()
{
    // Camels may also be asked for without a search; this flag makes the next answer lead the
    // player to one.
    m_state.isSearching = true;
    requestCamels();
}

void COperationActivityManager::onCamels(const CMSG_ALL_CAMELS_RETURN& m)
{
    camelsCame(m.camels);
    // Takes the flag back, so one search is answered once. Answers without it end here, after
    // camelsCame has passed the list on.
    if (!std::exchange(m_state.isSearching, false)) return;
    const Vec2 home = KingdomMap::singleton().getSelfPos();
    const auto placeOf = [](const CamelPosInfo& camel) { return Vec2{float(camel.posX), float(camel.posY)}; };
    const CamelPosInfo* found = nullptr;
    for (const CamelPosInfo& camel : m.camels) {
        if (camel.inactive) continue;
        // The camel the player drove last wins over nearer ones; 0 means that he has driven none.
        if (m_state.driven && camel.camelId == m_state.driven) return camelFound(placeOf(camel));
        if (!found || home.distance(placeOf(camel)) < home.distance(placeOf(*found))) found = &camel;
    }
    // Reached when the driven camel is not among the active ones. It is forgotten, and the one
    // nearest to the player's own place is taken instead.
    m_state.driven = 0;
    if (found) return camelFound(placeOf(*found));
    if (const auto* row = getCamelRow()) showTip({.textId = row->tid_retrieve_look_no});
}

void COperationActivityManager::request_DRIVE_CAMEL(
    const SCamelSyncInfoBase& camel, int direction, const std::vector<QueueHeroInfo>& heroes)
{
    // Remembered for the next search, whatever the server answers to the drive.
    m_state.driven = camel.camelValue;
    const CMSG_DRIVE_CAMEL_REQUEST drive{
        .objectId = camel.objectId,
        .posX = camel.tileX,
        .posY = camel.tileY,
        .direction = direction,
        .heroes = heroes};
    awaitDeparture(send(drive));
}

// Somebody has driven one into a city: his name, the city, the points. All hear of it, he himself sees it.
std::string COperationActivityManager::tellArrival(
    const std::string& textId, const std::vector<std::string>& parts) const
{
    // Three parts are needed below; with fewer the text is empty.
    if (parts.size() < 3) return "";
    const auto* city = CDominionConfig::singleton().getConfig(std::atoi(parts[1].c_str()));
    const std::string name = city ? tr(city->TID) : "",
                      points = getFormatCount(std::strtoll(parts[2].c_str(), nullptr, 10));
    const auto* row = getCamelRow();
    // The player is recognised by name. He gets the question box in addition to the broadcast
    // text, which is returned in either case.
    if (parts[0] == GetMainPlayer()->getName())
        askPlayer(
            {.textId = row ? row->tid_retrieve_complete_tips : "retrieve_complete_tips",
             .values = {name, points},
             .buttonTextId = "item_pop_btn_01",
             .isNews = true,
             .isNotice = true,
             .hasCloseButton = false});
    // Without a row for the present camels, the text the server named is used.
    return tr(row ? row->tid_retrieve_complete_broadcast : textId, parts[0], name, points);
}

void COperationActivityManager::CheckProvinceMapNeedGuide() const
{
    if (!IsOperationRuning(kCamels)) return;
    auto& store = KeyValueStore::singleton();
    // The key holds the player's number, so each player on the device gets the guide.
    const std::string key = "ChkPrnMapNedGde_" + std::to_string(GetMainPlayer()->getQoxID());
    if (!store.getString(key).empty()) return; // he has seen it, be it years ago
    // Stored before the guide is raised, so a further call while it is being handled does not
    // start it again.
    store.setString(key, std::to_string(getRound(kCamels).end));
    raise("CheckProvinceMapNeedGuide");
}

// The giant

void COperationActivityManager::onBossPlace(const CMSG_BOSS_POS_RETURN& m)
{
    // A place of 0, 0 means that no giant was found.
    if (!m.tileX && !m.tileY) {
        askPlayer({.textId = "boss_detect_tips_no", .buttonTextId = "item_pop_btn_01", .isNews = true});
        return;
    }
    constexpr int kBlur = 50; // nobody has seen him from near by
    const auto near = [](int place) {
        // For a giant at 20 the draw reaches down to -30; the clamp brings such values back to 0,
        // so the place shown lies on the map.
        return std::clamp(randomInt(place - kBlur, place + kBlur), 0, KingdomMap::kSide - 1);
    };
    // Drawn once, so the coordinates in the text and the spot the map moves to are the same. The
    // callback holds a copy because the answer comes after this method has returned.
    const std::pair<int, int> place(near(m.tileX), near(m.tileY));
    const auto* boss = Boss_baseXml::singleton().getCellByIndex(0);
    askPlayer(
        {.textId = "boss_detect_tips",
         .values =
             {std::to_string(place.first), std::to_string(place.second), boss ? tr(boss->NameID) : "",
              std::to_string(kBlur)},
         .stands = Stands::Leads,
         .buttonTextId = "best_facebook_btn",
         .isNews = true,
         .answered = [place](int event) {
             if (event == Questions::kConfirmed) raise("MAP_FOCUS", place);
         }});
}

MADE_HERE(COperationActivityManager);
