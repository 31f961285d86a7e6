#pragma once
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Texts/FilledText.h"

// What a building's next level brings: a value now and then, or some words. Words without a name take the whole line.
struct BuildingGain {
    std::string icon;
    FilledText name, now, next;
    bool isWords = false;
};
std::vector<BuildingGain> gainsOf(int kind, int level);

class CBuildingDescriptionCell final : public IBaseUIComponent {
public:
    CBuildingDescriptionCell() : IBaseUIComponent("ui/building_description_cell.csb") {}
    void show(const BuildingGain& gain);
};
