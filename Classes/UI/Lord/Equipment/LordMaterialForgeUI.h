#pragma once
#include "UI/Foundation/Growth/AmountChooser.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/Tabs.h"
#include "UI/Lord/Equipment/LordPieces.h"

// Gems and materials: several become one of the next kind, or one several of the kind below.
struct SMaterialForge {
    SLordThing thing;
    bool isDecomposing = false;
};
class LordMaterialForgeUI final : public UniqueDialog<LordMaterialForgeUI, SMaterialForge> {
public:
    LordMaterialForgeUI() : UniqueDialog({.layout = "ui/lord_equip_forge2.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const SMaterialForge& forge) override;

private:
    void choose(int item);
    void begin(); // with as many as he can make
    void update();
    void showCount();
    void go();
    bool canWork(int item) const; // something can be made of what he has
    List m_steps{ui, "m_pListEquip"}, m_effects{ui, "m_pListBonus"};
    Tabs m_modes{
        ui,
        {{"m_pTopButtonTypeMerge", "m_pTopTextMerge", "m_pImgMergeSel", ""},
         {"m_pTopButtonTypeResolve", "m_pTopTextResolve", "m_pImgResolveSel", ""}},
        [this](int mode) { data.isDecomposing = mode, begin(); }};
    AmountChooser m_count{ui, {"m_pBtnLess", "m_pBtnAdd", "m_pSlider", ""}, [this](int64_t) {
                              m_hasAsked = false;
                              showCount();
                          }};
    bool m_hasAsked = false; // and chosen nothing else since
};
