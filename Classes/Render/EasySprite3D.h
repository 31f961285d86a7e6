#pragma once
#include "Engine/Render/Sprite3D.h"
#include "Render/Effect3D.h"

// A 3D model with effects: further passes before and after its own drawing. It appears where a render node of the
// render manager stands in the scene, however deep it is itself.
class EasySprite3D : public Sprite3D {
public:
    using Sprite3D::Sprite3D;
    ~EasySprite3D() override;
    static Ref<EasySprite3D> create(const std::string& model, const std::string& texture = {}); // null: none

    // Negative orders come before the model, positive ones after it, each from the lowest; 0 is never drawn.
    void addEffect(Ref<Effect3D> effect, int order);
    void setDrawSelf(bool draw);                   // off: only its effects are seen
    int getConfigId() const { return m_configId; } // free for its owner
    void setConfigId(int id) { m_configId = id; }
    void draw(Renderer& renderer, const Mat4& nodeToWorld) override;

protected:
    virtual void beforeDraw(Renderer& renderer);
    Ref<Node> createCloneInstance() const override { return {}; } // its effects belong to it alone

private:
    struct Pass {
        Ref<Effect3D> effect;
        int order;
    };
    std::vector<Pass> m_effects; // by order
    int m_configId = 0;
    bool m_drawSelf = true;
};

// The same among screens.
class EasyUISprite3D final : public EasySprite3D {
public:
    using EasySprite3D::EasySprite3D;
    static Ref<EasyUISprite3D> create(const std::string& model, const std::string& texture = {});

protected:
    void beforeDraw(Renderer& renderer) override;
};
