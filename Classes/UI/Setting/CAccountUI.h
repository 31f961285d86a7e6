#pragma once
#include "UI/Foundation/IUniqueDialog.h"

// The player's account: who plays, which services it is linked to, linking, switching and deleting it. The second panel
// offers other accounts; going back from it leads to the first one.
class CAccountUI final : public UniqueDialog<CAccountUI> {
public:
    CAccountUI() : UniqueDialog({.layout = "ui/system_account.csb"}) {}
    ~CAccountUI() override;
    void bindController() override;
    void initControls() override;
    void onKeyBackImplement() override;
    void updateAcountInfo();

private:
    void bindServices();
    void removeGoogle();
    void removeItem(const char* list, const char* item);
    void showPanel(bool switches);
    int showBindings(); // how many there are
};
