#pragma once
#include "UI/Foundation/IUniqueDialog.h"

struct SMapPlace {
    int server = 0, x = 0, y = 0;
};

// Goes to a place that the player types.
class CFindCoordinatesUI final : public UniqueDialog<CFindCoordinatesUI, SMapPlace> {
public:
    CFindCoordinatesUI() : UniqueDialog({.layout = "ui/findcoordinates.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const SMapPlace& place) override;

private:
    int number(Name<TextField> field);
    void onClick();
};
