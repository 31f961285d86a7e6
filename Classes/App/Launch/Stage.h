#pragma once
#include "Engine/Scene/Scene.h"

// The game's heartbeat: each frame it runs timers, posted work, the game logic, in this order. After a long pause it
// starts the game anew instead, after two days it ends it.
class Stage final : public Layer {
public:
    static constexpr int kZOrder = 1000;
    Stage();
    void update(float seconds) override;

private:
    void tick(float seconds);
};
