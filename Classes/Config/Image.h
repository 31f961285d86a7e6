#pragma once
#include "Base/LookUp.h"
#include "Config/GameConfigManager.h"
#include "Config/Table.h"

#include <functional>
#include <unordered_map>

// Pictures that code picks by name.
struct CImagePathConfig : BaseConfig<CImagePathConfig> {
    static constexpr auto file = "xml/image_path.xml";
    std::unordered_map<std::string, std::string> rows;
    void loadData();
    std::string getPath(const std::string& name) const;
};

// Names that stand for a picture in a sprite sheet, path + aName.
struct ResourcePathXml : table::Table<ResourcePathXml> {
    static constexpr auto file = "xml/ResourcePath.xml";
    ROW(Cell, (string) Name, (string) path, (string) pName, (string) aName, (string) iName, (int) readPlist);
};

// Textures, by file name without folder and extension, that are drawn smooth or with hard pixels.
struct TextureAliasXml : table::Table<TextureAliasXml> {
    static constexpr auto file = "xml/TextureAlias.xml";
    ROW(Cell, (string) TexName, (bool) AntiAlias);
    bool isSmooth(const std::string& file) const; // as all are that the table does not name
};

// The sprite sheets of the game. It keeps nothing: each goes to the function, with whether it stays loaded.
struct PlistTextureConfig {
    static constexpr auto file = "xml/plist.xml";
    static void loadPlistInfo(const std::function<void(const std::string& path, bool permanent)>& load);
};
