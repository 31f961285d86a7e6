#pragma once
#include "Engine/Scene/Node.h"

// A number that rises over a unit and is gone.
class BattlePoptipObject final : public Node {
public:
    BattlePoptipObject(int64_t value, const std::string& textId); // which has its style, too
    void playAnim(float seconds, float rise);
};
