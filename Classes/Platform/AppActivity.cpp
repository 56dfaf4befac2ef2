/*
 * Calls Java methods by name through JNI. Each call builds a Call object, which derives the
 * signature from the arguments, looks the method up and holds the local references until it is
 * destroyed. The public methods differ in the result type they ask for and in what they answer
 * when the lookup fails. connect must have supplied the machine first.
 */
#include "Platform/AppActivity.h"

#include "engine/Log.h"

namespace {

constexpr const char* kClass = "com/velmorax/PTOVIANE/AppActivity";

JavaVM* g_machine = nullptr;

// Null before connect, and on a thread that is not attached to the machine, since GetEnv only
// serves attached ones. A Call then finds no method.
JNIEnv* environment()
{
    JNIEnv* java = nullptr;
    if (g_machine)
        g_machine->GetEnv(reinterpret_cast<void**>(&java), JNI_VERSION_1_6);
    return java;
}

/// One call with the Java objects that it needs. They are let go with it.
class Call
{
public:
    Call(const std::string& name, const AppActivity::Arguments& arguments, const char* resultType,
         decltype(&JNIEnv::GetMethodID) lookUp = &JNIEnv::GetStaticMethodID)
        : java(environment())
    {
        if (!java)
            return;
        // JNI matches the whole signature, result included. One text and a "V" result give
        // "(Ljava/lang/String;)V"; the Java method must be declared exactly so.
        std::string signature = "(";
        for (const auto& argument : arguments)
            std::visit([&](const auto& value) { signature += add(value); }, argument);
        signature += std::string(")") + resultType;

        type = java->FindClass(kClass);
        method = type ? (java->*lookUp)(type, name.c_str(), signature.c_str()) : nullptr;
        Log::write(name + (method ? " exists." : signature + " is missing."));
    }
    ~Call()
    {
        if (!java)
            return;
        // Most JNI functions may not be called while an exception is pending, so it must not
        // outlive this call.
        java->ExceptionClear(); // one that a missing method or the activity itself has thrown
        for (jstring text : m_texts)
            java->DeleteLocalRef(text);
        java->DeleteLocalRef(type);
    }
    Call(const Call&) = delete;

    explicit operator bool() const { return method != nullptr; }
    const jvalue* values() const { return m_values.data(); }

    JNIEnv* java;
    jclass type = nullptr;
    jmethodID method = nullptr;

private:
    // The overloads of add cover the types in Arguments. A type added there needs its own
    // overload, which stores the value and returns its JNI code.
    const char* add(bool flag)
    {
        m_values.emplace_back().z = flag ? JNI_TRUE : JNI_FALSE;
        return "Z";
    }
    const char* add(int number)
    {
        m_values.emplace_back().i = number;
        return "I";
    }
    const char* add(const std::string& text)
    {
        // The reference is kept apart from the jvalue so that the destructor can release it.
        m_texts.push_back(java->NewStringUTF(text.c_str()));
        m_values.emplace_back().l = m_texts.back();
        return "Ljava/lang/String;";
    }

    std::vector<jvalue> m_values;
    std::vector<jstring> m_texts;
};

} // namespace

void AppActivity::connect(JavaVM* machine)
{
    g_machine = machine;
}

bool AppActivity::call(const std::string& method, const Arguments& arguments)
{
    const Call call(method, arguments, "V");
    if (call)
        call.java->CallStaticVoidMethodA(call.type, call.method, call.values());
    return static_cast<bool>(call);
}

bool AppActivity::callOnActivity(const std::string& method, const Arguments& arguments)
{
    // The Java side must declare the result as Object, for a narrower type would change the
    // signature.
    const Call getter("getAppActivity", {}, "Ljava/lang/Object;");
    const jobject activity =
        getter ? getter.java->CallStaticObjectMethodA(getter.type, getter.method, getter.values()) : nullptr;
    if (!activity)
        return false;
    // Looked up in kClass, so the object that getAppActivity returns must be of that class.
    const Call call(method, arguments, "V", &JNIEnv::GetMethodID);
    if (call)
        call.java->CallVoidMethodA(activity, call.method, call.values());
    // Released by hand: Call only lets go of its class and its argument texts.
    getter.java->DeleteLocalRef(activity);
    return static_cast<bool>(call);
}

std::string AppActivity::text(const std::string& method, const Arguments& arguments)
{
    const Call call(method, arguments, "Ljava/lang/String;");
    if (!call)
        return {};
    const auto answer =
        static_cast<jstring>(call.java->CallStaticObjectMethodA(call.type, call.method, call.values()));
    std::string text = javaText(call.java, answer);
    call.java->DeleteLocalRef(answer);
    return text;
}

bool AppActivity::flag(const std::string& method, const Arguments& arguments)
{
    const Call call(method, arguments, "Z");
    return call && call.java->CallStaticBooleanMethodA(call.type, call.method, call.values()) == JNI_TRUE;
}

std::int64_t AppActivity::number(const std::string& method, const Arguments& arguments)
{
    const Call call(method, arguments, "J");
    return call ? call.java->CallStaticLongMethodA(call.type, call.method, call.values()) : -1;
}

std::int64_t android_get_max_memory()
{
    return AppActivity::number("get_max_memory");
}

std::string javaText(JNIEnv* java, jstring text)
{
    const char* characters = text ? java->GetStringUTFChars(text, nullptr) : nullptr;
    if (!characters)
        return {};
    // Copied, because the characters belong to Java and end with the release below.
    std::string copy = characters;
    java->ReleaseStringUTFChars(text, characters);
    return copy;
}
