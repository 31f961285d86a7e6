#include "UI/EventShop/EventPageDailyRecharge.h"

#include "App/CSystemEnvironment.h"
#include "Base/Format.h"
#include "Config/Client.h"
#include "Config/Xml/DailyRecharge.h"
#include "Config/Xml/Recharge.h"
#include "Logic/Store/CNoviceRechargeManager.h"
#include "Logic/Store/CProductManager.h"
#include "Logic/Store/CRechargeSignManager.h"
#include "Logic/Store/DailyRechargeManager.h"
#include "UI/EventOperations/EventPages.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Hero/HeroIntroductionUI.h"
#include "UI/MainUI/HudButtons.h"
#include "UI/Store/CGiftPackNewUI.h"
#include "UI/Store/PackContents.h"

namespace {
class RechargeBoxCell final : public CellTemplate {
public:
    RechargeBoxCell() : CellTemplate("ui/event_operations_page_daily_recharge_cell.csb") {}
    void show(int day, const RechargeDay& what)
    {
        number = day;
        const bool isTaken = what.state == RechargeDay::Taken, isReady = what.state == RechargeDay::Ready;
        if (what.isFinal)
            ui.text("m_pTextDay", "recharge_all_days");
        else
            ui.text("m_pTextDay", own, day);
        const std::string& box = isTaken ? what.openBox : what.box;
        ui.image(
            "m_pImgBox",
            !box.empty()       ? box
                : isTaken      ? "icons/chest_open.png"
                : what.isFinal ? "league/chest_4.png"
                               : "icons/chest.png");
        ui.gray("m_pImgBox", what.state == RechargeDay::Missed);
        ui.show("m_pImgBgLight", isReady);
        ui.show("m_pImgLock", what.state == RechargeDay::Later && !what.isNext);
        ui.show("m_pImgRight", isTaken);
    }
    void setSelected(bool selected) { ui.show("m_pImgSelect", selected); }
    int number = 0;
};

class RechargePointCell final : public IBaseUIComponent {
public:
    RechargePointCell() : IBaseUIComponent("ui/event_operations_recharge_point.csb") {}
    void show(const Recharge_pointXml::Cell* row, int index)
    {
        ui.show("m_pImageBg", index % 2 == 0);
        const std::string price = CProductManager::singleton().getPriceText(row->Code);
        ui.plain("m_pTextPrice", price.empty() ? tr("package_no_price") : price);
        ui.text("m_pTextNum", "recharge_points", getFormatCount(row->Point));
    }
};
} // namespace

RechargeDaysView::RechargeDaysView(Controls& ui, SRechargeEvent event)
    : m_ui(ui),
      m_event(std::move(event)),
      m_boxes(ui, "m_pListView"),
      m_rewards(ui, "m_pListViewAll")
{
    ui.whenBound([this] {
        m_ui.localise("Text_Completed", "Text_UnBegin", "Text_End", "m_pBtnReceive", "m_pBtnGoTo");
        m_ui.text("m_pTextTitle", m_event.eachDay.empty() ? m_event.titleId : "recharge_each_day");
        m_ui.show("m_pButtonDetail", m_event.hero);
        m_ui.click("m_pButtonDetail", [hero = m_event.hero] { HeroIntroductionUI::open(hero); });
        m_ui.click("m_pBtnReceive", [this] { m_event.take(m_day); });
        m_ui.click("m_pBtnGoTo", [group = m_event.packs] {
            const auto offered = group ? packs().getPackagesOfPage(group) : std::vector<int>();
            CGiftPackNewUI::open({.pack = offered.empty() ? 0 : offered[0]});
        });
        m_ui.click("m_pBtnHelpInfo", [] { EventPageDailyRechargeHelpUI::open({}); });
        if (!m_event.text.empty()) addText();
    });
}

void RechargeDaysView::addText() // the goods make room for it
{
    Node* place = m_ui.find(Name<>("m_pNodeText"));
    const auto text = place ? makeCell<IBaseUIComponent>(m_event.text.c_str()) : Ref<IBaseUIComponent>();
    if (!text) return;
    const Size size = text->getContentSize();
    text->ui.localise("Text_Tip");
    text->setPosition({-size.w, -size.h});
    place->addChild(text);
    if (ListView* list = m_rewards.view()) {
        list->setContentSize({list->getContentSize().w, list->getContentSize().h - size.h});
        list->setPosition(
            {list->getPosition().x, list->getPosition().y + size.h * (1 - list->getAnchorPoint().y)});
    }
}

