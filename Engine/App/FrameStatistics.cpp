/*
 * Counts updates and draws separately while time adds up, then writes both as rates into its own
 * label text and starts over. The renderer's figures are taken as they stand at that moment, not
 * averaged.
 */
#include "Engine/App/FrameStatistics.h"

#include "Engine/App/Scheduler.h"
#include "Engine/App/View.h"
#include "Engine/Render/Renderer.h"

static constexpr float kWritingSec = 0.5f, kAboveAll = 100'000;

FrameStatistics::FrameStatistics()
{
    setStyle({.size = 20, .outline = 2});
    setAnchorPoint({0, 1});
    setPosition({8, View::singleton().getDesignSize().h - 8});
    setGlobalZOrder(kAboveAll);
    scheduleUpdate(Scheduler::kSystemPriority);
}

void FrameStatistics::update(float seconds)
{
    ++m_frames;
    m_elapsed += seconds;
    if (m_elapsed < kWritingSec) return;
    const auto inOneSecond = [this](int count) {
        // With 15 frames in 0.5 seconds this gives 30. The divisor is the time that really passed,
        // which may exceed the half second.
        return std::to_string(std::lround(float(count) / m_elapsed));
    };
    const auto& last = Renderer::singleton().getStatistics();
    setText(
        inOneSecond(m_frames) + " frames/s, " + inOneSecond(m_drawn) + " drawn\n" +
        std::to_string(last.drawCalls) + " draw calls, " + std::to_string(last.vertices) + " corners");
    m_frames = m_drawn = 0;
    m_elapsed = 0;
}

void FrameStatistics::draw(Renderer& renderer, const Mat4& nodeToWorld)
{
    ++m_drawn;
    Label::draw(renderer, nodeToWorld);
}
