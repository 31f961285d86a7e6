#pragma once
#include "Engine/Render/Texture.h"

// One picture within a texture. Its size is that of the whole picture; `rect` holds what was not trimmed away.
struct Frame {
    std::string name;
    Ref<Texture> texture, alphaTexture;
    Rect rect;            // in the texture, in pixels with the origin at the upper left, before turning
    Vec2 offset;          // of the centre of `rect` from the picture's centre, y upwards
    Size size;            // of the whole picture
    bool rotated = false; // stored turned clockwise by 90 degrees
    Frame() = default;
    explicit Frame(Ref<Texture> whole);                  // none: an empty frame
    Vec2 toTexture(float fromLeft, float fromTop) const; // from a pixel of `rect`; 0 to 1
};

// Sprite sheets (".plist") and their frames by name. Frames are registered without loading the texture. A frame
// that is handed out stands until the end of the game frame.
class SheetCache final : public Single<SheetCache> {
public:
    bool addSheet(const std::string& file);         // false: unreadable
    const Frame* getFrame(const std::string& name); // loads its texture; null: unknown
    void removeUnused();  // lets go of textures that only frames hold; with TextureCache::purgeUnused
    void forgetChanged(); // with TextureCache::forgetChanged

    // Where a picture's name leads: a file or a frame of a sheet, after the game's redirection. Every request for a
    // picture goes through here. Null: there is none.
    const Frame* getPicture(const std::string& name);
    // Asked for every picture: an answer with ".plist" names its sheet (`frameName` may be changed), any other one
    // the file to take instead, an empty one the name itself.
    using Redirection = std::function<std::string(const std::string& name, std::string& frameName)>;
    void setRedirection(Redirection redirect) { m_redirect = std::move(redirect); }
    const Redirection& getRedirection() const { return m_redirect; }

private:
    struct Sheet {
        std::string texture, alphaTexture; // files
        std::string stamp;                 // of its own file, as it was read
    };
    struct Entry {
        Frame frame;
        const Sheet* sheet = nullptr;
    };
    const Frame* getFile(const std::string& name);
    const Frame* getRegistered(const std::string& name);
    std::unordered_map<std::string, Entry> m_frames;
    std::unordered_map<std::string, Frame> m_files;
    std::unordered_map<std::string, Sheet> m_sheets;
    std::unordered_set<std::string> m_unreadable; // sheets that were tried and logged
    Redirection m_redirect;
};
