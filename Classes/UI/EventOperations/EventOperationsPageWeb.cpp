#include "UI/EventOperations/EventOperationsPageWeb.h"

#include "App/AuthManager.h"
#include "App/OpenUrl.h"
#include "Engine/Widgets/WebView.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/CUserManager.h"
#include "UI/EventOperations/EventPages.h"
#include "UI/Foundation/Notices/CWebUI.h"

static constexpr Name<> kPanel{"m_pPanelOperation"};

void EventOperationsPageWeb::bindController()
{
    ui.localise("m_pTextWait");
    CUserManager::singleton().setIsShowAnnouncementTip(false);
    listen(AuthManager::singleton().activityPageReady, [this](const std::string& address) {
        if (m_web) m_web->load(address);
        ui.hide("m_pTextWait");
    });
    listen(AuthManager::singleton().tokenMissing, [this] { ui.text("m_pTextWait", "page_no_answer"); });
}

void EventOperationsPageWeb::initController()
{
    scheduleOnce("page", [this](float) { addPage(); }); // when the hub has given it its size
}

void EventOperationsPageWeb::addPage()
{
    Node* panel = ui.find(kPanel);
    if (!panel) return;
    auto web = make<WebView>();
    web->setAnchorPoint({0, 0});
    web->setContentSize(panel->getContentSize());
    web->setLoadFunction([this](WebView&, const std::string& address) { return isFollowed(address); });
    panel->addChild(web);
    m_web = web.get();
    requestPage();
}

void EventOperationsPageWeb::requestPage()
{
    AuthManager::singleton().requestSSOToken("vk2_activity"); // the page's address comes with it
}

void EventOperationsPageWeb::setVisible(bool visible)
{
    const bool isBack = visible && !isVisible();
    IBaseUIComponent::setVisible(visible);
    if (isBack && m_web) requestPage(); // the news may be others, and its token is used up
}

bool EventOperationsPageWeb::isFollowed(const std::string& address)
{
    const size_t command = address.find("vkuserdef_open_");
    if (command == address.npos) return true;
    std::string target = address.substr(0, command);
    if (target.ends_with('&')) target.pop_back();
    const auto asks = [&](const char* what) { return address.find(what, command) != address.npos; };
    if (asks("vkuserdef_open_url"))
        openLater(target, false);
    else if (asks("vkuserdef_open_external"))
        openLater(target, true);
    return false;
}

void EventOperationsPageWeb::openLater(const std::string& address, bool outside)
{
    constexpr float kDelaySec = 0.5f; // the page still handles its tap
    ui.hide(kPanel);
    const auto open = [this, address, outside](float) {
        const auto back = [self = Ref<EventOperationsPageWeb>(this)] { self->ui.show(kPanel); };
        if (!outside) return CWebUI::open({.address = address, .closed = back});
        back();
        OpenUrl::open_url(address);
    };
    scheduleOnce("open", open, kDelaySec);
}

static const EventPage s_news(EventOperationsManager::kNews, makePage<EventOperationsPageWeb>);
