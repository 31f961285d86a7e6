#pragma once
#include <optional>

// Where a node stays when its parent changes size. Without rules it keeps place and size.
struct Placement {
    // A distance to an edge in design units, or a share of the parent's size. Two opposite edges stretch.
    struct Margin {
        float value = 0;
        bool isShare = false;
        bool operator==(const Margin&) const = default;
    };
    std::optional<Margin> left, right, top, bottom;
    bool centreX = false, centreY = false;
    // Of the parent's size, 1 for the whole: the place of its lower left corner, and its size.
    std::optional<float> xShare, yShare, widthShare, heightShare;
    bool operator==(const Placement&) const = default;
    bool any() const { return *this != Placement(); }
};
