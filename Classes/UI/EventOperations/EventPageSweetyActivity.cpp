#include "UI/EventOperations/EventPageSweetyActivity.h"

#include "App/AudioManager.h"
#include "Base/Format.h"
#include "Config/Item.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/PlayerUser.h"
#include "UI/EventOperations/EventPages.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/CBaseUIHelper.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Items/ItemCellUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/MessageBox/SpendGold.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/Tips/CSystemTip.h"

using Kitchen = SweetyActivityManager;

static Kitchen& kitchen()
{
    return Kitchen::singleton();
}

static int findEmptyPlate() // 0: all are laid
{
    for (int plate = 1; plate <= Kitchen::kPlates; ++plate)
        if (kitchen().getDishes(plate).empty()) return plate;
    return 0;
}

void EventPageSweetyActivityItem::show(const Look& look)
{
    const NumberValue item = Kitchen::getItemIDAndNum(look.plate, look.dish);
    const Rewards held = item.id ? Rewards{{RewardInfo::Item, item.id, item.value}} : Rewards();
    showRewards(ui.find(Name<>("m_pNodeProps")), held, {.side = 110, .perLine = 1});
    ui.gray("m_pNodeProps", look.isEaten);
    ui.show("m_pImageCheck", look.isChosen || look.isEaten);
    ui.show("m_pImageSelect", bool(look.tap)); // takes the taps in place of the item
    if (look.tap) ui.click("m_pImageSelect", look.tap);
}

void EventPageSweetyActivityListItem::show(const std::vector<EventPageSweetyActivityItem::Look>& looks)
{
    for (size_t i = 0; i < looks.size() && i < size_t(kRow); ++i) {
        Node* place = ui.find(Name<>(numbered("m_pLayerBaglistback_%d", int(i) + 1)));
        const auto cell =
            place ? makeCell<EventPageSweetyActivityItem>() : Ref<EventPageSweetyActivityItem>();
        if (!cell) continue;
        cell->show(looks[i]);
        place->addChild(Ref<Node>(cell));
    }
}

void EventPageSweetyActivity::bindController()
{
    ui.localise("m_pBtnEatTitle", "m_pBtnFreeRefreshTitle");
    ui.click("m_pBtnTip", [] { CHelpUI::open("active_title_cook"); });
    ui.click("m_pBtnDo", [this] { onBtnDoClick(); });
    ui.click("m_pBtnReturn", [this] { open(0); });
    ui.click("m_pBtnEat", [] {
        if (!kitchen().requestEat()) return CSystemTip::showTid("act_valeda_no_tips1");
        AudioManager::singleton().PlayEffect(9);
    });
    for (const char* button : {"m_pBtnRefreshFree", "m_pBtnRefreshGold"})
        ui.click(button, [] { SweetyActivityMsgBox::open({}); });
    for (int plate = 1; plate <= Kitchen::kPlates; ++plate) {
        ui.click(numbered("panel_add_%d", plate), [this, plate] {
            open(kitchen().isReadyToCooking() ? plate : findEmptyPlate()); // in their order
        });
        ui.localise(numbered("m_pTextAdd_%d", plate));
    }
    listen(kitchen().changed, [this] { follow(); });
    askServer(*this, [this] {
        kitchen().requestInfo();
        if (isNewMeal())
            ui.await<CMSG_DESSERT_ACTION_REWARD_INFO_RETURN>("m_pPanelTextTip"); // or he has chosen
    });
    refreshUI();
}

void EventPageSweetyActivity::open(int plate)
{
    if (m_isCooking) return;
    m_plate = plate;
    m_chosen = kitchen().getDishes(plate);
    m_isLaid = !m_chosen.empty();
    refreshUI();
}

void EventPageSweetyActivity::follow()
{
    if (m_isAsked && kitchen().getStage() == Kitchen::Stage::Eat) cook();
    const bool isLaid = !kitchen().getDishes(m_plate).empty();
    if (isLaid == m_isLaid) return refreshUI();
    open(isLaid ? findEmptyPlate() : m_plate); // on to the next one, or begin anew
}

