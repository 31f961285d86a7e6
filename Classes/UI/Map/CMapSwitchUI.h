#pragma once
#include "Logic/Map/KingdomMap.h"
#include "UI/Foundation/List.h"
#include "UI/MainUI/Hud.h"

// One march or gathering of the player, with its time and a button that calls it home.
class CMapTimeProgressInfo final : public CellTemplate {
public:
    struct Row {
        int64_t march = 0; // 0: a gathering
        int queue = 0, kind = 0;
        Vec2 tile;
        RunningJob job;
    };
    CMapTimeProgressInfo() : CellTemplate("ui/collecttime.csb") {}
    void show(const Row& row);
};

// Lies over the map: where one looks, the way home, and what the player's marches do.
class CMapSwitchUI final : public UniqueDialog<CMapSwitchUI> {
public:
    CMapSwitchUI() : UniqueDialog(hud("ui/main_list_1.csb", 2)) {}
    void bindController() override;
    void initControls() override;

private:
    void showPlace(Vec2 tile);
    void refreshQueues();
    List m_queues{ui, "m_pLayerCollcettime"};
};
