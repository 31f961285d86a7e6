/*
 * Declares the dialog that offers the season's packs and the cell for one of them, which lists the
 * contents and follows the purchase.
 */
#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Store/PackContents.h"

// A pack that opens the further rewards of the season.
class ChampionshipPackageCell final : public IBaseUIComponent {
public:
    explicit ChampionshipPackageCell(int package)
        : IBaseUIComponent("ui/championship_buy_package_cell.csb"),
          m_package(package)
    {
    }
    void bindController() override;

private:
    void updateBought();
    // Key of the row in Championship_package and also the small ID by which the shop finds the
    // pack.
    const int m_package;
    List m_contents{ui, "m_pListView"};
};

class ChampionshipPackageUI final : public UniqueDialog<ChampionshipPackageUI> {
public:
    ChampionshipPackageUI() : UniqueDialog({.layout = "ui/championship_buy_package.csb", .fullScreen = false})
    {
    }
    void bindController() override;
};
