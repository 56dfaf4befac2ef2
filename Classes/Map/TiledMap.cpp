/*
 * Loads map files, holds back drawing while the stage loads, and tells the MapView above it which
 * children come and go.
 */
#include "Map/TiledMap.h"

#include "Map/MapView.h"
#include "Modes/StageInterface.h"
#include "engine/Renderer.h"

Ref<TiledMap> TiledMap::create(const std::string& file)
{
    return load<TiledMap>(file);
}

Ref<TiledMap> TiledMap::createWithXML(const std::string& xml, const std::string& resourcePath)
{
    return parse<TiledMap>(xml, resourcePath);
}

void TiledMap::visit(Renderer& renderer, const DrawState& parent)
{
    StageInterface* stage = StageInterface::m_instance;
    if (stage && stage->isLoading())
        renderer.uploadAhead(); // or the first look around would stumble over each new picture
    else
        TileMap::visit(renderer, parent);
}

void TiledMap::addChild(Node* child, int z, int tag)
{
    // Asked before the base class adds the child, for afterwards it has a parent in any case.
    // Without a MapView as parent nobody is told.
    const bool isNew = child && !child->parent();
    TileMap::addChild(child, z, tag);
    if (auto* view = isNew ? dynamic_cast<MapView*>(parent()) : nullptr)
        view->onArrived(child);
}

void TiledMap::onChildLeft(Node* child)
{
    if (auto* view = dynamic_cast<MapView*>(parent()))
        view->onLeft(child);
}
