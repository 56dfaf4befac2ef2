// The window in which a phone asks whether a program may keep files.
#pragma once

#include "engine/Label.h"
#include "engine/UIFile.h"
#include "host/PhoneWindow.h"

#include <functional>
#include <string>

namespace host {

inline constexpr const char* kGranted = "granted";
inline constexpr const char* kRefused = "refused"; ///< the player may be asked again
inline constexpr const char* kNever = "never";

class PermissionQuestion : public PhoneWindow,
                           public engine::MemberAssigner,
                           public engine::SelectorResolver,
                           public engine::LoadedListener
{
public:
    using Answered = std::function<void(const std::string& answer)>;

    /// Over the running scene. False when it cannot be shown.
    static bool ask(Answered answered);

    bool onAssignUIFileMember(engine::Node* target, const std::string& name, engine::Node* node) override;
    engine::PressHandler onResolveUIFileSelector(engine::Node* target, const std::string& name) override;
    void onUIFileLoaded(engine::Node* node) override;

protected:
    void goBack() override { onNotNow(); }

private:
    void onAllow() { close(kGranted); }
    void onNotNow() { close(kRefused); }
    void onNever() { close(kNever); }
    void close(const std::string& answer);

    engine::Ref<engine::Label> m_question;
    engine::Ref<engine::Label> m_allow;
    engine::Ref<engine::Label> m_notNow;
    engine::Ref<engine::Label> m_never;
    Answered m_answered;
};

} // namespace host
