#pragma once
#include <string_view>

// A node's child of that name, else the first one below its children; null when there is none.
template <class Node>
Node* findChildByName_recursion(Node* node, std::string_view name)
{
    if (!node) return nullptr;
    if (Node* child = node->getChildByName(name)) return child;
    for (const auto& child : node->getChildren())
        if (Node* found = findChildByName_recursion<Node>(&*child, name)) return found;
    return nullptr;
}
