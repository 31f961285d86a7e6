/*
 * Lists the offers of one swap event and lets the player take them or go and get what he lacks.
 * The dialog keeps the event's number as its data; it asks the server for the counts, draws at
 * once with what is known, and builds the list anew when the counts or the bag change. A cell
 * looks its offer up by event and exchange and leaves the state to the manager: a swap is a
 * request, and its result comes back through those signals.
 */
#include "UI/Activity/Activity7DaysRewardExchangeUI.h"

#include "Config/Activity.h"
#include "Engine/Widgets/CheckBox.h"
#include "Logic/Activity/CommonExchangeManager.h"
#include "Logic/Bag/ItemManager.h"
#include "UI/Activity/ActivityUI.h"
#include "UI/Activity/EventScreens.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Task/TaskRoute.h"

using Need = CommonExchangeManager::Need;

static CommonExchangeManager& exchanges()
{
    return CommonExchangeManager::singleton();
}

void ActivityRewardExchangeUICell::bindController()
{
    OfferCell::bindController();
    ui.localise("m_pTextGoto");
    ui.click("m_pGotoButton", [this] { goToNeed(); });
    if (auto* bell = ui.find(Name<CheckBox>("m_pNotifyCheckbox")))
        bell->setSelectFunction(
            [this](auto&, bool on) { exchanges().SetExchangeNotify(m_event, m_exchange, on); });
}

void ActivityRewardExchangeUICell::show(int event, int exchange)
{
    // Kept for the bell and the goto button, which read them when they are tapped.
    m_event = event;
    m_exchange = exchange;
    const auto* offer = Imperial_shopXml::singleton().getCellByKey(event, exchange);
    if (!offer) return;
    OfferCell::show(
        {.price = toRewards(offer->SwapOut),
         .goods = toRewards(offer->ExchangeBack),
         .left = exchanges().getMost(event, *offer),
         .buy = [event, exchange](int count) { exchanges().requestSwap(event, exchange, count); },
         .stands = [event] { return exchanges().getRound(event).isRunning(); }});
    // Indexed by the number of the Need, so the order must follow that enum.
    static const char* const kNeeds[] = {
        "", "imperial_shop_exchange_limit_vip", "imperial_shop_exchange_limit_castle",
        "imperial_shop_exchange_limit_championship"};
    const Need need = exchanges().getNeed(*offer).first;
    // An unmet need is shown as it is. Once it is met, getNeed() gives None and the offer's own
    // condition is shown instead, in green. An offer without a condition has no title.
    const auto [condition, level] =
        need == Need::None ? CommonExchangeManager::getCondition(*offer) : exchanges().getNeed(*offer);
    ui.show("m_pTitleLab", condition != Need::None);
    if (condition != Need::None) {
        TextInfo title = FilledText(kNeeds[int(condition)], level).get();
        if (need == Need::None) title.color = {63, 143, 67, 255}, title.hasColor = true; // it is met
        ui.text("m_pTitleLab", title);
    }
    const int left = exchanges().getLeft(event, *offer);
    // ExchangeMax goes before the daily limit: with ExchangeMax 5 and ExchangeDay 2 the text
    // counts against 5, with 0 and 2 against 2 a day.
    const int limit = offer->ExchangeMax > 0 ? offer->ExchangeMax : offer->ExchangeDay;
    const std::string text =
        offer->ExchangeMax > 0 ? "imperial_shop_exchange_num" : "imperial_shop_exchange_day_num";
    ui.show("m_pTextLimit", limit > 0 || need != Need::None);
    if (need == Need::None)
        ui.text("m_pTextLimit", left ? text : text + "_red", left, limit);
    else
        ui.text("m_pTextLimit", "imperial_shop_exchange_no");
    // The two buttons stand in for each other: just one of them shows.
    ui.show("m_pGotoButton", need != Need::None);
    ui.show("m_pBtnExchange", need == Need::None);
    ui.allow("m_pBtnExchange", exchanges().getMost(event, *offer) > 0); // not before the event begins
    if (auto* bell = ui.find(Name<CheckBox>("m_pNotifyCheckbox")))
        bell->setSelected(exchanges().isNoticed(event, exchange));
}

void ActivityRewardExchangeUICell::goToNeed() const
{
    const auto* offer = Imperial_shopXml::singleton().getCellByKey(m_event, m_exchange);
    if (!offer) return;
    enum { kToScreen = 1, kToBuilding = 2, kCastle = 1, kGuideToUpgrade = 7 };
    constexpr int kSeason = 21, kTasks = 2; // a screen, and its page
    switch (exchanges().getNeed(*offer).first) {
    case Need::None: return;
    case Need::Champion:
        // This way returns at once and leaves the dialogs open.
        return void(TaskRoute::go({.skipType = kToScreen, .skipValue = kSeason, .emptyIndex = kTasks}, 0));
    case Need::Vip: ScreenClasses::openOrTell("CVipUI"); break;
    case Need::Castle:
        // If the building could not be reached, the dialogs stay open too.
        if (!TaskRoute::go({.skipType = kToBuilding, .skipValue = kCastle}, kGuideToUpgrade)) return;
    }
    // The cell may go with its dialog, so nothing of it is used from here on. It can also be shown
    // outside this dialog, hence the check for null.
    if (auto* stall = Activity7DaysRewardExchangeUI::_getDialog()) stall->closeUI();
    if (auto* list = ActivityUI::_getDialog()) list->closeUI();
}

void Activity7DaysRewardExchangeUI::bindController()
{
    ui.click("m_pHelpBtn", [] { callHelpUI("imperial_shop_help"); });
    // The signal names its event; changes of others do not matter here.
    listen(exchanges().changed, [this](int event) {
        if (event == data) refresh();
    });
    // What can be afforded depends on the bag.
    listen(ItemManager::singleton().itemsChanged, [this](auto&, auto&) { refresh(); });
}

void Activity7DaysRewardExchangeUI::initData(const int&)
{
    askServer(*this, [this] { exchanges().requestCounts(data); });
    refresh();
}

void Activity7DaysRewardExchangeUI::refresh()
{
    const auto round = exchanges().getRound(data);
    if (!round.isSeen()) return closeAsOver(*this, round);
    showClock(ui, "m_pLeftTimeLab", round, [this] { refresh(); });
    if (const auto* row = CActivityIconConfig::singleton().getActivityCfgInfo(unsigned(data))) {
        ui.text("m_pTitleLab", row->NameTid);
        ui.image("m_pActivityImage", row->Image);
    }
    m_offers.clear();
    for (const auto* offer : exchanges().getOffers(data))
        m_offers.add<ActivityRewardExchangeUICell>(data, offer->Exchange);
}

static const EventScreen s_exchange(
    [](unsigned event) { return exchanges().isOwn(event); },
    [](unsigned event) { showUniqueDialog<Activity7DaysRewardExchangeUI>(int(event)); });
