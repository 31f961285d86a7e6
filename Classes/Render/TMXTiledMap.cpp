/*
 * Loads or parses a tile map and builds one child layer for each layer marked visible. The map
 * data is shared: layers refer to their entries in it and write tile changes there, so it must not
 * be rearranged while they exist. Drawing is left to the layers; a visit only passes through them
 * and then resets the flag that makes them look anew at what is in view.
 */
#include "Render/TMXTiledMap.h"

#include "Base/LookUp.h"
#include "Engine/Core/Log.h"
#include "Render/TMXLayer.h"

#include <algorithm>

namespace vellow {

Ref<TMXTiledMap> TMXTiledMap::create(const std::string& file, int blockDepth, Use use)
{
    auto map = make<TMXTiledMap>(blockDepth, use);
    return map->initWithTMXFile(file) ? map : Ref<TMXTiledMap>();
}

Ref<TMXTiledMap> TMXTiledMap::createWithXML(const std::string& text, const std::string& folder, Use use)
{
    // Depth 1 means that each layer is a single block.
    auto map = make<TMXTiledMap>(1, use);
    return map->initWithXML(text, folder) ? map : Ref<TMXTiledMap>();
}

bool TMXTiledMap::initWithTMXFile(const std::string& file)
{
    auto info = TmxMap::load(file);
    if (info) buildWithMapInfo(info);
    return bool(info);
}

bool TMXTiledMap::initWithXML(const std::string& text, const std::string& folder)
{
    std::string problem;
    // A slash is added only to a folder that lacks one: "maps" becomes "maps/", while an empty
    // folder stays empty.
    auto info = TmxMap::parse(text, folder.empty() || folder.back() == '/' ? folder : folder + '/', problem);
    if (info)
        buildWithMapInfo(info);
    else
        logLine("a map of %s: %s", folder.c_str(), problem.c_str());
    return bool(info);
}

void TMXTiledMap::buildWithMapInfo(std::shared_ptr<TmxMap> info)
{
    for (TMXLayer* layer : std::exchange(m_layers, {}))
        layer->removeFromParent();
    m_info = std::move(info);
    Size size = getContentSize();
    for (auto& from : m_info->layers) {
        if (!from.visible) continue;
        auto layer = make<TMXLayer>(m_info, from, m_blockDepth, isUse3DMap());
        // Counts the layers built, not those in the data: if the second of three is not visible,
        // the third gets index 1.
        const int index = int(m_layers.size());
        m_layers.push_back(layer.get());
        addChild(layer, index, index);
        size = {std::max(size.w, layer->getContentSize().w), std::max(size.h, layer->getContentSize().h)};
    }
    setContentSize(size);
}

TMXLayer* TMXTiledMap::getLayer(const std::string& name) const
{
    const auto found = std::ranges::find(m_layers, name, &TMXLayer::getLayerName);
    return found == m_layers.end() ? nullptr : *found;
}

const TmxMap::ObjectGroup* TMXTiledMap::getObjectGroup(const std::string& name) const
{
    const auto found = std::ranges::find(m_info->groups, name, &TmxMap::ObjectGroup::name);
    return found == m_info->groups.end() ? nullptr : &*found;
}

std::string TMXTiledMap::getProperty(const std::string& name) const
{
    return lookUp(m_info->properties, name, "");
}

const TmxMap::Properties& TMXTiledMap::getPropertiesForGID(int id) const
{
    // Lives as long as the program, so the reference returned for an id without properties stays
    // valid.
    static const TmxMap::Properties none;
    const auto* properties = lookUp(m_info->tileProperties, id);
    return properties ? *properties : none;
}

void TMXTiledMap::setMipMap(const std::string& name)
{
    if (TMXLayer* layer = getLayer(name)) layer->setMipMap();
}

void TMXTiledMap::setAntiAlias(const std::string& name)
{
    if (TMXLayer* layer = getLayer(name)) layer->setAntiAlias();
}

void TMXTiledMap::clearLayerBlock()
{
    for (TMXLayer* layer : m_layers)
        layer->clearTmxBlock();
}

void TMXTiledMap::visit(Renderer& renderer, const Mat4& parent, bool parentMoved)
{
    Node::visit(renderer, parent, parentMoved);
    // Reset only after the layers have read it in their own visit. While the map is hidden the
    // flag is kept, so the request still holds once it is shown.
    m_tiledDirty = m_tiledDirty && !isVisible();
}

std::string TMXTiledMap::getDescription() const
{
    return "<TMXTiledMap | Tag = " + std::to_string(getTag()) +
        ", Children = " + std::to_string(getChildren().size()) + ">";
}

} // namespace vellow
