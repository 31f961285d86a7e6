/*
 * Holds a league's battles beside an index of the versions the server last listed, and works out
 * which of them must be fetched again. A sync rebuilds the index and drops what is no longer
 * listed; getChanged names the ids that are out of date, ask queues them under a number, and
 * takeQuestion hands them out in batches. Answers come whole, or as halves that wait for the other
 * side and are then joined. An answer whose id is not in the index is ignored, so a sync has to
 * come first. The free functions at the end add up the power and soldiers of armies.
 */
#include "Logic/League/LeagueBattles.h"

#include "Config/Hero.h"
#include "Config/Xml/Soldier.h"
#include "Config/XmlFile.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Soldier/SoldierShares.h"

namespace {

// What a battle's text adds to its fields, separated by semicolons. A part that is missing changes nothing.
class Parts {
public:
    explicit Parts(const std::string& text) : m_parts(table::split(text, ';')) {}
    size_t size() const { return m_parts.size(); }
    void read(size_t part, std::string& value) const
    {
        if (part < size()) value = m_parts[part];
    }
    template <class T>
    void read(size_t part, T& value) const
    {
        // Negative numbers survive the unsigned parse: "-1" wraps round, and the cast to a signed
        // type brings back -1. A part that is there but holds no number sets the value to 0,
        // unlike a missing one.
        if (part < size()) value = T(std::strtoull(m_parts[part].c_str(), nullptr, 10));
    }

private:
    std::vector<std::string> m_parts;
};

void readSide(const std::string& text, ClientLeagueBuildupBattleSyncInfo::Side& side)
{
    const Parts parts(text);
    parts.read(0, side.shortName);
    parts.read(1, side.serverId);
    parts.read(2, side.power);
}

constexpr size_t kRallyVersion = 5, kAttackVersion = 6; // their parts in the text of a half

template <class Half>
uint32_t versionOf(const Half& half)
{
    // Stays 0 when the text is too short. The joined battle then gets 0 too, since join keeps the
    // smaller version.
    uint32_t version = 0;
    // The two kinds of half name their text differently, so the field that exists decides at
    // compile time which text and which part is read.
    if constexpr (requires { half.rallyText; })
        Parts(half.rallyText).read(kRallyVersion, version);
    else
        Parts(half.sideText).read(kAttackVersion, version);
    return version;
}

} // namespace

int ClientLeagueBuildupBattleSyncInfo::countHeroes(bool attackSide) const
{
    const auto& players = attackSide ? attackers : defenders;
    // True as an index is 1, so the loop skips the defender who stands for the target. With
    // defenders of 1, 2 and 3 armies the result is 5 before a city, but 6 in a territory battle.
    // An empty list gives 0.
    const bool hasTarget = !attackSide && !isDominionBattle() && !isTerritory();
    int heroes = 0;
    for (size_t i = hasTarget; i < players.size(); ++i)
        heroes += int(players[i].armies.size());
    return heroes;
}

bool LeagueBattleArmy::isOwn() const
{
    return GetMainPlayer()->isSelf(uint64_t(playerId));
}

bool LeagueBattleArmy::isOnWay() const
{
    // An arriveTime of 0 counts as being there, and so does the very second of arrival.
    return SSTimer::getServerTime() < arriveTime;
}

template <class Half>
bool LeagueBattles::Halves<Half>::hold(uint64_t id, uint32_t version) const
{
    const Half *a = lookUp(attack, id), *d = lookUp(defence, id);
    return a && d && versionOf(*a) == version && versionOf(*d) == version;
}

void LeagueBattles::lineBroke()
{
    // The index, the battles and the waiting halves stay; the next sync decides which of them are
    // over.
    defences = {};
    m_questions.clear();
}

void LeagueBattles::sync(const CMSG_SYNC_LEAGUE_BATTLE_COUNT& m)
{
    // The index is rebuilt from nothing and must be full before the erasing below, which takes a
    // missing id as the end of a battle.
    m_index.clear();
    isAttacked = m.beAttacked;
    for (const auto& battle : m.battles) {
        // A mark has to agree in version as well as in id: one for version 3 does not make a rally
        // of a battle listed with version 4.
        const bool isRally = std::ranges::any_of(m.markedBattles, [&](const SLeagueBattleVersion& marked) {
            return marked.battleId == battle.battleId && marked.battleVersion == battle.battleVersion;
        });
        m_index[battle.battleId] = {battle.battleVersion, isRally};
    }
    const auto isOver = [this](const auto& entry) { return !m_index.contains(entry.first); };
    std::erase_if(m_rallies, isOver);
    std::erase_if(m_attacks, isOver);
    std::erase_if(m_rallyHalves.attack, isOver);
    std::erase_if(m_rallyHalves.defence, isOver);
    std::erase_if(m_attackHalves.attack, isOver);
    std::erase_if(m_attackHalves.defence, isOver);
}

