#pragma once
#include "Engine/Core/Single.h"

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <utility>
#include <variant>
#include <vector>

// What travels between the game and Java. No value: Java's void, or a null text or list.
using JavaBytes = std::vector<uint8_t>; // a byte[]
using JavaValue =
    std::variant<std::monostate, int32_t, int64_t, bool, std::string, std::vector<std::string>, JavaBytes>;

// Calls static methods of the app's Java side, from the main thread:
//   java().call("com/AccountHelper", "autoLogin", false);
//   java().get<bool>("com/InvokeHelper", "IsNetworkConnected", true);
// When a Java machine has loaded the game, they are real calls; the method's signature follows from the types. On the
// desktop the host or a test answers them by the method's name, and every call is written down.
class JavaBridge final : public Single<JavaBridge> {
public:
    template <class... A>
    void call(const char* classPath, const char* method, const A&... arguments)
    {
        invoke(classPath, method, {}, {value(arguments)...});
    }
    template <class R, class... A> // `fallback` when there is no such method
    R get(const char* classPath, const char* method, const R& fallback, const A&... arguments)
    {
        const JavaValue result = invoke(classPath, method, value(R{}), {value(arguments)...});
        const auto* typed = std::get_if<decltype(stored(R{}))>(&result);
        return typed ? R(*typed) : std::holds_alternative<std::monostate>(result) ? fallback : R{};
    }

    using Answer = std::function<JavaValue(const std::vector<JavaValue>& arguments)>;
    void answer(const std::string& method, Answer answer) { m_answers[method] = std::move(answer); }
    struct Call {
        std::string method;
        std::vector<JavaValue> arguments;
    };
    std::vector<Call> takeCalls() { return std::exchange(m_calls, {}); }

private:
    // The C++ types that a Java value may be given as.
    static int32_t stored(int32_t v) { return v; }
    static int64_t stored(int64_t v) { return v; }
    static bool stored(bool v) { return v; }
    static std::string stored(const std::string& v) { return v; }
    static std::string stored(const char* v) { return v ? v : ""; }
    static std::vector<std::string> stored(const std::vector<std::string>& v) { return v; }
    static JavaBytes stored(const JavaBytes& v) { return v; }
    template <class T>
    static JavaValue value(const T& v)
    {
        return stored(v);
    }
    static JavaValue value(const JavaValue& v) { return v; }

    // `kind` is an empty value of the result's type; none for void.
    JavaValue invoke(
        const char* classPath, const char* method, const JavaValue& kind,
        const std::vector<JavaValue>& arguments);
    std::map<std::string, Answer> m_answers;
    std::vector<Call> m_calls;
};
inline JavaBridge& java()
{
    return JavaBridge::singleton();
}
