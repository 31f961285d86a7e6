#include "UI/Map/Menus/MapMenus.h"

#include "App/AudioManager.h"
#include "Config/Map.h"
#include "Logic/Activity/COperationActivityManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/BattleMapVisit.h"
#include "Logic/Map/LogicAnubis.h"
#include "Logic/Map/MapFriends.h"
#include "Logic/Map/MapRules.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "Protocol/Map/MarchKinds.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Map/MapGround.h"
#include "UI/Map/Placement/PlaceUseItem.h"
#include "UI/Map/Servers/ServerMigrateUI.h"
#include "UI/March/CrusadeAnubisUI.h"
#include "UI/March/MapDetailCollectUI.h"
#include "UI/March/MarchItems.h"
#include "UI/March/MarchStart.h"

void CPopMenuInfos::add(int operation, std::function<void()> click, Finish finish)
{
    const auto* row = CClientMapConfig::singleton().getOperateInfo(operation);
    if (!row) return;
    items.push_back(
        {.operation = operation,
         .title = FilledText(row->tid),
         .icon = row->icon_path,
         .click = std::move(click),
         .finish = std::move(finish)});
}

void CPopMenuInfos::addLook(int operation, std::function<void()> click)
{
    add(operation, std::move(click));
    if (!items.empty() && items.back().operation == operation) items.back().leavesRing = true;
}

void CPopMenuInfos::add(int operation, const char* screen)
{
    add(operation, [screen] { ScreenClasses::openOrTell(screen); });
}

void openMapMenu(const MapObject& object, CPopMenuInfos buttons, const Ref<MenuInfo_CoordOnly>& info)
{
    KingdomMapView::singleton().openMenu(
        {.buttons = std::move(buttons.items), .info = info, .object = object.id});
}

CPopMenuInfos::Finish greyUnless(bool isAllowed)
{
    return [isAllowed](Controls& cell) { cell.gray("icon", !isAllowed); };
}

static Stands whileOut(int queue) // it stays where it is
{
    return [queue] {
        const auto& camps = KingdomMap::singleton().getCamps();
        return KingdomMap::singleton().getGatherings().contains(queue) ||
            std::ranges::any_of(camps, [queue](const auto& camp) { return camp.queue == queue; });
    };
}

void askAndRecall(int queue)
{
    CMessageBoxMgr::singleton().showConfirm(
        TwoButtonParam{
            .text = "msg_mass_quit_atk",
            .stands = whileOut(queue),
            .yesText = "mesbox_use_gold_check_btn",
            .noText = "buygold_btn_no"},
        [queue] { KingdomMap::singleton().recallQueue(queue); });
}

// A march

static std::string nameOfOwner(const ModelMarchInfo& march) // empty: the server must be asked
{
    const auto& league = LeagueDataManager::singleton();
    if (GetMainPlayer()->isSelf(uint64_t(march.ownerId))) return GetMainPlayer()->getName();
    if (const auto* member = league.getMember(uint64_t(march.ownerId)))
        return getNameWithLeague(league.getShortName(), member->playerName);
    if (isOneOf(march.marchType, {kMarchKnights, 128})) return tr("activity_220_monster_text1");
    if (march.marchType != kMarchCaravan) return {};
    const auto* camel = COperationActivityManager::singleton().getCamelRow();
    return tr(camel ? camel->tid_retrieve_monster_name : "map_camels");
}

