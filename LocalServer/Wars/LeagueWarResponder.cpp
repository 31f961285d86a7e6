/*
 * Shows the league's wars to the client: staged ones among the residents, the siege of a fort, and
 * the rallies of the player himself. The staged ones have no state but a common begin; who
 * gathers, marches or arrives follows from the time passed since. tellWars() sends only ids with
 * versions, the client then queries the ids it wants, and the describe functions build each answer
 * from the stored travels and the begin. Every call of tellWars() raises the common version, so it
 * belongs after each change that the client should see. Ended wars go to a short list of records.
 */
#include "Base/LookUp.h"
#include "LocalServer/City/Barracks.h"
#include "LocalServer/City/City.h"
#include "LocalServer/County.h"
#include "LocalServer/League/FortSiege.h"
#include "LocalServer/League/KnownLeagues.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/League/Residents.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Raids.h"
#include "LocalServer/Map/Travels.h"
#include "LocalServer/Social/Letters.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/Map/BuildupMsg.h"
#include "Protocol/Map/DefendArmyMsg.h"
#include "Protocol/Map/MapBattleMsg.h"

#include <optional>

// Count Buttons gathers friends against Mill Hill, Baron Grumbold his against Auntie Marrow, and marches to Lady
// Nettle's meanwhile. All begin when the player comes, and nobody gets hurt.

