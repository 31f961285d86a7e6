/*
 * Links signals from the game logic and the account service to the dialogs that answer them. Login
 * screen, terms and permission box open as soon as their signal comes. The merge notice and the
 * pages for returning players are registered with CPopWindowManager instead and open when it calls
 * their observer; whoever gets that turn has to give it back through onCloseWindow.
 */
#include "App/AuthManager.h"
#include "App/ConselManager.h"
#include "Logic/CGameLogic.h"
#include "Logic/CLoadingManager.h"
#include "Logic/CMergeServerManager.h"
#include "UI/Foundation/CLoadingUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/UIManager.h"
#include "UI/Login/CPopWindowManager.h"
#include "UI/Login/LoginServiceUI1.h"
#include "UI/Login/LoginUI.h"
#include "UI/Login/MergeServerUI.h"
#include "UI/Login/OldPlayerReturnUI.h"

static void openMergeNotice()
{
    // The turn may come long after the signal, so the condition is asked again. With nothing to
    // show, onCloseWindow has to be called here, because there will be no dialog to do it on
    // closing.
    auto& merges = CMergeServerManager::singleton();
    if (!merges.isShowMergeServerTip()) return CPopWindowManager::singleton().onCloseWindow(); // not any more
    merges.markTipped();
    showUniqueDialog<MergeServerUI>();
}

static void askForPermission(const SPermissionRequest& request)
{
    const auto in = [](const char* style, const std::string& text) {
        return FilledText::plain(text).getIn(style);
    };
    CMessageBoxMgr::singleton().showSimpleConfirm(
        {.title = in("item_pop_nomal", request.title),
         .text = in("item_pop_nomal", request.content),
         .cancelText = in("ui_msg_quit_btn", request.refuse),
         .confirmText = in("ui_msg_quit_btn", request.agree),
         .backKeyCloses = true},
        [](eMessageBoxEvent event) {
            // Confirming answers true and refusing false; a box that was merely closed sends no
            // answer.
            if (event != kBoxClosed) AuthManager::singleton().answerPermissionRequest(event == kBoxConfirmed);
        });
}

// The login screen would hide the spinner, and take further taps.
static void raiseSpinner()
{
    CLoadingUI* spinner = CLoadingUI::_getDialog();
    if (!spinner) return;
    // 40 lies above the login screen's level 33 and the terms' 34, but below the logo's 41.
    spinner->setLocalZOrder(40);
    UIManager::singleton().refreshOrderVisible();
}

static const Opener s_login([](ScreenOpeners& open) {
    CPopWindowManager::singleton(); // before the loader has finished
    auto& game = CGameLogic::singleton();
    open.listen(game.loginRestarted, [] { showUniqueDialog<LoginUI>(); });
    open.listen(CMergeServerManager::singleton().noticeDue, [] {
        CPopWindowManager::singleton().regObserver(kPopMergeServer, openMergeNotice);
    });
    open.listen(CGameLoad::singleton().oldPlayerPagesDue, [](const auto& pages) {
        auto& windows = CPopWindowManager::singleton();
        // The lambda keeps its own copy of the pages, since it may run after the signal's argument
        // is gone.
        windows.regObserver(kPopOldPlayer, [pages] { showUniqueDialog<OldPlayerReturnUI>(pages); });
        windows.openWhenFree();
    });
    CLoadingManager::singleton(); // hears of the waiting first, and opens the spinner
    open.listen(AuthManager::singleton().waitingBegan, [](int) { raiseSpinner(); });
    open.listen(AuthManager::singleton().permissionRequested, askForPermission);
    open.listen(ConselManager::singleton().textsRead, [](const std::string& result) {
        CSystemTip::showInfo({.text = FilledText::plain(result).getIn("item_ui_num")});
    });
    open.listen(game.agreementDue, [](const auto& texts) { showUniqueDialog<LoginServiceUI1>(texts); });
});
