#include "Engine/Java/JavaBridge.h"

#include "Engine/Core/Log.h"
#include "Engine/Java/JavaCallback.h"
#include "Engine/Text/Utf8.h"

#include <cstdlib>
#include <sstream>

static JavaVM* s_machine = nullptr; // set when Java loaded the game's library

extern "C" JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* machine, void*)
{
    s_machine = machine;
    return JNI_VERSION_1_6;
}

namespace {

constexpr int kTextList = 5; // the list's place in JavaValue

JNIEnv* environment()
{
    void* env = nullptr;
    if (s_machine->GetEnv(&env, JNI_VERSION_1_6) != JNI_OK) s_machine->AttachCurrentThread(&env, nullptr);
    return static_cast<JNIEnv*>(env);
}

const char* signatureOf(const JavaValue& value)
{
    static constexpr const char* kinds[] = {"V", "I", "J", "Z", "Ljava/lang/String;", "[Ljava/lang/String;"};
    return kinds[value.index()];
}

// Java's own form of UTF-8 knows no letters beyond 16 bits, such as smileys.
jstring toJava(JNIEnv* env, const std::string& text)
{
    std::vector<jchar> units;
    for (const char32_t letter : toLetters(text))
        if (letter < 0x10000)
            units.push_back(jchar(letter));
        else
            units.insert(
                units.end(), {jchar(0xD800 + ((letter - 0x10000) >> 10)), jchar(0xDC00 + (letter & 0x3FF))});
    return env->NewString(units.data(), jsize(units.size()));
}

jobjectArray toJava(JNIEnv* env, const std::vector<std::string>& texts)
{
    if (texts.empty()) return nullptr;
    const jclass string = env->FindClass("java/lang/String");
    const jobjectArray array = env->NewObjectArray(jsize(texts.size()), string, nullptr);
    for (size_t i = 0; i < texts.size(); ++i) {
        const jstring text = toJava(env, texts[i]);
        env->SetObjectArrayElement(array, jsize(i), text);
        env->DeleteLocalRef(text);
    }
    env->DeleteLocalRef(string);
    return array;
}

jvalue toJava(JNIEnv* env, const JavaValue& value)
{
    jvalue out{};
    if (const auto* number = std::get_if<int32_t>(&value)) out.i = *number;
    if (const auto* number = std::get_if<int64_t>(&value)) out.j = *number;
    if (const auto* flag = std::get_if<bool>(&value)) out.z = *flag;
    if (const auto* text = std::get_if<std::string>(&value)) out.l = toJava(env, *text);
    if (const auto* texts = std::get_if<kTextList>(&value)) out.l = toJava(env, *texts);
    return out;
}

JavaValue callMethod(
    JNIEnv* env, jclass owner, jmethodID method, const jvalue* arguments, const JavaValue& kind)
{
    switch (kind.index()) {
    case 1: return int32_t(env->CallStaticIntMethodA(owner, method, arguments));
    case 2: return int64_t(env->CallStaticLongMethodA(owner, method, arguments));
    case 3: return env->CallStaticBooleanMethodA(owner, method, arguments) == JNI_TRUE;
    case 4:
    case kTextList: {
        const jobject result = env->CallStaticObjectMethodA(owner, method, arguments);
        JavaValue value = kind;
        if (!env->ExceptionCheck() && kind.index() == 4)
            value = jni::Text::from(env, static_cast<jstring>(result));
        if (!env->ExceptionCheck() && kind.index() == 5)
            value = jni::Texts::from(env, static_cast<jobjectArray>(result));
        env->DeleteLocalRef(result);
        return value;
    }
    default: env->CallStaticVoidMethodA(owner, method, arguments); return {};
    }
}

bool failed(JNIEnv* env, const char* classPath, const char* method)
{
    if (!env->ExceptionCheck()) return false;
    env->ExceptionClear();
    logLine("Java has thrown: %s.%s", classPath, method);
    return true;
}

} // namespace

