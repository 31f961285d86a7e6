#include "Logic/CSpineModel.h"

#include "Config/Model.h"
#include "Engine/Core/Files.h"

bool CSpineModel::checkSpineFile(const std::string& skeleton, const std::string& atlas)
{
    const auto& files = Files::singleton();
    return !skeleton.empty() && !atlas.empty() && files.exists(skeleton) && files.exists(atlas);
}

Ref<CSpineModel> CSpineModel::create(const std::string& skeleton, const std::string& atlas, float scale)
{
    return checkSpineFile(skeleton, atlas) ? make<CSpineModel>(skeleton, atlas, scale) : nullptr;
}

Ref<CSpineModel> CSpineModel::createModel(
    const std::string& skeleton, const std::string& atlas, float scale, const std::string& animation)
{
    auto model = create(skeleton, atlas, scale);
    if (model) model->setAnimation(animation, Loop::Forever);
    return model;
}

Ref<CSpineModel> CSpineModel::createModel(
    int heroModel, float scale, const std::string& animation, Scale kind)
{
    const auto* row = CModelConfig::singleton().getHeroInfo(heroModel);
    if (!row) return nullptr;
    if (kind == Scale::OfModel) scale *= row->Scale;
    auto model = createModel(row->DataFile, row->AtlasFile, scale, animation);
    if (!model) return nullptr;
    model->setPosition(model->getPosition() + Vec2{row->Offset.x, row->Offset.y});
    if (!row->Skin.empty()) model->setSkin(row->Skin);
    return model;
}
