#include "UI/Building/CItemSpeedUpUI.h"

#include "Base/DateTime.h"
#include "Config/Item.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Store/CGiftPackManager.h"
#include "UI/Building/SpeedUpQueue.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/Items/ItemCellUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"

static constexpr int kForAll = 1; // the subtype of items for every kind of work

static int64_t secondsOf(int item)
{
    const ClientItem* known = ItemManager::singleton().getItemByID(item);
    return known ? known->config->Value : 0;
}

// CItemSpeedUpCell

void CItemSpeedUpCell::show(int item)
{
    m_item = item;
    m_icon = ItemCellUI::createItemCell(ui.find(Name<>{"m_pImageBag_1"}));
    if (m_icon) {
        m_icon->setItemID(item);
        m_icon->setClickedFun([](int id, int) {
            if (auto* screen = CItemSpeedUpUI::_getDialog()) screen->onClickItem(id);
        });
        m_icon->setClickEnabled(true);
    }
    if (const ClientItem* known = ItemManager::singleton().getItemByID(item))
        ui.text("m_pText_1", "build_use_item_name", tr(known->config->NameID));
    if (Text* name = ui.find(Name<Text>{"m_pText_1"})) name->setTextArea(name->getContentSize());
}

void CItemSpeedUpCell::setSelected(int item)
{
    if (m_icon) m_icon->setSelected(item == m_item);
}

// CItemSpeedUpUI

void CItemSpeedUpUI::bindController()
{
    ui.localise("m_pTextItemcheck", "m_pTextItemcheck2", "m_pTextGoldcheck");
    ui.click("m_pBtnItemcheck", [this] { onUsedItemButtonClicked(); });
    ui.click("m_pBtnItemcheck2", [this] { onUsedItemButtonClicked(); });
    ui.click("m_pBtnGoldcheck", [this] { onUsedGoldButtonClicked(); });
    constexpr float kTurned = 3; // items
    ui.click("m_pBtnLeft", [this] { m_items.scrollBy(-kTurned); });
    ui.click("m_pBtnRight", [this] { m_items.scrollBy(kTurned); });
    if (ListView* list = m_items.view())
        list->setScrollFunction([this](ScrollView&, ScrollEvent) { updateScrollBtn(); });
    listen(ItemManager::singleton().itemsChanged, [this](auto&, auto&) { updateUI(); });
    listen(CGiftPackManager::singleton().changed, [this] { m_packages.initPackageTable(data.kind); });
}

static std::function<RunningJob()> jobOf(const SpeedUpTarget& target)
{
    return [target] { return findSpeedUpQueue(target.kind)->job(target.position); };
}

const SpeedUpQueue* CItemSpeedUpUI::queue() const
{
    return findSpeedUpQueue(data.kind);
}

void CItemSpeedUpUI::getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found)
{
    const ListView* list = m_items.view();
    const bool isNumber = name.find_first_not_of("0123456789") == std::string::npos;
    if (!list || !isNumber) return IUniqueDialog::getWidgetAsync(name, found);
    const auto items = list->getItems();
    found(items.empty() ? nullptr : items[0]); // whichever is meant: they are in order of use
}

void CItemSpeedUpUI::initData(const SpeedUpTarget&)
{
    m_item = 0;
    const auto* row = CItemSpeedUpConfigManager::singleton().getInfo(data.kind);
    if (!queue() || !row) return closeUI();
    if (heldItems().empty()) {
        CSystemTip::showTid("no_speed_item_to_use");
        return closeUI();
    }
    const std::string who = queue()->who ? queue()->who(data.position) : "";
    ui.text("m_pTextinfo", who.empty() ? row->TitleTid : "speed_item_title_soldier", who);
    ui.show("panel_btn_two", queue()->payGold);
    ui.show("panel_btn_one", !queue()->payGold);
    updateUI();
    schedule(
        "queue", [this](float) { followTime(); }, 0.5f);
}

