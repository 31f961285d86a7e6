#pragma once
#include "Engine/Core/Geometry.h"

#include <map>
#include <string>
#include <vector>

// A value over time, in seconds; between two keys it changes gently at both ends.
struct SkeletonCurve {
    struct Key {
        float time = 0, value = 0;
    };
    std::vector<Key> keys;
    float at(float time, float fallback) const;
};

struct SkeletonData {
    enum Channel { X, Y, Rotation, ScaleX, ScaleY, kChannels };
    struct Bone {
        std::string name;
        int parent = -1; // always an earlier one
        float rest[kChannels] = {0, 0, 0, 1, 1};
    };
    struct Slot { // drawn in this order
        std::string name;
        int bone = 0;
    };
    struct Region { // of a picture, in pixels with the origin at the upper left; an empty one is all of it
        std::string picture;
        Rect px;
    };
    struct Attachment { // what a slot shows: a region around a point of the bone
        std::string region;
        Rect box;
    };
    struct Animation {
        float duration = 1;
        // by bone * kChannels + channel; added to the rest, scales multiplied
        std::map<int, SkeletonCurve> bones;
        std::map<int, SkeletonCurve> opacity; // of slots
    };
    std::vector<Bone> bones;
    std::vector<Slot> slots;
    std::map<std::string, std::map<int, Attachment>> skins; // by slot
    std::map<std::string, Animation> animations;
    std::map<std::string, Region> regions;
};

// False when the text is no skeleton; `problem` then says why.
bool parseSkeleton(const std::string& json, SkeletonData& data, std::string& problem);
// A line a region: name picture [x y width height]
void parseAtlas(const std::string& text, SkeletonData& data);
