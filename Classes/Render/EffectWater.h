#pragma once
#include "Render/Effect3D.h"

// Light that plays on water: two pictures of waves, shifted over time and added to the model's own colours.
class EffectWater final : public Effect3D {
public:
    EffectWater();
    ~EffectWater() override;
    void draw(const Mat4& modelToWorld) override;

    // Of the model's first mesh; nothing without one.
    void setUniformFloat(const std::string& name, float value) { setUniform(name, value); }
    void setUniformVec3(const std::string& name, Vec3 value) { setUniform(name, value); }
    void setUniformVec4(const std::string& name, Vec4 value) { setUniform(name, value); }
    const ProgramState* getState() const { return m_states[0].get(); }
    // "waterfloat NAME VALUE", "watervec4 NAME X Y Z W"
    bool processConsoleCommand(const std::string& name, const Arguments& arguments) override;

protected:
    Ref<ProgramState> createState(const Mesh& mesh) override;

private:
    void setUniform(const std::string& name, ProgramState::Value value);
    Ref<Texture> m_mask, m_caustics;
};
