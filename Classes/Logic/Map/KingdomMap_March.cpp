#include "App/AFAppEvent.h"
#include "Base/SSString.h"
#include "Config/Dominion.h"
#include "Config/Global.h"
#include "Config/Monster.h"
#include "Config/Xml/Invasion.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/CLoadingManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/Departure.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Map/MapFriends.h"
#include "Logic/Map/MapRules.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tip.h"
#include "Net/Taps.h"
#include "Protocol/Account/ServerNameMsg.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/Map/BuildupMsg.h"
#include "Protocol/Map/MarchKinds.h"

// Marches

const ModelMarchInfo* KingdomMap::getMarch(int64_t id) const
{
    const auto* march = lookUp(m_state.marches, id);
    return march ? march : lookUp(m_state.ownMarches, id);
}

void KingdomMap::onMarches(const CMSG_SYNC_MARCH_NEW& m)
{
    const int own = 1 + MapRules::seesThrone(m_state.lastQuery); // answers
    const bool isOfFormerView =                                  // they don't name their kingdom
        isQuerying() && (m_state.lastQuery.x < 0 || m_state.answersDue > own);
    if (!m_isWatched || isOfFormerView || m.marches.size() != m.marchArmies.size()) return;
    for (size_t i = 0; i < m.marches.size(); ++i) {
        ModelMarchInfo march;
        static_cast<SMarchSyncInfo&>(march) = m.marches[i];
        if (march.source() == march.destination()) continue;
        const auto* own = lookUp(m_state.ownMarches, march.marchId);
        if (own && !IsServerMsg(unsigned(own->server))) continue; // it is elsewhere
        march.receivedMs = SSTimer::getTimeCountMS();
        march.armies = m.marchArmies[i].armies;
        if (i < m.rallyArmies.size() && !m.rallyArmies[i].empty()) { // the owner's army stands apart
            march.groups = {{march.ownerId, march.armies}};
            march.groups.insert(march.groups.end(), m.rallyArmies[i].begin(), m.rallyArmies[i].end());
        }
        marchChanged(m_state.marches[march.marchId] = std::move(march));
    }
}

void KingdomMap::removeMarch(int64_t id, bool atOnce)
{
    if (const auto march = m_state.marches.extract(id)) marchGone(march.mapped(), atOnce);
}

std::pair<Vec2, Vec2> KingdomMap::getWay(const ModelMarchInfo& march) const
{
    constexpr Vec2 kCastle{0.5f, 0.5f}; // two tiles wide
    const auto middle = [this](Vec2 tile) {
        const MapObject* there = getObject(int(tile.x), int(tile.y));
        return there ? there->tiles.centre() : tile;
    };
    if (march.isGoingHome()) return {middle(march.source()), march.destination() + kCastle};
    return {march.source() + kCastle, middle(march.destination())};
}

void KingdomMap::onOwnerMarch(const CMSG_NOTIFY_OWNER_MARCH& m)
{
    ModelMarchInfo& march = m_state.ownMarches[m.march.marchId];
    static_cast<SMarchSyncInfo&>(march) = m.march;
    march.receivedMs = SSTimer::getTimeCountMS();
    march.server = m.ownerMarchValue ? int(m.ownerMarchValue) : getSelfServerID();
    if (const auto seen = m_state.marches.find(m.march.marchId); seen != m_state.marches.end()) {
        ModelMarchInfo& shown = seen->second;
        SMarchSyncInfo told = m.march; // without what all others hear, too
        told.championBannerId = shown.championBannerId;
        told.originTileX = shown.originTileX, told.originTileY = shown.originTileY;
        static_cast<SMarchSyncInfo&>(shown) = std::move(told);
        shown.receivedMs = march.receivedMs;
        marchChanged(shown);
    }
    queuesChanged();
}

// What the player hears when troops are back, by the kind of their march home.
static const char* titleOfReturn(int kind)
{
    return kind == 100                                                 ? "world_march_return_title_5"
        : kind == 101                                                  ? "world_march_return_title_1"
        : isOneOf(kind, {102, 103, 113, 131, 132, 138})                ? "world_march_return_title_2"
        : isOneOf(kind, {104, 105, 108, 133})                          ? "world_march_return_title_3"
        : isOneOf(kind, {106, 107, 109, 110, 111, 117, 118, 134, 135}) ? "world_march_return_title_4"
        : kind == 136                                                  ? "world_march_return_title_6"
        : kind == 137                                                  ? "world_march_return_title_7"
                                                                       : "";
}

