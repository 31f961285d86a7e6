#include "UI/League/LeagueReinforcementsUI.h"

#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/League/GarrisonManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/Departure.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Pending.h"
#include "Logic/Tip.h"
#include "Net/Proven.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/WhileThere.h"
#include "UI/League/LeagueTexts.h"
#include "UI/March/MarchStart.h"

void LeagueReinforcementsUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextDefout", "m_pTextNoarmy");
    ui.click("m_pButtonDefout", [this] { kickAllDefender(); });
    m_list.canRemove = true;
    m_list.removeCallback = [this](const LeagueBattleArmy& army) { remove(army); };
    listen(garrisons().garrisonCame, [this](const GarrisonKey& place) {
        if (place == GarrisonManager::ownCastle()) refreshInfo();
    });
    listen(garrisons().garrisonChanged, [](const GarrisonKey& place) {
        if (place == GarrisonManager::ownCastle()) garrisons().request(place);
    });
    listen(LeagueDataManager::singleton().left, [] { garrisons().request(GarrisonManager::ownCastle()); });
}

void LeagueReinforcementsUI::initData(const NoData&)
{
    refreshInfo();
    askServer(*this, [this] {
        garrisons().request(GarrisonManager::ownCastle());
        ui.await<CMSG_SYNC_DEFEND_HERO_INFO_NEW>("m_pListViewAll");
    });
}

void LeagueReinforcementsUI::refreshInfo()
{
    const Garrison* garrison = garrisons().get(GarrisonManager::ownCastle());
    const int heroes = garrison ? garrison->countHeroes() : 0;
    ui.show("m_pPanelInfo", garrison);
    ui.show("m_pPanelButton", heroes > 0);
    ui.show("m_pTextNoarmy", garrison && !heroes);
    ui.text("m_pTextJoinPlayerNum", own, heroes, garrison ? garrison->heroMax : 0);
    m_list.initList(garrison ? garrison->armies : std::vector<LeagueBattleArmy>());
}

void LeagueReinforcementsUI::remove(const LeagueBattleArmy& army)
{
    const std::string name = nameOfBattler(army);
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"leave_team_confirm_text", name},
         .stands = [army] { return garrisons().isThere(GarrisonManager::ownCastle(), army); },
         .buttonText = "guild_garrison_home"},
        [army, name] {
            garrisons().sendHome(GarrisonManager::ownCastle(), army);
            tellSentHome("remove_queue_text", name, GarrisonManager::ownCastle(), army);
        });
}

void LeagueReinforcementsUI::kickAllDefender()
{
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "leave_team_all_text",
         .stands =
             [] {
                 const Garrison* garrison = garrisons().get(GarrisonManager::ownCastle());
                 return _getDialog() && garrison && garrison->countHeroes() > 0;
             },
         .buttonText = "guild_garrison_home"},
        [] {
            garrisons().sendAllHome(GarrisonManager::ownCastle());
            whenProven(
                [] {
                    const Garrison* garrison = garrisons().get(GarrisonManager::ownCastle());
                    return garrison && garrison->armies.empty();
                },
                [] { showTip({.textId = "remove_queue_all_text"}); });
        });
}

// The other way round: the player's troops help a member. How many find room must be known first.

static uint64_t s_goal = 0; // whom he wants to help
static std::function<void()> s_onWay;
static Pending s_asked{[] { showTip({.textId = "msg_event_league_failure"}); }}; // for who is there

void reinforceCastle(uint64_t player, std::function<void()> onWay)
{
    if (isSettingOff(int64_t(player)) || !HeroQueueDataManager::singleton().canExpedition()) return;
    checkProtect([player, onWay = std::move(onWay)] {
        s_goal = player;
        s_onWay = onWay;
        s_asked.end();
        s_asked.begin();
        garrisons().request({GarrisonKey::Castle, player});
    });
}

static Vec2 castleOf(uint64_t player) // where the map shows it, else where the league knew it last
{
    const MapObject* object = KingdomMap::singleton().getObjects().find(int64_t(player));
    if (const auto* castle = object ? object->as<SCastleSynInfoBase>() : nullptr)
        return {float(castle->tileX), float(castle->tileY)};
    const auto* member = LeagueDataManager::singleton().getMember(player);
    return member ? Vec2{float(member->castleX), float(member->castleY)} : Vec2{};
}

static bool isOnWay(uint64_t player) // the own help
{
    return std::ranges::any_of(
        KingdomMap::singleton().getOwnerMarches(), [tile = castleOf(player)](const auto& march) {
            return march.second.marchType == kMarchReinforce && march.second.destination() == tile;
        });
}

static void chooseHelpers(uint64_t player, const Garrison& there)
{
    const int free = there.heroMax - there.countHeroes();
    if (!there.ownArmies().empty() || isOnWay(player)) return showTip({.textId = "msg_defother_overflow"});
    if (free < 1) return void(CMessageBoxMgr::singleton().showTip({"msg_mass_join_noplace", free}));
    showQueueUI(
        {.marchType = kMarchReinforce,
         .distance = KingdomMap::singleton().distanceFromMyCastle(castleOf(player)),
         .heroLimit = free,
         .sendCallback = [player, onWay = s_onWay](auto& heroes, auto& soldiers, int) {
             KingdomMap::singleton().startDefend(kMarchReinforce, int64_t(player), queueOf(heroes, soldiers));
             if (onWay) whenProven([player] { return isOnWay(player); }, onWay);
         }});
}

static const Opener s_helpers([](ScreenOpeners& open) {
    open.listen(garrisons().garrisonCame, [](const GarrisonKey& place) {
        if (!s_asked.isRunning() || place != GarrisonKey{GarrisonKey::Castle, s_goal}) return;
        s_asked.end();
        if (isStillThere()) chooseHelpers(s_goal, *garrisons().get(place));
    });
});
