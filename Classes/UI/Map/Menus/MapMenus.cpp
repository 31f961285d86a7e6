#include "UI/Map/Menus/MapMenus.h"

#include "Config/Dominion.h"
#include "Config/Map.h"
#include "Config/Monster.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/Tips/CSystemTip.h"

void CPopMenuInfos::add(int operation, std::function<void()> click, Finish finish)
{
    const auto* row = CClientMapConfig::singleton().getOperateInfo(operation);
    if (!row) return;
    items.push_back(
        {.operation = operation,
         .title = FilledText(row->tid),
         .icon = row->icon_path,
         .click = click ? std::move(click) : [] { CSystemTip::showTid("maincity_not_built"); },
         .finish = std::move(finish)});
}

Ref<MenuInfo_CoordOnly> MenuInfo_CoordOnly::create(
    const std::string& name, int x, int y, const std::string& more)
{
    auto panel = makeCell<MenuInfo_CoordOnly>();
    if (!panel) return {};
    panel->ui.plain("m_pTextName", name);
    panel->ui.plain("m_pTextCoordinate", std::to_string(x) + ':' + std::to_string(y) + more);
    return panel;
}

// Until there is the screen that chooses them.
static const std::vector<QueueHeroInfo> kSomeTroops = {{1, 300}, {2, 300}, {3, 200}};

static void march(int kind, const MapObject& object)
{
    KingdomMap::singleton().doMarch(kind, object.tiles.centre(), object.id, kSomeTroops);
}

static void open(
    const MapObject& object, CPopMenuInfos buttons, const std::string& name, const std::string& more = {})
{
    KingdomMapView::singleton().openMenu(
        {.buttons = std::move(buttons.items),
         .info = MenuInfo_CoordOnly::create(name, object.tiles.x, object.tiles.y, more),
         .object = object.id});
}

void onShowCastleMenu(const MapObject& object)
{
    const auto* castle = object.as<SCastleSynInfoBase>();
    if (!castle) return;
    CPopMenuInfos buttons;
    if (GetMainPlayer()->isSelf(castle->objectId)) {
        for (const int operation : {1, 8, 43, 44})
            buttons.add(operation);
    } else {
        buttons.add(7);
        buttons.add(6, [object] { march(kMarchAttack, object); });
        buttons.add(12, [object] { march(kMarchScout, object); });
        buttons.add(13);
    }
    open(object, buttons, castle->playerName);
}

void onShowMonsterMenu(const MapObject& object)
{
    const auto* monster = object.as<SMonsterSyncInfoBase>();
    const auto* row =
        monster ? CMonsterConfig::singleton().getMonsterConfigInfo(monster->monsterId) : nullptr;
    if (!row) return;
    CPopMenuInfos buttons;
    buttons.add(6, [object] { march(kMarchMonster, object); });
    buttons.add(20);
    open(object, buttons, tr(row->name));
}

void onShowResourceMenu(const MapObject& object)
{
    const auto* field = object.as<SResourceSyncInfoBase>();
    const auto* row = field ? CResourceConfig::singleton().getResourceConfigInfo(field->resourceId) : nullptr;
    if (!row) return;
    CPopMenuInfos buttons;
    if (const auto* own = KingdomMap::singleton().getResourceCollectInfo(object.tiles.x, object.tiles.y)) {
        buttons.add(20);
        buttons.add(5, [queue = own->queueId] { KingdomMap::singleton().recallQueue(queue); });
    } else {
        buttons.add(20);
        buttons.add(4, [object] { march(kMarchGather, object); });
    }
    open(object, buttons, tr(row->name));
}

void onShowDominionMenu(const MapObject& object)
{
    const auto* dominion = object.as<SDominionSynInfoBase>();
    const auto* row =
        dominion ? CDominionConfig::singleton().getConfig(int(dominion->dominionConfigId)) : nullptr;
    if (!row) return;
    CPopMenuInfos buttons;
    for (const int operation : {12, 13, 25, 31})
        buttons.add(operation);
    open(object, buttons, tr(row->TID));
}

void onShowMarchMenu(const ModelMarchInfo& march)
{
    const int64_t id = march.marchId;
    CPopMenuInfos buttons;
    buttons.add(27, [to = march.destination()] { KingdomMapView::singleton().focusPos(to, 0.4f); });
    if (GetMainPlayer()->isSelf(march.ownerId) && !march.isGoingHome())
        buttons.add(52, [id] { KingdomMap::singleton().recallMarch(id); });
    KingdomMapView::singleton().openMenu(
        {.buttons = std::move(buttons.items),
         .info = MenuInfo_CoordOnly::create(GetMainPlayer()->getName(), march.destTileX, march.destTileY),
         .object = id});
    KingdomMapView::singleton().followMarch(id);
}

void onShowSpaceMenu(int x, int y)
{
    CPopMenuInfos buttons;
    buttons.add(18);
    buttons.add(2);
    KingdomMapView::singleton().openMenu(
        {.buttons = std::move(buttons.items),
         .info = MenuInfo_CoordOnly::create("", x, y),
         .tile = {float(x), float(y)}});
}
