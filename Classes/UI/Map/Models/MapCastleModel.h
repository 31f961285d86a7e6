#pragma once
#include "Base/SSTimer.h"
#include "UI/Map/Models/MapBaseModel.h"

// A badge beside a castle's name: its owner's office, or that he sits in a prison.
class CityOfficialCell final : public IBaseUIComponent {
public:
    CityOfficialCell() : IBaseUIComponent("ui/city_official_cell.csb") {}
    static Ref<CityOfficialCell> create(const std::string& picture, float scale = 1);
    void setIconBg(const std::string& picture, float scale = 1); // empty: none
};

// A player's city: the castle of its level or skin; name with league tag and what is painted below it; shield, fire, and
// the badges of its owner.
class MapCastleModel final : public MapBaseModel {
public:
    MapCastleModel() : MapBaseModel("scene/map_select_grid_2.csb") {}
    void bindController() override;
    void show(const MapObject& object) override;
    static std::string getCityIcon(int level, int skin);

private:
    void showCityIconEffect();
    void showOwner();
    void showSignature();
    void showOffices();
    void showTitle();
    void showFlags();
    struct Extras {
        int skin = 0, banner = 0;
        int64_t skinEnd = 0; // 0: none
    };
    SCastleSynInfoBase m_castle;
    Extras m_extras;
    DelayCallerPtr m_skinEnds, m_crazyEnds;
};
