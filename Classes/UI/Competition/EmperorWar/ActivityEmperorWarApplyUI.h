#pragma once
#include "UI/Foundation/IUniqueDialog.h"

struct SEmperorWarActivityStage;
struct STip;

// The war for the emperor's crown: where it stands, and what the player can do now.
class ActivityEmperorWarApplyUI final : public UniqueDialog<ActivityEmperorWarApplyUI> {
public:
    ActivityEmperorWarApplyUI() : UniqueDialog({.layout = "ui/EmperorWarApply.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;

private:
    void UpdatePageData();
    void showApplyPanel();
    void showChoiceTeamPanel();
    void showRunningPanel();
    void showNoJoinPanel();
    void apply();
    void leave();
    static void ask(const std::optional<STip>& whyNot, const std::function<void()>& request);
};
