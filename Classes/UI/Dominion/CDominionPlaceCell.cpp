#include "UI/Dominion/CDominionPlaceCell.h"

#include "Logic/CUserManager.h"
#include "Logic/Dominion/CDominionMemberManager.h"
#include "Logic/Dominion/LeagueDominionDataManager.h"
#include "Logic/EffectSum.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Tip.h"
#include "UI/Dominion/CDominionLeagueMemberUI.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Growth/EffectLineCell.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/League/LeagueTexts.h"

using Holder = CDominionMemberManager::Holder;

static bool isShielded(int dominion)
{
    return LeagueDominionDataManager::singleton().isDominionShield(uint32_t(dominion));
}

static bool mustWait(int dominion, const DominionPlace& place)
{
    return SSTimer::getServerTime() < posts().getCoolTimeByPlace(dominion, place);
}

static void appoint(int dominion, const DominionPlace& place)
{
    if (!posts().mayGivePosts(dominion)) return showTip({.textId = "appointment_jurisdiction_tips"});
    if (mustWait(dominion, place)) return showTip({.textId = "appointment_failure_prompt_5"});
    if (!isShielded(dominion)) return showTip({.textId = "ui_empire_authority_btn_title3"});
    showUniqueDialog<CDominionLeagueMemberUI>({dominion, place.PlaceID});
}

static void dismiss(int dominion, const DominionPlace& place)
{
    if (!posts().mayGivePosts(dominion)) return showTip({.textId = "relieve_jurisdiction_tips"});
    if (!isShielded(dominion)) return showTip({.textId = "ui_empire_authority_btn_title6"});
    const Holder holder = posts().getHolder(dominion, place);
    if (!holder.playerId) return;
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"msg_placeget_clean", holder.name, tr(place.TID)},
         .stands = unchanged([dominion, place] { return posts().getHolder(dominion, place).playerId; }),
         .buttonText = "ui_msg_btn_confirm"},
        [dominion, player = holder.playerId] { posts().dismissPlayer(dominion, player); });
}

static bool areHoldersTold(int dominion) // else a post without one need not be free
{
    return LeagueDataManager::singleton().isOwnedDominion(dominion) || posts().getCurDominionID() == dominion;
}

void CDominionPlaceCell::showPost(Controls& ui, int dominion, const DominionPlace& place)
{
    const Holder holder = posts().getHolder(dominion, place);
    const bool isHeld = holder.playerId, isOurs = LeagueDataManager::singleton().isOwnedDominion(dominion),
               mayGive = posts().mayGivePosts(dominion),
               waits = mayGive && !isHeld && mustWait(dominion, place);
    ui.localise("Text_appoint", "Text_dismiss");
    ui.text("Text_1", "guild_placeinfo_place", tr(place.TID));
    ui.image("Image_3", place.Icon);
    ui.show("m_pImageHeroicon", isHeld);
    if (isHeld) showHead(ui, "m_pImageHeroicon", holder.headId);
    ui.text("Text_4", isHeld ? "guild_placeinfo_playname" : "guild_placeinfo_noplayer", holder.name);
    ui.show("Text_4", areHoldersTold(dominion));
    if (waits)
        ui.countdown(
            "Text_10", "guild_placeinfo_wait",
            posts().getCoolTimeByPlace(dominion, place) - SSTimer::getServerTime(), [&ui] {
                ui.text("Text_10", "guild_none");
                ui.gray("m_pButton_appoint", false);
            });
    else
        ui.text(
            "Text_10", holder.power ? "guild_placeinfo_fight" : "guild_none", FormateNumber(holder.power));
    ui.show("m_pButton_appoint", isOurs && !isHeld);
    ui.show("m_pButton_dismiss", isOurs && isHeld);
    ui.gray("m_pButton_appoint", !mayGive || waits);
    ui.gray("m_pButton_dismiss", !mayGive);
    ui.click("m_pButton_appoint", [dominion, place] { appoint(dominion, place); });
    ui.click("m_pButton_dismiss", [dominion, place] { dismiss(dominion, place); });
    ui.click("m_pButtonDetail", [dominion, id = place.PlaceID] {
        showUniqueDialog<CDominionOfficeDetailUI>({dominion, id});
    });
}

// CDominionOfficeDetailUI

void CDominionOfficeDetailUI::bindController()
{
    ui.localise("Text_12", "m_pButton_2", "m_pButton_3");
}

