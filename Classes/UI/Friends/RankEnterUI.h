#pragma once
#include "UI/Foundation/IUniqueDialog.h"

// Which list of the best the player wants to see.
class RankEnterUI final : public UniqueDialog<RankEnterUI> {
public:
    RankEnterUI() : UniqueDialog({.layout = "ui/rankinfo.csb", .directClose = true}) {}
    void bindController() override;
};
