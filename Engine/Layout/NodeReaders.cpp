/*
 * Holds the engine's readers, which turn the words of a layout's control into properties of a
 * node. The constructor of NodeReaders registers them by name; the loader finds one, calls create
 * and then apply. Most are a Reader<T> around a small function that sets what is special to a
 * widget, after which the common part sets name, size, place and looks. Kinds whose creation
 * depends on their words have classes of their own.
 */
#include "Engine/Effects/Particles.h"
#include "Engine/Layout/LayoutLoader.h"
#include "Engine/Widgets/BitmapText.h"
#include "Engine/Widgets/Button.h"
#include "Engine/Widgets/CheckBox.h"
#include "Engine/Widgets/EditBox.h"
#include "Engine/Widgets/FittingList.h"
#include "Engine/Widgets/ImageView.h"
#include "Engine/Widgets/ListView.h"
#include "Engine/Widgets/PageView.h"
#include "Engine/Widgets/RichText.h"
#include "Engine/Widgets/Slider.h"
#include "Engine/Widgets/TextField.h"

#include <algorithm>

// The order matters: anchor and size must be settled before the position, which is worked out from
// both. Called by itself for nested layouts and texts, where `color` must not tint the node.
void NodeReader::applyCommon(Node& node, const LayoutNode& from)
{
    node.setName(from.name);
    node.setTag(int(from.getNumber("tag", float(node.getTag()))));
    node.setLocalZOrder(int(from.getNumber("z", 0)));
    // Needs exactly two numbers; otherwise the node keeps its anchor.
    if (const auto anchor = from.getNumbers("anchor"); anchor.size() == 2)
        node.setAnchorPoint({anchor[0], anchor[1]});
    // Without a size in the layout the node keeps the one it has, such as that of its picture.
    if (from.box.w > 0 || from.box.h > 0) node.setContentSize({from.box.w, from.box.h});
    const Vec2 anchor = node.isIgnoringAnchorForPosition() ? Vec2() : node.getAnchorPoint();
    const Size size = node.getContentSize();
    // A layout gives the lower left corner, a node stands at its anchor: the box 560 30 120 60
    // with anchor 0.5,0.5 puts it at 620,60.
    node.setPosition({from.box.x + anchor.x * size.w, from.box.y + anchor.y * size.h});
    // A single number is both first and last, so it scales both ways alike.
    if (const auto scale = from.getNumbers("scale"); !scale.empty()) node.setScale(scale[0], scale.back());
    node.setRotation(from.getNumber("rotation", 0));
    // Clamped before the cast, since a float outside the range of uint8_t has no defined result:
    // 300 gives 255.
    node.setOpacity(uint8_t(std::clamp(from.getNumber("opacity", 255), 0.f, 255.f)));
    if (from.find("cascade")) node.setCascadeOpacity(true), node.setCascadeColor(true);
    if (from.find("hidden")) node.setVisible(false);

    // A new object each time, which takes the place of an earlier one when a nested root gets its
    // outer control's words.
    auto property = make<LayoutProperty>(from.get("data"));
    // Kept apart from the sound's name, because a bare `sound` has no value and yet means
    // something: the tag is the number then.
    property->hasSound = from.find("sound");
    property->sound = from.get("sound");
    node.setUserObject(property);
}

void NodeReader::apply(Node& node, const LayoutNode& from) const
{
    applyCommon(node, from);
    if (from.find("color")) node.setColor(from.getColor("color", {}));
}

