#pragma once
#include "Engine/Render/Renderer.h"
#include "Engine/Render/Sheet.h"
#include "Engine/Scene/Node.h"

// How particles are born and live. A file has a line a value: "rate 40", "speed 60 20" (value and its spread).
struct ParticleStyle {
    struct Range {
        float value = 0, spread = 0;
    };
    std::string picture;
    int most = 100;      // alive at once
    float rate = 20;     // born in a second
    float duration = -1; // of the emission in seconds; negative: until it is stopped
    Vec2 area;           // they are born within this distance of the middle
    Range life{1, 0}, speed{50, 10}, angle{90, 10}, spin, startSize{20, 0}, endSize{20, 0};
    Vec2 gravity;
    Color startColor, endColor;
    bool additive = false;

    static ParticleStyle read(const std::string& file); // a missing or odd line keeps its default
};

// Sparks, smoke, falling leaves.
class Particles : public Node {
public:
    explicit Particles(ParticleStyle style);
    explicit Particles(const std::string& file) : Particles(ParticleStyle::read(file)) {}
    const char* kind() const override { return "particles"; }

    void stop() { m_emitting = false; } // those that live go on
    void reset();                       // none lives, and the emission begins anew
    size_t getCount() const { return m_particles.size(); }
    enum class Space { Free, Relative }; // emitted ones stay where they are, or move with this node
    void setSpace(Space space) { m_space = space; }
    void setReference(Node* node) { m_reference = node; } // they live relative to it; null: to the world

    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;
    void draw(Renderer& renderer, const Mat4& nodeToWorld) override;

    // Only read by game code, before it makes an effect; raises "PARTICLE_SYSTEM_CHANGE_STATE" on every change.
    static void setEnabled(bool enabled);
    static bool areEnabled() { return s_enabled; }

protected:
    Ref<Node> createCloneInstance() const override;

private:
    struct Particle {
        Vec2 place, way; // in the space they live in
        float z = 0, life = 0, left = 0, rotation = 0, spin = 0, startSize = 0, endSize = 0;
    };
    Mat4 livingSpace() const; // to the world
    void emit();
    ParticleStyle m_style;
    Frame m_frame;
    std::vector<Particle> m_particles;
    Ref<Node> m_reference;
    Space m_space = Space::Free;
    float m_due = 0, m_elapsed = 0;
    bool m_emitting = true;
    static inline bool s_enabled = true;
};
