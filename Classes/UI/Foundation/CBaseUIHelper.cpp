#include "UI/Foundation/CBaseUIHelper.h"

#include "Config/Client.h"
#include "Engine/Render/ProgramState.h"
#include "Engine/Render/Sprite.h"
#include "Engine/Scene/Actions.h"
#include "Render/ShaderMgr.h"
#include "UI/Foundation/Texts/FilledText.h"
#include "UI/Foundation/Texts/TextStyles.h"

#include <algorithm>

// Grey

// What draws it without being grey. Letters and bare nodes need none.
static Ref<ProgramState> usualState(const Node& drawing)
{
    const ProgramCache& programs = ProgramCache::singleton();
    const auto* sprite = dynamic_cast<const Sprite*>(&drawing);
    if (sprite && sprite->getTextureAdd()) return &programs.getStandardAlphaTwin();
    if (sprite || dynamic_cast<const NineSlice*>(&drawing)) return &programs.getStandard();
    return {};
}

void setGray(Node* node, bool gray, Reach reach)
{
    if (!node) return;
    Node& drawing = *node->getInnerRenderer();
    drawing.setProgramState(
        gray ? ProgramState::shared(*ShaderMgr::singleton().getProgram("Gray")) : usualState(drawing));
    if (reach == Reach::Subtree)
        for (const auto& child : node->getChildren())
            setGray(child.get(), gray, reach);
}

void SetButtonGray(Button* button, bool gray)
{
    if (!button) return;
    button->setBright(!gray);
    setGray(button, gray);
}

static void grayVisibleSprites(Node* root, bool gray)
{
    CUIWalkForNodes(root, [gray](Node& node) {
        if (dynamic_cast<Sprite*>(node.getInnerRenderer()) ||
            dynamic_cast<NineSlice*>(node.getInnerRenderer()))
            setGray(&node, gray);
    });
}

void CUIWalkForGray(Node* node)
{
    grayVisibleSprites(node, true);
}

void CUIWalkCancelGray(Node* node)
{
    grayVisibleSprites(node, false);
}

void setTextColorWithGray(TextHolder* label, TextInfo& info, bool gray)
{
    if (!label) return;
    if (gray) info.color = CClientGlobalConfig::singleton().GrayTidStyle, info.hasColor = true;
    applyText(*label, info);
}

static TextInfo coloured(TextInfo text, const Color& colour)
{
    if (colour.a) text.color = colour, text.hasColor = true;
    return text;
}

TextInfo costText(const char* textId, const TextValue& cost, bool isShort)
{
    const TextInfo text = FilledText(textId, cost).get();
    return isShort ? coloured(text, CClientGlobalConfig::singleton().RedTidStyle) : text;
}

TextInfo lockedText(TextInfo text, bool isLocked)
{
    return isLocked ? coloured(std::move(text), CClientGlobalConfig::singleton().DailyTaskGrayTidStyle)
                    : text;
}

// Subtrees

void CUIWalkForNodes(Node* node, const std::function<void(Node&)>& function)
{
    if (!node || !node->isVisible()) return;
    function(*node);
    for (const auto& child : std::vector(node->getChildren()))
        CUIWalkForNodes(child.get(), function);
}

void applyFadeOutTraverse(Node* node, float seconds)
{
    if (!node || !node->isVisible() || node->getTag() == kKeepsOpacity) return;
    if (node->getOpacity() != 0) {
        node->stopAllActions();
        node->runAction(act::fadeOut(seconds));
    }
    for (const auto& child : std::vector(node->getChildren()))
        applyFadeOutTraverse(child.get(), seconds);
}

// Texts

float setTextAutoMultiline(Text* label, Size most)
{
    if (!label) return 0;
    const bool wraps = label->getRenderedSize().w >= most.w;
    if (wraps) label->setTextArea({most.w, 0});
    const Size size = label->getRenderedSize();
    label->setContentSize(size);
    return wraps ? size.h - most.h : 0;
}

void adaptTextSizeToParentNodeSize(Text* label, bool wraps)
{
    if (!label || !label->getParent()) return;
    const Size room = label->getParent()->getContentSize();
    if (wraps && label->getRenderedSize().w >= room.w * 2) label->setTextArea({room.w, 0});
    const Size size = label->getRenderedSize();
    label->setContentSize(size);
    label->setScale(std::min({1.f, room.w / std::max(1.f, size.w), room.h / std::max(1.f, size.h)}));
}

// Places

void reloadTableViewAndKeepPos(TableView* table)
{
    if (!table) return;
    const Vec2 offset = table->getOffset();
    const float height = table->getInnerSize().h;
    table->reload();
    const bool bounces = table->isBouncing();
    table->setBounce(false); // so the offset is held within the new ends
    table->setOffset({offset.x, offset.y + height - table->getInnerSize().h});
    table->setBounce(bounces);
}

void setNodeToCenterPositon(Layout* panel, float x, float width, bool mirrors, Node* background)
{
    if (background) background->setContentSize({width + 5, background->getContentSize().h});
    if (!panel) return;
    const float half = (width + panel->getContentSize().w) / 2;
    const bool staysLeft = !mirrors && panel->getParent() && panel->getParent()->isMirrored();
    panel->setPosition({staysLeft ? x + half : x - half, panel->getPosition().y});
}

void MakeTwoNodeInTheMiddle(Node* left, Node* right, float halfGap)
{
    if (!left || !right || !left->getParent() || left->getParent() != right->getParent()) return;
    const float leftWidth = left->getContentSize().w, rightWidth = right->getContentSize().w;
    const float half = halfGap + (leftWidth + rightWidth) / 2;
    const float middle = left->getParent()->getContentSize().w / 2;
    left->setPosition({middle - half + leftWidth * left->getAnchorPoint().x, left->getPosition().y});
    right->setPosition(
        {middle + half - (1 - right->getAnchorPoint().x) * rightWidth, right->getPosition().y});
}
