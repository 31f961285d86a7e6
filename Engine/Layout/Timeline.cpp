#include "Engine/Layout/Timeline.h"

#include "Engine/Render/NineSlice.h"
#include "Engine/Render/Sprite.h"

#include <algorithm>
#include <cmath>

static constexpr float kFramesASecond = 60;

Timeline::Timeline(std::shared_ptr<const LayoutData> layout) : m_layout(std::move(layout))
{
    for (const auto& animation : m_layout->animations)
        m_duration = std::max(m_duration, animation.last);
}

const LayoutAnimation* Timeline::findAnimation(const std::string& name) const
{
    const auto& all = m_layout->animations;
    const auto found = std::find_if(all.begin(), all.end(), [&](const auto& a) { return a.name == name; });
    return found == all.end() ? nullptr : &*found;
}

bool Timeline::play(const std::string& name, Loop loop)
{
    const auto* animation = findAnimation(name);
    if (animation) play(animation->first, animation->last, loop);
    return animation;
}

void Timeline::play(int firstFrame, int lastFrame, Loop loop)
{
    m_first = std::clamp(firstFrame, 0, m_duration);
    m_last = std::clamp(lastFrame, m_first, m_duration);
    m_loop = loop;
    m_playing = true;
    rewind();
    apply(m_frame);
}

void Timeline::rewind()
{
    m_frame = float(m_first);
    m_toldUntil = m_frame - 1;
}

void Timeline::showFrame(int frame)
{
    m_playing = false;
    m_frame = float(std::clamp(frame, 0, m_duration));
    apply(m_frame);
}

void Timeline::start(Node& root)
{
    Action::start(root);
    m_bound.clear();
    for (const auto& animation : m_layout->animations)
        for (const auto& track : animation.tracks)
            if (track.control == "-" || track.control == root.getName())
                m_bound.push_back({&animation, &track, nullptr});
            else if (Node* part = root.findByName(track.control))
                m_bound.push_back({&animation, &track, part});
    if (m_playing) apply(m_frame);
}

void Timeline::stop()
{
    m_bound.clear();
    Action::stop();
}

void Timeline::step(float seconds)
{
    if (!m_playing) return;
    const Ref<Timeline> alive(this);
    const float end = float(m_last);
    m_frame = std::min(m_frame + seconds * kFramesASecond * m_speed, end);
    apply(m_frame);
    raiseEvents();
    if (m_frame < end || !m_playing) return;
    if (m_loop == Loop::Forever && m_last > m_first)
        rewind();
    else
        m_playing = false;
    if (const auto callback = m_onLastFrame) callback();
}

void Timeline::raiseEvents()
{
    const float until = m_frame, after = std::exchange(m_toldUntil, until);
    for (size_t i = 0; i < m_bound.size(); ++i) { // a callback may stop the timeline
        const LayoutTrack& track = *m_bound[i].track;
        if (track.property != LayoutTrack::Property::Event) continue;
        for (const auto& key : track.keys)
            if (float(key.frame) > after && float(key.frame) <= until)
                if (const auto callback = m_onEvent) callback(key.word);
    }
}

static float shaped(LayoutTrack::Curve curve, float t)
{
    switch (curve) {
    case LayoutTrack::Curve::Linear: return t;
    case LayoutTrack::Curve::In: return t * t;
    case LayoutTrack::Curve::Out: return 1 - (1 - t) * (1 - t);
    case LayoutTrack::Curve::InOut: return t * t * (3 - 2 * t);
    }
    return t;
}

static void set(
    Node& node, LayoutTrack::Property property, const std::array<float, 4>& v, const std::string& word)
{
    using Property = LayoutTrack::Property;
    const auto byte = [](float value) { return uint8_t(std::clamp(std::lround(value), 0l, 255l)); };
    switch (property) {
    case Property::Position: node.setPosition({v[0], v[1]}); break;
    case Property::Scale: node.setScale(v[0], v[1]); break;
    case Property::Rotation: node.setRotation(v[0]); break;
    case Property::Skew: node.setSkew(v[0], v[1]); break;
    case Property::Color: node.setColor({byte(v[0]), byte(v[1]), byte(v[2])}); break;
    case Property::Opacity: node.setOpacity(byte(v[0])); break;
    case Property::Visible: node.setVisible(v[0] != 0); break;
    case Property::Z: node.setLocalZOrder(int(v[0])); break;
    case Property::Image:
        if (auto* sprite = dynamic_cast<Sprite*>(node.getInnerRenderer())) sprite->setPicture(word);
        if (auto* slices = dynamic_cast<NineSlice*>(node.getInnerRenderer())) slices->setPicture(word);
        break;
    case Property::Event: break;
    }
}

void Timeline::apply(float frame)
{
    using Property = LayoutTrack::Property;
    for (size_t i = 0; i < m_bound.size(); ++i) { // a node's setter may stop the timeline
        const auto [animation, track, part] = m_bound[i];
        if (frame < float(animation->first) || frame > float(animation->last)) continue;
        const auto& keys = track->keys;
        const auto next = std::upper_bound(
            keys.begin(), keys.end(), frame, [](float f, const auto& key) { return f < float(key.frame); });
        const auto& from = next == keys.begin() ? *next : *std::prev(next);
        std::array<float, 4> values = from.values;
        const bool steps = track->property == Property::Visible || track->property == Property::Z ||
            (next != keys.end() && next->frame - from.frame == 1); // a jump
        if (next != keys.begin() && next != keys.end() && !steps) {
            const float t =
                shaped(track->curve, (frame - float(from.frame)) / float(next->frame - from.frame));
            for (size_t i = 0; i < values.size(); ++i)
                values[i] += (next->values[i] - values[i]) * t;
        }
        set(part ? *part : *getTarget(), track->property, values, from.word);
    }
}

Ref<Action> Timeline::clone() const
{
    auto copy = make<Timeline>(m_layout);
    copy->copyBase(*this);
    copy->m_speed = m_speed;
    return copy;
}
