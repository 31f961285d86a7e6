#pragma once
#include "UI/Foundation/IBaseUIComponent.h"

// The fields of a treasure map, and the player's portrait on one of them. Field 0 is the start.
class SolomonMap final : public IBaseUIComponent {
public:
    explicit SolomonMap(int map);
    void bindController() override;
    void setCurPos(int field); // at once
    int getCurPos() const { return m_field; }
    int getMapID() const { return m_map; }
    int countFields() const { return int(m_fields.size()); } // with the start
    void moveBy(int steps, std::function<void()> arrived);   // not beyond the last one

private:
    Vec2 placeOf(int field) const; // of the portrait
    const int m_map;
    int m_field = 0;
    struct Field {
        Node* node = nullptr; // of the layout
        Vec2 place;           // where it comes to lie
    };
    std::vector<Field> m_fields;
    Ref<IBaseUIComponent> m_head;
};
