#include "UI/League/CLeagueGiftUI.h"

#include "Config/Client.h"
#include "Config/Shop.h"
#include "Config/Xml/GiftPack.h"
#include "Config/Xml/League.h"
#include "Engine/Core/Random.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "UI/EventOperations/EventOperationsPageAccumulation.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Events/AcitiviRankMarkOrRankUI.h"
#include "UI/Foundation/Events/ActivityMarkBoxPreviewUI.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Page.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/UIManager.h"
#include "UI/Store/CIndependentShopListUI.h"

#include <ranges>

static constexpr int kMostGifts = 300;

static const League_giftXml::Cell* findBox(int level)
{
    const auto* boxes = League_giftXml::singleton().getHeadByIndex(0);
    return boxes ? boxes->getCellByKey(level) : nullptr;
}

// The rows

void LeagueGiftRowUI::bindController()
{
    ui.localise("m_pTextButton");
    ui.click("Button_Receive", [this] { open(); });
}

void LeagueGiftRowUI::show(const SLeagueGiftRow& row)
{
    m_row = row;
    setVisible(!row.isGone);
    ui.allow("Button_Receive", true);
    m_tap = 0;
    m_isOpened = false;
}

void LeagueGiftRowUI::awaitContent()
{
    m_tap = Taps::singleton().last();
    m_openedBefore = leagues().countOpenedBoxes();
}

bool LeagueGiftRowUI::isOpening() const
{
    return m_isOpened || Taps::singleton().isAwaited(m_tap);
}

void LeagueGiftRowUI::open()
{
    if (isOpening()) return;
    awaitContent();
    m_row.box ? leagues().requestOpenEnergyGift(m_row.box)
              : leagues().requestReceiveLeagueGift(m_row.gift.giftId);
}

bool LeagueGiftRowUI::hasJustOpened()
{
    if (!m_tap || m_isOpened) return false;
    m_isOpened = m_row.box
        ? leagues().countOpenedBoxes() != m_openedBefore // the same kind may wait again
        : !std::ranges::count(leagues().getGifts(), m_row.gift.giftId, &LEAGUE_GIFT_DATA::giftId);
    return m_isOpened;
}

void CLeagueGiftUICell::show(const SLeagueGiftRow& row)
{
    LeagueGiftRowUI::show(row);
    const LEAGUE_GIFT_DATA& gift = row.gift;
    const RewardInfo item{RewardInfo::Item, gift.itemId, gift.itemCount};
    showRewards(ui.find(Name<>("m_pImageBag_1")), {item}, {.perLine = 1});
    ui.text("m_pTextName", own, lookOf(item).name);
    constexpr int kLastPack = 999'999;
    const auto* shop = Shop_giftXml::singleton().getCellByKey(gift.giftKind);
    ui.text(
        "m_pTextEnergyGot", shop ? "alliance_gift_energy" : "guild_none",
        getFormatCount(shop ? shop->Power : 0));
    const auto* pack = gift.source <= kLastPack ? CGiftPackConfig::singleton().getInfo(gift.source) : nullptr;
    if (pack)
        ui.text("m_pTextTip", "alliance_gift_from_pack", gift.originName, tr(pack->Tid));
    else if (shop && !shop->Title.empty()) {
        std::vector<TextValue> words{gift.originName};
        for (size_t i = 1; i < shop->Title.size(); ++i)
            words.emplace_back(tr(shop->Title[i]));
        ui.text("m_pTextTip", "guild_text", formatText(shop->Title[0], words));
    } else {
        const std::string id = "alliance_gift_tip_1_" + std::to_string(gift.source);
        const bool isKnown = gift.source > kLastPack && TextConfigManager::singleton().hasConfig(id);
        ui.text("m_pTextTip", isKnown ? id : "alliance_gift_from", gift.originName);
    }
    ui.showLong("m_pTextTip");
}

static Vec2 middleOf(const Node* node)
{
    return node ? node->toWorldSpace({node->getContentSize().w / 2, node->getContentSize().h / 2}) : Vec2();
}

void CLeagueGiftUICell::playEff()
{
    ui.effect("m_pNodeEff", 8120, [from = middleOf(ui.find(Name<>("Image_6")))] {
        if (auto* screen = CLeagueGiftUI::_getDialog()) screen->flyKeyEff(from);
    });
}

void CLeagueGiftUIBoxCell::show(const SLeagueGiftRow& row)
{
    LeagueGiftRowUI::show(row);
    const auto* box = findBox(row.box);
    if (!box) return;
    TextInfo name = FilledText("guild_text", tr(box->Name)).get();
    name.hasColor = true;
    name.color = CClientGlobalConfig::singleton().getQualityInfo(box->PowerLv - 1)->nameTextColor;
    ui.text("m_pTextName", name);
    ui.text("m_pTextTip", own, getFormatCount(box->PowerNum));
    Node* holder = ui.find(Name<>("m_pNodeEffect"));
    if (!holder) return;
    holder->removeAllChildren();
    m_box = make<IEffect>();
    m_box->load("effect/e_ui_gift1_" + std::to_string(box->PowerLv) + ".csb");
    holder->addChild(m_box);
    m_box->PlayAnimation("autoplay", {}, 1);
}

