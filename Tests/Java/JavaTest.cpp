// The side of the test that stands for the game's frame: Java calls it between its own calls.
#include "Engine/App/MainThread.h"
#include "Engine/Java/JavaBridge.h"
#include "Engine/Java/JavaCallback.h"

extern "C" JNIEXPORT jstring JNICALL Java_com_Main_callInvokeHelper(JNIEnv* env, jclass)
{
    const char* helper = "com/InvokeHelper";
    std::string text = java().get<std::string>(helper, "getDeviceID", "none");
    text += java().get<bool>(helper, "IsNetworkConnected", true) ? ", true" : ", false";
    text += ", " + java().get<std::string>(helper, "thereIsNoSuchMethod", "none");
    java().call(helper, "sendAdEvent", 5, "open", std::vector<std::string>());
    java().call(helper, "sendAdEvent", 7, "buy \U0001F600", std::vector<std::string>{"one", "two"});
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
    java().call("com/InvokeHelper", "sendAdEvent", 0, s_told, std::vector<std::string>());
    return env->NewStringUTF("");
}
