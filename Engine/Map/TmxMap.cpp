#include "Engine/Map/TmxMap.h"

#include "Engine/Core/Files.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Number.h"

#include <tinyxml2.h>
#include <zlib.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>

using tinyxml2::XMLElement;

static constexpr int kLargestSide = 8192; // tiles
static constexpr int kLargestId = 1 << 24, kLargestPx = 65536;

Rect TmxMap::Tileset::getPx(int id) const
{
    const float step = tileSize.w + float(spacing);
    const int columns =
        step > 0 ? std::max(1, int((imageSize.w - float(2 * margin) + float(spacing)) / step)) : 1;
    const int index = std::max(0, id - firstId);
    return {
        float(margin) + float(index % columns) * step,
        float(margin) + float(index / columns) * (tileSize.h + float(spacing)), tileSize.w, tileSize.h};
}

namespace {

std::string text(const XMLElement& element, const char* name)
{
    const char* value = element.Attribute(name);
    return value ? value : "";
}

TmxMap::Properties properties(const XMLElement& owner)
{
    TmxMap::Properties all;
    if (const auto* list = owner.FirstChildElement("properties"))
        for (auto* p = list->FirstChildElement("property"); p; p = p->NextSiblingElement("property"))
            all[text(*p, "name")] = p->Attribute("value") ? p->Attribute("value")
                : p->GetText()                            ? p->GetText()
                                                          : "";
    return all;
}

int idOf(const XMLElement& element, const char* name, int fallback = 0)
{
    return std::clamp(element.IntAttribute(name, fallback), 0, kLargestId);
}

bool isLength(float px)
{
    return px > 0 && px <= float(kLargestPx);
}

float lengthOf(const XMLElement& element, const char* name) // may be negative
{
    const float px = element.FloatAttribute(name);
    return std::abs(px) <= 1e6f ? px : 0;
}

std::vector<TmxMap::Step> animation(const XMLElement& tile, int firstId)
{
    std::vector<TmxMap::Step> steps;
    if (const auto* list = tile.FirstChildElement("animation"))
        for (auto* frame = list->FirstChildElement("frame"); frame;
             frame = frame->NextSiblingElement("frame"))
            if (const int milliseconds = frame->IntAttribute("duration"); milliseconds > 0)
                steps.push_back({firstId + idOf(*frame, "tileid"), float(milliseconds) / 1000});
    return steps;
}

bool decodeBase64(const char* from, std::vector<uint8_t>& out)
{
    uint32_t bits = 0;
    int count = 0;
    for (; *from && *from != '='; ++from) {
        const char c = *from;
        int value = -1;
        if (c >= 'A' && c <= 'Z') value = c - 'A';
        if (c >= 'a' && c <= 'z') value = c - 'a' + 26;
        if (c >= '0' && c <= '9') value = c - '0' + 52;
        if (c == '+') value = 62;
        if (c == '/') value = 63;
        if (value < 0 && !std::strchr(" \n\r\t", c)) return false;
        if (value < 0) continue;
        bits = bits << 6 | uint32_t(value);
        if ((count += 6) >= 8) out.push_back(uint8_t(bits >> (count -= 8)));
    }
    return true;
}

// `out` has the size that must come
bool inflateTo(const std::vector<uint8_t>& from, std::vector<uint8_t>& out)
{
    z_stream stream{};
    stream.next_in = const_cast<uint8_t*>(from.data());
    stream.avail_in = uInt(from.size());
    stream.next_out = out.data();
    stream.avail_out = uInt(out.size());
    if (inflateInit2(&stream, 15 + 32) != Z_OK) return false; // zlib or gzip
    const int result = inflate(&stream, Z_FINISH);
    inflateEnd(&stream);
    return result == Z_STREAM_END && stream.avail_out == 0;
}

// The ids of the file as 32-bit numbers; the three highest bits turn the tile.
const char* toWord(uint32_t id, TmxMap::Tile& word)
{
    const uint32_t plain = id & 0x1fffffff;
    if (plain > TmxMap::kId) return "a tile's id is above 4095";
    word = TmxMap::Tile(plain | (id >> 31 & 1) << 15 | (id >> 30 & 1) << 14 | (id >> 29 & 1) << 13);
    return nullptr;
}

const char* readCommaSeparated(const char* from, std::vector<TmxMap::Tile>& tiles)
{
    const char* end = from + std::strlen(from);
    for (auto& tile : tiles) {
        while (from != end && (std::strchr(" \n\r\t,", *from)))
            ++from;
        uint32_t id = 0;
        const auto result = std::from_chars(from, end, id);
        if (result.ec != std::errc{}) return "a layer has too few tiles";
        if (const char* problem = toWord(id, tile)) return problem;
        from = result.ptr;
    }
    return nullptr;
}

const char* readTiles(const XMLElement& layer, std::vector<TmxMap::Tile>& tiles)
{
    const auto* data = layer.FirstChildElement("data");
    if (!data || !data->GetText()) return "a layer has no tiles";
    const std::string encoding = text(*data, "encoding"), compression = text(*data, "compression");
    if (encoding == "csv") return readCommaSeparated(data->GetText(), tiles);
    std::vector<uint8_t> bytes, ids(tiles.size() * 4);
    if (encoding != "base64" || !decodeBase64(data->GetText(), bytes)) return "unknown encoding of tiles";
    if (compression.empty() ? bytes.size() != ids.size() : !inflateTo(bytes, ids))
        return "a layer's tiles are cut off";
    if (compression.empty()) ids.swap(bytes);
    for (size_t i = 0; i < tiles.size(); ++i) {
        const uint8_t* b = &ids[i * 4];
        const uint32_t id = b[0] | uint32_t(b[1]) << 8 | uint32_t(b[2]) << 16 | uint32_t(b[3]) << 24;
        if (const char* problem = toWord(id, tiles[i])) return problem;
    }
    return nullptr;
}

bool isSide(int tiles)
{
    return tiles > 0 && tiles <= kLargestSide;
}

const char* readLayer(const XMLElement& from, TmxMap::Layer& layer)
{
    layer.name = text(from, "name");
    layer.width = from.IntAttribute("width");
    layer.height = from.IntAttribute("height");
    if (!isSide(layer.width) || !isSide(layer.height)) return "a layer's size is out of range";
    layer.visible = from.IntAttribute("visible", 1) != 0;
    layer.opacity = uint8_t(std::clamp(from.FloatAttribute("opacity", 1), 0.f, 1.f) * 255);
    layer.offset = {lengthOf(from, "x"), lengthOf(from, "y")};
    layer.properties = properties(from);
    layer.tiles.resize(size_t(layer.width) * size_t(layer.height));
    return readTiles(from, layer.tiles);
}

const char* readTileset(const XMLElement& from, const std::string& folder, TmxMap& map)
{
    const auto* image = from.FirstChildElement("image");
    if (!image) return "a tileset needs a picture in the same file";
    TmxMap::Tileset set{.name = text(from, "name")};
    set.image = folder + text(*image, "source");
    if (image->Attribute("source2")) set.image2 = folder + text(*image, "source2");
    set.deferred = from.BoolAttribute("deferred");
    set.firstId = std::max(1, idOf(from, "firstgid", 1));
    set.spacing = from.IntAttribute("spacing");
    set.margin = from.IntAttribute("margin");
    set.tileSize = {from.FloatAttribute("tilewidth"), from.FloatAttribute("tileheight")};
    set.imageSize = {image->FloatAttribute("width"), image->FloatAttribute("height")};
    const auto isGap = [](int px) { return px >= 0 && px <= kLargestPx; };
    if (!isLength(set.tileSize.w) || !isLength(set.tileSize.h) || !isGap(set.spacing) || !isGap(set.margin))
        return "a tileset's size is wrong";
    if (!isLength(set.imageSize.w)) set.imageSize = {};
    for (auto* tile = from.FirstChildElement("tile"); tile; tile = tile->NextSiblingElement("tile")) {
        const int id = set.firstId + idOf(*tile, "id");
        if (auto own = properties(*tile); !own.empty()) map.tileProperties[id] = std::move(own);
        if (auto steps = animation(*tile, set.firstId); !steps.empty()) map.animations[id] = std::move(steps);
    }
    map.tilesets.push_back(std::move(set));
    return nullptr;
}

TmxMap::ObjectGroup readGroup(const XMLElement& from)
{
    TmxMap::ObjectGroup group{.name = text(from, "name")};
    group.offset = {lengthOf(from, "offsetx"), lengthOf(from, "offsety")};
    group.properties = properties(from);
    for (auto* o = from.FirstChildElement("object"); o; o = o->NextSiblingElement("object")) {
        TmxMap::Object object{.name = text(*o, "name"), .type = text(*o, "type")};
        object.id = o->IntAttribute("id");
        object.tile = o->IntAttribute("gid");
        object.box = {lengthOf(*o, "x"), lengthOf(*o, "y"), lengthOf(*o, "width"), lengthOf(*o, "height")};
        object.properties = properties(*o);
        for (const char* kind : {"polygon", "polyline"})
            if (const auto* line = o->FirstChildElement(kind)) {
                const std::string points = text(*line, "points");
                const char *at = points.c_str(), *end = at + points.size();
                for (Vec2 point; at < end;) {
                    const auto x = readNumber(at, end, point.x);
                    if (x.ec != std::errc{} || x.ptr == end || *x.ptr != ',') break;
                    const auto y = readNumber(x.ptr + 1, end, point.y);
                    if (y.ec != std::errc{}) break;
                    object.points.push_back(point);
                    at = y.ptr + 1;
                }
            }
        group.objects.push_back(std::move(object));
    }
    return group;
}

const char* readMap(const XMLElement& root, const std::string& folder, TmxMap& map)
{
    const std::string orientation = text(root, "orientation");
    map.orientation = orientation == "isometric" ? TmxMap::Orientation::Isometric
        : orientation == "hexagonal"             ? TmxMap::Orientation::Hexagonal
                                                 : TmxMap::Orientation::Orthogonal;
    map.width = root.IntAttribute("width");
    map.height = root.IntAttribute("height");
    map.tileSize = {root.FloatAttribute("tilewidth"), root.FloatAttribute("tileheight")};
    if (!isSide(map.width) || !isSide(map.height) || !isLength(map.tileSize.w) || !isLength(map.tileSize.h))
        return "the map's size is out of range";
    map.properties = properties(root);
    for (auto* e = root.FirstChildElement(); e; e = e->NextSiblingElement()) {
        const char* problem = nullptr;
        if (!std::strcmp(e->Name(), "tileset")) problem = readTileset(*e, folder, map);
        if (!std::strcmp(e->Name(), "layer")) problem = readLayer(*e, map.layers.emplace_back());
        if (!std::strcmp(e->Name(), "objectgroup")) map.groups.push_back(readGroup(*e));
        if (problem) return problem;
    }
    return nullptr;
}

} // namespace

