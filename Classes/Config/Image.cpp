/*
 * Loads picture paths by name, answers which textures are drawn smooth, and hands the sprite
 * sheets from their list to a callback.
 */
#include "Config/Image.h"

#include "Config/XmlFile.h"

void CImagePathConfig::loadData()
{
    const table::XmlFile xml(file);
    // try_emplace keeps the first path of a repeated ID.
    for (auto* e : table::children(xml.root()))
        if (e->Attribute("ID") && e->Attribute("Path"))
            rows.try_emplace(e->Attribute("ID"), e->Attribute("Path"));
}

std::string CImagePathConfig::getPath(const std::string& name) const
{
    return lookUp(rows, name, "");
}

bool TextureAliasXml::isSmooth(const std::string& file) const
{
    const size_t begin = file.rfind('/') + 1; // 0 without a folder
    // Without a dot the length is huge, so substr runs to the end of the name.
    const auto* cell = getCellByKey(file.substr(begin, file.rfind('.') - begin));
    return !cell || cell->AntiAlias;
}

void PlistTextureConfig::loadPlistInfo(
    const std::function<void(const std::string& path, bool permanent)>& load)
{
    const table::XmlFile xml(file);
    for (auto* e : table::children(xml.root()))
        if (e->Attribute("path")) load(e->Attribute("path"), table::number(e, "permanent") != 0);
}
