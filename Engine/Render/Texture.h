#pragma once
#include "Engine/Core/Geometry.h"
#include "Engine/Core/Object.h"
#include "Engine/Core/Single.h"

#include <cstdint>
#include <functional>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

// Decoded pixels, four bytes each, the upper row first. Made on any thread.
struct Image {
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;
    Size size; // in design units: a drawing (SVG) has more or fewer pixels than that
    explicit operator bool() const { return width > 0; }

    static constexpr int kMaxSidePx = 4096; // what every graphics card takes
    // From PNG, JPEG, WebP or SVG; a drawing gets `scale` pixels to one of its units. Empty: not a picture.
    static Image decode(const std::vector<uint8_t>& file, float scale = 1);
};

// A picture on the graphics card. Its size stands without GL, too; it comes back by itself after a lost context.
class Texture final : public Object {
public:
    // Makes the pixels again, on any thread. With a source they need not be kept.
    using Source = std::function<Image(float scale)>;
    explicit Texture(Image image, std::string name = {}, Source source = {});
    ~Texture() override;
    Size getSize() const { return m_size; } // in design units
    int getWidthPx() const { return m_widthPx; }
    int getHeightPx() const { return m_heightPx; }
    const std::string& getName() const { return m_name; }
    void setFilter(bool smooth);
    void setRepeat(bool x, bool y); // the picture is scaled to power-of-two sizes when it must be
    void update(const Rect& px, const uint8_t* pixels); // part of it, for atlases that grow
    unsigned getGlName(); // uploads it when it is not there yet; 0 without a context

private:
    Image m_image; // kept for a lost context when there is no source
    std::string m_name;
    Source m_source;
    Size m_size;
    int m_widthPx = 0, m_heightPx = 0;
    unsigned m_glName = 0;
    bool m_smooth = true, m_repeatX = false, m_repeatY = false;
};

// Textures by file name. A missing or unreadable picture is one log line and null.
class TextureCache final : public Single<TextureCache> {
public:
    TextureCache();
    ~TextureCache();
    Ref<Texture> get(const std::string& file); // loads it now when it is not there
    Ref<Texture> find(const std::string& file) const;
    Ref<Texture> add(const std::string& name, const std::vector<uint8_t>& file); // decoded bytes under a name
    // Loads on a worker and calls back in a later frame; null on failure.
    void load(const std::string& file, std::function<void(Ref<Texture>)> loaded);
    int getLoading() const { return int(m_loading.size()); } // files under way
    void purgeUnused() { m_purging = true; } // carried out after the release pool was drained, once a frame
    void endFrame();                         // for the director
    void remove(const std::string& name);
    std::string describe() const;

    // Which file stands in for a picture that is missing (empty: none), and which files are drawn unsmoothed.
    void setSubstitute(std::function<std::string(const std::string& file)> find)
    {
        m_substitute = std::move(find);
    }
    void setFilterChoice(std::function<bool(const std::string& file)> isSmooth)
    {
        m_isSmooth = std::move(isSmooth);
    }

private:
    Ref<Texture> keep(const std::string& file, Image image);
    void reportMissing(const std::string& file);
    void loaded(const std::string& file, Image image);

    std::unordered_map<std::string, Ref<Texture>> m_textures;
    std::unordered_map<std::string, std::vector<std::function<void(Ref<Texture>)>>> m_loading;
    std::unordered_set<std::string> m_reported; // missing ones
    std::function<std::string(const std::string&)> m_substitute;
    std::function<bool(const std::string&)> m_isSmooth;
    bool m_purging = false;
};
