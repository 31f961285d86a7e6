#pragma once
#include "UI/Foundation/Events/OfferCell.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

struct ItemShopInfo;

class CLeagueShopUICell final : public OfferCell {
public:
    CLeagueShopUICell() : OfferCell("ui/alliance_shop_cell.csb") {}
    void show(const ItemShopInfo& good);
};

// What members buy for the honour that helping brings.
class CLeagueShopUI final : public UniqueDialog<CLeagueShopUI> {
public:
    CLeagueShopUI() : UniqueDialog({.layout = "ui/alliance_shop.csb", .directClose = true, .bottomMargin = 0})
    {
    }
    void bindController() override;

private:
    void update();
    List m_offers{ui, "ListView_3"};
};
