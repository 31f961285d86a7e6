#pragma once
#include "Base/Single.h"

#include <map>
#include <string>

// The engine layer's files, as far as the base library needs them: all exist only in memory.
inline std::map<std::string, std::string>& memoryFiles()
{
    static std::map<std::string, std::string> files;
    return files;
}

class Files final : public Single<Files> {
public:
    void setWritableDirectory(const std::string&) {}
    std::string getWritablePath(const std::string& name) const { return name; }
    std::string readText(const std::string& name) const
    {
        const auto found = memoryFiles().find(name);
        return found == memoryFiles().end() ? "" : found->second;
    }
    bool write(const std::string& name, const std::string& content)
    {
        memoryFiles()[name] = content;
        return true;
    }
    bool remove(const std::string& name) { return memoryFiles().erase(name); }
};