void RechargeDaysView::refreshUI()
{
    const RechargeDays days = m_event.days();
    bool hasToday = false;
    if (m_event.today) {
        const auto [bought, asked] = m_event.today();
        hasToday = bought >= asked;
        m_ui.show("m_pTextToday");
        m_ui.text(
            "m_pTextToday", hasToday ? "ui_recharge_info_get_new" : "ui_recharge_info_new",
            getFormatCount(bought), getFormatCount(asked));
    }
    showRewards(m_ui.find(Name<>("m_pPanelEachDay")), toRewards(m_event.eachDay), {.side = 60});
    m_ui.show("m_pImgRight", hasToday);
    m_boxes.clear();
    int first = 0, next = 0, last = 1; // to take, to go on with, that has come
    for (int number = 1; const RechargeDay& day : days) {
        if (auto* cell = m_boxes.add<RechargeBoxCell>(number, day))
            cell->setClickFunction([this, number](Widget&) { choose(number); });
        if (!first && day.state == RechargeDay::Ready) first = number;
        if (!next && day.state == RechargeDay::Open) next = number;
        if (day.state != RechargeDay::Later) last = number;
        ++number;
    }
    if (m_event.round) showClock(m_ui, "m_pTextLeftTime", m_event.round(), [this] { refreshUI(); });
    const bool isKnown = m_day && size_t(m_day) <= days.size();
    const bool stays = isKnown && !(m_event.movesOn && days[size_t(m_day) - 1].state == RechargeDay::Taken);
    const int before = m_day;
    choose(stays ? m_day : first ? first : next ? next : days.empty() ? 0 : last);
    if (m_day == before) return;
    constexpr int kSeenBefore = 3;
    m_boxes.scrollBy(-float(m_boxes.size()));
    m_boxes.scrollBy(float(m_day - 1 - kSeenBefore));
}

void RechargeDaysView::choose(int day)
{
    m_day = day;
    if (const ListView* list = m_boxes.view())
        for (Widget* item : list->getItems())
            if (auto* cell = dynamic_cast<RechargeBoxCell*>(item)) cell->setSelected(cell->number == day);
    const RechargeDays days = m_event.days();
    if (day < 1 || size_t(day) > days.size()) return;
    showDay(days[size_t(day) - 1]);
    if (m_event.chosen) m_event.chosen(m_ui, day);
}

void RechargeDaysView::showDay(const RechargeDay& day)
{
    const bool isOpen = day.state == RechargeDay::Open;
    m_ui.text("m_pTextPointTip", "daily_recharge_target", m_day, getFormatCount(day.needed));
    m_ui.show("m_pTextPointTip", day.needed);
    m_ui.text(
        "m_pTextProgress", own, getFormatCount(std::min(day.points, day.needed)), getFormatCount(day.needed));
    m_ui.percent("m_pLoadingBar", day.points, day.needed);
    m_ui.show("m_pPanelProgress", day.needed);
    const Rewards rewards = toRewards(day.rewards);
    m_rewards.fill<CGiftPackDetailCell>(std::vector<SPackLine>(rewards.begin(), rewards.end()));
    const bool isReady = day.state == RechargeDay::Ready;
    m_ui.show("m_pBtnReceive", isReady);
    m_ui.show("m_pNodeGlow", isReady);
    constexpr int kGlow = 14208;
    Node* behind = isReady ? m_ui.find(Name<>("m_pNodeGlow")) : nullptr;
    if (behind && behind->getChildren().empty()) IEffect::adorn(kGlow, behind);
    m_ui.show("m_pBtnGoTo", isOpen);
    m_ui.show("m_pPanelUnBegin", day.state == RechargeDay::Later);
    m_ui.show("m_pPanelEnd", day.state == RechargeDay::Missed);
    m_ui.show("m_pPanelCompleted", day.state == RechargeDay::Taken);
}

void EventPageDailyRecharge::bindController()
{
    listen(m_changed, [this] { m_view.refreshUI(); });
    m_view.refreshUI();
}

