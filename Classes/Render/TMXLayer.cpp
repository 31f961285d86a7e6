/*
 * Shows the part of a tile layer that is in view, by splitting it into blocks, which are child
 * nodes and draw themselves. A visit works out the visible area in the layer's coordinates; if
 * that has changed or something is dirty, it finds the range of tiles anew, makes missing blocks
 * and shows, hides or drops the others before the children are visited. Tile words live in the
 * shared map, except that a tile handed out as a sprite moves its word to m_tileSprites. Changing
 * a single word in the map marks the block that holds it.
 */
#include "Render/TMXLayer.h"

#include "Base/LookUp.h"
#include "Base/SSString.h"
#include "Engine/App/View.h"
#include "Engine/Map/Ground.h"
#include "Engine/Render/ProgramState.h"
#include "Render/TMXBlock.h"
#include "Render/TMXTiledMap.h"

#include <algorithm>
#include <cmath>

namespace vellow {

static constexpr size_t kManyBlocks = 5;   // from then on those out of view go
static constexpr int kSpriteZ = 1'000'000; // above all blocks

TMXLayer::TMXLayer(std::shared_ptr<TmxMap> map, TmxMap::Layer& info, int blockDepth, bool use3DMap)
    : m_map(std::move(map)),
      m_info(info),
      m_blockDepth(blockDepth),
      m_use3DMap(use3DMap)
{
    // The order matters: pictures and animations depend on the tileset, and readVertexZ looks at
    // the program state that loadPictures has set.
    findTileset();
    loadPictures();
    setCascadeOpacity(true);
    setCascadeColor(true);
    setOpacity(info.opacity);
    calculateBlockSize();
    prepareTransform();
    prepareAnimations();
    readVertexZ();
}

// The last one that has a tile of the layer.
void TMXLayer::findTileset()
{
    const auto& tiles = m_info.tiles;
    int highest = 0;
    for (const Tile tile : tiles)
        highest = std::max(highest, tile & TmxMap::kId);
    for (const auto& tileset : m_map->tilesets)
        if (highest > 0 && highest >= tileset.firstId) m_tileset = tileset;
}

void TMXLayer::loadPictures()
{
    const auto load = [this](const std::string& file, Ref<Texture>& texture) {
        if (file.empty()) return;
        if (!m_tileset.deferred) {
            const Frame* frame = SheetCache::singleton().getPicture(file);
            if (!frame) return;
            texture = frame->texture;
            // Only the first picture sets the origin and brings the sheet's alpha texture along;
            // the second one replaces just its own texture.
            if (&texture == &m_texture) {
                m_texture2 = frame->alphaTexture;
                m_pictureOrigin = {frame->rect.x, frame->rect.y};
            }
            return;
        }
        // The callback writes to a member through a reference, so it holds the layer until the
        // picture has come. Filter and levels are applied again, since calls made in the meantime
        // found no texture.
        const Ref<TMXLayer> alive(this);
        TextureCache::singleton().load(file, [alive, &texture](Ref<Texture> loaded) {
            texture = std::move(loaded);
            alive->setSmooth(alive->m_isSmooth);
            if (alive->m_hasLevels) alive->setMipMap();
            alive->changed();
        });
    };
    load(m_tileset.image, m_texture);
    load(m_tileset.image2, m_texture2);
    const ProgramCache& programs = ProgramCache::singleton();
    // The file name counts too, because a deferred second picture has no texture yet when the
    // program is chosen.
    const bool hasAlpha = m_texture2 || !m_tileset.image2.empty();
    setProgramState(hasAlpha ? &programs.getStandardAlphaTwin() : &programs.getStandard());
    setAntiAlias();
}

void TMXLayer::prepareTransform()
{
    const float w = m_map->tileSize.w, h = m_map->tileSize.h;
    const Vec2 offset = m_info.offset;
    if (m_map->orientation == TmxMap::Orientation::Orthogonal) setPosition({offset.x * w, -offset.y * h});
    // Offsets are in tiles and run along the map's axes: with tiles of 64 by 32, an offset of (2,
    // 1) gives x = 32 * 1 = 32 and y = -16 * 3 = -48.
    if (m_map->orientation == TmxMap::Orientation::Isometric)
        setPosition({w / 2 * (offset.x - offset.y), -h / 2 * (offset.x + offset.y)});
    m_tileToNode = m_map->getTileToNode(); // layers are as large as their map
    m_nodeToTile = m_tileToNode.inverted();
    setContentSize({float(m_info.width) * w, float(m_info.height) * h});
}

void TMXLayer::prepareAnimations()
{
    for (const auto& [id, steps] : m_map->animations)
        if (id >= m_tileset.firstId && id <= TmxMap::kId)
            m_animations.push_back({id, &steps, 0, steps[0].seconds});
    if (m_animations.empty()) return;
    // The table has an entry for each possible id, so addTile can index it with no check. Ids that
    // are not animated stand for themselves.
    for (int id = 0; id <= TmxMap::kId; ++id)
        m_shownIds.push_back(Tile(id));
    for (const Animation& animation : m_animations)
        m_shownIds[size_t(animation.id)] = Tile((*animation.steps)[0].id);
}

void TMXLayer::onEnter()
{
    Node::onEnter();
    if (!m_animations.empty()) scheduleUpdate();
}

void TMXLayer::update(float seconds)
{
    bool hasChanged = false;
    for (Animation& animation : m_animations) {
        const auto& steps = *animation.steps;
        // Time left over is carried on, and a long frame can pass several steps: with 0.1 left,
        // steps of 0.2 and 0.35 gone by, left runs from -0.25 over -0.05 to 0.15, two steps on.
        for (animation.left -= seconds; animation.left <= 0; hasChanged = true)
            animation.left += steps[animation.step = (animation.step + 1) % steps.size()].seconds;
        m_shownIds[size_t(animation.id)] = Tile(steps[animation.step].id);
    }
    if (!hasChanged) return;
    for (TMXBlock* block : m_blocks)
        block->diryCullRect();
    // The flag is set again by the next visit, so a layer that is not being visited calls
    // changed() at most once.
    if (std::exchange(m_isShown, false)) changed();
}

void TMXLayer::readVertexZ()
{
    const std::string z = getProperty("cc_vertexz");
    m_automaticZ = z == "automatic";
    if (!m_automaticZ) {
        m_vertexZ = SSString::toFloat(z);
        return;
    }
    const ProgramCache& programs = ProgramCache::singleton();
    Program* program = programs.get(ProgramCache::kAlphaTest);
    // The replacement has to keep the second texture for alpha if the program chosen before used
    // one.
    if (getProgramState()->getProgram()->hasAlphaTexture()) program = programs.getAlphaTwin(*program);
    const auto state = make<ProgramState>(program);
    state->setUniform("u_alphaThreshold", SSString::toFloat(getProperty("cc_alpha_func")));
    setProgramState(state);
}

float TMXLayer::vertexZAt(int x, int y) const
{
    if (!m_automaticZ) return m_vertexZ;
    switch (m_map->orientation) {
    // Lower rows get greater values, all below 0: with 10 rows, row 0 gives -10 and row 9 gives
    // -1. An isometric map of 10 by 10 runs from -20 to -2.
    case TmxMap::Orientation::Orthogonal: return float(y - m_info.height);
    case TmxMap::Orientation::Isometric: return float(x + y - m_info.width - m_info.height);
    case TmxMap::Orientation::Hexagonal: break;
    }
    return 0;
}

std::string TMXLayer::getProperty(const std::string& name) const
{
    return lookUp(m_info.properties, name, "");
}

// Single tiles

int TMXLayer::indexOf(int x, int y) const
{
    return x >= 0 && x < m_info.width && y >= 0 && y < m_info.height ? x + y * m_info.width : -1;
}

Vec2 TMXLayer::getPositionAt(int x, int y) const
{
    return m_tileToNode.transform(Vec2{float(x), float(y)});
}

int TMXLayer::getTileGIDAt(int x, int y, Tile* flips) const
{
    const int index = indexOf(x, y);
    if (index < 0) return 0;
    // The sprite's word comes first, as the map holds 0 for a tile that a sprite has taken.
    // Outside the layer, flips is left untouched.
    const auto* taken = lookUp(m_tileSprites, index);
    const Tile tile = taken ? taken->tile : m_info.tiles[size_t(index)];
    constexpr Tile kept = TmxMap::kId | TmxMap::kHidden;
    if (flips) *flips = tile & Tile(~kept);
    return tile & kept;
}

Frame TMXLayer::frameOf(Tile tile) const
{
    Frame frame(m_texture);
    frame.alphaTexture = m_texture2;
    frame.rect = m_tileset.getPx(tile & TmxMap::kId);
    frame.rect.x += m_pictureOrigin.x;
    frame.rect.y += m_pictureOrigin.y;
    frame.size = {frame.rect.w, frame.rect.h};
    return frame;
}

static void show(Sprite& sprite, const Frame& frame, TmxMap::Tile tile)
{
    sprite.setFrame(frame);
    const bool flipX = tile & TmxMap::kHorizontal, flipY = tile & TmxMap::kVertical;
    const bool turns = tile & TmxMap::kDiagonal; // a quarter clockwise and mirrored
    sprite.setRotation(turns ? 90.f : 0.f);
    // The diagonal bit swaps columns and rows, which equals a flip from top to bottom followed by
    // the quarter turn. The turn exchanges the axes, so the vertical bit becomes the sprite's
    // horizontal flip, and the horizontal bit cancels the flip that the swap needs. This must
    // match the corners that TMXBlock::addTile computes.
    sprite.setFlip(turns ? flipY : flipX, turns ? !flipX : flipY);
}

Sprite* TMXLayer::getTileAt(int x, int y)
{
    const int index = indexOf(x, y);
    if (index < 0) return nullptr;
    if (const auto* taken = lookUp(m_tileSprites, index)) return taken->sprite.get();
    Tile& tile = m_info.tiles[size_t(index)];
    if (!(tile & TmxMap::kId)) return nullptr;
    auto sprite = make<Sprite>();
    show(*sprite, frameOf(tile), tile);
    const Size size = sprite->getContentSize(); // it turns about its middle
    sprite->setPosition(getPositionAt(x, y) + Vec2{size.w / 2, size.h / 2});
    sprite->setPositionZ(vertexZAt(x, y));
    addChild(sprite, kSpriteZ + index);
    // The word is saved before it is zeroed, since tile refers into the map itself. The 0 keeps
    // the block from drawing the tile a second time, and a later call finds the same sprite here.
    m_tileSprites[index] = {sprite, tile};
    tile = 0;
    dirtyBlockAt(index);
    return sprite.get();
}

void TMXLayer::setTileGID(int id, int x, int y, Tile flips)
{
    const int index = indexOf(x, y);
    if (index < 0 || id < 0 || id > TmxMap::kId) return;
    const int hidden = getTileGIDAt(x, y) & TmxMap::kHidden; // until it is shown again
    // The id and hidden bits are masked out of flips, so a caller cannot alter them that way. Id 0
    // clears the whole word, the hidden mark included.
    const Tile tile = id ? Tile(id | hidden | (flips & ~(TmxMap::kId | TmxMap::kHidden))) : Tile(0);
    auto* taken = lookUp(m_tileSprites, index);
    // A tile with a sprite changes in the sprite alone; the map's word stays 0, and no block needs
    // a rebuild.
    if (taken && tile) {
        taken->tile = tile;
        show(*taken->sprite, frameOf(tile), tile);
        return;
    }
    // Reached with a sprite only when the tile is removed, so the sprite goes and 0 is written
    // below.
    if (taken) {
        taken->sprite->removeFromParent();
        m_tileSprites.erase(index);
    }
    m_info.tiles[size_t(index)] = tile;
    dirtyBlockAt(index);
}

void TMXLayer::dirtyBlockAt(int index)
{
    const int x = index % m_info.width, y = index / m_info.width;
    for (TMXBlock* block : m_blocks)
        if (block->getIndexInBlock(x, y) >= 0) block->diryCullRect();
    changed();
}

bool TMXLayer::setTileVisible(int index, bool visible)
{
    if (index < 0 || size_t(index) >= m_info.tiles.size()) return false;
    Tile& tile = m_info.tiles[size_t(index)];
    // A word without an id cannot be hidden or shown. That includes a tile taken by a sprite,
    // whose word in the map is 0.
    if (!(tile & TmxMap::kId) || (visible && !(tile & TmxMap::kHidden))) return false;
    tile = visible ? Tile(tile & ~TmxMap::kHidden) : Tile(tile | TmxMap::kHidden);
    dirtyBlockAt(index);
    return true;
}

bool TMXLayer::getTileVisible(int index) const
{
    return index < 0 || size_t(index) >= m_info.tiles.size() ||
        !(m_info.tiles[size_t(index)] & TmxMap::kHidden);
}

void TMXLayer::clearTileVisibleMap()
{
    for (Tile& tile : m_info.tiles)
        tile &= Tile(~TmxMap::kHidden);
    // The next visit then marks the blocks in view; hidden ones were marked when they were hidden.
    m_quadsDirty = true;
    changed();
}

// Pictures

void TMXLayer::setUseTileClipp(bool use)
{
    if (std::exchange(m_useTileClip, use) == use) return;
    m_quadsDirty = true;
    changed();
}

void TMXLayer::setMipMap()
{
    // Remembered so that a picture still loading gets its levels on arrival.
    m_hasLevels = true;
    for (const auto& texture : {m_texture, m_texture2})
        if (texture) texture->setLevels(true);
}

void TMXLayer::setSmooth(bool smooth)
{
    m_isSmooth = smooth;
    for (const auto& texture : {m_texture, m_texture2})
        if (texture) texture->setFilter(smooth);
}

// Blocks

void TMXLayer::calculateBlockSize()
{
    // A width of 100 at depth 3 gives 100 >> 2 = 25, and depths up to 1 give one block for the
    // whole layer. The clamp keeps the shift valid, and the minimum of 1 keeps updateBlocks from
    // dividing by 0.
    m_blockWidth = std::max(1, m_info.width >> std::clamp(m_blockDepth - 1, 0, 30));
    m_blockHeight = std::max(1, m_info.height >> std::clamp(m_blockDepth - 1, 0, 30));
}

void TMXLayer::setBlockDepth(int depth)
{
    if (std::exchange(m_blockDepth, depth) == depth) return;
    // Blocks keep the size they were made with, and createBlock knows them by their upper left
    // tile, so old ones must not outlive a change of size.
    clearTmxBlock();
    calculateBlockSize();
}

void TMXLayer::clearTmxBlock()
{
    // The list is emptied first, so the callback already sees no blocks, and the reference keeps
    // each one alive until it has been removed.
    for (TMXBlock* block : std::exchange(m_blocks, {})) {
        const Ref<TMXBlock> alive(block);
        if (onBlockChanged) onBlockChanged(*block, false);
        block->removeFromParent();
    }
    m_quadsDirty = true;
}

void TMXLayer::visit(Renderer& renderer, const Mat4& parent, bool parentMoved)
{
    if (isVisible() && (getCameraMask() & renderer.getCameraMask())) {
        const Rect area = visibleArea(parent * getNodeToParent());
        const auto* map = dynamic_cast<const TMXTiledMap*>(getParent());
        // The area is in the layer's coordinates, so moving the layer or the map changes it too.
        // This has to come before Node::visit, which would otherwise reach the blocks of the
        // former view.
        if (m_quadsDirty || area != m_area || (map && map->isTiledDirty())) updateBlocks(area);
        m_quadsDirty = false;
        m_isShown = true;
    }
    Node::visit(renderer, parent, parentMoved);
}

Rect TMXLayer::visibleArea(const Mat4& nodeToWorld) const
{
    const Mat4 toNode = nodeToWorld.inverted();
    if (!m_use3DMap) {
        const Size view = View::singleton().getDesignSize();
        return transformed({0, 0, view.w, view.h}, toNode);
    }
    std::array<Vec3, 4> corners = Ground::singleton().getCorners();
    for (Vec3& corner : corners)
        corner = toNode.transform(corner);
    // The width comes from the upper edge alone and the height from the left side, with y growing
    // upwards.
    const auto& [upperLeft, upperRight, lower, other] = corners; // the upper edge is the wider one
    return {upperLeft.x, lower.y, upperRight.x - upperLeft.x, upperLeft.y - lower.y};
}

TMXLayer::Range TMXLayer::tilesIn(const Rect& area) const
{
    // In whole numbers, and far areas within reach of them.
    const auto whole = [](float value) { return int(std::clamp(value, -100000.f, 100000.f)); };
    const Rect tiles = transformed(area, m_nodeToTile);
    // A tile's position is its lower left corner, so row 4 fills the space between 3 and 4. An
    // area from 3.4 to 7.2 thus gives floor(4.4) = 4 and ceil(8.2) = 9, that is rows 4 to 8.
    const float y = tiles.y + 1;
    Range range{
        whole(std::floor(tiles.x)), whole(std::floor(y)), whole(std::ceil(tiles.right())),
        whole(std::ceil(y + tiles.h))};

    // Tiles that are larger than the grid reach into the view from outside.
    const Size grid = m_map->tileSize;
    // The larger side counts in both directions: tiles of 64 by 128 on a square grid of 64
    // overhang by 64 each way, which adds one column and one row on every side. Other orientations
    // get one more.
    const float most = std::max(m_tileset.tileSize.w, m_tileset.tileSize.h);
    const Rect overhang{0, 0, std::max(0.f, most - grid.w), std::max(0.f, most - grid.h)};
    const Rect reach = transformed(overhang, m_nodeToTile);
    const bool isOrthogonal = m_map->orientation == TmxMap::Orientation::Orthogonal;
    int extraX = whole(std::ceil(reach.w)) + !isOrthogonal,
        extraY = whole(std::ceil(reach.h)) + !isOrthogonal;

    // The far edge of a tilted view shows more.
    if (const float scale = Ground::singleton().getCameraScale(); scale > 1.2f) {
        // A scale of 1.5 gives int(0.5 / 0.14) = 3 more tiles on each side, and 10 is the limit.
        const int more = std::min(10, int((scale - 1) / 0.14f));
        extraX += more, extraY += more;
    }
    // Cut to the layer, a view beside the map can leave a start beyond its end. Users of the range
    // must treat that as empty, as updateBlocks and touches do.
    return {
        std::max(0, range.x - extraX), std::max(0, range.y - extraY),
        std::min(m_info.width, range.xEnd + extraX), std::min(m_info.height, range.yEnd + extraY)};
}

void TMXLayer::updateBlocks(const Rect& area)
{
    m_area = area;
    m_visible = tilesIn(area);
    const Range& r = m_visible;
    // The ends are excluded, hence the - 1: with blocks 25 wide, columns 20 to 50 need blocks 0
    // and 1, while 50 / 25 would add a third.
    if (r.x < r.xEnd && r.y < r.yEnd)
        for (int y = r.y / m_blockHeight; y <= (r.yEnd - 1) / m_blockHeight; ++y)
            for (int x = r.x / m_blockWidth; x <= (r.xEnd - 1) / m_blockWidth; ++x)
                createBlock(x, y);
    updataTmxBlock(m_visible, m_blocks.size() >= kManyBlocks);
}

void TMXLayer::createBlock(int x, int y)
{
    const int left = x * m_blockWidth, top = y * m_blockHeight;
    for (const TMXBlock* block : m_blocks)
        if (block->getIndexInBlock(left, top) == 0) return;
    auto block = make<TMXBlock>(*this, left, top, m_blockWidth, m_blockHeight);
    m_blocks.push_back(block.get());
    // The + 1 makes room for a partial block at the right: a width of 101 with blocks of 25 has
    // columns 0 to 4, so the next row starts at 5. The parent owns the block; m_blocks has bare
    // pointers.
    addChild(block, x + y * (m_info.width / m_blockWidth + 1)); // lower ones stand before those above
    if (onBlockChanged) onBlockChanged(*block, true);
}

bool TMXLayer::updataTmxBlock(const Range& range, bool drop)
{
    bool dropped = false;
    // Walks a copy, because dropping a block erases it from m_blocks.
    for (TMXBlock* block : std::vector(m_blocks)) {
        const Ref<TMXBlock> alive(block);
        const bool shows = block->touches(range), changes = shows != block->isVisible();
        block->setVisible(shows);
        // Blocks that stay in view are marked as well, since their quads were chosen for the
        // former area.
        if (shows) block->diryCullRect();
        if (changes && onBlockChanged) onBlockChanged(*block, shows);
        if (shows || !drop) continue;
        std::erase(m_blocks, block);
        block->removeFromParent();
        dropped = true;
    }
    return dropped;
}

std::string TMXLayer::getDescription() const
{
    return "<TMXLayer | tag = " + std::to_string(getTag()) + ", size = " + std::to_string(m_info.width) +
        "," + std::to_string(m_info.height) + ">";
}

} // namespace vellow
