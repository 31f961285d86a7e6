#pragma once
#include "Base/SSTimer.h"
#include "Engine/Widgets/RadialProgress.h"
#include "UI/Map/Models/MapBaseModel.h"

// A creature with a name, its strength and its time: bosses, those that leagues summon, the guards of holy places.
class CMapBossModel final : public MapBaseModel {
public:
    struct Look {
        std::string picture, dead;
        FilledText name;
        const SceneModelInfo* model = nullptr; // in place of the picture
        int level = 0;                         // 0: none
        float life = 100;                      // in percent
        bool isLifeExact = false;              // told as `getLifeText` does
        int64_t endSec = 0;
        bool tellsTime = false; // by turns with its life; else only the last seconds
        int64_t asleepSec = 0;  // it sleeps in its tent for so long: nothing else is known of it
        bool isMarked = false;
    };
    using Describe = Look (*)(const MapObject& object);
    CMapBossModel(const char* layout, Describe describe) : MapBaseModel(layout), m_describe(describe) {}
    void bindController() override;
    void show(const MapObject& object) override;
    void playDeath(std::function<void()> atEnd) override;

private:
    void tick();
    const Describe m_describe;
    Look m_look;
    Ref<RadialProgress> m_ring; // of the last seconds
    int m_seconds = 0;
    DelayCallerPtr m_wakes;
};

float getLifePercent(int64_t left, int64_t whole); // who lives has at least a hundredth
// With two decimals, or none where there is no more than `least` behind the point; below 0 always with them.
std::string getLifeText(float percent, float least = 0);
