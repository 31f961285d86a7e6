#pragma once
#include "Engine/Map/TmxMap.h"
#include "Engine/Scene/Node.h"

namespace vellow {

class TMXLayer;

// A tile map that is far larger than the screen. Its layers draw the tiles in view only.
class TMXTiledMap : public Node {
public:
    enum class Use { Flat, Ground }; // Ground: seen by the ground's camera
    explicit TMXTiledMap(int blockDepth = 1, Use use = Use::Flat) : m_blockDepth(blockDepth), m_use(use) {}
    // Null: no such file, or no map.
    static Ref<TMXTiledMap> create(const std::string& file, int blockDepth = 1, Use use = Use::Flat);
    static Ref<TMXTiledMap> createWithXML(
        const std::string& text, const std::string& folder, Use use = Use::Flat);
    bool initWithTMXFile(const std::string& file);
    bool initWithXML(const std::string& text, const std::string& folder); // of its pictures
    void buildWithMapInfo(std::shared_ptr<TmxMap> info);                  // the map and its layers share it
    const char* kind() const override { return "map"; }

    Size getMapSize() const { return {float(m_info->width), float(m_info->height)}; } // in tiles
    Size getTileSize() const { return m_info->tileSize; }
    TMXLayer* getLayer(const std::string& name) const; // null: none
    const std::vector<TMXLayer*>& getLayers() const { return m_layers; }
    const TmxMap::ObjectGroup* getObjectGroup(const std::string& name) const;
    std::string getProperty(const std::string& name) const;
    const TmxMap::Properties& getPropertiesForGID(int id) const;

    void setMipMap(const std::string& layer); // smaller copies of its pictures, to be shown small
    void setAntiAlias(const std::string& layer);
    void clearLayerBlock();

    void setUse3DMap(bool use) { m_use = use ? Use::Ground : Use::Flat; }
    bool isUse3DMap() const { return m_use == Use::Ground; }
    void setTiledDirty(bool dirty) { m_tiledDirty = dirty; } // its layers look anew what is in view
    bool isTiledDirty() const { return m_tiledDirty; }

    void visit(Renderer& renderer, const Mat4& parent, bool parentMoved) override;
    std::string getDescription() const;

private:
    std::shared_ptr<TmxMap> m_info = std::make_shared<TmxMap>();
    std::vector<TMXLayer*> m_layers; // children
    int m_blockDepth;
    Use m_use;
    bool m_tiledDirty = false;
};

} // namespace vellow
