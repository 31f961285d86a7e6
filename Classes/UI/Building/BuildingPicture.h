#pragma once
#include "Config/Building.h"
#include "UI/Foundation/Controls.h"

// The picture of a building in a screen: its row says how large it is and how far from its place in the layout.
class BuildingPicture {
public:
    explicit BuildingPicture(Controls& ui) : m_ui(ui)
    {
        ui.whenBound([this] {
            if (const Node* picture = m_ui.find(Name<>(kName))) m_place = picture->getPosition();
        });
    }
    BuildingPicture(const BuildingPicture&) = delete;
    void show(const ClientBuildingInfo& look) { show(look, look.offset); }
    void show(const ClientBuildingInfo& look, const IntPair& offset)
    {
        m_ui.image(kName, look.small_icon);
        Node* picture = m_ui.find(Name<>(kName));
        if (!picture) return;
        picture->setScale(look.scale > 0 ? look.scale : 1);
        picture->setPosition(m_place + Vec2{float(offset.first), float(offset.second)});
    }

private:
    static constexpr const char* kName = "m_pimgBuilding";
    Controls& m_ui;
    Vec2 m_place;
};
