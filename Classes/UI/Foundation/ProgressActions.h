#pragma once
#include "Engine/Render/NineSlice.h"
#include "Engine/Scene/Actions.h"
#include "Engine/Scene/Follow.h"

// Actions of bars, panels and layers that follow something.

// A loading bar from one percentage to another. A child "m_pImageCursor" or "m_pSpriteCursor" rides on its end.
struct CLoadingBarProgressAction {
    static act::Interval create(float from, float to, float seconds);
};
struct CArcLoadingBarProgressAction { // of a bar that covers what is done
    static act::Interval create(float from, float to, float seconds)
    {
        return CLoadingBarProgressAction::create(100 - from, 100 - to, seconds);
    }
};
struct ProgressFromToEx {
    static act::Interval create(float seconds, float from, float to)
    {
        return CLoadingBarProgressAction::create(from, to, seconds);
    }
};
struct CProgressAction { // the width of a sprite, 1 for the whole
    static act::Interval create(float from, float to, float seconds);
};
struct ResizeTo {
    static act::Interval create(float seconds, Size size);
};

// A bar made of a nine-slice picture, which may run around several times before it stops. It keeps the picture.
class C9ScaleSpritePorgress final : public Object {
public:
    enum class EProgressType { Width, Height };
    enum class EAnimType { Straight, Forward, Backward }; // the last two run over the end and begin anew
    static Ref<C9ScaleSpritePorgress> create(Ref<NineSlice> sprite); // null without one
    ~C9ScaleSpritePorgress() override;
    void setTarget9ScaleSprite(Ref<NineSlice> sprite); // its size now is that of the full bar
    void setPorgressType(EProgressType type) { m_type = type; }
    void setPercentage(float share); // 0 to 1, at once
    // `start` and `target` are shares, too; without a start it goes on from where the last one was to end.
    void progressToPercentage(
        float secondsPerFullBar, float target, EAnimType type = EAnimType::Straight, float extraLaps = 0,
        std::optional<float> start = {});
    void stopUpdatePercentage(); // it shows where it was to end
    float getCurrentPercentage() const { return m_current; }
    NineSlice* getTargetSprite() const { return m_sprite.get(); }

private:
    void step(float seconds);
    Ref<NineSlice> m_sprite;
    Size m_full;
    EProgressType m_type = EProgressType::Width;
    EAnimType m_animation = EAnimType::Straight;
    float m_current = 0, m_speed = 0, m_end = 0;
    std::optional<float> m_final;
};

// Keeps the node that runs it at an offset from another one, wherever both hang.
class FollowTarget final : public Follow {
public:
    explicit FollowTarget(Ref<Node> followed, Vec2 offset = {})
        : Follow(std::move(followed)),
          m_offset(offset)
    {
    }
    void step(float seconds) override;
    Ref<Action> clone() const override;

private:
    Vec2 m_offset;
};

// The light that an arrow draws behind itself for so long, and that fades then.
void leaveTrail(Node& missile, float flightSec);

// With a boundary as its base; without one the node stands where the followed one's origin is.
class FullScreenFollow final : public Follow {
public:
    using Follow::Follow;
    void step(float seconds) override;
    Ref<Action> clone() const override;
};

// A far layer: it moves sideways only, by a share of the followed node's way.
class FarScreenFollow final : public Follow {
public:
    explicit FarScreenFollow(Ref<Node> followed, Rect boundary = {}, float factor = 1);
    void step(float seconds) override;
    Ref<Action> clone() const override;

private:
    float placeOfFollowed() const;
    float m_last, m_factor;
};
