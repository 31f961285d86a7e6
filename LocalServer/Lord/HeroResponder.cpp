#include "Config/Buff.h"
#include "Config/Global.h"
#include "Config/Grants.h"
#include "Config/Hero.h"
#include "Config/Item.h"
#include "Config/Xml/Soldier.h"
#include "Config/Xml/Soul.h"
#include "LocalServer/City/Barracks.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/BattleTroops.h"
#include "LocalServer/Map/Travels.h"
#include "LocalServer/Power.h"
#include "Protocol/Account/PMCommandMsg.h"
#include "Protocol/Lord/HeroMsg.h"
#include "Protocol/Lord/HeroSoulMsg.h"

#include <cmath>
#include <numeric>

namespace {
struct Heroes {
    std::map<int32_t, HeroInfo> own = {
        {1, {.heroId = 1, .level = 12, .experience = 6100, .grade = 5, .souls = {{103}}}},
        {2, {.heroId = 2, .level = 15, .experience = 9800, .grade = 6, .souls = {{104}}}},
        {3, {.heroId = 3, .level = 10, .experience = 2500, .grade = 4}},
        {4, {.heroId = 4, .level = 7, .experience = 900, .grade = 2}},
        {8, {.heroId = 8, .level = 9, .experience = 4000, .grade = 3}},
        {12, {.heroId = 12, .level = 20, .experience = 21000, .grade = 13, .souls = {{101, 102}}}},
    };
    std::map<int32_t, HeroSoulInfo> souls = {
        {101, {101, 10801, 2}}, {102, {102, 10802, 1}}, {103, {103, 10803, 1}}, {104, {104, 10805, 3}},
        {105, {105, 10804, 1}}, {106, {106, 10801, 1}}, {107, {107, 10802, 1}},
    };

    static Heroes ofNewPlayer() { return {.own = {{2, {.heroId = 2, .level = 1, .grade = 1}}}, .souls = {}}; }
};
struct HeroQueues { // prepared by the player
    std::map<int32_t, std::vector<int32_t>> marches = {{1, {12, 2, 1}}}, defence = {{0, {3, 4}}};

    static HeroQueues ofNewPlayer() { return {.marches = {{1, {2}}}, .defence = {}}; }
};
} // namespace

static HeroStar starOf(const HeroCfgInfo& row, int grade)
{
    return lookUp(row.stars, grade, HeroStar());
}

static const SoulXml::Cell* soulRow(const HeroSoulInfo& soul) // null: there is no such level
{
    return SoulXml::singleton().getCellByKey(soul.soulId, soul.level);
}

static int64_t powerOf(const HeroInfo& hero)
{
    const auto* row = HeroConfig::singleton().getHeroCfgInfoByID(hero.heroId);
    if (!row) return 0;
    return starOf(*row, hero.grade).Power +
        HeroConfig::singleton().getLvGrowPower(hero.level, row->Strong, row->growType);
}

static int64_t powerWithSouls(const Heroes& own, const HeroInfo& hero)
{
    int64_t power = powerOf(hero);
    for (const int32_t id : hero.souls)
        if (const auto* soul = lookUp(own.souls, id))
            if (const auto* cell = soulRow(*soul)) power += cell->Power;
    return power;
}

static const PowerSource s_heroes("Heroes", [](LocalServer& server) {
    const auto& heroes = server.data<Heroes>("Hero");
    int64_t all = 0;
    for (const auto& [id, hero] : heroes.own)
        all += powerWithSouls(heroes, hero);
    return all;
});

static std::vector<int> bonusesOf(const Heroes& own, const HeroInfo& hero) // of his skills and souls
{
    std::vector<int> effects;
    const auto add = [&effects](const auto& more) {
        effects.insert(effects.end(), more.begin(), more.end());
    };
    for (const auto& [skill, level] : getSpecHeroSkill(hero.heroId, hero.grade))
        if (const auto* row = HeroSkillConfig::singleton().getSkillLvInfo(skill, level)) add(row->CulEffect);
    for (const int32_t id : hero.souls)
        if (const auto* soul = lookUp(own.souls, id))
            if (const auto* row = soulRow(*soul)) add(row->BuffId);
    return effects;
}

