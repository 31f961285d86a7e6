/*
 * Runs the two alternating league wars for one player: the clock gives the current war, and one
 * stored Battlefield record keeps his points, cities and sign-ups. War is a thin view over that
 * record and holds only references. countBegun() refreshes the begin and the kind of war, which
 * the other methods read as they stand. Beaten armies and taken cities add points through
 * countWarFight() and takeCity(); the points then decide places, steps of reward and the mail
 * after a round. Entering and leaving swaps the castle's coordinates and the map attribute, by
 * which tellBattlefield() and countWarFight() know whether he is there.
 */
#include "Base/DateTime.h"
#include "Config/Buff.h"
#include "Config/Dominion.h"
#include "Config/Xml/LordWar.h"
#include "LocalServer/County.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/League/Residents.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Marches.h"
#include "LocalServer/Social/Letters.h"
#include "LocalServer/Wars/Battlefield.h"
#include "Protocol/Map/MapMsg.h"
#include "Protocol/Map/MarchMsg.h"
#include "Protocol/Wars/EmperorWarMsg.h"
#include "Protocol/Wars/LeagueBattlefieldMsg.h"

// The two wars of the leagues. The player's league has always fought before, so there are rewards to take. Whichever of
// them the calendar has moved last keeps its date; the other one is half a cycle away.

namespace {

// The calendar knows the wars by these numbers: periodOf() and lastMoved() are asked with them.
enum { kWar = 632, kBuffWar = 633 };
// Bit 0 is the lords' war and bit 1 the buff war, so 3 means both. The bits of claimed are laid
// out the same way.
constexpr uint8_t kBoth = 3;
constexpr uint32_t kServer = 1'000'000; // of the battle map
constexpr int32_t kClaimSec = 8 * kDaySec, kOpenSec = kDaySec, kMatchSec = 20, kBattleSec = 2 * kDaySec;
// 1 + 8 = 9 days, so a whole cycle takes 18 and kBefore comes to 72. The two days of battle run
// from the start of the half and aren't added to it.
constexpr int64_t kHalf = kOpenSec + kClaimSec; // of a cycle
constexpr int64_t kBefore = 8 * kHalf;          // there have been wars for four cycles

// The handlers below keep references to this record for as long as they live, so it has to be
// changed in place.
struct Battlefield {
    uint8_t signUps = 3, visits = 0;
    std::map<uint32_t, int32_t> cities{{5001, 502}}; // by whom they are held
    int64_t points = 620;                            // the league's
    // Set by claim() when something was really handed out, and cleared with the points by
    // forgetPoints().
    uint32_t claimed = 0;                            // a bit for each war
    uint16_t homeX = 0, homeY = 0;
    uint8_t isBuffWar = 0;
    int64_t begin = 0;      // of the first lords' war
    int64_t hisPoints = 85; // the player's
    // Counted into both sums as well; tellStanding() subtracts it from each to get the part that
    // came from cities.
    int64_t forArmies = 0;  // of both, for those that he has beaten
    uint8_t takesPart = 1;  // his league, in the last one that began

    // Members that aren't named here keep their defaults, so the one city stays with league 502
    // for a new player too. The named ones have to follow the order of their declaration.
    static Battlefield ofNewPlayer() { return {.signUps = 0, .points = 0, .hisPoints = 0, .takesPart = 0}; }
};

// The player's league, if he has one, and others.
std::vector<County::League> rivalsOf(LocalServer& server)
{
    // His own league comes first and the others fill up to three without repeating it. leagues()
    // needs both: its table of points has three entries, and the first is meant for his league.
    const OwnLeague& own = ownLeague(server);
    std::vector<County::League> rivals;
    if (own.id)
        rivals.push_back({int32_t(own.id), own.shortName.c_str(), own.name.c_str(), int32_t(own.flag)});
    for (const auto& one :
         {County::kSpoons, County::kGrapes, County::League{503, "LBR", "The Late Breakfast", 0x37}})
        if (uint64_t(one.id) != own.id && rivals.size() < 3) rivals.push_back(one);
    return rivals;
}

// These values are keys of the score table and also go to the client as the kinds of sources in
// tellStanding(), so they can't be renumbered freely.
enum Score { kArmies = 25, kCities };
int64_t marksOf(Score kind, int size)
{
    const auto* marks = Lord_war_event_scoreXml::singleton().getCellByKey(kind, size);
    return marks ? marks->Mark : 0;
}

// A place, and the points to the one before, or of the first to the second.
std::pair<int32_t, int64_t> placeIn(const std::vector<SBattleMapActivityInfo>& rows, int64_t id)
{
    // With 760, 620 and 310 points, the league with 620 gets place 2 and a gap of 140. The rows
    // must be sorted already, as inOrder() leaves them; an id that isn't among them gives place 0
    // and gap 0.
    for (size_t i = 0; i < rows.size(); ++i)
        if (rows[i].ownerId == uint64_t(id))
            return {int32_t(i) + 1, std::abs(rows[i].score - rows[i ? i - 1 : 1].score)};
    return {};
}

class War {
public:
    War(LocalServer& server, Battlefield& own) : m_server(server), m_own(own) {}

