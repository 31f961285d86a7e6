#pragma once
#include "Engine/Layout/Timeline.h"
#include "Engine/Scene/Node.h"

// Makes nodes of one kind from their description. The loader asks for readers by name ("ButtonReader" for a button);
// a later registration replaces an earlier one, so the game may add to what the engine's reader does.
class NodeReader {
public:
    virtual ~NodeReader() = default;
    virtual Ref<Node> create(const LayoutNode& from) const = 0;
    virtual void apply(Node& node, const LayoutNode& from) const; // the base: what all nodes have
    static void applyCommon(Node& node, const LayoutNode& from);  // the same without the colour
};

class NodeReaders final : public Single<NodeReaders> {
public:
    NodeReaders(); // with the engine's own
    void add(const std::string& name, std::shared_ptr<const NodeReader> reader);
    std::shared_ptr<const NodeReader> find(const std::string& name) const;
    // Classes that layouts name themselves: custom - 0 0 10 10 class=UIPolygonWidget
    void addClass(const std::string& name, std::function<Ref<Node>()> create);
    Ref<Node> createClass(const std::string& name) const;

private:
    std::unordered_map<std::string, std::shared_ptr<const NodeReader>> m_readers;
    std::unordered_map<std::string, std::function<Ref<Node>()>> m_classes;
};

struct LayoutCallbacks {
    // Once for every node, nested layouts included, when it has its properties. Its parent comes later.
    std::function<void(Node& node)> node;
    // For a nested layout with animations: its timeline runs on the nested root already, but plays nothing.
    std::function<void(const std::string& file, Timeline& timeline)> nested;
};

// The tree of a layout file; null when it is missing or unreadable.
Ref<Node> loadLayout(const std::string& file, const LayoutCallbacks& callbacks = {});
Ref<Node> makeLayout(const LayoutData& layout, const LayoutCallbacks& callbacks = {});
Ref<Timeline> loadTimeline(const std::string& file); // null: the layout has no animations
std::string writeLayout(const Node& root);           // as a layout file would describe it
