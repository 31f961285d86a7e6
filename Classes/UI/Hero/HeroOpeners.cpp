#include "Config/Text.h"
#include "Logic/Hero/CSoulManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "UI/Foundation/Items/ItemAnswers.h"
#include "UI/Foundation/ScreenOpeners.h"

static std::optional<ItemAnswers::SSoul> findSoul(int uid)
{
    const auto& souls = CSoulManager::singleton();
    const auto* soul = souls.getHeroSoulInfo(uid);
    if (!soul) return {};
    return ItemAnswers::SSoul{
        .itemId = soul->soulId,
        .level = soul->level,
        .exp = soul->extraValue,
        .isUsed = !souls.bagSouls().count(uid)};
}

static std::optional<ItemAnswers::SHero> findHero(int id)
{
    const auto* hero = HeroDataManager::singleton().getHeroInfoByID(id);
    if (!hero) return {};
    return ItemAnswers::SHero{
        .id = id, .power = hero->config.Strong, .isOwned = hero->recruited, .name = tr(hero->config.Name)};
}

static int countSouls(int kind)
{
    return int(std::ranges::count_if(
        CSoulManager::singleton().bagSouls(), [kind](auto& entry) { return entry.second.soulId == kind; }));
}

// What items ask about heroes
static const Opener s_items([](ScreenOpeners&) {
    ItemAnswers& answers = ItemAnswers::singleton();
    answers.findSoul = findSoul;
    answers.findHero = findHero;
    answers.soulCount = [] { return int(CSoulManager::singleton().bagSouls().size()); };
    answers.soulCountOf = countSouls;
});
