/*
 * Types a text out by the clock: setString() starts it, update() turns the time gone by into a
 * number of characters and shows that many, until the text is complete or showAll() ends it.
 */
#include "Tutorial/LabelTalk.h"

#include "engine/Clock.h"

#include <algorithm>
#include <bit>
#include <utility>

namespace {

constexpr std::int64_t kMicrosecondsPerCharacter = 30'000;

/// Empty when one of them is not UTF-8.
std::string firstCharacters(const std::string& text, std::int64_t count)
{
    std::size_t end = 0;
    for (; count > 0 && end < text.size(); --count) {
        // The leading one bits of a first byte give the length: 0xE2 has three, so three bytes;
        // ASCII has none and takes one.
        const int bytes = std::countl_one(static_cast<unsigned char>(text[end]));
        if (bytes == 1 || bytes > 4)
            return {};
        end += static_cast<std::size_t>(std::max(bytes, 1));
    }
    return text.substr(0, end);
}

} // namespace

LabelTalk::LabelTalk()
{
    setAlignment(AlignX::Left, AlignY::Top);
}

void LabelTalk::setString(const std::string& text)
{
    m_fullText = text;
    m_lastTime = Clock::microseconds();
    m_elapsed = m_shownCount = 0;
    m_allShown = false;
    Label::setString({});
}

void LabelTalk::showAll()
{
    Label::setString(m_fullText);
    m_allShown = true;
}

void LabelTalk::onEnter()
{
    Label::onEnter();
    scheduleUpdate();
}

void LabelTalk::update(float)
{
    if (m_allShown || !isShown())
        return;
    const std::int64_t now = Clock::microseconds();
    // A clock that is set back adds nothing, so the text does not shrink.
    m_elapsed += std::max<std::int64_t>(now - std::exchange(m_lastTime, now), 0);
    const std::int64_t count = m_elapsed / kMicrosecondsPerCharacter;
    if (count == std::exchange(m_shownCount, count))
        return;
    setBeginning(firstCharacters(m_fullText, count), m_fullText);
    m_allShown = text() == m_fullText;
}
