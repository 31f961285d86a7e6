// What the app's Java side tells this layer. Callbacks of the game logic stand beside their receivers.
#include "App/AuthManager.h"
#include "App/PlatformImpl.h"
#include "App/UtilArSetting.h"
#include "Engine/Core/Log.h"
#include "Engine/Java/JavaCallback.h"

namespace {

using Text = std::string;
void onLogin(const Text& id, const Text& accessKey, bool bound, int loginType, const Text& name)
{
    accounts().retLoginAccontSuccess(id, accessKey, bound, loginType, name);
}
void onSwitchResult(int kind, int value, const Text& text)
{
    accounts().retSwitchResult(kind, value, text);
}
void onLoginError(int code, int detail, const Text& text)
{
    accounts().retLoginError(code, detail, text);
}
void onAccountInfo(int loginType, const Text& id, std::map<int, Text> bindings)
{
    std::erase_if(bindings, [](const auto& binding) { return binding.second.empty(); });
    logLine("retAccountInfo %d, %zu bindings", loginType, bindings.size()); // their names are private
    accounts().retAccountInfo(loginType, id, bindings);
}
void onToken(const Text& token)
{
    accounts().onFetchToken(token);
}
void onSSOToken(const Text& purpose, const Text& token)
{
    accounts().requestSSOTokenCallBack(purpose, token);
}
void onServiceStarted()
{
    accounts().qoxSDKInitFinishCallBack();
}
void onPermissionDialog(const Text& title, const Text& content, const Text& refuse, const Text& agree)
{
    accounts().showRequestPermissionDialog(title, content, refuse, agree);
}
void onPermission(int answer)
{
    accounts().retPostNotificationsPermission(answer);
}

void onAppShared(int result)
{
    PlatformImpl::singleton().onFacebookAppshareCallBack(result == 1);
}
void onFriendsShared(int result)
{
    PlatformImpl::singleton().onMoreAppshareCallBack(result == 1);
}
void onOldPlayer()
{
    PlatformImpl::singleton().onOldPlayerReturn(true);
}

void onDownloadState(int state, int detail)
{
    UtilArSetting::singleton().setObbDownloadState(state, detail);
}
void onDownloadProgress(int done, int total)
{
    UtilArSetting::singleton().setObbDownloadProgress(done, total);
}

} // namespace

JAVA_CALLBACK(
    com_jniCallback, retLoginAccontSuccess, onLogin, jni::Text, jni::Text, jni::Flag, jni::Int, jni::Text)
JAVA_CALLBACK(com_jniCallback, retSwitchResult, onSwitchResult, jni::Int, jni::Int, jni::Text)
JAVA_CALLBACK(com_jniCallback, retLoginError, onLoginError, jni::Int, jni::Int, jni::Text)
JAVA_CALLBACK(com_jniCallback, retAccountInfo, onAccountInfo, jni::Int, jni::Text, jni::IndexedTexts)
JAVA_CALLBACK(com_jniCallback, onFetchToken, onToken, jni::Text)
JAVA_CALLBACK(com_jniCallback, requestSSOTokenCallback, onSSOToken, jni::Text, jni::Text)
JAVA_CALLBACK(com_jniCallback, qoxSDKInitFinishCallBack, onServiceStarted)
JAVA_CALLBACK(
    com_jniCallback, showRequestPermissionDialog, onPermissionDialog, jni::Text, jni::Text, jni::Text,
    jni::Text)
JAVA_CALLBACK(
    com_jniCallback, showGotoSettingDialog, onPermissionDialog, jni::Text, jni::Text, jni::Text, jni::Text)
JAVA_CALLBACK(com_jniCallback, retPostNotificationsPermission, onPermission, jni::Int)
JAVA_CALLBACK(com_jniCallback, onFacebookAppshareCallback, onAppShared, jni::Int)
JAVA_CALLBACK(com_jniCallback, onMoreAppShareCallback, onFriendsShared, jni::Int)
JAVA_CALLBACK(com_jniCallback, onOldPlayerReturn, onOldPlayer)
JAVA_CALLBACK(com_InvokeHelper, setDownloadState, onDownloadState, jni::Int, jni::Int)
JAVA_CALLBACK(com_InvokeHelper, setDownloadProgress, onDownloadProgress, jni::Long, jni::Long)

// Java offers to send collected logs. There are none.
extern "C" JNIEXPORT void JNICALL Java_com_InvokeHelper_sendOnceCollectLog(JNIEnv*, jobject) {}
extern "C" JNIEXPORT void JNICALL Java_com_InvokeHelper_sendCollectMsg(JNIEnv*, jobject) {}
