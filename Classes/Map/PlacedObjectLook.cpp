/*
 * Runs the object's sequences and effects, tints its pictures and plays its sounds. doNextAni()
 * picks the idle sequence and hands it through doRandAni() to the static runSequence(), which
 * chooses between the plain and the flipped form. bounce() plays the answer to a tap and returns
 * to doNextAni() at its end. Effects from other files come as new child layers with players of
 * their own, so they leave m_player alone.
 */
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Map/PlacedObject.h"
#include "engine/Picture.h"
#include "engine/Player.h"

#include <algorithm>

namespace {

constexpr float kFullChannel = 255;

Action hop(float seconds, float height)
{
    // Both moves are relative and cancel out, so the node ends where it began.
    return sequence({moveBy(seconds, {0, height}), moveBy(seconds, {0, -height})});
}

template <class Change>
void changePictures(Node* top, const Change& change)
{
    if (!top)
        return;
    // Looks at direct children only; pictures in nested nodes keep their colour and opacity.
    for (const Ref<Node>& child : top->children())
        if (dynamic_cast<Picture*>(child.get()))
            change(*child);
}

std::uint8_t channel(float share)
{
    // Clamped first, because a float outside the range of a byte has no defined conversion. The
    // fraction is cut off: 0.5 becomes 127.
    return static_cast<std::uint8_t>(std::clamp(share, 0.f, 1.f) * kFullChannel);
}

} // namespace

// --- Sequences ---------------------------------------------------------------------------------------------

void PlacedObject::setAnimationManager(Player* player)
{
    m_player = player;
    if (player && player->root() != this)
        player->setRoot(this);
}

void PlacedObject::runSequence(Node* layer, Player* player, const std::string& name, bool removeOnEnd,
                               bool flipped)
{
    if (!layer || !player)
        return logAssert("Please check animation layer or manager.");
    // The plain name must exist even for a flipped object, and "_r" is only tried after that. On
    // this early return the layer is not set to be removed either.
    if (!player->has(name))
        return logError("Non-existing seqName! in runSequence");
    // The plain sequence runs when the object is not flipped, or when the "_r" one could not be
    // run.
    if (!flipped || !player->run(name + "_r"))
        player->run(name);
    if (removeOnEnd)
        player->removeAtEnd(layer);
}

Node* PlacedObject::runSequence(Node* host, const std::string& file, const std::string& name, int tag,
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
    // A host that is mirrored itself already turns its children, and a second mirroring would
    // cancel the first.
    if (flipped && host->scaleX() == 1)
        layer->setScale(-1, layer->scaleY());
    host->addChild(layer);
    return layer;
}

void PlacedObject::runSequence(const std::string& file, const std::string& name, int tag, bool flipped)
{
    runSequence(this, file, name, tag, true, flipped);
}

void PlacedObject::doNextAni()
{
    doRandAni(m_place.showsBack ? "back_idle" : "idle");
}

void PlacedObject::doRandAni(const std::string& name)
{
    // Asks first, since a missing sequence is normal here and runSequence() would log an error.
    // removeOnEnd must be false: the layer is the object itself.
    if (m_player && m_player->has(name))
        runSequence(this, m_player, name, false, m_place.flipped);
}

void PlacedObject::bounce()
{
    const std::string click = m_place.showsBack ? "back_click" : "click";
    // Tries the flipped click, then the plain one. If neither runs, the top node makes two hops of
    // 8 and 4 units, 0.18 seconds in all, and then the idle sequence follows.
    if (m_player && ((m_place.flipped && m_player->run(click + "_r")) || m_player->run(click)))
        m_player->onEnd([this] { doNextAni(); });
    else if (m_top)
        m_top->run(sequence({hop(0.05f, 8), hop(0.04f, 4), call(this, &PlacedObject::doNextAni)}));
}

void PlacedObject::setPictureColor(float red, float green, float blue)
{
    changePictures(m_top, [=](Node& picture) {
        picture.setColor({channel(red), channel(green), channel(blue)});
    });
}

void PlacedObject::setPictureOpacity(float opacity)
{
    changePictures(m_top, [=](Node& picture) { picture.setOpacity(channel(opacity)); });
}

// --- Sounds ------------------------------------------------------------------------------------------------

void PlacedObject::playHere(const std::string& file, EffectId& playing)
{
    SoundMgr* sound = SoundMgr::instance();
    // An id of 0 means that nothing was played yet. The new id goes back into the caller's
    // variable, so the next call with it ends this sound and sounds under other ids play on.
    if (playing != 0)
        sound->stopEff(playing);
    playing = sound->playEff(file, toWorld({}));
}
