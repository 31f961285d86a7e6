#include "Config/Image.h"

#include "Config/XmlFile.h"

void CImagePathConfig::loadData()
{
    const table::XmlFile xml(file);
    for (auto* e : table::children(xml.root()))
        if (e->Attribute("ID") && e->Attribute("Path"))
            rows.try_emplace(e->Attribute("ID"), e->Attribute("Path"));
}

std::string CImagePathConfig::getPath(const std::string& name) const
{
    const auto* path = lookUp(rows, name);
    return path ? *path : "";
}

void PlistTextureConfig::loadPlistInfo(
    const std::function<void(const std::string& path, bool permanent)>& load)
{
    const table::XmlFile xml(file);
    for (auto* e : table::children(xml.root()))
        if (e->Attribute("path")) load(e->Attribute("path"), table::number(e, "permanent") != 0);
}