namespace {

// The friends' rally shares its id with the march by which the player joins it; findJoined() finds
// his troops by that.
constexpr uint64_t kRally = kFriendsRally, kAttack = 602, kSiege = 603, kFortSiege = 604;
constexpr uint8_t kAgainstDominion = 1;
constexpr int kGatherSec = 1800, kMarchSec = 600, kMillHill = 7;
constexpr int kBattleMap = 23; // an attribute: the castle stands on the map of a war

// Replaced as a whole when a new round of wars begins, which also forgets who was sent home and
// sets the version back.
struct Wars {
    int64_t beginSec = 0;
    std::vector<int64_t> sentHome; // others
    uint32_t version = 1;
};

SLeagueBattlePlayerInfo playerOf(const County::Resident& one, uint32_t soldiers)
{
    constexpr uint32_t kLancers = 2002; // whom this hero can lead
    return {
        .playerId = one.id,
        .playerName = one.name,
        .headId = uint32_t(one.head),
        .armies = {
            {.heroId = 1,
             .heroQuality = 1,
             .heroLevel = 10,
             .soldierCount = soldiers,
             .soldierId = kLancers,
             .soldierFull = soldiers}}};
}

// Gives the kind that a marching rally had while it was still gathering, so both phases can be
// treated alike.
uint8_t rallyBefore(int attack) // 0: nobody was called to it
{
    switch (attack) {
    case kMarchRallyAttack: return kMarchRally;
    case kMarchRallyAttackAfar: return kMarchRallyAfar;
    case kMarchDominionRallyAttack: return kMarchDominionRally;
    case kMarchInvaderRallyAttack: return kMarchInvaderRally;
    case kMarchAnubisRallyAttack: return kMarchAnubisRally;
    case kMarchFortRallyAttack: return kMarchFortRally;
    default: return 0;
    }
}

std::vector<Stay> ownRallies(LocalServer& server) // also those that have set off
{
    const auto& own = server.data<Travels>("Travels");
    std::vector<Stay> all;
    for (const auto& [queue, stay] : own.rallies)
        all.push_back(stay);
    // A copy on purpose: its kind is changed below, and the stored march must keep the attacking
    // one.
    for (March march : own.marches)
        if (const uint8_t rally = rallyBefore(march.kind)) {
            march.kind = rally;
            // For a rally under way, the moment it set off serves as the end of its gathering.
            all.push_back({march, 0, march.startMs / 1000});
        }
    return all;
}

std::string kingdomsOf(LocalServer& server) // of both sides, when they are neighbours
{
    const std::string own = std::to_string(homeServer(server));
    // Ends with a separator, so callers append the next field directly.
    return own + ';' + own + ';';
}

std::optional<March> findJoined(LocalServer& server) // the player's troops among his friends
{
    // Looked for in both places because troops that have arrived are kept among the fighting ones
    // and no longer among the marches.
    for (const Stay& stay : ownRallies(server))
        if (stay.march.id == kFriendsRally) return stay.march;
    for (const March& march : server.data<Travels>("Travels").fighting)
        if (march.id == kFriendsRally) return march; // they are there
    return {};
}

int64_t arrivalOfFriends(LocalServer& server, const Wars& wars) // with the player's troops, who walk as fast
{
    // With a begin at second 1000 they set off at 2800 and, if the player hasn't joined, arrive at
    // 3400. With him, the length of his own march replaces the 600 seconds.
    const int64_t setOffSec = wars.beginSec + kGatherSec;
    auto joined = findJoined(server);
    if (!joined) return setOffSec + kMarchSec;
    const auto& own = server.data<Travels>("Travels");
    // Troops still waiting have no start yet, so the way is reckoned from where the castle stands
    // now. Only the copy is filled in.
    if (!joined->startMs)
        joined->fromX = own.castleX, joined->fromY = own.castleY, joined->speed = speedOf(server, *joined);
    return setOffSec + int64_t(secondsOf(*joined));
}

bool isMember(LocalServer& server, const County::Resident& one)
{
    return ownLeague(server).ranks.contains(uint64_t(one.id));
}

bool areFriendsHere(LocalServer& server)
{
    return isSpoon(server) && !server.has(kBattleMap);
}

SLeagueBuildupBattleSyncInfo describeRally(LocalServer& server, const Wars& wars)
{
    // The text is a row of fields told apart by their position alone. The version is the eleventh
    // in this one, in both sieges and in the player's own rallies, so the empty fields before it
    // have to stay.
    SLeagueBuildupBattleSyncInfo rally{
        .battleKind = kAgainstDominion,
        .battleId = kRally,
        .buildupType = 2, // half an hour
        .gatherEndTime = uint32_t(wars.beginSec + kGatherSec),
        .attackTime = uint32_t(arrivalOfFriends(server, wars)),
        .rallyValue1 = County::kButtons.x,
        .rallyValue2 = County::kButtons.y,
        .rallyValue3 = uint16_t(heroLimitOf(kMillHill, true)),
        .rallyValue4 = uint16_t(heroLimitOf(kMillHill, false)),
        .rallyValue5 = kMillHill,
        .rallyText = ownLeague(server).shortName + ";;" + kingdomsOf(server) + "0;0;;;;;" +
            std::to_string(wars.version),
        .attackers = friendsInRally(server)};
    // The player isn't among friendsInRally() and is added only once his troops have joined.
    if (const auto joined = findJoined(server))
        rally.attackers.push_back(
            {.playerId = server.playerId,
             .playerName = playerName(server),
             .headId = uint32_t(playerHead(server)),
             .armies = armiesOf(server, joined->troops)});
    return rally;
}

SLeagueBuildupBattleSyncInfo describeSiege(LocalServer& server, const Wars& wars)
{
    SLeagueBuildupBattleSyncInfo siege{
        .battleId = kSiege,
        .buildupType = 3,
        .gatherEndTime = uint32_t(wars.beginSec + kGatherSec),
        .attackTime = uint32_t(wars.beginSec + kGatherSec + kMarchSec),
        .rallyValue1 = County::kGrumbold.x,
        .rallyValue2 = County::kGrumbold.y,
        .rallyValue3 = 10,
        .rallyValue4 = 10,
        .rallyValue5 = uint32_t(County::kMarrow.x) | uint32_t(County::kMarrow.y) << 16,
        .rallyText = "SRG;" + ownLeague(server).shortName + ';' + kingdomsOf(server) +
            std::to_string(powerOf(server, uint64_t(County::kGrumbold.id))) + ';' +
            std::to_string(powerOf(server, uint64_t(County::kMarrow.id))) + ";;;;;" +
            std::to_string(wars.version),
        .attackers = {playerOf(County::kGrumbold, 1500)},
        .defenders = {playerOf(County::kMarrow, 700)}};
    // Reinforcements stand behind the lady herself, who stays the first defender.
    for (const auto& one : defendersOf(server, kMarchReinforce, County::kMarrow.id))
        siege.defenders.push_back({one.playerId, one.playerName, one.headId, one.armies});
    return siege;
}

SLeagueBuildupBattleSyncInfo describeFortSiege(LocalServer& server, const LeagueFort& fort, const Wars& wars)
{
    constexpr int kHeroes = 20;
    constexpr auto& kLeader = County::kGrumbold;
    // The times come from the siege itself and not from the common begin, for it runs
    // independently of the staged wars.
    const FortSiege& siege = siegeOfFort(server);
    SLeagueBattlePlayerInfo leader = playerOf(kLeader, 0);
    leader.armies = garrisonOf(kLeader.castle);
    // Evaluated from the right: the count is multiplied first and the full strength then takes the
    // result, so the army appears without losses.
    for (SMarchArmyInfo& army : leader.armies)
        army.soldierFull = army.soldierCount *= FortSiege::kLords;
    SLeagueBuildupBattleSyncInfo told{
        .battleKind = battleOf(kMarchFortRally),
        .battleId = kFortSiege,
        .buildupType = 2, // half an hour
        .gatherEndTime = uint32_t(siege.gatheredSec),
        .attackTime = uint32_t(siege.arriveSec),
        .rallyValue1 = kLeader.x,
        .rallyValue2 = kLeader.y,
        .rallyValue3 = kHeroes,
        .rallyValue4 = kHeroes,
        .rallyValue5 = fort.x | uint32_t(fort.y) << 16,
        .rallyText = "SRG;" + ownLeague(server).shortName + ';' + kingdomsOf(server) +
            std::to_string(powerOf(server, uint64_t(kLeader.id))) + ";0;;;;;" + std::to_string(wars.version) +
            ';' + std::to_string(fort.territoryId) + ';' + std::to_string(fort.id) + ';' +
            std::to_string(ownLeague(server).id),
        .attackers = {leader}};
    for (const auto& one : defendersOf(server, kMarchDefendFort, int64_t(fort.id)))
        told.defenders.push_back({one.playerId, one.playerName, one.headId, one.armies});
    return told;
}

SLeagueNormalBattleSyncInfo describeAttack(LocalServer& server, const Wars& wars)
{
    const auto &from = County::kGrumbold, &to = County::kNettle;
    // Fixed for the whole march: the arrival is 600 seconds after the begin, and tellWars() stops
    // listing the attack at that moment.
    return {
        .battleId = kAttack,
        .arriveTime = uint32_t(wars.beginSec + kMarchSec),
        .atkPlayerId = from.id,
        .atkName = from.name,
        .atkHead = uint32_t(from.head),
        .atkTileX = from.x,
        .atkTileY = from.y,
        .defPlayerId = to.id,
        .defName = to.name,
        .defHead = uint32_t(to.head),
        .defTileX = to.x,
        .defTileY = to.y,
        .battleText = "SRG;" + ownLeague(server).shortName + ';' + kingdomsOf(server) + ";;;;;;" +
            std::to_string(wars.beginSec) + ";1"};
}

bool isListed(const March& m)
{
    // The friends' rally is already told under kRally; listing the player's share of it too would
    // show the same war twice.
    return m.id != kFriendsRally;
}

uint32_t versionOf(const March& rally) // another one once it has set off, and if it becomes faster
{
    // The start in seconds grows past 1 as soon as there is one, so the client sees a changed
    // version and asks again.
    return rally.startMs ? uint32_t(rally.startMs / 1000) : 1;
}

uint32_t monsterOf(LocalServer& server, const March& rally) // 0: it goes against players
{
    // Without an invader this week it falls through to the guardians, as do the other kinds of
    // rally. A target without a guardian gives the empty default.
    const auto* invader = rally.kind == kMarchInvaderRally ? invaderOfWeek(server) : nullptr;
    if (invader) return uint32_t(invader->ID);
    return lookUp(server.data<Travels>("Travels").guardians, rally.target, {}).boss;
}

SLeagueBuildupBattleSyncInfo describeOwn(LocalServer& server, const Stay& rally)
{
    const auto& own = server.data<Travels>("Travels");
    March m = rally.march;
    // A rally that still gathers has no origin or speed, and secondsOf() below needs both.
    if (!m.startMs) m.fromX = own.castleX, m.fromY = own.castleY, m.speed = speedOf(server, m);
    const bool isForDominion = m.kind == kMarchDominionRally;
    // Means something only for a rally against a dominion, so each use below asks isForDominion
    // first.
    const int dominion = int(m.target - kDominions);
    const auto waits = waitsOf(m.kind);
    // The client wants the index of the chosen wait, not its length: were the waits 300, 600 and
    // 1800 seconds, 600 would give 1. This needs them in ascending order. A span longer than the
    // last one finds the end, which is pulled back to the last index.
    const auto chosen = std::ranges::lower_bound(waits, rally.endSec - rally.startSec);
    const auto* enemy = residentOf(m.target); // null: it goes against no castle
    const auto* fort = fortOf(server, m.target);
    // Fills the fields after the version: territory, fort and holder for a fort, otherwise an
    // empty field and the monster.
    const std::string target = fort ? std::to_string(fort->territoryId) + ';' + std::to_string(fort->id) +
            ';' + std::to_string(County::kGrapes.id)
                                    : ';' + std::to_string(monsterOf(server, m));
    SLeagueBuildupBattleSyncInfo told{
        .battleKind = battleOf(m.kind),
        .battleId = m.id,
        .buildupType = uint8_t(std::min(chosen, waits.end() - 1) - waits.begin()),
        .gatherEndTime = uint32_t(rally.endSec),
        .attackTime = uint32_t(rally.endSec + int64_t(secondsOf(m))),
        .rallyValue1 = own.castleX,
        .rallyValue2 = own.castleY,
        .rallyValue3 = uint16_t(isForDominion ? heroLimitOf(dominion, true) : heroesInOwnRally(server)),
        .rallyValue4 = uint16_t(isForDominion ? heroLimitOf(dominion, false) : 10),
        .rallyValue5 = isForDominion ? uint32_t(dominion) : m.toX | uint32_t(m.toY) << 16,
        .rallyText = ownLeague(server).shortName + ';' + (enemy ? tagOf(server, *enemy) : "") + ';' +
            std::to_string(homeServer(server)) + ';' +
            std::to_string(m.kind == kMarchRallyAfar ? serverNextDoor(server) : homeServer(server)) + ";0;" +
            std::to_string(enemy ? powerOf(server, uint64_t(enemy->id)) : 0) + ";;;;;" +
            std::to_string(versionOf(m)) + ';' + target,
        .attackers = {
            {.playerId = server.playerId,
             .playerName = playerName(server),
             .headId = uint32_t(playerHead(server)),
             .armies = armiesOf(server, m.troops)}}};
    if (enemy) told.defenders = {playerOf(*enemy, 0)};
    return told;
}

// A rally to the kingdom next door is told by both, each its own side.
void addHalves(LocalServer& server, const Stay& rally, CMSG_SYNC_LEAGUE_HALF_BATTLE_INFO_NEW& all)
{
    // Both halves are cut from the same description, so battle, times and version agree on the two
    // sides.
    const auto whole = describeOwn(server, rally);
    const auto* enemy = residentOf(rally.march.target);
    const auto sideOf = [&](const std::string& tag, int kingdom, uint64_t power) {
        return tag + ';' + std::to_string(kingdom) + ';' + std::to_string(power) + ";;;" +
            std::to_string(versionOf(rally.march));
    };
    SLeagueBuildupBattleHalfAtkSyncInfo half{
        .battleKind = whole.battleKind,
        .battleId = whole.battleId,
        .buildupType = whole.buildupType,
        .gatherEndTime = whole.gatherEndTime,
        .attackTime = whole.attackTime,
        .rallyValue1 = whole.rallyValue1,
        .rallyValue2 = whole.rallyValue2,
        .rallyValue3 = whole.rallyValue3,
        .rallyValue5 = whole.rallyValue5,
        .rallyText = sideOf(ownLeague(server).shortName, homeServer(server), 0),
        .players = whole.attackers};
    all.buildupAtk.push_back(half);
    // The object is used again for the other side, its first copy being stored already. What
    // differs is replaced: the place, the limit of heroes, the text and the players; the rest is
    // meant to stay.
    half.rallyValue1 = rally.march.toX, half.rallyValue2 = rally.march.toY;
    half.rallyValue3 = whole.rallyValue4;
    half.rallyText = sideOf(
        enemy ? tagOf(server, *enemy) : "", serverNextDoor(server),
        enemy ? powerOf(server, uint64_t(enemy->id)) : 0);
    half.players = whole.defenders;
    all.buildupDef.push_back(half);
}

} // namespace

