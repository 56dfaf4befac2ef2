#include "Map/Actor.h"

#include "Base/ScreenLog.h"
#include "Farm/Stage.h"
#include "Map/MapLayer.h"
#include "engine/Log.h"
#include "engine/Picture.h"
#include "engine/Player.h"

namespace {

constexpr float kOrdersPerRow = 1000;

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

int Actor::calcZOrder()
{
    const MapLayer* map = Stage::g_stage ? Stage::g_stage->mapLayer() : nullptr;
    if (!map)
        return 0;
    const Point tile = map->tileAt(position());
    const Point above = map->positionAt(static_cast<int>(tile.x), static_cast<int>(tile.y) - 2);
    const float heightInRow = 1.5f * map->aTileSize().height - (above.y - position().y);
    if (heightInRow < 0)
        Log::write("Assert failed: yDiff fault.");
    return static_cast<int>((tile.y + 1) * kOrdersPerRow - 1 - heightInRow);
}
