#pragma once
#include "UI/Building/CNewBuildingDetail.h"

class CMainCityBuilding;

struct HoldPage {
    int position = 0;
    bool isInfo = false; // what it is, in place of its next level
};

// A hold and what it brings in a day; below it, what its next level needs and adds, or the effects that it has.
class BuildingFortressLvUpUI final : public UniqueDialog<BuildingFortressLvUpUI, HoldPage> {
public:
    BuildingFortressLvUpUI() : UniqueDialog({.layout = "ui/building_fortress_lv_up.csb", .directClose = true})
    {
    }
    void bindController() override;
    void initData(const HoldPage& page) override;

private:
    const CMainCityBuilding* hold() const;
    const LevelUpInfo* getNext() const; // null: nothing to be ordered
    void refresh();
    void showDaily();
    void showNext(const LevelUpInfo& next);
    void showEffects();
    void onClickConfirm();
    void onClickByGem();

    BuildingPicture m_picture{ui};
    List m_rewards{ui, "m_pListViewReward"}, m_needs{ui, "m_pLayerBuildlist"},
        m_gains{ui, "m_pListViewDescription"}, m_effects{ui, "m_pLayerInfoList"};
};
