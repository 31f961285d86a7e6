// What the city and its lord are promised, a player at home gets: all of it, and once.
#include "Config/City.h"
#include "Config/Global.h"
#include "Config/Shop.h"
#include "Config/Xml/Lord.h"
#include "LocalServer/City/Barracks.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Lord/Bag.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CWishPoolManager.h"
#include "Logic/City/CWorkerManger.h"
#include "Logic/Friends/CRankManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/Lord/LogicLordEquipment.h"
#include "Logic/Lord/LogicLordPrison.h"
#include "Logic/Lord/LogicLordSkill.h"
#include "Logic/Science/CScienceManager.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/Lord/ItemMsg.h"
#include "Tests/Logic/AtHome.h"

TEST_F(AtHome, TheBuilderWhoIsPaidForGoodStays)
{
    const auto& workers = CWorkerManger::singleton();
    EXPECT_FALSE(workers.isBuyWorkerPackage());
    // The flag is false just before, so the true below can only come from this command.
    server.obey("/paid 3911");
    run(1);
    EXPECT_TRUE(workers.isBuyWorkerPackage());
    // A whole day passes here; the last check fails if the builder is only lent for a time or
    // forgotten when the game comes back.
    sleep(86'400);
    run(10); // the game comes back after the silence
    EXPECT_TRUE(workers.isBuyWorkerPackage());
}

TEST_F(AtHome, ASkillHelpsForAsLongAsItsTextSays)
{
    constexpr int kHarvestSong = 10, kAllProduction = 150, kHour = 3600;
    auto& skills = LogicLordSkill::singleton();
    // Each call lets both sides settle, checks that client and server hold the same total for the
    // effect, and returns the server's. The three calls thus compare the sides before, during and
    // after the song.
    const auto helps = [&] {
        run(1);
        EXPECT_EQ(GetMainPlayer()->getEffectValue(kAllProduction), effectOf(server, kAllProduction));
        return effectOf(server, kAllProduction);
    };
    const int64_t usual = helps();
    EXPECT_TRUE(skills.requestUseSkill(kHarvestSong));
    EXPECT_EQ(helps(), usual + 1500);
    // The song must end by itself: after 3600 seconds the extra 1500 is gone from both sides, with
    // no request to stop it.
    sleep(kHour);
    run(10); // the game comes back after the silence
    EXPECT_EQ(helps(), usual);
}

TEST_F(AtHome, TheLordsSheetTellsWhatHisScreensTell)
{
    MessageSubject::singleton().send(CMSG_GET_MYSELF_EXTRA_ATTRIBUTE{});
    run();
    const auto& sheet = CUserManager::singleton().getMyAttrData();
    // The sheet's list starts at number 6, so value(6) reads index 0 and value(29) index 23. at()
    // throws if the sheet came too short, where [] would read past its end.
    const auto value = [&](size_t number) { return int64_t(sheet.detailValues.at(number - 6)); };
    const auto& player = *GetMainPlayer();
    EXPECT_EQ(value(6), player.getMaxMarchCount());
    EXPECT_EQ(value(13), buildings().getEmbassySupportArmyNumEx());
    EXPECT_EQ(value(19), player.getEffectValue(100));
    EXPECT_EQ(value(29), LogicNewSoldier::beds());
    // The sheet has one number for all four kinds of soldier, so it is compared with the largest
    // of their limits, not with their sum.
    int recruits = 0;
    for (const int type : {1, 2, 4, 8})
        recruits = std::max(recruits, LogicNewSoldier::getRecruitMaxNum(LogicNewSoldier::getSoldierId(type)));
    EXPECT_EQ(value(22), recruits);
}

TEST_F(AtHome, TheListsOfTheBestTellOfHimWhatHisScreensTell)
{
    SRankList list;
    // Every answer overwrites the list, so a round sees the last one that came. If a request
    // brought no answer, the list of the round before would still be there, and the check of its
    // type would tell.
    listen(CRankManager::singleton().rankCame, [&](const SRankList& came) { list = came; });
    const auto& player = *GetMainPlayer();
    const std::pair<int, int64_t> ranks[] = {
        {kRankPower, player.getValue(kAttrPower)},
        {kRankKill, player.getValue(kAttrKills)},
        {kRankCastle, buildings().getHighestLvl(kCastle)},
        {kRankScience, CScienceManager::singleton().getScienceTotalLevel()}};
    for (const auto& [type, value] : ranks) {
        CRankManager::singleton().requestRank(type);
        run();
        EXPECT_EQ(list.type, type);
        EXPECT_EQ(list.own.value, value) << type;
    }
}

TEST_F(AtHome, ACartTakesWhatMarketAndEmbassySay)
{
    const auto& functions = CBuildingFunctionConfig::singleton();
    // Both loops start at level 1 and end at the first level the table does not know, where the
    // getter gives null. Each embassy row meets each market row, so the test passes only if weight
    // and cess are the same pair in all of them.
    for (int level = 1; const auto* embassy = functions.getEmbassyFunction(kEmbassy, level); ++level)
        for (int other = 1; const auto* market = CTradeConfig::singleton().getTradeConfigInfo(other); ++other)
            EXPECT_EQ(std::pair(market->weight, market->cess), std::pair(embassy->weight, embassy->cess));
    constexpr int kLoad = 10, kTax = 11;
    for (const int effect : {kLoad, kTax}) {
        // Without this, two sides that both know nothing of the effect would agree on zero and
        // pass.
        EXPECT_GT(effectOf(server, effect), 0); // the market makes it better
        EXPECT_EQ(GetMainPlayer()->getEffectValue(effect), effectOf(server, effect));
    }
}

TEST_F(AtHome, TheLeaderLeadsFromTheFirstMinute)
{
    // The skill's number comes from the configuration, and the test does nothing to learn it:
    // level 1 has to be there from the start.
    EXPECT_EQ(
        LogicLordSkill::singleton().getSkillLevel(CGlobalConfig::singleton().Leader_parameter.SkillID), 1);
}

TEST_F(AtHome, WhatHeHasNotBringsNothing)
{
    enum { kGrain = 10001, kPieces = 10401 };
    // Adding one less what he holds leaves exactly one: with 5 in the bag it adds -4, with none it
    // adds 1.
    addItems(server, kGrain, 1 - server.data<Bag>("Item").counts[kGrain]);
    const int64_t food = server.has(kAttrFood);
    // All five requests go out before the server runs. -1 and 0 ask for nothing, 2 is more than he
    // has, the first 1 spends the only item and the second finds none, so food may grow by one
    // item's worth.
    for (const int count : {-1, 0, 2, 1, 1}) // and he taps twice
        MessageSubject::singleton().send(CMSG_ITEM_USE{.itemId = kGrain, .count = count});
    run();
    EXPECT_EQ(server.has(kAttrFood) - food, 10'000);

    constexpr int kGarrit = 12; // he is there, and has learnt a lot
    const int level = heroes().getHeroInfoByID(kGarrit)->level;
    // Recruiting a hero who is already there must not start him afresh, so his level is noted
    // before the request and compared after entering again.
    MessageSubject::singleton().send(CMSG_HERO_RECRUIT_HERO{.heroId = kGarrit});
    enter();
    EXPECT_EQ(heroes().getHeroInfoByID(kGarrit)->level, level);
}

TEST_F(AtHome, ABuildingIsRaisedOnceAndOnceItIsRemovedItIsGone)
{
    constexpr int kField = 71;
    const auto power = [&] { return server.has(kAttrPower); };
    const int64_t wood = server.has(kAttrWood), before = power();
    // The second tap leaves before the first is answered; the wood below must still be paid once.
    for (int tap = 0; tap < 2; ++tap)
        buildings().request(BuildingOperation::Upgrade, kField);
    run();
    const auto& costs = buildings().getBuilding(kField)->getLevelUpInfo()->requirement_money;
    // The price of wood is looked up by its id. The result of find is used unchecked, so the
    // chosen field has to cost wood.
    EXPECT_EQ(wood - server.has(kAttrWood), std::ranges::find(costs, kAttrWood, &NumberValue::id)->value);
    // A cancelled upgrade must leave no power behind: the total is again what it was before the
    // taps.
    buildings().request(BuildingOperation::CancelUpgrade, kField);
    run();
    EXPECT_EQ(power(), before);
    buildings().request(BuildingOperation::Remove, kField);
    run();
    // Removal is asked for first and hurried with gold after. Only then is the building looked up,
    // and it must be null, with its power gone from the total.
    buildings().request(BuildingOperation::SpeedUpForGold, kField);
    run(2);
    EXPECT_FALSE(buildings().getBuilding(kField));
    EXPECT_LT(power(), before);
}

TEST_F(AtHome, AtMidnightWishesAreThereWhoeverIsAwake)
{
    auto& pool = CWishPoolManager::singleton();
    server.endDay();
    enter();
    run(10);
    // The number is read from the pool, not written down here, so the test holds for any daily
    // allowance. All of them are spent at once to reach zero.
    const int wishes = pool.getFreeTimesWish();
    pool.sendMsgToServerWish(kAttrFood, wishes);
    run();
    EXPECT_EQ(pool.getFreeTimesWish(), 0);
    // This day ends while he is in the game, without enter(). The next wish meets the new day and
    // is itself counted: with 5 a day, 4 are left.
    server.endDay();
    pool.sendMsgToServerWish(kAttrWood, 1); // any request
    run(1);                                 // a new day has much to tell
    EXPECT_EQ(pool.getFreeTimesWish(), wishes - 1);
}

TEST_F(AtHome, AWornPieceIsStillWornWhenItComesFromTheAnvil)
{
    constexpr int kSlot = 1, kBetterCoat = 202;
    // This is the number of the piece, not of its kind. Forging changes the kind (configId) and
    // must keep the number, or the slot would point to nothing.
    const int coat = equipment().GetSlotEquipID(kSlot);
    ASSERT_TRUE(equipment().requestForge(equipment().getRecipe(kBetterCoat, coat)));
    run(100);
    equipment().tryGetEquip();
    run();
    EXPECT_EQ(equipment().FindEquipment(coat)->configId, kBetterCoat);
    // The slot is checked after entering again, so a piece that the client alone still shows as
    // worn does not pass.
    enter();
    EXPECT_EQ(equipment().GetSlotEquipID(kSlot), coat);
}

TEST_F(AtHome, AwakeningAPieceAgainCostsWhatItWasSaidTo)
{
    constexpr int kHelmet = 1, kLastStep = 120, kStone = 10604;
    for (const int item : {10602, kStone, 10652})
        addItems(server, item, 50);
    server.earn(kAttrSteel, 5000);
    run();
    for (int turn = 0; turn < 5; ++turn) { // what it becomes is chance
        const int now = equipment().FindEquipment(kHelmet)->configId;
        // The first turn forges the last ordinary step; the later four awaken whatever the helmet
        // has become, which is why its configId is read anew each time.
        const auto recipe =
            equipment().getRecipe(turn ? LogicLordEquipment::GetHonourForgeEquipID(now) : kLastStep, kHelmet);
        // Steel and stones are counted anew in each turn, because each recipe may have its own
        // price.
        const int64_t steel = server.has(kAttrSteel);
        const int stones = ItemManager::singleton().getItemCount(kStone);
        // A refused forge ends the test here, since the following turns build on its result.
        ASSERT_TRUE(equipment().requestForge(recipe)) << turn;
        run(101);
        EXPECT_EQ(steel - server.has(kAttrSteel), recipe.steel) << turn;
        const auto stone = std::ranges::find(recipe.materials, kStone, &ItemCount::id);
        EXPECT_EQ(stones - ItemManager::singleton().getItemCount(kStone), stone->count) << turn;
        equipment().tryGetEquip();
        run();
    }
}

TEST_F(AtHome, AGemOutlivesItsPiece)
{
    constexpr int kHelmet = 1, kGem = 10601;
    const auto gems = [&] { return server.data<Bag>("Item").counts[kGem]; };
    const int before = gems();
    // Piece 0 empties the slot, so nothing is worn there when the helmet is destroyed. The gem
    // must then be back in the server's bag, one more than before.
    equipment().requestSetEquip(0, 0);
    equipment().requestDestroyEquip(kHelmet);
    run();
    EXPECT_EQ(gems(), before + 1);
}

TEST_F(AtHome, ABrokenPieceGivesSomeOfItsMaterialBackOnce)
{
    constexpr int kHelmet = 7;
    const auto& bag = ItemManager::singleton();
    // This refers to the row of the table, not to the piece, so it can still be read once the
    // piece is gone.
    const auto& material = LogicLordEquipment::rowOf(equipment().FindEquipment(kHelmet)->configId)->forging;
    const int before = bag.getItemCount(int(material.at(0).id));
    for (int tap = 0; tap < 2; ++tap)
        equipment().requestDestroyEquip(kHelmet);
    run();
    // Half comes back, rounded up: of 5 he gets 3, of 4 he gets 2. The second tap must add
    // nothing.
    EXPECT_EQ(bag.getItemCount(int(material[0].id)), before + int(material[0].count + 1) / 2);
    EXPECT_FALSE(equipment().FindEquipment(kHelmet));
}

TEST_F(AtHome, BothSidesLeaveOutOfASuitWhatTheLordIsTooLowFor)
{
    constexpr int kHelmet = 1, kSuit = 0;
    const auto isWorn = [] { return equipment().FindUseEquipment(kHelmet) != nullptr; };
    EXPECT_TRUE(isWorn());
    // Earning one less his present level brings him down to level 1: from 30 it adds -29.
    server.earn(kAttrLordLevel, 1 - server.has(kAttrLordLevel));
    run();
    equipment().requestUseSuit(kSuit);
    run();
    EXPECT_FALSE(isWorn());
    // The first check sees what the client made of the suit, this one what is told after entering
    // again. Were the two rules to differ, the helmet would come back here.
    enter();
    EXPECT_FALSE(isWorn());
}

TEST_F(AtHome, EachNewLevelOfTheLordBringsItsGift)
{
    auto& buildings = CBuildingDataManager::singleton();
    const auto& levels = Lord_level_growXml::singleton();
    const int before = int(GetMainPlayer()->getValue(kAttrLordLevel));
    const int item = CUpRewardConfig::singleton().getLordReward(before + 1)->front().id;
    const int64_t owned = ItemManager::singleton().getItemCount(item);
    // The experience of two steps in one go: from level 10 it pays for 10 to 11 and for 11 to 12,
    // so two gifts are due from a single change.
    server.earn(kAttrLordExp, levels.getCellByKey(before)->Exp + levels.getCellByKey(before + 1)->Exp);
    run();
    int level = before;
    int64_t promised = 0;
    // Rewards are taken one by one until none is left, and must come in order without a gap. The
    // loop adds up the first gift of each level, which the last check counts as the same item.
    while (const auto reward = buildings.takeUpReward()) {
        EXPECT_FALSE(reward->isCastle());
        EXPECT_EQ(reward->level, ++level);
        promised += CUpRewardConfig::singleton().getLordReward(level)->front().value;
    }
    EXPECT_EQ(level, before + 2);
    EXPECT_EQ(GetMainPlayer()->getValue(kAttrLordLevel), level);
    EXPECT_EQ(ItemManager::singleton().getItemCount(item), owned + promised);
}

TEST_F(AtHome, AKeyOpensOnceAndWhoIsFreeKeepsTheNextOne)
{
    const int key = CGlobalConfig::singleton().prison.Keyitem;
    const auto& prison = LogicLordPrison::singleton();
    addItems(server, key, 2);
    server.obey("/captured");
    run();
    const auto keys = [key] { return ItemManager::singleton().getItemCount(key); };
    const auto before = keys();
    // Nothing has run since, so the client still holds him captive and lets both requests through.
    // The server must take one key only; once its answer is here, the client refuses the third
    // request itself.
    EXPECT_TRUE(prison.requestUseKey());
    EXPECT_TRUE(prison.requestUseKey()) << "he asks again before the answer comes";
    run();
    EXPECT_EQ(before - keys(), 1);
    EXPECT_FALSE(prison.requestUseKey());
}
