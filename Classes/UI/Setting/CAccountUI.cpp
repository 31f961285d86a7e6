/*
 * Shows who is playing and which services the account is linked to, and passes taps on to the
 * account manager. bindController sets up texts and taps, opens the first panel and asks for fresh
 * data; initControls fills in what is known so far, and updateAcountInfo redraws it when the
 * answer comes. Two tables pair login types with widget names, so that linking, switching and
 * redrawing are loops over rows. What doesn't belong to this platform or store is taken out of the
 * lists after the taps are bound.
 */
#include "UI/Setting/CAccountUI.h"

#include "App/AuthManager.h"
#include "Base/LookUp.h"
#include "Config/Global.h"
#include "Config/Lord.h"
#include "Config/Version.h"
#include "Logic/CLoadingManager.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/Items/ItemAnswers.h"

namespace {
// One linkable service: the account text is shown once it is linked and the bind button until
// then, so one of the two is visible at a time.
struct Service {
    int type;
    const char *caption, *account, *bind, *gift;
};
const Service kServices[] = {
    {kLoginFacebook, "m_pTextFaceBook1", "m_pTextFaceBook2", "m_pBtnBindFaceBook", "m_pImageFaceBookGift"},
    {kLoginPassport, "m_pTextQOX1", "m_pTextQOX2", "m_pBtnBindQOX", "m_pImageQOXGift"},
    {kLoginGooglePlay, "m_pTextGoogle1", "m_pTextGoogle2", "m_pBtnBindGoogle", "m_pImageGoogleGift"},
};
// Switching also reaches Game Center, Apple and the guest login, which have no row in kServices.
struct Switch {
    int type;
    const char* button;
};
const Switch kSwitches[] = {
    {kLoginFacebook, "m_pBtnSwitchFaceBook"},  {kLoginPassport, "m_pBtnSwitchQOX"},
    {kLoginGooglePlay, "m_pBtnSwitchGoogle"},  {kLoginGameCenter, "m_pBtnSwitchGameCenter"},
    {kLoginApple, "m_pBtnSwitchAppleAccount"}, {kLoginDevice, "m_pBtnSwitchGuest"},
};
} // namespace

// The loading manager outlives this screen, so the wait that bindController started under this key
// is ended here in case the answer hasn't come yet.
CAccountUI::~CAccountUI()
{
    CLoadingManager::singleton().onMsg(AuthManager::kAccountInfoWaiting);
}

void CAccountUI::bindController()
{
    ui.localise(
        "m_pTextSystem_account_title", "m_pTextSystem_id", "m_pTextSystem_login", "m_pTextSystem_login_list",
        "m_pTextGuest1", "m_pBtnSwitchAccount", "m_pBtnDelAccount", "m_pTextSwitchTitle",
        "m_pTextSwitchFacebook", "m_pTextSwitchQOX", "m_pTextSwitchGoogle", "m_pTextSwitchGuest");
    // Both ways out go through the back handler, so from the second panel they lead to the first
    // before they close anything.
    for (const char* way : {"m_pBtnClose", "touchclose"})
        if (ui.reader.FindWidget(way)) ui.click(way, [this] { onKeyBackImplement(); });
    ui.click("m_pBtnSwitchAccount", [this] { showPanel(true); });
    ui.click("m_pBtnDelAccount", [] { accounts().delAccount(); });
    bindServices();
    showPanel(false);
    // Listening starts before the request, so that the answer can't come unheard.
    listen(accounts().accountInfoReceived, [this](int64_t, int) { updateAcountInfo(); });
    if (accounts().requestAcountInfo())
        CLoadingManager::singleton().setGlobalLoading(
            AuthManager::kAccountInfoWaiting, CLoadingManager::kPatienceMs);
}

void CAccountUI::bindServices()
{
    for (const Service& service : kServices) {
        ui.localise(service.caption, service.bind);
        ui.click(service.bind, [type = service.type] { accounts().bindAccountByType(type); });
    }
    for (const Switch& other : kSwitches)
        ui.click(other.button, [type = other.type] { accounts().loginAccountByType(type); });
    removeItem("m_pListViewBind", "m_pPanelGameCenter"); // of other platforms
    removeItem("m_pListViewBind", "m_pPanelAppleAccount");
    removeItem("m_pListViewSwitch", "m_pBtnSwitchGameCenter");
    removeItem("m_pListViewSwitch", "m_pBtnSwitchAppleAccount");
    // In the Huawei store the Google rows go, and the delete button with them; removeGoogle then
    // moves the switch button to the centre.
    const bool hasGoogle = !CUrlConfig::singleton().getGameInfo()->huaweiStore;
    ui.show("m_pBtnDelAccount", hasGoogle);
    if (!hasGoogle) removeGoogle();
}

