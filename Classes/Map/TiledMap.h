// The ground of the farm and all that stands on it. Its position and scale are the camera.
#pragma once

#include "Engine.h"
#include "engine/TileMap.h"

class MapObject;

/// The layers of the map file. A tile on a mask forbids its place.
inline constexpr char kGroundLayer[] = "Tile Layer 1";
inline constexpr char kPlacementMask[] = "Meta";
inline constexpr char kBeachMask[] = "Meta_beach";
inline constexpr char kResidentMask[] = "resident";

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
    /// The map objects among the children, in the order of their coming.
    const std::vector<MapObject*>& objects() const { return m_standing; }

protected:
    void onChildLeft(Node* child) override;

private:
    std::vector<MapObject*> m_standing;
};
