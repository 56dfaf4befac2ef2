// The ground of the farm, or of a room, and all that stands on it. Its position and scale are the camera.
#pragma once

#include "Engine.h"
#include "engine/TileMap.h"

/// The layers of the map file. A tile on a mask forbids its place.
inline constexpr char kGroundLayer[] = "Tile Layer 1";
inline constexpr char kPlacementMask[] = "Meta";
inline constexpr char kBeachMask[] = "Meta_beach";
inline constexpr char kResidentMask[] = "resident";

/// Whether a layer has something on a tile. One that the map lacks has nothing.
inline bool isPainted(const TileLayer* layer, int x, int y)
{
    return layer && layer->tileAt(x, y) != 0;
}

class TiledMap : public TileMap
{
public:
    /// Null when the map cannot be read.
    static Ref<TiledMap> create(const std::string& file);
    static Ref<TiledMap> createWithXML(const std::string& xml, const std::string& resourcePath);

    /// Nothing is drawn behind the loading screen.
    void visit(Renderer& renderer, const DrawState& parent) override;

    using Node::addChild;
    void addChild(Node* child, int z, int tag) override;

protected:
    void onChildLeft(Node* child) override;
};