void CAccountUI::removeGoogle()
{
    removeItem("m_pListViewBind", "m_pPanelGoogle");
    removeItem("m_pListViewSwitch", "m_pBtnSwitchGoogle");
    Node *button = ui.find(Name<Button>("m_pBtnSwitchAccount")),
         *centre = ui.find(Name<>("m_pNodeBtnCenter"));
    if (button && centre) button->setPosition(centre->getPosition());
}

// The index is looked up anew at each call, because a removal shifts the rows behind it. If the
// list or the item isn't found, nothing happens.
void CAccountUI::removeItem(const char* list, const char* item)
{
    auto* view = dynamic_cast<ListView*>(ui.reader.FindController(list));
    const auto index = view ? view->getIndex(ui.reader.FindController(item)) : std::nullopt;
    if (index) view->removeItem(*index);
}

void CAccountUI::initControls()
{
    constexpr int kCastle = 1; // a kind of building
    ui.text("m_pTextSystem_account_city", own, ItemAnswers::singleton().buildingLevel(kCastle));
    const auto* head =
        CLordHeadConfig::singleton().getHeadInfo(int(GetMainPlayer()->getValue(kAttrPortrait)));
    if (head) ui.image("m_pimgHero", head->BigIcon);
    updateAcountInfo();
}

void CAccountUI::onKeyBackImplement()
{
    const Node* others = ui.reader.FindController("m_pPanelSwitch");
    // The panel's own visibility is the state; there is no flag to keep in step with it.
    others && others->isVisible() ? showPanel(false) : closeUI();
}

void CAccountUI::showPanel(bool switches)
{
    ui.show("m_pPanelBind", !switches);
    ui.show("m_pPanelSwitch", switches);
}

void CAccountUI::updateAcountInfo()
{
    const PlayerUser& player = *GetMainPlayer();
    ui.text("m_pTextSystem_account_name", own, player.getName(), player.getServerId());
    ui.text("m_pTextSystem_id_list", own, player.getQoxID());
    ui.plain("m_pTextSystem_login_list", tr(numbered("setting_account_login_%d", accounts().getLoginType())));
    // The device's entry is a code, not an account name, and the text numbers don't follow it: "1"
    // gives state_3, "2" gives state_2, and a missing or other value gives state_1.
    const std::string* guest = lookUp(accounts().getBindStateArr(), int(kLoginDevice));
    ui.text(
        "m_pTextGuest2",
        !guest              ? "setting_account_bind_state_1"
            : *guest == "1" ? "setting_account_bind_state_3"
            : *guest == "2" ? "setting_account_bind_state_2"
                            : "setting_account_bind_state_1");
    // Must come before the two texts below, which depend on the count.
    const int count = showBindings();
    // There are three levels for up to three links: 0 gives level_0, 1 gives level_1, and 2 or 3
    // give level_2.
    ui.text("m_pTextSafeLevel", numbered("setting_account_safe_level_%d", std::min(count, 2)));
    ui.text(
        "m_pTextBindTip", count ? "setting_account_bind_tip_2" : "setting_account_bind_tip_1",
        CGlobalConfig::singleton().FirstBind.Gold);
    ui.enable("m_pBtnSwitchGuest", accounts().getLoginType() != kLoginDevice);
}

int CAccountUI::showBindings()
{
    int count = 0;
    for (const Service& service : kServices) {
        const std::string* account = lookUp(accounts().getBindStateArr(), service.type);
        // An entry may exist and still be empty, which counts as not linked.
        const bool isBound = account && !account->empty();
        count += isBound;
        if (account) ui.plain(service.account, *account);
        ui.show(service.account, isBound);
        ui.show(service.bind, !isBound);
    }
    // A second pass, since the gifts depend on the final count: one linked service is enough to
    // hide the gifts of all three.
    for (const Service& service : kServices)
        ui.show(service.gift, count == 0);
    return count;
}
