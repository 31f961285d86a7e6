#pragma once
#include "Engine/Render/ProgramState.h"
#include "Render/EffectSprite.h"

// A strip whose picture repeats and runs along, such as the line of a march. All strips keep the same time.
class TexRepeateSprite final : public EffectSprite {
public:
    static Ref<TexRepeateSprite> create(const std::string& picture); // null: there is none
    static Ref<TexRepeateSprite> createWithTexture(const Ref<Texture>& texture);
    static Ref<TexRepeateSprite> createWithSpriteFrame(const Frame& frame);

    void setUVScale(float u, float v); // how often the picture repeats along and across; mirrored below 0
    void setUVSpeed(float u, float v); // how often it passes by in 10 seconds
    void onEnter() override;
    void update(float seconds) override;

protected:
    Ref<Node> createCloneInstance() const override;
    void copyProperties(const Node& model) override;

private:
    void show(const Frame& frame);
    void setTextureParam();
    void setUniform(const char* name, ProgramState::Value value);
    Frame m_frame;
    Vec2 m_scale{1, 1}, m_speed;
};
