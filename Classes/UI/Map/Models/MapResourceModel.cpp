/*
 * Draws a field with its level, its effect and the flag of whoever holds it. The row of the
 * field's id leads to the model, the level and the effect; without a row the level is 0, which
 * hides the badge.
 */
#include "UI/Map/Models/MapResourceModel.h"

#include "Config/Model.h"
#include "Config/Monster.h"
#include "Logic/Map/MapFriends.h"
#include "Logic/PlayerUser.h"
#include "UI/Map/Menus/MapMenus.h"

void MapResourceModel::show(const MapObject& object)
{
    const auto* field = object.as<SResourceSyncInfoBase>();
    if (!field) return;
    const auto* row = CResourceConfig::singleton().getResourceConfigInfo(field->resourceId);
    const auto* model = row ? CModelConfig::singleton().getResourceInfo(row->model) : nullptr;
    if (model) showModel(*model);
    showLevel(row ? row->lv : 0);
    const bool isOwn = GetMainPlayer()->isSelf(field->occupierId);
    const bool isFriend = !isOwn && MapFriends::isMember(field->occupierId);
    // An occupier of 0 means that nobody is there, so neither the own flag nor the stranger's is
    // shown.
    ui.show("m_pimgMonster_1", field->occupierId && isOwn);
    ui.show("m_pimgMonster_2", isFriend);
    ui.show("m_pimgMonster_3", field->occupierId && !isOwn && !isFriend);
    // A negative id in the table becomes 0, which keepEffects leaves out.
    keepEffects("m_pEffect", {row ? std::max(0, row->effect_id) : 0});
}

static MapKindPart field([](MapKinds& kinds) {
    kinds.add(
        MapKind::Resource,
        {.make = [](const MapObject&) -> Ref<MapBaseModel> { return makeCell<MapResourceModel>(); },
         .tapped = onShowResourceMenu});
});
