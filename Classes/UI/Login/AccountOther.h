#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Texts/WrappedText.h"
#include "UI/Login/LoginWay.h"

class AccountOtherCell final : public IBaseUIComponent {
public:
    AccountOtherCell() : IBaseUIComponent("ui/system_account_other_cell.csb") {}
    void bindController() override;
    void show(int type);

private:
    int m_type = 0;
    LoginWay m_way{ui};
};

// The ways to log in other than the last one, for the login screen.
class AccountOther final : public UniqueDialog<AccountOther> {
public:
    AccountOther()
        : UniqueDialog(
              {.layout = "ui/system_account_other.csb",
               .level = 40,
               .directClose = true,
               .fullScreen = false})
    {
    }
    ~AccountOther() override;
    void bindController() override;

private:
    List m_ways{ui, "m_pListView"};
    GrowingPanel m_content{ui, "m_pPanelContent", "m_pListView"};
};
