#pragma once
#include "Engine/Core/Geometry.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/MainUI/Hud.h"

#include <set>

// Lies over the map: where one looks, the way home, and what the player's marches do.
class CMapSwitchUI final : public UniqueDialog<CMapSwitchUI> {
public:
    CMapSwitchUI() : UniqueDialog(hud("ui/main_list_1.csb", 2)) {}
    void bindController() override;
    void initControls() override;
    void getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found) override;

private:
    void showPlace(Vec2 tile);
    void refreshQueues();
    List m_queues{ui, "m_pLayerCollcettime"};
    size_t m_queueCount = 0;
    int m_chosenQueue = 0; // 0: none
    bool m_areQueuesOut = false;
    std::set<int> m_askedFor; // queues that stay somewhere
};
