#include "Logic/Activity/Games/SweetyActivityManager.h"

#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Bag/Gains.h"
#include "Logic/Bag/ItemManager.h"

static const Dessert_makeXml::Cell* kitchenRules()
{
    return Dessert_makeXml::singleton().getCellByKey(1);
}

void SweetyActivityManager::init()
{
    using Self = SweetyActivityManager;
    receive(
        &Self::onQuest, &Self::onInfo, &Self::onSet, &Self::onReset, &Self::onCooked, &Self::onEaten,
        &Self::onResetAll);
    EventOperationsManager::singleton().add(
        kPage,
        {.round = [this] { return getRound(); },
         .tips = [this] { return int(isHaveRedTip()); },
         .leads = [this] { return getRound().isRunning(); }});
    listen(ItemManager::singleton().itemsChanged, [this](auto&, const ItemManager::Ids& ids) {
        if (std::ranges::count(ids, getUseItemAndNum().id)) change();
    });
}

void SweetyActivityManager::onNewDay()
{
    if (!kitchenRules() || !kitchenRules()->Refresh_everyday) return;
    m_state.refreshes = 0;
    change();
}

EventTimes::Round SweetyActivityManager::getRound() const
{
    if (!kitchenRules()) return {};
    return EventTimes{.begin = m_state.begin, .end = m_state.end, .beforeSec = kitchenRules()->ShowTime}
        .now();
}

SweetyActivityManager::Stage SweetyActivityManager::getStage() const
{
    if (m_state.restEnd > SSTimer::getServerTime()) return Stage::Rest;
    const bool isCooked = m_state.plates.empty() && !m_state.desserts.empty();
    const bool isLeft = std::ranges::count(m_state.desserts, 0, &Dish::eaten) > 0;
    return isCooked && isLeft ? Stage::Eat : Stage::Choose;
}

std::vector<int> SweetyActivityManager::getMenu(int plate) const
{
    std::vector<int> dishes;
    if (const auto* menu = Dessert_make_dropXml::singleton().getHeadByKey(plate))
        for (const auto* dish : menu->getDataArr())
            dishes.push_back(dish->ID);
    return dishes;
}

NumberValue SweetyActivityManager::getItemIDAndNum(int plate, int dish)
{
    const auto* row = Dessert_make_dropXml::singleton().getCellByKey(plate, dish);
    return row ? NumberValue{row->ItemID, row->Num} : NumberValue{};
}

std::vector<int> SweetyActivityManager::getDishes(int plate) const
{
    std::vector<int> dishes;
    for (const Dish& dish : m_state.plates)
        if (dish.plateId == plate) dishes.push_back(dish.rewardId);
    return dishes;
}

bool SweetyActivityManager::isReadyToCooking() const
{
    for (int plate = 1; plate <= kPlates; ++plate)
        if (getDishes(plate).empty()) return false;
    return true;
}

NumberValue SweetyActivityManager::getUseItemAndNum() const
{
    const auto& prices = Dessert_make_tasteXml::singleton();
    const int last = int(prices.getDataArr().size());
    const int bite =
        1 + int(std::ranges::count_if(m_state.desserts, [](const Dish& dish) { return dish.eaten; }));
    const auto* row = prices.getCellByKey(std::min(bite, last));
    if (!row) return {};
    return {row->Cost_item.id, row->Cost_item.count};
}

int SweetyActivityManager::getReflashGoldNum() const
{
    const auto& prices = Dessert_make_refreshXml::singleton();
    const int paid = kitchenRules() ? m_state.refreshes - kitchenRules()->Refresh_free : -1;
    if (paid < 0) return 0;
    const auto* row = prices.getCellByKey(paid + 1);
    if (!row) row = prices.getCellByKey(int(prices.getDataArr().size())); // the last price goes on
    return row ? row->Cost_gold : 0;
}

bool SweetyActivityManager::isHaveRedTip() const
{
    const NumberValue cost = getUseItemAndNum();
    const int needed = m_state.biteCost > 0 ? m_state.biteCost : cost.value;
    return getRound().isRunning() && getStage() != Stage::Rest && cost.id &&
        ItemManager::singleton().getItemCount(cost.id) >= needed;
}

