#include "UI/Building/CBuildingDetailInfo.h"

#include "Config/Client.h"
#include "Config/Grants.h"
#include "Config/Image.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Shares.h"
#include "Logic/Soldier/CTrapManager.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "UI/Building/BuildingFacts.h"
#include "UI/Building/BuildingOrder.h"
#include "UI/Building/CBuildingDetailListUI.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"

static constexpr int kFairy = 55;

void CBuildingInfoList::show(const BuildingDetail& detail)
{
    static constexpr Name<Text> kName{"m_pTextBuildinfo"};
    static constexpr Name<ImageView> kIcon{"m_pimgBulidinfolist"};
    ui.show(kIcon, !detail.icon.empty());
    if (!detail.icon.empty()) ui.image(kIcon, detail.icon);
    Text* name = ui.find(kName);
    const ImageView* icon = ui.find(kIcon);
    if (name && icon && detail.icon.empty()) {
        const float left = icon->getPosition().x - icon->getAnchorPoint().x * icon->getContentSize().w;
        const float toAnchor = name->getAnchorPoint().x * name->getContentSize().w;
        name->setPosition({left + toAnchor, name->getPosition().y});
    }
    ui.text(kName, detail.name.get());
    ui.text(detail.more ? "m_pTextBuildtime" : "m_pTextNum", detail.value.get()); // alone it has more room
    ui.text("m_pTextBuildtime_1", detail.more.get());
}

void CBuildingDetailInfo::bindController()
{
    ui.text("m_pBtnBuildnow", "build_ui_operate_btn_4");
    ui.text("m_pBtnBuildmid", "build_ui_operate_btn_4");
    ui.click("m_pBtnBuildnow", [this] { onClickMoreDetailInfo(); });
    ui.click("m_pBtnBuildmid", [this] { onClickMoreDetailInfo(); });
    ui.click("m_pBtnBuildonce", [this] { onClickEnd(); });
    ui.click("m_pBtnHelpInfo", [] { callHelpUI("build_info_field_help"); });
    ui.localise("m_pTextBuildlevelStarTitle");
    const auto refreshOwn = [this](int position) {
        if (position == data) refresh();
    };
    listen(buildings().buildingChanged, refreshOwn);
    listen(traps().trapsChanged, [this] { refresh(); }); // they may be done
}

void CBuildingDetailInfo::initData(const int&)
{
    refresh();
}

const CMainCityBuilding* CBuildingDetailInfo::building() const
{
    return buildings().getBuilding(data);
}

void CBuildingDetailInfo::refresh()
{
    const ClientBuildingInfo* info = building() ? building()->getClientInfo() : nullptr;
    if (!info) return closeUI(); // it is gone
    const int level = building()->getLevel();
    const bool hasStar = level > kHonourLevel;
    ui.text("m_pTextBuildTitle", "build_up_ui_title_build_name", tr(info->name_tid));
    ui.show("m_pTextBuildlevel", !hasStar);
    ui.show("m_pPanelBuildlevelStar", hasStar);
    ui.text("m_pTextBuildlevel", "build_info_ui_lv", level);
    ui.text("m_pTextBuildlevelStar", "build_info_ui_lv_star", level - kHonourLevel);
    ui.text("m_pTextBuildtxt", own, tr(info->detail_tid));
    m_picture.show(*info);
    ui.show("m_pBtnHelpInfo", building()->getResourceFunction());
    fillDetails(building()->getBuildTpye(), level);
    showTroops(building()->getBuildTpye());

    const char* end = endButton();
    ui.show("m_pBtnBuildonce", end);
    if (end) ui.text("m_pBtnBuildonce", end);
    ui.show("m_pBtnBuildnow", end);
    ui.show("m_pBtnBuildmid", !end); // alone it stands in the middle
}

static int64_t allHarvest(int kind) // of the player's fields of one kind, in an hour
{
    double sum = 0;
    for (const auto& [position, each] : buildings().getAllBuildings())
        if (each.getBuildTpye() == kind && each.getResourceFunction())
            sum += each.getResourceFunction()->harvest_num * 3600;
    return int64_t(sum + 0.5);
}

