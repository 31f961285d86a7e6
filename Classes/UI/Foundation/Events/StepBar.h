#pragma once
#include "Logic/Activity/RewardSteps.h"
#include "UI/Foundation/IBaseUIComponent.h"

// A box on such a bar: closed, ready to be opened, or empty.
class ActivityLoadingBarBoxCell final : public IBaseUIComponent {
public:
    ActivityLoadingBarBoxCell() : IBaseUIComponent("ui/event_1_box.csb") {}
    void show(const RewardStep& step);
};

// A bar with a box at each step; the boxes stand at equal distances, however far apart their marks are.
class StepBar {
public:
    StepBar(Controls& ui, Name<LoadingBar> bar, Name<> boxes) : m_ui(ui), m_bar(bar), m_boxes(boxes) {}
    void show(const RewardSteps& steps, std::function<void(int step)> tapped); // from 0

private:
    Controls& m_ui;
    Name<LoadingBar> m_bar;
    Name<> m_boxes;
};
