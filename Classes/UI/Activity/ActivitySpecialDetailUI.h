#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Texts/WrappedText.h"

// A bonus for all players: what it is, and the items it is about. It opens with its group.
class ActivitySpecialDetailUI final : public UniqueDialog<ActivitySpecialDetailUI, unsigned> {
public:
    ActivitySpecialDetailUI() : UniqueDialog({.layout = "ui/event_special.csb", .fullScreen = false}) {}
    void bindController() override;
    void initData(const unsigned& group) override;
};
