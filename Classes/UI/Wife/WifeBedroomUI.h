#pragma once
#include "Engine/Core/Random.h"
#include "UI/Wife/SmallGame.h"

// A pillow fight: shake the device, or tap the pillow where nothing can be shaken.
class WifeBedroomUI final : public SmallGame {
public:
    WifeBedroomUI() : SmallGame("ui/wife_bedroom.csb", 1) {}
    void bindController() override;

private:
    void begin() override;
    void end() override;
    void send(int score) override;
    size_t chooseSound(size_t count) const override { return size_t(randomInt(0, int(count) - 1)); }
    void onAccelerated(float x, float y, float z);
    void addShakeCount();
    Ref<class MotionListener> m_motion; // while it is played
    float m_last[3] = {};
    bool m_hasLast = false;
    int64_t m_hitMs = 0;
};