void KingdomMap::onMarchEnd(const CMSG_NOTIFY_MARCH_END& m)
{
    if (!m.silent)
        showTip(
            {.textId = m.returned ? "world_march_return_text" : "world_march_arrive_text",
             .values = {GetMainPlayer()->getName()},
             .titleId = m.returned ? titleOfReturn(m.marchType) : "map_walk_cue_arrive"});
    if (!m.returned && isOneOf(m.marchType, {kMarchMonster, kMarchAttack, kMarchBoss, kMarchHolyMonster}))
        return; // it fights first, and goes home
    m_state.ownMarches.erase(m.marchId);
    if (m.returned) removeMarch(m.marchId, true);
    queuesChanged();
}

bool KingdomMap::isMarchedTo(const MapObject& object) const
{
    return std::ranges::any_of(m_state.marches, [&](const auto& each) {
        const ModelMarchInfo& march = each.second;
        return !march.isGoingHome() && object.tiles.contains(march.destTileX, march.destTileY);
    });
}

KingdomMap::Relation KingdomMap::getMapMarchType(const ModelMarchInfo& march) const
{
    constexpr int kFortRallyHome = 135, kGatherHome = kMarchGather + kMarchHome;
    const auto hostileIf = [](bool concernsUs) { return concernsUs ? Relation::Hostile : Relation::Other; };
    const PlayerUser& player = *GetMainPlayer();
    if (player.isSelf(march.ownerId)) return Relation::Own;
    if (MapFriends::isMember(march.ownerId)) return Relation::League;
    const int64_t target = march.targetId();
    if (!target || player.isSelf(uint64_t(target))) return hostileIf(target);
    if (CDominionConfig::singleton().getConfig(int(target)))
        return hostileIf(isSelfServer() && MapFriends::ownsDominion(int(target)));
    if (MapFriends::isMember(target)) return Relation::Hostile;
    if (!isSelfServer()) return Relation::Other;
    const int kind = march.marchType;
    const bool hasLeft = kind == kFortRallyHome || kind == kGatherHome;
    const int x = hasLeft ? march.srcTileX : march.destTileX, y = hasLeft ? march.srcTileY : march.destTileY;
    if (kind == kMarchFortRallyAttack || kind == kFortRallyHome)
        return hostileIf(MapFriends::ownsBuildingAt(x, y));
    if (kind == kMarchGather || kind == kGatherHome) return hostileIf(getResourceCollectInfo(x, y));
    return Relation::Other;
}

namespace {
struct Departure : Single<Departure> {
    int64_t target = 0, tap = -1;
};
} // namespace

void awaitDeparture(bool isSent, int64_t target)
{
    Departure::singleton().target = target;
    Departure::singleton().tap = isSent ? Taps::singleton().last() : -1;
}

bool isDepartureAwaited()
{
    return Taps::singleton().isAwaited(Departure::singleton().tap);
}

bool isSettingOff(int64_t target)
{
    const bool isSettingOff = isDepartureAwaited() && target && target == Departure::singleton().target;
    if (isSettingOff) showTip({.textId = "march_leaves"});
    return isSettingOff;
}

template <class M>
void KingdomMap::sendOff(const M& troops, int64_t target) const
{
    if (!m_state.noviceScene) awaitDeparture(send(troops), target); // a story tells itself where they go
}

void KingdomMap::doMarch(
    int kind, Vec2 tile, int64_t target, const std::vector<QueueHeroInfo>& heroes, int times) const
{
    CMSG_START_MARCH start{
        .marchType = uint8_t(kind),
        .targetId = target,
        .tileX = uint16_t(tile.x),
        .tileY = uint16_t(tile.y),
        .serverId = uint32_t(getCurrentServer()),
        .marchMode = uint8_t(times > 1)};
    start.heroes.assign(heroes.begin(), heroes.end());
    sendOff(start, heroes.empty() ? scoutsTo(target) : target);
    if (kind == kMarchAttack) AFAppEvent::singleton().AttackOtherturf();
}

