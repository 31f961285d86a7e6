#pragma once
#include "Engine/Core/Geometry.h"

// One finger on the screen. Locations are in design units, those in the view in window units with the origin at
// the upper left. Game code makes touches of its own and hands them to listeners.
class Touch {
public:
    explicit Touch(int id = 0, Vec2 location = {}, Vec2 inView = {})
        : m_id(id),
          m_start(location),
          m_location(location),
          m_locationInView(inView)
    {
    }
    void moveTo(Vec2 location, Vec2 inView = {}) { m_location = location, m_locationInView = inView; }
    int getId() const { return m_id; }
    void pressNothing() { m_isPressing = false; } // it only drags: the finger was for something else
    bool isPressing() const { return m_isPressing; }
    Vec2 getStart() const { return m_start; }
    Vec2 getLocation() const { return m_location; }
    Vec2 getLocationInView() const { return m_locationInView; }

private:
    int m_id;
    Vec2 m_start, m_location, m_locationInView;
    bool m_isPressing = true;
};
