#pragma once
#include "Logic/CGameLogic.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Texts/WrappedText.h"

// The page that stands before the login: a new version, a maintenance with the time until its end, or missing files.
class CUpdateWebUI final : public UniqueDialog<CUpdateWebUI, SLoginNotice> {
public:
    CUpdateWebUI()
        : UniqueDialog(
              {.layout = "ui/system_maintenance.csb",
               .level = 41,
               .directClose = true,
               .touchTransparent = true,
               .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const SLoginNotice& notice) override { initUI(notice); }
    void initUI(const SLoginNotice& notice);
    void onKeyBackImplement() override { onButtonClose(); }

private:
    void showButtons();
    void lowerButtons(float by); // below where the layout has them
    void showEnd();
    void onButtonClose();
    void onButtonContinue();
    void onSkripUpdate();
    void timeoverReload();
    void openPage(const char* button, const std::string& address);
    SLoginNotice m_notice{};
    Vec2 m_bottom;
    GrowingPanel m_content{ui, "m_pPanelContent", "m_pListView"};
};
