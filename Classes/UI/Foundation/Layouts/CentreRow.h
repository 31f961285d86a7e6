#pragma once
#include "UI/Foundation/Controls.h"

// What is seen of a row closes up in the middle of its parent.
inline void centreRow(Controls& ui, std::initializer_list<Name<>> row, float gap)
{
    std::vector<Node*> shown;
    float width = -gap;
    for (const Name<>& name : row)
        if (Node* node = ui.find(name); node && node->isVisible() && node->getParent()) {
            shown.push_back(node);
            width += node->getContentSize().w + gap;
        }
    if (shown.empty()) return;
    float x = (shown[0]->getParent()->getContentSize().w - width) / 2;
    for (Node* node : shown) {
        const float own = node->getContentSize().w;
        node->setPosition({x + own * node->getAnchorPoint().x, node->getPosition().y});
        x += own + gap;
    }
}
