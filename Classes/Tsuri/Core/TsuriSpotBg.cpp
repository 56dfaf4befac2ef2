/*
 * Loads the scene behind a fishing spot, if it has one, and plays its animations along with those
 * of the screen. Loading also looks for the rod tip on the fisher, which findRodTip() later turns
 * into a world position. Boat, fisher and tip may each be missing.
 */
#include "Tsuri/Core/TsuriSpotBg.h"

#include "Base/EnvMgr.h"
#include "Toolkit/NodeUtil.h"
#include "Toolkit/readUI.h"
#include "engine/Player.h"

namespace {
constexpr int kFisherDepth = 3;
constexpr int kFisherTag = 1; // at each depth
} // namespace

Ref<TsuriSpotBg> TsuriSpotBg::createFromUIFile()
{
    const std::string file = "tsuri_spot_" + std::to_string(EnvMgr::instance()->tsuriSpotId);
    if (!UIFile::exists(file))
        return nullptr;
    Ref<TsuriSpotBg> scene = readUI<TsuriSpotBg>(file);
    if (scene && scene->m_boat)
        Player::of(scene->m_boat)->run("idle_01");
    if (Node* fisher = scene ? scene->fisher() : nullptr) {
        Player::of(fisher)->run("idle");
        scene->m_rodTip = NodeUtil::getNamedNode(fisher, "rod_tip");
    }
    return scene;
}

Node* TsuriSpotBg::fisher() const
{
    Node* found = m_boat;
    // Goes three levels down from the boat, by the same tag each time; a missing child ends the
    // walk with null.
    for (int depth = 0; found && depth < kFisherDepth; ++depth)
        found = found->childByTag(kFisherTag);
    return found && Player::of(found) ? found : nullptr;
}

void TsuriSpotBg::runCastAnimation()
{
    if (Node* found = fisher())
        Player::of(found)->run("start");
}

void TsuriSpotBg::runAnimation(const std::string& name)
{
    Player::of(this)->run(name);
    if (name == "cast")
        runCastAnimation();
    for (Layer* animation : m_animations)
        if (animation)
            Player::of(animation)->run("idle_01");
}

bool TsuriSpotBg::findRodTip(Point& tip) const
{
    // The caller's point stays as it was.
    if (!m_rodTip)
        return false;
    tip = m_rodTip->toWorld({});
    return true;
}
