#pragma once
#include "Logic/Map/MapObjects.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Map/Menus/MenuInfos.h"

// What a tap on the map offers: one function for each kind of object.
void onShowCastleMenu(const MapObject& object);
void onShowMonsterMenu(const MapObject& object);
void onShowResourceMenu(const MapObject& object);
void onShowDominionMenu(const MapObject& object);
void onShowTentMenu(const MapObject& object);
void onShowThirdCastleMenu(const MapObject& object);
void onShowAlienCastleMenu(const MapObject& object);
void onShowAnusibCastleMenu(const MapObject& object);
void onShowCamelMenu(const MapObject& object);
void onShowBossMenu(const MapObject& object);
void onShowHolyMonsterMenu(const MapObject& object);
void onShowPlacementMenu(const MapObject& object);
void onShowGuildBuildingMenu(const MapObject& object);
void onShowMarchMenu(const ModelMarchInfo& march);
void onShowLineMenu(Vec2 screen, const ModelMarchInfo& march); // of its way: leads to its own
void onShowSpaceMenu(int x, int y);

// The buttons of such a menu. Text and icon come from the table of map operations; one that it lacks is left out.
class CPopMenuInfos {
public:
    using Finish = std::function<void(Controls& cell)>;
    void add(int operation, std::function<void()> click, Finish finish = {});
    void addLook(int operation, std::function<void()> click); // he goes on from the ring afterwards
    // It opens a screen of another feature.
    void add(int operation, const char* screen);
    CPopMenuInfoVec items;
};

// The ring around an object, with a panel above.
void openMapMenu(const MapObject& object, CPopMenuInfos buttons, const Ref<MenuInfo_CoordOnly>& info);
CPopMenuInfos::Finish greyUnless(bool isAllowed);           // it can be pressed, and tells why not
void askAndRecall(int queue);                               // calls troops home from where they stay
const KingdomMap::Camp* ownCampAt(const MapObject& object); // null: none of the player's troops stay there
