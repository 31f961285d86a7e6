/*
 * Writes a tree of nodes as layout text, one line for a node and its children indented below it.
 * It reverses what the readers do with the box, and leaves out words whose value is what a reader
 * would assume anyway.
 */
#include "Engine/Layout/LayoutLoader.h"
#include "Engine/Render/Sprite.h"
#include "Engine/Widgets/Button.h"
#include "Engine/Widgets/ImageView.h"
#include "Engine/Widgets/LoadingBar.h"
#include "Engine/Widgets/ScrollBase.h"
#include "Engine/Widgets/TextHolder.h"

#include <sstream>

// A line break becomes \n in two characters, so a control stays on one line; quotes and
// backslashes get a backslash before them.
static std::string quoted(const std::string& text)
{
    std::string out = "\"";
    for (const char c : text)
        if (c == '\n')
            out += "\\n";
        else
            (c == '"' || c == '\\' ? out += '\\' : out) += c;
    return out + '"';
}

static std::string pictureOf(const Node& node)
{
    if (const auto* image = dynamic_cast<const ImageView*>(&node)) return image->getPicture();
    if (const auto* button = dynamic_cast<const Button*>(&node)) return button->getPicture();
    if (const auto* bar = dynamic_cast<const LoadingBar*>(&node)) return bar->getPicture();
    if (const auto* sprite = dynamic_cast<const Sprite*>(&node)) return sprite->getPicture();
    return {};
}

static void write(const Node& node, int depth, std::ostream& out)
{
    // The reverse of applyCommon: position 620,60 with anchor 0.5,0.5 and size 120 x 60 gives the
    // corner 560,30. A node that ignores its anchor has its corner as position.
    const Vec2 anchor = node.isIgnoringAnchorForPosition() ? Vec2() : node.getAnchorPoint();
    const Size size = node.getContentSize();
    const Vec2 corner = node.getPosition() - Vec2{anchor.x * size.w, anchor.y * size.h};
    out << std::string(size_t(depth) * 2, ' ') << node.kind() << ' '
        << (node.getName().empty() ? "-" : node.getName()) << ' ' << corner.x << ' ' << corner.y << ' '
        << size.w << ' ' << size.h;
    if (const auto* text = dynamic_cast<const TextHolder*>(&node))
        out << ' ' << quoted(text->getLayoutText());
    if (const auto picture = pictureOf(node); !picture.empty()) out << " image=" << picture;
    if (node.getTag() != -1) out << " tag=" << node.getTag();
    if (node.getLocalZOrder()) out << " z=" << node.getLocalZOrder();
    if (node.getScaleX() != 1 || node.getScaleY() != 1)
        out << " scale=" << node.getScaleX() << ',' << node.getScaleY();
    // The cast has the stream print a number; an 8 bit value would come out as a character.
    if (node.getOpacity() != 255) out << " opacity=" << int(node.getOpacity());
    if (!node.isVisible()) out << " hidden";
    out << '\n';
    // What the container holds is written as children of the view itself, one level below it.
    const auto* view = dynamic_cast<const ScrollBase*>(&node); // its container comes by itself
    for (const auto& child : (view ? view->getContainer() : node).getChildren())
        write(*child, depth + 1, out);
}

std::string writeLayout(const Node& root)
{
    std::ostringstream out;
    write(root, 0, out);
    return out.str();
}