void CBuildingDetailInfo::showTroops(int kind)
{
    const auto& soldiers = LogicNewSoldier::singleton();
    ui.show("m_pLayer_Hide", kind == kHospital || kind == kFairy);
    const int64_t count = kind == kHospital ? soldiers.getAllInjureNum() : soldiers.getAllSoldierNum();
    ui.text("m_pTextnum", "build_info_army_num", getFormatCount(count));
    const std::string wound = CImagePathConfig::singleton().getPath("wound");
    if (kind == kHospital && !wound.empty()) ui.image("m_pimgarmyhide", wound);
}

void CBuildingDetailInfo::fillDetails(int kind, int level)
{
    m_details.clear();
    const auto add = [&](const BuildingDetail& detail) { m_details.add<CBuildingInfoList>(detail); };
    const ResourceFunction* field = building()->getResourceFunction();
    const auto* resource =
        field ? CClientGlobalConfig::singleton().getUICommonIcon(field->harvest_type) : nullptr;
    for (const BuildingFact& fact : factsOf(kind)) {
        const std::string value = fact.own ? fact.own() : fact.value(kind, level);
        const bool isNothing = value.empty() || (value == "0" && kind == kStorehouse);
        if (isNothing || fact.gain == BuildingFact::Never) continue;
        add(
            {resource ? resource->Icon : fact.getIcon(),
             FilledText::plain(fact.getName()),
             {"build_ui_info_num", value},
             fact.more ? fact.more(kind, level) : FilledText()});
    }
    const ClientBuildingInfo& look = *building()->getClientInfo();
    if (factsOf(kind).empty() && look.descrip_tid != look.detail_tid) // which stands above
        m_details.add<CBuildingTextList>(look.descrip_tid);
    if (field) {
        const int64_t all = allHarvest(kind), more = withHarvestEffects(all, field->harvest_type) - all;
        add(
            {resource ? resource->Icon : "",
             "build_info_total_res_output",
             {"build_ui_info_num", getFormatCount(all)},
             more ? FilledText("build_ui_info_add", getFormatCount(more)) : FilledText()});
    }
    if (const auto [soldier, from] = nextSoldier(kind, level); soldier)
        add({"", {"build_soldier_make_unlock2", from}, {"build_ui_info_num", tr(soldier->Name)}, {}});
    const auto* buffs = buffsOf(kind, level);
    if (buffs && !buffs->empty()) {
        m_details.add<BuildingSubTitleCell>();
        for (const int buff : *buffs)
            if (const SBuffText text = getBuffEffectAttribPair(buff); !text.name.empty())
                add({"", FilledText::plain(text.name), {}, {"build_ui_info_num_2", text.value}});
    }
    ui.show("m_pLayerBuildlist", m_details.size());
}

void CBuildingDetailInfo::onClickMoreDetailInfo()
{
    if (building())
        showUniqueDialog<CBuildingDetailListUI>({building()->getBuildTpye(), building()->getLevel()});
}

// What can be ended

const char* CBuildingDetailInfo::endButton() const
{
    const int kind = building()->getBuildTpye();
    if (kind == kTrapWorkshop)
        return CTrapManager::singleton().getRemainTime() > 0 ? "build_ui_operate_btn_6" : nullptr;
    if (!building()->getResourceFunction() && kind != kHospital && kind != kFairy) return nullptr;
    return getCancleButonTid(
        building()->getNowStatus(), CBuildingLevelUpConfig::singleton().isBuildingCanRemove(kind));
}

void CBuildingDetailInfo::onClickEnd()
{
    if (building()) building()->getBuildTpye() == kTrapWorkshop ? onStopCreateTrap() : onRemoveBuilding();
}

void CBuildingDetailInfo::onStopCreateTrap()
{
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "build_cancel_operate_make",
         .stands = [] { return CTrapManager::singleton().getRemainTime() > 0; }},
        [] {
            CTrapManager::singleton().sendStopCreate();
            if (auto* screen = _getDialog()) screen->closeUI();
        });
}

void CBuildingDetailInfo::onRemoveBuilding()
{
    askToGiveUp(*building(), [] {
        if (auto* screen = _getDialog()) screen->closeUI();
    });
}
