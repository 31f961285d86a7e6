// The side of the test that stands for the game's frame: Java calls it between its own calls.
#include "Engine/App/MainThread.h"
#include "Engine/Java/JavaBridge.h"
#include "Engine/Java/JavaCallback.h"

extern "C" JNIEXPORT jstring JNICALL Java_com_Main_callInvokeHelper(JNIEnv* env, jclass)
{
    const char* helper = "com/InvokeHelper";
    std::string text = java().get<bool>(helper, "IsNetworkConnected", true) ? "true" : "false";
    text += ", " + java().get<std::string>(helper, "thereIsNoSuchMethod", "none");
    java().call(helper, "sendAdEvent", 5, "open", std::vector<std::string>());
    java().call(helper, "sendAdEvent", 7, "buy", std::vector<std::string>{"one", "two"});
    const std::string device = java().get<std::string>(helper, "getDeviceID", "none");
    java().call(helper, "sendAdEvent", 9, device, std::vector<std::string>());
    java().call(helper, "setClipboard", java().get<JavaBytes>(helper, "getDeviceInfo", {}));
    return env->NewStringUTF(text.c_str());
}

static std::string s_told;
static void onNews(int number, const std::string& text)
{
    s_told = std::to_string(number) + ' ' + text;
}
JAVA_CALLBACK(com_jniCallback, tellTest, onNews, jni::Int, jni::Text)

extern "C" JNIEXPORT jstring JNICALL Java_com_Main_runPosted(JNIEnv* env, jclass)
{
    if (!s_told.empty()) return env->NewStringUTF("too early");
    MainThread::run();
    return env->NewStringUTF(s_told.c_str());
}
