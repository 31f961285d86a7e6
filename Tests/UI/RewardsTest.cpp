/*
 * Checks how rewards are shown: in dialogs that queue up one behind the other, as icons flying
 * over the effect layer, and as rows of cells fitted into a holder. The tests hand rewards to the
 * RewardEffect singleton, let the game run for a while and read the dialog that is open then.
 * Queue and close callback live in that singleton, so the order of calls within a test matters.
 * The last test comes in through the bag, whose flag chooses between dialog and flight.
 */
#include "Config/Image.h"
#include "Config/Xml/Soldier.h"
#include "Logic/CGameLogic.h"
#include "Tests/UI/ItemsTest.h"
#include "UI/Foundation/Rewards/NewRewardEffect.h"
#include "UI/Foundation/Rewards/RewardCell.h"
#include "UI/Foundation/Rewards/RewardEffect.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/UIManager.h"

namespace {

class RewardsTest : public ItemsTest {
protected:
    // The texts carry the name of their field: a count of 2 reads "m_pTextItemnum(2)".
    static std::vector<std::string> counts() // in the open dialog, from top to bottom
    {
        std::vector<std::string> texts;
        for (auto* cell : Probe(NewRewardEffect::_getDialog()).cells("m_pListViewAll"))
            texts.push_back(Probe(cell).text("m_pTextItemnum"));
        return texts;
    }
    RewardEffect& effect = RewardEffect::singleton();
};

} // namespace

TEST_F(RewardsTest, BestComesFirst)
{
    // Given in exactly the reverse of the expected order, so a dialog that did not sort would
    // fail. The equipment shows its text in place of a count.
    effect.showNewReward(
        {{.type = RewardInfo::Attribute, .id = 3, .count = 1234567},
         {.type = RewardInfo::Equipment, .id = 101, .text = "new"},
         {.type = RewardInfo::OwnedPiece, .id = 1, .count = 3},
         {.type = RewardInfo::Item, .id = kStone, .count = 2},
         {.type = RewardInfo::Item, .id = kHorn, .count = 1}});
    const auto text = [](const char* value) { return "m_pTextItemnum(" + std::string(value) + ')'; };
    EXPECT_EQ(
        counts(),
        (std::vector{
            text("1"), text("2"), text("3"), text("new"), text("1,234,567")})); // by quality, then kind
}

TEST_F(RewardsTest, SoldiersHaveThePictureOfTheirKind)
{
    memoryFiles()[CImagePathConfig::file] = "<i><image ID='soldier_type_icon' Path='kind_{1}.png'/></i>";
    // Soldier 8002 has Icon_Type 4, which fills {1} in the pattern above and gives kind_4.png;
    // IconSmall must not be used.
    memoryFiles()[SoldiersXml::file] =
        "<s><Type ID='8'><Level ArmID='8002' Icon_Type='4' IconSmall='cart'/></Type></s>";
    EXPECT_EQ(lookOf({.type = RewardInfo::Soldier, .id = 8002}).icon, "kind_4.png");
}

TEST_F(RewardsTest, ManyAreSmallerWhereThereIsNoRoomForAnotherLine)
{
    // The sizes fit gaps of 10 in a width of 700. Five take 5 * 112 + 40 = 600 and keep their
    // side. Seven would take 844, so they shrink to 640 / 7, or, where the holder may grow, fill
    // two lines of 2 * 112 + 10 = 234. Twelve get two lines of 57, since 2 * 57 + 10 = 124 is the
    // height there is.
    const struct {
        int count;
        bool grows;
        float side, height;
    } cases[] = {
        {5, false, 112, 112}, {7, false, 640 / 7.f, 640 / 7.f}, {12, false, 57, 124}, {7, true, 112, 234}};
    for (const auto& c : cases) {
        const auto holder = make<Layout>();
        holder->setContentSize({700, 124});
        // The parentheses matter: they ask for that many copies of one reward.
        const Rewards rewards(size_t(c.count), {.type = RewardInfo::Item, .id = kHorn});
        const float height = showRewards(holder.get(), rewards, {.side = 112, .grows = c.grows});
        EXPECT_NEAR(height, c.height, 1) << c.count;
        const Node& last = *holder->getChildren().back();
        // Cells are scaled, not resized, so the side on screen is the width times the scale.
        EXPECT_NEAR(last.getScaleX() * last.getContentSize().w, c.side, 1) << c.count;
    }
}