namespace {

// Starts from the style the widget has and changes what the layout names, so a missing word leaves
// the widget's default.
TextStyle styleOf(const LayoutNode& from, TextStyle style)
{
    style.font = from.get("font", style.font);
    style.size = int(from.getNumber("size", float(style.size)));
    style.color = from.getColor("color", style.color);
    style.outline = int(from.getNumber("outline", float(style.outline)));
    style.outlineColor = from.getColor("outlinecolor", style.outlineColor);
    // The word alone switches the shadow on; its colour falls back to that of the style.
    if (from.find("shadow"))
        style.hasShadow = true, style.shadowColor = from.getColor("shadow", style.shadowColor);
    return style;
}

Align alignOf(const LayoutNode& from, Align fallback)
{
    const std::string align = from.get("align");
    return align == "left"  ? Align::Left
        : align == "centre" ? Align::Centre
        : align == "right"  ? Align::Right
                            : fallback;
}

VerticalAlign verticalOf(const LayoutNode& from, VerticalAlign fallback)
{
    const std::string align = from.get("valign");
    return align == "top"   ? VerticalAlign::Top
        : align == "centre" ? VerticalAlign::Centre
        : align == "bottom" ? VerticalAlign::Bottom
                            : fallback;
}

void showText(TextHolder& holder, const LayoutNode& from)
{
    holder.setTextStyle(styleOf(from, holder.getTextStyle()));
    // LayoutWriter reads this text back, so it is set beside the one that is shown.
    holder.setLayoutText(from.text);
    holder.setText(from.text);
}

void setSlices(PictureWidget& widget, const LayoutNode& from)
{
    // Anything but four numbers leaves the insets alone.
    if (const auto s = from.getNumbers("slices"); s.size() == 4) widget.setInsets({s[0], s[1], s[2], s[3]});
}

// A reader made of one function, which gives a T what it has beyond the common.
template <class T>
class Reader final : public NodeReader {
public:
    using Apply = void (*)(T&, const LayoutNode&);
    explicit Reader(Apply apply) : m_apply(apply) {}
    Ref<Node> create(const LayoutNode&) const override { return make<T>(); }
    void apply(Node& node, const LayoutNode& from) const override
    {
        // The cast throws std::bad_cast if the node is no T, so a reader must get nodes of the
        // type it creates.
        auto& typed = dynamic_cast<T&>(node);
        m_apply(typed, from); // first: a picture gives its size to a widget without one
        // The letters got their colour in styleOf; NodeReader::apply would set it on the node as
        // well.
        if (dynamic_cast<TextHolder*>(&node))
            applyCommon(node, from); // the colour is that of the letters
        else
            NodeReader::apply(node, from);
    }

private:
    Apply m_apply;
};

// Also used for lists. Without a direction, or with "vertical", the view keeps its own.
void readScroll(ScrollView& view, const LayoutNode& from)
{
    const std::string direction = from.get("direction");
    if (direction == "horizontal") view.setDirection(ScrollDirection::Horizontal);
    if (direction == "both") view.setDirection(ScrollDirection::Both);
    if (const auto inner = from.getNumbers("inner"); inner.size() == 2)
        view.setInnerSize({inner[0], inner[1]});
}

// A class of its own because `fit` decides which type is created. Both must be a ListView, as
// apply casts to that.
class ListReader final : public NodeReader {
    Ref<Node> create(const LayoutNode& from) const override
    {
        return from.find("fit") ? Ref<Node>(make<FittingList>()) : make<ListView>();
    }
    void apply(Node& node, const LayoutNode& from) const override
    {
        auto& list = dynamic_cast<ListView&>(node);
        readScroll(list, from);
        list.setItemMargin(from.getNumber("margin", 0));
        NodeReader::apply(node, from);
    }
};

// The file is needed when the node is made, so nothing is left for apply but the common words.
class ParticlesReader final : public NodeReader {
    Ref<Node> create(const LayoutNode& from) const override { return make<Particles>(from.get("file")); }
};

// For a class that nobody registered create returns null, and the loader then leaves out the
// control with its children.
class ClassReader final : public NodeReader {
    Ref<Node> create(const LayoutNode& from) const override
    {
        return NodeReaders::singleton().createClass(from.get("class"));
    }
};

// Shared by TextField and EditBox. The layout's text is the placeholder, not the content, and
// without `valign` the text is centred whatever the field had before.
void applyField(TextField& field, const LayoutNode& from)
{
    field.setTextStyle(styleOf(from, field.getTextStyle()));
    field.setLayoutText(from.text);
    field.setPlaceholder(from.text);
    field.setMaxLength(int(from.getNumber("most", 0)));
    field.setAlign(alignOf(from, field.getAlign()), verticalOf(from, VerticalAlign::Centre));
}

} // namespace

