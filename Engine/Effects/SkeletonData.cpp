#include "Engine/Effects/SkeletonData.h"

#include <rapidjson/document.h>

#include <algorithm>
#include <sstream>

using Json = rapidjson::Value;

static constexpr size_t kMostBones = 1000;

float SkeletonCurve::at(float time, float fallback) const
{
    if (keys.empty()) return fallback;
    const auto next =
        std::upper_bound(keys.begin(), keys.end(), time, [](float t, const Key& k) { return t < k.time; });
    if (next == keys.begin()) return next->value;
    const Key& from = *std::prev(next);
    if (next == keys.end()) return from.value;
    const float share = (time - from.time) / (next->time - from.time);
    return from.value + (next->value - from.value) * share * share * (3 - 2 * share); // gently at both ends
}

namespace {

float number(const Json& object, const char* name, float fallback)
{
    const auto member = object.FindMember(name);
    return member != object.MemberEnd() && member->value.IsNumber() ? member->value.GetFloat() : fallback;
}

std::string text(const Json& object, const char* name)
{
    const auto member = object.FindMember(name);
    return member != object.MemberEnd() && member->value.IsString() ? member->value.GetString() : "";
}

const Json* child(const Json& object, const char* name, rapidjson::Type type)
{
    const auto member = object.FindMember(name);
    return member != object.MemberEnd() && member->value.GetType() == type ? &member->value : nullptr;
}

template <class T>
int indexOf(const std::vector<T>& all, const std::string& name)
{
    const auto found = std::find_if(all.begin(), all.end(), [&](const T& one) { return one.name == name; });
    return found == all.end() ? -1 : int(found - all.begin());
}

// [[time, value], ...] in the order of time
bool readCurve(const Json& list, SkeletonCurve& curve)
{
    if (!list.IsArray()) return false;
    for (const auto& key : list.GetArray()) {
        if (!key.IsArray() || key.Size() != 2 || !key[0].IsNumber() || !key[1].IsNumber()) return false;
        const float time = key[0].GetFloat();
        if (!curve.keys.empty() && time <= curve.keys.back().time) return false;
        curve.keys.push_back({time, key[1].GetFloat()});
    }
    return !curve.keys.empty();
}

constexpr const char* kChannelNames[] = {"x", "y", "rotation", "scaleX", "scaleY"};

const char* readBones(const Json& root, SkeletonData& data)
{
    const Json* bones = child(root, "bones", rapidjson::kArrayType);
    if (!bones || bones->Empty() || bones->Size() > kMostBones) return "it needs 1 to 1000 bones";
    for (const auto& from : bones->GetArray()) {
        if (!from.IsObject()) return "a bone is an object";
        SkeletonData::Bone bone{.name = text(from, "name")};
        const std::string parent = text(from, "parent");
        if (!parent.empty() && (bone.parent = indexOf(data.bones, parent)) < 0)
            return "a bone comes before its parent";
        for (int channel = 0; channel < SkeletonData::kChannels; ++channel)
            bone.rest[channel] = number(from, kChannelNames[channel], bone.rest[channel]);
        data.bones.push_back(std::move(bone));
    }
    return nullptr;
}

const char* readSlots(const Json& root, SkeletonData& data)
{
    const Json* slots = child(root, "slots", rapidjson::kArrayType);
    if (!slots) return "it needs slots";
    for (const auto& from : slots->GetArray()) {
        if (!from.IsObject()) return "a slot is an object";
        SkeletonData::Slot slot{text(from, "name"), indexOf(data.bones, text(from, "bone"))};
        if (slot.bone < 0) return "a slot names an unknown bone";
        data.slots.push_back(std::move(slot));
    }
    return nullptr;
}

const char* readSkins(const Json& root, SkeletonData& data)
{
    const Json* skins = child(root, "skins", rapidjson::kObjectType);
    if (!skins) return "it needs skins";
    for (const auto& skin : skins->GetObject()) {
        if (!skin.value.IsObject()) return "a skin is an object";
        auto& attachments = data.skins[skin.name.GetString()];
        for (const auto& from : skin.value.GetObject()) {
            const int slot = indexOf(data.slots, from.name.GetString());
            if (slot < 0 || !from.value.IsObject()) return "a skin names an unknown slot";
            const Json& v = from.value;
            attachments[slot] = {
                text(v, "region"),
                {number(v, "x", 0), number(v, "y", 0), number(v, "w", 0), number(v, "h", 0)}};
        }
    }
    return nullptr;
}

const char* readAnimation(const Json& from, SkeletonData& data, SkeletonData::Animation& animation)
{
    animation.duration = std::max(0.01f, number(from, "duration", 1));
    if (const Json* bones = child(from, "bones", rapidjson::kObjectType))
        for (const auto& bone : bones->GetObject()) {
            const int index = indexOf(data.bones, bone.name.GetString());
            if (index < 0 || !bone.value.IsObject()) return "an animation names an unknown bone";
            for (int channel = 0; channel < SkeletonData::kChannels; ++channel)
                if (const Json* curve = child(bone.value, kChannelNames[channel], rapidjson::kArrayType))
                    if (!readCurve(*curve, animation.bones[index * SkeletonData::kChannels + channel]))
                        return "a curve is a list of [time, value] in the order of time";
        }
    if (const Json* slots = child(from, "opacity", rapidjson::kObjectType))
        for (const auto& slot : slots->GetObject()) {
            const int index = indexOf(data.slots, slot.name.GetString());
            if (index < 0 || !readCurve(slot.value, animation.opacity[index]))
                return "an opacity names an unknown slot";
        }
    return nullptr;
}

const char* read(const Json& root, SkeletonData& data)
{
    if (!root.IsObject()) return "it is no JSON object";
    for (const auto step : {readBones, readSlots, readSkins})
        if (const char* problem = step(root, data)) return problem;
    if (const Json* animations = child(root, "animations", rapidjson::kObjectType))
        for (const auto& from : animations->GetObject()) {
            if (!from.value.IsObject()) return "an animation is an object";
            if (const char* problem = readAnimation(from.value, data, data.animations[from.name.GetString()]))
                return problem;
        }
    return nullptr;
}

} // namespace

bool parseSkeleton(const std::string& json, SkeletonData& data, std::string& problem)
{
    rapidjson::Document document;
    // nesting can't exhaust the stack
    document.Parse<rapidjson::kParseIterativeFlag>(json.c_str(), json.size());
    const char* why = read(document, data);
    if (why) problem = why;
    return !why;
}

void parseAtlas(const std::string& text, SkeletonData& data)
{
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream in(line);
        std::string name;
        SkeletonData::Region region;
        if (!(in >> name >> region.picture) || name[0] == '#') continue;
        in >> region.px.x >> region.px.y >> region.px.w >> region.px.h;
        data.regions[name] = region;
    }
}
