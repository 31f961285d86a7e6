#include "UI/Foundation/Layouts/GameNodeReaders.h"

#include "Base/UIPolygonWidget.h"
#include "Engine/Core/Files.h"
#include "Engine/Layout/LayoutLoader.h"
#include "Engine/Widgets/Button.h"

namespace {

class NodeWidget final : public Widget {
public:
    NodeWidget() { setAnchorPoint({0, 0}); } // as a plain node has it
    const char* kind() const override { return "node"; }

protected:
    Ref<Node> createCloneInstance() const override { return cloneInstance(*this); }
};

class WidgetNodeReader final : public NodeReader {
    Ref<Node> create(const LayoutNode&) const override { return make<NodeWidget>(); }
};

class ButtonReader final : public NodeReader {
public:
    explicit ButtonReader(std::shared_ptr<const NodeReader> engines) : m_engines(std::move(engines)) {}
    Ref<Node> create(const LayoutNode& from) const override { return m_engines->create(from); }
    void apply(Node& node, const LayoutNode& from) const override
    {
        m_engines->apply(node, from);
        auto& button = dynamic_cast<Button&>(node);
        button.setPressAction(true);
        button.setZoomScale(0.2f);
    }

private:
    std::shared_ptr<const NodeReader> m_engines;
};

class EmptyNodeReader final : public NodeReader {
    Ref<Node> create(const LayoutNode&) const override { return make<Node>(); }
    void apply(Node&, const LayoutNode&) const override {}
};

} // namespace

void GameNodeReaders::init()
{
    NodeReaders& readers = NodeReaders::singleton();
    readers.add("NodeReader", std::make_shared<WidgetNodeReader>());
    readers.add("ButtonReader", std::make_shared<ButtonReader>(readers.find("ButtonReader")));
    readers.add("GameNode3DReader", std::make_shared<EmptyNodeReader>());
    readers.addClass("UIPolygonWidget", [] { return make<UIPolygonWidget>(); });
    // What is written and tapped. The Arabic edition's own folder holds what is drawn for it already.
    LayoutCache::singleton().setTurning([](const std::string& file) {
        return file.starts_with("ui/") &&
            Files::singleton().getFullPath(file).find("resource_ar/") == std::string::npos;
    });
}
