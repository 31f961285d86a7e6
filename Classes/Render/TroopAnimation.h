#pragma once
#include "Engine/Widgets/Widget.h"
#include "Render/CSoldier.h"

// A soldier who walks to his place and turns there, a little each frame.
class SoldierMode final : public CSoldier {
public:
    explicit SoldierMode(int soldierType) : CSoldier(soldierType) {}
    enum class Way { Walks, AtOnce };
    void changeAngle(float delaySec, float angle, Vec2 place, Way way);
    bool hasArrived() const { return m_hasArrived; }
    void update(float seconds) override;

private:
    float m_targetAngle = 0;
    bool m_hasArrived = true;
};

// A troop in formation. When it turns, each soldier walks to his new place.
class TroopAnimation final : public Widget {
public:
    TroopAnimation();
    void addColumn(const std::vector<int>& soldierTypes); // behind the others
    void setAnimationName(const std::string& name);
    void setAnimationAngle(float radians);
    void updatePosition(SoldierMode::Way way);
    const std::vector<std::vector<Ref<SoldierMode>>>& getColumns() const { return m_columns; }
    void onEnter() override;
    void update(float seconds) override;

private:
    std::vector<std::vector<Ref<SoldierMode>>> m_columns;
    std::string m_name = "idle";
    float m_angle = 0, m_sinceSec = 0; // since they were sent
    bool m_isTurned = false;           // and nobody was sent yet
};
