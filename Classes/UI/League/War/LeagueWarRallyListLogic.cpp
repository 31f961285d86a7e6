#include "UI/League/War/LeagueWarRallyListLogic.h"

#include "Base/Plausible.h"
#include "Config/Dominion.h"
#include "Config/Item.h"
#include "Logic/CUserManager.h"
#include "Logic/City/BuildingLevelText.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/Lists/TurnedPages.h"
#include "UI/League/LeagueMemberList.h"
#include "UI/League/LeagueTexts.h"
#include "UI/March/HeroMarchCell.h"
#include "UI/March/MarchItems.h"
#include "UI/March/MarchStart.h"

// A player

void LeagueWarRallyPlayerCell::show(const PlayerInfo& player, const State& state)
{
    ui.localise("m_pTextSpeedup", "m_pTextDel");
    ui.text("m_pTextPlayerName", own, nameOfBattler(player));
    ui.showLong("m_pTextPlayerName");
    ui.image("m_pImageIcon", headOfBattler(player));
    ui.text("m_pTextPlayerNum", own, FormateNumber(getSoldierNum(player)));
    ui.show("m_pLeaderFlag", state.isLeader);
    ui.show("m_pImageAtk", state.attacks);
    ui.show("m_pImageDef", !state.attacks);
    ui.show("m_pImageOpen", state.isOpen);
    ui.show("m_pImageClosed", !state.isOpen);
    ui.show("m_pButtonDel", state.canRemove && !player.isOwn());
    ui.show("m_pButtonSpeedup", player.isOwn() && player.isOnWay());
    showMember(player, state.isLeader);
    showWay(player, state.arriveLimit);
}

void LeagueWarRallyPlayerCell::showMember(const PlayerInfo& player, bool isLeader)
{
    const auto* member = LeagueDataManager::singleton().getMember(uint64_t(player.playerId));
    const int64_t power = player.isOwn() ? GetMainPlayer()->getValue(kAttrPower)
        : member                         ? int64_t(member->power)
                                         : player.power;
    const bool isKnown = power > 0; // the server need not tell all that he has
    ui.text(
        "m_pTextStrength", isKnown ? own : Tid("guild_text"), FormateNumber(getTroopPower(player)),
        FormateNumber(power));
    const auto* office = member ? CDominionPlaceConfig::singleton().getPlaceInfo(
                                      int(member->officialPlaceType), int(member->officialPlaceId))
                                : nullptr;
    const int rank = member ? LeagueDataManager::getRankNumber(member->memberRank) : 0;
    for (const char* name : {"m_pImageLv", "m_pTextLv"})
        ui.show(name, member);
    ui.text("m_pTextLv", own, member ? getBuildingLvString(member->castleLevel) : "");
    ui.show("m_pImgOfficial", rank || office); // his office, or else his rank
    if (rank || office)
        ui.image("m_pImgOfficial", office ? office->Icon : "league/rank_" + std::to_string(rank));
    ui.show("m_pTextOfficial", rank || office);
    ui.text("m_pTextOfficial", own, office ? tr(office->TID) : nameOfRank(rank, true));
    if (isLeader && rank && !player.isOwn())
        ui.click(
            "m_pImageIcon", [id = member->playerId] { CUserManager::singleton().requestPlayerInfo(id, 0); });
}

void LeagueWarRallyPlayerCell::showWay(const PlayerInfo& player, int64_t arriveLimit)
{
    const int64_t now = SSTimer::getServerTime();
    const bool isLate = arriveLimit && player.arriveTime >= arriveLimit;
    ui.show("m_pBarLeftTimeGreen", !isLate);
    ui.show("m_pBarLeftTimeRed", isLate);
    if (!player.isOnWay()) return;
    const int64_t begin = player.startTime ? player.startTime : now;
    const RunningJob job{SSTimer::getTimeCountSEC() + player.arriveTime - now, player.arriveTime - begin};
    showJob(ui, isLate ? "m_pBarLeftTimeRed" : "m_pBarLeftTimeGreen", "m_pTextTime", own, job);
}

void LeagueWarSpeedUpCell::show(int64_t march)
{
    constexpr size_t kShown = 2;
    auto items = getSpeedUpItems(march);
    if (items.size() > kShown) items.resize(kShown);
    m_items.fill<MarchSpeedupItemCell>(items);
    for (size_t i = 0; i < kShown; ++i) {
        const auto* item =
            i < items.size() ? ItemConfig::singleton().getItemInofByID(items[i].item) : nullptr;
        ui.plain(
            numbered("m_pTextNote_%d", int(i) + 1),
            item ? tr("march_item_faster", tr(item->NameID), item->Value / 100) : "");
    }
}

// The list

