#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Store/DragonShopManager.h"
#include "Protocol/City/BuildingMsg.h"
#include "Tests/UI/Gallery.h"
#include "UI/Bag/CBagItemShopAllUI.h"
#include "UI/Foundation/Events/GoodsShelf.h"

namespace {

class BagScreen : public ScreenTest {
protected:
    BagScreen()
    {
        useSample(kEnglish);
        CBuildingDataManager::singleton();
        DragonShopManager::singleton();
        server.push(CMSG_SYS_CAMEL_SHOP_INFO{.shops = {{1, {{2}, {7}, {10}, {12}}}, {2, {{3}, {6}}}}});
    }
    void build(std::initializer_list<int16_t> kinds)
    {
        CMSG_BUILDING_INFO all;
        for (const int16_t kind : kinds)
            all.buildings.push_back({.position = kind, .kind = kind, .level = 8});
        server.push(all);
        run();
    }
};

} // namespace

TEST_F(BagScreen, TheCamelsGoodsOpenWithTheirBuilding)
{
    build({kCastle});
    Probe bag(showUniqueDialog<CBagItemShopAllUI>(CBagItemShopAllUI::kBag));
    ASSERT_TRUE(bag.visible("m_pPanelTabBtn3Lock"));
    server.sent();
    bag.click("m_pPanelTabBtn3Lock");
    bag.click("m_pPanelTabBtn3Lock"); // a second tap while it opens
    run(5);
    EXPECT_EQ(server.sent(), "CMSG_BUILDING_OPERAT_REQUEST 2 7 7 0 1 [ ]");
    server.push(
        CMSG_BUILDING_OPERAT_RETURN{.operation = 2, .building = {.position = 7, .kind = 7, .level = 1}});
    run();
    EXPECT_FALSE(bag.visible("m_pPanelTabBtn3Lock"));
    bag.click("m_pTabButton_3");
    EXPECT_TRUE(bag.visible("m_pPanelShop"));
    EXPECT_EQ(bag.cells<GoodsShelf>("m_pPanelShop").size(), 2u);
}
