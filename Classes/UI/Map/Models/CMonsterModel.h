#pragma once
#include "UI/Map/Models/MapBaseModel.h"

// A monster with its level.
class CMonsterModel final : public MapBaseModel {
public:
    CMonsterModel() : MapBaseModel("scene/monster.csb") {}
    void show(const MapObject& object) override;
    void playDeath(std::function<void()> atEnd) override;

private:
    std::string m_dead; // a picture
};
