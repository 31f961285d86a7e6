#pragma once
#include "Engine/Core/Single.h"

#include <chrono>
#include <map>
#include <string>

// Small settings that survive the process, as text in one file of the writable directory. The file is whole at any time.
// A change is written in its frame, or a second after the last one was; what can't be written is tried again.
class KeyValueStore final : public Single<KeyValueStore> {
public:
    KeyValueStore();
    ~KeyValueStore() { saveNow(); }
    bool getBool(const std::string& key, bool fallback = false);
    int getInt(const std::string& key, int fallback = 0);
    float getFloat(const std::string& key, float fallback = 0);
    std::string getString(const std::string& key, const std::string& fallback = {});
    void setBool(const std::string& key, bool value) { setString(key, value ? "true" : "false"); }
    void setInt(const std::string& key, int value) { setString(key, std::to_string(value)); }
    void setFloat(const std::string& key, float value);
    void setString(const std::string& key, const std::string& value);
    void remove(const std::string& key);
    void save();    // the director calls it each frame
    void saveNow(); // whenever the process may end

private:
    const std::string* find(const std::string& key);
    void load();
    std::map<std::string, std::string> m_values;
    bool m_loaded = false, m_changed = false;
    std::chrono::steady_clock::time_point m_nextSaving;
};
