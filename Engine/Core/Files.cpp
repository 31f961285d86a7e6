/*
 * Finds, reads and changes files by name. Reading goes through `getFullPath`, which resolves an
 * alias, tries files held in memory, then a cache, then each search path under each resource root.
 * Changes go through `getWritablePath`, which keeps them below one directory. The cache also
 * remembers names that were not found, so whatever can alter a result empties it. A mutex guards
 * roots, search paths, aliases and cache.
 */
#include "Engine/Core/Files.h"

#include "Engine/Core/Log.h"
#include "Engine/Core/MadeHere.h"
#include "Engine/Core/MessageBox.h"

#include <fcntl.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

namespace fs = std::filesystem;

static const std::string kMemory = "memory:";

// Keyed by search path plus name, as `getFullPath` looks them up.
std::map<std::string, std::string>& memoryFiles()
{
    static std::map<std::string, std::string> files;
    return files;
}

bool flushToDisk(const std::string& path)
{
    const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
    const bool done = file >= 0 && ::fsync(file) == 0;
    if (file >= 0) ::close(file);
    return done;
}

// Accepts names that lead strictly below a directory: "a/b" and "./a" pass, while "a/../b", "/a",
// "." and an empty name do not. Refusing "." keeps `removeDirectory` from deleting the writable
// directory itself. A zero character is refused because system calls would cut the path there.
bool isSafeRelativePath(const std::string& name)
{
    if (name.empty() || name[0] == '/' || name.find('\\') != name.npos || name.find('\0') != name.npos)
        return false;
    bool isBelow = false; // "." is the directory itself
    for (const auto& part : fs::path(name)) {
        if (part == "..") return false;
        isBelow |= part != "." && !part.empty();
    }
    return isBelow;
}

static std::string asDirectory(std::string path)
{
    // An empty path stays empty, since a slash would turn it into the root of the file system.
    if (!path.empty() && path.back() != '/') path += '/';
    return path;
}

static bool isFile(const std::string& path)
{
    std::error_code ignored;
    return fs::is_regular_file(path, ignored);
}

void Files::setResourceRoots(std::vector<std::string> roots)
{
    for (auto& root : roots)
        root = asDirectory(std::move(root));
    const std::lock_guard lock(m_mutex);
    m_roots = std::move(roots);
    m_fullPaths.clear();
}

void Files::setWritableDirectory(std::string directory)
{
    m_writable = asDirectory(std::move(directory));
    std::error_code failed;
    fs::create_directories(m_writable, failed);
    if (failed) logLine("%s: %s", m_writable.c_str(), failed.message().c_str());
}

void Files::setSearchPaths(std::vector<std::string> paths)
{
    for (auto& path : paths)
        path = asDirectory(std::move(path));
    const std::lock_guard lock(m_mutex);
    m_paths = std::move(paths);
    m_fullPaths.clear();
}

std::vector<std::string> Files::getSearchPaths() const
{
    const std::lock_guard lock(m_mutex);
    return m_paths;
}

std::string Files::getFullPath(const std::string& asked) const
{
    if (asked.empty()) return {};
    const std::lock_guard lock(m_mutex);
    // Resolved one step only: an alias of an alias is not followed.
    const auto alias = m_aliases.find(asked);
    const std::string& name = alias == m_aliases.end() ? asked : alias->second;
    // Asked before the cache, so a file put into memory takes effect at once, even for a name
    // already found on disk or noted as missing.
    for (const auto& path : m_paths)
        if (!memoryFiles().empty() && memoryFiles().count(path + name)) return kMemory + path + name;
    if (const auto known = m_fullPaths.find(name); known != m_fullPaths.end()) return known->second;
    if (name[0] == '/') return isFile(name) ? name : "";
    if (!isSafeRelativePath(name)) return {};
    // The order of search paths outweighs that of roots: with paths "a/" and "b/" and roots "r/"
    // and "s/", the order is r/a, s/a, r/b, s/b. An absolute search path is used without the
    // roots.
    for (const auto& path : m_paths) {
        if (!path.empty() && path[0] == '/') {
            if (isFile(path + name)) return m_fullPaths[name] = path + name;
            continue;
        }
        for (const auto& root : m_roots)
            if (isFile(root + path + name)) return m_fullPaths[name] = root + path + name;
    }
    // The empty answer is cached too; a file that appears later by other means is found only after
    // `clearCache`.
    return m_fullPaths[name] = "";
}

bool Files::read(const std::string& name, Bytes& bytes) const
{
    const std::string path = getFullPath(name);
    if (path.compare(0, kMemory.size(), kMemory) == 0) {
        const std::string& content = memoryFiles().at(path.substr(kMemory.size()));
        const auto* begin = reinterpret_cast<const uint8_t*>(content.data());
        bytes.assign(begin, begin + content.size());
        return true;
    }
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    // The stream was opened at its end, so the position is the size. A negative value stands for
    // any failure.
    const std::streamoff size = path.empty() || !file ? -1 : std::streamoff(file.tellg());
    if (size < 0) return false;
    bytes.resize(size_t(size));
    file.seekg(0);
    return bool(file.read(reinterpret_cast<char*>(bytes.data()), size));
}