    int64_t countBegun() const // and which of the wars it is that began last
    {
        // A begin once found is kept, so the rounds are counted from a fixed point; only a war
        // moved by a command has it worked out anew at each call. For a moved buff war the begin
        // lies 9 days before it, because begin always means the lords' war of the cycle.
        if (isMoved() || !m_own.begin)
            m_own.begin = lastMoved(m_server) == kBuffWar ? periodOf(m_server, kBuffWar).begin - kHalf
                                                          : periodOf(m_server, kWar).begin;
        const int64_t passed = m_server.now() - m_own.begin;
        // Ten days after the begin, 10 / 9 gives 1: an odd half, hence the buff war, and the count
        // returned is 2. Before the begin the passed time is negative; it is raised to 0 here, and
        // the count is 0.
        m_own.isBuffWar =
            isMoved() ? lastMoved(m_server) == kBuffWar : std::max<int64_t>(0, passed) / kHalf % 2;
        return passed < 0 ? 0 : 1 + passed / kHalf;
    }
    uint8_t signUps() const // where he has no say, his league's leader sees to it
    {
        return ownLeague(m_server).id && !mayDecide(m_server) ? kBoth : m_own.signUps;
    }
    void beginRound() const
    {
        // isBuffWar must already be that of the new round; countBegun(), registered together with
        // this method, sets it.
        const int war = 1 << m_own.isBuffWar;
        // Read before the bit is cleared below, otherwise nobody would ever take part.
        m_own.takesPart = (signUps() & war) != 0;
        m_own.signUps &= uint8_t(~war);                      // for the one after the next nobody has yet
        // A moved lords' war starts at its own begin, so it counts as 1 for its first 9 days and
        // the points stay to be looked at.
        const bool isShown = isMoved() && countBegun() == 1; // by a command: with the last one's points
        if (!isShown) forgetPoints();
    }
    void forgetPoints() const // what is left of the last one comes by mail
    {
        // This has to come before the zeroing, since chosen() measures the steps by the league's
        // points. Having made no choice, he gets the first item of each of up to three steps;
        // without points of his own he gets nothing.
        if (!m_own.claimed && m_own.hisPoints) sendGifts(m_server, chosen({0, 0, 0}));
        m_own.claimed = 0;
        m_own.points = m_own.hisPoints = m_own.forArmies = 0;
        m_own.visits = 0;
        m_own.cities = {};
    }
    void tellTimes() const
    {
        // Brings begin up to date before anything is computed from it.
        countBegun();
        const int64_t begin = m_own.begin;
        m_server.push(CMSG_SYNC_LEAGUE_BATTLEFIELD_ACTION{
            .beginTime = uint64_t(begin - kBefore),
            .endTime = uint64_t(begin + 100 * kHalf),
            .battlePhaseTime = kOpenSec,
            .claimTime = kClaimSec,
            .matchTime = kMatchSec,
            .roundCount = 1,
            .roundTime = kBattleSec});
        m_server.push(CMSG_SYS_LEAGUE_BATTLEFIELD_INFO{.enterTimes = m_own.visits});
        const int64_t passed = m_server.now() - begin, ofRound = passed % kHalf;
        // Visits count only from 20 seconds after the start of a half until its second day is
        // over. Outside of that they are reset, and the move below takes home a castle that was
        // left on the battle map.
        if (passed < 0 || ofRound < kMatchSec || ofRound >= kBattleSec) m_own.visits = 0;
        if (!m_own.visits) move(false); // nobody stays from one battle to the next
    }
    void tellStanding() const
    {
        const auto [leagueRank, leagueGap] = placeIn(leagues(), int64_t(ownLeague(m_server).id));
        const auto [ownRank, ownGap] = placeIn(players(), m_server.playerId);
        // The shift binds tighter than the mask: with claimed at 2 in a buff war, 2 >> 1 & 1 is 1,
        // so the reward is no longer claimable.
        m_server.push(CMSG_LEAGUE_BATTLEFIELD_ACTIVITY_VIEW_RETURN{
            .leagueRank = leagueRank,
            .personalRank = ownRank,
            .leagueScoreGap = leagueGap,
            .personalScoreGap = ownGap,
            .leagueScore = m_own.points,
            .personalScore = m_own.hisPoints,
            .matched = m_own.takesPart != 0,
            .rewardClaimable = !(m_own.claimed >> m_own.isBuffWar & 1),
            .conditionMet = true,
            .leagueScoreSources = {{kArmies, m_own.forArmies}, {kCities, m_own.points - m_own.forArmies}},
            .personalScoreSources =
                {{kArmies, m_own.forArmies}, {kCities, m_own.hisPoints - m_own.forArmies}},
            .signUpFlags = signUps()});
    }
    std::vector<SBattleMapActivityInfo> leagues() const
    {
        std::vector<SBattleMapActivityInfo> rows;
        // The size of rows is read before the new row is in, so it is the index of the rival at
        // hand. Without a league the first entry belongs to a stranger and gets a fixed 520.
        const int64_t points[] = {ownLeague(m_server).id ? m_own.points : 520, 760, 310};
        for (const auto& rival : rivalsOf(m_server))
            rows.push_back(
                {.ownerId = uint64_t(rival.id),
                 .rank = 0,
                 .serverId = homeServer(m_server),
                 .score = points[rows.size()],
                 .name = rival.name,
                 .shortName = rival.shortName,
                 .bannerId = uint8_t(rival.flag)});
        return inOrder(std::move(rows));
    }
    std::vector<SBattleMapActivityInfo> players() const
    {
        std::vector<SBattleMapActivityInfo> rows;
        const auto add = [&](int64_t id, const std::string& name, const std::string& league, int64_t points) {
            rows.push_back(
                {.ownerId = uint64_t(id),
                 .rank = 0,
                 .serverId = homeServer(m_server),
                 .score = points,
                 .name = name,
                 .shortName = league});
        };
        add(m_server.playerId, playerName(m_server), ownLeague(m_server).shortName, m_own.hisPoints);
        // The first resident is given 200 points and each following one 40 less, down to 40 for
        // the fifth, after whom the loop ends. A friend who is left out still uses up his step.
        int64_t points = 240;
        // The league having more than the player alone means that somebody else must have earned
        // the rest.
        const bool haveFriendsFought = m_own.points > m_own.hisPoints;
        for (const auto* one : County::kAll) {
            // Ends the whole loop, so residents who come after one without a castle aren't listed
            // either.
            if (!one->castle || points <= 40) break;
            points -= 40;
            const bool isFriend = ownLeague(m_server).ranks.contains(uint64_t(one->id));
            if (!isFriend || haveFriendsFought) add(one->id, one->name, tagOf(m_server, *one), points);
        }
        return inOrder(std::move(rows));
    }
    void tellRanks() const
    {
        m_server.push(
            CMSG_LEAGUE_BATTLEFIELD_RANK_VIEW_RETURN{.leagueRanks = leagues(), .personalRanks = players()});
    }
    void tellMap() const
    {
        CMSG_LEAGUE_BATTLEFIELD_MAPINFO_RESPONSE map{.forces = forces()};
        for (const auto& row : leagues())
            map.signedLeagues[row.ownerId] = {
                .serverId = row.serverId,
                .leagueId = row.ownerId,
                .bannerId = row.bannerId,
                .leagueName = row.name,
                .shortName = row.shortName};
        m_server.push(map);
    }
    std::vector<LeagueForceBattleMap> forces() const
    {
        std::vector<LeagueForceBattleMap> all;
        for (const auto& [id, city] : CDominionConfig::singleton().getAllConfig(1)) {
            LeagueForceBattleMap force{.dominionId = uint32_t(id)};
            // A city that nobody holds looks up as 0, which is why a rival's id must not be 0 to
            // match. A holder who isn't among the rivals leaves the city shown as free.
            for (const auto& rival : rivalsOf(m_server))
                if (rival.id && rival.id == lookUp(m_own.cities, uint32_t(id), 0))
                    force.leagueId = uint64_t(rival.id), force.leagueName = rival.name,
                    force.shortName = rival.shortName, force.bannerId = uint32_t(rival.flag);
            all.push_back(force);
        }
        return all;
    }
    void move(bool toWar) const
    {
        constexpr uint16_t kX = 634, kY = 646; // between the cities
        auto& travels = m_server.data<Travels>("Travels");
        // Going to war needs the attribute at 0 and coming home needs it at 1. A repeated call
        // therefore does nothing, and tellTimes(), the end of a battle and a change of league can
        // all send him home without asking where he is.
        if (m_server.has(kAttrMap) != (toWar ? 0 : 1)) return; // another war has a map of its own
        if (toWar)
            m_own.homeX = std::exchange(travels.castleX, kX),
            m_own.homeY = std::exchange(travels.castleY, kY), ++m_own.visits;
        else
            travels.castleX = m_own.homeX, travels.castleY = m_own.homeY;
        // earn() is given a difference, so adding now minus the present value leaves the attribute
        // at now.
        if (!toWar) m_server.earn(kAttrOverlordTime, m_server.now() - m_server.has(kAttrOverlordTime));
        m_server.earn(kAttrMap, toWar ? 1 : -1);
        Marches(m_server).changeMap(toWar);
        tellWars(m_server);
        m_server.push(CMSG_NOTIFY_OWNER_CASTLE{.tileX = travels.castleX, .tileY = travels.castleY});
        m_server.push(CMSG_SYS_LEAGUE_BATTLEFIELD_INFO{.enterTimes = m_own.visits});
    }
    Prizes chosen(const std::vector<uint8_t>& choices) const // of each step that the league has reached
    {
        Prizes gifts;
        const auto* steps = Lord_war_event_rewardXml::singleton().getHeadByKey(0); // all wars have the same
        if (!steps) return gifts;
        // Choices are matched to the steps by position. The iterator moves on past a step that
        // isn't reached as well, otherwise the next choice would slip to the wrong step. Fewer
        // choices end the loop early, and a choice beyond a step's items gives nothing for it.
        for (auto choice = choices.begin(); const auto& [id, step] : steps->getDataMap()) {
            if (choice == choices.end()) break;
            if (step->Score <= m_own.points && *choice < step->ItemReward.size())
                gifts.push_back({step->ItemReward[*choice].id, step->ItemReward[*choice].count});
            ++choice;
        }
        return gifts;
    }
    void claim(const CMSG_LEAGUE_BATTLEFIELD_GET_REWARD_REQUEST& request) const
    {
        const uint32_t bit = 1u << m_own.isBuffWar;
        const Prizes gifts = m_own.claimed & bit
            ? Prizes()
            : chosen({request.rewardChoices.begin(), request.rewardChoices.end()});
        // Marked only when there are gifts: asking before the first step is reached doesn't use up
        // the claim. The client hears 0 for success and 1 for nothing given.
        if (!gifts.empty()) m_own.claimed |= bit;
        addAll(m_server, gifts);
        m_server.push(CMSG_LEAGUE_BATTLEFIELD_GET_REWARD_RETURN{
            .result = uint8_t(gifts.empty()), .warType = request.warType});
    }
    int weather() const // that the war has; 0: none
    {
        constexpr int kKinds = 4;
        // This is the first buff war of the span told to the client, 63 days before begin. The
        // buff war 9 days after begin is thus 72 days on, 72 / 18 = 4, and 4 % 4 + 1 gives weather
        // 1; the next one has 2.
        const int64_t first = m_own.begin - kBefore + kHalf;
        return m_own.isBuffWar ? int((m_server.now() - first) / (2 * kHalf) % kKinds) + 1 : 0;
    }
    std::vector<int> effects() const // of the weather for everybody there, of a city for those who hold it
    {
        // Works from the stored begin and kind of war without refreshing them, so it is as current
        // as the last countBegun().
        std::vector<int> all;
        if (const auto* rules = Lord_war_eventXml::singleton().getCellByIndex(0))
            for (const auto& [type, id] : rules->BuffID)
                if (const auto* buff = type == weather() ? CBuffConfig::singleton().getBuff(id) : nullptr)
                    all.assign(buff->EffectID.begin(), buff->EffectID.end());
        for (const auto& [city, league] : m_own.cities)
            if (const auto* row = Lord_war_event_cityXml::singleton().getCellByKey(weather(), int(city));
                row && league && uint64_t(league) == ownLeague(m_server).id)
                all.insert(all.end(), {row->EffectId.first, row->EffectId.second});
        return all;
    }
    int64_t countEnded() const // battles
    {
        // Called for the fresh begin, not for its result. Eleven days after it, 11 - 2 = 9 days
        // make two battles ended; after ten days two have begun but only one has ended.
        countBegun();
        const int64_t passed = m_server.now() - m_own.begin - kBattleSec;
        return passed < 0 ? 0 : 1 + passed / kHalf;
    }
    void payPlace() const // the player's, as soon as the battle is over
    {
        // The lower bound of a row belongs to it and the upper one doesn't: a row from 2 to 4 pays
        // places 2 and 3. Without points of his own no mail is sent.
        const auto* places = Lord_war_event_lord_rewardXml::singleton().getHeadByKey(0);
        const int place = placeIn(players(), m_server.playerId).first;
        for (size_t i = 0; places && m_own.hisPoints && i < places->getDataArr().size(); ++i)
            if (const auto* row = places->getDataArr()[i];
                row->Level.first <= place && place < row->Level.second) {
                Prizes gifts;
                append(gifts, row->ItemReward);
                sendGifts(m_server, gifts, kWar);
            }
    }

private:
    bool isMoved() const // by a command
    {
        const int moved = lastMoved(m_server);
        return moved == kWar || moved == kBuffWar;
    }
    static std::vector<SBattleMapActivityInfo> inOrder(std::vector<SBattleMapActivityInfo> rows)
    {
        // Rows with equal scores may come out in either order, and still get different ranks.
        std::ranges::sort(rows, std::greater(), &SBattleMapActivityInfo::score);
        for (uint32_t rank = 0; auto& row : rows)
            row.rank = ++rank;
        return rows;
    }
    LocalServer& m_server;
    Battlefield& m_own;
};

} // namespace

