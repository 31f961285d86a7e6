#include "UI/Foundation/Texts/TextStyles.h"

#include "Engine/Scene/Node.h"

#include <cmath>

static constexpr float kLeast = 0.001f; // below it a size of the style is not set

TextStyle withStyle(TextStyle style, const TextInfo& info)
{
    if (info.fontFile.ends_with(".fnt")) style.font = info.fontFile; // other fonts are the layouts' business
    if (info.fontSize > kLeast) style.size = int(info.fontSize);
    const float size = float(style.size);
    style.outline =
        info.outlineSize > kLeast ? std::max(1, int(std::lround(info.outlineSize * size))) : style.outline;
    if (info.outlineSize > kLeast) style.outlineColor = info.outlineColor;
    if (info.shadowOffsetX != 0 || info.shadowOffsetY != 0) {
        style.hasShadow = true;
        style.shadowColor = info.shadowColor;
        style.shadowOffset = {info.shadowOffsetX * size, info.shadowOffsetY * size};
    }
    if (info.hasColor) style.color = info.color;
    style.underline = info.underline;
    style.strikeThrough = info.strikethrough;
    return style;
}

namespace {
struct OwnStyle final : Object { // of a text that has been shown in another one since
    explicit OwnStyle(TextStyle s) : style(std::move(s)) {}
    const TextStyle style;
};
} // namespace

void applyText(TextHolder& holder, const TextInfo& info, const std::string& text)
{
    TextStyle style = holder.getTextStyle();
    auto* node = dynamic_cast<Node*>(&holder);
    const auto* own = node ? dynamic_cast<OwnStyle*>(node->getUserObject()) : nullptr;
    if (own) style = own->style; // what was red is so no longer
    const TextStyle shown = withStyle(style, info);
    if (node && !own && shown != style) node->setUserObject(make<OwnStyle>(style));
    const bool isShown = holder.getTextStyle() == shown && holder.getText() == text; // markup is read once
    if (node && info.scale > kLeast) node->setScale(info.scale);
    if (isShown) return;
    holder.setTextStyle(shown);
    holder.setText(text);
}

static void takeColor(TextHolder& text, const std::string& id)
{
    const TextStyle old = text.getTextStyle();
    text.setTextStyle(
        {.font = old.font, .size = old.size, .color = TextConfigManager::singleton().getConfig(id)->color});
}

void setTabBtnTextColor(TextHolder& caption, bool selected, bool alternate)
{
    takeColor(
        caption, std::string("ui_tab_btn_color_") + (selected ? "click" : "nor") + (alternate ? "_1" : ""));
}

void setTxtQuality(TextHolder& text, int quality)
{
    if (quality >= 0 && quality <= 5) takeColor(text, "txt_quality_" + std::to_string(quality));
}

void setTxtWhiteBackgroundQuality(TextHolder& text, int quality)
{
    if (quality >= 0 && quality <= 4) takeColor(text, "txt_quality_white_" + std::to_string(quality));
}
