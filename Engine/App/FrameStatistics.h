#pragma once
#include "Engine/Text/Label.h"

// What frames cost, in the upper left corner above everything else: how many there were in a second, how many of them
// had something to draw, and what the last one was drawn with.
class FrameStatistics final : public Label {
public:
    FrameStatistics();
    void update(float seconds) override;
    void draw(Renderer& renderer, const Mat4& nodeToWorld) override;

private:
    int m_frames = 0, m_drawn = 0; // since the last writing
    float m_elapsed = 0;
};