static const EffectSource s_heroEffects(
    [](LocalServer& server) {
        std::vector<int> effects;
        const auto& own = server.data<Heroes>("Hero");
        for (const auto& [id, hero] : own.own)
            for (const int effect : bonusesOf(own, hero))
                effects.push_back(effect);
        return effects;
    },
    false);

static int64_t troopsOf(LocalServer& server, const HeroInfo& hero) // that he can lead
{
    constexpr int kLargerTroops = 3, kMoreSoldiers = 4; // effects: a share, a number
    constexpr int kHisOwn = 2;                          // a target
    const auto& rules = HeroConfig::singleton();
    const auto* row = rules.getHeroCfgInfoByID(hero.heroId);
    if (!row) return 0;
    const auto* star = lookUp(row->stars, hero.grade);
    const int usual =
        (star ? star->Troops : 0) + rules.getLvGrowTroops(hero.level, row->Strong, row->growType);
    int64_t share = 10'000 + effectOf(server, kLargerTroops), more = effectOf(server, kMoreSoldiers);
    for (const int id : bonusesOf(server.data<Heroes>("Hero"), hero))
        if (const auto* effect = CBuffEffect::singleton().getBuffEffectData(id);
            effect && effect->Target == kHisOwn)
            (effect->Type == kLargerTroops ? share : more) += effect->ValueShow;
    return usual * share / 10'000 + more;
}

static size_t roomInTeam() // for heroes
{
    const auto& rules = CGlobalConfig::singleton();
    return size_t(std::min(rules.getHeroCountInQueue(), rules.getMaxHeroCountInQueue()));
}

int64_t largestArmy(LocalServer& server)
{
    std::vector<int64_t> troops;
    for (const auto& [id, hero] : server.data<Heroes>("Hero").own)
        troops.push_back(troopsOf(server, hero));
    std::ranges::sort(troops, std::greater());
    troops.resize(std::min(troops.size(), roomInTeam()));
    return std::accumulate(troops.begin(), troops.end(), int64_t(0));
}

std::vector<SMarchArmyInfo> armiesOf(LocalServer& server, const std::vector<QueueHeroInfo>& troops)
{
    const auto& own = server.data<Heroes>("Hero").own;
    std::vector<SMarchArmyInfo> armies;
    for (const auto& troop : troops) {
        const auto found = own.find(int32_t(troop.heroId));
        const HeroInfo hero = found == own.end() ? HeroInfo{.level = 1} : found->second;
        armies.push_back(
            {.heroId = troop.heroId,
             .heroQuality = uint8_t(hero.grade),
             .heroLevel = uint32_t(hero.level),
             .soldierCount = troop.heroTroops,
             .soldierId = uint32_t(soldierOf(server, armyTypeOf(troop.heroId))),
             .soldierFull = troop.heroTroops});
    }
    return armies;
}

int64_t powerOf(LocalServer& server, const std::vector<QueueHeroInfo>& troops)
{
    const auto& own = server.data<Heroes>("Hero");
    int64_t power = 0;
    for (const SMarchArmyInfo& army : armiesOf(server, troops)) {
        const int soldier = int(army.soldierId);
        if (const auto* kind = SoldiersXml::singleton().getCellByKey(soldier / 1000, soldier))
            power += int64_t(double(army.soldierCount) * kind->Power);
        if (const auto* hero = lookUp(own.own, int32_t(army.heroId))) power += powerOf(*hero);
    }
    return power;
}

