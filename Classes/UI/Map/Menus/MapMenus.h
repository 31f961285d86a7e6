#pragma once
#include "Logic/Map/MapObjects.h"
#include "UI/Map/KingdomMapView.h"

// What a tap on the map offers: one function for each kind of object.
void onShowCastleMenu(const MapObject& object);
void onShowMonsterMenu(const MapObject& object);
void onShowResourceMenu(const MapObject& object);
void onShowDominionMenu(const MapObject& object);
void onShowMarchMenu(const ModelMarchInfo& march);
void onShowSpaceMenu(int x, int y);

// The buttons of such a menu. Text and icon come from the table of map operations; one that it lacks is left out.
class CPopMenuInfos {
public:
    using Finish = std::function<void(Controls& cell)>;
    void add(int operation, std::function<void()> click = {}, Finish finish = {}); // no click: not built yet
    CPopMenuInfoVec items;
};

// Above the ring: name and place.
class MenuInfo_CoordOnly : public IBaseUIComponent {
public:
    static Ref<MenuInfo_CoordOnly> create(
        const std::string& name, int x, int y, const std::string& more = {});
    MenuInfo_CoordOnly() : IBaseUIComponent("ui/building_text_1.csb") {}
};
