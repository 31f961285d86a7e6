#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// Something that a piece is part of, with all that it takes. The piece itself stands first.
class CChipComposeCell final : public IBaseUIComponent {
public:
    struct Recipe {
        int item = 0, piece = 0;
    };
    CChipComposeCell() : IBaseUIComponent("ui/chip_compose_item.csb") {}
    void bindController() override;
    void show(const Recipe& recipe);

private:
    void compose() const;
    Recipe m_recipe;
    List m_materials{ui, "m_pListViewChips"};
};

// All that can be made of a piece; what the player can make now stands on top.
class CChipCompose final : public UniqueDialog<CChipCompose, int> { // the piece
public:
    CChipCompose() : UniqueDialog({.layout = "ui/chip_compose.csb", .directClose = true}) {}
    static int getComposeMax(int item); // how many of it he can make
    void bindController() override;
    void initData(const int& piece) override;

private:
    void update();
    List m_recipes{ui, "m_pListView"};
};
