/*
 * Reads sprite sheets from property lists and leads the name of a picture to a frame of a sheet or
 * to a whole file. addSheet registers frames with their rectangles but no textures; getRegistered
 * fills those in when a frame is first asked for. getPicture and getFrame may load a sheet on the
 * way, if the redirection names one. Frames of sheets and whole files lie in separate maps, and
 * both hold references that removeUnused has to count. Registered frames point into m_sheets, so
 * the two maps are emptied together.
 */
#include "Engine/Render/Sheet.h"

#include "Engine/Core/Files.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Number.h"

#include <tinyxml2.h>

#include <algorithm>
#include <cmath>
#include <cstring>

using tinyxml2::XMLElement;

Frame::Frame(Ref<Texture> whole) : texture(std::move(whole))
{
    if (!texture) return;
    name = texture->getName();
    size = texture->getSize();
    rect = {0, 0, size.w, size.h};
}

// Needs a texture. A rotated rect of 64 by 48 at (2, 2) fills 48 by 64 pixels of the texture, and
// its upper left pixel (0, 0) lies at x 2 + 48 = 50, y 2: the upper right of the stored area.
Vec2 Frame::toTexture(float fromLeft, float fromTop) const
{
    const Size whole = texture->getSize();
    return {
        (rect.x + (rotated ? rect.h - fromTop : fromLeft)) / whole.w,
        (rect.y + (rotated ? fromLeft : fromTop)) / whole.h};
}

// The value that follows a key in a property list's dictionary.
static const XMLElement* valueOf(const XMLElement* dictionary, const char* key)
{
    if (!dictionary) return nullptr;
    // Only direct children count, so the same key in a nested dictionary is not found.
    for (auto* at = dictionary->FirstChildElement("key"); at; at = at->NextSiblingElement("key"))
        if (at->GetText() && !std::strcmp(at->GetText(), key)) return at->NextSiblingElement();
    return nullptr;
}

// A missing key and an empty value both give "", which the callers take as not given.
static std::string textOf(const XMLElement* dictionary, const char* key)
{
    const XMLElement* value = valueOf(dictionary, key);
    return value && value->GetText() ? value->GetText() : "";
}

// The numbers of "{{2,2},{64,48}}"; false when there are fewer or one is no sensible pixel count.
template <size_t N>
static bool readNumbers(const std::string& text, std::array<float, N>& numbers)
{
    const char* at = text.c_str();
    for (float& number : numbers) {
        // In "{{2,2},{64,48}}" this skips "{{", then ",", then "},{" and so on, so nesting plays
        // no part, only the order of the numbers.
        at += std::strspn(at, "{}, \t\r\n");
        const auto [after, error] = readNumber(at, text.c_str() + text.size(), number);
        if (error != std::errc{} || std::fabs(number) > 65536) return false;
        at = after;
    }
    return true;
}

static bool readFrame(const XMLElement* record, Frame& frame)
{
    std::array<float, 4> rect{};
    if (!readNumbers(textOf(record, "frame"), rect)) return false;
    // Without an offset the rect is centred, and without a source size nothing was trimmed: the
    // picture is as large as the rect.
    std::array<float, 2> offset{}, size{rect[2], rect[3]};
    const std::string offsetText = textOf(record, "offset"), sizeText = textOf(record, "sourceSize");
    if (!offsetText.empty() && !readNumbers(offsetText, offset)) return false;
    if (!sizeText.empty() && !readNumbers(sizeText, size)) return false;
    frame.rect = {rect[0], rect[1], rect[2], rect[3]};
    frame.offset = {offset[0], offset[1]};
    frame.size = {size[0], size[1]};
    // A boolean in a property list is the name of the element, as in <true/>, not its text.
    const XMLElement* rotated = valueOf(record, "rotated");
    frame.rotated = rotated && !std::strcmp(rotated->Name(), "true");
    // The frame has been filled in even when this is false, so the caller must drop it.
    return rect[0] >= 0 && rect[1] >= 0 && rect[2] > 0 && rect[3] > 0 && size[0] > 0 && size[1] > 0;
}

// "ui/a.plist" and "b.png" give "ui/b.png". Without a slash, rfind gives npos, and adding 1 wraps
// it to 0: no folder. An empty name stays empty, since that is how a sheet says it has no alpha
// texture.
static std::string besides(const std::string& sheet, const std::string& file)
{
    return file.empty() ? file : sheet.substr(0, sheet.rfind('/') + 1) + file;
}

bool SheetCache::addSheet(const std::string& file)
{
    if (m_sheets.count(file)) return true;
    // A failed sheet is not read again until removeUnused or forgetChanged empties this set.
    if (m_unreadable.count(file)) return false;
    const std::string text = Files::singleton().readText(file);
    tinyxml2::XMLDocument document;
    const XMLElement* root = nullptr;
    if (!text.empty() && document.Parse(text.data(), text.size()) == tinyxml2::XML_SUCCESS)
        if (const XMLElement* plist = document.FirstChildElement("plist"))
            root = plist->FirstChildElement("dict");
    const XMLElement* frames = valueOf(root, "frames");
    if (!frames) {
        logLine("no sprite sheet: %s", file.c_str());
        m_unreadable.insert(file);
        return false;
    }
    const XMLElement* metadata = valueOf(root, "metadata");
    std::string picture = textOf(metadata, "textureFileName");
    // "ui/icons.plist" has its slash at 2 and its dot at 8, so 5 characters from 3 on are taken:
    // "icons.png". It works without a slash too, as npos wraps around.
    if (picture.empty())
        picture = file.substr(file.rfind('/') + 1, file.rfind('.') - file.rfind('/') - 1) + ".png";
    // The entries below keep the address of this element. An unordered_map doesn't move its
    // elements when it grows, so adding further sheets leaves it valid.
    const Sheet& sheet = m_sheets[file] = {
        besides(file, picture), besides(file, textOf(metadata, "alphaTextureFileName")),
        Files::singleton().getStamp(file)};
    for (auto* key = frames->FirstChildElement("key"); key; key = key->NextSiblingElement("key")) {
        Entry entry{.sheet = &sheet};
        entry.frame.name = key->GetText() ? key->GetText() : "";
        // One bad frame costs only itself. A good one replaces a frame of the same name from an
        // earlier sheet.
        if (!readFrame(key->NextSiblingElement(), entry.frame))
            logLine("%s: bad frame %s", file.c_str(), entry.frame.name.c_str());
        else
            m_frames.insert_or_assign(entry.frame.name, std::move(entry));
    }
    return true;
}