NodeReaders::NodeReaders()
{
    // T is deduced from the function's first parameter. Deduction doesn't convert a lambda to a
    // function pointer, hence the plus before the lambdas below.
    const auto add = [this]<class T>(const char* name, void (*apply)(T&, const LayoutNode&)) {
        this->add(name, std::make_shared<Reader<T>>(apply));
    };
    // Nothing beyond the common words, which Reader applies after this.
    add(
        "NodeReader", +[](Node&, const LayoutNode&) {});
    add(
        "GameNode3DReader", +[](Node&, const LayoutNode&) {});
    add(
        "SpriteReader",
        +[](Sprite& sprite, const LayoutNode& from) { sprite.setPicture(from.get("image")); });
    add(
        "PanelReader", +[](Layout& panel, const LayoutNode& from) {
            if (from.find("image")) panel.setBackground(from.get("image"));
            if (from.find("clip")) panel.setClipping(true);
            if (from.find("touch")) panel.setTouchEnabled(true);
            const std::string row = from.get("row");
            // A value other than "vertical" means horizontal; without one the panel's layout type
            // isn't touched.
            if (!row.empty())
                panel.setLayoutType(row == "vertical" ? LayoutType::Vertical : LayoutType::Horizontal);
            panel.setGap(from.getNumber("margin", 0));
        });
    add(
        "ImageViewReader", +[](ImageView& image, const LayoutNode& from) {
            image.setPicture(from.get("image"));
            setSlices(image, from);
            if (from.find("touch")) image.setTouchEnabled(true);
        });
    add(
        "ButtonReader", +[](Button& button, const LayoutNode& from) {
            button.setPictures(from.get("image"), from.get("pressed"), from.get("disabled"));
            setSlices(button, from);
            showText(button, from);
        });
    add(
        "TextReader", +[](Text& text, const LayoutNode& from) {
            showText(text, from);
            text.setAlign(alignOf(from, text.getAlign()), verticalOf(from, text.getVerticalAlign()));
        });
    add(
        "TextBMFontReader", +[](BitmapText& text, const LayoutNode& from) {
            text.setFont(from.get("font"));
            showText(text, from);
            text.setAlign(alignOf(from, text.getAlign()), verticalOf(from, text.getVerticalAlign()));
        });
    add(
        "RichReader", +[](RichText& text, const LayoutNode& from) { showText(text, from); });
    add(
        "TextFieldReader", +[](TextField& field, const LayoutNode& from) { applyField(field, from); });
    add(
        "EditReader", +[](EditBox& box, const LayoutNode& from) { applyField(box, from); });
    add(
        "CheckBoxReader", +[](CheckBox& box, const LayoutNode& from) {
            box.setPictures(from.get("image"), from.get("mark"));
            // The word's presence counts, not its value.
            box.setSelected(from.find("on"));
        });
    add(
        "SliderReader", +[](Slider& slider, const LayoutNode& from) {
            slider.setPictures(from.get("image"), from.get("bar"), from.get("thumb"));
            setSlices(slider, from);
            // Without these words a slider runs up to 100 and stands at 0.
            slider.setMaximum(int(from.getNumber("most", 100)));
            slider.setValue(int(from.getNumber("value", 0)));
        });
    add(
        "LoadingBarReader", +[](LoadingBar& bar, const LayoutNode& from) {
            bar.setPicture(from.get("image"));
            setSlices(bar, from);
            // A bar without `value` is full.
            bar.setPercent(from.getNumber("value", 100));
            if (from.get("from") == "right") bar.setFillFrom(LoadingBar::Side::Right);
        });
    add("ScrollViewReader", &readScroll);
    add(
        "PageViewReader", +[](PageView&, const LayoutNode&) {});
    // The lambda above hides the member of the same name, so `this->` is needed to reach it.
    this->add("ListViewReader", std::make_shared<ListReader>());
    this->add("ParticlesReader", std::make_shared<ParticlesReader>());
    this->add("CustomReader", std::make_shared<ClassReader>());
}

void NodeReaders::add(const std::string& name, std::shared_ptr<const NodeReader> reader)
{
    // Replaces a reader of the same name. Whoever got the old one from find still shares it, so it
    // lives on until they let go.
    m_readers[name] = std::move(reader);
}

std::shared_ptr<const NodeReader> NodeReaders::find(const std::string& name) const
{
    const auto found = m_readers.find(name);
    return found == m_readers.end() ? nullptr : found->second;
}

void NodeReaders::addClass(const std::string& name, std::function<Ref<Node>()> create)
{
    m_classes[name] = std::move(create);
}

// Makes a new node at each call, or gives null for an unknown name.
Ref<Node> NodeReaders::createClass(const std::string& name) const
{
    const auto found = m_classes.find(name);
    return found == m_classes.end() ? Ref<Node>() : found->second();
}
