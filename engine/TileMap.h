// Maps of tiles: staggered isometric TMX files, with their tile layers and named points.
#pragma once

#include "engine/Node.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace engine {

class Texture;
struct TileGrid;

/// From afar, thousands of tiles would be on the screen. A layer that is mostly full then shows a few large
/// pictures of itself instead, its overview, which it paints one by one over the first such frames.
class TileLayer : public Node
{
public:
    TileLayer(std::shared_ptr<const TileGrid> grid, std::vector<std::uint32_t> tiles);
    ~TileLayer() override;

    /// 0: empty, as outside the map. Columns from the left, rows from the top.
    int tileAt(int x, int y) const;

protected:
    void draw(Renderer& renderer, const DrawState& state) override;

private:
    void drawTiles(Renderer& renderer, const Transform& toWorld, Color color) const;
    void drawTile(Renderer& renderer, std::uint32_t tile, Point place, const Transform& toWorld,
                  Color color) const;
    void paintNextBlock(Renderer& renderer);

    std::shared_ptr<const TileGrid> m_grid;
    std::vector<std::uint32_t> m_tiles; // ids with marks for mirrored ones

    struct Block
    {
        Rect place;
        Ref<Texture> picture;
    };
    std::vector<Block> m_overview; // empty for a sparse layer
    std::size_t m_painted = 0;
};

/// Its position and scale are the camera. Beside the tile layers it carries whatever stands on the map.
class TileMap : public Node
{
public:
    TileMap();

    /// Null when the file is missing or broken. A class made from this one is loaded as
    /// load<ThatClass>(file).
    template <class T = TileMap>
    static Ref<T> load(const std::string& file)
    {
        Ref<T> map = make<T>();
        return map && map->readFile(file) ? map : nullptr;
    }
    /// Pictures are looked for in the resource path.
    template <class T = TileMap>
    static Ref<T> parse(const std::string& xml, const std::string& resourcePath)
    {
        Ref<T> map = make<T>();
        return map && map->read(xml, resourcePath, "map") ? map : nullptr;
    }

    int columns() const;
    int rows() const;
    /// Pixels.
    Size tileSize() const;
    TileLayer* layer(const std::string& name) const;
    /// The lower left corner of a tile's rectangle, in points.
    Point tilePosition(int x, int y) const;

    bool hasObject(const std::string& group, const std::string& name) const;
    /// Whole numbers as the file has them; (0, 0) when it has none.
    Point objectPosition(const std::string& group, const std::string& name) const;

private:
    bool readFile(const std::string& file);
    bool read(const std::string& xml, const std::string& folder, const std::string& name);

    std::shared_ptr<const TileGrid> m_grid;
    std::vector<Ref<TileLayer>> m_layers;
    std::map<std::string, std::map<std::string, Point>> m_objects;
};

} // namespace engine