void CLeagueGiftUIBoxCell::playEff()
{
    const auto over = [] {
        if (auto* screen = CLeagueGiftUI::_getDialog()) screen->updatePanel();
    };
    if (!m_box || !m_box->hasAnimation("open")) return over();
    m_box->PlayAnimation("open", {}, 1);
    constexpr float kOpensSec = 1;
    scheduleOnce(
        "open", [over](float) { over(); }, kOpensSec);
}

// The energy

void CLeagueGiftUIDetailCell::bindController()
{
    ui.localise("m_pTextTip");
    follow(*this, [this] {
        const int gifts = leagues().getGiftNum();
        ui.text(
            "m_pTextGiftNum", gifts >= kMostGifts ? "alliance_gift_num_full" : "alliance_gift_num", gifts,
            kMostGifts);
    });
}

void CLeagueGiftUIDetailCell::refresh()
{
    const SLeagueInfo& league = leagues().getLeague();
    const int64_t energy = league.attrValue19;
    const int level = int(league.attrValue20);
    if (const auto* next = findBox(level + 1)) {
        ui.text("m_pTextEnergyNum", own, getFormatCount(energy), getFormatCount(next->PowerNum));
        ui.percent("m_pLoadingBarEnergy", energy, next->PowerNum);
    }
    Node* holder = ui.find(Name<>("m_pNodeEffect"));
    if (!holder || std::exchange(m_level, level) == level) return;
    constexpr int kFirstBox = 8123, kBoxes = 5;
    holder->removeAllChildren();
    if (level < 0 || level >= kBoxes) return;
    if (IEffect* box = IEffect::adorn(kFirstBox + level, holder)) box->stir();
}

Vec2 CLeagueGiftUIDetailCell::getKeyPicWorldPos()
{
    return middleOf(ui.find(Name<>("Image_3")));
}

// The screen

CLeagueGiftUI::CLeagueGiftUI()
    : UniqueDialog({.layout = "ui/alliance_gift.csb", .directClose = true}),
      m_list(
          ui, "m_pPanelList", TallList<LeagueGiftRowUI>::Start::Top,
          {.count = [this] { return m_rows.size(); },
           .layout =
               [this](size_t row) {
                   return m_rows[row].box ? CLeagueGiftUIBoxCell::kLayout : CLeagueGiftUICell::kLayout;
               },
           .show = [this](LeagueGiftRowUI& cell, size_t row) { cell.show(m_rows[row]); },
           .make =
               [](const std::string& layout) {
                   return layout == CLeagueGiftUIBoxCell::kLayout
                       ? Ref<LeagueGiftRowUI>(make<CLeagueGiftUIBoxCell>())
                       : Ref<LeagueGiftRowUI>(make<CLeagueGiftUICell>());
               }}),
      m_tabs(
          ui,
          {{"m_pButton2_1", "m_pTextTitle2_1", "m_pImageBtn2_1", "m_pPanelGift"},
           {"m_pButton2_2", "m_pTextTitle2_2", "m_pImageBtn2_2", "m_pPanelRecharge"}},
          [this](int page) {
              if (page) askServer(*this, [] { leagues().requestLeagueRechargeAction(); });
          })
{
}

void CLeagueGiftUI::bindController()
{
    ui.localise("m_pTextTitle", "Text_AllReceive", "m_pTextNullTip", "m_pTextTitle2_1", "m_pTextTitle2_2");
    ui.click("Btn_Help", [this] { onBtnHelp(); });
    ui.click("m_pButtonAllReceive", [this] { onButtonAllReceive(); });
    listen(leagues().giftsChanged, [this] { onGiftsChanged(); });
    const auto refreshDetail = [this](int) {
        if (m_detail) m_detail->refresh();
    };
    listen(leagues().attributeChanged, refreshDetail);
    listen(leagues().left, [this] { closeUI(); });
}

void CLeagueGiftUI::initControls()
{
    m_detail = addPage<CLeagueGiftUIDetailCell>(ui, "m_pPanelDetail");
    addPage<CLeagueRechargePage>(ui, "m_pPanelRecharge");
    m_tabs.choose(0);
    updatePanel();
}

void CLeagueGiftUI::updatePanel()
{
    std::vector<SLeagueGiftRow> rows;
    for (int i = 0; i < leagues().getEnergyBoxNum(); ++i)
        rows.push_back({.box = leagues().getEnergyBoxIDByIndex(i)});
    for (const LEAGUE_GIFT_DATA& gift : leagues().getGifts())
        rows.push_back({.gift = gift});
    ui.show("m_pTextNullTip", rows.empty());
    keepPlaces(std::move(rows));
    m_list.refresh();
    ui.allow("m_pButtonAllReceive", leagues().getGiftNum() > 0);
    showBadge(ui, "m_pTextNum2_1", leagues().getGiftTipNum());
    if (m_detail) m_detail->refresh();
}

