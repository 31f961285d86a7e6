#pragma once
#include "Logic/CUserManager.h"
#include "UI/MainUI/Hud.h"

// What lies over the city and the map: the lord, resources, the builders, and the buttons that lead to all features. It
// stays open until the game is reloaded.
class CMainUI final : public UniqueDialog<CMainUI>, IUserListener {
public:
    CMainUI() : UniqueDialog(hud("ui/main.csb", 3)) {}
    void bindController() override;
    void initControls() override;
    enum class Place { City, Kingdom };
    void showWayTo(Place place); // where the button that changes between them leads

private:
    using IUserListener::onMainPlayerAttrChange;
    void onMainPlayerAttrChange(int attribute) override;
    void onMainPlayerNameChange() override;
    void updateChat(); // its last line
    void updateWorkers();
    void updatePlotTask();
    void updateTaskCount();
    void onClickBuildBtn(int worker);
};
