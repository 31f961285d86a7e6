/*
 * Lets a test draw into a hidden window and look at single pixels. take() draws a frame and keeps
 * its pixels in picture; at() and isNear() then read and compare colors, so a change of the scene
 * shows there only after the next take(). Points are given in design units, and the window has
 * pixelsPerUnit pixels for each of them.
 */
#pragma once
#include "Engine/Render/Gl.h"
#include "Engine/Render/Renderer.h"
#include "Tests/Engine/EngineTest.h"
#include "Tests/Engine/Pictures.h"

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <thread>

constexpr Color kRed{255, 0, 0}, kGreen{0, 255, 0}, kBlue{0, 0, 255}, kBlack{0, 0, 0}, kWhite;

// With a real context, drawn to memory.
class PictureTest : public EngineTest {
protected:
    explicit PictureTest(Size design = {200, 200}, int pixelsPerUnit = 2)
    {
        View::singleton().setDesignSize(design);
        window = openHiddenWindow(int(design.w) * pixelsPerUnit, int(design.h) * pixelsPerUnit);
    }
    // googletest allows no ASSERT in a constructor, and a failure here keeps the body of the test
    // from running without a window.
    void SetUp() override { ASSERT_TRUE(window); }
    void TearDown() override
    {
        window.reset();
        EngineTest::TearDown();
    }
    void take()
    {
        frame();
        picture = renderer.readPicture();
        EXPECT_EQ(glGetError(), unsigned(GL_NO_ERROR));
        if (const char* folder = std::getenv("SAVE_PICTURES")) // to look at them
            renderer.savePicture(
                std::string(folder) + '/' + testing::UnitTest::GetInstance()->current_test_info()->name() +
                '.' + std::to_string(++taken) + ".png");
    }
    Color at(float x, float y) const // in design units
    {
        const Vec2 px = View::singleton().toFrame({x, y});
        // Four bytes to a pixel, row after row. The point has to lie inside the picture, as the
        // index is used as it is.
        const uint8_t* p = &picture.pixels[(size_t(px.y) * size_t(picture.width) + size_t(px.x)) * 4];
        return {p[0], p[1], p[2], p[3]};
    }
    static testing::AssertionResult isNear(Color a, Color b, int tolerance = 6)
    {
        // The channel that is furthest off decides; alpha is left out.
        const int off = std::max({std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b)});
        if (off <= tolerance) return testing::AssertionSuccess();
        return testing::AssertionFailure() << int(a.r) << ' ' << int(a.g) << ' ' << int(a.b) << " is not "
                                           << int(b.r) << ' ' << int(b.g) << ' ' << int(b.b);
    }
    void waitFor(const std::function<bool()>& isDone) // by a worker
    {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (!isDone() && std::chrono::steady_clock::now() < end) {
            // A frame without changes would not be drawn, so each round asks for one.
            Director::singleton().redraw();
            frame();
            std::this_thread::yield();
        }
        EXPECT_TRUE(isDone());
    }
    std::unique_ptr<Window> window;
    Renderer& renderer = Renderer::singleton();
    Image picture;
    int taken = 0;
};
