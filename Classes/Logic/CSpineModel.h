#pragma once
#include "Engine/Effects/Skeleton.h"

// Figures of bones as screens show them.
class CSpineModel final : public Skeleton {
public:
    using Skeleton::Skeleton;
    // Null: one of the files is missing.
    static Ref<CSpineModel> create(const std::string& skeleton, const std::string& atlas, float scale = 1);
    // The same, and it moves.
    static Ref<CSpineModel> createModel(
        const std::string& skeleton, const std::string& atlas, float scale = 1,
        const std::string& animation = "animation");
    // A hero, placed and dressed as the model table says.
    enum class Scale { Given, OfModel }; // OfModel: times the model's own
    static Ref<CSpineModel> createModel(
        int heroModel, float scale = 1, const std::string& animation = "animation",
        Scale kind = Scale::OfModel);
    static bool checkSpineFile(const std::string& skeleton, const std::string& atlas);
};
