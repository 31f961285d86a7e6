#pragma once
#include "Engine/Effects/Particles.h"
#include "Engine/Render/Sprite.h"

// Pictures of one texture. The renderer draws neighbours in one call anyway; what a batch adds is that it keeps its
// look: it takes no colour, no opacity and no shader, and gives none on.
class CUIBatchNode : public Node {
public:
    void setColor(Color) override {}
    void setOpacity(uint8_t) override {}
    void setProgramState(Ref<ProgramState>) override {}
    using Node::addChild;
    void addChild(Ref<Node> child, int z) override; // the first picture decides the texture and the blending
    Texture* getTexture() const { return m_texture.get(); }
    Blend getBlend() const { return m_blend; }

protected:
    Ref<Texture> m_texture;
    Blend m_blend;
};

class CUISpriteBatchNode final : public CUIBatchNode {
public:
    explicit CUISpriteBatchNode(const std::string& file);
    explicit CUISpriteBatchNode(Ref<Texture> texture) { m_texture = std::move(texture); }
    void setGray(bool gray); // without effect, as all shaders
};

// Whenever it is shown again, it begins anew.
class CUIParticleSystemQuad2 final : public Particles {
public:
    explicit CUIParticleSystemQuad2(ParticleStyle style = {}) : Particles(std::move(style)) {}
    void setVisible(bool visible) override;
};