static const EffectSource s_battlefieldEffects(
    [](LocalServer& server) {
        return server.has(kAttrMap) == 1 ? War(server, server.data<Battlefield>("Battlefield")).effects()
                                         : std::vector<int>();
    },
    false);

bool tellBattlefield(LocalServer& server)
{
    if (server.has(kAttrMap) != 1) return false;
    const War war(server, server.data<Battlefield>("Battlefield"));
    CMSG_CASTLE_SYNC castles{
        .castles = {ownCastle(server), residentsCastle(County::kGrumbold)}, .serverId = kServer};
    // Index 1 is the resident's castle, put close to where move() places the player's; the order
    // in the list above matters.
    castles.castles[1].tileX = 626, castles.castles[1].tileY = 640;
    server.push(castles);
    CMSG_DOMINION_SYNC cities{.serverId = kServer};
    for (const auto& force : war.forces())
        cities.dominions.push_back(
            {.objectId = kDominions + int64_t(force.dominionId),
             .dominionConfigId = force.dominionId,
             .dominionLevel = 1,
             .occupierId = int64_t(force.leagueId),
             .leagueShortName = force.shortName});
    server.push(cities);
    return true;
}

void takeCity(LocalServer& server, int city)
{
    if (!CDominionConfig::singleton().getConfig(city, 1)) return;
    auto& own = server.data<Battlefield>("Battlefield");
    const auto ours = int32_t(ownLeague(server).id);
    const auto* row = Lord_war_event_cityXml::singleton().getCellByKey(0, city);
    const int64_t marks = row ? marksOf(kCities, row->Lv) : 0;
    // A city not yet in the map starts as 0, so its first capture counts. Taking one that the
    // league already holds yields no second marks, though the client is told of it again.
    if (std::exchange(own.cities[uint32_t(city)], ours) != ours) own.points += marks, own.hisPoints += marks;
    server.push(CMSG_LEAGUE_BATTLE_FIELD_DOMINION_OCCUPY{.dominionId = uint32_t(city)});
    tellBattlefield(server);
}