void EventPageSweetyActivity::cook() // a cloud hides how the plates become desserts
{
    constexpr int kCooks = 99081;
    constexpr float kUnderCloudSec = 1.4f;
    m_isAsked = false, m_isCooking = true;
    ui.showNone("m_pBtnDo", false, "m_pPanelTextTip");
    ui.effect("m_pNodeCloud", kCooks);
    const auto serve = [this](float) {
        m_isCooking = false;
        refreshUI();
    };
    scheduleOnce("cook", serve, kUnderCloudSec);
}

bool EventPageSweetyActivity::isNewMeal() const // nothing is chosen yet
{
    if (m_hasBegun || kitchen().getStage() != Kitchen::Stage::Choose) return false;
    for (int plate = 1; plate <= Kitchen::kPlates; ++plate)
        if (!kitchen().getDishes(plate).empty()) return false;
    return true;
}

void EventPageSweetyActivity::refreshUI()
{
    if (m_isCooking) return;
    const auto round = kitchen().getRound();
    const auto stage = kitchen().getStage();
    const bool chooses = stage == Kitchen::Stage::Choose, eats = stage == Kitchen::Stage::Eat;
    showClock(ui, "m_pTextTime", round, [this] { refreshUI(); });
    const bool isNew = isNewMeal();
    if (!chooses)
        m_hasBegun = eats; // who throws his plates away has read it; after the rest he reads it again
    ui.showNone("m_pPanelTextTip", isNew, "m_pPanelTextTip");
    ui.show("m_pTextUseTip", !isNew);
    ui.show("m_pNodeRedy", chooses && !m_plate && !isNew);
    ui.show("m_pListView_items", !chooses || m_plate);
    ui.show("m_pBtnReturn", chooses && m_plate);
    ui.showNone("m_pBtnDo", chooses, "m_pPanelTextTip");
    ui.show("m_pBtnEat", eats);
    ui.show("m_pTextCoolingTip", stage == Kitchen::Stage::Rest);
    const int gold = kitchen().getReflashGoldNum();
    ui.show("m_pBtnRefreshFree", eats && !gold);
    ui.show("m_pBtnRefreshGold", eats && gold);
    for (const char* button : {"m_pBtnRefreshFree", "m_pBtnRefreshGold"})
        ui.allow(button, round.isRunning());
    const bool isShort = GetMainPlayer()->getValue(kAttrGold) < gold;
    ui.text("m_pTextRefreshGoldNum", costText("event_cost", gold, isShort));
    if (isNew)
        showIntroduction();
    else if (chooses)
        m_plate ? showMenu() : showPlates();
    else
        showDesserts();
}

void EventPageSweetyActivity::showIntroduction()
{
    ui.text("m_pTextTip", "active_title_intro");
    ui.text("m_pTextBtnDo", "active_title_comin");
    ui.allow("m_pBtnDo", kitchen().getRound().isRunning());
}

void EventPageSweetyActivity::showPlates()
{
    for (int plate = 1; plate <= Kitchen::kPlates; ++plate) {
        Rewards dishes;
        for (const int dish : kitchen().getDishes(plate)) {
            const NumberValue item = Kitchen::getItemIDAndNum(plate, dish);
            dishes.push_back({RewardInfo::Item, item.id, item.value});
        }
        ui.text(numbered("m_pText_tray_num%d", plate), "sweety_plate", plate, Kitchen::getRoom(plate));
        ui.show(numbered("m_pTextAdd_%d", plate), dishes.empty());
        Node* food = ui.find(Name<>(numbered("m_pNodeItems_%d", plate)));
        showRewards(food, dishes, {.side = 74, .gap = 6, .perLine = 4, .centred = true});
        if (!food) continue;
        for (const auto& child : food->getChildren()) // a tap on them opens the plate
            if (auto* dish = dynamic_cast<ItemCellUI*>(child.get())) dish->setClickEnabled(false);
    }
    const bool isReady = kitchen().isReadyToCooking();
    ui.text("m_pTextUseTip", isReady ? "active_cook_004" : "active_cook_001");
    ui.text("m_pTextBtnDo", "active_cook_003");
    ui.allow("m_pBtnDo", isReady && kitchen().getRound().isRunning());
}

void EventPageSweetyActivity::fill(const Looks& looks)
{
    m_rows.clear();
    constexpr size_t kRow = EventPageSweetyActivityListItem::kRow;
    for (size_t i = 0; i < looks.size(); i += kRow)
        m_rows.add<EventPageSweetyActivityListItem>(
            Looks(looks.begin() + long(i), looks.begin() + long(std::min(i + kRow, looks.size()))));
}