void CItemSpeedUpUI::onClose() // with what it asks
{
    if (auto* question = ItemSpeedTips::_getDialog()) question->closeUI();
}

std::vector<int> CItemSpeedUpUI::heldItems() const
{
    const auto* row = CItemSpeedUpConfigManager::singleton().getInfo(data.kind);
    std::vector<int> held;
    if (row) held = row->ItemId;
    std::erase_if(held, [](int item) { return !ItemManager::singleton().isHaveItem(item); });
    return held;
}

bool CItemSpeedUpUI::isFree() const
{
    return queue() && queue()->finishFree && !queue()->secondsToPay(data.position);
}

void CItemSpeedUpUI::followTime() // whoever shortened the work, or ended it
{
    const RunningJob job = queue()->job(data.position);
    if (!job.secondsLeft()) return closeUI();
    if (job.endSec != m_endSec || isFree() != m_isFree) return updateUI();
    if (queue()->payGold) showGold(ui, "text_gold_pay", queue()->gold(data.position));
}

void CItemSpeedUpUI::updateUI()
{
    if (!queue()) return;
    const RunningJob job = queue()->job(data.position);
    const std::vector<int> items = heldItems();
    if (!job.secondsLeft() || items.empty()) return closeUI();
    m_endSec = job.endSec;
    m_isFree = isFree();
    m_packages.initPackageTable(data.kind);
    if (queue()->payGold) showGold(ui, "text_gold_pay", queue()->gold(data.position));
    const int64_t freeSec = job.secondsLeft() - queue()->secondsToPay(data.position);
    const char* text = queue()->finishFree ? "build_use_item_text" : "build_use_item_text2";
    showJob(ui, "m_pLoadingBar", "m_pTextTime", text, {job.endSec - freeSec, job.totalSec});
    m_items.fill<CItemSpeedUpCell>(items);
    updateScrollBtn();
    if (m_isFree) {
        for (const char* label : {"m_pTextItemcheck", "m_pTextItemcheck2"})
            ui.text(label, "build_use_item_free");
        ui.text("m_pTextTime", "build_use_item_free");
        ui.hide("m_pLayerItemuselist");
        m_item = 0;
        if (auto* question = ItemSpeedTips::_getDialog()) question->closeUI();
        return;
    }
    const int usual = usualItem();
    const bool isThere = m_item && ItemManager::singleton().isHaveItem(m_item);
    const bool isWaste = secondsOf(m_item) > queue()->secondsToPay(data.position); // since others were used
    if (isThere && (!isWaste || !usual)) {
        const int64_t chosen = m_count.amount();
        onClickItem(m_item);
        m_count.set(std::min(chosen, m_count.amount()));
        return;
    }
    onClickItem(usual);
    bringIntoView(size_t(std::ranges::find(items, usual) - items.begin()));
}

void CItemSpeedUpUI::bringIntoView(size_t item)
{
    ListView* list = m_items.view();
    if (!list || item >= m_items.size()) return;
    list->forceLayout();
    const Widget& cell = *list->getItems()[item];
    const float left = list->toNodeSpace(cell.toWorldSpace({})).x;
    const float most = list->getContentSize().w - cell.getContentSize().w;
    list->setOffset(list->getOffset() + Vec2{std::clamp(left, 0.f, std::max(0.f, most)) - left, 0});
}

void CItemSpeedUpUI::updateScrollBtn() // they lead to what can't be seen
{
    constexpr float kSeen = 1; // less is nothing
    const List::Hidden hidden = m_items.hidden();
    ui.show("m_pBtnLeft", hidden.before > kSeen);
    ui.show("m_pBtnRight", hidden.after > kSeen);
}

