#include "Engine/Java/JavaBridge.h"

#include "Engine/Core/Log.h"
#include "Engine/Java/JavaCallback.h"
#include "Engine/Text/Utf8.h"

#include <cstdlib>
#include <cstring>
#include <sstream>

static JavaVM* s_machine = nullptr; // set when Java loaded the game's library

extern "C" JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* machine, void*)
{
    s_machine = machine;
    return JNI_VERSION_1_6;
}

// Java's own UTF-8 is another one beyond the first 65536 letters, so texts travel as UTF-16.
static jstring toJava(JNIEnv* env, const std::string& text)
{
    std::u16string utf16;
    for (const char32_t letter : toLetters(text)) {
        if (letter >= 0x10000) utf16 += char16_t(0xD7C0 + (letter >> 10));
        utf16 += char16_t(letter >= 0x10000 ? 0xDC00 | (letter & 0x3FF) : letter);
    }
    return env->NewString(reinterpret_cast<const jchar*>(utf16.data()), jsize(utf16.size()));
}

namespace {

JNIEnv* environment()
{
    void* env = nullptr;
    if (s_machine->GetEnv(&env, JNI_VERSION_1_6) != JNI_OK) s_machine->AttachCurrentThread(&env, nullptr);
    return static_cast<JNIEnv*>(env);
}

const char* signatureOf(const JavaValue& value)
{
    static constexpr const char* kinds[] = {"V", "I", "J", "Z", "Ljava/lang/String;", "[Ljava/lang/String;",
                                            "[B"};
    return kinds[value.index()];
}

bool isObject(const JavaValue& value)
{
    return std::strlen(signatureOf(value)) > 1;
}

struct ToJava {
    JNIEnv* env;
    jvalue operator()(std::monostate) const { return {}; }
    jvalue operator()(int32_t number) const { return {.i = number}; }
    jvalue operator()(int64_t number) const { return {.j = number}; }
    jvalue operator()(bool flag) const { return {.z = flag}; }
    jvalue operator()(const std::string& text) const { return {.l = toJava(env, text)}; }
    jvalue operator()(const std::vector<std::string>& texts) const
    {
        if (texts.empty()) return {.l = nullptr};
        const jclass string = env->FindClass("java/lang/String");
        const jobjectArray array = env->NewObjectArray(jsize(texts.size()), string, nullptr);
        for (size_t i = 0; i < texts.size(); ++i) {
            const jstring text = toJava(env, texts[i]);
            env->SetObjectArrayElement(array, jsize(i), text);
            env->DeleteLocalRef(text);
        }
        env->DeleteLocalRef(string);
        return {.l = array};
    }
    jvalue operator()(const JavaBytes& bytes) const
    {
        const jbyteArray array = env->NewByteArray(jsize(bytes.size()));
        env->SetByteArrayRegion(array, 0, jsize(bytes.size()), reinterpret_cast<const jbyte*>(bytes.data()));
        return {.l = array};
    }
};

struct Bytes { // as jni::Text is for texts
    using Java = jbyteArray;
    static JavaBytes from(JNIEnv* env, jbyteArray bytes)
    {
        JavaBytes copy(bytes ? size_t(env->GetArrayLength(bytes)) : 0);
        if (bytes)
            env->GetByteArrayRegion(bytes, 0, jsize(copy.size()), reinterpret_cast<jbyte*>(copy.data()));
        return copy;
    }
};

// The result's type decides how the method is called.
struct CallMethod {
    JNIEnv* env;
    jclass owner;
    jmethodID method;
    const jvalue* arguments;
    JavaValue operator()(std::monostate) const
    {
        env->CallStaticVoidMethodA(owner, method, arguments);
        return {};
    }
    JavaValue operator()(int32_t) const { return env->CallStaticIntMethodA(owner, method, arguments); }
    JavaValue operator()(int64_t) const
    {
        return int64_t(env->CallStaticLongMethodA(owner, method, arguments));
    }
    JavaValue operator()(bool) const
    {
        return env->CallStaticBooleanMethodA(owner, method, arguments) == JNI_TRUE;
    }
    JavaValue operator()(const std::string&) const { return object<jni::Text>(); }
    JavaValue operator()(const std::vector<std::string>&) const { return object<jni::Texts>(); }
    JavaValue operator()(const JavaBytes&) const { return object<Bytes>(); }

private:
    template <class Type>
    JavaValue object() const
    {
        const jobject result = env->CallStaticObjectMethodA(owner, method, arguments);
        if (env->ExceptionCheck()) return {};
        JavaValue value = Type::from(env, static_cast<typename Type::Java>(result));
        env->DeleteLocalRef(result);
        return value;
    }
};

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
    if (failed(env, classPath, method) || !id) {
        env->DeleteLocalRef(owner);
        return {};
    }
    std::vector<jvalue> values;
    for (const auto& argument : arguments)
        values.push_back(std::visit(ToJava{env}, argument));
    JavaValue result = std::visit(CallMethod{env, owner, id, values.data()}, kind);
    if (failed(env, classPath, method)) result = JavaValue{};
    for (size_t i = 0; i < values.size(); ++i)
        if (isObject(arguments[i])) env->DeleteLocalRef(values[i].l);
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
    std::u16string utf16(text ? size_t(env->GetStringLength(text)) : 0, u'\0');
    if (text) env->GetStringRegion(text, 0, jsize(utf16.size()), reinterpret_cast<jchar*>(utf16.data()));
    std::u32string letters;
    for (const char32_t unit : utf16) {
        const bool isSecondHalf = (unit & 0xFC00) == 0xDC00 && !letters.empty();
        if (isSecondHalf && (letters.back() & 0xFFFFFC00) == 0xD800)
            letters.back() = 0x10000 + ((letters.back() & 0x3FF) << 10) + (unit & 0x3FF);
        else
            letters += unit;
    }
    for (char32_t& letter : letters) // a half without the other
        if ((letter & 0xFFFFF800) == 0xD800) letter = 0xFFFD;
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
