#include "Engine/Widgets/BitmapText.h"

void BitmapText::setFont(const std::string& file)
{
    TextStyle style = getTextStyle();
    style.font = file;
    Text::setTextStyle(style);
}

void BitmapText::setTextStyle(const TextStyle& style)
{
    TextStyle own = style;
    if (!own.font.ends_with(".fnt")) own.font = getTextStyle().font;
    Text::setTextStyle(own);
}

Ref<Node> BitmapText::createCloneInstance() const
{
    return make<BitmapText>();
}
