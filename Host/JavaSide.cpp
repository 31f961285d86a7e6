#include "Host/JavaSide.h"

#include "Base/SSTimer.h"
#include "Config/Shop.h"
#include "Config/Text.h"
#include "Config/Xml/GiftPack.h"
#include "Engine/App/MainThread.h"
#include "Engine/Core/Files.h"
#include "Engine/Core/KeyValueStore.h"
#include "Engine/Java/JavaBridge.h"
#include "Engine/Java/JavaCallback.h"
#include "Engine/Net/HttpClient.h"
#include "Engine/Text/TextStyle.h"
#include "Engine/Widgets/WebView.h"

#include <SDL2/SDL.h>
#include <tinyxml2.h>

#include <filesystem>
#include <random>
#include <sstream>

namespace {

using Arguments = std::vector<JavaValue>;

std::string firstText(const Arguments& arguments)
{
    const auto* text = arguments.empty() ? nullptr : std::get_if<std::string>(&arguments[0]);
    return text ? *text : "";
}

void answer(const std::string& method, std::function<JavaValue(const Arguments&)> function)
{
    java().answer(method, std::move(function));
}

// Java answers later, through a callback; one whose receiver does not exist is lost.
void callBack(const std::string& name, const std::vector<std::string>& arguments = {})
{
    MainThread::post([=] { jni::Callback::call(name, arguments); });
}

// Each way to log in has an account of its own in this data directory; the last one is used again.
const char kDevice[] = "1", kLastWayKey[] = "DESKTOP_LOGIN";

std::string lastWay()
{
    return KeyValueStore::singleton().getString(kLastWayKey, kDevice);
}

std::string accountId(const std::string& way = lastWay()) // a number that a server can tell from others
{
    const std::string key = "DESKTOP_ACCOUNT" + (way == kDevice ? "" : way);
    KeyValueStore& store = KeyValueStore::singleton();
    std::string id = store.getString(key);
    if (id.empty()) {
        std::random_device random;
        id = std::to_string(std::uniform_int_distribution<int64_t>(1'000'000, 999'999'999'999)(random));
        store.setString(key, id);
    }
    return id;
}

// The document that tells the game where to log in: the given servers, or those of the game's own list.
std::string configuration(const std::vector<std::string>& servers)
{
    tinyxml2::XMLDocument document, list;
    auto* root = document.InsertEndChild(document.NewElement("config"));
    auto* login = root->InsertEndChild(document.NewElement("LoginServer"));
    for (const auto& server : servers) {
        const size_t colon = server.rfind(':');
        auto* entry = login->InsertEndChild(document.NewElement("array"))->ToElement();
        entry->InsertNewChildElement("host")->SetText(server.substr(0, colon).c_str());
        if (colon != server.npos)
            entry->InsertNewChildElement("port")->SetText(server.substr(colon + 1).c_str());
    }
    if (!servers.empty()) { // the local server translates, too, and knows friends elsewhere
        auto* update = root->ToElement()->InsertNewChildElement("Update");
        for (const char* service : {"translation", "graph"})
            update->InsertNewChildElement(service)->SetText(("http://" + servers[0]).c_str());
        for (const char* shown : {"FbLikeShowFlag", "FbRewardFlag", "RateShowFlag"})
            update->InsertNewChildElement(shown)->SetText("1");
    }
    if (servers.empty()) {
        list.Parse(Files::singleton().readText("resource/xml/login_server.xml").c_str());
        const auto* known = list.RootElement();
        for (const auto* entry = known ? known->FirstChild() : nullptr; entry; entry = entry->NextSibling())
            login->InsertEndChild(entry->DeepClone(&document));
    }
    tinyxml2::XMLPrinter printer;
    document.Print(&printer);
    return printer.CStr();
}

const std::string kSite = "http://127.0.0.1:8080/"; // of the sample

JavaValue openPage(const Arguments& arguments)
{
    std::string address = firstText(arguments);
    if (const auto& route = HttpClient::singleton().route) address = route(address);
    const bool isPage = address.compare(0, 7, "http://") == 0 || address.compare(0, 8, "https://") == 0;
    if (isPage && SDL_GetWindowFlags(SDL_GL_GetCurrentWindow()) & SDL_WINDOW_SHOWN)
        SDL_OpenURL(address.c_str());
    return {};
}

void answerForTheDevice()
{
    answer("getDeviceID", [](auto&) { return "desktop-" + accountId(kDevice); });
    answer("getDeviceInfo", [](auto&) {
        const std::string platform = SDL_GetPlatform();
        return JavaBytes(platform.begin(), platform.end());
    });
    answer("getFreeSpace", [](auto&) {
        std::error_code unknown;
        const auto space = std::filesystem::space(Files::singleton().getWritableDirectory(), unknown);
        return unknown ? int64_t(-1) : int64_t(space.available);
    });
    answer("IsApkExpansion", [](auto&) { return false; });
    answer("requestAndroidPermissions", [](auto&) { return true; });
    answer("showPostNotificationsPermission", [](auto&) {
        callBack("retPostNotificationsPermission", {"0"}); // there are none
        return JavaValue{};
    });
    answer("openUrl", &openPage);
    answer("openUrlByType", [](auto&) { // there is one kind: help
        return openPage({kSite + (textDirection().rightToLeft ? "ar/help" : "en/help")});
    });
    answer("setClipboard", [](const Arguments& arguments) {
        const auto& text = std::get<JavaBytes>(arguments.at(0));
        SDL_SetClipboardText(std::string(text.begin(), text.end()).c_str());
        return JavaValue{};
    });
}

void answerForTheAccount()
{
    const struct {
        const char* method;
        const char* type;
    } logins[] = {
        {"autoLogin", ""},           {"loginByDeviceInfo", kDevice}, {"switchGoogleGmail", "2"},
        {"loginByQOXPassport", "3"}, {"loginByFaceBook", "4"},
    };
    for (const auto& login : logins)
        answer(login.method, [type = login.type](auto&) {
            const std::string way = *type ? type : lastWay();
            KeyValueStore::singleton().setString(kLastWayKey, way);
            callBack("retLoginAccontSuccess", {accountId(way), "desktop", "0", way, "desktop"});
            return JavaValue{};
        });
    for (const char* method : {"bindGoogleEmail", "bindQOXPassport", "bindFaceBook", "delAccount"})
        answer(method, [](auto&) {
            callBack("retLoginError", {"11", "0", tr("w_account_on_phone")});
            return JavaValue{};
        });
    answer("loadUser", [](auto&) {
        callBack("retAccountInfo", {"1", accountId(), ""});
        return JavaValue{};
    });
    answer("requestSSOToken", [](const Arguments& arguments) {
        callBack("requestSSOTokenCallback", {firstText(arguments), "desktop"});
        return JavaValue{};
    });
    answer("fetchTokenByFaceBook", [](auto&) {
        callBack("onFetchToken", {"desktop"});
        return JavaValue{};
    });
    answer("facebookAppshare", [](auto&) {
        callBack("onFacebookAppshareCallback", {"1"});
        return JavaValue{};
    });
    answer("onMoreAppShareClicked", [](auto&) {
        callBack("onMoreAppShareCallback", {"1"});
        return JavaValue{};
    });
    answer("showAgreement", [](auto&) {
        callBack("retNotShowAgreement");
        return JavaValue{};
    });
}

// The store has a line of its own to the player's server, as the real one does. Without that nothing is sold.
void sell(const std::string& product, const std::string& server)
{
    HttpClient::singleton().send(
        {.address = "http://" + server + "/paid?" + product, .done = [product](const HttpResponse& answer) {
             const char *paid = "0", *offline = "6";
             callBack("retBuyProduct", {answer.ok ? paid : offline, product});
         }});
}

// A store that sells all packs at the prices of the table and never takes money. With STORE=script in the environment it
// stays silent, and a script says what it says: "java retBuyProduct 3 3011", "server /paid 3011".
void answerForTheStore(const std::string& server)
{
    answer("requestProducts", [](auto&) {
        std::ostringstream list;
        for (const auto& pack : CPackageShopConfig::singleton().getAllConfig())
            for (const auto& gift : pack.smallGifts)
                if (const auto* row = Shop_giftXml::singleton().getCellByKey(gift.smallGiftId))
                    list << gift.productId << ';' << row->Price << ";EUR/";
        callBack("retProductList", {list.str()});
        return JavaValue{};
    });
    answer("requestBuyProduct", [server](const Arguments& arguments) {
        const char* store = std::getenv("STORE");
        if (store && std::string(store) == "script") return JavaValue{};
        sell(std::to_string(std::get<int64_t>(arguments.at(0))), server);
        return JavaValue{};
    });
}

// The sample's site, with its pages and services, is the local server's; of other pages the game shows the address.
void standInForSite(const std::string& server)
{
    HttpClient::singleton().route = [server](const std::string& address) {
        return address.starts_with(kSite) ? "http://" + server + "/" + address.substr(kSite.size()) : address;
    };
    WebView::readPage = [](const std::string& address, const WebView::Tell& tell) {
        if (!address.starts_with(kSite)) return;
        HttpClient::singleton().send({.address = address, .done = [tell](const HttpResponse& page) {
                                          if (page.ok) tell(page.body);
                                      }});
    };
}

} // namespace

void answerAsJavaSide(const std::vector<std::string>& servers)
{
    answerForTheDevice();
    answerForTheAccount();
    answerForTheStore(servers.empty() ? "" : servers[0]);
    if (!servers.empty()) standInForSite(servers[0]);
    answer("setGameConfig", [](auto&) { // what the account service waits for
        callBack("qoxSDKInitFinishCallBack");
        return JavaValue{};
    });
    answer("requestGameConfig", [document = configuration(servers)](auto&) {
        callBack("retGameConfig", {document, std::to_string(wallClockMs() / 1000), "127.0.0.1"});
        return JavaValue{};
    });
}