void SweetyActivityManager::requestSetReward(int plate, const std::vector<int>& dishes)
{
    if (int(dishes.size()) != getRoom(plate)) return;
    m_state.asked.clear();
    for (const int dish : dishes)
        m_state.asked.push_back({.plateId = plate, .rewardId = dish});
    CMSG_DESSERT_ACTION_SET_REWARD_REQUEST request;
    request.plates.assign(m_state.asked.begin(), m_state.asked.end());
    send(request);
}

void SweetyActivityManager::requestResetReward(int plate)
{
    m_state.plateToClear = plate;
    send(CMSG_DESSERT_ACTION_RESET_REWARD_REQUEST{.plateId = plate});
}

void SweetyActivityManager::requestCooking() const
{
    if (isReadyToCooking()) send(CMSG_DESSERT_ACTION_COOKING_REQUEST{});
}

bool SweetyActivityManager::requestEat() const
{
    const NumberValue cost = getUseItemAndNum();
    return cost.id && ItemManager::singleton().getItemCount(cost.id) >= cost.value &&
        send(CMSG_DESSERT_ACTION_GET_REWARD_REQUEST{});
}

void SweetyActivityManager::requestResetAll() const
{
    if (canBeginAnew()) send(CMSG_DESSERT_ACTION_RESET_ALL_REWARD_REQUEST{});
}

void SweetyActivityManager::change()
{
    m_state.clock.reset();
    if (getStage() == Stage::Rest)
        m_state.clock = awaitNextPhase({{.changesAt = m_state.restEnd}}, [this] {
            m_state.desserts.clear();
            change();
        });
    changed();
    EventOperationsManager::singleton().change(kPage);
}

void SweetyActivityManager::onQuest(const CMSG_SYNC_DESSERT_ACTION_QUEST_INFO& m)
{
    m_state.begin = m.beginTime, m_state.end = m.endTime;
    m_state.biteCost = m.useItemCount;
    m_state.restEnd = m.cooldownEndTime;
    change();
}

void SweetyActivityManager::onInfo(const CMSG_DESSERT_ACTION_REWARD_INFO_RETURN& m)
{
    m_state.restEnd = m.cooldownEndTime;
    m_state.plates = m.plates, m_state.desserts = m.desserts;
    m_state.refreshes = m.refreshCount;
    m_state.biteCost = 0;
    change();
}

void SweetyActivityManager::clearPlate(int plate)
{
    std::erase_if(m_state.plates, [plate](const Dish& dish) { return dish.plateId == plate; });
}

void SweetyActivityManager::onSet(const CMSG_DESSERT_ACTION_SET_REWARD_RETURN&)
{
    const auto dishes = std::exchange(m_state.asked, {});
    if (!dishes.empty()) clearPlate(dishes[0].plateId);
    m_state.plates.insert(m_state.plates.end(), dishes.begin(), dishes.end());
    change();
}

void SweetyActivityManager::onReset(const CMSG_DESSERT_ACTION_RESET_REWARD_RETURN&)
{
    clearPlate(m_state.plateToClear);
    change();
}

void SweetyActivityManager::onCooked(const CMSG_DESSERT_ACTION_COOKING_RETURN&)
{
    m_state.desserts = std::exchange(m_state.plates, {});
    change();
}

void SweetyActivityManager::onEaten(const CMSG_DESSERT_ACTION_GET_REWARD_RETURN& m)
{
    const auto dish = std::ranges::find_if(m_state.desserts, [&](const Dish& d) {
        return !d.eaten && d.plateId == m.plateId && d.rewardId == m.rewardId;
    });
    if (dish != m_state.desserts.end()) dish->eaten = 1;
    constexpr int kLateSec = 2; // the server ends it first
    const bool isLast = !std::ranges::count(m_state.desserts, 0, &Dish::eaten);
    if (isLast && kitchenRules())
        m_state.restEnd = SSTimer::getServerTime() + kitchenRules()->Refresh_Dessert + kLateSec;
    change();
    flyGains({getItemIDAndNum(m.plateId, m.rewardId)});
}

void SweetyActivityManager::onResetAll(const CMSG_DESSERT_ACTION_RESET_ALL_REWARD_RETURN& m)
{
    m_state.refreshes = m.refreshCount;
    m_state.plates.clear(), m_state.desserts.clear();
    change();
}

MADE_HERE(SweetyActivityManager);
