#include "Engine/Java/JavaBridge.h"

#include "Engine/Java/JavaCallback.h"
#include "Tests/Engine/EngineTest.h"

static std::string s_told;
static void onNews(int number, bool flag, const std::string& text, const std::vector<std::string>& list)
{
    s_told += std::to_string(number) + (flag ? " yes " : " no ") + text + " " + std::to_string(list.size());
}
static void onNothing()
{
    s_told += "nothing";
}
JAVA_CALLBACK(com_Test, news, onNews, jni::Int, jni::Flag, jni::Text, jni::Texts)
JAVA_CALLBACK(com_Test, nothing, onNothing)

class JavaBridgeTest : public EngineTest {};

TEST_F(JavaBridgeTest, TheHostAnswersByName)
{
    java().answer("getDeviceID", [](auto&) { return "device"; });
    EXPECT_EQ(java().get<std::string>("com/InvokeHelper", "getDeviceID", "fallback"), "device");
    EXPECT_EQ(java().get<std::string>("com/InvokeHelper", "getCountry", "fallback"), "fallback");
    EXPECT_TRUE(java().get<bool>("com/InvokeHelper", "IsNetworkConnected", true));
    java().call("com/ProductHelper", "requestBuyProduct", int64_t(-5), "text", int64_t(0));
    const auto calls = java().takeCalls();
    ASSERT_EQ(calls.size(), 4u);
    EXPECT_EQ(calls[3].method, "requestBuyProduct");
    EXPECT_EQ(calls[3].arguments, (std::vector<JavaValue>{int64_t(-5), std::string("text"), int64_t(0)}));
}

TEST_F(JavaBridgeTest, CallbacksRunAtTheNextFrame)
{
    s_told.clear();
    Java_com_Test_nothing(nullptr, nullptr);
    EXPECT_EQ(s_told, "");
    frame();
    EXPECT_EQ(std::exchange(s_told, {}), "nothing");
    EXPECT_TRUE(jni::Callback::call("news", {"-3", "true", "hello", "a,b"}));
    EXPECT_EQ(s_told, "-3 yes hello 2");
    EXPECT_FALSE(jni::Callback::call("unknown", {}));
}
