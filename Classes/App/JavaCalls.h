#pragma once
#include "Engine/Java/JavaBridge.h"

// The methods of the app's Java side that the game calls like functions, from the main thread:
//   android_AutoLogin(false);
// Without the method a call does nothing and answers `fallback`, 0 or an empty text. Most game code uses PlatformImpl.
template <class Signature>
struct JavaMethod;
template <class Result, class... A>
struct JavaMethod<Result(A...)> {
    const char *classPath, *name;
    bool fallback = false;
    Result operator()(const A&... arguments) const
    {
        if constexpr (std::is_void_v<Result>)
            java().call(classPath, name, arguments...);
        else if constexpr (std::is_same_v<Result, bool>)
            return java().get<bool>(classPath, name, fallback, arguments...);
        else
            return java().get<Result>(classPath, name, {}, arguments...);
    }
};

// Account service
inline constexpr JavaMethod<void(bool asks)> android_AutoLogin{"com/AccountHelper", "autoLogin"};
inline constexpr JavaMethod<void()> android_LoginByDeviceInfo{"com/AccountHelper", "loginByDeviceInfo"};
inline constexpr JavaMethod<void()> android_switchGoogleGmail{"com/AccountHelper", "switchGoogleGmail"};
inline constexpr JavaMethod<void()> android_loginByQOXPassport{"com/AccountHelper", "loginByQOXPassport"};
inline constexpr JavaMethod<void()> android_LoginByFacebook{"com/AccountHelper", "loginByFaceBook"};
inline constexpr JavaMethod<void()> android_FetchTokenByFacebook{"com/AccountHelper", "fetchTokenByFaceBook"};
inline constexpr JavaMethod<void()> android_bindGoogleEmail{"com/AccountHelper", "bindGoogleEmail"};
inline constexpr JavaMethod<void()> android_bindQOXPassport{"com/AccountHelper", "bindQOXPassport"};
inline constexpr JavaMethod<void()> android_BindFaceBook{"com/AccountHelper", "bindFaceBook"};
inline constexpr JavaMethod<void()> android_expiredSession{"com/AccountHelper", "expiredSession"};
inline constexpr JavaMethod<void(int kind, int value, std::string text)> android_agreeSwitchAccont{
    "com/AccountHelper", "agreeSwitchAccont"};
inline constexpr JavaMethod<void(int configTest)> android_RequestGameConfig{
    "com/AccountHelper", "requestGameConfig"};
inline constexpr JavaMethod<void(std::string gameId, std::string key, int dataCentre, int configTest)>
    android_setGameConfig{"com/AccountHelper", "setGameConfig"};
inline constexpr JavaMethod<void(std::string playerId, std::string serverId)> android_SetPlayerInfo{
    "com/AccountHelper", "setPlayerInfo"};
inline constexpr JavaMethod<void()> android_switchLanguage{"com/AccountHelper", "switchLanguage"};
inline constexpr JavaMethod<void()> android_onLSVerifySuccess{"com/AccountHelper", "onLSVerifySuccess"};
inline constexpr JavaMethod<void()> android_getAccountInfo{"com/AccountHelper", "loadUser"};
inline constexpr JavaMethod<void(std::string purpose)> android_requestSSOToken{
    "com/AccountHelper", "requestSSOToken"};
inline constexpr JavaMethod<void(std::string, std::string, std::string)> android_FacebookApprequest{
    "com/AccountHelper", "facebookApprequest"};
inline constexpr JavaMethod<void(std::string)> android_FacebookAppshare{
    "com/AccountHelper", "facebookAppshare"};

// Store
inline constexpr JavaMethod<void()> android_RequestProducts{"com/ProductHelper", "requestProducts"};
inline constexpr JavaMethod<void()> android_reRequestProducts{"com/ProductHelper", "reRequestProducts"};
inline constexpr JavaMethod<void(int64_t productId, std::string payload, int64_t subscription)>
    android_BuyProduct{"com/ProductHelper", "requestBuyProduct"};

