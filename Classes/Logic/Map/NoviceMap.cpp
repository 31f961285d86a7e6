#include "Logic/Map/NoviceMap.h"

#include "Config/Dominion.h"
#include "Config/Text.h"
#include "Config/Xml/Novice.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CMainCityBuilding.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"

using Building = Novice_map_buildingsXml::Cell;
static constexpr unsigned kStands = 1; // a speed
enum BuildType { kCastleType = 1, kStoryDominion, kStation, kAlien, kRealDominion };

template <class Table, class Use>
static void forRows(int row, Use use) // that one, or all of the scene that wait for nothing
{
    for (const auto* each : Table::singleton().getDataArr()) {
        bool waits = false;
        if constexpr (std::is_same_v<Table, Novice_map_buildingsXml>) waits = each->Action;
        if (row > 0 ? each->ID == row : each->SceneID == map().getNoviceMapSceneID() && !waits) use(*each);
    }
}

static Vec2 tileOf(const IntPoint& pos, bool isRelative, Vec2 from = map().getSelfPos())
{
    return Vec2{float(pos.x), float(pos.y)} + (isRelative ? from : Vec2());
}

void NoviceMap::enter(int scene)
{
    map().enterNoviceMap(scene);
    addConfigBuildings(0); // they say where the player's castle stands
    addConfigMarch(0);
    addConfigMonster(0);
    addConfigHolyMonster(0);
}

void NoviceMap::addConfigBuildings(int row)
{
    CMSG_CASTLE_SYNC castles{.serverId = KingdomMap::kStory};
    const bool isAdded = row > 0; // by a step of the tutorial, which knows fewer kinds
    forRows<Novice_map_buildingsXml>(row, [&](const Building& b) {
        const Vec2 at = tileOf(b.Pos, b.Relative && !isAdded);
        const auto x = uint16_t(at.x), y = uint16_t(at.y);
        if (b.Mine && !isAdded) map().m_state.ownCastle = at;
        const auto state = uint8_t(b.Status);
        const bool isOwn = !isAdded && !b.ObjectID;
        const int type = isOwn ? int(kCastleType) : b.BuildType;
        if (isAdded && !isOneOf(type, {kCastleType, kStoryDominion, kStation})) return;
        if (type == kStoryDominion || type == kRealDominion) {
            auto dominion = toMapObject(SDominionSynInfoBase{
                .objectId = b.ObjectID,
                .dominionConfigId = uint32_t(b.ObjectID),
                .dominionLevel = 1,
                .stateFlags = state,
                .leagueName = type == kStoryDominion ? tr(b.CastleName) : ""});
            if (!dominion) return;
            const int reach = dominion->tiles.side / 2;
            if (type == kStoryDominion) dominion->tiles.x = x - reach, dominion->tiles.y = y - reach;
            return map().objectChanged(map().m_state.objects.put(std::move(*dominion)));
        }
        if (type == kAlien)
            return map().onAliens(
                {.aliens =
                     {{.objectId = b.ObjectID,
                       .invasionId = 1,
                       .tileX = x,
                       .tileY = y,
                       .hpRemaining = 33,
                       .endTime = SSTimer::getServerTime() + 3600}},
                 .serverId = KingdomMap::kStory});
        if (isAdded && type == kStation)
            return map().onStations(
                {.stations =
                     {{.objectId = b.ObjectID,
                       .ownerId = int64_t(GetMainPlayer()->getQoxID()),
                       .headId = 1,
                       .castleLevel = uint8_t(b.Level),
                       .playerName = tr(b.CastleName),
                       .tileX = x,
                       .tileY = y}},
                 .serverId = KingdomMap::kStory});
        const int level = isOwn ? CBuildingDataManager::singleton().getHighestLvl(kCastle) : b.Level;
        castles.castles.push_back(
            {.objectId = isOwn ? int64_t(GetMainPlayer()->getQoxID()) : b.ObjectID,
             .castleLevel = uint8_t(level),
             .headId = 1,
             .tileX = x,
             .tileY = y,
             .stateFlags = state,
             .playerName = tr(b.CastleName)});
    });
    map().onCastles(castles);
}

static Vec2 placeOfBuilding(int row)
{
    const auto* building = Novice_map_buildingsXml::singleton().getCellByKey(row);
    return building ? tileOf(building->Pos, building->Relative) : Vec2();
}