std::vector<PVEHeroArmyInfo> enlist(LocalServer& server, const std::vector<QueueHeroInfo>& heroes)
{
    const auto& own = server.data<Heroes>("Hero");
    std::vector<PVEHeroArmyInfo> troops;
    for (const SMarchArmyInfo& army : armiesOf(server, heroes)) {
        PVEHeroArmyInfo& troop = troops.emplace_back();
        troop.soldierId = int32_t(army.soldierId);
        troop.soldierCount = int32_t(army.soldierCount);
        troop.heroId = int32_t(army.heroId);
        troop.heroLevel = int32_t(army.heroLevel);
        troop.heroAttribute = army.heroQuality;
        if (const auto* row =
                SoldiersXml::singleton().getCellByKey(troop.soldierId / 1000, troop.soldierId)) {
            constexpr int kPercentOfALevel = 2; // that he makes them stronger
            const auto led = [&](int value) {
                return int16_t(value * (100 + kPercentOfALevel * troop.heroLevel) / 100);
            };
            troop.heroConfigId = led(row->HP), troop.troopValue2 = led(row->ATK);
            troop.troopValue3 = led(row->DEF);
        }
        const HeroInfo* hero = lookUp(own.own, troop.heroId);
        for (size_t i = 0; hero && i < hero->souls.size(); ++i)
            if (const auto* soul = lookUp(own.souls, hero->souls[i]))
                troop.soulIds[i] = soul->soulId, troop.soulValues[i] = uint8_t(soul->level);
    }
    return troops;
}

static HeroInfo whereHeIs(LocalServer& server, HeroInfo hero)
{
    for (const March& march : armiesOut(server.data<Travels>("Travels")))
        if (std::ranges::count(march.troops, uint32_t(hero.heroId), &QueueHeroInfo::heroId)) hero.away = 1;
    return hero;
}

std::vector<SMarchArmyInfo> garrisonAtHome(LocalServer& server)
{
    constexpr int32_t kOnTheWall = 0;
    auto left = server.data<Soldiers>("Soldier").own;
    std::vector<QueueHeroInfo> team;
    const auto& own = server.data<Heroes>("Hero").own;
    auto heroes = lookUp(server.data<HeroQueues>("HeroQueue").defence, kOnTheWall, std::vector<int32_t>());
    std::erase_if(heroes, [&](int32_t id) {
        const HeroInfo* hero = lookUp(own, id);
        return !hero || whereHeIs(server, *hero).away;
    });
    for (auto hero = heroes.begin(); hero != heroes.end(); ++hero) { // those of one kind share its soldiers
        const int type = armyTypeOf(uint32_t(*hero));
        const auto sharing =
            std::count_if(hero, heroes.end(), [=](int32_t id) { return armyTypeOf(uint32_t(id)) == type; });
        int64_t& there = left[soldierOf(server, type)];
        const int64_t led = std::min((there + sharing - 1) / sharing, troopsOf(server, *lookUp(own, *hero)));
        there -= led;
        if (led > 0) team.push_back({uint32_t(*hero), uint32_t(led)});
    }
    auto garrison = armiesOf(server, team);
    for (const auto& [soldier, count] : left)
        if (count > 0)
            garrison.push_back(
                {.soldierCount = uint32_t(count),
                 .soldierId = uint32_t(soldier),
                 .soldierFull = uint32_t(count)});
    return garrison;
}

static void tellHero(LocalServer& server, const HeroInfo& hero)
{
    server.push(CMSG_HERO_INFO{.heroes = {{{whereHeIs(server, hero)}}}});
}

static void tellMarchTeams(LocalServer& server)
{
    CMSG_HERO_CANDIDATE_QUEUE_INFO marches;
    for (const auto& [index, heroes] : server.data<HeroQueues>("HeroQueue").marches)
        marches.queues[index].assign(heroes.begin(), heroes.end());
    server.push(marches);
}

// If nobody of the first team leads his kind of soldiers, he comes into it: they would stay at home.
static void welcome(LocalServer& server, int32_t hero)
{
    auto& own = server.data<Heroes>("Hero").own;
    own[hero] = {.heroId = hero, .level = 1, .grade = 1};
    tellHero(server, own[hero]);
    auto& team = server.data<HeroQueues>("HeroQueue").marches[1];
    const auto kind = [](int32_t id) { return armyTypeOf(uint32_t(id)); };
    if (team.size() >= roomInTeam() || std::ranges::count(team, kind(hero), kind)) return;
    team.push_back(hero);
    tellMarchTeams(server);
}

bool hasHero(LocalServer& server, int32_t hero)
{
    return server.data<Heroes>("Hero").own.contains(hero);
}

