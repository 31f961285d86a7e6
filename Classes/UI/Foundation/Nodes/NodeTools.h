#pragma once
#include "Engine/Scene/Node.h"

#include <map>
#include <optional>
#include <string>
#include <variant>

class Touch;

// Keeps a size of its own: scales are told and set as multiples of it.
class CUINode final : public Node {
public:
    void initScale(float factor); // this is 1 from now on
    using Node::setScale;
    void setScale(float x, float y) override { Node::setScale(x * m_factor, y * m_factor); }
    float getScale() const { return getScaleX() / m_factor; }

private:
    float m_factor = 1;
};

// Named values; the first one of a name stays.
class CUIParameterContainer {
public:
    using Value = std::variant<int, float, std::string>;
    void setNodeParameter(const std::string& name, Value value)
    {
        m_values.try_emplace(name, std::move(value));
    }
    const Value* getNodeParameter(const std::string& name) const; // null: there is none

private:
    std::map<std::string, Value> m_values;
};

namespace AnimUtil { // the actions of a node and of all below it
void pauseAnim(Node* node);
void resumeAnim(Node* node);
} // namespace AnimUtil

bool IsTouchInside(const Touch& touch, const Node& node); // its bounding box
