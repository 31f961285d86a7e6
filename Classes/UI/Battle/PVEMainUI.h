#pragma once
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/IUniqueDialog.h"

struct SPveStage {
    int chapter = 0, section = 0; // 0: where the player stands
};

// A stage on the map of its chapter.
class DungeonLevelPoint final : public IBaseUIComponent {
public:
    DungeonLevelPoint() : IBaseUIComponent("ui/pve_level_point.csb") {}
    void bindController() override;
    void show(const SPveStage& stage);

private:
    SPveStage m_stage;
};

// The campaign: its chapters, each a map with seven stages, and the day's reward for stars.
class PVEMainUI final : public UniqueDialog<PVEMainUI, SPveStage> {
public:
    PVEMainUI() : UniqueDialog({.layout = "ui/pve_main_ui.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const SPveStage& stage) override;
    // "Lev_0" is the first stage.
    void getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found) override;

private:
    void refresh();
    float fitMap(); // its height
    void refreshArrow();
    void refreshLayerLevelPoint();
    void refreshBar(); // medals, and the day's reward
    void scrollTo(const Node& stage);
    void showNextChapter(const SPveStage& won);
    void turn(int chapters);
    std::vector<DungeonLevelPoint*> m_points;
    int m_chapter = 1;
};
