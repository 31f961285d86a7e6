#pragma once
#include "Engine/Scene/Node.h"

// The node stands still with all that is in it.
inline void pauseAll(Node& node, bool paused)
{
    paused ? node.pause() : node.resume();
    for (const auto& child : node.getChildren())
        pauseAll(*child, paused);
}
