#pragma once
#include "Engine/Core/Geometry.h"

#include <utility>

// One finger on the screen. Locations are in design units, those in the view in window units with the origin at
// the upper left. Game code makes touches of its own and hands them to listeners.
class Touch {
public:
    explicit Touch(int id = 0, Vec2 location = {}, Vec2 inView = {})
        : m_id(id),
          m_start(location),
          m_previous(location),
          m_location(location),
          m_startInView(inView),
          m_previousInView(inView),
          m_locationInView(inView)
    {
    }
    void moveTo(Vec2 location, Vec2 inView = {})
    {
        m_previous = std::exchange(m_location, location);
        m_previousInView = std::exchange(m_locationInView, inView);
    }
    int getId() const { return m_id; }
    Vec2 getStart() const { return m_start; }
    Vec2 getPrevious() const { return m_previous; }
    Vec2 getLocation() const { return m_location; }
    Vec2 getDelta() const { return m_location - m_previous; }
    Vec2 getStartInView() const { return m_startInView; }
    Vec2 getPreviousInView() const { return m_previousInView; }
    Vec2 getLocationInView() const { return m_locationInView; }

private:
    int m_id;
    Vec2 m_start, m_previous, m_location, m_startInView, m_previousInView, m_locationInView;
};
