#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"

// Where the player gets food, wood, iron and silver when he lacks some.
class CBuyResourceUI final : public UniqueDialog<CBuyResourceUI, SMissingResource> {
public:
    CBuyResourceUI()
        : UniqueDialog({.layout = "ui/shop_resources.csb", .directClose = true, .bottomMargin = 0})
    {
    }
    void bindController() override;
    void initData(const SMissingResource& missing) override;
    void updateTempAttributeValue(int64_t more); // as if he had so many more; 0: what he has

private:
    void showLocks();
    void updateAmounts();
    void updateNeedResource();
    void updateList();
    int attribute() const; // of the chosen tab
    int64_t owned() const;
    int64_t missing() const;

    std::map<int, int64_t> m_needed; // by attribute
    int64_t m_more = 0, m_before = 0; // that he would have besides what he had
    List m_offers{ui, "m_pListViewAll"};
    Tabs m_kinds{
        ui,
        {{"m_pButton_1", "m_pTextWood", "m_pImageBtn_1", ""},
         {"m_pButton_2", "m_pTextFood", "m_pImageBtn_2", ""},
         {"m_pButton_3", "m_pTextIron", "m_pImageBtn_3", ""},
         {"m_pButton_4", "m_pTextSiliver", "m_pImageBtn_4", ""}},
        [this](int) {
            updateTempAttributeValue(0); // what he uses was for the former
            updateList();
        }};
};