void joinAsAward(LocalServer& server, int32_t hero)
{
    auto& own = server.data<Heroes>("Hero").own;
    const auto* row = HeroConfig::singleton().getHeroCfgInfoByID(hero);
    if (!row) return;
    if (own.contains(hero)) return addItems(server, row->PieceID, row->CallNeed);
    welcome(server, hero);
    server.push(CMSG_HERO_KILL_MONSTER_AWARD{.number = 1, .heroId = hero});
}

void teach(LocalServer& server, int32_t id, int64_t experience)
{
    constexpr int kHeroesHall = 33;
    auto& hero = server.data<Heroes>("Hero").own[id];
    const auto& rules = HeroConfig::singleton();
    const int hall = levelOf(cityOf(server), kHeroesHall),
              highest = std::min(rules._getMaxLevel(1), rules.getHeroMaxLevelByHomeLevel(hall));
    hero.heroId = id;
    hero.experience += int32_t(experience);
    for (; hero.level < highest && hero.experience > rules.getLvGrowExp(hero.level); ++hero.level)
        hero.experience -= rules.getLvGrowExp(hero.level);
    hero.experience = std::min(hero.experience, rules.getLvGrowExp(hero.level));
    tellHero(server, hero);
}

void gainSouls(LocalServer& server, int32_t soul, int64_t count)
{
    auto& souls = server.data<Heroes>("Hero").souls;
    CMSG_SYNC_ADD_HERO_SOUL gained;
    for (int64_t i = 0; i < count; ++i) {
        const int32_t uid = souls.empty() ? 1 : souls.rbegin()->first + 1;
        gained.souls[uid] = souls[uid] = {uid, int16_t(soul), 1};
    }
    server.push(gained);
}

static Responder hero([](LocalServer& server) {
    auto& own = server.data<Heroes>("Hero");
    const auto tell = [&](int32_t id) {
        own.own[id].heroId = id;
        tellHero(server, own.own[id]);
    };
    server.onEnter([&] {
        CMSG_SYNC_HERO_SOUL souls;
        static_cast<std::map<int32_t, HeroSoulInfo>&>(souls.bag) = own.souls;
        CMSG_HERO_INFO all;
        for (const auto& [id, hero] : own.own) {
            all.heroes.push_back(whereHeIs(server, hero));
            for (const int32_t uid : hero.souls)
                if (auto worn = souls.bag.extract(uid)) souls.embedded.insert(std::move(worn));
        }
        server.push(souls);
        server.push(all);
    });
    const char* const tellsEffect =
        "the game shows how much of it comes from heroes, and how much from all else";
    server.onCommand("effect NUMBER", tellsEffect, [&](std::istream& words) {
        constexpr int kHisOwn = 2; // a target
        int type = 0;
        int64_t ofHeroes = 0;
        words >> type;
        for (const auto& [id, hero] : own.own)
            for (const int effect : bonusesOf(own, hero))
                if (const auto* row = CBuffEffect::singleton().getBuffEffectData(effect);
                    row && row->Type == type && row->Target != kHisOwn && !row->Value.empty())
                    ofHeroes += row->Value.front();
        server.push(CMSG_PM_EFFECT_RETURN{
            .lordValue = int32_t(effectOf(server, type) - ofHeroes), .heroValue = int32_t(ofHeroes)});
    });
    server.on<CMSG_HERO_RECRUIT_HERO>([&](auto& request) {
        const auto* row = HeroConfig::singleton().getHeroCfgInfoByID(request.heroId);
        if (!row || own.own.contains(request.heroId) || !spendItems(server, row->PieceID, row->CallNeed))
            return;
        welcome(server, request.heroId);
    });
    server.on<CMSG_HERO_UPGRADE_SKILL_LEVEL>([&, tell](auto& request) {
        const auto* row = HeroConfig::singleton().getHeroCfgInfoByID(request.heroId);
        HeroInfo* hero = lookUp(own.own, request.heroId);
        if (!row || !hero || !row->stars.contains(hero->grade + 1)) return;
        const int pieces = starOf(*row, hero->grade).Exp;
        if (pieces && !spendItems(server, row->PieceID, pieces)) return;
        ++hero->grade;
        tell(request.heroId);
    });
    server.on<CMSG_HERO_USE_EXP_BALL>([&](auto& request) {
        if (!own.own.contains(request.heroId)) return;
        int64_t experience = 0;
        for (const auto& [book, count] : request.items)
            if (const auto* row = ItemConfig::singleton().getItemInofByID(book);
                row && spendItems(server, book, count))
                experience += int64_t(row->Value) * count;
        teach(server, request.heroId, experience);
    });
    server.on<CMSG_HERO_SOLDIER_RECRUIT_REQUEST>([&](auto& request) {
        std::map<int32_t, int64_t> room; // by army
        std::map<int32_t, std::multiset<int64_t>> others;
        for (const auto& [id, hero] : own.own) {
            const int32_t type = armyTypeOf(uint32_t(id));
            if (std::ranges::count(request.heroIds, id))
                room[type] += troopsOf(server, hero);
            else if (!hero.away)
                others[type].insert(troopsOf(server, hero));
        }
        hire(server, room, others);
    });
    const auto isWorn = [&](int32_t soul) {
        return std::ranges::any_of(
            own.own, [soul](const auto& each) { return std::ranges::count(each.second.souls, soul) > 0; });
    };
    server.on<CMSG_HERO_SOUL_EMBED>([&, tell, isWorn](auto& request) {
        HeroInfo* hero = lookUp(own.own, request.heroId);
        const bool isFree =
            !request.soulUid || (own.souls.contains(request.soulUid) && !isWorn(request.soulUid));
        if (!hero || request.slot >= hero->souls.size() || !isFree)
            return server.push(CMSG_HERO_SOUL_EMBED_RESULT{.heroId = request.heroId, .slot = request.slot});
        const int32_t removed = std::exchange(hero->souls[request.slot], request.soulUid);
        server.push(CMSG_HERO_SOUL_EMBED_RESULT{
            .heroId = request.heroId,
            .slot = request.slot,
            .soulUid = request.soulUid,
            .result = 1,
            .removedSoulUid = removed});
        tell(request.heroId);
    });
});

