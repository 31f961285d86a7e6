#include "UI/Store/CGiftPack3thUI.h"

#include "App/AuthManager.h"
#include "Config/Version.h"
#include "Engine/Widgets/WebView.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Store/CGiftPackManager.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Notices/CWebUI.h"
#include "UI/Foundation/ScreenOpeners.h"

void CGiftPack3thUI::bindController()
{
    static constexpr Name<> kContent{"Panel_content"};
    ui.localise("m_pTextTitle", "m_pTextWait", "m_pTextNone");
    const bool isThere = !CUrlConfig::singleton().getThirdPayUrl().empty();
    ui.show("m_pTextWait", isThere);
    ui.show("m_pTextNone", !isThere);
    WebView* web = isThere ? placeWebView(ui, kContent) : nullptr;
    if (!web) return;
    listen(AuthManager::singleton().payPageReady, [this, web](const std::string& page) {
        ui.hide("m_pTextWait");
        web->load(page);
    });
    listen(AuthManager::singleton().tokenMissing, [this] { ui.text("m_pTextWait", "page_no_answer"); });
    AuthManager::singleton().requestSSOToken("vk2_third_pay");
}

static void offerBoundGold(int64_t missing)
{
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"msg_noDenarius_txt", getFormatPrice(missing)},
         .stands = Stands::Leads,
         .buttonText = "msg_nogold_btn"},
        [] { CGiftPack3thUI::open({}); });
}

static const Opener s_boundGold([](ScreenOpeners& open) {
    open.listen(CGiftPackManager::singleton().boundGoldMissing, offerBoundGold);
});
