#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CWishPoolManager.h"
#include "Logic/PlayerUser.h"
#include "Net/Taps.h"
#include "Protocol/Events/DailySignMsg.h"
#include "Protocol/Events/LuckyBoxMsg.h"
#include "Protocol/Events/LuckyLineMsg.h"
#include "Protocol/Events/LuckyWheelMsg.h"
#include "Protocol/Events/SecretBossMsg.h"
#include "Protocol/Events/SolomonMsg.h"
#include "Protocol/Events/WishMasterMsg.h"
#include "Protocol/Store/GiftPackMsg.h"
#include "Tests/UI/Probe.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/City/CWishPoolUI.h"
#include "UI/Foundation/Rewards/RewardEffect.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/UIManager.h"

// Whatever the player gets is told once, by its screen or, if he has closed it, by a window, a flight or a tip.
struct Gift {
    const char* sample;            // the screen that he got it from
    bool isShownThere;             // in a way of its own
    std::function<void()> receive; // with a chest, for which there is a tip
    friend std::ostream& operator<<(std::ostream& out, const Gift& gift) { return out << gift.sample; }
};
static constexpr NumberValue kChest{10009, 1};
template <class... Answer>
static std::function<void()> chestWith(Answer... answer)
{
    return [=] {
        tell(CMSG_ITEM_INFO{.items = {{{kChest.id, ItemManager::singleton().getItemCount(kChest.id) + 1}}}});
        (tell(answer), ...);
    };
}
class GainsTest : public ScreenTest {
protected:
    GainsTest()
    {
        enterSample();
        ScreenOpeners::singleton();
        ItemManager::singleton().setPauseShowGetItemsTip(false); // the login is complete
        listen(RewardEffect::singleton().shown, [this](const RewardInfo&, Node&) { ++m_told; });
    }
    int countTellings()
    {
        tips.clear();
        for (int i = 0; i < 100; ++i) {
            run(0.1);
            for (const char* window : {"NewRewardEffect", "CGiftBuySuccess"})
                if (auto* open = UIManager::singleton().findScreen(window)) open->closeDirectly(), ++m_told;
        }
        return std::exchange(m_told, 0) + int(std::ranges::count(tips, "drop_tips_1"));
    }

private:
    int m_told = 0;
};
class Gifts : public GainsTest, public testing::WithParamInterface<Gift> {};

TEST_P(Gifts, AreToldOnce)
{
    const auto sample = std::ranges::find(Samples::all(), std::string(GetParam().sample), &Sample::name);
    ASSERT_NE(sample, Samples::all().end());
    auto* screen = dynamic_cast<IUniqueDialog*>(sample->open());
    ASSERT_TRUE(screen);
    countTellings(); // what greets him
    GetParam().receive();
    EXPECT_EQ(countTellings(), GetParam().isShownThere ? 0 : 1) << "while it is open";
    screen->closeDirectly();
    run(1);
    GetParam().receive();
    EXPECT_EQ(countTellings(), 1) << "when he has left";
}
INSTANTIATE_TEST_SUITE_P(
    All, Gifts,
    testing::ValuesIn(std::initializer_list<Gift>{
        {"lucky wheel", false,
         chestWith(CMSG_WHEEL_TURN_RETURN{.turns = 1, .wheelType = 1, .rewards = {{kChest}}})},
        {"lucky box", false,
         chestWith(CMSG_LUCKY_TURNTABLE_TURN_RETURN{.turns = 1, .rewards = {{2, kChest.id, 1}}})},
        {"five in a row", false,
         chestWith(CMSG_LUCKY_LINE_OPEN_RETURN{
             .result = 1, .openCount = 1, .openedCards = {1}, .rewards = {kChest}})},
        {"treasure map", false, chestWith(CMSG_SOLOMON_ROLL_DICE_RETURN{.dice = 1, .rewards = {{kChest}}})},
        {"ruins", true, chestWith(CMSG_ATTACK_SECRET_BOSS_RETURN{.bossHp = 10, .rewards = {{kChest}}})},
        {"boxes for VIPs", false,
         chestWith(CMSG_OPEN_VIP_BOX_RETURN{.boxMask = 1, .result = 0, .rewards = {{kChest}}})},
        {"gift shop", false,
         chestWith(CMSG_CHARGE_INFO{.packTypeId = 304, .smallGift = {.rewards = {{2, kChest.id, 1}}}})},
        {"lamp", false, [] { tell(CMSG_WIPE_WISHMASTER_RETURN{.result = 1, .offeredRewards = {kChest}}); }},
        {"bag", false, chestWith()}, // nothing but a tip tells of it
    }));

TEST_F(GainsTest, AWishThatComesTrueLateIsTold)
{
    server.delayMs = 1000;
    for (const bool isOpen : {true, false}) {
        auto* well = showUniqueDialog<CWishPoolUI>();
        countTellings();
        Taps::singleton().during([] { CWishPoolManager::singleton().sendMsgToServerWish(kAttrFood); });
        run(0.5);
        if (!isOpen) UIManager::singleton().touched(), well->closeDirectly();
        EXPECT_EQ(countTellings(), isOpen ? 0 : 1);
    }
}

TEST_F(GainsTest, AWindowThatHadToWaitKeepsNoOtherGainUntold)
{
    const Rewards chest{{.type = RewardInfo::Item, .id = kChest.id, .count = 1}};
    for (int i = 0; i < 2; ++i) {
        chestWith()();
        RewardEffect::singleton().showNewReward(chest);
    }
    run(1);
    UIManager::singleton().findScreen("NewRewardEffect")->closeDirectly(); // here comes the other one
    chestWith()();
    EXPECT_EQ(countTellings(), 2);
}
