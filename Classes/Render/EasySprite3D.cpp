/*
 * Draws a 3D model together with effects sorted by order, between a begin and an end call of the
 * render manager. Negative orders are queued before the model's meshes and positive ones after
 * them. The screen variant replaces only the begin call and shares the rest.
 */
#include "Render/EasySprite3D.h"

#include "Render/RenderMgr.h"

#include <algorithm>

template <class T>
static Ref<T> load(const std::string& file, const std::string& texture)
{
    auto model = ModelData::load(file);
    if (!model) return {};
    auto sprite = make<T>(std::move(model));
    if (!texture.empty()) sprite->setTexture(TextureCache::singleton().get(texture));
    return sprite;
}

Ref<EasySprite3D> EasySprite3D::create(const std::string& model, const std::string& texture)
{
    return load<EasySprite3D>(model, texture);
}

Ref<EasyUISprite3D> EasyUISprite3D::create(const std::string& model, const std::string& texture)
{
    return load<EasyUISprite3D>(model, texture);
}

EasySprite3D::~EasySprite3D()
{
    // Effects keep a bare pointer to their sprite, which must not outlast it.
    for (const Pass& pass : m_effects) // somebody may still hold one
        pass.effect->setTarget(nullptr);
}

void EasySprite3D::addEffect(Ref<Effect3D> effect, int order)
{
    if (!effect) return;
    effect->setTarget(this);
    // Finds the place behind equal orders, so effects of the same order draw in the sequence they
    // were added.
    const auto after =
        std::ranges::upper_bound(m_effects, order, {}, [](const Pass& pass) { return pass.order; });
    m_effects.insert(after, {std::move(effect), order});
    changed();
}

void EasySprite3D::setDrawSelf(bool draw)
{
    m_drawSelf = draw;
    changed();
}

void EasySprite3D::beforeDraw(Renderer& renderer)
{
    RenderMgr::singleton().BeginDraw3DMesh(renderer);
}

void EasyUISprite3D::beforeDraw(Renderer& renderer)
{
    RenderMgr::singleton().BeginDraw3DUIMesh(renderer);
}

void EasySprite3D::draw(Renderer& renderer, const Mat4& nodeToWorld)
{
    beforeDraw(renderer);
    const Mat4 modelToWorld = getModelToWorld(nodeToWorld);
    const auto drawEffects = [&](auto isTurn) {
        for (const auto& [effect, order] : m_effects)
            if (isTurn(order))
                renderer.addCustom(
                    [effect = effect.get(), modelToWorld] { effect->draw(modelToWorld); }, getGlobalZOrder());
    };
    drawEffects([](int order) { return order < 0; });
    if (m_drawSelf) drawMeshes(renderer, nodeToWorld);
    drawEffects([](int order) { return order > 0; });
    RenderMgr::singleton().EndDraw3DMesh(renderer);
}
