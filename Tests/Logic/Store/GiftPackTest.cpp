#include "App/AuthManager.h"
#include "Config/Shop.h"
#include "Engine/Core/Files.h"
#include "Engine/Java/JavaBridge.h"
#include "Logic/PlayerUser.h"
#include "Logic/Question.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/CProductManager.h"
#include "Tests/World.h"

namespace {
class GiftPack : public World {
protected:
    static constexpr int kPack = 301, kGift = 3011, kProduct = 9;
    GiftPack()
    {
        Files::singleton().setWritableDirectory(testing::TempDir());
        GetMainPlayer()->setAccount({.loginId = 1001});
        CGiftPackConfig::singleton().rows[kPack].Android = true;
        store.onProductLst("9;0.99;EUR/");
        tellPacks();
        listen(packs.purchaseCame, [this](auto&) { ++thanks; });
        java().takeCalls();
    }
    ~GiftPack() override
    {
        for (const char* file : {"1001_gitf_pack.tmp", "1002_gitf_pack.tmp"})
            Files::singleton().remove(file);
    }
    void tellPacks()
    {
        server.push(CMSG_GIFTPACK_INFO{
            .categories = {
                {.packTypeId = kPack, .smallGifts = {{.smallGiftId = kGift, .productId = kProduct}}}}});
        run();
    }
    size_t buy() // how often the store was asked
    {
        packs.buySmallGiftPack(kPack, kGift);
        return java().takeCalls().size();
    }
    void goodsCome()
    {
        server.push(CMSG_CHARGE_INFO{.packTypeId = kPack, .smallGift = {.productId = kProduct}});
        run();
    }
    CProductManager& store = CProductManager::singleton();
    CGiftPackManager& packs = CGiftPackManager::singleton();
    int thanks = 0;
};
} // namespace

TEST_F(GiftPack, ASecondTapBuysNothing)
{
    EXPECT_EQ(buy(), 1u);
    EXPECT_EQ(buy(), 0u);
    EXPECT_FALSE(packs.getFirstGiftPack(kPack));
    goodsCome();
    EXPECT_EQ(thanks, 1);
    EXPECT_TRUE(packs.getFirstGiftPack(kPack)); // one may buy it again
}

TEST_F(GiftPack, TheStoresNoEndsThePurchase)
{
    buy();
    store.retBuyProduct(CProductManager::Cancelled, kProduct);
    EXPECT_TRUE(Questions::singleton().getOpen().empty()); // the player knows what he did
    EXPECT_EQ(buy(), 1u);
}

TEST_F(GiftPack, GoodsThatCameBeforeTheStoresAnswerNeedNoWaiting)
{
    buy();
    goodsCome();
    store.retBuyProduct(CProductManager::Paid, kProduct);
    EXPECT_TRUE(Questions::singleton().getOpen().empty());
    EXPECT_EQ(thanks, 1);
}

TEST_F(GiftPack, AnotherAccountMayBuyAtOnce)
{
    buy();
    GameReloadManager::singleton().doReloaded();
    GetMainPlayer()->setAccount({.loginId = 1002});
    tellPacks();
    EXPECT_EQ(buy(), 1u);
}

TEST_F(GiftPack, ALostAnswerHoldsThePackForAWhileAndTheGoodsStillArrive)
{
    buy();
    GameReloadManager::singleton().doReloaded(); // the connection broke; the same player comes back
    tellPacks();
    EXPECT_FALSE(packs.getFirstGiftPack(kPack));
    goodsCome();
    EXPECT_EQ(thanks, 1);
    buy();
    run(301);
    EXPECT_TRUE(packs.getFirstGiftPack(kPack));
}