// E-mail account
inline constexpr JavaMethod<void()> android_requestMailHasBind{"com/MailAccount", "requestMailHasBind"};
inline constexpr JavaMethod<void(std::string address)> android_requestMailVerification{
    "com/MailAccount", "requestMailVerification"};
inline constexpr JavaMethod<void(std::string address, bool)> android_sendMailVerifyCode{
    "com/MailAccount", "sendMailVerifyCode"};
inline constexpr JavaMethod<void(std::string address, std::string code)> android_requestMailBind{
    "com/MailAccount", "requestMailBind"};
inline constexpr JavaMethod<void(std::string address, std::string code, std::string password)>
    android_requestMailBind2{"com/MailAccount", "requestMailBind2"};
inline constexpr JavaMethod<void()> android_forgetPassword{"com/MailAccount", "forgetPassword"};
inline constexpr JavaMethod<void(std::string address, std::string password, int)> android_requestMailLogin{
    "com/MailAccount", "requestMailLogin"};
inline constexpr JavaMethod<void(std::string, std::string, std::string)> android_requestMailCreateAndLogin{
    "com/MailAccount", "requestMailCreateAndLogin"};

// Device, permissions, sharing
inline constexpr JavaMethod<std::string()> android_getDeviceID{"com/InvokeHelper", "getDeviceID"};
inline constexpr JavaMethod<std::string()> android_getCountry{"com/InvokeHelper", "getCountry"};
inline constexpr JavaMethod<std::string(int kind)> android_getCommonURL{"com/InvokeHelper", "getCommonURL"};
inline constexpr JavaMethod<bool()> android_isNetworkConnected{
    "com/InvokeHelper", "IsNetworkConnected", true};
inline constexpr JavaMethod<bool()> android_requestAndroidPermissions{
    "com/InvokeHelper", "requestAndroidPermissions"};
inline constexpr JavaMethod<void()> android_ExitGame{"com/InvokeHelper", "ExitGame"};
inline constexpr JavaMethod<void()> android_GotoAppStore{"com/InvokeHelper", "GotoAppStore"};
inline constexpr JavaMethod<void()> android_showAgreement{"com/InvokeHelper", "showAgreement"};
inline constexpr JavaMethod<void()> android_agreeAgreement{"com/InvokeHelper", "agreeAgreement"};
inline constexpr JavaMethod<void()> android_delAccount{"com/InvokeHelper", "delAccount"};
inline constexpr JavaMethod<void()> android_showPostNotificationsPermission{
    "com/InvokeHelper", "showPostNotificationsPermission"};
inline constexpr JavaMethod<void(int answer)> android_retPostNotificationsPermission{
    "com/InvokeHelper", "retPostNotificationsPermission"};
inline constexpr JavaMethod<void(std::string, std::string, std::string)> android_InviteFriend{
    "com/InvokeHelper", "onInviteClicked"};
inline constexpr JavaMethod<void(std::string, std::string, std::string)> android_MoreAppShare{
    "com/InvokeHelper", "onMoreAppShareClicked"};
inline constexpr JavaMethod<void(int channels, std::string name, std::vector<std::string> values)>
    android_sendAdEvent{"com/InvokeHelper", "sendAdEvent"};
inline constexpr JavaMethod<bool()> AndroidIsApkExpansion{"com/InvokeHelper", "IsApkExpansion", true};
inline constexpr JavaMethod<void()> AndroidRequestApkExpansionDownload{
    "com/InvokeHelper", "c_RequestApkExpansionDownload"};
inline constexpr JavaMethod<std::vector<std::string>()> AndroidGetObbPaths{"com/InvokeHelper", "getObbPaths"};

// The app's package as a path, such as "com/example/game/": its own classes lie there.
std::string getAndroidPackageName();
