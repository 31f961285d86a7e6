#include "LocalServer/League/KnownLeagues.h"

#include "Base/DateTime.h"
#include "Base/SSString.h"
#include "LocalServer/County.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Social/Letters.h"

#include <algorithm>
#include <span>

namespace {

struct Known {
    const char *shortName, *name, *leader;
    uint8_t opensAtOnce;
    uint32_t members; // 0: they have names
    const char* declaration;
};
constexpr Known kKnown[] = {
    {"SPN", "The Crooked Spoon", "Auntie Marrow", 0, 0, "We cook, we build, we wash up. In this order."},
    {"SRG", "The Sour Grapes", "Baron Grumbold", 0, 31, "We did not want the hill anyway."},
    {"LBR", "The Late Breakfast", "Mistress Thimble", 1, 17, "Everybody is welcome. Nobody is early."},
    {"BTS", "Nine Left Boots", "Master Lackwit", 0, 23, "Looking for nine right boots."},
    {"GSE", "The Quiet Geese", "Widow Pillowfeather", 0, kMostMembers, "Hush."},
    {"KTL", "The Patient Kettles", "Brother Simmer", 1, 12, "It will boil."},
    {"TWG", "Two Wise Goats", "Gruff the Elder", 0, 28, "One of them is asleep."},
    {"HAT", "The Second-Best Hats", "Dame Velvet", 1, 19, "The best ones were stolen."},
    {"MUD", "Friends of Mud", "Squelch", 1, 7, "Wipe your feet when you leave."},
    {"OWL", "Day Owls", "Lady Blink", 0, 22, "We are awake. Ask us anything before noon."},
    {"PIE", "The Even Pies", "Goodman Crust", 1, 36, "Everybody gets a piece of the same size."},
    {"RNT", "The Rented Castle", "Count Overdue", 0, 15, "We pay on Thursdays."},
    {"SNL", "Swift Snails", "Old Hurry", 1, 11, "On our way since spring."},
    {"BLT", "The Loose Buckles", "Sir Slack", 0, 26, "Held together by hope."},
    {"DWN", "Before Dawn", "Mother Candle", 0, 40, "Bring your own light."},
    {"NUT", "The Cracked Nuts", "Pip Hazel", 1, 9, "Hard outside."},
    {"FOG", "Somewhere in the Fog", "Who Is There", 1, 5, "If you can read this, come closer."},
    {"INK", "The Spilled Inkpot", "Scribe Blot", 0, 18, "Our rules are on page      ."},
    {"CRW", "A Polite Murder of Crows", "Caw Esquire", 0, 33, "After you. No, after you."},
    {"YRN", "The Long Yarn", "Granny Purl", 1, 21, "It began in a winter like this one"},
    {"BEL", "The Silent Bell", "Ringer Tom", 1, 14, "Knock."},
    {"TUB", "Seven in a Tub", "Captain Soap", 0, 7, "There is room for an eighth, if he is thin."},
    {"STP", "Three Steps Back", "General Retreat", 1, 24, "Undefeated, as nobody catches us."},
};
constexpr Known kNextDoors{"DPE", "The Deep End", "Duke Dumpling", 0, 0, "Bring boots."};
constexpr const char *kFirstNames[] = {"Hob", "Wilma", "Tom", "Barley", "Young", "Ada", "Quill", "Morgan"},
                     *kLastNames[] = {"Nettlebed", "Wick",   "of the Well", "Grudge",
                                      "Anvil",     "Sorrel", "Mudlark"};
constexpr uint32_t kMen[] = {11, 13, 14, 15, 17, 19, 22}, kWomen[] = {12, 16, 18, 20, 21}; // their portraits
struct Wanderer {
    uint64_t id;
    const char* name;
    uint32_t head;
    uint8_t castle;
};
constexpr Wanderer kWanderers[] = {{2011, "Bram Butterfield", 11, 4}, {2012, "Iris of the Ferry", 20, 6},
                                   {2013, "Little Oak", 14, 3},       {2014, "Nan Nimble", 21, 7},
                                   {2015, "Rolf Roundhouse", 19, 5},  {2016, "Tilly Thatch", 18, 2},
                                   {2017, "Udo Underhill", 13, 8}},
                   kLoners[] = {{3001, "Wat the Tall", 11, 10}, {3002, "Maud of the Mill", 12, 10},
                                {3003, "Sir Late", 13, 9},      {3004, "Nan Halfpenny", 16, 8},
                                {3005, "Big Tobbin", 15, 7},    {3006, "Quiet Osric", 22, 7},
                                {3007, "Ada Ember", 18, 6},     {3008, "Old Crumb", 17, 5},
                                {3009, "Hob Halfway", 19, 5},   {3010, "The Other Pike", 14, 4},
                                {3011, "Tib Thimble", 21, 3}};
constexpr uint64_t kFirstLeader = 9000; // of those who live on the map nobody but the Baron leads one of them

uint32_t portraitOf(uint64_t id, const std::string& name)
{
    constexpr const char* kOfWomen[] = {"Ada",    "Dame",     "Granny", "Lady",
                                        "Mother", "Mistress", "Widow",  "Wilma"};
    const bool isHers =
        std::ranges::any_of(kOfWomen, [&](const char* begin) { return name.starts_with(begin); });
    return isHers ? kWomen[id / 8 % std::size(kWomen)] : kMen[id / 8 % std::size(kMen)];
}

constexpr size_t kOfNextDoor = size_t(County::kDeepEnd.id) - kFirstLeague;
const Known* findKnown(size_t index) // null: there is none
{
    return index < std::size(kKnown) ? &kKnown[index] : index == kOfNextDoor ? &kNextDoors : nullptr;
}

uint64_t leaderOf(size_t index)
{
    return index == size_t(County::kGrapes.id) - kFirstLeague ? uint64_t(County::kGrumbold.id)
                                                              : kFirstLeader + index;
}

} // namespace