void CDominionOfficeDetailUI::initData(const std::pair<int, int>&)
{
    follow(*this, [this] { refresh(); });
}

void CDominionOfficeDetailUI::refresh()
{
    const auto* place = CDominionPlaceConfig::singleton().getPlaceInfo(data.first, data.second);
    if (!place) return closeUI();
    const Holder holder = posts().getHolder(data.first, *place);
    ui.text("m_pTextTitle", own, tr(place->TID));
    ui.image("m_pImagePlace", place->Icon);
    ui.text("Text_4", holder.playerId ? "guild_placeinfo_playname" : "guild_placeinfo_noplayer", holder.name);
    ui.show("Text_4", areHoldersTold(data.first));
    EffectSum effects;
    effects.addAll(place->EffectID);
    refill<EffectLineCell>(m_effects, effects.lines());
    fitToWidth(m_effects);
    const int64_t fixed =
        holder.playerId ? posts().getCoolTimeByPlace(data.first, *place) - SSTimer::getServerTime() : 0;
    ui.show("m_pPanelTime", fixed > 0);
    if (fixed > 0) ui.countdown("m_pTextTime", own, fixed, {});
    const auto* member = LeagueDataManager::singleton().getMember(holder.playerId);
    ui.show("m_pButton_2", holder.playerId);
    ui.show("m_pButton_3", member && !GetMainPlayer()->isSelf(holder.playerId));
    ui.click("m_pButton_2", [id = holder.playerId] { CUserManager::singleton().requestPlayerInfo(id, 0); });
    if (member)
        ui.click("m_pButton_3", [member = *member] {
            talkTo(member, LeagueDataManager::singleton().getShortName());
        });
}

// CDominionBaseUI

void CDominionBaseUI::bindController()
{
    ui.click("m_pTextMap", [this] { goToPlace(m_place); });
}

void CDominionBaseUI::showInfo(int dominion)
{
    const auto* row = CDominionConfig::singleton().getConfig(dominion);
    if (!row) return;
    m_place = placeOf(*row);
    ui.image("Image_35", row->Icon);
    ui.text("m_pTextName", own, tr(row->TID));
    ui.text("m_pTextMap", own, row->x, row->y);
    const auto& info = posts().getDominionSimpleInfo();
    const bool isKnown = info.dominion == dominion, isFull = info.heroCount >= info.heroLimit;
    ui.show("m_pTextHerotxt", isKnown);
    ui.text(
        "m_pTextHerotxt", isFull ? "guild_placeinfo_heronum_full" : "guild_placeinfo_heronum", info.heroCount,
        info.heroLimit);
    ui.text("m_pTextReservetxt", own, 0); // nobody tells of one
    ui.localise("m_pTextBuilddes");
    const int64_t left = isKnown ? info.stateEndSec - SSTimer::getServerTime() : 0;
    const int64_t whole = LeagueDataManager::singleton().getBuildupTimeFromType(info.state, 1);
    ui.show("Panel_1", left > 0);
    if (left <= 0) return;
    showStretch(
        ui, "m_pLoadingBarBar", "m_pTextTime", own, info.stateEndSec - whole, info.stateEndSec,
        [this] { ui.hide("Panel_1"); });
}

// CDominionMembersUI

void CDominionMembersUI::bindController()
{
    ui.localise("m_pTextTitle");
    m_header = makeCell<CDominionBaseUI>();
    if (Node* holder = ui.find(Name<>("m_pNodeInfo")); holder && m_header) holder->addChild(m_header);
}

void CDominionMembersUI::initData(const int&)
{
    follow(*this, [this] { refresh(); });
    askServer(*this, [this] {
        posts().requestDominionSimple(data);
        posts().requestDominionPlace(data);
        LeagueDominionDataManager::singleton().reqDominionInfo(); // while it is shielded posts can be given
    });
}

void CDominionMembersUI::refresh()
{
    const auto* places = CDominionPlaceConfig::singleton().getPlaceInfoMap(data);
    if (m_header) m_header->showInfo(data);
    ui.text("m_pTextNumber", own, posts().countOfficials(data), places ? places->size() : 0);
    ui.show("m_pTextNumber", areHoldersTold(data));
    std::vector<std::pair<int, DominionPlace>> all;
    if (places)
        for (const auto& [id, place] : *places)
            all.emplace_back(data, place);
    refill<CDominionPlaceCell>(m_posts, all);
}
