#pragma once
#include "Engine/Core/Object.h"
#include "Engine/Core/Single.h"
#include "Engine/Render/Image.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

// A picture on the graphics card. Its size stands without GL, too; it comes back by itself after a lost context.
class Texture final : public Object {
public:
    // Makes the pixels again, on any thread. With a source they need not be kept.
    using Source = std::function<Image(float scale)>;
    explicit Texture(Image image, std::string name = {}, Source source = {});
    ~Texture() override;
    Size getSize() const { return m_size; } // in design units
    int getWidthPx() const { return m_image.width; }
    int getHeightPx() const { return m_image.height; }
    const std::string& getName() const { return m_name; }
    void setFilter(bool smooth);
    void setRepeat(bool x, bool y); // the picture is scaled to power-of-two sizes when it must be
    // Whether it keeps smaller copies to be shown small, as drawings do. A nine-slice does without: its middle may be
    // squeezed in one direction only.
    void setLevels(bool on);
    void update(const Rect& px, const uint8_t* pixels); // part of it, for atlases that grow
    unsigned getGlName(); // uploads it when it is not there yet; 0 without a context
    // Makes the pixels of those that are to be uploaded, on all cores: a new screen has a hundred pictures at once.
    static void makePixels(std::vector<Texture*> textures);

    // For those who draw it: how much larger than its size it appears, squared. A drawing that would get blurred is
    // soon drawn anew.
    void shownAt(float scaleSquared)
    {
        if (scaleSquared > m_sharpUpTo) drawAgain(std::sqrt(scaleSquared));
    }
    void drawAgain(float zoom = 0); // for this size at least; also when the view's scale has changed

private:
    friend class TextureCache;
    void replace(Image image);
    void upload();
    void makePixels();
    bool isUploaded() const;
    bool hasLevels() const;
    void forgetGlName();
    Image m_image;               // without its pixels when there is a source
    std::string m_name, m_stamp; // of the file, as it was read
    Source m_source;
    Size m_size;
    float m_sharpUpTo, m_zoom = 1;
    unsigned m_glName = 0, m_context = 0;
    bool m_smooth = true, m_repeatX = false, m_repeatY = false, m_isSetUp = false;
    std::optional<bool> m_hasLevels; // unless told: drawings have them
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
    // After files came or went: the next request reads what has changed. Who shows an old picture keeps it.
    void forgetChanged();
    void drawAgain(Texture& texture, float scale); // on a worker; it is replaced when that is done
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
    struct Workers;
    Ref<Texture> keep(const std::string& file, Image image);
    Ref<Texture> getSubstitute(const std::string& file); // for a missing one, which is logged
    void loaded(const std::string& file, const Ref<Texture>& texture);
    void drawn(unsigned job, Image image);

    std::unordered_map<std::string, Ref<Texture>> m_textures;
    std::unordered_map<std::string, std::vector<std::function<void(Ref<Texture>)>>> m_loading;
    std::unordered_set<std::string> m_reported; // missing ones
    std::function<std::string(const std::string&)> m_substitute;
    std::function<bool(const std::string&)> m_isSmooth;
    std::unordered_map<unsigned, Ref<Texture>> m_drawing; // by job
    std::unique_ptr<Workers> m_workers;                   // from the first use on
    float m_scale = 0;                                    // of the view, for drawings
    bool m_purging = false;
};
