#pragma once
#include "Logic/Map/KingdomMap.h"
#include "UI/Foundation/List.h"
#include "UI/MainUI/Hud.h"

// One march of the player, or troops that stay somewhere, with their time and a button: faster, or home.
class CMapTimeProgressInfo final : public CellTemplate {
public:
    struct Row {
        enum What { March, Gathering, Camp, Rally } what = March;
        int64_t id = 0; // of a march or a rally
        int queue = 0, kind = 0;
        Vec2 tile;
        RunningJob job = {}; // none: they stay
    };
    CMapTimeProgressInfo() : CellTemplate("ui/collecttime.csb") {}
    void show(const Row& row);

private:
    static void onButton(const Row& row);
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
