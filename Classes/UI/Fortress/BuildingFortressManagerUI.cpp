#include "UI/Fortress/BuildingFortressManagerUI.h"

#include "Base/Plausible.h"
#include "Config/Client.h"
#include "Config/MarkupText.h"
#include "Config/Xml/Village.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CBuildingFortressManager.h"
#include "Logic/City/CCityPlusManager.h"
#include "UI/City/NewCityMapUI.h"
#include "UI/Fortress/BuildingFortressEventUI.h"
#include "UI/Fortress/BuildingFortressLvUpUI.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Texts/WrappedText.h"
#include "UI/Mail/CMailBattleDetailUI.h"

static constexpr int kMustFight = 1; // a hold's people: it is theirs, but somebody has to fight for it

static std::vector<const CMainCityBuilding*> ownHolds() // in the order of the table
{
    std::vector<const CMainCityBuilding*> own;
    for (const auto* row : VillageXml::singleton().getDataArr())
        if (const auto* hold = buildings().getBuilding(row->village_id); hold && hold->getCpartHappyState())
            own.push_back(hold);
    return own;
}

void VillageCell::show(const CMainCityBuilding* hold)
{
    showHold(ui, "img_icon", *hold);
    if (const auto* look = hold->getClientInfo()) ui.text("m_pTextName", own, tr(look->name_tid));
}

// EventCell

void EventCell::bindController()
{
    ui.localise("m_pTextUping", "m_pTextToUp", "m_pTextInfo", "m_pTextFight", "m_pTextAnswer");
    for (const char* button : {"m_pBtnAnswer", "m_pBtnUping", "m_pBtnToUp", "m_pBtnInfo", "m_pBtnFight"})
        ui.click(button, [this] { onBtnDoClick(); });
    ui.click("m_pBtnGoto", [this] { onClickGoto(); });
}

void EventCell::show(const HoldRow& row)
{
    m_row = row;
    m_free.reset();
    ui.hide("m_pBtnUping", "m_pBtnToUp", "m_pBtnInfo", "Image_58");
    ui.show("m_pBtnGoto", row.kind == HoldRow::Level);
    ui.show("m_pBtnAnswer", row.kind == HoldRow::Question);
    ui.show("m_pBtnFight", row.kind == HoldRow::Battle);
    const CMainCityBuilding* hold = buildings().getBuilding(row.position);
    if (hold) showHold(ui, "sp_icon", *hold);
    const auto tell = [this](const std::string& name, const std::string& text) {
        ui.text("m_pTextName", own, tr(name));
        showTip(tr(text));
    };
    if (row.kind == HoldRow::Battle) {
        const int level = holds().getBattleEventToCastleLv(row.event);
        if (const auto* event = Village_event_1Xml::singleton().getCellByKey(level, row.event))
            tell(event->village_event_1_name, event->village_event_1_desc);
    } else if (row.kind == HoldRow::Question) {
        if (const auto* event = Village_event_2Xml::singleton().getCellByKey(row.event))
            tell(event->village_event_2_name, event->village_event_2_desc);
    } else if (hold) {
        showLevel(*hold);
    }
}

void EventCell::showLevel(const CMainCityBuilding& hold)
{
    if (const auto* look = hold.getClientInfo()) {
        ui.text("m_pTextName", "building_fortress_info_name", tr(look->name_tid), hold.getLevel());
        showTip(tr(look->build_text_1));
    }
    const bool isUnsettled = hold.getCpartHappyState() == kMustFight,
               isUpgrading = hold.getNowStatus() == kUpgrading;
    ui.show("m_pBtnFight", isUnsettled);
    if (!isUnsettled)
        ui.show(isUpgrading ? "m_pBtnUping" : hold.getLevelUpInfo() ? "m_pBtnToUp" : "m_pBtnInfo");
    if (isUpgrading) showUpgrade(hold);
}

void EventCell::showUpgrade(const CMainCityBuilding& hold)
{
    const RunningJob job = hold.job();
    ui.show("Image_58");
    showJob(ui, "m_pProgressTime", "m_pTextTime", own, job);
    const int64_t paidSec = job.secondsLeft() - GetMainPlayer()->getBuildingFreeTime();
    ui.text("m_pTextUping", paidSec > 0 ? "building_fortress_mgr_btn_4" : "main_building_free");
    if (paidSec <= 0) return;
    m_free = DelayCaller::create([this] { ui.text("m_pTextUping", "main_building_free"); });
    m_free->start(paidSec * 1000);
}

void EventCell::showTip(const std::string& text)
{
    Text* tip = ui.find(Name<Text>("m_pTextTip"));
    if (!tip) return;
    const float room = tip->getContentSize().h;
    const float height = showWrapped(*tip, fillMarkup(tip->getLayoutText(), {text}));
    const Size size = getContentSize();
    if (height > room) setContentSize({size.w, size.h + height - room});
}