std::vector<SLeagueBattlePlayerInfo> friendsInRally(LocalServer& server)
{
    std::vector<SLeagueBattlePlayerInfo> friends = {playerOf(County::kButtons, 800)};
    const auto& sentHome = server.data<Wars>("LeagueWar").sentHome;
    // An id entered twice in the list does no harm, since only its presence matters.
    if (isMember(server, County::kTansy) && !std::ranges::count(sentHome, County::kTansy.id))
        friends.push_back(playerOf(County::kTansy, 500));
    return friends;
}

int64_t endOfFriendsRally(LocalServer& server)
{
    return server.data<Wars>("LeagueWar").beginSec + kGatherSec;
}

void tellWars(LocalServer& server)
{
    auto& wars = server.data<Wars>("LeagueWar");
    // Raised before the list is built, so the new number goes out with it.
    ++wars.version; // whoever looks asks again
    const int64_t passedSec = server.now() - wars.beginSec;
    CMSG_SYNC_LEAGUE_BATTLE_COUNT all;
    const bool isTaken = server.data<OwnDominions>("Dominions").levels.contains(kMillHill);
    // The staged wars vanish 2400 seconds after the begin. The rally also goes once the dominion
    // is taken, and each war needs its resident in the player's league.
    if (areFriendsHere(server) && passedSec < kGatherSec + kMarchSec) {
        if (!isTaken && isMember(server, County::kButtons)) all.battles = {{kRally, wars.version}};
        if (isMember(server, County::kMarrow)) all.battles.push_back({kSiege, wars.version});
    }
    if (besiegedFort(server) && !server.has(kBattleMap)) all.battles.push_back({kFortSiege, wars.version});
    for (const Stay& stay : ownRallies(server))
        if (isListed(stay.march)) all.battles.push_back({uint64_t(stay.march.id), versionOf(stay.march)});
    // Copied before the single attack is added, which therefore appears among the battles but not
    // among the marked ones.
    all.markedBattles = all.battles;
    if (areFriendsHere(server) && isMember(server, County::kNettle) && passedSec < kMarchSec)
        all.battles.push_back({kAttack, 1});
    server.push(all);
    if (!server.has(kBattleMap)) return;
    CMSG_LEAGUE_BATTLEFIELD_DOMINION_BATTLE cities;
    // ownRallies() gives a rally under way its gathering kind back, so this one comparison finds
    // both phases. The city's number is the target without the kDominions offset.
    for (const Stay& stay : ownRallies(server))
        if (stay.march.kind == kMarchDominionRally)
            cities.dominionBattles[uint64_t(stay.march.id)] = uint64_t(stay.march.target - kDominions);
    server.push(cities);
}

