#pragma once
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Lists/List.h"

class CMainCityBuilding;

// What all screens of the holds outside the wall show alike.

std::string getHappyIcon(int happy);    // the face of its people; none: the game has no picture
void showFace(Controls& ui, int happy); // as "img_face"
void showHold(
    Controls& ui, Name<ImageView> picture, const CMainCityBuilding& hold); // in a cell, with the face

// What a hold brings: a resource with its amount, or an item.
class BuildingFortressItemCell : public IBaseUIComponent {
public:
    explicit BuildingFortressItemCell(const char* layout = "ui/building_fortress_info_item_cell.csb")
        : IBaseUIComponent(layout)
    {
    }
    void show(int id, int64_t count);
};

template <class Amounts> // by id, or rows of id and count
void addRewards(List& list, const Amounts& amounts)
{
    for (const auto& [id, count] : amounts)
        list.add<BuildingFortressItemCell>(int(id), int64_t(count));
}
