// Maps of tiles: staggered isometric TMX files.
#pragma once

#include "engine/Node.h"

#include <map>
#include <memory>
#include <string>

namespace engine {

class TileLayer : public Node
{
public:
    /// 0: empty. Columns from the left, rows from the top.
    int tileAt(int x, int y) const;

protected:
    void draw(Renderer& renderer, const DrawState& state) override;

private:
    friend class TileMap;
    TileMap* m_map = nullptr;
    int m_columns = 0;
    int m_rows = 0;
    std::vector<std::uint32_t> m_tiles;
};

/// Its position and scale are the camera. Beside the tile layers it carries whatever stands on the map.
class TileMap : public Node
{
public:
    /// Null when the file is missing or broken.
    static Ref<TileMap> load(const std::string& file);
    static Ref<TileMap> parse(const std::string& xml, const std::string& resourcePath);
    ~TileMap() override;

    int columns() const { return m_columns; }
    int rows() const { return m_rows; }
    /// Pixels.
    Size tileSize() const { return m_tileSize; }
    TileLayer* layer(const std::string& name) const;
    /// The lower left corner of a tile's rectangle, in points.
    Point tilePosition(int x, int y) const;

    bool hasObject(const std::string& group, const std::string& name) const;
    /// Whole numbers as the file has them; (0, 0) when it has none.
    Point objectPosition(const std::string& group, const std::string& name) const;

private:
    friend class TileLayer;
    struct Sheets;

    int m_columns = 0;
    int m_rows = 0;
    Size m_tileSize;
    std::shared_ptr<Sheets> m_sheets;
    std::map<std::string, std::map<std::string, Point>> m_objects;
};

} // namespace engine