TEST_F(RewardsTest, DialogsWaitForEachOther)
{
    int closed = 0;
    effect.setCloseCallback([&] { ++closed; });
    // The 5 lets a dialog close by itself after that many seconds. After 6 the first has gone and
    // the second is open; having waited, it no longer closes alone.
    effect.showNewReward({{.type = RewardInfo::Item, .id = kHorn, .count = 1}}, {}, 5);
    effect.showNewReward({{.type = RewardInfo::Item, .id = kHorn, .count = 2}}, {}, 5);
    effect.showRewardCustomise(
        {{.type = RewardInfo::Item, .id = kHorn, .count = 3}}, "A surprise", RewardEffect::Rays::On);
    run(6);
    EXPECT_EQ(counts(), std::vector<std::string>{"m_pTextItemnum(2)"});
    run(6); // who had to wait stays
    EXPECT_EQ(counts(), std::vector<std::string>{"m_pTextItemnum(2)"});
    NewRewardEffect::_getDialog()->closeUI();
    EXPECT_EQ(Probe(NewRewardEffect::_getDialog()).text("Text_award_title"), "A surprise");
    EXPECT_EQ(closed, 0);
    // The first pass closes the last dialog in the queue, and the callback fires. The second
    // closes an empty one opened afterwards, and the count stays at 1 because the callback was
    // used up.
    for (int i = 0; i < 2; ++i) {
        NewRewardEffect::_getDialog()->closeUI();
        EXPECT_FALSE(NewRewardEffect::_getDialog());
        EXPECT_EQ(closed, 1); // once
        if (i == 0) effect.showNewReward({});
    }
}

TEST_F(RewardsTest, ADoubleTapDoesNotHideWhatItBrought)
{
    effect.showNewReward({{.type = RewardInfo::Item, .id = kHorn, .count = 1}});
    // The value is whether the dialog survives the tap: the one right after opening is ignored,
    // the one a second later closes it.
    for (const bool isOpen : {true, false}) {
        Probe(NewRewardEffect::_getDialog()).click("touchclose");
        EXPECT_EQ(NewRewardEffect::_getDialog() != nullptr, isOpen);
        run(1);
    }
}

TEST_F(RewardsTest, NothingWaitsForTheNextPlayer)
{
    int closed = 0;
    effect.setCloseCallback([&] { ++closed; });
    for (int i = 0; i < 3; ++i)
        effect.showNewReward({{.type = RewardInfo::Item, .id = kHorn, .count = 1}});
    // Must drop the open dialog, the two that wait and the callback together.
    CGameLogic::singleton().reloadGame();
    EXPECT_FALSE(NewRewardEffect::_getDialog());
    EXPECT_FALSE(effect.showNextReward());
    EXPECT_EQ(closed, 0) << "who waited for the end is gone, too";
}

TEST_F(RewardsTest, EachFliesALittleLater)
{
    const Node& layer = *UIManager::singleton().getEffectLayer();
    int done = 0, flown = 0;
    listen(effect.shown, [&](const RewardInfo&, Node&) { ++flown; });
    const RewardInfo horn{.type = RewardInfo::Item, .id = kHorn, .count = 1};
    effect.showReward({horn, horn, horn}, [&] { ++done; });
    // The three icons are in the layer at once; it is their flight that is staggered.
    EXPECT_EQ(layer.getChildren().size(), 3u);
    // One has flown after 0.7 seconds, all three after 1. The callback is still due at 1.8 and has
    // come by 2.8, and at 3.1 the layer is empty.
    run(0.7);
    EXPECT_EQ(flown, 1);
    run(0.3);
    EXPECT_EQ(flown, 3);
    run(0.8);
    EXPECT_EQ(done, 0);
    run(1);
    EXPECT_EQ(done, 1);
    run(0.3);
    EXPECT_TRUE(layer.getChildren().empty());
}

TEST_F(RewardsTest, WhatABoxGaveOpensADialog)
{
    // Called just so that it exists: it has to be there before the bag reports rewards.
    ScreenOpeners::singleton();
    bag.rewardsCame({{{SRewards::Item, kHorn, 2}}, false});
    EXPECT_FALSE(NewRewardEffect::_getDialog());
    EXPECT_EQ(UIManager::singleton().getEffectLayer()->getChildren().size(), 1u);
    bag.rewardsCame({{{SRewards::Item, kHorn, 2}}, true});
    EXPECT_EQ(counts(), std::vector<std::string>{"m_pTextItemnum(2)"});
    NewRewardEffect::_getDialog()->closeUI();
    bag.rewardsCame({.inDialog = true}); // it was empty
    EXPECT_EQ(counts(), std::vector<std::string>());
}