size_t countKnownLeagues()
{
    return std::size(kKnown);
}

County::League findLeague(LocalServer& server, int64_t id)
{
    const Known* known = findKnown(size_t(id) - kFirstLeague);
    return known ? County::League{int32_t(id), known->shortName, known->name, int32_t(flagOf(server, id))}
                 : County::kNoLeague;
}

bool isNameTaken(const std::string& name, uint64_t own)
{
    using SSString::getLower;
    return std::ranges::any_of(kKnown, [&](const Known& one) {
        return kFirstLeague + size_t(&one - kKnown) != own &&
            (getLower(name) == getLower(one.name) || getLower(name) == getLower(one.shortName));
    });
}

static uint64_t grown(LocalServer& server, uint64_t person, uint64_t usual) // no two are alike
{
    constexpr uint64_t kMostDays = 100, kMostMore = 21; // of the next castle's lords he has less
    const auto days = uint64_t(server.now() / kDaySec - firstVisit(server) / kDaySec);
    return usual * (100 + person * 8 % kMostMore) * (100 + std::min(kMostDays, days)) / 10'000 + person % 97;
}

uint64_t powerOf(LocalServer& server, uint64_t person)
{
    const auto castle = uint64_t(findPerson(person).castle);
    return grown(server, person, castle * castle * 330);
}

int64_t beatenBy(LocalServer& server, uint64_t person)
{
    return int64_t(grown(server, person, uint64_t(findPerson(person).castle) * 560));
}

std::map<uint64_t, uint32_t> membersOf(size_t index)
{
    if (!index) { // the one that the usual player is in
        OwnLeague spoons;
        spoons.ranks.erase(OwnLeague::kPlayer);
        std::erase_if(spoons.ranks, [](const auto& one) { return one.second == kApplicant; });
        return spoons.ranks;
    }
    std::map<uint64_t, uint32_t> members;
    if (index == kOfNextDoor)
        for (const auto* one : County::kNextDoor)
            members[uint64_t(one->id)] = members.empty() ? kLeader : kMember;
    if (index >= std::size(kKnown)) return members;
    members[leaderOf(index)] = kLeader;
    for (uint64_t i = 0; i + 1 < kKnown[index].members; ++i) // few are above the others
        members[(kFirstLeague + index) * 100 + i] = kMember << std::min<uint64_t>(3, 9 / (i + 1));
    return members;
}

SLeagueInfo describeKnown(LocalServer& server, size_t index)
{
    const Known* known = findKnown(index);
    if (!known) return {};
    const Known& one = *known;
    const auto members = membersOf(index);
    const auto leader = std::ranges::find(members, uint32_t(kLeader), [](auto& each) { return each.second; });
    SLeagueInfo league{
        .leagueId = kFirstLeague + index,
        .leaderId = leader->first,
        .attrValue21 = findPerson(leader->first).head, // his portrait
        .leaderName = one.leader,
        .language = index % 9 == 8 ? 14u : 1u,
        .bannerId = uint32_t((index % 8 + 1) << 4 | ((index * 3 + index / 8) % 8 + 1)),
        .leagueName = one.name,
        .shortName = one.shortName,
        .declaration = one.declaration,
        .maxMemberCount =
            index == kOfNextDoor ? uint32_t(members.size()) : kMostMembers, // nobody moves there
        .memberCount = uint32_t(members.size()),
        .autoJoin = one.opensAtOnce,
        .joinLevelLimit = uint16_t(one.opensAtOnce ? 1 : 5),
        .joinPowerLimit = one.opensAtOnce ? 0ull : 3'000ull};
    const OwnLeague spoons; // of the first one more is known
    if (!index) {
        league.joinLevelLimit = spoons.joinLevel, league.joinPowerLimit = spoons.joinPower;
        league.advisers = spoons.advisers;
    }
    for (const auto& [id, rank] : members)
        league.power += powerOf(server, id);
    return league;
}

Person findPerson(uint64_t id)
{
    for (const auto* one : County::kAll)
        if (uint64_t(one->id) == id)
            return {one->name, uint32_t(one->head), one->castle ? one->castle : 4, one->x, one->y};
    for (const auto* one : County::kNextDoor)
        if (uint64_t(one->id) == id) return {one->name, uint32_t(one->head), one->castle, one->x, one->y};
    for (const std::span<const Wanderer> people : {std::span<const Wanderer>(kWanderers), {kLoners}})
        for (const Wanderer& one : people)
            if (one.id == id) return {one.name, one.head, one.castle};
    if (id >= kFirstLeader && id < kFirstLeader + std::size(kKnown)) {
        const char* name = kKnown[id - kFirstLeader].leader;
        return {name, portraitOf(id * 8, name), 7 + int(id * 5 % 4)};
    }
    const auto first = id % std::size(kFirstNames), last = id / std::size(kFirstNames);
    const auto name = std::string(kFirstNames[first]) + ' ' + kLastNames[last % std::size(kLastNames)];
    return {name, portraitOf(id, name), 3 + int(id % 7)};
}

bool isLady(int head)
{
    return std::ranges::count(kWomen, uint32_t(head));
}

static std::vector<uint64_t> idsOf(std::span<const Wanderer> people)
{
    std::vector<uint64_t> ids;
    for (const Wanderer& one : people)
        ids.push_back(one.id);
    return ids;
}

std::vector<uint64_t> wanderers()
{
    return idsOf(kWanderers);
}

std::vector<uint64_t> loners()
{
    return idsOf(kLoners);
}
