#pragma once
#include "Logic/CUserManager.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"

// All that the player's effects come to, and how many soldiers he has where.
class CRoleAttrCell final : public IBaseUIComponent {
public:
    CRoleAttrCell() : IBaseUIComponent("ui/roles_system_1.csb") {}
    void bindController() override;
    void show(const CMSG_SYN_MYSELF_EXTRA_ATTRIBUTE& details);

private:
    enum Where { kAll, kCity, kAway };
    void onClickSubType(int where);
    Tabs m_where{
        ui,
        {{"m_pButton_1", "Text_btn_title_1", "m_pImageBtn_1", ""},
         {"m_pButton_2", "Text_btn_title_2", "m_pImageBtn_2", ""},
         {"m_pButton_3", "Text_btn_title_3", "m_pImageBtn_3", ""}},
        [this](int where) { onClickSubType(where); }};
};

// The player's own lord in words and numbers.
class CRoleDetailUI final : public UniqueDialog<CRoleDetailUI> {
public:
    CRoleDetailUI()
        : UniqueDialog({.layout = "ui/roles_system_detail.csb", .directClose = true, .bottomMargin = 0})
    {
    }
    void bindController() override;
    void initControls() override;

private:
    void updateHead();
    void updateLeague();
    void updateUI();
    List m_values{ui, "m_pListView"};
    CRoleAttrCell* m_cell = nullptr;
};
