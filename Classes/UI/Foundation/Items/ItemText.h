#pragma once
#include "Config/Text.h"

#include <cstdint>

struct ItemCfgInfo;

// An item's description with its values. A second {1} of one that runs out is the time that is left.
struct SItemText {
    TextInfo text;
    bool runsOut = false;
    int64_t leftSec = 0;
};
SItemText describeItem(const ItemCfgInfo& item);
TextInfo describeItem(int id); // of one that he may get

// The name's colour tells the quality.
void colourByQuality(TextInfo& info, int quality);