void KingdomMap::startDefend(int kind, int64_t target, const std::vector<QueueHeroInfo>& heroes) const
{
    CMSG_START_DEFEND start{.battleType = uint8_t(kind), .targetId = uint64_t(target)};
    start.heroes.assign(heroes.begin(), heroes.end());
    sendOff(start, target);
}

void KingdomMap::startBuildup(
    int kind, int64_t target, int waitOption, const std::vector<QueueHeroInfo>& heroes,
    bool onlyHeSpeedsUp) const
{
    CMSG_START_BUILDUP start{
        .battleType = uint8_t(kind),
        .targetId = uint64_t(target),
        .buildupOption = uint8_t(waitOption),
        .buildupFlag2 = onlyHeSpeedsUp};
    start.heroes.assign(heroes.begin(), heroes.end());
    const MapObject* there = isSelfServer() ? nullptr : m_state.objects.find(target);
    if (there) {
        start.serverId = uint32_t(getCurrentServer());
        start.targetX = uint16_t(there->tiles.x), start.targetY = uint16_t(there->tiles.y);
    }
    sendOff(start, target);
}

// Gatherings

void KingdomMap::onCollect(const CMSG_NOTIFY_COLLECT_INFO& m)
{
    Gathering& gathering = m_state.gatherings[m.queueId];
    static_cast<CMSG_NOTIFY_COLLECT_INFO&>(gathering) = m;
    gathering.receivedSec = SSTimer::getTimeCountSEC();
    queuesChanged();
}

void KingdomMap::onStopCollect(const CMSG_NOTIFY_STOP_COLLECT& m)
{
    m_state.gatherings.erase(m.queueId);
    queuesChanged();
}

const KingdomMap::Gathering* KingdomMap::getResourceCollectInfo(int x, int y) const
{
    for (const auto& [queue, gathering] : m_state.gatherings)
        if (gathering.tileX == x && gathering.tileY == y) return &gathering;
    return nullptr;
}

void KingdomMap::recallQueue(int queue) const
{
    CMSG_BACK_DEFEND back;
    back.queueIds.push_back(uint16_t(queue));
    send(back);
}

void KingdomMap::onSyncBattleInfo(const CMSG_SYNC_BATTLE_INFO& m)
{
    const bool isMonster = isOneOf(m.marchType, {1, 2, 7, 11, 32, 42}),
               isInvader = isOneOf(m.marchType, {kMarchInvaderRallyAttack, kMarchAnubisRallyAttack});
    const char* text = !m.won ? "world_march_fight_text_2"
        : isMonster           ? "mail_monster_win"
        : isInvader           ? m.battleFlag ? "" : "world_march_fight_text_5" // the title alone
        : m.battleFlag        ? "world_march_fight_text_4"
                              : "world_march_fight_text_3";
    const auto tell = [text] { showTip({.textId = text, .titleId = "world_march_fight_title_1"}); };
    // A long fight is seen to its end before anybody tells how it went.
    if (!isOneOf(m.marchType, {8, 9, 10, 17, 18, 36, 37, 38, 43})) return tell();
    DelayCaller::callOnce(tell, int64_t(CGlobalConfig::singleton().BattleTime.dominion * 1000));
}

// Rallies and camps

int KingdomMap::Rally::marchKind() const
{
    return getBuildupMarchKind(battleType);
}

static bool isForDominion(const KingdomMap::Rally& rally)
{
    return rally.battleType == 1 || rally.battleType == 10;
}

RunningJob KingdomMap::Rally::job() const
{
    const int64_t left = int64_t(buildupEndTime) - SSTimer::getServerTime();
    const int64_t end = SSTimer::getTimeCountSEC() + std::max<int64_t>(0, left);
    const int target = isForDominion(*this) ? 1 : battleType == 13 ? 8 : 0; // 8: a league's building
    const int64_t whole = LeagueDataManager::singleton().getBuildupTimeFromType(buildupByte, target);
    return {end, std::max(whole, end - receivedSec)};
}

Vec2 KingdomMap::Rally::tile() const
{
    if (!isForDominion(*this)) return {float(targetX), float(targetY)};
    const auto* dominion = CDominionConfig::singleton().getConfig(int(targetX) | int(targetY) << 16);
    return dominion ? Vec2{float(dominion->x), float(dominion->y)} : Vec2();
}

