#include "UI/Map/Menus/MapMenus.h"

#include "Config/Map.h"
#include "Logic/Map/LogicAnubis.h"
#include "Logic/Map/MapFriends.h"
#include "Logic/Map/MapRules.h"
#include "Logic/PlayerUser.h"
#include "UI/Map/Placement/PlaceUseItem.h"
#include "UI/Map/Servers/ServerMigrateUI.h"
#include "UI/March/CrusadeAnubisUI.h"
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

// A march

void onShowMarchMenu(const ModelMarchInfo& march)
{
    constexpr int kLastToRecall = 48;
    const int64_t id = march.marchId;
    const auto lookAt = [](Vec2 tile) {
        return [tile] { KingdomMapView::singleton().focusPos(tile, 0.15f); };
    };
    const bool isOwn = GetMainPlayer()->isSelf(march.ownerId);
    CPopMenuInfos buttons;
    if (isOwn && !march.armies.empty())
        buttons.add(16, [id] { KingdomMap::singleton().requestMarchArmyInfo(id); });
    buttons.add(27, lookAt(march.destination()));
    if (isOwn && march.marchType <= kLastToRecall)
        buttons.add(52, [id] { showUniqueDialog<CMarchBackUI>(id); });
    if (!isOwn) buttons.add(56, lookAt(march.source()));
    auto info =
        makeInfo<MenuInfo_March>(isOwn ? GetMainPlayer()->getName() : "", march.destTileX, march.destTileY);
    if (info) info->setExpedition(march);
    KingdomMapView::singleton().openMenu({.buttons = std::move(buttons.items), .info = info, .object = id});
    KingdomMapView::singleton().followMarch(id);
}

// An empty tile

static void addBuilding(CPopMenuInfos& buttons, Vec2 tile) // what the player may put there
{
    const int x = int(tile.x), y = int(tile.y);
    buttons.add(2, [tile] { camp(tile); });
    if (!PlaceUseItem::getItems().empty()) buttons.add(59, [tile] { showUniqueDialog<PlaceUseItem>(tile); });
    if (KingdomMap::singleton().getSelfMapType() || MapRules::checkBlackBlock(x, y)) return;
    if (MapFriends::mayBuild()) buttons.add(45, [tile] { ScreenClasses::openOrTell("DominionBuildingUI", tile); });
    buttons.add(58, [x, y] { ChoiceAnubisUI::openAt(x, y); }, greyUnless(!LogicAnubis::getAlreadyItems().empty()));
}

void onShowSpaceMenu(int x, int y)
{
    const Vec2 tile{float(x), float(y)};
    CPopMenuInfos buttons;
    if (KingdomMap::singleton().isSelfServer()) {
        buttons.add(18, [x, y] { KingdomMapView::singleton().showMovingModel(x, y); });
        if (MapRules::checkPlacable(x, y)) addBuilding(buttons, tile);
    } else {
        buttons.add(33, onServerMigrate);
    }
    KingdomMapView::singleton().openMenu(
        {.buttons = std::move(buttons.items), .info = makeInfo<MenuInfo_CoordOnly>("", x, y), .tile = tile});
}
