/*
 * Finds the effects a building grants at a level and works out the skill levels a hero has at a
 * star count. buffsOf hands a fixed list of getters to findBuffs, which asks each of them for the
 * same kind and level and keeps the row that answers.
 */
#include "Config/Grants.h"

#include "Config/Building.h"

template <auto... Getters> // the kinds exclude each other
static const std::vector<int>* findBuffs(int kind, int level)
{
    const std::vector<int>* found = nullptr;
    // Generic because the getters return different row types; they need only share the field
    // top_function. The pointer kept leads into the config's row, not to a copy.
    const auto look = [&](const auto* row) {
        if (row) found = &row->top_function;
    };
    (look((CBuildingFunctionConfig::singleton().*Getters)(kind, level)), ...);
    return found;
}

const std::vector<int>* buffsOf(int kind, int level)
{
    using B = CBuildingFunctionConfig;
    return findBuffs<
        &B::getResourctFunction, &B::getHomeTownFunction, &B::getSoldierFunction, &B::getWallFunction,
        &B::getTowerFunction, &B::getTower2Function, &B::getLookTowerFunction, &B::getStorageFunction,
        &B::getBankFunction, &B::getExpeditionFunction, &B::getScienceFunction, &B::getArmoryFunction,
        &B::getTrapFunction, &B::getWishPoolFunction, &B::getEmbassyFunction, &B::getMarketFunction,
        &B::getWallHallFunction, &B::getAssemblyFunction, &B::getHeroMinisterFunction, &B::getHospitalFnction,
        &B::getFairyFunction, &B::getPrisonFunction, &B::getFarmHoldFunction, &B::getWoodHoldFunction,
        &B::getIronHoldFunction, &B::getGemHoldFunction, &B::getTradHoldFunction, &B::getTownHoldFunction>(
        kind, level);
}

std::vector<NumberValue> getSpecHeroSkill(int hero, int star)
{
    std::vector<NumberValue> skills;
    // Every four stars raise all four skills by one, and the remainder goes to the first ones:
    // star 6 gives levels 2, 2, 1, 1. Hero 12 has the skills 121 to 124.
    for (int i = 1; i <= 4; ++i)
        skills.push_back({hero * 10 + i, star / 4 + (i <= star % 4)});
    return skills;
}
