// What an object of the farm plays, and how it sounds.
#include "Data/Object.h"
#include "MapObjects/MapObject.h"
#include "engine/Clock.h"
#include "engine/Files.h"

#include <algorithm>

namespace {

constexpr int kMostTouchVoices = 10;

std::string voiceFile(const Object& record, int number)
{
    // Numbers have two digits: 3 gives "_touch_voice03.mp3", 10 gives "_touch_voice10.mp3".
    return record.code + (number < 10 ? "_touch_voice0" : "_touch_voice") + std::to_string(number) + ".mp3";
}

} // namespace

void MapObject::doNextAni()
{
    // An empty queue counts as all completed and so plays "idle".
    const bool works =
        !std::ranges::all_of(m_queue, [](MapObjectItem& entry) { return entry.isCompleted(); });
    doRandAni(works ? "work" : "idle");
}

void MapObject::showCollectionItemEffect(float)
{
    runSequence("effect_get_item", "idle", kNoTag, false);
}

void MapObject::playTouchSound()
{
    // Many kinds are silent.
    if (m_object && Files::exists(m_object->code + "_touch.mp3"))
        playHere(m_object->code + "_touch.mp3", m_touchSound);
}

void MapObject::checkTouchVoiceCount()
{
    // Files are looked up once per object. Without a record the count stays at −1, so a later call
    // can still do it.
    if (m_touchVoiceCount != -1 || !m_object)
        return;
    m_touchVoiceCount = 0;
    // Stops at the first gap: with 01, 02 and 04 present the count is 2.
    while (m_touchVoiceCount < kMostTouchVoices && Files::exists(voiceFile(*m_object, m_touchVoiceCount + 1)))
        ++m_touchVoiceCount;
}

void MapObject::playTouchVoice()
{
    // Silent until checkTouchVoiceCount() has found a file.
    if (m_touchVoiceCount > 0 && m_object)
        playHere(voiceFile(*m_object, 1 + static_cast<int>(Random::below(m_touchVoiceCount))), m_touchVoice);
}