// Who opens one after the other finds the next where it was.
void CLeagueGiftUI::keepPlaces(std::vector<SLeagueGiftRow> rows)
{
    for (SLeagueGiftRow& row : std::views::reverse(m_rows)) { // of equal boxes he has opened the upper one
        const auto now = std::ranges::find_if(rows, [&](const SLeagueGiftRow& each) {
            return each.box == row.box && each.gift.giftId == row.gift.giftId;
        });
        row.isGone = now == rows.end();
        if (!row.isGone) rows.erase(now);
    }
    m_rows.insert(m_rows.end(), rows.begin(), rows.end());
    if (!std::ranges::count(m_rows, true, &SLeagueGiftRow::isGone)) return;
    UIManager::singleton().whenAtRest(*this, [this] {
        const auto isGone = [](const SLeagueGiftRow& row) { return row.isGone; };
        m_list.fold(
            [=, this](size_t row) { return isGone(m_rows[row]); },
            [=, this] {
                std::erase_if(m_rows, isGone);
                m_list.refresh();
            });
    });
}

void CLeagueGiftUI::onGiftsChanged()
{
    std::vector<Ref<LeagueGiftRowUI>> opened;
    bool isOpening = false; // what else has changed may be told before the content
    m_list.forEachCell([&](LeagueGiftRowUI& cell, size_t) {
        isOpening |= cell.isOpening();
        if (cell.hasJustOpened()) opened.emplace_back(&cell);
    });
    if (!isOpening) return updatePanel();
    for (const auto& cell : opened) {
        cell->ui.allow("Button_Receive", false); // no guard: it shows that nothing is left in it
        cell->playEff();
    }
}

void CLeagueGiftUI::flyKeyEff(Vec2 from)
{
    constexpr float kFliesSec = 0.4f;
    IEffect* key = m_detail ? IEffect::createFromID(8121, this) : nullptr;
    if (!key) return updatePanel();
    const Vec2 start = toNodeSpace(from), end = toNodeSpace(m_detail->getKeyPicWorldPos());
    const Vec2 aside{float(randomInt(-239, 239)), 0};
    key->setPosition(start);
    key->runAction(act::sequence(
        act::bezierTo(kFliesSec, {start + aside, end + aside, end}),
        act::call([this] { m_detail->playLoadingBarEff([this] { updatePanel(); }); }), act::removeSelf()));
}

void CLeagueGiftUI::onButtonAllReceive()
{
    const auto* rules = League_giftXml::singleton().getHeadByIndex(0);
    const int needed = rules ? rules->VIP : 1;
    if (GetMainPlayer()->getValue(kAttrVipLevel) >= needed) {
        m_list.forEachCell([](LeagueGiftRowUI& cell, size_t) {
            if (!cell.row().box) cell.awaitContent();
        });
        return leagues().requestReceiveLeagueGift(0);
    }
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"msg_league_gift_require_vip", needed},
         .stands = Stands::Leads,
         .buttonText = "ui_msg_btn_confirm"},
        [] { CIndependentShopListUI::open({kShopVip}); });
}

void CLeagueGiftUI::onBtnHelp() const
{
    if (m_tabs.current() == 0) return callHelpUI("help_alliancegift_text");
    const auto* stages = League_chargeXml::singleton().getHeadByKey(int(leagues().getRecharge().actionId));
    showUniqueDialog<CHelpUI>(
        FilledText("alliance_charge_help_text", stages ? stages->maxup : 0, stages ? stages->maxdown : 0));
}

// Recharges of all members

void CLeagueRechargePage::bindController()
{
    ui.localise("Text_BigReward");
    ui.click("m_pButtonRechargeDes", [] { EventOperationsPointsDesUI::open({}); });
    follow(*this, [this] { refreshUI(); });
}

void CLeagueRechargePage::refreshUI()
{
    const auto& action = leagues().getRecharge();
    const auto* stages = League_chargeXml::singleton().getHeadByKey(int(action.actionId));
    ui.text("m_pTextLevel", own, action.actionId, League_chargeXml::singleton().getDataArr().size());
    ui.text("m_pTextPowerNum", own, getFormatCount(int64_t(action.rechargeScore)));
    for (const char* name : {"m_pTextLevel", "m_pTextPowerNum", "m_pTextTime"})
        ui.show(name, action.actionEndTime); // else nobody has told yet
    RewardSteps steps{int64_t(action.rechargeScore), RewardSteps::kByMail};
    if (stages)
        for (const auto* stage : stages->getDataArr())
            steps.add(stage->Point, stage->DropID);
    m_score.show(steps, [reached = steps.reached()](const RewardStep& step, const BoxLook&) {
        showUniqueDialog<ActivityMarkBoxPreviewUI>({step, reached});
    });
    Refill rows(m_stages);
    for (const RewardStep& step : steps.all())
        rows.add<AcitiviRankMarkOrRankUI>(stepRow(
            step,
            {step.state == RewardStep::Locked ? "alliance_charge_num_2" : "alliance_charge_num_1",
             getFormatCount(step.mark)}));
    const int64_t left = int64_t(action.actionEndTime) - SSTimer::getServerTime();
    ui.countdown("m_pTextTime", "alliance_charge_time", std::max<int64_t>(0, left), {});
}
