#include "UI/Foundation/Notices/CWebUI.h"

#include "App/AuthManager.h"
#include "Config/Version.h"
#include "Engine/Widgets/WebView.h"
#include "Logic/CGameLogic.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Texts/FilledText.h"
#include "UI/Login/CPopWindowManager.h"

static constexpr Name<> kLayer{"m_pLayerWeb"};

WebView* placeWebView(Controls& ui, Name<> holder)
{
    Node* layer = ui.find(holder);
    if (!layer) return nullptr;
    auto web = make<WebView>();
    web->setAnchorPoint({0, 0});
    web->setContentSize(layer->getContentSize());
    layer->addChild(web);
    return web.get();
}

void CWebUI::bindController()
{
    ui.localise("m_pTextSystem_webtitle");
    m_web = placeWebView(ui, kLayer);
}

void CWebUI::initData(const SWebPage& page)
{
    if (page.closed) setCallBack(page.closed);
    initUI(page.address);
}

void CWebUI::initUI(const std::string& address)
{
    if (address.empty()) return;
    ui.hide("m_pTextSystem_webtitle");
    if (m_web) m_web->load(address);
}

void CWebUI::onClose()
{
    ui.hide(kLayer); // the device's view goes at once
    if (const auto closed = std::exchange(m_closed, nullptr)) closed();
}

// The event page

void CActiveWebUI::bindController()
{
    ui.localise("m_pTextActivity", "m_pBtnClose");
    if (CUrlConfig::singleton().getActivityUrl().empty()) return;
    m_web = placeWebView(ui, kLayer);
    listen(AuthManager::singleton().activityPageReady, [this](const std::string& page) { initUI(page); });
    AuthManager::singleton().requestSSOToken("vk2_activity"); // never the access key: that logs in
}

void CActiveWebUI::initUI(const std::string& address)
{
    if (m_web) m_web->load(address);
}

void CActiveWebUI::onClose()
{
    ui.hide(kLayer);
    CPopWindowManager::singleton().onCloseWindow();
}

// The bulletin

std::string breakLines(std::string text)
{
    for (size_t at = 0; (at = text.find("\\n", at)) != text.npos; ++at)
        text.replace(at, 2, "\n");
    return text;
}

void CBulletinUI::bindController()
{
    ui.localise("m_pTextsystem_urgent", "m_pBtnClose");
}

void CBulletinUI::initUI(const std::string& text)
{
    Text* label = ui.find(Name<Text>("m_pTextContent"));
    if (!label || text.empty()) return;
    TextInfo info = FilledText(label->getLayoutText()).get();
    info.text = breakLines(text);
    showWrapped(*label, info);
    m_content.fit();
}

void CBulletinUI::onClose()
{
    ui.hide(kLayer);
    CPopWindowManager::singleton().onCloseWindow();
}

static const Opener s_pages([](ScreenOpeners& open) {
    auto& game = CGameLogic::singleton();
    open.listen(game.bulletinDue, [](const std::string& text) { showUniqueDialog<CBulletinUI>(text); });
    open.listen(game.eventPageDue, [] {
        CPopWindowManager::singleton().regObserver(kPopActivity, [] { showUniqueDialog<CActiveWebUI>(); });
    });
});
