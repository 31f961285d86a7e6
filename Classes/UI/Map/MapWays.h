#pragma once
#include "Engine/Core/Geometry.h"

struct DominionInfo;

// The ways from any screen to the map and home again. What is open closes, and map and city take each other's place.
// None leads out of a battle, nor between the kingdoms and the map of a war; of the latter the player is told.

struct MapPlace {
    MapPlace() = default;
    MapPlace(int s, Vec2 t) : server(s), tile(t) {}
    MapPlace(int s, int x, int y) : server(s), tile{float(x), float(y)} {}
    int server = 0; // 0: his own kingdom
    Vec2 tile;
};
MapPlace placeOf(const DominionInfo& dominion); // wars have theirs on their own maps
MapPlace placeOfCastle();                       // of the player's own, which goes to war with him

enum class Arrival { Looks, Taps }; // Taps: the menu of what stands there opens
bool goToPlace(const MapPlace& place, Arrival arrival = Arrival::Looks); // false: not now
bool goToCastle();                                                       // on whichever map it stands
bool goToMap();                                                          // the same, unless he is there

// The ground alone; what is open stays.
void enterMap();
void leaveMap();
void enterScene(int scene); // of a tutorial's story, on a map of its own
