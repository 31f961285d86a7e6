/*
 * Builds the tree of nodes that a parsed layout describes, depth first. For a control, the Builder
 * finds a reader by its kind, lets it create the node and apply its words, sets pins and percents
 * as a Placement, settles the mirroring, tells the caller and goes on to the children, which are
 * measured against the node just made. A nested layout is built the same way in place of its
 * control. Nesting depth, node count and mirroring are state of the Builder, so one Builder serves
 * one tree.
 */
#include "Engine/Layout/LayoutLoader.h"

#include "Engine/Core/Log.h"
#include "Engine/Layout/Mirror.h"
#include "Engine/Text/TextStyle.h"

// Without the depth a file that nests itself would recurse for ever; without the count, one that
// holds ten of itself could still reach 10^8 nodes in eight levels. Both are tested before a
// layout is nested, so a single big file is built whole.
static constexpr int kDeepestNesting = 8, kMostNodes = 20'000; // of layouts within layouts

Ref<Timeline> loadTimeline(const std::string& file)
{
    const auto layout = LayoutCache::singleton().get(file);
    return layout && !layout->animations.empty() ? make<Timeline>(layout) : Ref<Timeline>();
}

namespace {

// "pin=top,left": the distance to these edges stays; two opposite ones stretch. "pin=centre" keeps it in the middle.
Placement placementOf(const LayoutNode& from, Size parent)
{
    // A Placement without rules tells makePlaced to set none. In a parent 800 wide, a button at x
    // 560 with width 120 and pin=right gets the right margin 800 - 680 = 120.
    Placement place;
    if (!from.find("pin") && from.shares == std::array<bool, 4>{}) return place;
    // The commas at both ends let a search for ",top," match whole words, also the first and the
    // last.
    const std::string pins = ',' + from.get("pin") + ',';
    const auto has = [&](const char* pin) { return pins.find(std::string(",") + pin + ',') != pins.npos; };
    if (has("left")) place.left = {from.box.x};
    if (has("right")) place.right = {parent.w - from.box.right()};
    if (has("bottom")) place.bottom = {from.box.y};
    if (has("top")) place.top = {parent.h - from.box.top()};
    place.centreX = has("centre") || has("centrex");
    place.centreY = has("centre") || has("centrey");
    std::optional<float>* const shares[] = {
        &place.xShare, &place.yShare, &place.widthShare, &place.heightShare};
    const float values[] = {from.box.x, from.box.y, from.box.w, from.box.h};
    // Percents become fractions: 25 is kept as 0.25.
    for (size_t i = 0; i < from.shares.size(); ++i)
        if (from.shares[i]) *shares[i] = values[i] / 100;
    // What grows with its parent keeps its corner.
    const auto keepCorner = [&](size_t axis, std::optional<Placement::Margin>& begin, bool isPinned) {
        // Concerns an axis whose size is a percent and which has no pin. The margin is a fraction
        // if the corner is a percent too, else design units: x 25% gives {0.25, true}, x 40 gives
        // {40, false}.
        if (!from.shares[axis + 2] || isPinned) return;
        begin = {from.shares[axis] ? values[axis] / 100 : values[axis], from.shares[axis]};
    };
    keepCorner(0, place.left, place.left || place.right || place.centreX);
    keepCorner(1, place.bottom, place.bottom || place.top || place.centreY);
    return place;
}

// The same control with its box in design units, now that the parent's size is known.
LayoutNode resolved(const LayoutNode& from, Size parent)
{
    // Shares are left empty, so the numbers count as units from here on: x 25% in a parent 800
    // wide becomes 200. The children are left out because addChildren takes them from the original
    // description.
    LayoutNode own{from.kind, from.name, from.text, from.box, {}, from.words, {}, from.line};
    if (from.shares[0]) own.box.x *= parent.w / 100;
    if (from.shares[1]) own.box.y *= parent.h / 100;
    if (from.shares[2]) own.box.w *= parent.w / 100;
    if (from.shares[3]) own.box.h *= parent.h / 100;
    return own;
}

class Builder {
public:
    // Keeps a reference, so the callbacks must outlive the Builder.
    explicit Builder(const LayoutCallbacks& callbacks) : m_callbacks(callbacks) {}

    Ref<Node> buildRoot(const LayoutData& layout)
    {
        m_turns = turns(layout);
        return build(layout.root, {layout.root.box.w, layout.root.box.h});
    }

private:
    static bool turns(const LayoutData& layout) { return layout.turns && textDirection().rightToLeft; }

