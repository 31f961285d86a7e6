#include "Logic/Activity/COperationActivityManager.h"
#include "Logic/Map/MapRules.h"
#include "UI/MainUI/HudButtons.h"
#include "UI/Map/Menus/MapMenus.h"
#include "UI/Map/Models/MapBaseModel.h"

// A camel of the event: it fades while somebody drives it.
class CMapCamelModel final : public MapBaseModel {
public:
    CMapCamelModel() : MapBaseModel("scene/camel_0.csb") {}
    void show(const MapObject& object) override
    {
        constexpr uint8_t kBusy = 102;
        const auto* camel = object.as<SCamelSyncInfoBase>();
        const auto* row = COperationActivityManager::singleton().getCamelRow();
        showName({"warfare_map_name", tr(row ? row->tid_retrieve_monster_name : "map_camels")});
        if (Node* picture = ui.find(Name<>("m_pLayerModel")))
            picture->setOpacity(camel && camel->camelState ? kBusy : 255);
    }
};

static const HudButton s_search(
    "m_pSearchCamel",
    [] {
        const auto& events = COperationActivityManager::singleton();
        return KingdomMapView::singleton().isOpen() && MapRules::isAtHome() &&
            events.IsOperationRuning(events.kCamels);
    },
    [] {
        KingdomMapView::singleton().removeMenu();
        COperationActivityManager::singleton().DoSearchCamel();
    });

static const HudLook s_look("Image_SearchCamel", "m_pText_search_camel_title", []() -> HudLook::Look {
    const auto* row = COperationActivityManager::singleton().getCamelRow();
    return row ? HudLook::Look{row->img_retrieve_search_btn, row->tid_retrieve_search_btn} : HudLook::Look{};
});

static MapKindPart camel([](MapKinds& kinds) {
    kinds.add(
        MapKind::Camel,
        {.make = [](const MapObject&) -> Ref<MapBaseModel> { return makeCell<CMapCamelModel>(); },
         .tapped = onShowCamelMenu,
         .tapOrder = MapKindInfo::Camels});
});
