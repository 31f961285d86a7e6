#pragma once
#include "Base/SSTimer.h"
#include "UI/Foundation/IBaseUIComponent.h"

class CMainCityBuilding;

// A building as it stands in the city: its picture, the scaffolding around it, and above all roofs the time of its work.
class CBuildingModel final : public IBaseUIComponent {
public:
    CBuildingModel(int position, Node& overlay) : m_position(position), m_overlay(overlay) {}
    ~CBuildingModel() override
    {
        removeTimeBar();
        showCollect(0);
    }
    bool show(const CMainCityBuilding& building); // false: its layout can't be read
    void playFinish();
    std::function<void(int position)> onClick;

private:
    void updateRepair(const CMainCityBuilding& building);
    void removeTimeBar();
    void showCollect(int attribute); // 0: there is nothing to take
    int m_position;
    Node& m_overlay; // above all buildings
    std::string m_layoutName;
    DelayCallerPtr m_lookAgain; // when its field is full
    Ref<IBaseUIComponent> m_fences, m_timeBar, m_collect;
};