static Responder souls([](LocalServer& server) {
    auto& own = server.data<Heroes>("Hero");
    server.on<CMSG_HERO_SOUL_STRENGTHEN>([&](auto& request) {
        if (!own.souls.contains(request.soulUid)) return server.push(CMSG_HERO_SOUL_STRENGTHEN_RESULT{});
        HeroSoulInfo& soul = own.souls[request.soulUid];
        for (const int32_t uid : request.consumedSoulUids) {
            if (uid == request.soulUid) continue;
            const auto fed = own.souls.extract(uid);
            if (const auto* row = fed ? soulRow(fed.mapped()) : nullptr)
                soul.extraValue += int32_t(int64_t(row->Feed_EXP) * row->EXP_Percent / 10000);
        }
        for (const auto* row = soulRow(soul); row && soul.extraValue >= row->EXP; row = soulRow(soul)) {
            soul.extraValue -= row->EXP, ++soul.level;
            if (soulRow(soul)) continue;
            --soul.level; // it was the highest
            break;
        }
        server.push(CMSG_HERO_SOUL_STRENGTHEN_RESULT{
            .result = 1,
            .soul = soul,
            .consumedSoulUids = request.consumedSoulUids,
            .heroId = request.heroId});
    });
});

static Responder queues([](LocalServer& server) {
    auto& own = server.data<HeroQueues>("HeroQueue");
    server.onEnter([&] {
        tellMarchTeams(server);
        CMSG_HERO_DEFINE_QUEUE_INFO defence;
        for (const auto& [index, heroes] : own.defence)
            defence.queues[index] = heroes;
        server.push(defence);
    });
    server.on<CMSG_HERO_CANDIDATE_QUEUE_INFO>([&](auto& request) {
        own.marches.clear();
        for (const auto& [index, heroes] : request.queues)
            own.marches[index].assign(heroes.begin(), heroes.end());
    });
    server.on<CMSG_HERO_DEFINE_QUEUE_INFO>([&](auto& request) {
        for (const auto& [index, heroes] : request.queues)
            own.defence[index] = heroes;
    });
});
