#include "Engine/Effects/Particles.h"

#include "Engine/Core/Files.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Random.h"
#include "Engine/Events/EventDispatcher.h"

#include <algorithm>
#include <numbers>
#include <sstream>

static float readNumber(std::istream& in, float fallback)
{
    constexpr float kLargest = 100'000;
    float value = 0;
    return in >> value ? std::clamp(value, -kLargest, kLargest) : fallback;
}

static Color readColor(std::istream& in)
{
    int r = 255, g = 255, b = 255, a = 255;
    in >> r >> g >> b >> a;
    const auto byte = [](int v) { return uint8_t(std::clamp(v, 0, 255)); };
    return {byte(r), byte(g), byte(b), byte(a)};
}

static bool readValue(const std::string& key, std::istream& in, ParticleStyle& style) // false: unknown
{
    const std::pair<const char*, ParticleStyle::Range*> ranges[] = {
        {"life", &style.life}, {"speed", &style.speed},         {"angle", &style.angle},
        {"spin", &style.spin}, {"startSize", &style.startSize}, {"endSize", &style.endSize}};
    for (const auto& [name, range] : ranges)
        if (key == name) return *range = {readNumber(in, range->value), readNumber(in, range->spread)}, true;
    if (key == "picture") return in >> style.picture, true;
    if (key == "most") return style.most = int(readNumber(in, float(style.most))), true;
    if (key == "rate") return style.rate = readNumber(in, style.rate), true;
    if (key == "duration") return style.duration = readNumber(in, style.duration), true;
    if (key == "area") return style.area = {readNumber(in, 0), readNumber(in, 0)}, true;
    if (key == "gravity") return style.gravity = {readNumber(in, 0), readNumber(in, 0)}, true;
    if (key == "startColor") return style.startColor = readColor(in), true;
    if (key == "endColor") return style.endColor = readColor(in), true;
    if (key == "additive") return style.additive = true;
    return false;
}

ParticleStyle ParticleStyle::read(const std::string& file)
{
    ParticleStyle style;
    const std::string text = Files::singleton().readText(file);
    if (text.empty()) logLine("%s: missing", file.c_str());
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream in(line);
        std::string key;
        if (!(in >> key) || key[0] == '#' || readValue(key, in, style)) continue;
        logLine("%s: particles know no %s", file.c_str(), key.c_str());
    }
    style.most = std::clamp(style.most, 0, 10'000);
    style.rate = std::clamp(style.rate, 0.f, 10'000.f);
    return style;
}

Particles::Particles(ParticleStyle style) : m_style(std::move(style))
{
    if (const Frame* frame = SheetCache::singleton().getPicture(m_style.picture)) m_frame = *frame;
}

void Particles::reset()
{
    m_particles.clear();
    m_due = m_elapsed = 0;
    m_emitting = true;
    changed();
}

Mat4 Particles::livingSpace() const
{
    if (m_space == Space::Relative) return getNodeToWorld();
    return m_reference ? m_reference->getNodeToWorld() : Mat4();
}

static float pick(ParticleStyle::Range range)
{
    return range.value + range.spread * randomFloat(-1, 1);
}

void Particles::emit()
{
    const Vec3 middle = (livingSpace().inverted() * getNodeToWorld()).transform(Vec3{});
    const float angle = pick(m_style.angle) * std::numbers::pi_v<float> / 180, speed = pick(m_style.speed);
    Particle born;
    born.place = {
        middle.x + m_style.area.x * randomFloat(-1, 1), middle.y + m_style.area.y * randomFloat(-1, 1)};
    born.z = middle.z;
    born.way = {std::cos(angle) * speed, std::sin(angle) * speed};
    born.life = born.left = std::max(0.01f, pick(m_style.life));
    born.spin = pick(m_style.spin);
    born.startSize = std::max(0.f, pick(m_style.startSize));
    born.endSize = std::max(0.f, pick(m_style.endSize));
    m_particles.push_back(born);
    changed();
}

void Particles::onEnter()
{
    Node::onEnter();
    scheduleUpdate();
}

void Particles::onExit()
{
    if (isLeavingForGood()) m_reference = {}; // which may hold this node
    Node::onExit();
}

void Particles::update(float seconds)
{
    if (!m_particles.empty()) changed(); // also when the last one ends
    for (auto& particle : m_particles) {
        particle.left -= seconds;
        particle.way += m_style.gravity * seconds;
        particle.place += particle.way * seconds;
        particle.rotation += particle.spin * seconds;
    }
    std::erase_if(m_particles, [](const Particle& particle) { return particle.left <= 0; });
    m_elapsed += seconds;
    if (m_style.duration >= 0 && m_elapsed > m_style.duration) m_emitting = false;
    for (m_due += m_emitting ? seconds * m_style.rate : 0; m_due >= 1; m_due -= 1)
        if (int(m_particles.size()) < m_style.most) emit();
}

void Particles::draw(Renderer& renderer, const Mat4&)
{
    if (!m_frame.texture || m_particles.empty()) return;
    const Mat4 space = livingSpace();
    const Material material{
        .texture = m_frame.texture.get(),
        .alphaTexture = m_frame.alphaTexture.get(),
        .blend = m_style.additive ? Blend::kAdditive : Blend::kAlpha};
    const auto corners = renderer.addQuads(material, m_particles.size(), getGlobalZOrder());
    for (size_t i = 0; i < m_particles.size(); ++i) {
        const Particle& p = m_particles[i];
        const float age = 1 - p.left / p.life, half = (p.startSize + (p.endSize - p.startSize) * age) / 2;
        const auto mixed = [&](uint8_t from, uint8_t to) {
            return uint8_t(float(from) + float(to - from) * age);
        };
        const Color &a = m_style.startColor, &b = m_style.endColor;
        const Color color{
            mixed(a.r, b.r), mixed(a.g, b.g), mixed(a.b, b.b),
            uint8_t(mixed(a.a, b.a) * getDisplayedColor().a / 255)};
        const float turn = p.rotation * std::numbers::pi_v<float> / 180;
        const Vec2 side{std::cos(turn) * half, std::sin(turn) * half}, up{-side.y, side.x};
        for (int corner = 0; corner < 4; ++corner) {
            const bool right = corner & 1, top = corner & 2;
            const Vec2 at = p.place + side * (right ? 1.f : -1.f) + up * (top ? 1.f : -1.f);
            const Vec3 world = space.transform(Vec3{at.x, at.y, p.z});
            const Vec2 uv = m_frame.toTexture(right ? m_frame.rect.w : 0, top ? 0 : m_frame.rect.h);
            corners[i * 4 + size_t(corner)] = {world.x, world.y, world.z, color, uv.x, uv.y};
        }
    }
}

Ref<Node> Particles::createCloneInstance() const
{
    auto copy = make<Particles>(m_style);
    copy->m_space = m_space;
    return copy;
}

void Particles::setEnabled(bool enabled)
{
    if (std::exchange(s_enabled, enabled) != enabled)
        EventDispatcher::singleton().dispatch("PARTICLE_SYSTEM_CHANGE_STATE", enabled);
}