void NoviceMap::addConfigMarch(int row)
{
    constexpr int kHeroes[] = {203, 235, 227, 211, 213}, kStranger = 1;
    forRows<Novice_map_marchXml>(row, [&](const Novice_map_marchXml::Cell& m) {
        const Vec2 from = placeOfBuilding(m.Source), to = placeOfBuilding(m.Target);
        const auto player = int64_t(GetMainPlayer()->getQoxID());
        SMarchSyncInfo march;
        march.marchId = m.ObjectID, march.queueId = uint16_t(m.ObjectID);
        march.ownerId = m.Mine ? player : kStranger;
        if (!m.Mine) march.marchParam = std::to_string(player); // it comes for him
        march.marchType = uint8_t(m.Type), march.speed = uint32_t(m.Speed);
        march.travelled = uint32_t(m.Speed * m.MoveTime);
        march.srcTileX = uint16_t(from.x), march.srcTileY = uint16_t(from.y);
        march.destTileX = uint16_t(to.x), march.destTileY = uint16_t(to.y);
        CMSG_SYNC_MARCH_NEW message{.marches = {march}, .marchArmies = {{}}, .rallyArmies = {{}}};
        if (m.Type != kMarchScout && m.Type != kMarchScoutInvader)
            for (const int hero : kHeroes)
                message.marchArmies[0].armies.push_back(
                    {.heroId = uint32_t(hero),
                     .soldierCount = 1000,
                     .soldierId = uint32_t(HeroDataManager::getSoldierID(hero))});
        map().onMarches(message);
        if (m.Status) setConfigMarchStatus(m.ObjectID, true); // until a step lets it go
        if (m.Follow) map().marchToFollow(m.ObjectID);
    });
}

void NoviceMap::addConfigMonster(int row)
{
    CMSG_MONSTER_SYNC monsters{.serverId = KingdomMap::kStory};
    forRows<Novice_map_monsterXml>(row, [&](const auto& m) {
        const Vec2 at = tileOf(m.Pos, true);
        monsters.monsters.push_back(
            {.objectId = m.ObjectID,
             .monsterId = uint32_t(m.Type),
             .tileX = uint16_t(at.x),
             .tileY = uint16_t(at.y)});
    });
    map().onMonsters(monsters);
}

void NoviceMap::addConfigHolyMonster(int row)
{
    CMSG_HOLY_PLACE_MONSTER_SYNC monsters{.serverId = KingdomMap::kStory};
    forRows<Novice_holy_monsterXml>(row, [&](const auto& m) {
        const auto* place = CDominionConfig::singleton().getConfig(m.Type);
        const Vec2 from = place ? Vec2{float(place->x), float(place->y)} : Vec2();
        const Vec2 at = tileOf(m.Pos, m.Relative, from);
        constexpr uint32_t kHalf = 5000;
        monsters.monsters.push_back(
            {.objectId = m.ObjectID,
             .dominionId = m.Type,
             .tileX = uint16_t(at.x),
             .tileY = uint16_t(at.y),
             .hpRate = kHalf});
    });
    map().onHolyMonsters(monsters);
}

static const Novice_map_marchXml::Cell* marchRow(int64_t march)
{
    if (!map().getNoviceMapSceneID()) return nullptr;
    for (const auto* row : Novice_map_marchXml::singleton().getDataArr())
        if (row->ObjectID == march) return row;
    return nullptr;
}

int NoviceMap::getMusic()
{
    constexpr int kUsual = 2, kOfScenes = 61;
    const auto* scene = Novice_map_sceneXml::singleton().getCellByKey(map().getNoviceMapSceneID());
    if (!scene) return kUsual;
    return scene->BGM ? scene->BGM : kOfScenes;
}

bool NoviceMap::isQuietAtFirst()
{
    const auto* scene = Novice_map_sceneXml::singleton().getCellByKey(map().getNoviceMapSceneID());
    return !scene || scene->StopAudioOnEnter;
}

bool NoviceMap::isEnemy(int64_t march)
{
    const auto* row = marchRow(march);
    return row && !row->Mine;
}

bool NoviceMap::isWayHidden(const ModelMarchInfo& march)
{
    const auto* row = marchRow(march.marchId);
    return row && (row->ArrowLineHide || march.speed <= kStands);
}

bool NoviceMap::isHeard(const ModelMarchInfo& march)
{
    const auto* scene = Novice_map_sceneXml::singleton().getCellByKey(map().getNoviceMapSceneID());
    return scene && scene->MarchAudio && march.speed > kStands;
}

std::string NoviceMap::getLordName(int64_t march)
{
    const auto* row = marchRow(march);
    if (!row || row->LordName.empty()) return {};
    const auto& league = LeagueDataManager::singleton();
    if (row->LordName == "MyLord")
        return getNameWithLeague(
            league.isSelfInLeague() ? league.getShortName() : "", GetMainPlayer()->getName());
    return getNameWithLeague(row->LeagueShortName.empty() ? "" : tr(row->LeagueShortName), tr(row->LordName));
}

void NoviceMap::removeConfigMonster(int object)
{
    map().onMonsterDies({.objectId = object, .serverId = KingdomMap::kStory});
}

void NoviceMap::removeConfigMarch(int march)
{
    map().removeMarch(march, true);
}

