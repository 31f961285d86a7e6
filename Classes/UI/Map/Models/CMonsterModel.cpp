#include "UI/Map/Models/CMonsterModel.h"

#include "Config/Client.h"
#include "Config/Model.h"
#include "Config/Monster.h"
#include "UI/Map/Menus/MapMenus.h"

static constexpr int kUnknownModel = 1;

void CMonsterModel::show(const MapObject& object)
{
    const auto* monster = object.as<SMonsterSyncInfoBase>();
    if (!monster) return;
    const auto* row = CMonsterConfig::singleton().getMonsterConfigInfo(monster->monsterId);
    if (!row) return;
    const auto& models = CModelConfig::singleton();
    const auto* model = models.getMonsterInfo(row->model);
    if (!model) model = models.getMonsterInfo(kUnknownModel);
    if (model) {
        showModel(*model);
        m_dead = model->ImageFile;
        m_dead.insert(m_dead.rfind('.') == m_dead.npos ? m_dead.size() : m_dead.rfind('.'), "_die");
    }
    showLevel(row->lv);
}

void CMonsterModel::playDeath(std::function<void()> atEnd)
{
    fall(m_dead, std::move(atEnd), CClientGlobalConfig::singleton().Monster.DieTime);
}

static MapKindPart monster([](MapKinds& kinds) {
    kinds.add(
        MapKind::Monster,
        {.make = [](const MapObject&) -> Ref<MapBaseModel> { return makeCell<CMonsterModel>(); },
         .tapped = onShowMonsterMenu});
});
