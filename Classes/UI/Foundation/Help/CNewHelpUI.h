#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Texts/FilledText.h"

struct SHelp {
    FilledText title, content, tip; // one that is empty stays as it was
};

// A longer explanation with a tip below it. Its parts grow with their texts.
class CNewHelpUI final : public UniqueDialog<CNewHelpUI, SHelp> {
public:
    CNewHelpUI() : UniqueDialog({.layout = "ui/help_new.csb", .level = 41, .directClose = true}) {}
    void bindController() override;
    void initData(const SHelp& help) override { setContent(help); }
    void setContent(const SHelp& help);

private:
    struct SPart { // a text and the panel that grows with it
        Name<Text> label;
        Name<Layout> panel;
        float textHeight = 0, panelHeight = 0; // as the layout has them
    };
    float setTextAndAdaptSize(const SPart& part, const FilledText& text); // by how much the panel is higher
    SPart m_content{"m_pTextContent", "m_pPanelContent"}, m_tip{"m_pTextTip", "m_pPanelTip"};
    Size m_size;
};

// Two texts, one below the other, for the choice of soldiers.
enum class HelpUITextType { First = 1, Second };
class CHelpUIForSoldierItemUse final : public UniqueDialog<CHelpUIForSoldierItemUse> {
public:
    CHelpUIForSoldierItemUse()
        : UniqueDialog({.layout = "ui/help_Soldier_Item_Use.csb", .level = 41, .directClose = true})
    {
    }
    void bindController() override;
    void setContent(HelpUITextType type, const FilledText& text);

private:
    Size m_size;
    float m_textHeight = 0; // of both
};
