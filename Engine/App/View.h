#pragma once
#include "Engine/Core/Geometry.h"
#include "Engine/Core/Single.h"
#include "Engine/Events/Touch.h"

#include <functional>
#include <map>
#include <optional>
#include <string>

// What the game is seen through and touched at: its size in pixels, the design size laid over it, the fingers on
// it and the keyboard. It knows no window; the host's window reports to it, and so do tests.
class View final : public Single<View> {
public:
    // The whole design area is visible, letterboxed where the shapes differ.
    void setFrameSize(int widthPx, int heightPx);
    Size getFrameSize() const { return m_frame; }
    void setDesignSize(Size size);
    Size getDesignSize() const { return m_design; } // also the visible size; its origin is (0, 0)
    float getScale() const { return m_scale; }      // pixels to one design unit
    Rect getViewport() const;                       // in pixels, the origin at the lower left
    Vec2 toDesign(Vec2 inFrame) const;              // from pixels with the origin at the upper left
    Vec2 toFrame(Vec2 design) const;
    float getDpi() const { return m_dpi; }
    void setDpi(float dpi) { m_dpi = dpi; }

    // The area without notches and bars, in design units from the upper and lower edge; 0 while it is off.
    void setSafeArea(bool on, float top, float bottom)
    {
        m_safeArea = on, m_safeTop = top, m_safeBottom = bottom;
    }
    bool hasSafeArea() const { return m_safeArea; }
    float getSafeTop() const { return m_safeArea ? m_safeTop : 0; }
    float getSafeBottom() const { return m_safeArea ? m_safeBottom : 0; }

    // Fingers and keys. Positions are in frame pixels, the origin at the upper left.
    void touchBegan(int finger, Vec2 inFrame);
    void touchMoved(int finger, Vec2 inFrame);
    void touchEnded(int finger, Vec2 inFrame);
    void touchesCancelled();

    // Text input. One receiver at a time; the window shows the on-screen keyboard while there is one.
    enum class EditKey { Left, Right, Up, Down, Home, End, Delete };
    struct TextInput {
        std::function<void(const std::string& utf8)> insert;
        std::function<void()> deleteBackward, enter, closed;
        std::function<void(EditKey key)> press; // of a desktop's keyboard
    };
    void openKeyboard(TextInput* receiver);                  // closes the former receiver's
    void closeKeyboard(const TextInput* receiver = nullptr); // of this receiver only, if one is given
    TextInput* getTextInput() const { return m_input; }

private:
    void update();
    Size m_frame{768, 1366}, m_design{768, 1366};
    float m_scale = 1, m_dpi = 160;
    bool m_safeArea = false;
    float m_safeTop = 0, m_safeBottom = 0;
    std::map<int, Touch> m_touches;
    TextInput* m_input = nullptr;
};