LeagueWarRallyListLogic::LeagueWarRallyListLogic(Controls& ui, Name<ListView> list) : m_list(ui, list)
{
    listen(KingdomMap::singleton().queuesChanged, [this] {
        if (!m_speedUpQueue) return;
        for (PlayerInfo& player : m_players) { // it may have been sped up
            const auto* march =
                lookUp(KingdomMap::singleton().getOwnerMarches(), findOwnMarch(player.queueId));
            if (march && player.isOwn() && player.isOnWay())
                player.arriveTime = SSTimer::getServerTime() + march->job().secondsLeft();
        }
        reload();
    });
}

// The one whom the others defend has sent no army: his heroes at home stand for it.
static std::vector<SMarchArmyInfo> heroesAtHome()
{
    std::vector<SMarchArmyInfo> armies;
    for (const int id : HeroDataManager::singleton().getHeroIDSortByFightPower())
        if (const auto* hero = HeroDataManager::singleton().getHeroInfoByID(id); hero && !hero->state)
            armies.push_back(
                {.heroId = uint32_t(id),
                 .heroQuality = uint8_t(hero->star),
                 .heroLevel = uint32_t(hero->level),
                 .soldierId = uint32_t(HeroDataManager::getSoldierID(id)),
                 .soldierFull = uint32_t(hero->getSoldierNumEx())});
    return armies;
}

void LeagueWarRallyListLogic::initList(std::vector<PlayerInfo> players, uint64_t leader)
{
    m_leader = leader;
    m_players = std::move(players);
    std::ranges::stable_sort(m_players, {}, [leader](const PlayerInfo& player) {
        return uint64_t(player.playerId) == leader ? 0 : player.isOwn() ? 1 : 2;
    });
    for (PlayerInfo& player : m_players)
        if (player.isOwn() && player.armies.empty()) player.armies = heroesAtHome();
    reload();
}

void LeagueWarRallyListLogic::setName(int64_t player, const std::string& name)
{
    const auto found = std::ranges::find(m_players, player, &PlayerInfo::playerId);
    if (found == m_players.end() || !found->playerName.empty()) return;
    found->playerName = name;
    reload();
}

void LeagueWarRallyListLogic::reload()
{
    ListView* view = m_list.view();
    if (!view) return;
    const float hidden = view->getInnerSize().h + view->getOffset().y; // stays as it is
    const bool wasEmpty = !m_list.size();
    m_list.clear();
    std::map<int64_t, int> rows; // so far, by player
    for (const PlayerInfo& player : m_players) {
        const RowKey key(player.playerId, rows[player.playerId]++);
        const LeagueWarRallyPlayerCell::State state{
            m_leader && uint64_t(player.playerId) == m_leader, m_opened.contains(key), attackSide, canRemove,
            arriveLimit};
        auto* cell = player.isOnWay() ? m_list.add<LeagueWarRallyTimedCell>(player, state)
                                      : m_list.add<LeagueWarRallyPlayerCell>(player, state);
        if (!cell) continue;
        cell->ui.click("m_pPanelFrame", [this, key] { toggle(key); });
        cell->ui.click("m_pButtonSpeedup", [this, queue = player.queueId] { toggleSpeedUp(queue); });
        cell->ui.click("m_pButtonDel", [this, player] {
            if (removeCallback) removeCallback(player);
        });
        const int64_t march =
            player.isOwn() && player.queueId == m_speedUpQueue ? findOwnMarch(m_speedUpQueue) : 0;
        if (march) m_list.add<LeagueWarSpeedUpCell>(march);
        if (!state.isOpen || player.armies.empty()) continue;
        m_list.add<CBattleDetailHeroList>(player.armies, attackSide);
        for (const SMarchArmyInfo& army : player.armies)
            m_list.add<HeroMarchCell>(army);
    }
    int64_t nextSec = 0;
    for (const PlayerInfo& player : m_players)
        if (player.isOnWay() && (!nextSec || player.arriveTime < nextSec)) nextSec = player.arriveTime;
    if (!m_arrival) m_arrival = DelayCaller::create([this] { armyArrived(); });
    if (nextSec) m_arrival->start(plausible(nextSec - SSTimer::getServerTime()) * 1000);
    view->forceLayout();
    if (!wasEmpty) view->setOffset({0, hidden - view->getInnerSize().h});
}

void LeagueWarRallyListLogic::toggle(const RowKey& row)
{
    if (!m_opened.erase(row)) m_opened.insert(row);
    ++TurnedPages::singleton().count;
    reload();
}

void LeagueWarRallyListLogic::toggleSpeedUp(int queue)
{
    m_speedUpQueue = m_speedUpQueue == queue ? 0 : queue;
    reload();
}
