// How an action says no.
#pragma once

#include <stdexcept>
#include <string>

namespace server {

/// For refusals that the game treats all alike. Codes that it tells apart stand beside their actions.
enum Code : int
{
    kMalformed = 400,
    kForbidden = 403,
    kUnknown = 404,
    kNotNow = 409,
    kTooPoor = 412,
    kNoRoom = 413,
    kFailed = 500,
};

/// Thrown by whatever cannot be. The entry at work is undone and gets "result" false; the others stand.
struct Refusal : std::runtime_error
{
    Refusal(int code, const std::string& message, std::string details = {})
        : runtime_error(message), errorCode(code), data(std::move(details))
    {
    }

    int errorCode;
    /// Goes to the game as "data", unless it is empty.
    std::string data;
};

inline void require(bool condition, int errorCode, const char* message)
{
    if (!condition)
        throw Refusal{errorCode, message};
}

} // namespace server
