#include "Config/Item.h"

#include "Config/Global.h"
#include "Logic/Bag/ItemManager.h"
#include "Net/Taps.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/Events/SpecialEventMsg.h"
#include "Tests/Logic/Road.h"

class Item : public Road {
protected:
    Item()
    {
        server.onEnter([this] { push({{2, 3}, {3, 1}}); });
        login();
        listen(
            bag.itemsChanged, [this](const auto&, const std::vector<int>& ids) { changes.push_back(ids); });
        listen(bag.rewardsCame, [this](const SRewards& rewards) { shown = rewards; });
        run(0.3);
        changes.clear();
        tips.clear();
    }
    void push(std::vector<NumberValue> items)
    {
        CMSG_ITEM_INFO m;
        m.items.assign(items.begin(), items.end());
        server.push(m);
    }
    ItemManager& bag = begin();
    std::vector<std::vector<int>> changes;
    SRewards shown;

private:
    static ItemManager& begin()
    {
        memoryFiles()[ItemConfig::file] =
            "<root><List Id='1' NameID='rose' TidyOrder='5' Bag='1' Type='3' Value='0'/>"
            "<List Id='2' NameID='horn' TidyOrder='5' Bag='2' Type='3' Value='6'/>"
            "<List Id='3' NameID='bell' TidyOrder='1' Bag='4' Type='1' SubType='15'/>"
            "<List Id='4' NameID='gem' DepictID='w_item_10904_d' System='1' Type='23' SubType='2'/>"
            "<List Id='5' NameID='odd' System='9'/><List Id='417' NameID='move'/><List Id='418' "
            "NameID='stay'/></root>";
        memoryFiles()[Item_refiningXml::file] = "<r><Piece DebrisID='4' Num='2' ItemID='2,1'/></r>";
        memoryFiles()[CGlobalConfig::file] = "<root/>";
        return ItemManager::singleton();
    }
};

TEST_F(Item, KnowsEveryItemOfTheTable)
{
    EXPECT_EQ(bag.getItemByID(2)->count, 3);
    EXPECT_EQ(bag.getItemByID(1)->count, 0);
    EXPECT_FALSE(bag.isHaveItem(1));
    EXPECT_TRUE(bag.isHaveItem({1, 3}));
    EXPECT_FALSE(bag.getItemByID(5)); // a storage that there is not
    EXPECT_FALSE(bag.getItemByID(10001));
    EXPECT_EQ(*bag.getItemIDListByStorage(0), (std::vector{3, 2}));
    EXPECT_EQ(*bag.getItemIDListItemUseType(0), std::vector{2}); // the others are on no tab
    EXPECT_FALSE(bag.getItemIDListItemUseType(1));
    EXPECT_FALSE(bag.getItemIDListByStorage(4));
    EXPECT_FALSE(bag.getItemIDListByStorage(-1));
    EXPECT_EQ(bag.getFreeDrawItemCountOne(), 3);
    EXPECT_FALSE(bag.findChangedNameItem());
    push({{4, 1}, {417, 1}});
    run();
    std::vector<int> held;
    for (const auto* item : bag.getHaveCountItem())
        held.push_back(item->id);
    EXPECT_EQ(held, (std::vector{2, 3, 4, 417})); // whatever their storage
}

TEST_F(Item, ChangesAreToldTogether)
{
    push({{1, 2}, {2, 5}});
    push({{1, 3}});
    run(0.3);
    EXPECT_EQ(changes, (std::vector<std::vector<int>>{{1, 2}}));
    EXPECT_EQ(*bag.getItemIDListByStorage(0), (std::vector{3, 1, 2})); // by order, then by id
    EXPECT_EQ(bag.findChangedNameItem()->id, 1);
    push({});
    run(0.3);
    EXPECT_EQ(changes.back(), std::vector<int>());
}

TEST_F(Item, AQuickLoginFillsTheBagAnew)
{
    push({{4, 1}}); // used up before the next login
    run(0.3);
    tips.clear();
    server.cut();
    run(0.2);
    EXPECT_TRUE(bag.isHaveItem(2) && bag.isHaveItem(4)) << "screens go on counting them";
    run(2);
    EXPECT_TRUE(bag.isHaveItem(2));
    EXPECT_FALSE(bag.isHaveItem(4));
    EXPECT_EQ(tips, std::vector<std::string>()); // nothing was gained
}

TEST_F(Item, TheMigrationTimesAreAnItem)
{
    const int64_t endSec = SSTimer::getServerTime() + 100;
    server.push(CMSG_EXTRA_ATTRIBUTE_INFO{.extraAttributes = {{35, endSec}, {36, 3}}});
    run(1);
    EXPECT_EQ(bag.getItemByID(417)->count, 3);
    run(100);
    EXPECT_EQ(bag.getItemByID(417)->count, 0);
    EXPECT_EQ(GetMainPlayer()->getExtraAttr(36), 0);
}

TEST_F(Item, ShowsWhatAUseHasGiven)
{
    server.push(
        CMSG_ITEM_USE_RESULT{.itemId = 1, .rewards = {{{7, 1, 10}, {9, 5, 1}, {7, 1, 5}, {2, 9, 1}}}});
    run();
    ASSERT_EQ(shown.rewards.size(), 2u);
    EXPECT_EQ(shown.rewards[0].kind, SRewards::Item);
    EXPECT_EQ(shown.rewards[1].count, 15);
    EXPECT_FALSE(shown.inDialog);
    server.push(CMSG_ITEM_USE_RESULT{.itemId = 3});
    run();
    EXPECT_TRUE(shown.inDialog);
    server.push(CMSG_ITEM_USE_RESULT{.itemId = 4, .rewards = {{{1, 2, 2}}}});
    run();
    EXPECT_EQ(tips, std::vector<std::string>{"heroui_soul_compose_tip4"});
    server.push(CMSG_ITEM_ADD_SOLDIER_SUC{.itemId = 1, .soldierType = 8, .soldiers = 30});
    run();
    EXPECT_EQ(shown.rewards.at(0).id, 8001);
    EXPECT_EQ(ItemManager::getItemDes(4).text, "2 halves make 1 horn.");
    server.push(CMSG_REWARD_BOX{});
    run();
    EXPECT_TRUE(shown.rewards.empty());
    for (const bool isAsked : {false, true}) { // else an army has brought it
        const auto bring = [this] {
            server.push(CMSG_REWARD_BOX{.rewards = {{3, 1}}});
            MessageSubject::singleton().send(CMSG_KEEP_LIVE_TEST{});
        };
        isAsked ? void(Taps::singleton().during(bring)) : bring();
        run();
        EXPECT_EQ(shown.inDialog, isAsked);
    }
}
