#pragma once
#include "UI/Building/BuildingPicture.h"
#include "UI/Foundation/IUniqueDialog.h"

class CMainCityBuilding;

// What a building is: its picture and story, and the way to give it up. Opens with its position.
class CHomeTownInfoUI final : public UniqueDialog<CHomeTownInfoUI, int> {
public:
    CHomeTownInfoUI() : UniqueDialog({.layout = "ui/buildinginfo_2.csb"}) {}
    void bindController() override;
    void initData(const int& position) override;

private:
    const CMainCityBuilding* getBuilding() const;
    void onClickRemoveBuild();
    void moreDetail() const;
    BuildingPicture m_picture{ui};
};
