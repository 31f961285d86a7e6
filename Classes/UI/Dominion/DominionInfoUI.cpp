#include "UI/Dominion/DominionInfoUI.h"

#include "Config/Dominion.h"
#include "Config/Xml/Dominion.h"
#include "Logic/Dominion/CDominionMemberManager.h"
#include "Logic/Dominion/DominionInfomationManager.h"
#include "Logic/Dominion/LeagueDominionDataManager.h"
#include "Logic/EffectSum.h"
#include "Logic/Empire/CEmpireBattleManager.h"
#include "UI/Dominion/CDominionPlaceCell.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Growth/EffectLineCell.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Layouts/CentreRow.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/MainUI/HudButtons.h"
#include "UI/Map/KingdomMapView.h"

void DominionInfoUI::bindController()
{
    ui.localise(
        "m_pTextTitle", "m_pTextDetails_title", "m_pTextTips", "m_pTextNothing", "m_pBtnMember",
        "m_pBtnMessage");
    ui.click("m_btn_help_info", [this] { onBtnHelpInfo(); });
    ui.click("m_pBtnHelpInfo", [] { callHelpUI("dominion_detail_reward_text"); });
    ui.click("m_pBtnMember", [this] {
        if (data == CDominionMemberManager::kingsCity())
            CDominionMemberManager::singleton().requestKingsCity();
        else
            showUniqueDialog<CDominionMembersUI>(data);
    });
    ui.click("m_pBtnMessage", [this] { DominionInfomationManager::singleton().reqDominionInfomaion(data); });
    listen(
        LeagueDominionDataManager::singleton().detailCame,
        [this](const CMSG_SYNC_DOMINION_DETAIL_INFO_NEW& detail) {
            if (int(detail.dominionConfigId) == data) onSyncDetail(detail);
        });
}

void DominionInfoUI::initData(const int& dominion)
{
    const auto* row = CDominionConfig::singleton().getConfig(dominion);
    if (!row) return closeUI();
    const bool isKings = dominion == CDominionMemberManager::kingsCity();
    ui.image("m_pImageNormal", row->Icon);
    ui.show("m_pImageKing", isKings);
    ui.text("m_pTextAdd", isKings ? "king_add_details_title" : "guild_dominioninfo_effects");
    ui.click("m_pBtnHelp", [isKings] {
        callHelpUI(isKings ? "king_detail_buff_text" : "dominion_detail_buff_text");
    });
    ui.text("m_pTextCity", "guild_dominioninfo_city3", tr(row->TID));
    ui.text("m_pTextOwner", "guild_none");
    ui.hide("m_pTextCity_time", "m_pTextTips");
    m_effects.clear();
    const auto* yields = Dominion_rewardXml::singleton().getCellByKey(dominion);
    showRewards(ui.find(Name<>("m_pNodeInfo")), yields ? toRewards(yields->Reward) : Rewards());
    ui.show("m_pTextNothing", !yields);
    ui.show("m_pBtnMember", CDominionPlaceConfig::singleton().getPlaceInfoMap(dominion));
    constexpr float kBetween = 20;
    centreRow(ui, {"m_pBtnMember", "m_pBtnMessage"}, kBetween);
    askServer(*this, [this] {
        LeagueDominionDataManager::singleton().requestDetail(data);
        ui.await<CMSG_SYNC_DOMINION_DETAIL_INFO_NEW>("m_pListView");
    });
}

void DominionInfoUI::onSyncDetail(const CMSG_SYNC_DOMINION_DETAIL_INFO_NEW& detail)
{
    const auto* row = CDominionConfig::singleton().getConfig(data);
    const bool isKings = data == CDominionMemberManager::kingsCity();
    if (row && !isKings)
        ui.text("m_pTextCity", "guild_dominioninfo_city", tr(row->TID), detail.dominionLevel);
    ui.text(
        "m_pTextOwner", detail.leagueName.empty() ? "guild_dominioninfo_free" : "guild_dominioninfo_owner",
        detail.leagueName);
    const auto* level =
        CDominionBuildingConfig::singleton().getBuildingLvlUpConfig(data, data, int(detail.dominionLevel));
    EffectSum effects;
    if (level) effects.addAll(level->Wealth);
    const auto lines = effects.lines();
    m_effects.fill<EffectLineCell>(lines);
    ui.show("m_pTextTips", lines.empty());
    const int64_t left = detail.endTime - SSTimer::getServerTime();
    ui.show("m_pTextCity_time", detail.endTime && left > 0);
    if (detail.endTime && left > 0)
        ui.countdown(
            "m_pTextCity_time", "guild_dominioninfo_build", left, [this] { ui.hide("m_pTextCity_time"); });
}

void DominionInfoUI::onBtnHelpInfo() const
{
    constexpr int kHolyPlace = 1;
    const auto* row = CDominionConfig::singleton().getConfig(data);
    if (row && row->Lv == kHolyPlace) return callHelpUI("sanctuary_war_help_tip");
    showUniqueDialog<CHelpUI>(FilledText::plain(CEmpireBattleManager::singleton().getDominionActionDes()));
}

static const HudButton s_holyWar(
    "m_pLayerDominion",
    [] {
        return CDominionMemberManager::singleton().getHolyNewOpen().secondsLeft > 0 &&
            KingdomMapView::singleton().isOpen() && !KingdomMap::singleton().getSelfMapType();
    },
    [] {
        KingdomMapView::singleton().removeMenu();
        CDominionMemberManager::singleton().requestHolyPlacePos();
    });
