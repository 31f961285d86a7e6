#pragma once
#include "Logic/Store/CItemShopManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// What a kind of the item shop has against a lack of something: VIP points, vigour, medals, an item for a building.
struct SShopList {
    int shopType = kShopVip;
    int attribute = 0; // that is missing, or an item
    int item = 0;
    int64_t needed = 0;         // 0: nothing in particular
    std::string emptyText = {}; // a text id, when there is nothing at all
};
class CIndependentShopListUI final : public UniqueDialog<CIndependentShopListUI, SShopList> {
public:
    CIndependentShopListUI()
        : UniqueDialog({.layout = "ui/city_construction_5.csb", .directClose = true, .bottomMargin = 0})
    {
    }
    const char* getUIFilePath() const override;
    void bindController() override;
    void initData(const SShopList&) override;
    void updateTempAttributeValue(int64_t more); // VIP points that he would have besides; 0: none

private:
    void refreshUI();
    void updateAmount();
    void createCellList();
    int64_t owned() const;
    List m_items{ui, "m_pListView"};
    int64_t m_more = 0;
};
