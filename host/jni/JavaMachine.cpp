/*
 * Fills the two JNI function tables and keeps the counts behind them. Stubs that warn and return
 * an empty value stand in for what is not implemented. The implemented entries are lambdas without
 * captures, so they find their machine through the JNIEnv or JavaVM they are given. A call goes
 * from a class to a method in it, and then to the C++ function stored there. References handed out
 * are counted in total and per object until letGo() takes them back.
 */
#include "host/jni/JavaMachine.h"

#include "engine/Warnings.h"

#include <algorithm>

namespace host {
namespace {

// Lets a string literal be a template argument, so that each name yields a function of its own. A
// plain function pointer could not carry the name along. Length counts the closing zero: "GetEnv"
// gives 7, and text can be used as a C string.
template <std::size_t Length>
struct Name
{
    constexpr Name(const char (&name)[Length]) { std::copy_n(name, Length, text); }
    char text[Length];
};

void noteMissing(const char* name)
{
    engine::warn(std::string("The Java machine lacks ") + name);
}

/// Stands for what no program has called yet.
template <Name name, class Result, class... Arguments>
Result missing(Arguments...)
{
    noteMissing(name.text);
    return Result();
}
// For entries that end in a C ellipsis, which is part of the function's type. The type of the
// table's member selects the overload.
template <Name name, class Result, class... Arguments>
Result missing(Arguments..., ...)
{
    noteMissing(name.text);
    return Result();
}

} // namespace

// --- What the game calls -----------------------------------------------------------------------------------

const JNINativeInterface* JavaMachine::functions()
{
    // Built once at the first call and shared by all machines, so nothing in it may belong to one
    // of them.
    static const JNINativeInterface table = [] {
        JNINativeInterface f{};
// Has to run before the assignments below, or the stubs would overwrite them.
#define ENTRY(name) f.name = &missing<#name>;
#include "jniEntries.inc"
#undef ENTRY
        f.FindClass = [](JNIEnv* java, const char* name) { return of(java).findClass(name); };
        f.GetStaticMethodID = [](JNIEnv*, jclass type, const char* name, const char* signature) {
            return findMethod(type, name, signature, true);
        };
        f.GetMethodID = [](JNIEnv*, jclass type, const char* name, const char* signature) {
            return findMethod(type, name, signature, false);
        };
        f.ExceptionClear = [](JNIEnv*) {};

        // The object is not passed on: the stored function knows nothing of a receiver.
        f.CallVoidMethodA = [](JNIEnv* java, jobject, jmethodID method, const jvalue* arguments) {
            run(java, method, arguments);
        };
        f.CallStaticVoidMethodA = [](JNIEnv* java, jclass, jmethodID method, const jvalue* arguments) {
            run(java, method, arguments);
        };
        // The entry that the game calls decides which member of the jvalue is read. It has to fit
        // the result type, as write() fills only that member.
        f.CallStaticBooleanMethodA = [](JNIEnv* java, jclass, jmethodID method, const jvalue* arguments) {
            return run(java, method, arguments).z;
        };
        f.CallStaticLongMethodA = [](JNIEnv* java, jclass, jmethodID method, const jvalue* arguments) {
            return run(java, method, arguments).j;
        };
        // The reference was already counted by write(), so the game has to let go of it.
        f.CallStaticObjectMethodA = [](JNIEnv* java, jclass, jmethodID method, const jvalue* arguments) {
            return run(java, method, arguments).l;
        };

        f.NewStringUTF = [](JNIEnv* java, const char* text) { return of(java).makeText(text); };
        f.DeleteLocalRef = [](JNIEnv* java, jobject object) { of(java).letGo(object); };
        // Points into the text itself, so the characters last only as long as the text is held.
        f.GetStringUTFChars = [](JNIEnv* java, jstring text, jboolean*) {
            ++of(java).m_account.texts;
            return charactersOf(text).c_str();
        };
        f.ReleaseStringUTFChars = [](JNIEnv* java, jstring, const char*) { --of(java).m_account.texts; };
        return f;
    }();
    return &table;
}

const JNIInvokeInterface* JavaMachine::machineFunctions()
{
    static const JNIInvokeInterface table = [] {
        JNIInvokeInterface f{};
        f.DestroyJavaVM = &missing<"DestroyJavaVM">;
        f.AttachCurrentThread = &missing<"AttachCurrentThread">;
        f.AttachCurrentThreadAsDaemon = &missing<"AttachCurrentThreadAsDaemon">;
        f.DetachCurrentThread = &missing<"DetachCurrentThread">;
        f.GetEnv = [](JavaVM* machine, void** environment, jint) {
            *environment = static_cast<Machine*>(machine)->owner->environment();
            return JNI_OK;
        };
        return f;
    }();
    return &table;
}

// The id is the address of a Method, as findMethod() made it.
jvalue JavaMachine::run(JNIEnv* java, jmethodID method, const jvalue* arguments)
{
    return reinterpret_cast<const Method*>(method)->run(of(java), arguments);
}

// --- The machine -------------------------------------------------------------------------------------------

JavaMachine::JavaMachine() : m_environment{{functions()}, this}, m_machine{{machineFunctions()}, this} {}

JavaMachine::~JavaMachine() = default;

// A class of the same name is replaced, which ends the use of ids found in it before.
void JavaMachine::addClass(const std::string& name, std::vector<Method> methods)
{
    m_classes[name] = std::make_unique<Class>();
    m_classes[name]->methods = std::move(methods);
}

jclass JavaMachine::findClass(const std::string& name)
{
    const auto found = m_classes.find(name);
    if (found == m_classes.end())
        return nullptr;
    hold(found->second.get());
    return found->second.get();
}

// Name, signature and kind must all agree. A function of a bool and an int that returns a text is
// found only as "(ZI)Ljava/lang/String;".
jmethodID JavaMachine::findMethod(jclass type, const char* name, const char* signature, bool isStatic)
{
    for (Method& method : static_cast<Class*>(type)->methods)
        if (method.name == name && method.signature == signature && method.isStatic == isStatic)
            return reinterpret_cast<jmethodID>(&method);
    return nullptr;
}

jobject JavaMachine::objectOf(const std::string& className)
{
    // Throws std::out_of_range for an unknown class. The object is part of its class and outlives
    // its references.
    const jobject object = &m_classes.at(className)->object;
    hold(object);
    return object;
}

void JavaMachine::hold(jobject object)
{
    ++m_account.objects;
    ++m_references[object];
}

jstring JavaMachine::makeText(const std::string& characters)
{
    auto text = std::make_unique<Text>();
    text->characters = characters;
    // Taken before the move below, which leaves the unique_ptr empty.
    const jstring object = text.get();
    hold(object);
    m_texts.emplace(object, std::move(text));
    return object;
}

const std::string& JavaMachine::charactersOf(jobject text)
{
    return static_cast<const Text*>(text)->characters;
}

void JavaMachine::letGo(jobject object)
{
    if (!object)
        return;
    const auto reference = m_references.find(object);
    // Found twice, a class has two references. The third letGo() finds no entry and counts a
    // fault, while the total stays correct.
    if (reference == m_references.end()) {
        ++m_account.faults;
        return;
    }
    --m_account.objects;
    if (--reference->second == 0) {
        m_references.erase(reference);
        // Frees a text with its last reference. Classes and their objects are not in this map, so
        // nothing happens to them.
        m_texts.erase(object);
    }
}

} // namespace host
