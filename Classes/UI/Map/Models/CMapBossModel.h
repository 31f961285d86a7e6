#pragma once
#include "UI/Map/Models/MapBaseModel.h"

// A creature with a name, its strength and its time: bosses, those that leagues summon, the guards of holy places.
class CMapBossModel final : public MapBaseModel {
public:
    struct Look {
        std::string picture, dead, name;
        int level = 0;    // 0: none
        float life = 100; // in percent
        int64_t endSec = 0;
        int64_t asleepSec = 0; // it sleeps in its tent for so long: nothing else is known of it
        bool isMarked = false;
    };
    using Describe = Look (*)(const MapObject& object);
    CMapBossModel(const char* layout, Describe describe) : MapBaseModel(layout), m_describe(describe) {}
    void show(const MapObject& object) override;
    void playDeath(std::function<void()> atEnd) override;

private:
    void tick();
    const Describe m_describe;
    Look m_look;
    int m_seconds = 0;
};

float getLifePercent(int64_t left, int64_t whole); // who lives has at least a hundredth
