#pragma once
#include "Engine/Widgets/Widget.h"

#include <vector>

class TouchWrapper;

// Base of everything whose content follows the finger, also when the finger went down on a widget inside. Once it
// is far enough away, that widget loses its highlight and with it the click. A finger that halts what still rolls taps
// nothing either.
class DragView : public Widget {
public:
    DragView();
    ~DragView() override;
    bool isClipping() const override { return m_clipping; }
    void setClipping(bool clipping);

    // The steps of a touch are open to touch wrappers and to listeners that replace the view's own. A touch that the
    // view did not accept, or hears twice, changes nothing.
    bool onTouchBegan(Touch& touch) override;
    void onTouchMoved(Touch& touch) override;
    void onTouchEnded(Touch& touch) override;
    void onTouchCancelled(Touch& touch) override;
    void interceptTouchEvent(TouchKind kind, Widget& sender, Touch* touch) override;

    // The fingers that move it, as last heard.
    const std::vector<Touch>& getTouches() const { return m_touches; }
    void clearTouches(); // as if they were cancelled
    bool isDragging() const { return !m_touches.empty(); }
    bool hasMoved() const { return m_moved; } // by the running touch or the last one: no tap
    void setTouchEnabled(bool enabled) override;
    void onExit() override;

    // Between two fingers as they went down; 0 without them.
    float getPinchStart() const { return m_pinchStart; }

    static float getDragDistance(); // 0.13125 inch in design units: beyond it a tap is a drag

protected:
    // how far this moves the content: it chooses between nested views
    virtual float along(Vec2 way) const = 0;
    virtual bool isRolling() const { return false; } // by itself, after a finger let it go
    virtual void onDragBegan() {}                    // the first finger went down
    virtual void onDragged(Vec2 way) = 0;            // in the view's space, as all that follows
    virtual void onPinched(float /*factor*/, Vec2 /*centre*/) {}
    // the last finger is gone; units a second, 0 when it was cancelled
    virtual void onDragEnded(Vec2 speed) = 0;
    void setFingers(size_t fingers) { m_fingers = fingers; }       // 2: for pinching
    void setHearingWidgets(bool hears) { m_hearsWidgets = hears; } // off: only through touch wrappers
    void copyProperties(const Node& model) override;

private:
    friend class TouchWrapper;
    Touch* find(const Touch& touch);
    void fingerDown(const Touch& touch);
    void fingerMoved(const Touch& touch, float least);
    void fingerUp(const Touch& touch, Vec2 speed);
    void sampleSpeed(float seconds);

    std::vector<Touch> m_touches;
    std::vector<TouchWrapper*> m_wrappers;
    Vec2 m_speed, m_sinceSample;
    float m_pinchStart = 0;
    size_t m_fingers = 1;
    bool m_clipping = true, m_moved = false, m_hearsWidgets = true;
    bool m_halted = false; // by the running touch
};
