#include "Map/TiledMap.h"

#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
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
    if (auto* object = dynamic_cast<MapObject*>(child); object && !object->parent())
        m_standing.push_back(object);
    TileMap::addChild(child, z, tag);
}

void TiledMap::onChildLeft(Node* child)
{
    auto* object = dynamic_cast<MapObject*>(child);
    if (!object)
        return;
    std::erase(m_standing, object);
    if (auto* layer = dynamic_cast<MapLayer*>(parent()))
        layer->forget(object);
}
