#include "Engine/App/MainThread.h"
#include "Engine/App/View.h"
#include "Engine/Core/Files.h"
#include "Engine/Core/Log.h"
#include "Engine/Render/Sheet.h"
#include "Engine/Render/Texture.h"

#include <algorithm>

TextureCache::TextureCache() = default;
TextureCache::~TextureCache() = default;

static Image read(const std::string& file, float scale)
{
    return Image::decode(Files::singleton().readBytes(file), scale);
}

Ref<Texture> TextureCache::keep(const std::string& file, Image image)
{
    if (!image) return {};
    auto texture = ::make<Texture>(std::move(image), file, [file](float scale) { return read(file, scale); });
    if (m_isSmooth && !m_isSmooth(file)) texture->setFilter(false);
    return m_textures[file] = texture;
}

void TextureCache::reportMissing(const std::string& file)
{
    if (m_reported.insert(file).second) logLine("no picture: %s", file.c_str());
}

Ref<Texture> TextureCache::find(const std::string& file) const
{
    const auto found = m_textures.find(file);
    return found == m_textures.end() ? Ref<Texture>() : found->second;
}

Ref<Texture> TextureCache::get(const std::string& file)
{
    if (file.empty()) return {};
    if (auto texture = find(file)) return texture;
    if (auto texture = keep(file, read(file, View::singleton().getScale()))) return texture;
    reportMissing(file);
    const std::string other = m_substitute ? m_substitute(file) : "";
    if (other.empty() || other == file) return {};
    if (auto texture = find(other)) return texture;
    return keep(other, read(other, View::singleton().getScale()));
}

Ref<Texture> TextureCache::add(const std::string& name, const std::vector<uint8_t>& file)
{
    if (auto texture = find(name)) return texture;
    Image image = Image::decode(file, View::singleton().getScale());
    if (!image) {
        reportMissing(name);
        return {};
    }
    return m_textures[name] = ::make<Texture>(
               std::move(image), name, [file](float scale) { return Image::decode(file, scale); });
}

void TextureCache::load(const std::string& file, std::function<void(Ref<Texture>)> loaded)
{
    m_loading[file].push_back(std::move(loaded));
    MainThread::post([file] { singleton().loaded(file, {}); });
}

void TextureCache::loaded(const std::string& file, Image)
{
    const auto waiting = m_loading.find(file);
    if (waiting == m_loading.end()) return;
    const auto callbacks = std::move(waiting->second);
    m_loading.erase(waiting);
    const auto texture = get(file);
    for (const auto& callback : callbacks)
        if (callback) callback(texture);
}

void TextureCache::endFrame()
{
    if (!std::exchange(m_purging, false)) return;
    SheetCache::singleton().removeUnused();
    std::erase_if(m_textures, [](const auto& entry) { return entry.second->getRefs() == 1; });
    m_reported.clear();
}

void TextureCache::remove(const std::string& name)
{
    m_textures.erase(name);
}

std::string TextureCache::describe() const
{
    std::vector<std::string> lines;
    size_t total = 0;
    for (const auto& [name, texture] : m_textures) {
        const size_t bytes = size_t(texture->getWidthPx()) * size_t(texture->getHeightPx()) * 4;
        total += bytes;
        lines.push_back(
            name + ": " + std::to_string(texture->getWidthPx()) + " x " +
            std::to_string(texture->getHeightPx()) + ", " + std::to_string(bytes / 1024) + " KB, " +
            std::to_string(texture->getRefs() - 1) + " uses\n");
    }
    std::sort(lines.begin(), lines.end());
    std::string text;
    for (const auto& line : lines)
        text += line;
    return text + std::to_string(lines.size()) + " textures, " + std::to_string(total / 1024) + " KB\n";
}
