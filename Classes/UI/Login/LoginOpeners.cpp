#include "Logic/CGameLogic.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Login/CPopWindowManager.h"
#include "UI/Login/LoginServiceUI1.h"
#include "UI/Login/LoginUI.h"

static const Opener s_login([](ScreenOpeners& open) {
    CPopWindowManager::singleton(); // before the loader has finished
    auto& game = CGameLogic::singleton();
    open.listen(game.loginRestarted, [] { showUniqueDialog<LoginUI>(); });
    open.listen(game.agreementDue, [](const auto& texts) { showUniqueDialog<LoginServiceUI1>(texts); });
});
