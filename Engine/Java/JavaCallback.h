#pragma once
#include "Engine/App/MainThread.h"

#include <jni.h>

#include <functional>
#include <map>
#include <string>
#include <tuple>
#include <vector>

// A function that Java calls, on any of its threads. The arguments are converted at once; the game's function runs on
// the main thread at the next frame:
//
//   static void onLoginError(int code, int detail, const std::string& text);
//   JAVA_CALLBACK(com_jniCallback, retLoginError, onLoginError, jni::Int, jni::Int, jni::Text)
//
// exports Java_com_jniCallback_retLoginError. A host without Java calls it by its name, with texts.
#define JAVA_CALLBACK(Class, Name, Function, ...)                                                            \
    extern "C" JNIEXPORT void JNICALL Java_##Class##_##Name(                                                 \
        [[maybe_unused]] JNIEnv* env, jobject JAVA_EACH_(JAVA_PARAMETER_, __VA_ARGS__))                      \
    {                                                                                                        \
        MainThread::post([values = std::tuple(JAVA_EACH_(JAVA_VALUE_, __VA_ARGS__) 0)] {                     \
            jni::apply<JAVA_COUNT_(__VA_ARGS__)>(Function, values);                                          \
        });                                                                                                  \
    }                                                                                                        \
    static const jni::Callback s_callback_##Name(                                                            \
        #Name, [](const std::vector<std::string>& texts) { jni::read<__VA_ARGS__>(Function, texts); });

#define JAVA_PARAMETER_(Type, n) , Type::Java argument##n
#define JAVA_VALUE_(Type, n) Type::from(env, argument##n),
#define JAVA_COUNT_(...) JAVA_PICK_(0 __VA_OPT__(, ) __VA_ARGS__, 5, 4, 3, 2, 1, 0)
#define JAVA_PICK_(z, a, b, c, d, e, n, ...) n
#define JAVA_EACH_(Macro, ...)                                                                               \
    JAVA_JOIN_(JAVA_EACH_, JAVA_COUNT_(__VA_ARGS__))(Macro __VA_OPT__(, ) __VA_ARGS__)
#define JAVA_JOIN_(a, b) JAVA_JOIN2_(a, b)
#define JAVA_JOIN2_(a, b) a##b
#define JAVA_EACH_0(M)
#define JAVA_EACH_1(M, a) M(a, 1)
#define JAVA_EACH_2(M, a, b) M(a, 1) M(b, 2)
#define JAVA_EACH_3(M, a, b, c) M(a, 1) M(b, 2) M(c, 3)
#define JAVA_EACH_4(M, a, b, c, d) M(a, 1) M(b, 2) M(c, 3) M(d, 4)
#define JAVA_EACH_5(M, a, b, c, d, e) M(a, 1) M(b, 2) M(c, 3) M(d, 4) M(e, 5)

namespace jni {

// The types of Java's arguments, and how a script writes them.
struct Int {
    using Java = jint;
    static int32_t from(JNIEnv*, jint value) { return value; }
    static int32_t read(const std::string& text);
};
struct Long { // cut to 32 bits: no receiver takes more
    using Java = jlong;
    static int32_t from(JNIEnv*, jlong value) { return int32_t(value); }
    static int32_t read(const std::string& text) { return Int::read(text); }
};
struct Flag {
    using Java = jboolean;
    static bool from(JNIEnv*, jboolean value) { return value == 1; }
    static bool read(const std::string& text) { return text == "1" || text == "true"; }
};
struct Text { // null: empty
    using Java = jstring;
    static std::string from(JNIEnv* env, jstring text);
    static std::string read(const std::string& text) { return text; }
};
// A list; null elements are left out, the others keep their index. A script writes "a,b,c".
struct IndexedTexts {
    using Java = jobjectArray;
    static std::map<int, std::string> from(JNIEnv* env, jobjectArray texts);
    static std::map<int, std::string> read(const std::string& text);
};
struct Texts { // the same without the indexes
    using Java = jobjectArray;
    static std::vector<std::string> from(JNIEnv* env, jobjectArray texts);
    static std::vector<std::string> read(const std::string& text);
};

template <size_t Count, class F, class Values>
void apply(F function, const Values& values)
{
    [&]<size_t... I>(std::index_sequence<I...>)
    {
        function(std::get<I>(values)...);
    }
    (std::make_index_sequence<Count>());
}
template <class... Types, class F>
void read(F function, const std::vector<std::string>& texts)
{
    size_t next = 0;
    [[maybe_unused]] const auto word = [&] { return next < texts.size() ? texts[next++] : std::string(); };
    const std::tuple values{Types::read(word())...}; // braces keep the order
    std::apply(function, values);
}

class Callback {
public:
    using FromTexts = void (*)(const std::vector<std::string>& texts);
    Callback(const char* name, FromTexts call);
    static bool call(const std::string& name, const std::vector<std::string>& texts); // false: there is none
};

} // namespace jni
