#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Data/Object.h"
#include "MapObjects/MapObject.h"
#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/Picture.h"
#include "engine/Player.h"

#include <algorithm>

namespace {

constexpr int kMostTouchVoices = 10;
constexpr float kFullChannel = 255;

std::string voiceFile(const Object& record, int number)
{
    return record.code + (number < 10 ? "_touch_voice0" : "_touch_voice") + std::to_string(number) + ".mp3";
}

Action hop(float seconds, float height)
{
    return sequence({moveBy(seconds, {0, height}), moveBy(seconds, {0, -height})});
}

template <class Change>
void changePictures(Node* top, const Change& change)
{
    if (!top)
        return;
    for (const Ref<Node>& child : top->children())
        if (dynamic_cast<Picture*>(child.get()))
            change(*child);
}

std::uint8_t channel(float share)
{
    return static_cast<std::uint8_t>(std::clamp(share, 0.f, 1.f) * kFullChannel);
}

} // namespace

// --- Sequences ---------------------------------------------------------------------------------------------

void MapObject::setAnimationManager(Player* player)
{
    m_player = player;
    if (player && player->root() != this)
        player->setRoot(this);
}

void MapObject::runSequence(Node* layer, Player* player, const std::string& name, bool removeOnEnd,
                            bool flipped)
{
    if (!layer || !player)
        return logAssert("Please check animation layer or manager.");
    if (!player->has(name))
        return logError("Non-existing seqName! in runSequence");
    if (!flipped || !player->run(name + "_r"))
        player->run(name);
    if (removeOnEnd)
        player->removeAtEnd(layer);
}

Node* MapObject::runSequence(Node* host, const std::string& file, const std::string& name, int tag,
                             bool removeOnEnd, bool flipped)
{
    const Ref<Node> layer = UIFile::read(file);
    if (!layer) {
        logError("Failed to load animationLayer(tag:" + std::to_string(tag) + ").");
        return nullptr;
    }
    layer->setTag(tag);
    runSequence(layer, Player::of(layer), name, removeOnEnd, flipped);
    layer->setAnchor({0.5f, 0.5f});
    layer->setPosition({});
    layer->setVisible(true);
    if (flipped && host->scaleX() == 1)
        layer->setScale(-1, layer->scaleY());
    host->addChild(layer);
    return layer;
}

void MapObject::runSequence(const std::string& file, const std::string& name, int tag, bool flipped)
{
    runSequence(this, file, name, tag, true, flipped);
}

void MapObject::doNextAni()
{
    const bool works =
        !std::ranges::all_of(m_queue, [](MapObjectItem& entry) { return entry.isCompleted(); });
    doRandAni(works ? "work" : "idle");
}

void MapObject::doRandAni(const std::string& name)
{
    if (m_player && m_player->has(name))
        runSequence(this, m_player, name, false, m_place.flipped);
}

void MapObject::bounce()
{
    if (m_player && ((m_place.flipped && m_player->run("click_r")) || m_player->run("click")))
        m_player->onEnd([this] { doNextAni(); });
    else if (m_top)
        m_top->run(sequence({hop(0.05f, 8), hop(0.04f, 4), call(this, &MapObject::doNextAni)}));
}

void MapObject::showCollectionItemEffect(float)
{
    runSequence("effect_get_item", "idle", kNoTag, false);
}

void MapObject::setPictureColor(float red, float green, float blue)
{
    changePictures(m_top, [=](Node& picture) {
        picture.setColor({channel(red), channel(green), channel(blue)});
    });
}

void MapObject::setPictureOpacity(float opacity)
{
    changePictures(m_top, [=](Node& picture) { picture.setOpacity(channel(opacity)); });
}

// --- Sounds ------------------------------------------------------------------------------------------------

void MapObject::playHere(const std::string& file, EffectId& playing)
{
    SoundMgr* sound = SoundMgr::instance();
    if (playing != 0)
        sound->stopEff(playing);
    playing = sound->playEff(file, toWorld({}));
}

void MapObject::playTouchSound()
{
    // Many kinds are silent.
    if (m_object && Files::exists(m_object->code + "_touch.mp3"))
        playHere(m_object->code + "_touch.mp3", m_touchSound);
}

void MapObject::checkTouchVoiceCount()
{
    if (m_touchVoiceCount != -1 || !m_object)
        return;
    m_touchVoiceCount = 0;
    while (m_touchVoiceCount < kMostTouchVoices && Files::exists(voiceFile(*m_object, m_touchVoiceCount + 1)))
        ++m_touchVoiceCount;
}

void MapObject::playTouchVoice()
{
    if (m_touchVoiceCount > 0 && m_object)
        playHere(voiceFile(*m_object, 1 + static_cast<int>(Random::below(m_touchVoiceCount))), m_touchVoice);
}
