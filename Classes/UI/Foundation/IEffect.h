#pragma once
#include "Engine/Scene/Actions.h"
#include "UI/Foundation/IBaseUIComponent.h"

struct EffectConfig;

// Effects that several screens show, by their number
inline constexpr int kEffectFinger = 8007, kEffectRing = 60100;

// A visual effect: a small layout with animations, known by its number in the effect table. One whose animation ends
// removes itself then.
class IEffect : public IBaseUIComponent {
public:
    // Null: the table has no such effect. It plays `animation`, or "autoplay"; `onEnd` is called when that ends, never
    // for one that loops.
    static IEffect* createFromID(
        int id, Node* parent, const char* animation = nullptr, std::function<void()> onEnd = {});
    static Ref<IEffect> create(const EffectConfig& config, Node* parent); // plays nothing by itself
    // One that loops and only adorns. It rests, and moves for a moment after each touch: while the player does nothing,
    // nothing has to be drawn.
    static IEffect* adorn(int id, Node* parent, const char* animation = nullptr);
    void restBetweenTouches(); // the loop that it plays
    void stir();               // moves for a moment now

    void autoPlay(const EffectConfig& config, const char* animation, std::function<void()> onEnd);
    void PlayAnimation(const std::string& key, std::function<void()> onEnd, float speed)
    {
        ui.reader.PlayAnimation(key, std::move(onEnd), speed);
    }
    bool checkLoopAnimation(const std::string& key) const { return ui.reader.isLoop(key); }
    bool hasAnimation(const std::string& key) const { return ui.reader.IsAnimationInfoExists(key); }
    void ShowAnimationFrame(int frame); // and stand still
    void setFrameCallbackFun(std::function<void(const std::string& event)> callback);
    virtual void RunActionByPoints(float /*seconds*/, Vec2 /*from*/, Vec2 /*to*/) {}

private:
    int m_roundsLeft = 0; // of a loop that rests
};

// From a point to another, pointing where it flies. Gravity: downwards, design units per second squared.
act::Interval flight(float seconds, Vec2 from, Vec2 to, float gravity);

// One that can do so under its own gravity.
class CBulletEffect final : public IEffect {
public:
    explicit CBulletEffect(float gravity) : m_gravity(gravity) {}
    void RunActionByPoints(float seconds, Vec2 from, Vec2 to) override;

private:
    float m_gravity;
};
