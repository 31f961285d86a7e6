#include "UI/Dominion/GarrisonPanel.h"

#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Tip.h"
#include "Protocol/League/LeagueBuildMsg.h"
#include "UI/Dominion/DominionDefendBackUI.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/League/LeagueTexts.h"
#include "UI/March/MarchItems.h"
#include "UI/March/MarchStart.h"

GarrisonPanel::GarrisonPanel(IUniqueDialog& screen) : m_screen(screen), ui(screen.ui)
{
    LeagueDataManager::singleton().onQueryLeagueMemberInfo(); // who may do what
}

GarrisonPanel::~GarrisonPanel()
{
    LeagueDataManager::singleton().onLeaguePanelClose();
}

void GarrisonPanel::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextTeam", "m_pButtonDefheroinfo");
    ui.show("m_pBtnHelp", !KingdomMap::singleton().getSelfMapType()); // it tells of places at home
    ui.click("m_pButtonDefheroinfo", [this] { onBtnDefender(); });
    ui.click("m_pButtonOut", [this] { onBtnCancel(); });
    m_list.removeCallback = [this](const LeagueBattleArmy& army) { remove(army); };
    m_list.armyArrived = [this] { refresh(); }; // the button, too, speaks of the way
    m_infoCell = make<LeagueDominionInfoCell>();
    Node* holder = ui.find(Name<>("m_pNodeInfo"));
    if (holder && m_infoCell->load("ui/alliance_building_list_0.csb"))
        holder->addChild(m_infoCell);
    else
        m_infoCell = nullptr;
    listen(garrisons().garrisonCame, [this](const GarrisonKey& place) {
        if (place == m_place.garrison) refresh();
    });
    listen(garrisons().garrisonChanged, [this](const GarrisonKey& place) {
        if (place == m_place.garrison) garrisons().request(place);
    });
    auto& leagues = LeagueDataManager::singleton();
    listen(leagues.left, [this] { m_screen.closeUI(); });
    listen(leagues.membersChanged, [this] {
        if (m_list.canRemove != GarrisonManager::maySendHome(m_place.garrison)) refresh();
    });
    listen<int64_t>("MARCH_RECALLED", [this](int64_t march) {
        const auto own = garrison().ownArmies();
        const auto isIt = [march](const LeagueBattleArmy& army) {
            return findOwnMarch(army.queueId) == march;
        };
        if (std::ranges::any_of(own, isIt)) goThere();
    });
}

const Garrison& GarrisonPanel::garrison() const
{
    static const Garrison s_unknown;
    const Garrison* known = garrisons().get(m_place.garrison);
    return known ? *known : s_unknown;
}

void GarrisonPanel::show(const Place& place)
{
    m_place = place;
    askServer(m_screen, [this] {
        if (isRepeatedAsk() && garrisons().get(m_place.garrison))
            return garrisons().request(m_place.garrison);
        garrisons().requestAnew(m_place.garrison);
        refresh();
        ui.await(
            "m_pListViewAll",
            m_place.garrison.kind == GarrisonKey::Dominion ? CMSG_SYNC_DOMINION_DEFEND_INFO_NEW{}.id
                                                           : CMSG_SYNC_LEAGUEBUILD_DEFEND_INFO{}.id);
    });
}

void GarrisonPanel::refresh()
{
    const bool isKnown = garrisons().get(m_place.garrison);
    const Garrison& shown = garrison();
    const auto own = shown.ownArmies();
    const bool isOnWay = std::ranges::any_of(own, &LeagueBattleArmy::isOnWay);
    if (m_infoCell && showPlace) showPlace(*m_infoCell, shown);
    ui.show("m_pNodeInfo", isKnown);
    ui.show("m_pButtonDefheroinfo", isKnown && own.empty() && heroMax() > 0);
    ui.show("m_pButtonOut", !own.empty());
    ui.text("m_pTextHeroes", isOnWay ? "recall_the_troops" : "withdrawal_of_heroes");
    ui.show("m_pPanelMarchInfo", !shown.armies.empty());
    ui.show("m_pTextNoarmy", isKnown && shown.armies.empty());
    ui.localise("m_pTextNoarmy");
    ui.text("m_pTextMrachLeaderName", ::own, shown.armies.empty() ? "" : nameOfBattler(shown.armies.front()));
    ui.showLong("m_pTextMrachLeaderName");
    ui.text("m_pTextMarchPlayerNum", ::own, shown.armies.size());
    ui.show("m_pTextMarchNum", isKnown && heroMax() > 0);
    ui.text("m_pTextMarchNum", ::own, FormateNumber(shown.countHeroes()), FormateNumber(heroMax()));
    m_list.canRemove = GarrisonManager::maySendHome(m_place.garrison);
    m_list.initList(shown.armies);
}

void GarrisonPanel::onBtnDefender()
{
    if (!garrison().ownArmies().empty()) return showTip({.textId = "msg_defcity_overflow"});
    checkProtect([this, alive = std::weak_ptr<int>(m_alive)] {
        if (!alive.expired()) onComfirmDefender();
    });
}

void GarrisonPanel::onComfirmDefender()
{
    if (!m_place.at.server && KingdomMap::singleton().getSelfMapType()) // it stands in his kingdom
        return showTip({.textId = "lord_war_event_msg_5"});
    const int free = heroMax() - garrison().countHeroes();
    if (free < 1) return showTip({.textId = "hero_full_tips"});
    const Vec2 tile = m_place.at.tile;
    if (tile == Vec2()) return; // no table knows it
    const bool isOpen = showQueueUI(
        {.marchType = m_place.marchKind,
         .distance = KingdomMap::singleton().distanceFromMyCastle(tile),
         .heroLimit = free,
         .sendCallback = [place = m_place](auto& heroes, auto& soldiers, int) {
             KingdomMap::singleton().startDefend(
                 place.marchKind, int64_t(place.target), queueOf(heroes, soldiers));
             goToPlace(place.at);
         }});
    if (isOpen) m_screen.closeDirectly();
}

void GarrisonPanel::onBtnCancel()
{
    const auto own = garrison().ownArmies();
    if (own.empty()) return;
    if (own.size() > 1) return void(showUniqueDialog<DominionDefendBackUI>({m_place.garrison, m_place.at}));
    const int64_t march = own.front().isOnWay() ? findOwnMarch(own.front().queueId) : 0;
    if (march) return void(showUniqueDialog<CMarchBackUI>(march));
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "guild_Joinmass_tips_2",
         .stands = [place = m_place.garrison,
                    army = own.front()] { return garrisons().isThere(place, army); },
         .buttonText = "guild_garrison_home"},
        [this, queue = own.front().queueId, alive = std::weak_ptr<int>(m_alive)] {
            garrisons().recall({queue});
            if (!alive.expired()) goThere();
        });
}

void GarrisonPanel::goThere()
{
    goToPlace(m_place.at); // closes the screen, too
}

void GarrisonPanel::remove(const LeagueBattleArmy& army)
{
    const std::string name = nameOfBattler(army);
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"remove_queue_explain", name},
         .stands = [place = m_place.garrison, army] { return garrisons().isThere(place, army); },
         .buttonText = "guild_garrison_home"},
        [place = m_place.garrison, army, name] {
            if (!GarrisonManager::maySendHome(place)) return showTip({.textId = "remove_queue_permissions"});
            garrisons().sendHome(place, army);
            tellSentHome("remove_queue_complete", name, place, army);
        });
}
