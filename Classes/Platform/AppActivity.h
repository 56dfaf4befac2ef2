// Calls the static methods of the Java activity around the game. Main thread only. What the activity lacks
// answers nothing: an empty text, false or −1.
#pragma once

#include "Engine.h"

#include <jni.h>

#include <cstdint>
#include <string>
#include <variant>
#include <vector>

class AppActivity
{
public:
    using Arguments = std::vector<std::variant<bool, int, std::string>>;

    /// False when the activity lacks the method.
    static bool call(const std::string& method, const Arguments& arguments = {});
    /// A method of the activity's object, not of its class.
    static bool callOnActivity(const std::string& method, const Arguments& arguments);
    static std::string text(const std::string& method, const Arguments& arguments = {});
    static bool flag(const std::string& method, const Arguments& arguments = {});
    static std::int64_t number(const std::string& method, const Arguments& arguments = {});

    /// To the Java machine that has loaded the game. Null: it lets go of it.
    static void connect(JavaVM* machine);
};

/// The bytes that the game may use; −1 when the activity does not tell.
std::int64_t android_get_max_memory();

/// In UTF-8; empty for null.
std::string javaText(JNIEnv* java, jstring text);
