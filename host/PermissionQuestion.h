// The window in which a phone asks whether a program may keep files.
#pragma once

#include "host/PhoneWindow.h"

#include <functional>
#include <string>

namespace host {

inline constexpr const char* kGranted = "granted";
inline constexpr const char* kRefused = "refused"; ///< the player may be asked again
inline constexpr const char* kNever = "never";

class PermissionQuestion : public PhoneWindow
{
public:
    using Answered = std::function<void(const std::string& answer)>;

    /// Over the running scene. False when it cannot be shown.
    static bool ask(Answered answered);

protected:
    void goBack() override { onNotNow(); }

private:
    void onUILoaded() override;
    void onAllow() { close(kGranted); }
    void onNotNow() { close(kRefused); }
    void onNever() { close(kNever); }
    void close(const std::string& answer);

    Answered m_answered;
};

} // namespace host
