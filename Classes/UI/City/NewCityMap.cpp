#include "UI/City/NewCityMap.h"

#include "Config/Xml/Castle.h"
#include "UI/Foundation/Layouts/Placeholder.h"

#include <cmath>

static constexpr float kMargin = 256, kLeastMove = 20;
static constexpr int kMostAtOnce = 3, kMostLoading = 5;

NewCityMap::NewCityMap(OffsetScrollView& view) : m_view(view)
{
    if (!initMapWithType(0)) return;
    setContentSize(getBigMapSize());
    const auto& map = CityBigMapXml::singleton();
    m_tileSize = {
        float(map.root.imgSize.width) * map.root.scale, float(map.root.imgSize.height) * map.root.scale};
    addSmallPictures(map.root.MiniPath);
    for (const auto add : {addOutcityWaterEffect, addIncityWaterEffect}) {
        const auto holder = make<Node>();
        addChild(holder, 1); // above all pictures of the ground
        add(*holder);
    }
    scheduleUpdate();
}

NewCityMap::~NewCityMap()
{
    *m_alive = false;
}

// One piece for each tile, so that it can be hidden below it.
void NewCityMap::addSmallPictures(const std::string& whole)
{
    const Ref<Texture> texture = TextureCache::singleton().get(whole);
    if (!texture) return;
    const Size piece{
        float(texture->getWidthPx()) / float(m_pictures.x),
        float(texture->getHeightPx()) / float(m_pictures.y)};
    for (int x = 0; x < m_pictures.x; ++x)
        for (int y = 0; y < m_pictures.y; ++y) {
            auto sprite = make<Sprite>(texture);
            sprite->setTextureRect(
                {float(x) * piece.w, float(m_pictures.y - 1 - y) * piece.h, piece.w, piece.h});
            sprite->setAnchorPoint({});
            sprite->setScale(m_tileSize.w / piece.w, m_tileSize.h / piece.h);
            sprite->setPosition({float(x) * m_tileSize.w, float(y) * m_tileSize.h});
            addChild(sprite);
            m_tiles[{x, y}].small = sprite;
        }
}

Vec2 NewCityMap::getCentre() const
{
    const Size view = m_view.getContentSize();
    return (Vec2{view.w / 2, view.h / 2} - m_view.getOffset()) * (1 / m_view.getZoom());
}

GridPoint NewCityMap::getFirst() const
{
    const Vec2 at = m_view.getOffset() * (-1 / m_view.getZoom());
    return {
        int(std::floor((at.x - kMargin) / m_tileSize.w)), int(std::floor((at.y - kMargin) / m_tileSize.h))};
}

GridPoint NewCityMap::getEnd() const
{
    const Size view = m_view.getContentSize();
    const Vec2 at = (Vec2{view.w, view.h} - m_view.getOffset()) * (1 / m_view.getZoom());
    return {int(std::ceil((at.x + kMargin) / m_tileSize.w)), int(std::ceil((at.y + kMargin) / m_tileSize.h))};
}

bool NewCityMap::isWanted(GridPoint tile) const
{
    const GridPoint first = getFirst(), end = getEnd();
    return tile.x >= first.x && tile.y >= first.y && tile.x < end.x && tile.y < end.y;
}

void NewCityMap::doMoveMap()
{
    const Vec2 centre = getCentre();
    if (m_tiles.empty() || (centre.distance(m_lastCentre) < kLeastMove && m_lastZoom == m_view.getZoom()))
        return;
    m_lastCentre = centre;
    m_lastZoom = m_view.getZoom();
    m_pending.clear();
    for (const auto& [at, tile] : m_tiles)
        if (!tile.isAsked && isWanted(at)) m_pending.push_back(at);
    const auto distance = [&](GridPoint at) {
        return Vec2{(float(at.x) + 0.5f) * m_tileSize.w, (float(at.y) + 0.5f) * m_tileSize.h}.distance(
            centre);
    };
    std::ranges::sort(m_pending, [&](auto a, auto b) { return distance(a) > distance(b); });
}

void NewCityMap::update(float)
{
    for (int i = 0; i < kMostAtOnce && !m_pending.empty(); ++i) {
        if (TextureCache::singleton().getLoading() > kMostLoading) return;
        ask(m_pending.back());
        m_pending.pop_back();
    }
}

void NewCityMap::ask(GridPoint at)
{
    const auto* row = CityBigMapXml::singleton().getCellByKey(at.y);
    if (!row) return;
    m_tiles[at].isAsked = true;
    TextureCache::singleton().load(
        numbered(row->ImgNamePath.c_str(), row->StartIdx + at.x),
        [this, at, alive = m_alive](const Ref<Texture>& texture) {
            if (*alive && texture) show(at, texture);
        });
}

void NewCityMap::show(GridPoint at, Ref<Texture> texture)
{
    Tile& tile = m_tiles[at];
    const Size size = texture->getSize();
    tile.large = make<Sprite>(std::move(texture));
    tile.large->setAnchorPoint({});
    tile.large->setScale(m_tileSize.w / size.w, m_tileSize.h / size.h);
    tile.large->setPosition({float(at.x) * m_tileSize.w, float(at.y) * m_tileSize.h});
    addChild(tile.large);
    if (tile.small) tile.small->setVisible(false);
    dropFarTiles();
}

// Those in view stay; behind them as many as fill it once more.
void NewCityMap::dropFarTiles()
{
    const GridPoint first = getFirst(), end = getEnd();
    const size_t most = size_t((end.x - first.x) * (end.y - first.y)) * 2;
    std::vector<Tile*> far;
    size_t shown = 0;
    for (auto& [at, tile] : m_tiles) {
        shown += tile.large != nullptr;
        if (tile.large && !isWanted(at)) far.push_back(&tile);
    }
    if (shown <= most) return;
    for (Tile* tile : far) {
        tile->large->removeFromParent();
        tile->large = nullptr;
        tile->isAsked = false;
        if (tile->small) tile->small->setVisible(true);
    }
    TextureCache::singleton().purgeUnused();
}