namespace {
struct PastWars {
    std::vector<SLeagueBattleRecordInfo> own; // that the player was there to see; the newest first
};
} // namespace

void rememberWar(LocalServer& server, const std::string& enemy, WarSide side, bool isWon, int64_t sec)
{
    constexpr size_t kMost = 20;
    // The record keeps the attacker's luck, not the player's: a defence won is true != true, so
    // the attacker has lost; a defence lost or an attack won gives true.
    const bool isDefence = side == WarSide::Defence, hasAttackerWon = isWon != isDefence;
    auto& wars = server.data<PastWars>("PastWars").own;
    // The second of the end serves as the identity of a war, so a caller has to pass the same one
    // each time it reports it.
    const auto isKnown = [&](const auto& war) { return war.battleTime == sec; }; // midnight tells of it again
    if (std::ranges::any_of(wars, isKnown)) return;
    wars.insert(wars.begin(), {isDefence, hasAttackerWon, uint32_t(sec), ownLeague(server).name, enemy});
    // One war is added at a time, so dropping the last, the oldest, is enough to stay at twenty.
    if (wars.size() > kMost) wars.pop_back();
}

static void awaitEnd(LocalServer& server, int64_t endSec, const County::Resident& attacked)
{
    // An end that has passed already is neither recorded nor told.
    if (endSec <= server.now()) return;
    // The resident is held by reference until the timer fires, so it must be one that lives as
    // long as the program, such as those of County. Membership is asked then, not now.
    server.later(double(endSec - server.now()), [&, endSec] { // nobody got hurt
        if (areFriendsHere(server) && isMember(server, attacked))
            rememberWar(server, County::kGrapes.name, WarSide::Defence, true, endSec);
        tellWars(server);
    });
}