// Null if the name is unknown or its texture can't be had; in the second case the next call tries
// again. A missing alpha texture doesn't make the frame fail.
const Frame* SheetCache::getRegistered(const std::string& name)
{
    const auto found = m_frames.find(name);
    if (found == m_frames.end()) return nullptr;
    auto& [frame, sheet] = found->second;
    if (frame.texture) return &frame;
    frame.texture = TextureCache::singleton().get(sheet->texture);
    if (!frame.texture) return nullptr;
    if (!sheet->alphaTexture.empty()) frame.alphaTexture = TextureCache::singleton().get(sheet->alphaTexture);
    return &frame;
}

// A registered frame wins here and the redirection is asked only after a miss, the reverse of
// getPicture.
const Frame* SheetCache::getFrame(const std::string& name)
{
    if (const Frame* frame = getRegistered(name)) return frame;
    std::string frameName = name;
    const std::string sheet = m_redirect ? m_redirect(name, frameName) : "";
    return sheet.find(".plist") != sheet.npos && addSheet(sheet) ? getRegistered(frameName) : nullptr;
}

const Frame* SheetCache::getFile(const std::string& name)
{
    if (const auto known = m_files.find(name); known != m_files.end()) return &known->second;
    auto texture = TextureCache::singleton().get(name);
    return texture ? &(m_files[name] = Frame(std::move(texture))) : nullptr;
}

const Frame* SheetCache::getPicture(const std::string& name)
{
    if (name.empty()) return nullptr;
    std::string frameName = name;
    const std::string other = m_redirect ? m_redirect(name, frameName) : "";
    if (other.find(".plist") != other.npos) {
        // Looked up before the sheet is added, so a frame that is already registered costs no
        // reading.
        const Frame* frame = getRegistered(frameName);
        if (!frame && addSheet(other)) frame = getRegistered(frameName);
        if (frame) return frame;
    } else if (!other.empty() && Files::singleton().exists(other)) {
        return getFile(name); // it leads there
    }
    // Also reached when the redirection named a sheet without the frame or a file that doesn't
    // exist: the name itself is the last resort.
    if (const Frame* frame = getRegistered(name)) return frame;
    return getFile(name);
}

// A texture is unused when nobody but frames and the texture cache refers to it. With three frames
// and the cache it has 4 references, 3 + 1; a sprite showing it makes 5, and it stays.
void SheetCache::removeUnused()
{
    std::unordered_map<Texture*, int> held; // by frames
    const auto count = [&](const Frame& frame) {
        ++held[frame.texture.get()], ++held[frame.alphaTexture.get()];
    };
    for (const auto& [name, entry] : m_frames)
        count(entry.frame);
    for (const auto& [name, frame] : m_files)
        count(frame);
    const auto isUnused = [&](const Frame& frame) {
        const auto unused = [&](Texture* texture) {
            // The cache may hold no texture of this name or another one, and then it has no
            // reference to count.
            const bool cached = texture && TextureCache::singleton().find(texture->getName()) == texture;
            return !texture || texture->getRefs() == held[texture] + cached;
        };
        return unused(frame.texture.get()) && unused(frame.alphaTexture.get());
    };
    // Were each let go at once, the first of three frames would bring the references to 3 while
    // the sum still says 4, and the other two would keep the texture.
    std::vector<Frame*> unused; // found before the first one lets go
    for (auto& [name, entry] : m_frames)
        if (isUnused(entry.frame)) unused.push_back(&entry.frame);
    for (auto& [name, frame] : m_files)
        if (isUnused(frame)) unused.push_back(&frame);
    for (Frame* frame : unused)
        frame->texture = frame->alphaTexture = {};
    // Frames of sheets stay registered and load again on request; those of files have nothing left
    // worth keeping.
    std::erase_if(m_files, [](const auto& file) { return !file.second.texture; });
    m_unreadable.clear(); // it may have been downloaded meanwhile
}

void SheetCache::forgetChanged()
{
    const bool isAnyOld = std::any_of(m_sheets.begin(), m_sheets.end(), [](const auto& entry) {
        return entry.second.stamp != Files::singleton().getStamp(entry.first);
    });
    if (isAnyOld) m_frames.clear(), m_sheets.clear(); // all: frames of one may have hidden those of another
    // With no sheet changed, the rectangles still hold and only the pictures may be new.
    for (auto& [name, entry] : m_frames)
        entry.frame.texture = entry.frame.alphaTexture = {}; // it is looked for when it is wanted
    m_files.clear();
    m_unreadable.clear();
}
