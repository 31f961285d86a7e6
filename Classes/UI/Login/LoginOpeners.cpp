#include "Logic/CGameLogic.h"
#include "Logic/CMergeServerManager.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Login/CPopWindowManager.h"
#include "UI/Login/LoginServiceUI1.h"
#include "UI/Login/LoginUI.h"
#include "UI/Login/MergeServerUI.h"
#include "UI/Login/OldPlayerReturnUI.h"

static void queue(E_POP_WINDOW kind, std::function<void()> open)
{
    CPopWindowManager::singleton().regObserver(kind, std::move(open));
}

static void openEventPage()
{
    if (!ScreenClasses::open("CActiveWebUI")) CPopWindowManager::singleton().onCloseWindow();
}

static void openMergeNotice()
{
    auto& merges = CMergeServerManager::singleton();
    if (!merges.isShowMergeServerTip()) return CPopWindowManager::singleton().onCloseWindow(); // not any more
    merges.markTipped();
    showUniqueDialog<MergeServerUI>();
}

static const Opener s_login([](ScreenOpeners& open) {
    CPopWindowManager::singleton(); // before the loader has finished
    auto& game = CGameLogic::singleton();
    open.listen(game.loginRestarted, [] { showUniqueDialog<LoginUI>(); });
    open.listen(game.eventPageDue, [] { queue(kPopActivity, openEventPage); });
    open.listen(CMergeServerManager::singleton().noticeDue, [] { queue(kPopMergeServer, openMergeNotice); });
    open.listen(CGameLoad::singleton().oldPlayerPagesDue, [](const auto& pages) {
        showUniqueDialog<OldPlayerReturnUI>(pages);
    });
    open.listen(game.agreementDue, [](const auto& texts) { showUniqueDialog<LoginServiceUI1>(texts); });
});