void onShowMarchMenu(const ModelMarchInfo& march)
{
    constexpr int kLastToRecall = 48, kOpens = 35; // 35: a sound
    const int64_t id = march.marchId;
    const auto lookAt = [](Vec2 tile) {
        return [tile] { KingdomMapView::singleton().focusPos(tile, 0.15f); };
    };
    const PlayerUser& player = *GetMainPlayer();
    const bool isOwn = player.isSelf(uint64_t(march.ownerId)),
               isFriend = !isOwn && MapFriends::isMember(march.ownerId);
    const bool takesPart = std::ranges::any_of(
        march.groups, [&](const auto& group) { return player.isSelf(uint64_t(group.groupId)); });
    CPopMenuInfos buttons;
    if (isOwn && (!march.armies.empty() || march.comesFromDefence()))
        buttons.add(16, [id] { KingdomMap::singleton().requestMarchArmyInfo(id); });
    else if (isFriend && takesPart) // the march itself tells who comes along
        buttons.add(16, [id] { showUniqueDialog<MarchInfoUI>(id); });
    buttons.add(27, lookAt(march.destination()));
    if (isOwn && march.marchType <= kLastToRecall)
        buttons.add(52, [id] { showUniqueDialog<CMarchBackUI>(id); });
    const bool hasOrigin = march.originTileX || march.originTileY;
    if (!isOwn && !isFriend)
        buttons.add(
            56,
            lookAt(hasOrigin ? Vec2{float(march.originTileX), float(march.originTileY)} : march.source()));
    const std::string name = nameOfOwner(march);
    auto info = makeInfo<MenuInfo_March>(name, march.destTileX, march.destTileY);
    if (info) info->setExpedition(march);
    if (info && name.empty()) info->askName(march.ownerId);
    KingdomMapView::singleton().openMenu({.buttons = std::move(buttons.items), .info = info, .object = id});
    KingdomMapView::singleton().followMarch(id);
    AudioManager::singleton().PlayEffect(kOpens);
}

void onShowLineMenu(Vec2 screen, const ModelMarchInfo& march)
{
    const int64_t id = march.marchId;
    CPopMenuInfos buttons;
    buttons.add(26, [id] { KingdomMapView::singleton().showMarch(id); });
    auto info = makeCell<MenuInfo_MarchLine>();
    if (info) info->setInfo(march);
    const MapGround& ground = MapGround::singleton();
    KingdomMapView::singleton().openMenu(
        {.buttons = std::move(buttons.items),
         .info = info,
         .tile = ground.toTile(ground.screenToNode(screen)),
         .line = id,
         .closed = [id] { KingdomMapView::singleton().setFlash(id, false); }});
    KingdomMapView::singleton().setFlash(id, true);
}

// An empty tile

static void addBuilding(CPopMenuInfos& buttons, Vec2 tile) // what the player may put there
{
    const int x = int(tile.x), y = int(tile.y);
    buttons.add(2, [tile] {
        if (!CGameLogic::singleton().isInTutorial()) camp(tile);
    });
    if (!MapRules::isAtHome()) return;
    if (!PlaceUseItem::getItems().empty()) buttons.add(59, [tile] { showUniqueDialog<PlaceUseItem>(tile); });
    if (MapRules::checkBlackBlock(x, y)) return;
    if (MapFriends::mayBuild())
        buttons.add(45, [tile] { ScreenClasses::openOrTell("DominionBuildingUI", tile); });
    buttons.add(
        58, [x, y] { ChoiceAnubisUI::openAt(x, y); }, greyUnless(!LogicAnubis::getAlreadyItems().empty()));
}

void onShowSpaceMenu(int x, int y)
{
    constexpr int kOpens = 15; // a sound
    const Vec2 tile{float(x), float(y)};
    CPopMenuInfos buttons;
    if (KingdomMap::singleton().isSelfServer()) {
        buttons.add(18, [x, y] { KingdomMapView::singleton().showMovingModel(x, y); });
        if (MapRules::checkPlacable(x, y)) addBuilding(buttons, tile);
    } else if (!BattleMapVisit::getLookedAt()) { // a war's map is no kingdom to move to
        buttons.add(33, onServerMigrate);
        buttons.add(34, [] { CSystemTip::showInfo({.text = "msg_exped_close", .title = "w_map_34"}); });
    }
    const Ref<Node> mark(KingdomMapView::singleton().markTile(tile));
    KingdomMapView::singleton().openMenu(
        {.buttons = std::move(buttons.items),
         .info = makeInfo<MenuInfo_CoordOnly>("", x, y),
         .tile = tile,
         .closed =
             [mark] {
                 if (mark) mark->removeFromParent();
             },
         .isEmptyTile = true});
    AudioManager::singleton().PlayEffect(kOpens);
}
