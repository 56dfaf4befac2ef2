/*
 * Builds a walking figure from its UI file and places it among the tiles of a map. The loader
 * keeps the name of the batch image, from which onUILoaded() makes the batch that takes over the
 * pictures. finishLoading() then lets the figure set itself up and gives it its player. The rest
 * converts between position and tile, decides whether a touch is meant for the figure, and derives
 * its drawing order.
 */
#include "Map/Actor.h"

#include "Base/ScreenLog.h"
#include "Map/MapView.h"
#include "MapObjects/ObjectBalloon.h"
#include "Modes/StageInterface.h"
#include "engine/Log.h"
#include "engine/Picture.h"
#include "engine/Player.h"

#include <cmath>

namespace {

constexpr float kOrdersPerRow = 1000;
constexpr long kReachInTiles = 10;
constexpr int kDecisiveHit = 3;

} // namespace

void ActorLoader::setText(Node* node, const std::string& name, const std::string& value) const
{
    if (auto* actor = dynamic_cast<Actor*>(node); actor && name == "batch_sprite")
        actor->m_batchImage = value;
}

Actor::Actor() = default;
Actor::~Actor() = default;

bool Actor::finishLoading(Actor* actor)
{
    if (!actor || !actor->initWithTopNode(nullptr)) {
        logAssert("Actor init failure.");
        return false;
    }
    actor->setAnimationManager(Player::of(actor));
    return true;
}

void Actor::onUILoaded()
{
    if (createBatchNode())
        addToBatchNode();
}

bool Actor::createBatchNode()
{
    if (!m_topNode || m_batchImage.empty())
        return false;
    const auto batch = make<PictureBatch>(m_batchImage);
    // Without a texture m_batch stays null, and onUILoaded() leaves the pictures where they are.
    if (!batch->texture())
        return false;
    m_batch = batch;
    m_topNode->addChild(batch);
    return true;
}

void Actor::addToBatchNode()
{
    if (!m_topNode)
        return logAssert("m_topNode is nullptr.");
    m_batch->takePictures(m_topNode);
}

void Actor::setAnimationManager(Player* player)
{
    m_player = player;
    // Keys of the file's root must not move the walker off its way.
    if (player && m_topNode)
        player->setRoot(m_topNode);
}

std::string Actor::checkSeq(const std::string& name) const
{
    // Facing left, "walk" becomes "walk_r" if the player has it; otherwise the plain name is kept.
    return isMirrored() && m_player && m_player->has(name + "_r") ? name + "_r" : name;
}

Node* Actor::overHead()
{
    constexpr Point kUsualPlace{0, 80};
    if (m_uiPos)
        return m_uiPos;
    if (!m_overHead) {
        const auto holder = make<Node>();
        holder->setPosition(kUsualPlace);
        addChild(holder);
        m_overHead = holder.get();
    }
    return m_overHead;
}

// --- On the map --------------------------------------------------------------------------------------------

MapView* Actor::mapView() const
{
    return MapView::of(this);
}

Point Actor::getTilePosition() const
{
    const MapView* map = mapView();
    return map ? map->tileUnder(position()) : Point{};
}

void Actor::setPositionWithTile(int x, int y)
{
    const MapView* map = mapView();
    if (!map)
        return;
    setPosition(map->centerOfTile({static_cast<float>(x), static_cast<float>(y)}));
    ScreenLog::instance()->trace("ResidentPos = %d, %d", static_cast<int>(position().x),
                                 static_cast<int>(position().y));
}

bool Actor::isMeant(Point world)
{
    // A balloon that calls counts from any distance; only a hit on the body needs a near touch.
    const bool isSo = ObjectBalloon::isCallAt(*this, world) || (isTouchNear() && isHit(world));
    m_selectionPriority = isSo ? kDecisiveHit : 0;
    return isSo;
}

bool Actor::isHit(Point world) const
{
    return m_bound && m_bound->hit(world);
}

bool Actor::isTouchNear() const
{
    if (!StageInterface::m_instance)
        return false;
    const Point away = StageInterface::m_instance->touchedTilePos() - getTilePosition();
    // Rows count half: 6 tiles across and 8 down make 10 and are near, 7 and 8 make 11 and are
    // not.
    return std::lround(std::abs(away.x) + std::abs(away.y) / 2) <= kReachInTiles;
}

int Actor::calcZOrder()
{
    const MapView* map = mapView();
    if (!map)
        return 0;
    const Point tile = map->tileAt(position());
    const Point above = map->positionAt(static_cast<int>(tile.x), static_cast<int>(tile.y) - 2);
    const float heightInRow = 1.5f * map->aTileSize().height - (above.y - position().y);
    if (heightInRow < 0)
        Log::write("Assert failed: yDiff fault.");
    // In row 4, a height of 30 gives 5000 - 1 - 30 = 4969, and a height of 10 gives 4989, which is
    // further in front. The 1 keeps height 0 at 4999, inside its own row.
    return static_cast<int>((tile.y + 1) * kOrdersPerRow - 1 - heightInRow);
}
