#pragma once
#include "Engine/Layout/LayoutFile.h"
#include "Engine/Scene/Action.h"

#include <functional>

// Plays the animations of a layout on its tree. Run it once as an action on the layout's root; it stays there until
// it is stopped, playing or not.
class Timeline final : public Action {
public:
    explicit Timeline(std::shared_ptr<const LayoutData> layout);

    int getDuration() const { return m_duration; } // in frames; 60 last one second at speed 1
    const std::vector<LayoutAnimation>& getAnimations() const { return m_layout->animations; }
    const LayoutAnimation* findAnimation(const std::string& name) const;

    enum class Loop { Once, Forever };
    bool play(const std::string& name, Loop loop); // false: there is no such animation
    void play(int firstFrame, int lastFrame, Loop loop);
    void showFrame(int frame); // and stand still
    void pause() { m_playing = false; }
    void resume() { m_playing = true; }
    bool isPlaying() const { return m_playing; }
    void setSpeed(float speed) { m_speed = speed; }

    // Called at the end of every pass, looping ones included. It may play on, replace itself or remove the root.
    void setLastFrameCallback(std::function<void()> callback) { m_onLastFrame = std::move(callback); }
    void setEventCallback(std::function<void(const std::string& event)> callback)
    {
        m_onEvent = std::move(callback);
    }

    void start(Node& root) override;
    void step(float seconds) override;
    void stop() override;
    bool isDone() const override { return false; }
    Ref<Action> clone() const override;

private:
    void apply(float frame);
    void rewind();
    void raiseEvents();
    struct Bound {
        const LayoutAnimation* animation;
        const LayoutTrack* track;
        Ref<Node> part; // kept, for the game may take it out of the tree; null: the root
    };
    std::shared_ptr<const LayoutData> m_layout;
    std::vector<Bound> m_bound; // the tracks whose control the tree has
    std::function<void()> m_onLastFrame;
    std::function<void(const std::string&)> m_onEvent;
    float m_frame = 0, m_speed = 1, m_toldUntil = -1; // events up to there were raised
    int m_first = 0, m_last = 0, m_duration = 0;
    Loop m_loop = Loop::Once;
    bool m_playing = false;
};
