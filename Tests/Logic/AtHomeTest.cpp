// What the game promises, a player at home gets.
#include "Config/Buff.h"
#include "LocalServer/Effects.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/Lord/LogicLordEquipment.h"
#include "Logic/Map/ExpeditionArmy.h"
#include "Tests/Directories.h"
#include "Tests/Logic/Road.h"

namespace {
class AtHome : public Road {
protected:
    AtHome()
    {
        Files::singleton().setResourceRoots({kSampleDir, kSampleDir + "resource/"});
        login();
    }
};
} // namespace

TEST_F(AtHome, WhatMakesThePlayerFasterCountsForBothSides)
{
    std::set<int> types;
    for (const auto& [id, effect] : CBuffEffect::singleton().rows)
        if (effect.Target == 1) types.insert(effect.Type);
    EXPECT_GT(types.size(), 20u);
    for (const int type : types)
        EXPECT_EQ(GetMainPlayer()->getEffectValue(type), effectOf(server, type)) << "effect " << type;
}

TEST_F(AtHome, AFullArmyCostsWhatItWasSaidTo)
{
    const auto army = [] { return ExpeditionArmy({}, {1, 2, 12}); };
    const int64_t gold = server.has(kAttrGold), cost = army().getBuyArmyGoldCost();
    ASSERT_GT(cost, 0);
    CMSG_HERO_SOLDIER_RECRUIT_REQUEST recruit{.useGold = 1};
    recruit.heroIds.insert({1, 2, 12});
    MessageSubject::singleton().send(recruit);
    run();
    EXPECT_EQ(army().total(), army().totalCapacity());
    EXPECT_EQ(gold - server.has(kAttrGold), cost);
}

TEST_F(AtHome, BooksTakeAHeroAsFarAsTheyWereSaidTo)
{
    constexpr int kBook = 10420, kEach = 500;
    const auto& hero = *heroes().getHeroInfoByID(12);
    const int books = int(hero.expToHighest() / kEach) + 1;
    const auto promised = hero.withExp(int64_t(books) * kEach);
    EXPECT_GT(promised.level, hero.level);
    heroes().reqUseExpBalls(12, {{kBook, books}});
    run();
    EXPECT_EQ(hero.level, promised.level);
    EXPECT_EQ(hero.exp, promised.exp);
}

TEST_F(AtHome, AWornPieceIsStillWornWhenItComesFromTheAnvil)
{
    constexpr int kSlot = 1, kBetterCoat = 202;
    const int coat = equipment().GetSlotEquipID(kSlot);
    ASSERT_TRUE(equipment().requestForge(equipment().getRecipe(kBetterCoat, coat)));
    run(100);
    equipment().tryGetEquip();
    run();
    EXPECT_EQ(equipment().FindEquipment(coat)->configId, kBetterCoat);
    enter();
    EXPECT_EQ(equipment().GetSlotEquipID(kSlot), coat);
}
