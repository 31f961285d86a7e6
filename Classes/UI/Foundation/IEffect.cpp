#include "UI/Foundation/IEffect.h"

#include "Config/Model.h"
#include "Render/RenderMgr.h"
#include "UI/Foundation/UIManager.h"

#include <numbers>

static constexpr int kFlyer = 3;

static void loadUnder(IEffect& effect, const EffectConfig& config, Node* parent)
{
    effect.load(config.File);
    if (parent) parent->addChild(Ref<Node>(&effect));
}

Ref<IEffect> IEffect::create(const EffectConfig& config, Node* parent)
{
    auto effect = make<IEffect>();
    loadUnder(*effect, config, parent);
    return effect;
}

IEffect* IEffect::createFromID(int id, Node* parent, const char* animation, std::function<void()> onEnd)
{
    const EffectConfig* config = EffectConfigManager::singleton().getEffectConfig(id);
    if (!config) return nullptr;
    const Ref<IEffect> effect =
        config->Type == kFlyer ? Ref<IEffect>(make<CBulletEffect>(float(config->Gravity))) : make<IEffect>();
    loadUnder(*effect, *config, parent);
    effect->autoPlay(*config, animation, std::move(onEnd));
    effect->setScale(config->Scale);
    ReleasePool::keep(effect); // without a parent it lives until the frame ends
    return effect.get();
}

void IEffect::autoPlay(const EffectConfig& config, const char* animation, std::function<void()> onEnd)
{
    const std::string key = animation ? animation : "autoplay";
    if (checkLoopAnimation(key)) return PlayAnimation(key, {}, config.FrameRate);
    PlayAnimation(
        key,
        [this, onEnd = std::move(onEnd)] {
            const Ref<IEffect> alive(this);
            if (onEnd) onEnd();
            removeFromParent();
        },
        config.FrameRate);
}

IEffect* IEffect::adorn(int id, Node* parent, const char* animation)
{
    IEffect* effect = createFromID(id, parent, animation);
    if (effect) effect->restBetweenTouches();
    return effect;
}

void IEffect::restBetweenTouches()
{
    Timeline* timeline = ui.reader.getTimeline();
    if (!timeline) return;
    timeline->pause();
    timeline->setLastFrameCallback([this, timeline] {
        if (--m_roundsLeft <= 0) timeline->pause();
    });
    listen(UIManager::singleton().touched, [this] {
        if (RenderMgr::singleton().isSeen(*this)) stir();
    });
}

void IEffect::stir()
{
    Timeline* timeline = ui.reader.getTimeline();
    if (!timeline) return;
    m_roundsLeft = timeline->isPlaying() ? 2 : 1; // the present one, and a whole one
    timeline->resume();
}

void IEffect::ShowAnimationFrame(int frame)
{
    if (Timeline* timeline = ui.reader.getTimeline()) timeline->showFrame(frame);
}

void IEffect::setFrameCallbackFun(std::function<void(const std::string&)> callback)
{
    if (Timeline* timeline = ui.reader.getTimeline()) timeline->setEventCallback(std::move(callback));
}

act::Interval flight(float seconds, Vec2 from, Vec2 to, float gravity)
{
    const Vec2 speed{(to.x - from.x) / seconds, (to.y - from.y) / seconds + seconds * gravity / 2};
    return act::custom(seconds, [=](Node& effect, float share) {
        const float time = share * seconds;
        effect.setPosition({from.x + speed.x * time, from.y + speed.y * time - gravity * time * time / 2});
        const float angle = std::atan2(speed.y - gravity * time, speed.x) * 180 / std::numbers::pi_v<float>;
        effect.setRotation(-angle);
    });
}

void CBulletEffect::RunActionByPoints(float seconds, Vec2 from, Vec2 to)
{
    setPosition(from);
    runAction(flight(seconds, from, to, m_gravity));
}
