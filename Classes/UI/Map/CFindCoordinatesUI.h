/*
 * Takes a MapPlace to start from and lets the player change its numbers before going there.
 */
#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Map/MapWays.h"

// Goes to a place that the player types.
class CFindCoordinatesUI final : public UniqueDialog<CFindCoordinatesUI, MapPlace> {
public:
    CFindCoordinatesUI() : UniqueDialog({.layout = "ui/findcoordinates.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const MapPlace& place) override;

private:
    // Gives 0 for an empty field.
    int number(Name<TextField> field);
    void onClick();
};
