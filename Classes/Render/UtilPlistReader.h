#pragma once
#include "Engine/Core/Signal.h"
#include "Engine/Core/Single.h"
#include "Engine/Render/Sheet.h"

#include <optional>
#include <string>
#include <unordered_map>

// Where pictures are, whatever name they are asked for by: in a sprite sheet, or in a file of another name. The engine
// asks for every picture. The lists are read again whenever the search paths of the game's edition have changed.
class UtilPlistReader final : public Single<UtilPlistReader> {
public:
    void init(); // the engine asks from now on, and whom it asked before when the lists know nothing
    ~UtilPlistReader();
    void reloadData();
    // A sheet (".plist"), another file, or nothing. `frameName` becomes the name within the sheet.
    std::string findPlistPath(const std::string& picture, std::string& frameName) const;

private:
    struct Rename {
        std::string target;
        bool isInSheet = false; // the target is looked for in the sheets
    };
    void readRenames();
    void readSheets();
    std::unordered_map<std::string, Rename> m_renames;
    std::unordered_map<std::string, int> m_sheetOf; // by the picture's name
    std::unordered_map<int, std::string> m_sheets;  // their files
    std::optional<Connection> m_pathsChanged;
    SheetCache::Redirection m_former; // whom the engine asked before
};