// One that stands goes on from where it is: told anew, so slow that nobody sees it move.
void NoviceMap::setConfigMarchStatus(int id, bool stands)
{
    const ModelMarchInfo* march = lookUp(map().m_state.marches, int64_t(id));
    if (!march) return;
    unsigned speed = kStands;
    for (const auto* row : Novice_map_marchXml::singleton().getDataArr())
        if (!stands && row->ObjectID == id) speed = unsigned(std::max(1, row->Speed));
    ModelMarchInfo now = *march;
    now.travelled = uint32_t(march->getShare() * march->source().distance(march->destination()) * 1000);
    now.speed = speed;
    now.receivedMs = SSTimer::getTimeCountMS();
    map().marchChanged(map().m_state.marches[id] = std::move(now));
}

// Stories from long ago

void NoviceMap::enterStory(int story)
{
    constexpr int kNoScene = -1;
    constexpr int64_t kLeague = 1000; // of everybody who has one
    map().enterNoviceMap(kNoScene);
    const table::XmlFile file("xml/storymap.xml");
    const auto stories = table::children(file.root(), "Map");
    const auto found =
        std::ranges::find_if(stories, [&](const auto* each) { return table::number(each, "id") == story; });
    if (found == stories.end()) return;
    CMSG_CASTLE_SYNC castles{.serverId = KingdomMap::kStory};
    CMSG_DOMINION_SYNC dominions{.serverId = KingdomMap::kStory};
    for (const auto* each : table::children(*found, "obj")) {
        const auto place = table::numbers(table::text(each, "pos"), ',');
        const std::string type = table::text(each, "type"), league = table::text(each, "shortname");
        const int id = table::number(each, "id"), level = table::number(each, "lv");
        const auto state = uint8_t(table::number(each, "state"));
        if (!id || !level || place.size() != 2) continue;
        if (type == "dominion")
            dominions.dominions.push_back(
                {.objectId = id,
                 .dominionConfigId = uint32_t(id),
                 .dominionLevel = uint16_t(level),
                 .stateFlags = state,
                 .occupierId = league.empty() ? 0 : kLeague,
                 .leagueShortName = league});
        if (type != "castle") continue;
        const std::string name = table::text(each, "name");
        auto office = table::numbers(table::text(each, "official"), ',');
        if (each->Attribute("official") && office.size() < 2) continue;
        office.resize(2);
        castles.castles.push_back(
            {.objectId = id,
             .castleLevel = uint8_t(level),
             .headId = 1,
             .tileX = uint16_t(place[0]),
             .tileY = uint16_t(place[1]),
             .stateFlags = state,
             .playerName = name.empty() ? tr(table::text(each, "tid")) : name,
             .leagueId = league.empty() ? 0 : kLeague,
             .leagueShortName = league,
             .dominionId = uint16_t(office[0]),
             .dominionPlaceId = uint8_t(office[1])});
    }
    map().onCastles(castles);
    map().onDominions(dominions);
}

void NoviceMap::addStoryMarches(const table::Element& step)
{
    constexpr int kPlayer = 1, kStranger = 1'000'000, kComesForPlayer = 2, kCamel = 10;
    const auto player = int64_t(GetMainPlayer()->getQoxID());
    CMSG_SYNC_MARCH_NEW message;
    for (const auto* each : table::children(&step, "march")) {
        const auto from = table::numbers(table::text(each, "src"), ',');
        const auto to = table::numbers(table::text(each, "dst"), ',');
        const int id = table::number(each, "id"), owner = table::number(each, "owner");
        if (!id || from.size() != 2 || to.size() != 2) continue;
        const float way = Vec2{float(from[0]), float(from[1])}.distance({float(to[0]), float(to[1])}) * 1000;
        const float seconds = table::real(each, "time");
        SMarchSyncInfo march;
        march.marchId = id;
        march.ownerId = owner == kPlayer ? player : kStranger;
        if (owner == kComesForPlayer) march.marchParam = std::to_string(player);
        march.marchType = uint8_t(table::number(each, "type", kCamel));
        march.speed = uint32_t(seconds > 0 ? way / seconds : table::real(each, "speed", 1) * 1000);
        march.travelled = uint32_t(std::max(0.f, table::real(each, "progress")) * way);
        march.srcTileX = uint16_t(from[0]), march.srcTileY = uint16_t(from[1]);
        march.destTileX = uint16_t(to[0]), march.destTileY = uint16_t(to[1]);
        message.marches.push_back(march);
        message.marchArmies.push_back({});
        message.marchArmies.back().armies.resize(size_t(std::clamp(table::number(each, "hero", 1), 0, 5)));
        message.rallyArmies.push_back({});
    }
    if (!message.marches.empty()) map().onMarches(message);
}