void EventPageDailyRechargeHelpUI::initData(const std::string& textId)
{
    if (!textId.empty()) ui.text("m_pTextInfo", textId);
    m_points.fill<RechargePointCell>(Recharge_pointXml::singleton().getDataArr());
}

// The events

template <int type>
static void showBackground(Controls& ui, int)
{
    for (const auto* event : Daily_rechargeXml::singleton().getDataArr())
        if (event->TypeID == type) return ui.image("m_pImgBg", event->BG);
}

template <int type>
static Ref<IBaseUIComponent> makeDaily()
{
    auto& manager = DailyRechargeManager::singleton();
    return makeCell<EventPageDailyRecharge>(SRechargeEvent{
        .titleId = type == DailyRechargeManager::NewServer ? "w_hub_31" : "w_hub_32",
        .changed = manager.changed,
        .days = [&manager] { return manager.getDays(type); },
        .take = [&manager](int day) { manager.requestDailyRechargeAward(type, day); },
        .round = [&manager] { return manager.getRound(type); },
        .chosen = showBackground<type>});
}

static Ref<IBaseUIComponent> makeSign()
{
    auto& manager = CRechargeSignManager::singleton();
    return makeCell<EventPageDailyRecharge>(SRechargeEvent{
        .titleId = "w_hub_4",
        .changed = manager.changed,
        .days = [&manager] { return manager.getDays(); },
        .take = [&manager](int day) { manager.requestReceiveRewardByID(day); },
        .round = [&manager] { return manager.getRound(); },
        .eachDay = CRechargeSignManager::getEachDayRewards(),
        .today = [&manager] { return std::pair(manager.getTodayRecharge(), manager.getDailyTarget()); },
        .hero = CRechargeSignManager::getHeroID(),
        .text = CClientGlobalConfig::singleton().getRechargeTextCsbPath(
            CSystemEnvironment::singleton().getCurLanguage())});
}

static const EventPage s_newServer(31, makeDaily<DailyRechargeManager::NewServer>),
    s_daily(32, makeDaily<DailyRechargeManager::Everybody>), s_sign(CRechargeSignManager::kPage, makeSign);

// Its picture, and what its goods cost in the shop.
static void showNoviceDay(Controls& ui, int day)
{
    const auto* row = Recharge_rewardXml::singleton().getCellByKey(day);
    if (!row) return;
    ui.image("m_pImageBg", row->RechargeImage);
    ui.image("m_pSpriteText", tr(row->RechargeText));
    const auto worth = CProductManager::singleton().getSum(row->ValueNumText);
    ui.show("m_pTextValue", !worth.price.empty());
    ui.text("m_pTextValue", "seven_recharge_text_reward", worth.price, worth.currency);
}

static SRechargeEvent noviceEvent()
{
    constexpr int kPacks = 15;
    auto& manager = CNoviceRechargeManager::singleton();
    return {
        .titleId = "novice_recharge_title",
        .changed = manager.changed,
        .days = [] { return CNoviceRechargeManager::getDays(); },
        .take = [&manager](int day) { manager.requestReceiveRewardByID(day); },
        .chosen = showNoviceDay,
        .packs = kPacks,
        .movesOn = true};
}

NoviceRechargeUI::NoviceRechargeUI()
    : UniqueDialog({.layout = "ui/event_novice_recharge.csb", .directClose = true}),
      m_view(ui, noviceEvent())
{
}

void NoviceRechargeUI::bindController()
{
    ui.localise("m_pTextInfo");
    listen(CNoviceRechargeManager::singleton().changed, [this] { m_view.refreshUI(); });
    m_view.refreshUI();
}

static const HudButton s_novice(
    "m_pLayerBtn_day7", [] { return CNoviceRechargeManager::isActive(); },
    [] { NoviceRechargeUI::open({}); });
static const HudLook s_noviceLook("m_pImageDay7", "m_pText_day7_title", []() -> HudLook::Look {
    const int done = CNoviceRechargeManager::getCompleteDay();
    const auto* row = Recharge_rewardXml::singleton().getCellByKey(done + 1);
    return {row ? row->Icon : "", done ? "seven_recharge_text_4" : "seven_recharge_text_3"};
});
static const HudBadge s_noviceBoxes("m_pTextTipDay7", [] {
    const auto days = CNoviceRechargeManager::getDays();
    return int(std::ranges::count(days, RechargeDay::Ready, &RechargeDay::state));
});