Mat4 TmxMap::getTileToNode() const
{
    const float w = tileSize.w, h = tileSize.h, top = float(height - 1) * h;
    switch (orientation) {
    case Orientation::Orthogonal: return {{w, 0, 0, 0, 0, -h, 0, 0, 0, 0, 1, 0, 0, top, 0, 1}};
    case Orientation::Isometric: break;
    case Orientation::Hexagonal:
        return {{h * 0.8660254f, -h / 2, 0, 0, 0, -h, 0, 0, 0, 0, 1, 0, 0, top, 0, 1}};
    }
    const float left = float(width - 1) * w / 2;
    return {{w / 2, -h / 2, 0, 0, -w / 2, -h / 2, 0, 0, 0, 0, 1, 0, left, top, 0, 1}};
}

std::shared_ptr<TmxMap> TmxMap::parse(
    const std::string& text, const std::string& folder, std::string& problem)
{
    tinyxml2::XMLDocument document;
    document.Parse(text.data(), text.size());
    const auto* root = document.FirstChildElement("map");
    auto map = std::make_shared<TmxMap>();
    const char* why = document.Error() ? document.ErrorName()
        : root                         ? readMap(*root, folder, *map)
                                       : "it is no map";
    if (why) problem = why;
    return why ? nullptr : map;
}

std::shared_ptr<TmxMap> TmxMap::load(const std::string& file)
{
    std::string problem = "missing";
    const std::string text = Files::singleton().readText(file);
    auto map = text.empty() ? nullptr : parse(text, file.substr(0, file.rfind('/') + 1), problem);
    if (!map) logLine("%s: %s", file.c_str(), problem.c_str());
    return map;
}
