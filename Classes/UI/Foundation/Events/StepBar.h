#pragma once
#include "Logic/Activity/RewardSteps.h"
#include "UI/Foundation/IBaseUIComponent.h"

// A box on such a bar: closed, ready to be opened, or empty.
class ActivityLoadingBarBoxCell final : public IBaseUIComponent {
public:
    ActivityLoadingBarBoxCell() : IBaseUIComponent("ui/event_1_box.csb") {}
    void show(const RewardStep& step, const std::string& closed = "icons/chest.png");
};

// A bar with a box at each step; the boxes stand at equal distances, however far apart their marks are.
class StepBar {
public:
    StepBar(Controls& ui, Name<LoadingBar> bar, Name<> boxes) : m_ui(ui), m_bar(bar), m_boxes(boxes) {}
    // The step from 0. Boxes may have pictures of their own while they are closed.
    void show(
        const RewardSteps& steps, std::function<void(int step)> tapped,
        const std::vector<std::string>& closed = {});

private:
    Controls& m_ui;
    Name<LoadingBar> m_bar;
    Name<> m_boxes;
};
