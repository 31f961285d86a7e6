#include "UI/City/CCityPlusDetail.h"

#include "Base/DateTime.h"
#include "Config/Buff.h"
#include "Config/City.h"
#include "Config/Item.h"
#include "Config/Shop.h"
#include "Engine/Widgets/FittingList.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CCityPlusManager.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Lord/LogicLordPrison.h"
#include "Logic/Map/MapRules.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/Items/ItemCellUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Store/CGiftPackNewUI.h"

// A running bonus

static const Buff_Effect_Data* effectOf(const CityPlusStatus& running)
{
    const auto* buff = CBuffConfig::singleton().getBuff(running.buffId);
    return buff && !buff->EffectID.empty()
        ? CBuffEffect::singleton().getBuffEffectData(buff->EffectID.front())
        : nullptr;
}

static int strengthOf(const CityPlusStatus& running)
{
    const auto* effect = effectOf(running);
    return effect && !effect->Value.empty() ? effect->Value.front() : 0;
}

void CCityPlusDetailTimeCell::flashFor(int buff)
{
    if (!buff || buff == m_buff) ui.effect("m_pNodeEffect", 1147);
}

void CCityPlusDetailTimeCell::show(const CityPlusStatus& running, const std::string& noteTid, bool showsValue)
{
    m_buff = running.buffId;
    ui.text("m_pTextPrompt", "city_plus_ui_info_note", tr(noteTid));
    showJob(ui, "m_pLoadingBar", "m_pTextTime", "city_plus_ui_info_time", {running.endSec, running.value});
    const auto* effect = showsValue ? effectOf(running) : nullptr;
    ui.show("m_pTextEffect", effect);
    if (effect)
        ui.text(
            "m_pTextEffect", "city_plus_ui_info_effect", tr(effect->getNameTid()), effect->getValueString());
}

// An item

static int priceOf(const BonusItem& item)
{
    const auto* offer = CItemShopConfig::singleton().getItemShopCfgInfoByID(item.shopId);
    return offer ? offer->priceValue : 0;
}

// Some bonuses make no sense now, and a shield sets prisoners free.
static void whenAllowed(const BonusItem& item, void (*use)(const BonusItem& item))
{
    constexpr int kRecall = 1; // all armies
    if (item.plusId == kRecall && HeroQueueDataManager::singleton().isAllHeroAtHome())
        return CSystemTip::showTid("msg_item_recall");
    if (bonuses().tellCoolDown(item.plusId)) return; // before he is asked anything
    if (item.plusId != CCityPlusManager::kShield) return use(item);
    if (MapRules::checkAndNoticeShieldUse())
        LogicLordPrison::singleton().checkWhenBuySheild([item, use] { use(item); });
}

static Stands whileHeld(int item, int count = 1)
{
    return [item, count] { return ItemManager::singleton().getItemCount(item) >= count; };
}

static void useAfter(const BonusItem& item, const FilledText& question)
{
    CMessageBoxMgr::singleton().showConfirm(
        {.text = question, .stands = whileHeld(item.itemId), .buttonText = "item_pop_btn_01"},
        [item] { bonuses().sendNormalUse(item.plusId, item.itemId, 1); });
}

static void useItem(const BonusItem& item)
{
    const ClientItem* held = ItemManager::singleton().getItemByID(item.itemId);
    if (!held) return;
    constexpr int kUseMany = 2;
    if (held->config->Use == kUseMany && held->count > 1) {
        CMessageBoxMgr::singleton().showItem(
            {.text = {"city_plus_ui_use_count", tr(held->config->NameID)},
             .stands = whileHeld(item.itemId, held->count),
             .start = 1,
             .maximum = held->count},
            [item](eMessageBoxEvent event, int count) {
                if (event == kBoxConfirmed) bonuses().sendNormalUse(item.plusId, item.itemId, count);
            });
        return;
    }
    if (CCityPlusManager::isLeagueBuff(item.plusId)) {
        if (!LeagueDataManager::singleton().isSelfInLeague())
            return CSystemTip::showTid("daily_tasks_limit_no_guild");
        const auto running = bonuses().getDataByLeagueBuffType(item.plusId);
        const auto* buff = CBuffConfig::singleton().getBuff(held->config->Value);
        if (running.contains(held->config->Value))
            return useAfter(
                item, {"city_plus_ui_use_note_n1", FormateTimeTrim(buff ? unsigned(buff->Time) : 0, 1)});
        if (!running.empty()) return useAfter(item, "city_plus_ui_use_note_n2");
    } else if (const auto* running = bonuses().getDataByCityPlusType(item.plusId);
               running && running->secondsLeft()) {
        return useAfter(item, "city_plus_ui_use_note");
    }
    bonuses().sendNormalUse(item.plusId, item.itemId, 1);
}

static void buyItem(const BonusItem& item)
{
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "city_plus_ui_buy_note",
         .stands = Stands::Lasts,
         .buttonText = "item_pop_btn_01",
         .cost = priceOf(item),
         .checkGold = true},
        [item] { bonuses().sendGoldUse(item.plusId, item.itemId); });
}

