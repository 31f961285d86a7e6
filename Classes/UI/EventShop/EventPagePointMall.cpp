/*
 * Sells goods for points on one page of the event hub. Binding asks the manager for the mall's
 * data and sets up refreshUI as the follower, which turns each good into an offer for the shelves.
 * An offer carries its lock, its purchase and a test of whether the sale still stands, so the
 * shelves need to know nothing of the mall. A static object at the end registers the page under
 * the manager's page number.
 */
#include "UI/EventShop/EventPagePointMall.h"

#include "Base/Format.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/PointMallManager.h"
#include "UI/EventOperations/EventOperationsPageAccumulation.h"
#include "UI/EventOperations/EventPages.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Events/GoodsShelf.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Tips/CSystemTip.h"

static PointMallManager& mall()
{
    return PointMallManager::singleton();
}

void EventPagePointMall::bindController()
{
    ui.localise("m_pTextHelpDesc");
    ui.click("m_pBtnHelp", [] { EventOperationsPointsDesUI::open("icons/star.png"); });
    showKeeper(ui, "people/townswoman_full_1.png");
    mall().requestPointMallInfo();
    follow(*this, [this] { refreshUI(); });
}

static void buy(int good, int count)
{
    if (mall().getRound().isRunning()) return mall().requestBuyItem(good, count);
    CSystemTip::showTid("Point_shop_activity_end"); // while he chose
}

// An empty text means that the good is not locked. The announced phase is tested first, so before
// the start that reason hides a castle that is too low. With castleLevel 10, a highest castle of 9
// gives a text that names 10, and 10 itself unlocks.
static FilledText lockOf(const PointMallManager::Good& good)
{
    if (mall().getRound().phase == EventPhase::Announced) return "Point_shop_activity_not_start_1";
    if (CBuildingDataManager::singleton().getHighestLvl(kCastle) >= good.castleLevel) return {};
    return {"goods_castle", good.castleLevel};
}

void EventPagePointMall::refreshUI()
{
    showClock(ui, "m_pTextTime", mall().getRound(), {});
    ui.text(
        "m_pTextCurPointNum", "point_mall_points",
        getFormatCount(GetMainPlayer()->getValue(kAttrMallPoints)));
    // The purchase keeps the id by value, because it runs long after the loop's reference to the
    // good has ended.
    std::vector<SOffer> goods;
    for (const auto& good : mall().getShopInfo())
        goods.push_back(
            {.price = {{RewardInfo::Attribute, kAttrMallPoints, good.price}},
             .goods = {{RewardInfo::Item, good.item, good.amount}},
             .left = good.left,
             .limit = good.limit,
             .lock = lockOf(good),
             .buy = [id = good.id](int count) { buy(id, count); },
             .stands = [] { return mall().getRound().isRunning(); }});
    fillShelves(m_shelves, toShelves(goods));
}

static Ref<IBaseUIComponent> makeMall()
{
    return makeCell<EventPagePointMall>();
}
static const EventPage s_mall(PointMallManager::kPage, makeMall);