JavaValue JavaBridge::invoke(
    const char* classPath, const char* method, const JavaValue& kind, const std::vector<JavaValue>& arguments)
{
    if (!s_machine) {
        m_calls.push_back({method, arguments});
        const auto answer = m_answers.find(method);
        return answer == m_answers.end() ? JavaValue{} : answer->second(arguments);
    }
    JNIEnv* env = environment();
    std::string signature = "(";
    for (const auto& argument : arguments)
        signature += signatureOf(argument);
    signature += std::string(")") + signatureOf(kind);

    const jclass owner = env->FindClass(classPath);
    const jmethodID id = owner ? env->GetStaticMethodID(owner, method, signature.c_str()) : nullptr;
    if (failed(env, classPath, method) || !id) return {};
    std::vector<jvalue> values;
    for (const auto& argument : arguments)
        values.push_back(toJava(env, argument));
    JavaValue result = callMethod(env, owner, id, values.data(), kind);
    if (failed(env, classPath, method)) result = JavaValue{};
    for (size_t i = 0; i < values.size(); ++i)
        if (arguments[i].index() >= 4) env->DeleteLocalRef(values[i].l);
    env->DeleteLocalRef(owner);
    return result;
}

namespace jni {

int32_t Int::read(const std::string& text)
{
    return int32_t(std::strtoll(text.c_str(), nullptr, 10));
}

std::string Text::from(JNIEnv* env, jstring text)
{
    if (!text) return {};
    std::vector<jchar> units(size_t(env->GetStringLength(text)));
    env->GetStringRegion(text, 0, jsize(units.size()), units.data());
    std::u32string letters;
    for (const jchar unit : units) {
        const bool isSecond = unit >= 0xDC00 && unit < 0xE000;
        if (isSecond && !letters.empty() && letters.back() >= 0xD800 && letters.back() < 0xDC00)
            letters.back() = 0x10000 + ((letters.back() - 0xD800) << 10) + (unit - 0xDC00);
        else
            letters += unit;
    }
    for (char32_t& letter : letters) // a half without the other
        if (letter >= 0xD800 && letter < 0xE000) letter = 0xFFFD;
    return toUtf8(letters);
}

std::map<int, std::string> IndexedTexts::from(JNIEnv* env, jobjectArray texts)
{
    std::map<int, std::string> copies;
    for (jsize i = 0, count = texts ? env->GetArrayLength(texts) : 0; i < count; ++i) {
        const auto text = static_cast<jstring>(env->GetObjectArrayElement(texts, i));
        if (text) copies[i] = Text::from(env, text);
        env->DeleteLocalRef(text);
    }
    return copies;
}

std::map<int, std::string> IndexedTexts::read(const std::string& text)
{
    std::map<int, std::string> parts;
    std::istringstream in(text);
    for (std::string part; std::getline(in, part, ',');)
        parts.emplace(int(parts.size()), part);
    return parts;
}

static std::vector<std::string> withoutIndexes(const std::map<int, std::string>& texts)
{
    std::vector<std::string> list;
    for (const auto& [index, text] : texts)
        list.push_back(text);
    return list;
}

std::vector<std::string> Texts::from(JNIEnv* env, jobjectArray texts)
{
    return withoutIndexes(IndexedTexts::from(env, texts));
}

std::vector<std::string> Texts::read(const std::string& text)
{
    return withoutIndexes(IndexedTexts::read(text));
}

static std::map<std::string, Callback::FromTexts>& callbacks()
{
    static auto& all = *new std::map<std::string, Callback::FromTexts>;
    return all;
}

Callback::Callback(const char* name, FromTexts call)
{
    callbacks()[name] = call;
}

bool Callback::call(const std::string& name, const std::vector<std::string>& texts)
{
    const auto found = callbacks().find(name);
    if (found == callbacks().end()) return false;
    found->second(texts);
    return true;
}

} // namespace jni
