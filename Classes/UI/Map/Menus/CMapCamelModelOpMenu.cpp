#include "UI/Map/Menus/CMapCamelModelOpMenu.h"

#include "Logic/Activity/COperationActivityManager.h"
#include "Logic/Chat/ChatFunction.h"
#include "UI/Foundation/Layouts/Placeholder.h"
#include "UI/Map/Menus/MapMenus.h"
#include "UI/March/MarchStart.h"

void CMapCamelModelOpMenu::show(const MapObject& camel)
{
    const auto& camels = COperationActivityManager::singleton();
    if (const auto* row = camels.getCamelRow()) ui.text("Text_1", row->tid_retrieve_search_tips);
    if (Node* holder = ui.find(Name<>("m_pCoordMenuNode")))
        if (const auto info = makeInfo<MenuInfo_CoordOnly>("", camel.tiles.x, camel.tiles.y)) {
            info->setShare(createDiffNation(0, camel.tiles.x, camel.tiles.y, ChatFunction::Camel, ""));
            info->setPosition({-info->getContentSize().w / 2, 0});
            holder->addChild(info);
        }
    const auto around = camels.GetNearestCamelCity({float(camel.tiles.x), float(camel.tiles.y)});
    for (int direction = 0; direction < int(around.size()); ++direction) {
        showArrow(direction, around[size_t(direction)]);
        ui.click(numbered("m_pBtnTouch_%d", direction), [camel, direction] {
            KingdomMapView::singleton().removeMenu();
            driveCamel(camel, direction);
        });
    }
}

void CMapCamelModelOpMenu::showArrow(int direction, const SLocateCamelCity& city)
{
    constexpr float kTurns[] = {180, 215, 270, 145, 325, 90, 35, 0}; // of an arrow to the right
    const bool hasCity = !city.icon.empty();
    ui.show(numbered("m_pBtnTouch_%d", direction), city.cityId != -1);
    ui.show(numbered("m_pArrowNd_%d", direction), !hasCity);
    ui.show(numbered("m_pCastleImg_%d", direction), hasCity);
    ui.show(numbered("m_pCastleBgNd_%d", direction), hasCity);
    if (Node* arrow = ui.find(Name<>(numbered("m_pArrowNd_%d", direction))))
        arrow->setRotation(kTurns[direction]);
    if (!hasCity) return;
    ui.image(numbered("m_pCastleImg_%d", direction), city.icon);
    const char* name = numbered("m_pCastleNameText_%d", direction);
    if (city.level == SLocateCamelCity::kMain)
        ui.text(name, "retrieve_city_4");
    else
        ui.text(name, "retrieve_city_3", tr(city.nameTid));
    ui.showLong(name);
}

void onShowCamelMenu(const MapObject& object)
{
    const auto* camel = object.as<SCamelSyncInfoBase>();
    if (!camel || camel->camelState || !KingdomMap::singleton().isSelfServer()) return; // somebody drives it
    const auto panel = makeCell<CMapCamelModelOpMenu>();
    if (!panel) return;
    panel->show(object);
    KingdomMapView::singleton().openMenu({.info = panel, .object = object.id});
}
