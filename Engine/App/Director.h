#pragma once
#include "Engine/Core/Geometry.h"
#include "Engine/Core/Object.h"
#include "Engine/Core/Single.h"

#include <vector>

class Node;
class Scene;

// Runs the one scene, frame by frame: posted work, actions and scheduled calls, layout, drawing, and at the end the
// release pool. Tests step frames of any length themselves; nothing here reads a clock.
class Director final : public Single<Director> {
public:
    Director();
    ~Director();
    void runScene(Ref<Scene> scene);
    Scene* getScene() const { return m_scene.get(); }

    // `pauseGapSec` is the wall-clock time since the last frame, on the first frame after a pause only; that frame
    // itself has a step of 0. Answers whether something was drawn.
    bool frame(float seconds, float pauseGapSec = 0);
    float getPauseGap() const { return m_pauseGap; }
    void redraw() { m_redraw = true; } // even if nothing changed

    void pause() { m_paused = true; } // in the background: no actions, no scheduled calls
    void resume() { m_paused = false; }
    bool isPaused() const { return m_paused; }

    void setFrameInterval(float seconds) { m_frameInterval = seconds; }
    float getFrameInterval() const { return m_frameInterval; }
    void setShowingStatistics(bool show); // in a corner of the running scene
    void setNetworkDelay(int milliseconds) { m_networkDelayMs = milliseconds; } // for a display only
    int getNetworkDelay() const { return m_networkDelayMs; }

    void layOutBeforeDrawing(Node& node); // calls its `layOut` once

    void end() { m_ending = true; } // leaves the main loop after this frame
    bool isEnding() const { return m_ending; }

private:
    void layOut();
    Ref<Scene> m_scene;
    std::vector<Ref<Node>> m_toLayOut;
    Ref<Node> m_statistics; // null: not shown
    float m_pauseGap = 0, m_frameInterval = 1 / 30.f;
    int m_networkDelayMs = 0;
    bool m_paused = false, m_redraw = true, m_ending = false;
};