    Ref<Node> build(const LayoutNode& from, Size parent)
    {
        const auto turn = m_turns ? mirror::turnOf(from) : mirror::Turn::No;
        // From here m_turns speaks for the inside of this node, while `outside` remembers whether
        // its parent is mirrored. With turn=place the parent still mirrors the place, but the
        // children aren't turned.
        const bool outside = std::exchange(m_turns, turn != mirror::Turn::No && turn != mirror::Turn::Place);
        auto node = makePlaced(from, parent);
        if (node) {
            // After makePlaced, since it changes the position, anchor and Placement which that has
            // set.
            if (outside && turn == mirror::Turn::No) mirror::keepPlace(*node, parent.w);
            // A nested root had its turn in buildNested; a second one would swap the alignment of
            // a text back.
            if (from.kind != "layout") turnInside(*node, from);
            // A parent is reported before its children, but the nodes inside a nested layout come
            // before its root, since buildNested has finished them by now.
            if (m_callbacks.node) m_callbacks.node(*node);
            addChildren(*node, from);
        }
        // The siblings need the parent's state again.
        m_turns = outside;
        return node;
    }
    void turnInside(Node& node, const LayoutNode& from)
    {
        if (m_turns)
            mirror::turnInside(node, from);
        else if (textDirection().rightToLeft)
            mirror::keepInside(node);
    }
    Ref<Node> makePlaced(const LayoutNode& from, Size parent)
    {
        // Readers need a box in units, while the Placement is made from the original with its
        // percents.
        const bool hasShares = from.shares != std::array<bool, 4>{};
        Ref<Node> node = hasShares ? make(resolved(from, parent)) : make(from);
        if (Placement place = placementOf(from, parent); node && place.any()) node->setPlacement(place);
        return node;
    }
    void addChildren(Node& node, const LayoutNode& from)
    {
        // A child that could not be made is left out together with all it holds.
        for (const auto& child : from.children)
            if (auto made = build(child, node.getContentSize())) node.addChild(made);
    }
    Ref<Node> make(const LayoutNode& from)
    {
        return from.kind == "layout" ? buildNested(from) : buildOne(from);
    }
    Ref<Node> buildOne(const LayoutNode& from)
    {
        static const std::unordered_map<std::string, std::string> odd = {
            {"node3d", "GameNode3DReader"}, {"bmtext", "TextBMFontReader"}, {"check", "CheckBoxReader"},
            {"bar", "LoadingBarReader"},    {"list", "ListViewReader"},     {"scroll", "ScrollViewReader"},
            {"pages", "PageViewReader"},    {"field", "TextFieldReader"},   {"image", "ImageViewReader"}};
        // "button" becomes "ButtonReader"; the kinds in `odd` have readers whose names don't
        // follow from theirs.
        std::string name = from.kind + "Reader";
        name[0] = char(std::toupper(static_cast<unsigned char>(name[0])));
        if (const auto found = odd.find(from.kind); found != odd.end()) name = found->second;
        const auto reader = NodeReaders::singleton().find(name);
        if (!reader) {
            logLine("line %d: layouts know no %s", from.line, from.kind.c_str());
            return {};
        }
        ++m_nodes;
        auto node = reader->create(from);
        if (node) reader->apply(*node, from);
        return node;
    }
    Ref<Node> buildNested(const LayoutNode& from)
    {
        const std::string file = from.get("file");
        const bool isSane = m_nesting < kDeepestNesting && m_nodes < kMostNodes;
        const auto layout = isSane ? LayoutCache::singleton().get(file) : nullptr;
        if (!layout) {
            logLine("line %d: cannot nest %s", from.line, file.c_str());
            return {};
        }
        ++m_nesting;
        // The inside turns if both the surroundings and the nested file do. The old state must be
        // back before returning, as build goes on with it.
        const bool turned = std::exchange(m_turns, m_turns && turns(*layout));
        // Not through build, which would report this root twice: the build that called us does so
        // once the outer words are applied.
        auto root = makePlaced(layout->root, {from.box.w, from.box.h});
        if (root) {
            turnInside(*root, layout->root);
            addChildren(*root, layout->root);
        }
        m_turns = turned;
        --m_nesting;
        if (!root) return {};
        LayoutNode placed = from;
        if (placed.name.empty()) placed.name = root->getName();
        // A width of 0 takes both width and height from the nested root.
        if (placed.box.w == 0)
            placed.box.w = root->getContentSize().w, placed.box.h = root->getContentSize().h;
        // The outer control's words go over those of the nested root. Position, z, rotation,
        // opacity, data and sound are replaced even when the outer control doesn't name them; tag,
        // anchor, scale and hidden stay unless it does.
        NodeReader::applyCommon(*root, placed);
        if (auto timeline = loadTimeline(file)) {
            root->runAction(timeline);
            if (m_callbacks.nested) m_callbacks.nested(file, *timeline);
        }
        return root;
    }
    const LayoutCallbacks& m_callbacks;
    int m_nesting = 0, m_nodes = 0;
    bool m_turns = false; // the inside of what is being built
};

} // namespace

Ref<Node> makeLayout(const LayoutData& layout, const LayoutCallbacks& callbacks)
{
    return Builder(callbacks).buildRoot(layout);
}

Ref<Node> loadLayout(const std::string& file, const LayoutCallbacks& callbacks)
{
    const auto layout = LayoutCache::singleton().get(file);
    return layout ? makeLayout(*layout, callbacks) : Ref<Node>();
}
