#pragma once
#include "Engine/Map/TmxMap.h"
#include "Engine/Render/Sprite.h"

#include <unordered_set>

namespace vellow {

class TMXBlock;

// One layer of a tile map. It is drawn by blocks, which exist only where the view has been of late; a tile is a word
// in the parsed map, which the layer shares. Tiles are addressed by column and row from the upper one, or by index.
class TMXLayer final : public Node {
public:
    using Tile = TmxMap::Tile;
    TMXLayer(std::shared_ptr<TmxMap> map, TmxMap::Layer& info, int blockDepth, bool use3DMap);
    const char* kind() const override { return "tiles"; }
    const std::string& getLayerName() const { return m_info.name; }
    Size getLayerSize() const { return {float(m_info.width), float(m_info.height)}; } // in tiles
    std::string getProperty(const std::string& name) const;

    // From tiles to places in the layer; between the tiles, too.
    const Mat4& tileToNodeTransform() const { return m_tileToNode; }
    const Mat4& nodeToTileTransform() const { return m_nodeToTile; }
    Vec2 getPositionAt(int x, int y) const; // the tile's lower left corner

    int getTileGIDAt(int x, int y, Tile* flips = nullptr) const; // 0: no tile. A hidden one keeps its bit 12
    void setTileGID(int id, int x, int y, Tile flips = 0);
    void removeTileAt(int x, int y) { setTileGID(0, x, y); }
    // A sprite that draws the tile from now on, to be moved and changed; null: no tile.
    Sprite* getTileAt(int x, int y);

    bool setTileVisible(int index, bool visible); // false: nothing has changed
    bool getTileVisible(int index) const;
    void clearTileVisibleMap(); // all are shown

    // Only these tiles are drawn while clipping is on, those that the tilted view shows. All layers share them.
    static uint32_t keyOfTile(int x, int y) { return uint32_t(x) << 16 | (uint32_t(y) & 0xffff); }
    static inline std::unordered_set<uint32_t> s_validTileSet;
    void setUseTileClipp(bool use);
    bool isUseTileClipp() const { return m_useTileClip; }

    void setMipMap();
    void setAntiAlias() { setSmooth(true); }
    void setAlias() { setSmooth(false); }

    // A block is the layer's size, halved so many times less one.
    void setBlockDepth(int depth);
    void clearTmxBlock();
    std::function<void(TMXBlock& block, bool shown)> onBlockChanged;
    struct Range { // of tiles, the ends excluded
        int x = 0, y = 0, xEnd = 0, yEnd = 0;
        bool operator==(const Range&) const = default;
    };
    const Range& getVisibleTiles() const { return m_visible; }
    const std::vector<TMXBlock*>& getBlocks() const { return m_blocks; }

    void visit(Renderer& renderer, const Mat4& parent, bool parentMoved) override;
    void onEnter() override;
    void update(float seconds) override; // of animated tiles
    std::string getDescription() const;

private:
    friend class TMXBlock;
    struct Animation {
        int id;
        const std::vector<TmxMap::Step>* steps;
        size_t step = 0;
        float left = 0;
    };
    struct Taken { // by a sprite
        Ref<Sprite> sprite;
        Tile tile;
    };
    void findTileset();
    void loadPictures();
    void prepareTransform();
    void prepareAnimations();
    void readVertexZ();
    int indexOf(int x, int y) const; // -1: outside
    Frame frameOf(Tile tile) const;
    float vertexZAt(int x, int y) const;
    void setSmooth(bool smooth);
    void calculateBlockSize();
    Rect visibleArea(const Mat4& nodeToWorld) const;
    Range tilesIn(const Rect& area) const;
    void updateBlocks(const Rect& area);
    void createBlock(int x, int y);
    bool updataTmxBlock(const Range& range, bool drop);
    void dirtyBlockAt(int index);

    const std::shared_ptr<TmxMap> m_map;
    TmxMap::Layer& m_info;
    TmxMap::Tileset m_tileset;
    Ref<Texture> m_texture, m_texture2;
    Vec2 m_pictureOrigin; // in a sheet
    Mat4 m_tileToNode, m_nodeToTile;
    std::unordered_map<int, Taken> m_tileSprites; // by index
    std::vector<Animation> m_animations;
    std::vector<Tile> m_shownIds;    // by id; empty: no animations
    std::vector<TMXBlock*> m_blocks; // children
    Range m_visible;
    Rect m_area;
    int m_blockDepth, m_blockWidth = 1, m_blockHeight = 1;
    float m_vertexZ = 0;
    bool m_isSmooth = true, m_hasLevels = false; // also for pictures that are still to come
    bool m_automaticZ = false, m_use3DMap, m_useTileClip = false, m_quadsDirty = true, m_isShown = false;
};

} // namespace vellow