Files::Bytes Files::readBytes(const std::string& name) const
{
    // A missing file and an empty one both give no bytes; callers who must tell them apart use
    // `read`, which neither reports nor decodes. The decoder gets the name as asked, not the
    // alias's target.
    Bytes bytes;
    if (!read(name, bytes)) {
        if (m_reportMissing) showMessageBox("cannot read: " + name, "Files");
        return {};
    }
    if (m_decoder) m_decoder(name, bytes);
    return bytes;
}

std::string Files::readText(const std::string& name) const
{
    const Bytes bytes = readBytes(name);
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

int64_t Files::getSize(const std::string& name) const
{
    const std::string path = getFullPath(name);
    if (path.empty()) return -1;
    if (path.compare(0, kMemory.size(), kMemory) == 0) return int64_t(readBytes(name).size());
    std::error_code failed;
    const auto size = fs::file_size(path, failed);
    return failed ? -1 : int64_t(size);
}

std::string Files::getStamp(const std::string& name) const
{
    const std::string path = getFullPath(name);
    std::error_code failed;
    const auto changed = fs::last_write_time(path, failed);
    // The stamp changes when the file is written again and also when the name leads to another
    // path. Where no time can be had it is the path alone, which is empty for a missing file.
    return failed ? path : path + ' ' + std::to_string(int64_t(changed.time_since_epoch().count()));
}

void Files::clearCache()
{
    const std::lock_guard lock(m_mutex);
    m_fullPaths.clear();
}

std::string Files::getWritablePath(const std::string& name) const
{
    if (m_writable.empty()) return {}; // nothing is kept
    // Takes full and relative names alike: with "/w/" as the directory, "/w/a" and "a" both give
    // "/w/a". Any other absolute name keeps its leading slash and is refused below.
    const bool within = name.compare(0, m_writable.size(), m_writable) == 0;
    const std::string relative = within ? name.substr(m_writable.size()) : name;
    if (!isSafeRelativePath(relative)) {
        logLine("refused to change a file outside the game's directory: %s", name.c_str());
        return {};
    }
    return m_writable + relative;
}

bool Files::write(const std::string& name, const std::string& content)
{
    const std::string path = getWritablePath(name);
    if (path.empty()) return false;
    std::error_code failed;
    fs::create_directories(fs::path(path).parent_path(), failed);
    // The content goes to a file beside the target and is flushed before the rename puts it in
    // place, so a failure while writing leaves the former file whole.
    const std::string part = path + ".part";
    {
        std::ofstream file(part, std::ios::binary);
        file << content;
        file.close();
        // Checked after closing, because buffered output may fail only then.
        if (!file || !flushToDisk(part)) failed = std::make_error_code(std::errc::io_error);
    }
    if (!failed) fs::rename(part, path, failed);
    if (failed) {
        logLine("%s: %s", path.c_str(), failed.message().c_str());
        std::error_code ignored;
        fs::remove(part, ignored);
        return false;
    }
    // The name may be cached as missing, or as found in another search path.
    clearCache();
    return true;
}

bool Files::createDirectory(const std::string& name)
{
    const std::string path = getWritablePath(name);
    std::error_code failed;
    // A directory that is already there counts as success. The cache can stay, as it knows regular
    // files only.
    if (!path.empty()) fs::create_directories(path, failed);
    return !path.empty() && !failed;
}

bool Files::remove(const std::string& name)
{
    const std::string path = getWritablePath(name);
    std::error_code failed;
    // Answers true only if a regular file was there and is now gone; directories are left to
    // `removeDirectory`.
    const bool removed = !path.empty() && isFile(path) && fs::remove(path, failed);
    clearCache();
    return removed && !failed;
}

bool Files::removeDirectory(const std::string& name)
{
    const std::string path = getWritablePath(name);
    std::error_code failed;
    // Unlike in `remove`, a directory that does not exist is no failure here.
    if (!path.empty()) fs::remove_all(path, failed);
    clearCache();
    return !path.empty() && !failed;
}

bool Files::rename(const std::string& from, const std::string& to)
{
    // Both ends must lie in the writable directory, so nothing can be moved in or out.
    const std::string source = getWritablePath(from), target = getWritablePath(to);
    if (source.empty() || target.empty()) return false;
    std::error_code failed;
    fs::rename(source, target, failed);
    clearCache();
    return !failed;
}

std::string Files::getMeaning(const std::string& name) const
{
    const std::lock_guard lock(m_mutex);
    const auto alias = m_aliases.find(name);
    return alias == m_aliases.end() ? name : alias->second;
}

void Files::setAlias(const std::string& name, const std::string& other)
{
    const std::lock_guard lock(m_mutex);
    // The cache needs no clearing, since it is keyed by the name after the alias is resolved.
    m_aliases[name] = other;
}

MADE_HERE(Files);
