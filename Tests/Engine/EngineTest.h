#pragma once
#include "Engine/App/Director.h"
#include "Engine/App/View.h"
#include "Engine/Core/Files.h"
#include "Engine/Core/Log.h"
#include "Engine/Scene/Scene.h"

#include <gtest/gtest.h>
#include <unistd.h>

// For what a test writes; several programs may run at the same time.
inline std::string testDirectory(const std::string& name)
{
    return testing::TempDir() + name + '.' + std::to_string(getpid()) + '/';
}

// A fresh engine with an empty scene, without window, clock or GL. Tests step the frames.
class EngineTest : public testing::Test {
protected:
    EngineTest()
    {
        setLogListener([](const std::string& line) { s_log += line + '\n'; });
        s_log.clear();
        Director::singleton().runScene(scene);
        ReleasePool::drain();
    }
    void TearDown() override // before the members of a test, which nodes may refer to
    {
        scene = {};
        Singles::endAll();
        ReleasePool::drain();
        setLogListener(nullptr);
        memoryFiles().clear();
    }
    void run(float seconds, float step = 1 / 30.f) // whole frames until then
    {
        for (int frames = int(seconds / step + 0.5f); frames > 0; --frames)
            Director::singleton().frame(step);
    }
    void frame(float seconds = 1 / 30.f) { Director::singleton().frame(seconds); }
    template <class T, class... A>
    T& add(A&&... arguments) // a node of the scene
    {
        auto node = make<T>(std::forward<A>(arguments)...);
        scene->addChild(node);
        return *node;
    }
    // A finger, in design units.
    void press(Vec2 at, int finger = 0)
    {
        View::singleton().touchBegan(finger, View::singleton().toFrame(at));
    }
    void drag(Vec2 to, int finger = 0)
    {
        View::singleton().touchMoved(finger, View::singleton().toFrame(to));
    }
    void lift(Vec2 at, int finger = 0)
    {
        View::singleton().touchEnded(finger, View::singleton().toFrame(at));
    }
    void tap(Vec2 at)
    {
        press(at);
        lift(at);
    }
    static std::string log() { return std::exchange(s_log, {}); }

    Ref<Scene> scene = make<Scene>();

private:
    static inline std::string s_log;
};
