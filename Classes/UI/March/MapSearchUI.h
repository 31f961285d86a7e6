#pragma once
#include "UI/Foundation/Growth/AmountChooser.h"
#include "UI/Foundation/IUniqueDialog.h"

// Finds the nearest field or monster of a level. It remembers the last kind, and the level of each.
class MapSearchUI final : public UniqueDialog<MapSearchUI> {
public:
    MapSearchUI() : UniqueDialog({.layout = "ui/MapSearchObjectUI.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;
    void onClose() override;
    void onClickItem(int kind, int level = 0); // level 0: the remembered one
    void showHandEffect();

private:
    void showLevel(int64_t level);
    void search();
    AmountChooser m_level{
        ui, {"m_pMinusBtn", "m_pPlusBtn", "m_pLvSlider", "m_pLvEditBox"}, [this](int64_t level) {
            showLevel(level);
        }};
    Ref<Node> m_finger; // it points at the search
    int m_kind = -1;
    float m_levelStart = 0; // where it is told while the slider's knob is at its start
};
