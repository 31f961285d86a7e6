/*
 * Keeps the settings in a sorted map and mirrors it to one text file. The first lookup or change
 * loads the file; later ones work on the map alone. Changes set m_changed, and save or saveNow
 * then writes the whole map anew.
 */
#include "Engine/Core/KeyValueStore.h"

#include "Engine/Core/Files.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Number.h"

#include <charconv>
#include <utility>

static const char kFile[] = "settings.txt";

// One "key=value" a line; line ends, "=" and "\" inside either are escaped.
static std::string escaped(const std::string& text)
{
    // The key "a=b" with the value "c" becomes the line a\=b=c, which load splits at the second
    // sign.
    std::string out;
    for (const char c : text)
        if (c == '\n')
            out += "\\n";
        else if (c == '\\' || c == '=')
            (out += '\\') += c;
        else
            out += c;
    return out;
}

template <class T>
static T number(const std::string* text, T fallback)
{
    T value{};
    if (!text) return fallback;
    // Reading stops at the first character that doesn't fit, so "12px" gives 12.
    const auto [end, error] = readNumber(text->data(), text->data() + text->size(), value);
    return error == std::errc{} ? value : fallback;
}

void KeyValueStore::load()
{
    // Marked as loaded before reading, so a missing file is not looked for again.
    if (std::exchange(m_loaded, true)) return;
    std::string part[2];
    int at = 0;
    const std::string text = Files::singleton().readText(Files::singleton().getWritableDirectory() + kFile);
    for (size_t i = 0; i < text.size(); ++i) {
        // The character after a backslash is taken as it is, except that n means a line end. A
        // lone backslash at the very end is kept.
        if (text[i] == '\\' && i + 1 < text.size()) {
            ++i;
            part[at] += text[i] == 'n' ? '\n' : text[i];
        } else if (text[i] == '=' && at == 0) {
            at = 1;
        } else if (text[i] == '\n') {
            // A line without "=" is dropped.
            if (at == 1) m_values[part[0]] = part[1];
            part[0].clear(), part[1].clear();
            at = 0;
        } else {
            part[at] += text[i];
        }
    }
    // saveNow ends each pair with a line break, so a remainder means a cut file; that pair is not
    // stored.
    if (at || !part[0].empty()) logLine("%s: cut off in its last line", kFile);
}

const std::string* KeyValueStore::find(const std::string& key)
{
    load();
    const auto found = m_values.find(key);
    return found == m_values.end() ? nullptr : &found->second;
}

bool KeyValueStore::getBool(const std::string& key, bool fallback)
{
    const auto* value = find(key);
    // Stored text other than "true" means false, not the fallback.
    return value ? *value == "true" : fallback;
}

int KeyValueStore::getInt(const std::string& key, int fallback)
{
    return number(find(key), fallback);
}

float KeyValueStore::getFloat(const std::string& key, float fallback)
{
    return number(find(key), fallback);
}

std::string KeyValueStore::getString(const std::string& key, const std::string& fallback)
{
    const auto* value = find(key);
    return value ? *value : fallback;
}

void KeyValueStore::setFloat(const std::string& key, float value)
{
    // to_chars gives the shortest text that reads back as the same float, with a point in every
    // language.
    char text[40];
    setString(key, {text, std::to_chars(text, text + sizeof text, value).ptr});
}

void KeyValueStore::setString(const std::string& key, const std::string& value)
{
    // Loading later would overwrite the new value with the one from the file.
    load();
    const auto [entry, isNew] = m_values.try_emplace(key, value);
    // Setting an equal value again causes no writing.
    m_changed |= isNew || entry->second != value;
    entry->second = value;
}

void KeyValueStore::remove(const std::string& key)
{
    // Without loading first, the file would bring the key back.
    load();
    m_changed |= m_values.erase(key) > 0;
}

void KeyValueStore::save()
{
    if (m_changed && std::chrono::steady_clock::now() >= m_nextSaving) saveNow();
}

KeyValueStore::KeyValueStore()
{
    Files::singleton(); // made first, so they end last
}

void KeyValueStore::saveNow()
{
    using namespace std::chrono_literals;
    // Without a writable directory the change stays pending.
    if (!m_changed || Files::singleton().getWritableDirectory().empty()) return;
    std::string text;
    for (const auto& [key, value] : m_values)
        text += escaped(key) + '=' + escaped(value) + '\n';
    // Stays set when writing fails, so save tries again after ten seconds.
    m_changed = !Files::singleton().write(kFile, text);
    m_nextSaving = std::chrono::steady_clock::now() + (m_changed ? 10s : 1s);
}
