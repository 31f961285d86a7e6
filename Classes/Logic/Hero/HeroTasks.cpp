// What tasks and tutorials ask about heroes and their souls.
#include "Logic/Hero/CSoulManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/Task/TaskCount.h"
#include "Logic/Tutorial/ScriptWords.h"

static int64_t countHeroes(auto isCounted)
{
    return std::ranges::count_if(heroes().getActiveHeroID(), [&](int id) {
        const auto* hero = heroes().getHeroInfoByID(id);
        return hero && isCounted(*hero);
    });
}

static void followHeroes(TaskCounts& counts)
{
    counts.follow(heroes().heroesChanged);
}

static const TaskCount s_counts[] = {
    {12, [](int quality) { return countHeroes([&](auto& hero) { return hero.qualityLv() >= quality; }); },
     followHeroes},
    {48,
     [](int) {
         int64_t best = 0;
         for (const int id : heroes().getActiveHeroID())
             if (const auto* hero = heroes().getHeroInfoByID(id))
                 best = std::max(best, int64_t(hero->qualityLv()));
         return best;
     },
     followHeroes},
    {126, [](int) { return int64_t(heroes().getActiveHeroID().size()); }, followHeroes},
    {kTaskHeroesOfLevel,
     [](int level) { return countHeroes([&](auto& hero) { return hero.level >= level; }); }, followHeroes},
    {kTaskHeroesWithStars,
     [](int star) { return countHeroes([&](auto& hero) { return hero.star >= star; }); }, followHeroes},
    {122, [](int level) { return int64_t(CSoulManager::singleton().getSoulNumByLv(level)); },
     [](TaskCounts& counts) { counts.follow(CSoulManager::singleton().soulsChanged); }},
};

static const ScriptCondition s_conditions[] = {
    {"HeroAtHome", [](auto& s) { return heroes().getHeroHomeNum() >= s.number("num", 1); }},
    {"HeroAtHomeEqual", [](auto& s) { return heroes().getHeroHomeNum() == s.number("num", 1); }},
};
