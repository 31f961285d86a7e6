#pragma once
#include "Engine/Core/Geometry.h"
#include "Engine/Core/Object.h"
#include "Engine/Core/Single.h"

#include <cstdint>
#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

// Decoded pixels, four bytes each, the upper row first. Made on any thread.
struct Image {
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;
    explicit operator bool() const { return width > 0; }
    // From any format that SDL2_image knows. An SVG is drawn at `svgScale`. Empty: not a picture.
    static Image decode(const std::vector<uint8_t>& file, float svgScale = 1);
};

// A picture on the graphics card. Its size stands without GL, too; it comes back by itself after a lost context.
class Texture final : public Object {
public:
    explicit Texture(Image image, std::string name = {});
    ~Texture() override;
    Size getSize() const { return m_size; } // in design units
    int getWidthPx() const { return m_image.width; }
    int getHeightPx() const { return m_image.height; }
    const std::string& getName() const { return m_name; }
    void setFilter(bool smooth);
    void setRepeat(bool x, bool y); // the picture is scaled to power-of-two sizes when it must be
    void update(const Rect& px, const uint8_t* pixels); // part of it, for atlases that grow
    unsigned getGlName(); // uploads it when it is not there yet; 0 without a context
    void contextLost() { m_glName = 0; }

private:
    Image m_image; // kept: contexts get lost
    std::string m_name;
    Size m_size;
    unsigned m_glName = 0;
    bool m_smooth = true, m_repeatX = false, m_repeatY = false;
};

// Textures by file name. A missing or unreadable picture is one log line and null.
class TextureCache final : public Single<TextureCache> {
public:
    Ref<Texture> get(const std::string& file); // loads it now when it is not there
    Ref<Texture> find(const std::string& file) const;
    Ref<Texture> add(const std::string& name, const std::vector<uint8_t>& file); // decoded bytes under a name
    void load(
        const std::string& file, std::function<void(Ref<Texture>)> loaded); // on a worker; null on failure
    int getLoading() const { return m_loading; }
    void purgeUnused(); // carried out after the release pool was drained, at most once a frame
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
    std::unordered_map<std::string, Ref<Texture>> m_textures;
    std::function<std::string(const std::string&)> m_substitute;
    std::function<bool(const std::string&)> m_isSmooth;
    int m_loading = 0;
};
