#pragma once
#include "Engine/Core/Single.h"

#include <cstdint>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <unordered_map>
#include <vector>

// The game's files. Names are looked up through an ordered list of search paths below the resource root; an
// absolute path names itself when reading. Writing happens below the writable directory only. Reading may be done
// on any thread.
class Files final : public Single<Files> {
public:
    static constexpr bool kMadeInOwnFile = true;
    using Bytes = std::vector<uint8_t>;

    // Directories end in "/". A relative search path lies below each root; an empty one is the root itself.
    void setResourceRoots(std::vector<std::string> roots);
    void setWritableDirectory(std::string directory);
    const std::string& getWritableDirectory() const { return m_writable; }
    void setSearchPaths(std::vector<std::string> paths);
    std::vector<std::string> getSearchPaths() const;

    std::string getFullPath(const std::string& name) const; // empty: there is none
    bool exists(const std::string& name) const { return !getFullPath(name).empty(); }
    Bytes readBytes(const std::string& name) const; // empty: missing or empty
    std::string readText(const std::string& name) const;
    int64_t getSize(const std::string& name) const; // -1: missing
    void clearCache();                              // of full paths, after files came or went
    // Stays as long as the name leads to the same, unchanged file. Empty: there is none.
    std::string getStamp(const std::string& name) const;

    // Names are relative to the writable directory, or full paths within it; any other is refused.
    bool write(const std::string& name, const std::string& content); // whole or not at all
    bool createDirectory(const std::string& name);
    bool remove(const std::string& name);
    bool removeDirectory(const std::string& name);
    bool rename(const std::string& from, const std::string& to);
    std::string getWritablePath(const std::string& name) const; // the full path, or empty when it is refused

    // Every file passes the decoder on its way in; it may shorten the bytes in place. Set before other threads read.
    using Decoder = std::function<void(const std::string& name, Bytes& bytes)>;
    void setDecoder(Decoder decoder) { m_decoder = std::move(decoder); }
    void setAlias(const std::string& name, const std::string& other); // `name` now means `other`
    std::string getMeaning(const std::string& name) const;            // the name itself when it is no alias
    // While on, an unreadable file shows a message box.
    void setReportingMissingFiles(bool on) { m_reportMissing = on; }

private:
    bool read(const std::string& name, Bytes& bytes) const;
    Decoder m_decoder;
    std::vector<std::string> m_roots{""}, m_paths{""};
    std::string m_writable;
    bool m_reportMissing = false;
    mutable std::mutex m_mutex; // guards what follows
    mutable std::unordered_map<std::string, std::string> m_fullPaths;
    std::unordered_map<std::string, std::string> m_aliases;
};

// For tests: files that exist only in memory, by their name with its search path. They come first and outlive the
// instance.
std::map<std::string, std::string>& memoryFiles();

// Waits until the file's bytes are on the disk: what is renamed before that may be empty after the power has failed.
bool flushToDisk(const std::string& path);

// Neither absolute, nor its directory itself, nor leading out of it.
bool isSafeRelativePath(const std::string& name);