LeagueBattles::Ids LeagueBattles::take(const CMSG_SYNC_LEAGUE_BATTLE_INFO_NEW& m)
{
    Ids changed;
    for (const auto& b : m.buildupBattles) {
        const auto id = uint64_t(b.battleId);
        const auto* meta = lookUp(m_index, id);
        // Such an entry may fill a gap, but it does not overwrite a rally that is already held,
        // and its id is then not returned as changed.
        const bool isPartial = b.battleKind == 10 || b.attackers.empty();
        if (!meta || (isPartial && m_rallies.contains(id))) continue;
        auto& own = m_rallies[id];
        // The version from the index is a starting value; part 10 of the text replaces it below if
        // it is there.
        own = {
            .battleType = b.battleKind,
            .battleId = id,
            .rallyTimeType = b.buildupType,
            .gatherEndTime = b.gatherEndTime,
            .arriveTime = b.attackTime,
            .leaderX = b.rallyValue1,
            .leaderY = b.rallyValue2,
            .maxAttackHeroes = b.rallyValue3,
            .maxDefendHeroes = b.rallyValue4,
            .targetPos = b.rallyValue5,
            .attackers = b.attackers,
            .defenders = b.defenders,
            .version = meta->version};
        const Parts parts(b.rallyText);
        parts.read(0, own.attack.shortName), parts.read(1, own.defence.shortName);
        parts.read(2, own.attack.serverId), parts.read(3, own.defence.serverId);
        parts.read(4, own.attack.power), parts.read(5, own.defence.power);
        parts.read(10, own.version);
        // Part 12 goes to invasionId for a monster but to territoryBuildingId for a territory, so
        // battleType has to be set before these tests.
        if (own.isMonster()) parts.read(12, own.invasionId);
        if (own.isTerritory())
            parts.read(11, own.territoryId), parts.read(12, own.territoryBuildingId),
                parts.read(13, own.territoryLeagueId);
        changed.push_back(id);
    }
    for (const auto& b : m.normalBattles) {
        const auto id = uint64_t(b.battleId);
        const auto* meta = lookUp(m_index, id);
        if (!meta) continue;
        auto& own = m_attacks[id];
        own = {
            .attack = {uint64_t(b.atkPlayerId), b.atkName, b.atkHead, b.atkTileX, b.atkTileY},
            .defence = {uint64_t(b.defPlayerId), b.defName, b.defHead, b.defTileX, b.defTileY},
            .battleId = id,
            .battleType = b.battleKind,
            .arriveTime = b.arriveTime,
            .version = meta->version};
        const Parts parts(b.battleText);
        parts.read(0, own.attack.shortName), parts.read(1, own.defence.shortName);
        parts.read(2, own.attack.serverId), parts.read(3, own.defence.serverId);
        // The version is part 11 here, one further than in a rally's text, because part 10 holds
        // the start time.
        parts.read(10, own.startTime), parts.read(11, own.version);
        changed.push_back(id);
    }
    return changed;
}

// Pairs halves by battle id. Both sides come as the same type, so isAttack alone tells them apart
// and puts them in the order that join expects.
template <class Half>
void LeagueBattles::take(const std::vector<Half>& came, bool isAttack, Halves<Half>& halves, Ids& joined)
{
    auto& same = isAttack ? halves.attack : halves.defence;
    auto& others = isAttack ? halves.defence : halves.attack;
    for (const Half& half : came) {
        const auto id = uint64_t(half.battleId);
        if (!m_index.contains(id)) continue;
        const auto other = others.find(id);
        // Without its partner a half has to wait, and its id is not reported yet.
        if (other == others.end()) {
            same.try_emplace(id, half);
            continue;
        }
        join(isAttack ? half : other->second, isAttack ? other->second : half);
        // The waiting half is still read by join, so it may go only now.
        others.erase(other);
        joined.push_back(id);
    }
}

LeagueBattles::Ids LeagueBattles::take(const CMSG_SYNC_LEAGUE_HALF_BATTLE_INFO_NEW& m)
{
    Ids joined;
    // Two halves that arrive in one message are joined at once: the first call stores the attack,
    // and the second finds it when the defence comes.
    take(m.buildupAtk, true, m_rallyHalves, joined);
    take(m.buildupDef, false, m_rallyHalves, joined);
    take(m.normalAtk, true, m_attackHalves, joined);
    take(m.normalDef, false, m_attackHalves, joined);
    return joined;
}

