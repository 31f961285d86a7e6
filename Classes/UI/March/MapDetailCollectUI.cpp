#include "UI/March/MapDetailCollectUI.h"

#include "Base/DateTime.h"
#include "Config/Client.h"
#include "Config/Monster.h"
#include "Logic/City/CCityPlusManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/ExpeditionArmy.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Texts/TextActions.h"
#include "UI/Foundation/WhileThere.h"
#include "UI/Map/Menus/MapMenus.h"
#include "UI/March/HeroMarchCell.h"

static constexpr int kGatheringBoost = 7; // a row of the bonus table

// Gathering

void MapDetailCollectUI::bindController()
{
    ui.localise(
        "m_pTextinfo", "m_pTextTotal", "m_pTextSpeed", "m_pTextCollection", "m_pTextTime", "m_pTextDetails",
        "m_pButton", "m_pTextExp_Hour", "m_pTextExp", "m_pTextBoost");
    ui.click("m_pButtonAdd", [] { ScreenClasses::openOrTell("CCityPlusDetail", kGatheringBoost); });
    ui.click("m_pButton", [this] { closeUI(); });
}

void MapDetailCollectUI::initData(const int64_t& field)
{
    follow(*this, [this] { refresh(); });
    const auto* army = map().getMarchArmyInfoByObjectId(field);
    if (!army) return;
    m_army.clear();
    m_army.add<CBattleDetailHeroList>(army->armies);
    for (const auto& hero : army->armies)
        m_army.add<HeroMarchCell>(hero);
}

int64_t MapDetailCollectUI::mostOf(const SResourceConfigInfo& field) const // what they carry, or it holds
{
    int64_t most = field.volume > 0 ? field.volume : INT64_MAX;
    const auto* army = map().getMarchArmyInfoByObjectId(data);
    if (!army) return most;
    ExpeditionArmy::Counts soldiers;
    for (const SMarchArmyInfo& troop : army->armies)
        soldiers[int(troop.soldierId)] += troop.soldierCount;
    const int64_t load = ExpeditionArmy::getArmyLoad(soldiers, true);
    return std::min(most, load / ExpeditionArmy::getResourceWeight(field.type));
}

void MapDetailCollectUI::refresh()
{
    const MapObject* object = map().getObjects().find(data);
    const auto* field = object ? object->as<SResourceSyncInfoBase>() : nullptr;
    const auto* own = object ? map().getResourceCollectInfo(object->tiles.x, object->tiles.y) : nullptr;
    const auto* row = field ? CResourceConfig::singleton().getResourceConfigInfo(field->resourceId) : nullptr;
    if (!own && !map().isQuerying()) closeUI(); // they have left
    if (!own || !row) return;
    ui.text("m_pTextName", ::own, row->lv, tr(row->name), object->tiles.x, object->tiles.y);
    if (const auto* icon = CClientGlobalConfig::singleton().getUICommonIcon(row->type))
        ui.image("m_pImgIcon", icon->Icon);
    const double perSec = field->collectSpeed / 10000.0;
    const int percent = row->packing_rate > 0 ? int(field->collectSpeed / (row->packing_rate * 100)) : 100;
    const RunningJob job = own->job();
    const int64_t load =
        std::min(int64_t(double(job.totalSec) * perSec), mostOf(*row)); // time is whole seconds
    ui.text("m_pTextTotalnum", ::own, getFormatCount(load));
    ui.text("m_pTextSpeedNum", ::own, getFormatCount(int64_t(perSec * 3600)), percent);
    if (!job.secondsLeft()) return closeUI();
    ui.countdown("m_pTextTimeNum", ::own, job.secondsLeft(), {});
    showExperience(job, double(own->collectValue) * row->hero_exp_base, row->hero_exp_arg);
    const auto* boost = CCityPlusManager::singleton().getDataByCityPlusType(kGatheringBoost);
    ui.countdown("m_pTextBoostNum", "map_march_time", boost ? boost->secondsLeft() : 0, {});
    const auto gathered = int64_t(double(job.totalSec - job.secondsLeft()) * perSec);
    ui.plain("m_pTextCollectionNum", getFormatCount(std::min(load, gathered)));
}

void MapDetailCollectUI::showExperience(const RunningJob& job, double perHour, double bonus) // of the heroes
{
    const std::string more = bonus > 0 ? " + " + getFormatCount(int64_t(perHour * bonus)) : "";
    ui.plain("m_pTextExp_Hour_Num", getFormatCount(int64_t(perHour)) + more);
    const double perSec = perHour * (1 + bonus) / 3600;
    ui.plain("m_pTextExpNum", getFormatCount(int64_t(double(job.totalSec - job.secondsLeft()) * perSec)));
}

// On the way

void MarchInfoUI::bindController()
{
    ui.localise("m_pTextTitle");
    listen(map().nameCame, [this](const CMSG_SYNC_NAME_INFO& m) {
        m_rally.setName(m.playerId, getNameWithLeague(m.leagueShortName, m.playerName));
    });
}

static LeagueBattleArmy armyOf(int64_t player, const std::vector<SMarchArmyInfo>& armies)
{
    LeagueBattleArmy army;
    army.playerId = player;
    army.armies = armies;
    if (army.isOwn()) {
        army.playerName = GetMainPlayer()->getName();
        army.headId = uint32_t(GetMainPlayer()->getValue(kAttrPortrait));
    } else if (const auto* member = LeagueDataManager::singleton().getMember(uint64_t(player))) {
        army.playerName = member->playerName, army.headId = member->headId;
    }
    return army;
}

void MarchInfoUI::initData(const int64_t& id)
{
    follow(*this, [this] {
        const bool isThere = map().getMarch(data) || map().getObjects().find(data);
        if (!isThere && !map().isQuerying()) closeUI();
    });
    std::vector<LeagueBattleArmy> players;
    const ModelMarchInfo* march = map().getMarch(id);
    if (march && !march->groups.empty()) {
        for (const SMarchArmyInfoGroup& group : march->groups) {
            players.push_back(armyOf(group.groupId, group.armies));
            if (players.back().playerName.empty()) map().reqNameInfo(group.groupId); // of another league
        }
        return m_rally.initList(std::move(players), uint64_t(march->ownerId));
    }
    const auto* army = map().getMarchArmyInfoByObjectId(id);
    if (!army) return;
    if (!army->armies.empty()) players.push_back(armyOf(int64_t(GetMainPlayer()->getQoxID()), army->armies));
    m_rally.initList(std::move(players));
}

static const Opener s_armies([](ScreenOpeners& open) {
    const auto show = [](int64_t id) {
        const MapObject* object = map().getObjects().find(id);
        if (object && object->kind == MapKind::Resource)
            showUniqueDialog<MapDetailCollectUI>(id);
        else if (object || map().getMarch(id))
            showUniqueDialog<MarchInfoUI>(id);
    };
    open.listen(map().armyInfoCame, whileThere(show));
});