void KingdomMap::onSyncBuildup(const CMSG_SYNC_OWNER_BUILDUP& m)
{
    const auto secondsLeft = [](const SOwnerBuildupSyncInfo& rally) {
        return int64_t(rally.buildupEndTime) - SSTimer::getServerTime();
    };
    const auto dropEnded = [=, this] { // they have set off
        if (std::erase_if(m_state.buildups, [&](const Rally& rally) { return secondsLeft(rally) <= 0; }))
            queuesChanged();
    };
    m_state.buildups.clear();
    for (size_t i = 0; i < m.buildups.size(); ++i) {
        if (secondsLeft(m.buildups[i]) <= 0) continue;
        for (const int lateSec : {0, 2}) // the server's time may be set back meanwhile
            DelayCaller::callOnce(dropEnded, (secondsLeft(m.buildups[i]) + lateSec) * 1000);
        std::vector<int64_t> more; // server, target, boss
        if (i < m.buildupTexts.size()) SSString::splitTo(m.buildupTexts[i], more, ',');
        more.resize(3);
        const int server = getSelfMapType() ? getSelfServerID() : int(more[0]);
        m_state.buildups.push_back({m.buildups[i], SSTimer::getTimeCountSEC(), server, int(more[2])});
    }
    queuesChanged();
}

void KingdomMap::onUpdateOwnerBuildup(const CMSG_UPDATE_OWNER_BUILDUP& m)
{
    for (Rally& rally : m_state.buildups)
        if (rally.buildupId == m.buildupId) rally.targetX = m.targetX, rally.targetY = m.targetY;
    if (auto* march = lookUp(m_state.ownMarches, int64_t(m.buildupId)))
        march->destTileX = m.targetX, march->destTileY = m.targetY;
    queuesChanged();
}

void KingdomMap::onSyncDefendInfo(const CMSG_SYNC_DEFEND_INFO& m)
{
    auto& camps = m_state.camps;
    camps.clear();
    const auto arrive = [this](const auto& stays) { // who stays somewhere no longer marches
        for (const auto& one : stays)
            std::erase_if(
                m_state.ownMarches, [&](const auto& march) { return march.second.queueId == one.queueId; });
    };
    arrive(m.castles), arrive(m.dominions), arrive(m.leagueBuilds), arrive(m.stations);
    for (const auto& one : m.castles)
        camps.push_back({one.queueId, 5, {float(one.targetX), float(one.targetY)}, int64_t(one.ownerId)});
    for (const auto& one : m.dominions)
        if (const auto* row = CDominionConfig::singleton().getConfig(int(one.dominionId)))
            camps.push_back({one.queueId, 8, {float(row->x), float(row->y)}, one.dominionId});
    for (const auto& one : m.leagueBuilds)
        camps.push_back({one.queueId, 36, {float(one.targetX), float(one.targetY)}, one.buildValue});
    for (const auto& one : m.stations)
        camps.push_back({one.queueId, kMarchCamp, {float(one.targetX), float(one.targetY)}});
    queuesChanged();
}

// Items and troops

bool KingdomMap::isSpeedUpEnable(int64_t id) const
{
    const auto* march = lookUp(m_state.ownMarches, id);
    return march && (!march->marchFlag || GetMainPlayer()->isSelf(march->ownerId));
}

void KingdomMap::useMarchItem(int64_t march, Payment payment, int item) const
{
    send(CMSG_MARCH_USE_ITEM{
        .marchId = march, .buyFlag = uint8_t(payment == Payment::Gold), .itemId = uint32_t(item)});
}

void KingdomMap::moveCastle(int x, int y, Payment payment, int item) const
{
    if (m_state.noviceScene) return;
    send(CMSG_MOVE_CASTLE{
        .buyFlag = uint8_t(payment == Payment::Gold),
        .itemId = uint32_t(item),
        .tileX = uint16_t(x),
        .tileY = uint16_t(y)});
}