void EventCell::onBtnDoClick()
{
    const CMainCityBuilding* hold = buildings().getBuilding(m_row.position);
    if (!hold) return;
    if (m_row.kind == HoldRow::Question) {
        showUniqueDialog<BuildingFortressEventUI>({m_row.position, m_row.event});
        return;
    }
    if (m_row.kind == HoldRow::Battle || hold->getCpartHappyState() == kMustFight) return onClickGoto();
    const int64_t left = hold->job().secondsLeft();
    if (!hold->isBusy())
        showUniqueDialog<BuildingFortressLvUpUI>({m_row.position, !hold->getLevelUpInfo()});
    else if (left <= GetMainPlayer()->getBuildingFreeTime())
        buildings().sendFinfishNow(m_row.position);
    else
        goToBuilding(m_row.position); // its ring can shorten the work
}

void EventCell::onClickGoto() const
{
    goToBuilding(m_row.position);
}

// BuildingFortressManagerUI

void BuildingFortressManagerUI::bindController()
{
    ui.localise(
        "m_pTextTitle", "m_pTextBtnUpgrade", "m_pTextBtnManager", "m_pTextHaveTip", "m_pTextEventTip",
        "m_pTextNoEventTip", "m_pTextBtnTitle2", "m_pTextGetTitle", "m_pTextMail", "m_pTextGetTip",
        "m_pTextBufTip");
    ui.click("m_pButtonDes", [] { callHelpUI("building_fortress_rule"); });
    ui.click("m_pBtnHold", [] {
        ScreenClasses::openOrTell("CCityPlusDetail", int(CCityPlusManager::kProduction));
    });
    ui.click("m_pBtnGet", [] { holds().requestCollect(); });
    ui.click("m_pBtnMail", [] {
        CMailBattleDetailUI::open({.detailId = std::to_string(holds().getInfo().battleReportId)});
    });
    listen(holds().changed, [this] { updateCurPanel(); });
    listen(holds().incomeCame, [this] { ui.effect("m_pNodeEffect", 8041); });
    listen(buildings().buildingChanged, [this](int) { updateCurPanel(); });
    listen(CCityPlusManager::singleton().bonusesChanged, [this](int) { updateCurPanel(); });
}

void BuildingFortressManagerUI::updateCurPanel()
{
    m_tabs.current() == 1 ? updateUpgradePanel() : updateManagerPanel();
}

static int firstCastle() // from which one hold can be won
{
    int least = 99;
    for (const auto* row : VillageXml::singleton().getDataArr())
        least = std::min(least, row->unlocklv);
    return least;
}

void BuildingFortressManagerUI::updateManagerPanel()
{
    const auto held = ownHolds();
    m_villages.fill<VillageCell>(held);
    for (const char* part : {"m_pTextHaveTip", "m_pTextEventTip", "panel_content_down"})
        ui.show(part, !held.empty());
    if (held.empty())
        ui.text("m_pTextNoEventTip", "building_fortress_none", firstCastle());
    else
        ui.text("m_pTextNoEventTip", "building_fortress_no_event");
    m_events.clear();
    for (const auto& [position, event] : holds().getInfo().events)
        m_events.add<EventCell>(HoldRow{HoldRow::Battle, position, event});
    for (const auto& [position, event] : holds().getInfo().questions)
        m_events.add<EventCell>(HoldRow{HoldRow::Question, position, event});
    ui.show("panel_no_event", m_events.size() == 0);

    const HoldIncome income = holds().getCapAndReward();
    m_rewards.clear();
    addRewards(m_rewards, income.resources);
    addRewards(m_rewards, income.items);
    const int capacity = holds().getInfo().capacity;
    const int64_t most = capacity > 0 ? capacity : 100,
                  tenths = (plausible(income.used) * 1000 + most / 2) / most;
    ui.text("m_pTextCapacity", own, std::to_string(tenths / 10) + '.' + std::to_string(tenths % 10));
    const auto* bonus = CCityPlusManager::singleton().getDataByCityPlusType(CCityPlusManager::kProduction);
    ui.show("m_pTextBufTip", bonus && bonus->secondsLeft());
    ui.allow("m_pBtnGet", m_rewards.size() > 0);
    ui.show("m_pBtnMail", holds().getInfo().battleReportId > 0);
}

void BuildingFortressManagerUI::updateUpgradePanel()
{
    auto held = ownHolds();
    std::ranges::stable_sort(held, [](const CMainCityBuilding* a, const CMainCityBuilding* b) {
        return std::tuple(-a->getNowStatus(), -a->getBuildTpye(), a->getLevel()) <
            std::tuple(-b->getNowStatus(), -b->getBuildTpye(), b->getLevel());
    });
    m_levels.clear();
    for (const CMainCityBuilding* hold : held)
        m_levels.add<EventCell>(HoldRow{HoldRow::Level, hold->getIndex()});
    ui.text("m_pTextBuildingNum", own, held.size(), VillageXml::singleton().getDataArr().size());
    ui.show("m_pTextNothing", held.empty());
    ui.text("m_pTextNothing", "building_fortress_none", firstCastle());
}
