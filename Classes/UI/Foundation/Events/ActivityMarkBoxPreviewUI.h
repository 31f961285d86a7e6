#pragma once
#include "Logic/Activity/RewardSteps.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Texts/FilledText.h"

struct SMarkBox {
    RewardStep step;
    int64_t reached = 0;
    std::function<void()> take = {};         // none: it can't be taken here
    std::string whyNot = {};                 // a text id: it is reached, but not for this player
    std::vector<NumberValue> resources = {}; // beside the step's items
    FilledText name = {};                    // of its own
    int look = 0;                            // of setRewardBoxEff
    const char* unit = "activity_points";    // a text: so much of what fills it
};

// What a box holds, and how far the player is from it.
class ActivityMarkBoxPreviewUI final : public UniqueDialog<ActivityMarkBoxPreviewUI, SMarkBox> {
public:
    ActivityMarkBoxPreviewUI()
        : UniqueDialog({.layout = "ui/activity_mark_box_detail.csb", .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const SMarkBox& box) override;
};
