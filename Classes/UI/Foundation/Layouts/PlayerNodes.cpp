#include "UI/Foundation/Layouts/PlayerNodes.h"

#include "Config/Client.h"
#include "Config/Image.h"
#include "Config/Lord.h"
#include "Config/Mail.h"
#include "Config/Shop.h"
#include "Engine/Widgets/ImageView.h"
#include "Logic/CSpineModel.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Texts/TextStyles.h"

#include <cmath>

static constexpr int kBoxTag = 12344231, kEmojiTag = int(0xC7AE1E8F), kVipTag = 10023, kDotTag = 16714800;

void setRankEff(Node* node, int rank)
{
    if (!node) return;
    node->removeAllChildren();
    if (rank < 1 || rank > 3) return;
    if (auto* effect = IEffect::adorn(7261 + rank, node)) effect->stir();
}

void setRewardBoxEff(Node* node, int box, int state, std::function<void()> onEnd)
{
    static constexpr int kBoxes[] = {8135, 8133, 8134, 8136, 8137, 8219, 6035, 8317};
    static constexpr const char* kStates[] = {"autoplay", "receiveTip", "openBox",
                                              "endBox",   "endBox2",    "lock"};
    constexpr int kMayOpen = 1; // it stands there, or waits for a tap
    if (!node || size_t(box) >= std::size(kBoxes) || size_t(state) >= std::size(kStates)) return;
    if (auto* shown = dynamic_cast<IEffect*>(node->getChildByTag(kBoxTag))) {
        if (shown->getName() == kStates[state] && !onEnd) return; // it plays already
        shown->setName(kStates[state]);
        shown->PlayAnimation(kStates[state], std::move(onEnd), 1);
        if (state <= kMayOpen) shown->restBetweenTouches(), shown->stir();
        return;
    }
    auto* effect = IEffect::createFromID(kBoxes[box], node, kStates[state], std::move(onEnd));
    if (!effect) return;
    effect->setTag(kBoxTag), effect->setName(kStates[state]);
    if (state <= kMayOpen) effect->restBetweenTouches(), effect->stir();
}

Node* setEmojiEff(Node* node, int emoji, float scale)
{
    if (!node || !emoji) return nullptr;
    Node* holder = node->getChildByTag(kEmojiTag);
    if (!holder) {
        auto made = make<Node>();
        made->setAnchorPoint({0.5f, 0.5f});
        made->setContentSize({118, 118});
        made->setScale(scale);
        made->setName("Emoji");
        node->addChild(made, 0, kEmojiTag);
        holder = made.get();
    }
    if (holder->getChildByTag(emoji)) return holder;
    holder->removeAllChildren();
    if (auto* effect = IEffect::adorn(emoji, holder)) {
        const Size size = holder->getContentSize();
        effect->setPosition({size.w / 2, size.h / 2});
        effect->setTag(emoji);
    }
    return holder;
}

void showEmoji(ImageView* image, const EmojiConfigInfo& emoji)
{
    constexpr float kSide = 118; // for which the animations are drawn
    if (!image) return;
    image->setPicture(emoji.image);
    if (Node* old = image->getChildByTag(kEmojiTag)) old->removeFromParent();
    const Size size = image->getContentSize();
    Node* moving = setEmojiEff(image, emoji.animation, size.h / kSide);
    if (!moving) return;
    moving->setPosition({size.w / 2, size.h / 2});
    if (!moving->getChildren().empty()) image->setPicture(""); // the whole face moves
}

void setVipNodeEff(Node* node, int vipLevel)
{
    if (!node) return;
    node->removeAllChildren();
    const auto* row = CVipCfg::singleton().getVipCfgInfo(vipLevel);
    auto* effect = row ? IEffect::adorn(row->effect_id, node) : nullptr;
    if (!effect) return;
    effect->setTag(kVipTag);
    effect->stir();
    auto* grade = effect->ui.find<ImageView>("e_vip_Grade");
    if (!grade) return;
    if (!row->icon.empty()) grade->setPicture(row->icon);
    node->setContentSize(grade->getContentSize());
}

Node* createLineNode(Node* parent)
{
    if (!parent) return nullptr;
    constexpr char kPicture[] = "pmrt_new/ui3/lord/lord_equip/lord_equip_bg2.png";
    const Size size = parent->getContentSize();
    const float length = size.h < 1 ? 290 : size.h;
    auto line = make<Node>();
    for (float y = 0; y < length;) {
        auto piece = make<Sprite>(kPicture);
        const float height = piece->getContentSize().h;
        piece->setPosition({size.w / 2, y + height / 2});
        line->addChild(piece);
        if (height < 1) break; // there is no such picture
        y += height;
    }
    parent->addChild(line);
    return line.get();
}

void setSoulSubScript(Widget* icon)
{
    constexpr float kWidth = 46;
    if (!icon) return;
    auto mark = make<Sprite>("pmrt_new/ui3/common/common_zs20.png");
    const Size size = mark->getContentSize(), whole = icon->getContentSize();
    const float scale = size.w > 0 ? kWidth / size.w : 1, height = size.h * scale;
    mark->setScale(scale);
    mark->setPosition({whole.w > kWidth ? kWidth / 2 : 0, whole.h > height ? whole.h - height / 2 : 0});
    icon->addChild(mark);
}

