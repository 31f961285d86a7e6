/*
 * Tells the sheet cache where a picture is to be found. init() puts itself before the redirection
 * that was there, and reads the lists at once and again after a change of the search paths.
 * findPlistPath() cuts off the folder, applies a rename and then goes from the picture's name to a
 * sheet number and on to the sheet's file.
 */
#include "Render/UtilPlistReader.h"

#include "App/UtilArSetting.h"
#include "Base/LookUp.h"
#include "Base/SSString.h"
#include "Config/Image.h"
#include "Engine/Core/Files.h"
#include "Engine/Core/Log.h"

#include <rapidjson/document.h>

void UtilPlistReader::init()
{
    SheetCache& sheets = SheetCache::singleton();
    m_former = sheets.getRedirection();
    sheets.setRedirection([this](const std::string& name, std::string& frameName) {
        std::string found = findPlistPath(name, frameName);
        return found.empty() && m_former ? m_former(name, frameName) : found;
    });
    m_pathsChanged = UtilArSetting::singleton().searchPathsChanged.connect([this] { reloadData(); });
    reloadData();
}

UtilPlistReader::~UtilPlistReader()
{
    // The redirection set in init() holds this object, so it must not outlive it.
    SheetCache::singleton().setRedirection(m_former);
}

void UtilPlistReader::reloadData()
{
    // A missing or broken list adds nothing, so entries of the former edition would stay if they
    // were not dropped first.
    m_renames.clear();
    m_sheetOf.clear();
    m_sheets.clear();
    readRenames();
    readSheets();
}

// Calls the function for each member of the one object in the file. An edition without the list is a sound one.
template <class Read>
static void forEachMember(const char* file, Read read)
{
    const Files& files = Files::singleton();
    if (!files.exists(file)) return;
    const std::string text = files.readText(file);
    rapidjson::Document document;
    // Parsed iteratively, so deep nesting in the file does not use up the call stack.
    document.Parse<rapidjson::kParseIterativeFlag>(text.c_str(), text.size());
    if (document.HasParseError() || !document.IsObject()) {
        logLine("%s: it is no JSON object", file);
        return;
    }
    for (const auto& member : document.GetObject())
        read(member.name.GetString(), member.value);
}

void UtilPlistReader::readRenames()
{
    // These targets are files of their own, not names in a sheet. A row of the table read below
    // replaces an entry of the same name.
    forEachMember("ktxImage/change_format", [this](const char* name, const rapidjson::Value& target) {
        if (target.IsString()) m_renames.try_emplace(name, Rename{target.GetString()});
    });
    ResourcePathXml& paths = ResourcePathXml::singleton();
    paths.clearData();
    if (!Files::singleton().exists(ResourcePathXml::file)) return;
    paths.loadData();
    for (const auto* row : paths.getDataArr())
        if (!row->Name.empty() && !row->aName.empty())
            m_renames[row->Name] = {row->path + row->aName, row->readPlist != 0};
}

void UtilPlistReader::readSheets()
{
    forEachMember("plist/Output.txt", [this](const char* name, const rapidjson::Value& sheet) {
        if (sheet.IsInt()) m_sheetOf[name] = sheet.GetInt();
    });
    forEachMember("plist/PlistArray.txt", [this](const char* number, const rapidjson::Value& file) {
        if (file.IsString()) m_sheets[SSString::toInteger(number)] = file.GetString();
    });
}

std::string UtilPlistReader::findPlistPath(const std::string& picture, std::string& frameName) const
{
    // Without a slash rfind() gives npos, and npos + 1 is 0, so the whole name is taken.
    frameName = picture.substr(picture.rfind('/') + 1);
    if (const Rename* rename = lookUp(m_renames, frameName)) {
        frameName = rename->target;
        if (!rename->isInSheet) return frameName;
    }
    const int* sheet = lookUp(m_sheetOf, frameName);
    const std::string* file = sheet ? lookUp(m_sheets, *sheet) : nullptr;
    return file ? *file : "";
}
