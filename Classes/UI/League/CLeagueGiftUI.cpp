#include "UI/League/CLeagueGiftUI.h"

#include "Config/Shop.h"
#include "Config/Xml/GiftPack.h"
#include "Config/Xml/League.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "UI/EventOperations/EventOperationsPageAccumulation.h"
#include "UI/Foundation/Events/AcitiviRankMarkOrRankUI.h"
#include "UI/Foundation/Events/ActivityMarkBoxPreviewUI.h"
#include "UI/Foundation/Events/OffUntilAnswered.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/KnownScreens.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Page.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Store/CVipUI.h"

static LeagueDataManager& leagues()
{
    return LeagueDataManager::singleton();
}
static constexpr int kMostGifts = 300;

static const League_giftXml::Cell* findBox(int level)
{
    const auto* boxes = League_giftXml::singleton().getHeadByIndex(0);
    return boxes ? boxes->getCellByKey(level) : nullptr;
}

// A gift

void CLeagueGiftUICell::bindController()
{
    ui.localise("m_pTextButton");
    ui.click("Button_Receive", [this] {
        offUntilAnswered(*this, "Button_Receive");
        m_row.box ? leagues().requestOpenEnergyGift(m_row.box)
                  : leagues().requestReceiveLeagueGift(m_row.gift.giftId);
    });
}

void CLeagueGiftUICell::show(const SLeagueGiftRow& row, int)
{
    m_row = row;
    ui.allow("Button_Receive", true);
    ui.show("Image_6", row.box);
    ui.show("m_pImageBag_1", !row.box);
    row.box ? showBox() : showGift();
}

void CLeagueGiftUICell::showBox()
{
    const auto* box = findBox(m_row.box);
    if (!box) return;
    ui.image("Image_6", "league/chest_" + std::to_string(std::clamp(m_row.box, 1, 5)));
    ui.text("m_pTextName", own, tr(box->Name));
    ui.text("m_pTextTip", "alliance_gift_box", getFormatCount(box->PowerNum));
    ui.plain("m_pTextEnergyGot", "");
}

void CLeagueGiftUICell::showGift()
{
    const LEAGUE_GIFT_DATA& gift = m_row.gift;
    const RewardInfo item{RewardInfo::Item, gift.itemId, gift.itemCount};
    showRewards(ui.find(Name<>("m_pImageBag_1")), {item}, {.perLine = 1});
    ui.text("m_pTextName", own, lookOf(item).name);
    constexpr int kLastPack = 999'999;
    const auto* shop = Shop_giftXml::singleton().getCellByKey(gift.giftKind);
    ui.text("m_pTextEnergyGot", shop ? "alliance_gift_energy" : "guild_none", shop ? shop->Power : 0);
    const auto* pack = gift.source <= kLastPack ? CGiftPackConfig::singleton().getInfo(gift.source) : nullptr;
    if (pack)
        ui.text("m_pTextTip", "alliance_gift_from_pack", gift.originName, tr(pack->Tid));
    else if (shop && !shop->Title.empty())
        ui.text(
            "m_pTextTip", "guild_text",
            tr(shop->Title[0], gift.originName, shop->Title.size() > 1 ? tr(shop->Title[1]) : ""));
    else
        ui.text("m_pTextTip", "alliance_gift_from", gift.originName);
    ui.showLong("m_pTextTip");
}

// The screen

void CLeagueGiftUI::bindController()
{
    ui.localise(
        "m_pTextTitle", "Text_AllReceive", "m_pTextNullTip", "m_pTextTitle2_1", "m_pTextTitle2_2",
        "m_pTextTip");
    ui.click("Btn_Help", [this] { onBtnHelp(); });
    ui.click("m_pButtonAllReceive", [this] { onButtonAllReceive(); });
    listen(leagues().giftsChanged, [this] { updatePanel(); });
    listen(leagues().attributeChanged, [this](int) { updateEnergy(); });
    listen(leagues().left, [this] { closeUI(); });
}

void CLeagueGiftUI::initControls()
{
    addPage<CLeagueRechargePage>(ui, "m_pPanelRecharge");
    m_tabs.choose(0);
    updatePanel();
    updateEnergy();
    leagues().requestLeagueRechargeAction();
}

void CLeagueGiftUI::updatePanel()
{
    std::vector<SLeagueGiftRow> rows;
    for (int i = 0; i < leagues().getEnergyBoxNum(); ++i)
        rows.push_back({.box = leagues().getEnergyBoxIDByIndex(i)});
    for (const LEAGUE_GIFT_DATA& gift : leagues().getGifts())
        rows.push_back({.gift = gift});
    ui.show("m_pTextNullTip", rows.empty());
    m_gifts.fill(std::move(rows));
    const int gifts = leagues().getGiftNum();
    ui.allow("m_pButtonAllReceive", gifts > 0);
    ui.text(
        "m_pTextGiftNum", gifts >= kMostGifts ? "alliance_gift_num_full" : "alliance_gift_num", gifts,
        kMostGifts);
}

void CLeagueGiftUI::updateEnergy()
{
    const SLeagueInfo& league = leagues().getLeague();
    const int64_t energy = league.attrValue19, level = league.attrValue20;
    ui.image("m_pImageBox", "league/chest_" + std::to_string(std::clamp<int64_t>(level + 1, 1, 5)));
    const auto* next = findBox(int(level) + 1);
    if (!next) return;
    ui.text("m_pTextEnergyNum", own, getFormatCount(energy), getFormatCount(next->PowerNum));
    ui.percent("m_pLoadingBarEnergy", energy, next->PowerNum);
}

void CLeagueGiftUI::onButtonAllReceive()
{
    const auto* rules = League_giftXml::singleton().getHeadByIndex(0);
    const int needed = rules ? rules->VIP : 1;
    if (GetMainPlayer()->getValue(kAttrVipLevel) >= needed) return leagues().requestReceiveLeagueGift(0);
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"msg_league_gift_require_vip", needed}, .buttonText = "ui_msg_btn_confirm"},
        [] { CVipUI::open({}); });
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
    listen(leagues().rechargeChanged, [this] { refreshUI(); });
}

void CLeagueRechargePage::refreshUI()
{
    const auto& action = leagues().getRecharge();
    const auto* stages = League_chargeXml::singleton().getHeadByKey(int(action.actionId));
    if (!stages) return;
    ui.text("m_pTextLevel", own, action.actionId, League_chargeXml::singleton().getDataArr().size());
    ui.text("m_pTextPowerNum", own, getFormatCount(int64_t(action.rechargeScore)));
    RewardSteps steps{int64_t(action.rechargeScore), RewardSteps::kByMail};
    for (const auto* stage : stages->getDataArr())
        steps.add(stage->Point, stage->DropID);
    m_score.show(steps, [steps](int step) {
        showUniqueDialog<ActivityMarkBoxPreviewUI>({steps.all()[size_t(step)], steps.reached()});
    });
    m_stages.clear();
    for (const RewardStep& step : steps.all())
        m_stages.add<AcitiviRankMarkOrRankUI>(
            stepRow(step, {"alliance_charge_num_1", getFormatCount(step.mark)}));
    const int64_t left = int64_t(action.actionEndTime) - SSTimer::getServerTime();
    ui.countdown("m_pTextTime", "alliance_charge_time", std::max<int64_t>(0, left), {});
}