void LeagueBattles::join(
    const SLeagueBuildupBattleHalfAtkSyncInfo& a, const SLeagueBuildupBattleHalfDefSyncInfo& d)
{
    // Creates the rally if it is not held yet; the ids of the target that are carried over are
    // then 0.
    auto& own = m_rallies[uint64_t(a.battleId)];
    const auto whole = own; // halves don't tell whom a monster or a fort belongs to
    // The smaller version wins. Halves of versions 7 and 8 give 7, so with 8 in the index the
    // battle still counts as changed and can be asked for again.
    own = {
        .battleType = a.battleKind,
        .battleId = uint64_t(a.battleId),
        .rallyTimeType = a.buildupType,
        .gatherEndTime = a.gatherEndTime,
        .arriveTime = a.attackTime,
        .leaderX = a.rallyValue1,
        .leaderY = a.rallyValue2,
        .maxAttackHeroes = a.rallyValue3,
        .maxDefendHeroes = d.rallyValue3,
        .attackers = a.players,
        .defenders = d.players,
        .version = std::min(versionOf(a), versionOf(d)),
        .invasionId = whole.invasionId,
        .territoryId = whole.territoryId,
        .territoryBuildingId = whole.territoryBuildingId,
        .territoryLeagueId = whole.territoryLeagueId};
    // Has to follow the assignment, since isDominionBattle reads the new battleType. A dominion's
    // id comes with the attack; otherwise the tile in the defence half is packed, so x 3 and y 2
    // give 131075.
    own.targetPos =
        own.isDominionBattle() ? a.rallyValue5 : uint32_t(d.rallyValue1) | uint32_t(d.rallyValue2) << 16;
    readSide(a.rallyText, own.attack);
    readSide(d.rallyText, own.defence);
}

void LeagueBattles::join(
    const SLeagueNormalBattleHalfAtkSyncInfo& a, const SLeagueNormalBattleHalfDefSyncInfo& d)
{
    const auto side = [](const SLeagueNormalBattleHalfAtkSyncInfo& half) {
        ClientLeagueNormalBattleSyncInfo::Side own{
            uint64_t(half.sidePlayerId), half.sideName, half.sideHead, half.sideTileX, half.sideTileY};
        const Parts parts(half.sideText);
        parts.read(0, own.shortName), parts.read(1, own.serverId);
        return own;
    };
    auto& own = m_attacks[uint64_t(a.battleId)];
    own = {
        .attack = side(a),
        .defence = side(d),
        .battleId = uint64_t(a.battleId),
        .battleType = a.battleKind,
        .arriveTime = a.arriveTime,
        .version = std::min(versionOf(a), versionOf(d))};
    // The start time is taken from the attacker's text alone, where it stands just before the
    // version.
    Parts(a.sideText).read(5, own.startTime);
}

void LeagueBattles::setArriveTime(uint64_t battleId, uint32_t sec)
{
    // The version is left as it is, so a new arrival time does not affect isChanged. An unknown id
    // is ignored.
    if (auto* rally = lookUp(m_rallies, battleId)) rally->arriveTime = sec;
}

void LeagueBattles::take(const CMSG_RESPONSE_BUILDUP_BATTLE_MOVE_TIME& m)
{
    // Replaces the times of the rally taken before, which is why getArmies compares the battle id.
    m_ways = m;
}

std::vector<LeagueBattleArmy> LeagueBattles::getArmies(uint64_t id) const
{
    std::vector<LeagueBattleArmy> armies;
    const auto* rally = findRally(id);
    if (!rally) return armies;
    for (const auto& player : rally->attackers) {
        LeagueBattleArmy army{player};
        const auto& ways = m_ways.arriveTimes;
        const auto way = std::ranges::find(ways, player.playerId, [](const auto& one) { return one.first; });
        // Times of another rally are not used. The times and the queue then stay 0, and the army
        // passes as being there.
        if (uint64_t(m_ways.battleId) == id && way != ways.end()) {
            // The three lists run in parallel, so the player's place in arriveTimes also finds his
            // start time and his queue. The other two may be shorter; what they lack stays 0.
            const auto i = size_t(way - ways.begin());
            army.arriveTime = way->second;
            if (i < m_ways.startTimes.size()) army.startTime = m_ways.startTimes[i];
            if (i < m_ways.extraValues.size()) army.queueId = uint16_t(m_ways.extraValues[i]);
        }
        armies.push_back(std::move(army));
    }
    return armies;
}

static bool isOf(int type, bool isRally)
{
    return type == 1 ? isRally : type == 2 ? !isRally : true;
}

int LeagueBattles::count(int type) const
{
    // Goes by the index, so battles whose details have not come yet are counted too.
    return int(std::ranges::count_if(
        m_index, [type](const auto& entry) { return isOf(type, entry.second.isRally); }));
}

// The pointer leads into the index and must not be kept beyond the next sync, which clears it.
const uint32_t* LeagueBattles::getVersion(uint64_t id) const
{
    const auto* meta = lookUp(m_index, id);
    return meta ? &meta->version : nullptr;
}

