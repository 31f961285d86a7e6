#pragma once
#include "Logic/Activity/RewardSteps.h"
#include "UI/Foundation/IBaseUIComponent.h"

struct BoxLook {
    int type = 0;         // of setRewardBoxEff
    int light = 0;        // an effect on it; 0: none
    bool isDaily = false; // the colour of its mark tells its state
};
const char* dailyMark(RewardStep::State state); // a text id

// A box on the node: closed, ready to be opened, or empty. It opens before one's eyes.
void showRewardBox(Node* holder, RewardStep::State state, BoxLook look);

// One on such a bar.
class ActivityLoadingBarBoxCell final : public IBaseUIComponent {
public:
    explicit ActivityLoadingBarBoxCell(bool isDaily)
        : IBaseUIComponent(isDaily ? "ui/alliance_technology_box_cell.csb" : "ui/event_1_box.csb")
    {
    }
    void show(const RewardStep& step, BoxLook look);
};

// A bar with a box at each step; the boxes stand at equal distances, however far apart their marks are.
class StepBar {
public:
    StepBar(Controls& ui, Name<LoadingBar> bar, Name<> boxes) : m_ui(ui), m_bar(bar), m_boxes(boxes) {}
    // Boxes may have looks of their own, the lowest first.
    void show(
        const RewardSteps& steps, std::function<void(const RewardStep& step, const BoxLook& look)> tapped,
        const std::vector<BoxLook>& looks = {});

private:
    Controls& m_ui;
    Name<LoadingBar> m_bar;
    Name<> m_boxes;
};