void KingdomMap::sendMoveCastleByServer(int ticket) const
{
    constexpr int64_t kLongestMs = 30000; // for two servers
    if (send(CMSG_MOVE_CASTLE{.itemId = uint32_t(ticket), .moveMode = 1}))
        CLoadingManager::singleton().setGlobalLoading(CMSG_PLAYER_MIGRATE_RESULT{}.id, kLongestMs);
}

void KingdomMap::requestMarchArmyInfo(int64_t id)
{
    const ModelMarchInfo* march = getMarch(id);
    if (march && march->comesFromDefence() && march->armies.empty()) { // only its queue tells
        m_state.askedForQueue = id;
        send(CMSG_SELF_MARCH_QUEUE_REQUEST{.queueId = march->queueId});
    } else {
        send(CMSG_QUERY_MARCH_ARMY_INFO{.marchId = id});
    }
}

void KingdomMap::onMarchArmyInfo(const ArmyInfo& m)
{
    m_state.armyInfos[m.marchId] = m;
    armyInfoCame(m.marchId);
}

void KingdomMap::onQueueArmyInfo(const CMSG_SELF_MARCH_QUEUE_RETURN& m)
{
    ArmyInfo army{.marchId = std::exchange(m_state.askedForQueue, 0)};
    army.armies.assign(m.armies.begin(), m.armies.end());
    if (army.marchId) onMarchArmyInfo(army);
}

// Searching

const MapObject* KingdomMap::FindMapObject(SearchKind kind, int level, int resourceType)
{
    constexpr int kReach = 105, kRememberSec = 30; // tiles
    constexpr float kFresh = 12; // around what was asked for last: what is farther away may be gone by now
    if (!isSelfServer()) return nullptr;
    const int64_t now = SSTimer::getTimeCountSEC();
    auto& found = m_state.found;
    const std::pair what{kind, resourceType};
    if (found.what != what || now > found.sinceSec + kRememberSec) found = {what, now, {}};
    const int invaders = CActivityManager::GetCurrentActiveAlienType(); // -1: what is left of the last week
    const auto fits = [&](const MapObject& object) {
        if (found.ids.contains(object.id) || isMarchedTo(object)) return false;
        if (object.tiles.centre().distance(m_state.lastQuery) >= kFresh) return false;
        if (const auto* monster = object.as<SMonsterSyncInfoBase>(); monster && kind == SearchKind::Monster) {
            const auto* row = lookUp(CMonsterConfig::singleton().rows, unsigned(monster->monsterId));
            return row && row->lv == level;
        }
        if (const auto* field = object.as<SResourceSyncInfoBase>(); field && kind == SearchKind::Resource) {
            const auto* row = CResourceConfig::singleton().getResourceConfigInfo(field->resourceId);
            return row && row->lv == level && row->type == resourceType && !field->occupierId;
        }
        if (const auto* invader = object.as<SAlienSyncInfoBase>(); invader && kind == SearchKind::Alien) {
            const auto* row = InvasionXml::singleton().getCellByKey(int(invader->invasionId));
            return object.kind == MapKind::AlienCastle && row && row->lv == level &&
                (invaders < 0 || row->type == invaders);
        }
        return false;
    };
    const MapObject* nearest = nullptr;
    const Vec2 from =
        kind == SearchKind::Monster || m_state.centre.x < 0 ? m_state.ownCastle : m_state.centre;
    const int x = int(from.x), y = int(from.y);
    m_state.objects.eachIn(x - kReach, y - kReach, x + kReach, y + kReach, [&](const MapObject& object) {
        const float way = from.distance(object.tiles.centre());
        if (fits(object) && (!nearest || way < from.distance(nearest->tiles.centre()))) nearest = &object;
    });
    if (nearest) found.ids.insert(nearest->id);
    return nearest;
}

void KingdomMap::requestOccupation() const
{
    if (isSelfServer())
        send(CMSG_QUERY_ALL_DOMINION_OCCUPY{});
    else
        send(CMSG_QUERY_OTHER_SERVER_ALL_DOMINION_INFO{.serverId = getCurrentServer()});
}

void KingdomMap::requestObjectPos(SearchKind kind, int level, int resourceType) const
{
    send(CMSG_REQUEST_MONSTER_POS{
        .searchLevel = uint8_t(level), .searchKind = uint16_t(kind), .searchSubKind = uint8_t(resourceType)});
}
