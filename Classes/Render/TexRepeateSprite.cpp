/*
 * Draws a picture that tiles and scrolls in the shader while the node itself stays put. The
 * factories and the cloning both end in show(), which picks the shader, sets up the textures and
 * then sends the uniforms. Scale and speed live in members, so show() can send them again for a
 * new frame. update() ignores its seconds and reads the clock of ShaderMgr instead.
 */
#include "Render/TexRepeateSprite.h"

#include "Engine/App/Scheduler.h"
#include "Render/ShaderMgr.h"

Ref<TexRepeateSprite> TexRepeateSprite::create(const std::string& picture)
{
    const Frame* frame = SheetCache::singleton().getPicture(picture);
    return frame ? createWithSpriteFrame(*frame) : Ref<TexRepeateSprite>();
}

Ref<TexRepeateSprite> TexRepeateSprite::createWithTexture(const Ref<Texture>& texture)
{
    return texture ? createWithSpriteFrame(Frame(texture)) : Ref<TexRepeateSprite>();
}

Ref<TexRepeateSprite> TexRepeateSprite::createWithSpriteFrame(const Frame& frame)
{
    if (!frame.texture) return {};
    auto sprite = make<TexRepeateSprite>();
    sprite->show(frame);
    return sprite;
}

void TexRepeateSprite::onEnter()
{
    EffectSprite::onEnter();
    scheduleUpdate(Scheduler::kSystemPriority);
}

void TexRepeateSprite::show(const Frame& frame)
{
    m_frame = frame;
    setFrame(frame);
    initShader(frame.alphaTexture ? "RepeateTexEtc" : "RepeateTex");
    setTextureParam();
    const Size whole = frame.texture->getSize();
    // The rect holds the upright size. A rotated picture of 30 by 80 covers 80 by 30 in the sheet,
    // so in a texture 400 wide u_frame gets a width of 80 / 400 = 0.2.
    const Size inSheet = frame.rotated ? Size{frame.rect.h, frame.rect.w} : Size{frame.rect.w, frame.rect.h};
    setUniform(
        "u_frame",
        Vec4{frame.rect.x / whole.w, frame.rect.y / whole.h, inSheet.w / whole.w, inSheet.h / whole.h});
    setUVScale(m_scale.x, m_scale.y);
    setUVSpeed(m_speed.x, m_speed.y);
    update(0); // in step with the others from its first picture on
}

void TexRepeateSprite::setTextureParam()
{
    for (Texture* texture : {getTexture(), getTextureAdd()}) {
        if (!texture) continue;
        texture->setFilter(true);
        texture->setRepeat(true, true);
        texture->setLevels(false); // they would show where it begins anew
    }
}

void TexRepeateSprite::setUniform(const char* name, ProgramState::Value value)
{
    if (ProgramState* state = getProgramState()) state->setUniform(name, std::move(value));
}

// A picture that lies on its side in a sheet runs there from top to bottom.
void TexRepeateSprite::setUVScale(float u, float v)
{
    m_scale = {u, v};
    setUniform("u_uvScale", m_frame.rotated ? Vec2{v, u} : m_scale);
}

void TexRepeateSprite::setUVSpeed(float u, float v)
{
    m_speed = {u, v};
    // Along the picture is down the sheet here, and across it is against u: a speed of {2, 1} is
    // sent as {-1, 2}.
    setUniform("u_uvSpeed", m_frame.rotated ? Vec2{-v, u} : m_speed);
}

void TexRepeateSprite::update(float)
{
    // Ten seconds make 1, the unit of the speed: a count of 25000 gives 2.5.
    setUniform("u_timeMs", float(ShaderMgr::singleton().getTimeCount()) / 10000);
}

Ref<Node> TexRepeateSprite::createCloneInstance() const
{
    return make<TexRepeateSprite>();
}

void TexRepeateSprite::copyProperties(const Node& model)
{
    EffectSprite::copyProperties(model);
    const auto& from = static_cast<const TexRepeateSprite&>(model);
    m_scale = from.m_scale;
    m_speed = from.m_speed;
    // Scale and speed must be copied by now, as show() sends them. It also reads the texture's
    // size, so a model without one is left out.
    if (from.m_frame.texture) show(from.m_frame);
    setContentSize(model.getContentSize());
}
