#include "Engine/Effects/Skeleton.h"

#include "Engine/Core/Files.h"
#include "Engine/Core/Log.h"
#include "Engine/Effects/SkeletonData.h"
#include "Engine/Render/ProgramState.h"
#include "Engine/Render/Renderer.h"

#include <algorithm>

std::shared_ptr<const SkeletonData> SkeletonCache::get(
    const std::string& skeletonFile, const std::string& atlasFile)
{
    auto& known = m_data[{skeletonFile, atlasFile}];
    if (known) return known;
    auto data = std::make_shared<SkeletonData>();
    std::string problem;
    if (!Files::singleton().exists(skeletonFile))
        logLine("%s: missing", skeletonFile.c_str());
    else if (parseSkeleton(Files::singleton().readText(skeletonFile), *data, problem))
        parseAtlas(Files::singleton().readText(atlasFile), *data);
    else
        logLine("%s: %s", skeletonFile.c_str(), problem.c_str()), *data = {};
    return known = data;
}

Skeleton::Skeleton(const std::string& skeletonFile, const std::string& atlasFile, float scale)
    : Skeleton(SkeletonCache::singleton().get(skeletonFile, atlasFile), scale)
{
}

Skeleton::Skeleton(std::shared_ptr<const SkeletonData> data, float scale)
    : m_data(std::move(data)),
      m_scale(scale)
{
    if (!m_data->skins.empty()) m_skin = m_data->skins.begin()->first;
    setCascadeOpacity(true);
    setProgramState(&ProgramCache::singleton().getStandard());
    pose();
}

Skeleton::~Skeleton() = default;

void Skeleton::onEnter()
{
    Node::onEnter();
    scheduleUpdate();
}

bool Skeleton::setAnimation(const std::string& name, Loop loop)
{
    m_animation = name;
    m_loop = loop;
    m_time = 0;
    m_playing = true;
    pose();
    return m_data->animations.count(name);
}

std::vector<std::string> Skeleton::getAnimations() const
{
    std::vector<std::string> names;
    for (const auto& [name, animation] : m_data->animations)
        names.push_back(name);
    return names;
}

bool Skeleton::setSkin(const std::string& name)
{
    if (!m_data->skins.count(name)) return false;
    m_skin = name;
    changed();
    return true;
}

void Skeleton::setFlip(bool x, bool y)
{
    m_flipX = x, m_flipY = y;
    pose();
}

void Skeleton::update(float seconds)
{
    if (!m_playing) return;
    const auto animation = m_data->animations.find(m_animation);
    const float duration = animation == m_data->animations.end() ? 1 : animation->second.duration;
    m_time += seconds * m_timeScale;
    const bool ends = m_time >= duration;
    if (ends && m_loop == Loop::Forever)
        m_time = std::fmod(m_time, duration);
    else if (ends)
        m_time = duration, m_playing = false;
    pose();
    if (!ends) return;
    const Ref<Skeleton> alive(this);
    if (const auto complete = m_onComplete) complete();
}

void Skeleton::pose()
{
    using Data = SkeletonData;
    const auto found = m_data->animations.find(m_animation);
    const Data::Animation* animation = found == m_data->animations.end() ? nullptr : &found->second;
    m_bones.resize(m_data->bones.size());
    for (size_t i = 0; i < m_bones.size(); ++i) {
        const Data::Bone& bone = m_data->bones[i];
        float v[Data::kChannels];
        for (int channel = 0; channel < Data::kChannels; ++channel) {
            v[channel] = bone.rest[channel];
            if (!animation) continue;
            const auto curve = animation->bones.find(int(i) * Data::kChannels + channel);
            if (curve == animation->bones.end()) continue;
            const float value = curve->second.at(m_time, 0);
            v[channel] = channel >= Data::ScaleX ? v[channel] * value : v[channel] + value;
        }
        const Mat4 local = Mat4::translation(v[Data::X], v[Data::Y]) * Mat4::rotationZ(-v[Data::Rotation]) *
            Mat4::scale(v[Data::ScaleX], v[Data::ScaleY]);
        const Mat4 figure = Mat4::scale(m_flipX ? -m_scale : m_scale, m_flipY ? -m_scale : m_scale);
        m_bones[i] = (bone.parent < 0 ? figure : m_bones[size_t(bone.parent)]) * local;
    }
    if (!m_bones.empty()) changed();
}

void Skeleton::draw(Renderer& renderer, const Mat4& nodeToWorld)
{
    const auto skin = m_data->skins.find(m_skin);
    if (skin == m_data->skins.end()) return;
    const auto found = m_data->animations.find(m_animation);
    for (const auto& [slot, attachment] : skin->second) {
        const auto region = m_data->regions.find(attachment.region);
        const bool known = region != m_data->regions.end();
        const Frame* frame =
            SheetCache::singleton().getPicture(known ? region->second.picture : attachment.region);
        if (!frame || !frame->texture) continue;
        Color color = getDisplayedColor();
        if (found != m_data->animations.end())
            if (const auto curve = found->second.opacity.find(slot); curve != found->second.opacity.end())
                color.a = uint8_t(float(color.a) * std::clamp(curve->second.at(m_time, 1), 0.f, 1.f));

        const Rect px =
            known && region->second.px.w > 0 ? region->second.px : Rect{0, 0, frame->rect.w, frame->rect.h};
        const Mat4 place = nodeToWorld * m_bones[size_t(m_data->slots[size_t(slot)].bone)];
        const auto corners = renderer.addQuads(
            {frame->texture.get(), frame->alphaTexture.get(), getProgramState(), {}}, 1, getGlobalZOrder());
        for (int corner = 0; corner < 4; ++corner) {
            const bool right = corner & 1, top = corner & 2;
            const Rect& box = attachment.box;
            const Vec3 at = place.transform(Vec3{right ? box.right() : box.x, top ? box.top() : box.y, 0});
            const Vec2 uv = frame->toTexture(right ? px.right() : px.x, top ? px.y : px.top());
            corners[size_t(corner)] = {at.x, at.y, at.z, color, uv.x, uv.y};
        }
    }
}

Ref<Node> Skeleton::createCloneInstance() const
{
    return Ref<Node>::adopt(new Skeleton(m_data, m_scale));
}

void Skeleton::copyProperties(const Node& model)
{
    Node::copyProperties(model);
    const auto& from = static_cast<const Skeleton&>(model);
    m_skin = from.m_skin;
    m_timeScale = from.m_timeScale;
    m_flipX = from.m_flipX, m_flipY = from.m_flipY;
    if (from.m_playing) setAnimation(from.m_animation, from.m_loop);
}