// The longest that wastes nothing, of those for all kinds of work only if no other does
int CItemSpeedUpUI::usualItem() const
{
    const int64_t left = queue()->secondsToPay(data.position);
    const auto longest = [&](bool forAll) {
        int best = 0;
        for (const int item : heldItems()) {
            const bool isForAll = ItemManager::singleton().getItemByID(item)->config->SubType == kForAll;
            if (isForAll == forAll && secondsOf(item) <= left && secondsOf(item) >= secondsOf(best))
                best = item;
        }
        return best;
    };
    const int usual = longest(false);
    return usual ? usual : longest(true);
}

void CItemSpeedUpUI::onClickItem(int item)
{
    m_item = item;
    const int64_t held = ItemManager::singleton().getItemCount(item), each = secondsOf(item);
    const int64_t left = queue()->secondsToPay(data.position);
    const bool canUse = held > 0 && each > 0 && left > 0;
    ui.show("m_pLayerItemuselist", canUse);
    if (ListView* list = m_items.view())
        for (Widget* cell : list->getItems())
            if (auto* known = dynamic_cast<CItemSpeedUpCell*>(cell)) known->setSelected(item);
    if (!canUse) return;
    const int64_t most = std::min(held, (left + each - 1) / each);
    m_count.setRange(1, most);
    m_count.set(std::clamp<int64_t>(left / each, 1, held));
    ui.text("m_pTextItemcount", own, most);
    updateItemsTime();
}

void CItemSpeedUpUI::updateItemsTime()
{
    ui.text("m_pTextItemTime", own, FormatTimeString(secondsOf(m_item) * m_count.amount(), 4));
}

void CItemSpeedUpUI::onUsedItemButtonClicked()
{
    if (isFree()) {
        queue()->finishFree(data.position);
        return closeUI();
    }
    if (!m_item || m_count.amount() < 1) return CSystemTip::showTid("speed_up_no_select_item");
    const int item = m_item, count = int(m_count.amount());
    const int64_t saved = secondsOf(item) * count, left = queue()->job(data.position).secondsLeft();
    if (saved <= queue()->secondsToPay(data.position)) return clickItemIdCount(item, count);
    if (queue()->finishFree) {
        showUniqueDialog<ItemSpeedTips>({data, item, count, std::max<int64_t>(0, left - saved)});
        return;
    }
    const auto* row = CItemSpeedUpConfigManager::singleton().getInfo(data.kind);
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {row->TextTid, {}}, .stands = whileAsLong(jobOf(data))}, [item, count] {
            auto* screen = _getDialog();
            if (screen) screen->clickItemIdCount(item, count);
        });
}

void CItemSpeedUpUI::clickItemIdCount(int item, int count)
{
    queue()->useItems(data.position, item, count);
}

void CItemSpeedUpUI::onUsedGoldButtonClicked()
{
    if (isFree()) return onUsedItemButtonClicked();
    const auto pay = [target = data] {
        findSpeedUpQueue(target.kind)->payGold(target.position);
        if (auto* screen = _getDialog()) screen->closeUI();
    };
    const int64_t left = queue()->job(data.position).secondsLeft();
    askToFinishForGold(
        [target = data] { return findSpeedUpQueue(target.kind)->gold(target.position); }, jobOf(data), pay,
        left - queue()->secondsToPay(data.position));
}

// ItemSpeedTips

void ItemSpeedTips::bindController()
{
    ui.localise("m_pButtonConfirm", "m_pTextRemainTime1", "m_pTextFreeTime1", "m_pTextContent");
    ui.click("m_pButtonConfirm", [this] {
        if (isOver(m_stands)) return closeUI();
        if (auto* screen = CItemSpeedUpUI::_getDialog()) screen->clickItemIdCount(data.item, data.count);
        closeUI();
    });
}

void ItemSpeedTips::initData(const SpeedUpWaste&)
{
    m_stands = whileAsLong(jobOf(data.target));
    closeWhenOver(ui, m_stands, [this] { closeUI(); });
    ui.text("m_pTextRemainTime2", own, FormatTimeString(data.leftSec, 3));
    ui.text("m_pTextFreeTime2", own, FormatTimeString(GetMainPlayer()->getBuildingFreeTime(), 3));
}
