#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// The league's expedition against a guest that it has called. It opens with the event's number.
class ActivityAnubisUI final : public UniqueDialog<ActivityAnubisUI, unsigned> {
public:
    ActivityAnubisUI() : UniqueDialog({.layout = "ui/event_anubis.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const unsigned& event) override;

private:
    void updateTime();
};
