#pragma once
#include "Engine/Core/Geometry.h"
#include "Engine/Core/Object.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

// A map in the TMX format, as parsed. Whoever shows it keeps it alive.
struct TmxMap {
    // Tiles are 16-bit words: the id (0: no tile), whether it is hidden, and how it is turned.
    using Tile = uint16_t;
    static constexpr Tile kId = 0x0fff, kHidden = 0x1000, kDiagonal = 0x2000, kVertical = 0x4000,
                          kHorizontal = 0x8000;

    using Properties = std::map<std::string, std::string>;
    struct Tileset {
        std::string name, image, image2; // image2: a second picture, such as the alpha channel
        int firstId = 1, spacing = 0, margin = 0;
        Size tileSize, imageSize;
        bool deferred = false;    // its picture is loaded later
        Rect getPx(int id) const; // where a tile stands in the picture, the origin at the upper left
    };
    struct Layer {
        std::string name;
        int width = 0, height = 0;
        std::vector<Tile> tiles; // row by row, the upper one first
        bool visible = true;
        uint8_t opacity = 255;
        Vec2 offset;
        Properties properties;
    };
    struct Object {
        std::string name, type;
        int id = 0, tile = 0;
        Rect box; // in pixels, y downwards from the map's upper edge
        std::vector<Vec2> points;
        Properties properties;
    };
    struct ObjectGroup {
        std::string name;
        Vec2 offset;
        std::vector<Object> objects;
        Properties properties;
    };

    enum class Orientation { Orthogonal, Hexagonal, Isometric };
    Orientation orientation = Orientation::Orthogonal;
    int width = 0, height = 0;
    Size tileSize;
    std::vector<Tileset> tilesets;
    std::vector<Layer> layers;
    std::vector<ObjectGroup> groups;
    Properties properties;
    std::map<int, Properties> tileProperties; // by global id
    struct Step {
        int id = 0; // the tile that is shown
        float seconds = 0;
    };
    std::map<int, std::vector<Step>> animations; // by the global id of the tile that stands in the layers

    Mat4 getTileToNode() const; // from a tile to the lower left corner of its picture

    // Null when it is no map; the log names the file and the reason. Pictures are named relative to the file.
    static std::shared_ptr<TmxMap> load(const std::string& file);
    static std::shared_ptr<TmxMap> parse(
        const std::string& text, const std::string& folder, std::string& problem);
};
