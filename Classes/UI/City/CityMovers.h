#pragma once
#include "Base/Listening.h"
#include "Base/SSTimer.h"
#include "UI/Foundation/Controls.h"

struct MoveCloudAc;

// What passes over the city by itself: clouds, and those who carry goods from the holds to the gate.
class CityMovers : Listening {
public:
    explicit CityMovers(Controls& ui) : m_ui(ui) {}
    void init(); // when the city's layout is read

    struct Walk { // along a way, begun some seconds ago
        Vec2 start;
        std::vector<std::pair<Vec2, float>> legs = {}; // where to, and the seconds it takes
    };
    static Walk planWalk(const std::vector<Vec2>& way, float seconds, float passed); // no legs: it is over

private:
    void waitForCloud(size_t kind);
    void makeMovingCloud(const MoveCloudAc& cloud);
    void startWalks();           // of the holds whose carts are on their way
    void showTranslateOverTip(); // a carrier finds no room for what he brings
    Controls& m_ui;
    std::map<size_t, DelayCallerPtr> m_clouds; // by row of the table
    std::map<int, Ref<Node>> m_carriers;       // by hold
    DelayCallerPtr m_nextWalk;
};