void countWarFight(LocalServer& server, int64_t beaten)
{
    enum { kSmall = 1, kLarge };
    constexpr int64_t kMany = 500;
    if (server.has(kAttrMap) != 1) return;
    auto& own = server.data<Battlefield>("Battlefield");
    // 499 beaten still score as a small army, 500 as a large one.
    const int64_t marks = marksOf(kArmies, beaten < kMany ? kSmall : kLarge);
    own.points += marks, own.hisPoints += marks, own.forArmies += marks;
}

static Responder leagueBattlefield([](LocalServer& server) {
    auto& own = server.data<Battlefield>("Battlefield");
    // Shared by the handlers, which outlive this function.
    const auto war = std::make_shared<War>(server, own);
    // payPlace() needs the player's points, which beginRound() may wipe; when both are due at
    // once, the end has to be handled first.
    server.onNew( // before the next one begins: they come in the order of their names
        "LeagueWarEnd", [war] { return war->countEnded(); },
        [war] {
            war->payPlace();
            war->move(false);
        });
    server.onNew(
        "LeagueWarNext", [war] { return war->countBegun(); }, [war] { war->beginRound(); });
    // forgetPoints() comes first and mails an unclaimed reward while the points still exist.
    onNewLeague(server, [&, war] { // the former one's war is over for him
        war->forgetPoints();
        war->move(false);
        own.signUps = own.takesPart = 0;
    });
    server.onEnter([war] { war->tellTimes(); });
    server.on<CMSG_QUERY_LEAGUE_BATTLEFIELD_ACTION>([war](auto&) { war->tellTimes(); });
    server.on<CMSG_ENTER_LEAGUE_BATTLEFIELD_VIEW>([war](auto&) { war->tellStanding(); });
    server.on<CMSG_LEAGUE_BATTLEFIELD_SIGNUP_REQUEST>([&](auto& request) {
        // Any type but 0 is the buff war. Withdrawing from it with both signed up gives 3 & ~2 =
        // 1, and the lords' war stays.
        const int war = 1 << (request.warType != 0);
        own.signUps = uint8_t(request.signUp ? own.signUps | war : own.signUps & ~war);
        server.push(
            CMSG_LEAGUE_BATTLEFIELD_SIGNUP_RETURN{.signUp = request.signUp, .warType = request.warType});
    });
    server.on<CMSG_LEAGUE_BATTLEFIELD_RANK_VIEW_REQUEST>([war](auto&) { war->tellRanks(); });
    server.on<CMSG_ENTER_LEAGUE_BATTLEFIELD_REQUEST>([&, war](auto&) {
        // Whoever may not go in gets the standing instead, where matched tells whether his league
        // takes part.
        ownLeague(server).id&& own.takesPart ? war->move(true) : war->tellStanding(); // it's no war of his
    });
    server.on<CMSG_EXIT_LEAGUE_BATTLEFIELD_REQUEST>([war](auto&) { war->move(false); });
    server.on<CMSG_LEAGUE_BATTLEFIELD_FORCE_REQUEST>(
        [&, war](auto&) { server.push(CMSG_LEAGUE_BATTLEFIELD_FORCE_RETURN{.forces = war->forces()}); });
    server.on<CMSG_LEAGUE_BATTLEFIELD_POINT_VIEW_REQUEST>([&, war](auto&) {
        server.push(CMSG_LEAGUE_BATTLEFIELD_POINT_VIEW_RETURN{.leaguePoints = war->leagues()});
    });
    server.on<CMSG_LEAGUE_BATTLEFIELD_REWARD_CONFIG_REQUEST>(
        [&](auto&) { server.push(CMSG_LEAGUE_BATTLEFIELD_REWARD_CONFIG_RETURN{}); }); // the tables know
    server.on<CMSG_LEAGUE_BATTLEFIELD_GET_REWARD_REQUEST>([war](auto& request) { war->claim(request); });
    server.on<CMSG_LEAGUE_BATTLEFIELD_MAPINFO_REQUEST>([war](auto&) { war->tellMap(); });
    server.on<CMSG_WORLD_BATTLE_CENTER_FORCE_ID_REQUEST>([&](auto&) {
        server.push(CMSG_WORLD_BATTLE_CENTER_FORCE_ID_RETURN{
            .forceId = 2, .forceName = nameToTell(server, "Far Puddle")});
    });
});