void CCityPlusDetailItemCell::bindController()
{
    ui.localise("m_pTextUse", "m_pTextGet");
    ui.click("m_pButtonOne", [this] { whenAllowed(m_item, useItem); });
    ui.click("m_pButtonTwo", [this] { whenAllowed(m_item, buyItem); });
}

void CCityPlusDetailItemCell::show(const BonusItem& item)
{
    m_item = item;
    const ClientItem* held = ItemManager::singleton().getItemByID(item.itemId);
    const auto* bonus = CCityPlusConfig::singleton().getCityPlusData(item.plusId);
    if (!held || !bonus) return;
    if (auto* icon = ItemCellUI::createItemCell(ui.find(Name<>("m_pLayerItem")))) {
        icon->setItemID(item.itemId);
        icon->setItemCount(held->count);
    }
    ui.text("m_pTextAdd", "city_plus_ui_info_item_name", tr(held->config->NameID));
    ui.text("m_pTextExplanation", "city_plus_ui_info_item_text", ItemManager::getItemDes(item.itemId).text);
    // A longer bonus is not cut short, unless the table lets the new one take its place.
    const auto* buff = CBuffConfig::singleton().getBuff(held->config->Value);
    const auto* running = bonuses().getDataByCityPlusType(item.plusId);
    const bool isUseful = !buff || !running || bonus->Cover || running->secondsLeft() <= buff->Time;
    ui.allow("m_pButtonOne", isUseful);
    ui.allow("m_pButtonTwo", isUseful);
    ui.show("m_pButtonOne", held->count > 0);
    ui.show("m_pButtonTwo", held->count <= 0);
    const int price = priceOf(item);
    const bool isShort = GetMainPlayer()->getValue(kAttrGold) < price;
    ui.text(
        "m_pTextGold", isShort ? "city_plus_ui_info_gold_red" : "city_plus_ui_info_gold",
        getFormatPrice(price));
}

// The screen

void CCityPlusDetail::bindController()
{
    ui.localise("m_pBtnGiftShop");
    ui.click("m_pBtnGiftShop", [] { CGiftPackNewUI::open({}); });
    listen(bonuses().bonusesChanged, [this](int buff) {
        constexpr int64_t kSameSec = 2; // the server counts from when it tells it
        const int64_t endBefore = m_endSec;
        initList();
        const bool isSame = std::abs(m_endSec - endBefore) <= kSameSec;
        if (isSame && !CCityPlusManager::isLeagueBuff(data)) return; // it was another one that changed
        if (ListView* list = m_running.view())
            for (Widget* cell : list->getItems())
                if (auto* running = dynamic_cast<CCityPlusDetailTimeCell*>(cell)) running->flashFor(buff);
    });
}

void CCityPlusDetail::initData(const int&)
{
    follow(*this, [this] { initList(); });
}

std::vector<CityPlusStatus> CCityPlusDetail::getRunning() const // the strongest last
{
    std::vector<CityPlusStatus> running;
    if (!CCityPlusManager::isLeagueBuff(data)) {
        const auto* status = bonuses().getDataByCityPlusType(data);
        if (status && status->secondsLeft()) running.push_back(*status);
        return running;
    }
    for (const auto& [buff, status] : bonuses().getDataByLeagueBuffType(data))
        running.push_back(status);
    std::ranges::stable_sort(running, {}, strengthOf);
    return running;
}

void CCityPlusDetail::addRunning(const CityPlus& bonus)
{
    const auto running = getRunning();
    m_endSec = running.empty() ? 0 : running.back().endSec;
    Refill rows(m_running);
    for (const CityPlusStatus& status : running) {
        const bool isStrongest = running.size() > 1 && &status == &running.back();
        rows.add<CCityPlusDetailTimeCell>(
            status, isStrongest ? std::string("city_plus_note_n1") : bonus.NoteTid, bonus.ShowValue != 0);
    }
    constexpr float kRow = 146; // with the gap to the next one
    ListView *shown = m_running.view(), *items = m_items.view();
    const float more =
        shown ? kRow * float(std::max<size_t>(1, running.size())) - shown->getContentSize().h : 0;
    if (more == 0) return;
    growInWindow(*shown, more);
    if (items) items->forceLayout(); // it makes room where the screen ends
}

void CCityPlusDetail::initList()
{
    const CityPlus* bonus = CCityPlusConfig::singleton().getCityPlusData(data);
    if (!bonus) return;
    ui.text("m_pTextInfo", "city_plus_ui_info_title", tr(bonus->NameTid));
    ui.text("m_pTextPrompt", "city_plus_ui_info_note", tr(bonus->NoteTid));
    addRunning(*bonus);
    ui.show("m_pTextPrompt", m_running.size() == 0);
    Refill items(m_items);
    for (const auto& [item, shop] : bonus->items)
        if (ItemManager::singleton().getItemByID(item) &&
            (shop || ItemManager::singleton().getItemCount(item)))
            items.add<CCityPlusDetailItemCell>(BonusItem{data, item, shop});
}