void setSoldierLevelImage(Sprite* sprite, int level)
{
    if (!sprite) return;
    const float width = sprite->getContentSize().w * sprite->getScaleX(); // the layout's, not the picture's
    sprite->setPicture(fillText(CImagePathConfig::singleton().getPath("soldier_level_icon"), {level}));
    if (const float whole = sprite->getContentSize().w; whole > 0) sprite->setScale(width / whole);
}

void setLordSpine(Node* node, int portrait, float scale)
{
    const auto* row = node ? CLordHeadConfig::singleton().getHeadInfo(portrait) : nullptr;
    if (!row) return;
    Node* place = node->getChildByName("Node_Spine");
    if (!place) place = node;
    const auto model = CSpineModel::createModel(row->DataFile, row->AtlasFile, scale);
    place->removeAllChildren();
    if (model) place->addChild(model);
}

void setBubbleUIStatus(Text* text, const std::string& textId, int count, bool onlyDot)
{
    Node* badge = text ? text->getParent() : nullptr;
    if (!badge) return;
    badge->setVisible(count > 0);
    if (count <= 0) return;
    text->setVisible(!onlyDot);
    Node* dot = badge->getChildByTag(kDotTag);
    if (dot) dot->setVisible(onlyDot);
    if (!onlyDot) {
        applyText(*text, *TextConfigManager::singleton().getConfig(textId), tr(textId, count));
        const float room = badge->getContentSize().w * 0.8f, width = text->getRenderedSize().w;
        text->setScale(room > 0 && width > room ? room / width : 1);
        return;
    }
    if (dot) return;
    auto made = make<Sprite>(CClientGlobalConfig::singleton().BubbleSigh.image);
    const Size size = badge->getContentSize();
    made->setPosition({size.w / 2, size.h / 2});
    if (const Size own = made->getContentSize(); size.w > 0 && own.w > 0) made->setScale(size.w / own.w);
    badge->addChild(made, 100, kDotTag);
}

void showBadge(Controls& ui, Name<Text> count, int number)
{
    setBubbleUIStatus(ui.find(count), "tid_chat_main_channel_num", number, false);
}

void showDot(Controls& ui, Name<Text> count, bool isDue)
{
    setBubbleUIStatus(ui.find(count), "", isDue, true);
}

// Where the lower left corner of the tip goes: beside a control with this anchor and size.
static Vec2 placeTip(TipSide side, Vec2 anchor, Size control, Size tip, float gap)
{
    const float left = anchor.x - tip.w / 2, middle = anchor.y - tip.h / 2;
    switch (side) {
    case TipSide::Below: return {left, middle - gap};
    case TipSide::Above: return {left, anchor.y + gap + control.h / 2};
    case TipSide::FarBelow: return {left, anchor.y - gap - tip.h - control.h / 2};
    case TipSide::Left: return {anchor.x - gap - tip.w - control.w / 2, middle};
    case TipSide::Right: return {anchor.x + gap + control.w / 2, middle};
    }
    return anchor;
}

static Ref<Node> makeWidgetTip(const std::string& content)
{
    auto text = make<Text>();
    applyText(
        *text, *TextConfigManager::singleton().getConfig("ui_common_tip_text"),
        tr("ui_common_tip_text", content));
    const Size inner = text->getRenderedSize(), size{inner.w + 10, inner.h + 5};
    Image white{.width = 1, .height = 1, .pixels = {255, 255, 255, 255}, .size = {1, 1}};
    auto ground = make<Sprite>(make<Texture>(std::move(white)));
    ground->setColor({0, 0, 0});
    ground->setOpacity(229);
    ground->setScale(size.w, size.h);
    auto tip = make<Node>();
    tip->setContentSize(size);
    for (const Ref<Node>& part : {Ref<Node>(ground), Ref<Node>(text)}) {
        part->setAnchorPoint({.5f, .5f});
        part->setPosition({size.w / 2, size.h / 2});
        tip->addChild(part);
    }
    return tip;
}

void addWidgetTipDlg(
    IUniqueDialog* screen, const char* control, const std::string& text, TipSide side, float gap)
{
    constexpr char kName[] = "addWidgetTipText";
    if (!screen) return;
    if (Node* before = screen->getChildByName(kName)) before->removeFromParent();
    const auto* widget = screen->ui.find<Widget>(control);
    if (!widget) return;
    const Size size = widget->getContentSize();
    const Vec2 anchor = widget->getAnchorPoint();
    const Vec2 at = screen->toNodeSpace(widget->toWorldSpace({anchor.x * size.w, anchor.y * size.h}));
    const auto tip = makeWidgetTip(text);
    tip->setName(kName);
    tip->setPosition(placeTip(side, at, size, tip->getContentSize(), gap));
    screen->addChild(tip, 999);

    auto anyTouch = make<TouchListener>();
    anyTouch->began = [shown = tip.get()](Touch&) { // the listener goes with the tip
        shown->removeFromParent();
        return false;
    };
    EventDispatcher::singleton().add(anyTouch, -9999);
    tip->setOnExitCallback([listener = anyTouch.get()] { EventDispatcher::singleton().remove(listener); });
}
