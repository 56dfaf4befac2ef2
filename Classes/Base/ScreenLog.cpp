/*
 * Shows log messages as lines on top of a scene. Other threads may log too, so log() and trace()
 * only store a formatted message under the lock; update() later creates the labels, stacks them
 * upwards and drops lines that are too old or too many. Messages are taken only while the layer is
 * in a scene, and otherwise the caller gets null. The short forms at the end log an error and also
 * pass it on as a fault or a warning.
 */
#include "Base/ScreenLog.h"

#include "engine/Clock.h"
#include "engine/Faults.h"
#include "engine/Log.h"
#include "engine/Scene.h"
#include "engine/View.h"
#include "engine/Warnings.h"

#include <algorithm>
#include <array>
#include <cstdio>

namespace {

constexpr int kTraceLevel = 32;
constexpr std::size_t kLongestLine = 8191;
constexpr std::size_t kMostLines = 30;
constexpr int kZ = kHighestZ - 1;
constexpr int kUpdatePriority = 10000;
constexpr float kLinesPerScreen = 30;

Color colorOf(int level)
{
    switch (level) {
    case 4:
        return {255, 127, 32};
    case 8:
        return {32, 255, 32};
    case kLogTrace:
    case kTraceLevel:
        return {0, 0, 0};
    default:
        return {255, 32, 32};
    }
}

} // namespace

// --- One line ----------------------------------------------------------------------------------------------

screenLogMessage::screenLogMessage(ScreenLog* owner, int level, std::string text)
    : owner(owner), level(level), text(std::move(text)), time(Clock::seconds())
{
}

void screenLogMessage::createLabel()
{
    if (text.empty())
        text = "_";
    // A design height of 600 gives a font size of 600 / 30 - 1 = 19.
    label = make<Label>(text, owner->m_fontFile, View::designSize().height / kLinesPerScreen - 1);
    label->setAlignment(AlignX::Left, AlignY::Top);
    label->setAnchor({0, 0});
    label->setTextColor(colorOf(level));
    label->setPosition(2, 0);
    owner->addChild(label);
}

bool screenLogMessage::checkLabel()
{
    if (label)
        return false;
    createLabel();
    return true;
}

// --- The log -----------------------------------------------------------------------------------------------

ScreenLog* ScreenLog::instance()
{
    static auto* log = new ScreenLog; // threads still log while the process ends
    return log;
}

screenLogMessage* ScreenLog::keep(int level, const char* format, va_list arguments)
{
    std::lock_guard lock(m_lock);
    if (!m_shown || !format)
        return nullptr;
    std::array<char, kLongestLine> line;
    // Longer text is cut to 8190 characters and the closing zero.
    std::vsnprintf(line.data(), line.size(), format, arguments);
    // The list keeps ownership; the pointer given out ends when update() drops the message.
    return m_messages.emplace_back(std::make_unique<screenLogMessage>(this, level, line.data())).get();
}

screenLogMessage* ScreenLog::log(int level, const char* format, ...)
{
    // The level needs a bit in common with the mask; trace() doesn't ask the mask.
    if (!(level & m_levelMask))
        return nullptr;
    va_list arguments;
    va_start(arguments, format);
    screenLogMessage* message = keep(level, format, arguments);
    va_end(arguments);
    return message;
}

screenLogMessage* ScreenLog::trace(const char* format, ...)
{
    va_list arguments;
    va_start(arguments, format);
    screenLogMessage* message = keep(kTraceLevel, format, arguments);
    va_end(arguments);
    return message;
}

void ScreenLog::setFontFile(std::string path)
{
    std::lock_guard lock(m_lock);
    m_fontFile = std::move(path);
}

void ScreenLog::setLevelMask(int mask)
{
    m_levelMask = mask;
}

void ScreenLog::setTimeoutSeconds(int seconds)
{
    std::lock_guard lock(m_lock);
    m_timeoutSeconds = seconds;
}

void ScreenLog::attachToScene(Scene* scene)
{
    removeFromParent();
    if (!scene)
        return;
    scene->addChild(this, kZ);
    scheduleUpdate(kUpdatePriority);
}

void ScreenLog::onEnter()
{
    Layer::onEnter();
    std::lock_guard lock(m_lock);
    m_shown = true;
}

void ScreenLog::onExit()
{
    Layer::onExit();
    std::lock_guard lock(m_lock);
    m_shown = false;
}

void ScreenLog::update(float)
{
    std::lock_guard lock(m_lock);
    // Each new label starts at the bottom and lifts the ones before it. Three new lines of height
    // 19 end at 38, 19 and 0.
    for (std::size_t i = 0; i < m_messages.size(); ++i)
        if (m_messages[i]->checkLabel())
            moveLabelsUp(static_cast<int>(i), m_messages[i]->label->size().height);

    const std::int64_t oldest = Clock::seconds() - m_timeoutSeconds;
    // With 35 messages the 5 oldest are surplus; with 12, min() makes the unsigned difference 0
    // instead of letting it wrap round.
    const std::size_t surplus = m_messages.size() - std::min(m_messages.size(), kMostLines);
    for (std::size_t i = 0; i < m_messages.size(); ++i) {
        // The first loop gave each message its label under the same lock. With a timeout of 10 at
        // second 100, a message of 90 stays and one of 89 goes.
        if (i < surplus || m_messages[i]->time < oldest) {
            m_messages[i]->label->removeFromParent();
            m_messages[i]->label = nullptr;
        }
    }
    std::erase_if(m_messages, [](const auto& message) { return !message->label; });
}

void ScreenLog::moveLabelsUp(int count, float distance)
{
    // update() already holds the lock here, so m_lock must let the same thread take it again.
    std::lock_guard lock(m_lock);
    for (int i = 0; i < count; ++i)
        if (Label* label = m_messages[static_cast<std::size_t>(i)]->label)
            label->setPosition(label->position() + Point{0, distance});
}

// --- Short forms -------------------------------------------------------------------------------------------

void logAssert(const std::string& message)
{
    ScreenLog::instance()->log(kLogError, "Assert failed: %s", message.c_str());
    Faults::report("Assert failed: " + message);
}

void logError(const std::string& message)
{
    // The message goes in as an argument, so a percent sign in it isn't read as a format.
    ScreenLog::instance()->log(kLogError, "%s", message.c_str());
    warn(message);
}