// Versions are compared for equality, not for order: with 7 in the index, a rally held as 6 is
// changed, and so is one held as 8. An id that is not in the index is not changed, as there is
// nothing left to fetch.
bool LeagueBattles::isChanged(uint64_t id) const
{
    const auto* version = getVersion(id);
    if (!version) return false;
    const auto* rally = lookUp(m_rallies, id);
    const auto* attack = lookUp(m_attacks, id);
    return !(rally && rally->version == *version) && !(attack && attack->version == *version) &&
        !m_rallyHalves.hold(id, *version) && !m_attackHalves.hold(id, *version);
}

LeagueBattles::Ids LeagueBattles::getChanged(int type) const
{
    Ids changed;
    for (const auto& [id, meta] : m_index)
        if (isChanged(id) && isOf(type, meta.isRally)) changed.push_back(id);
    return changed;
}

LeagueBattles::Ids LeagueBattles::getRalliesOn(uint32_t dominion) const
{
    Ids found;
    // The type is checked as well because targetPos packs a tile in other battles, and that number
    // could equal a dominion's id by chance.
    for (const auto& [id, rally] : m_rallies)
        if (rally.isDominionBattle() && rally.targetPos == dominion) found.push_back(id);
    return found;
}

uint32_t LeagueBattles::nextNumber(uint32_t last) const
{
    // Goes past the highest pending number, so new ids do not fall into an older question: with 4
    // and 7 pending the next is 8, whatever last is.
    return (m_questions.empty() ? last : m_questions.rbegin()->first) + 1;
}

void LeagueBattles::ask(uint32_t number, const Ids& ids)
{
    // Asking under a number that is still pending replaces the ids left there.
    if (!ids.empty()) m_questions[number].assign(ids.begin(), ids.end());
}

// Takes up to ten ids from the lowest number that still has something to fetch. With 23 changed
// ids under one number, three calls give 10, 10 and 3.
CMSG_QUERY_LEAGUE_BATTLE LeagueBattles::takeQuestion()
{
    constexpr size_t kMost = 10;
    CMSG_QUERY_LEAGUE_BATTLE question;
    for (auto& [number, ids] : m_questions) { // one question holds those of one number
        while (!ids.empty() && question.battleIds.size() < kMost) {
            // Tested only now, since a battle may have ended or arrived after it was queued. Such
            // ids are dropped and do not count towards the ten.
            if (isChanged(ids.front())) question.battleIds.push_back(ids.front());
            ids.pop_front();
        }
        // Set even if no id was found, so the caller must go by battleIds and not by the number.
        question.requestSerial = number;
        if (!question.battleIds.empty()) break;
    }
    // Erasing inside the loop would break its iterator. Once the last ids are taken, this makes
    // isAsking false.
    std::erase_if(m_questions, [](const auto& entry) { return entry.second.empty(); });
    return question;
}

// Adds star power and level growth of the hero to the power of his soldiers. A hero, star or
// soldier that the configuration lacks adds 0 and leaves the rest as it is.
int64_t getHeroMarchPower(const SMarchArmyInfo& army)
{
    const auto& heroes = HeroConfig::singleton();
    const auto* hero = heroes.getHeroCfgInfoByID(int(army.heroId));
    int64_t power = 0;
    if (hero) {
        const auto* star = lookUp(hero->stars, int(army.heroQuality));
        power = (star ? star->Power : 0) +
            heroes.getLvGrowPower(int(army.heroLevel), hero->Strong, hero->growType);
    }
    // The group is the id without its last three digits: 3012 is looked up in group 3.
    const auto* soldier =
        SoldiersXml::singleton().getCellByKey(int(army.soldierId / 1000), int(army.soldierId));
    return power + (soldier ? int64_t(double(army.soldierCount) * soldier->Power) : 0);
}

int64_t getTroopPower(const SLeagueBattlePlayerInfo& player)
{
    int64_t power = 0;
    for (const SMarchArmyInfo& army : player.armies)
        power += getHeroMarchPower(army);
    return power;
}

int64_t getSoldierNum(const SLeagueBattlePlayerInfo& player)
{
    int64_t soldiers = 0;
    for (const SMarchArmyInfo& army : player.armies)
        soldiers += army.soldierCount;
    return soldiers;
}

std::map<int, int> getArmyShares(const std::vector<SMarchArmyInfo>& armies)
{
    std::map<int, int64_t> soldiers;
    // Armies whose heroes have the same type are added up first, so sharesOf gets one sum for each
    // type.
    for (const SMarchArmyInfo& army : armies)
        soldiers[HeroDataManager::getArmyType(int(army.heroId))] += army.soldierCount;
    return sharesOf(std::move(soldiers));
}
