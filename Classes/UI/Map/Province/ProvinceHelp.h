#pragma once
#include "UI/Foundation/IUniqueDialog.h"

// What the marks of the province map mean.
class ProvinceHelp final : public UniqueDialog<ProvinceHelp> {
public:
    ProvinceHelp() : UniqueDialog({.layout = "ui/province_help.csb", .directClose = true}) {}
    void bindController() override
    {
        ui.localise(
            "m_pTextTitle", "m_pTextMyCity", "m_pTextChief", "m_pTextMember", "m_pTextFortress1",
            "m_pTextFortress2", "m_pTextFortress3", "m_pText_1", "m_pText_2");
    }
};
