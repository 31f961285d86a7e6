#include "UI/Foundation/BBRichText.h"

#include "Engine/Widgets/Text.h"

void BBRichText::takePlaceOf(const Text& label)
{
    setName(label.getName());
    setAnchorPoint(label.getAnchorPoint());
    setContentSize(label.getContentSize());
    setPosition(label.getPosition());
    setTextStyle(label.getTextStyle());
    setLayoutText(label.getLayoutText());
    if (Node* parent = label.getParent()) parent->addChild(Ref<Node>(this), label.getLocalZOrder());
}
