// A small Java machine: enough of JNI for the game to call the phone around it, and for the phone to call the
// game. The static methods of a Java class are C++ functions of texts, numbers and flags:
//
//     java.addClass("com/example/Shop", {{"isOpen", [] { return true; }},
//                                        {"buy", [](const std::string& item, int count) { … }}});
//
// It keeps an account of what the game holds of Java, so that tests notice what was forgotten or let go
// twice.
#pragma once

#include <jni.h>

#include <concepts>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

namespace host {

class JavaMachine
{
public:
    /// As the result of a method: the one object that the class of this name has.
    struct ObjectOf
    {
        std::string className;
    };

    /// Its signature follows from the types of its function.
    struct Method
    {
        template <class Function>
        Method(std::string name, Function function)
            : Method(std::move(name), std::function(std::move(function)))
        {
        }
        template <class Result, class... Arguments>
        Method(std::string name, std::function<Result(Arguments...)> function);

        std::string name;
        std::string signature;
        std::function<jvalue(JavaMachine&, const jvalue*)> run;
        bool isStatic = true;
    };
    /// The method, called on the object of its class.
    static Method ofObject(Method method) { return method.isStatic = false, method; }

    struct Account
    {
        int objects = 0; ///< references to them
        int texts = 0;   ///< whose characters are being read
        int faults = 0;  ///< let go more often than taken

        bool operator==(const Account&) const = default;
    };

    JavaMachine();
    ~JavaMachine();
    JavaMachine(const JavaMachine&) = delete;

    void addClass(const std::string& name, std::vector<Method> methods);
    /// Calls a function that the game exports to Java.
    template <class... Java, class... Values>
    void call(void (*function)(JNIEnv*, jclass, Java...), const Values&... values)
    {
        function(&m_environment, nullptr, given(values)...);
    }

    JavaVM* machine() { return &m_machine; }
    JNIEnv* environment() { return &m_environment; }
    const Account& account() const { return m_account; }

private:
    struct Class : _jclass
    {
        std::vector<Method> methods;
        _jobject object;
    };
    struct Text : _jstring
    {
        std::string characters;
    };
    struct Environment : JNIEnv
    {
        JavaMachine* owner;
    };
    struct Machine : JavaVM
    {
        JavaMachine* owner;
    };

    /// A text that Java hands over for the time of a call.
    class GivenText
    {
    public:
        GivenText(JavaMachine& java, const std::string& text) : m_java(java), m_text(java.makeText(text)) {}
        ~GivenText() { m_java.letGo(m_text); }
        GivenText(const GivenText&) = delete;
        operator jstring() const { return m_text; }

    private:
        JavaMachine& m_java;
        jstring m_text;
    };
    GivenText given(const std::string& text) { return {*this, text}; }
    jboolean given(std::same_as<bool> auto flag) { return flag ? JNI_TRUE : JNI_FALSE; }

    template <class T>
    static std::string signatureOf();
    template <class T>
    static T read(const jvalue& value);
    template <class T>
    jvalue write(const T& result);

    static const JNINativeInterface* functions();
    static const JNIInvokeInterface* machineFunctions();
    static JavaMachine& of(JNIEnv* environment) { return *static_cast<Environment*>(environment)->owner; }
    static const std::string& charactersOf(jobject text);
    static jvalue run(JNIEnv* environment, jmethodID method, const jvalue* arguments);

    jclass findClass(const std::string& name);
    static jmethodID findMethod(jclass type, const char* name, const char* signature, bool isStatic);
    jobject objectOf(const std::string& className);
    void hold(jobject object);
    jstring makeText(const std::string& text);
    void letGo(jobject object);

    Environment m_environment;
    Machine m_machine;
    std::map<std::string, std::unique_ptr<Class>> m_classes;
    std::map<jobject, std::unique_ptr<Text>> m_texts;
    std::map<jobject, int> m_references;
    Account m_account;
};

// --- Between C++ and Java ----------------------------------------------------------------------------------

template <class T>
std::string JavaMachine::signatureOf()
{
    if constexpr (std::is_void_v<T>)
        return "V";
    else if constexpr (std::same_as<T, bool>)
        return "Z";
    else if constexpr (std::same_as<T, int>)
        return "I";
    else if constexpr (std::same_as<T, std::int64_t>)
        return "J";
    else if constexpr (std::same_as<T, ObjectOf>)
        return "Ljava/lang/Object;";
    else {
        static_assert(std::same_as<T, std::string>, "there is no such value in Java");
        return "Ljava/lang/String;";
    }
}

template <class T>
T JavaMachine::read(const jvalue& value)
{
    if constexpr (std::same_as<T, bool>)
        return value.z == JNI_TRUE;
    else if constexpr (std::same_as<T, int>)
        return value.i;
    else if constexpr (std::same_as<T, std::int64_t>)
        return value.j;
    else
        return charactersOf(value.l);
}

template <class T>
jvalue JavaMachine::write(const T& result)
{
    jvalue value{};
    if constexpr (std::same_as<T, bool>)
        value.z = result ? JNI_TRUE : JNI_FALSE;
    else if constexpr (std::same_as<T, std::int64_t>)
        value.j = result;
    else if constexpr (std::same_as<T, ObjectOf>)
        value.l = objectOf(result.className);
    else
        value.l = makeText(result);
    return value;
}

template <class Result, class... Arguments>
JavaMachine::Method::Method(std::string name, std::function<Result(Arguments...)> function)
    : name(std::move(name)),
      signature("(" + (std::string() + ... + signatureOf<std::decay_t<Arguments>>()) + ")" +
                signatureOf<Result>()),
      run([function = std::move(function)](JavaMachine& java, const jvalue* values) {
          return [&]<std::size_t... Index>(std::index_sequence<Index...>)
          {
              const auto answer = [&] { return function(read<std::decay_t<Arguments>>(values[Index])...); };
              if constexpr (std::is_void_v<Result>)
                  return answer(), jvalue{};
              else
                  return java.write(answer());
          }
          (std::index_sequence_for<Arguments...>());
      })
{
}

} // namespace host
