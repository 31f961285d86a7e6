#pragma once
#include "Engine/Scene/Node.h"

// One of two buttons side by side comes or goes; without it the other stands in the middle.
inline void showBeside(Node* button, Node* other, bool isShown)
{
    if (!button || !other || button->isVisible() == isShown) return;
    button->setVisible(isShown);
    const Vec2 place = button->getPosition(), apart = other->getPosition() - place;
    other->setPosition(place + apart * (isShown ? 2.f : 0.5f));
}