void EventPageSweetyActivity::showMenu()
{
    Looks menu;
    for (const int dish : kitchen().getMenu(m_plate))
        menu.push_back(
            {m_plate, dish, std::ranges::count(m_chosen, dish) > 0, false, [this, dish] { choose(dish); }});
    fill(menu);
    const int room = Kitchen::getRoom(m_plate);
    ui.text("m_pTextUseTip", "sweety_choose", m_plate, int(m_chosen.size()), room);
    ui.text("m_pTextBtnDo", m_isLaid ? "active_cook_015" : "active_cook_006");
    ui.allow("m_pBtnDo", int(m_chosen.size()) == room && kitchen().getRound().isRunning());
}

void EventPageSweetyActivity::choose(int dish)
{
    if (m_isLaid) return; // it is cleared first
    const bool isChosen = std::erase(m_chosen, dish);
    if (!isChosen && int(m_chosen.size()) < Kitchen::getRoom(m_plate)) m_chosen.push_back(dish);
    refreshUI();
}

void EventPageSweetyActivity::showDesserts()
{
    Looks desserts;
    for (const auto& dessert : kitchen().getDesserts())
        desserts.push_back({dessert.plateId, dessert.rewardId, false, bool(dessert.eaten)});
    fill(desserts);
    const bool rests = kitchen().getStage() == Kitchen::Stage::Rest;
    ui.text("m_pTextUseTip", rests ? "active_cook_023" : "active_cook_013");
    if (rests)
        ui.countdown(
            "m_pTextCoolingTip", "sweety_rest", kitchen().getRestEnd() - SSTimer::getServerTime(),
            [this] { refreshUI(); });
    const NumberValue cost = kitchen().getUseItemAndNum();
    const int owned = ItemManager::singleton().getItemCount(cost.id);
    if (const auto* item = ItemConfig::singleton().getItemInofByID(cost.id))
        ui.image("m_pImageTicket", item->IconFile);
    const std::string tickets = std::to_string(owned) + "/" + std::to_string(cost.value);
    ui.text("m_pTextTicketNum", costText("event_cost", tickets, owned < cost.value));
    ui.allow("m_pBtnEat", kitchen().getRound().isRunning());
}

void EventPageSweetyActivity::onBtnDoClick()
{
    if (isNewMeal()) {
        m_hasBegun = true;
        return refreshUI();
    }
    if (m_plate)
        return m_isLaid ? kitchen().requestResetReward(m_plate)
                        : kitchen().requestSetReward(m_plate, m_chosen);
    CMessageBoxMgr::singleton().showConfirm(
        TwoButtonParam{
            .text = "active_cook_009",
            .stands = [] { return kitchen().isReadyToCooking() && kitchen().getRound().isRunning(); },
            .yesText = "active_cook_011",
            .noText = "active_cook_010"},
        [self = Ref<EventPageSweetyActivity>(this)](eMessageBoxEvent event) {
            if (event != kBoxConfirmed) return;
            self->m_isAsked = true;
            kitchen().requestCooking();
        });
}

// The box

void SweetyActivityMsgBox::bindController()
{
    ui.localise("m_pTextBtnNo", "m_pTextBtnYes");
    ui.click("m_pButtonNo", [this] { closeUI(); });
    ui.click("m_pButtonYes", [this] { onBtnOKClick(); });
}

void SweetyActivityMsgBox::initControls()
{
    follow(*this, [this] { refresh(); });
}

void SweetyActivityMsgBox::refresh()
{
    if (!kitchen().canBeginAnew()) return closeUI(); // it is over meanwhile
    const int cost = kitchen().getReflashGoldNum();
    ui.text("m_pTextTip", cost ? "active_cook_018" : "active_cook_025", cost);
    ui.text("m_pTextOwn", "sweety_gold", getFormatCount(GetMainPlayer()->getValue(kAttrGold)));
}

void SweetyActivityMsgBox::onBtnOKClick()
{
    const int cost = kitchen().getReflashGoldNum();
    closeUI();
    if (GetMainPlayer()->getResValue(kAttrGold) < cost) return CMessageBoxMgr::singleton().buyGold();
    spendGold(cost, [] { kitchen().requestResetAll(); });
}

static const EventPage s_kitchen(Kitchen::kPage, makeWhole<EventPageSweetyActivity>);
