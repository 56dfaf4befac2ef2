// The game's log. Lines pass a mask of levels; while the overlay is attached to a scene they are also shown
// there for a while. Any thread may log.
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Layer.h"

#include <atomic>
#include <cstdarg>
#include <cstdint>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

enum LogLevel
{
    kLogError = 2,
    kLogTrace = 16
};

class ScreenLog;

/// One line on the overlay.
class screenLogMessage
{
public:
    screenLogMessage(ScreenLog* owner, int level, std::string text);

    void createLabel();
    /// Creates the label when it is missing, and answers whether it did.
    bool checkLabel();

    ScreenLog* owner;
    int level;
    std::string text;
    std::int64_t time;
    Ref<Label> label;
};

class ScreenLog : public Layer
{
public:
    static ScreenLog* instance();

    /// Whether lines are kept now. Ask before writing a long one.
    bool isShown() const { return m_shown; }
    /// printf rules. The new line, or null when none was kept.
    screenLogMessage* log(int level, const char* format, ...) __attribute__((format(printf, 3, 4)));
    screenLogMessage* trace(const char* format, ...) __attribute__((format(printf, 2, 3)));

    void setFontFile(std::string path);
    void setLevelMask(int mask);
    void setTimeoutSeconds(int seconds);
    /// Null only takes the overlay away.
    void attachToScene(Scene* scene);

    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;
    void moveLabelsUp(int count, float distance);

private:
    friend class screenLogMessage;
    screenLogMessage* keep(int level, const char* format, va_list arguments);

    std::recursive_mutex m_lock;
    std::vector<std::unique_ptr<screenLogMessage>> m_messages;
    std::string m_fontFile;
    int m_timeoutSeconds = 60;
    std::atomic<int> m_levelMask = 255;
    std::atomic<bool> m_shown = false; // other threads must not look at the scene
};

/// A check failed and the game goes on: "Assert failed: …" at level 2, also on the engine's log.
void logAssert(const std::string& message);
/// At level 2, also on the engine's log.
void logError(const std::string& message);