static Responder leagueWar([](LocalServer& server) {
    auto& wars = server.data<Wars>("LeagueWar");
    server.onEnter([&] {
        const bool isOver = server.now() >= wars.beginSec + kGatherSec + kMarchSec; // a lost line ends none
        // While the player's troops are still with the friends the old begin stays, because
        // arrivalOfFriends() reckons their arrival from it.
        if (isOver && !findJoined(server)) wars = {.beginSec = server.now()};
        tellWars(server);
        // Comes after the possible restart, so the ends belong to the begin now valid. Coming back
        // during the same round asks for the same ends again, and rememberWar() keeps only one
        // record of each.
        awaitEnd(server, wars.beginSec + kMarchSec, County::kNettle);
        awaitEnd(server, wars.beginSec + kGatherSec + kMarchSec, County::kMarrow);
    });
    // Records carry the name of the league that fought, so those of the former one don't pass to
    // the next.
    onNewLeague(
        server, [&server] { server.data<PastWars>("PastWars") = {}; }, [&server] { tellWars(server); });
    server.on<CMSG_QUERY_LEAGUE_BATTLE>([&](auto& request) {
        CMSG_SYNC_LEAGUE_BATTLE_INFO_NEW reply{.requestSeq = request.requestSerial};
        CMSG_SYNC_LEAGUE_HALF_BATTLE_INFO_NEW halves{.requestSeq = request.requestSerial};
        for (const uint64_t id : request.battleIds) {
            if (id == kRally) reply.buildupBattles.push_back(describeRally(server, wars));
            if (id == kSiege) reply.buildupBattles.push_back(describeSiege(server, wars));
            // The siege may be over by the time the client asks for it; the id then gets no entry.
            if (const LeagueFort* fort = id == kFortSiege ? besiegedFort(server) : nullptr)
                reply.buildupBattles.push_back(describeFortSiege(server, *fort, wars));
            for (const Stay& stay : ownRallies(server))
                if (uint64_t(stay.march.id) == id && isListed(stay.march))
                    stay.march.kind == kMarchRallyAfar
                        ? addHalves(server, stay, halves)
                        : reply.buildupBattles.push_back(describeOwn(server, stay));
            if (id == kAttack) reply.normalBattles.push_back(describeAttack(server, wars));
        }
        // Sent even if no id was known, while the halves go out only for a rally to the kingdom
        // next door.
        server.push(reply);
        if (!halves.buildupAtk.empty()) server.push(halves);
    });
    server.on<CMSG_REQUEST_BUILDUP_BATTLE_MOVE_TIME>([&](auto& request) {
        constexpr int kTansysWaySec = 300;
        CMSG_RESPONSE_BUILDUP_BATTLE_MOVE_TIME reply{.battleId = request.battleId};
        // Three lists run in parallel, one place for each army, so they must grow together.
        const auto add = [&](int64_t player, int64_t begin, int64_t end, int queue) {
            reply.arriveTimes.push_back({player, int32_t(end)});
            reply.startTimes.push_back(int32_t(begin));
            reply.extraValues.push_back(int16_t(queue));
        };
        add(County::kTansy.id, wars.beginSec, wars.beginSec + kTansysWaySec, 1);
        for (const March& march : server.data<Travels>("Travels").marches)
            if (march.id == request.battleId)
                add(server.playerId, march.startMs / 1000, endMsOf(march) / 1000, march.queue);
        server.push(reply);
    });
    server.on<CMSG_QUERY_BUILDUP_BATTLE_ATK_TIME>([&](auto& request) {
        server.push(CMSG_SYNC_BUILDUP_BATTLE_ATK_TIME{
            .battleId = request.battleId, .attackTime = uint32_t(arrivalOfFriends(server, wars))});
    });
    server.on<CMSG_KICK_BUILDUP_ARMY>([&](auto& request) {
        // Takes effect through friendsInRally(), which leaves out whoever is listed here; the
        // raised version then makes the client fetch the rally anew.
        wars.sentHome.push_back(request.playerId);
        tellWars(server);
    });
    server.on<CMSG_QUERY_LEAGUE_BATTLE_RECORD>([&server](auto&) {
        CMSG_SYNC_LEAGUE_BATTLE_RECORD past{.lastPage = 1, .records = server.data<PastWars>("PastWars").own};
        // Reckoned from the first visit, so these wars keep their dates however often he looks: 5
        // hours make 18000 seconds before it.
        const auto ago = [&](int hours) { return uint32_t(firstVisit(server) - hours * 3600); };
        if (isSpoon(server))
            past.records.insert(
                past.records.end(),
                {{0, 1, ago(5), "The Crooked Spoon", "The Sour Grapes"},
                 {1, 0, ago(30), "The Crooked Spoon", "The Sour Grapes"},
                 {0, 0, ago(77), "The Crooked Spoon", "The Quiet Geese"}});
        server.push(past);
    });
});
