#pragma once
#include "Engine/Render/Sprite.h"
#include "Engine/Scene/Part.h"
#include "Engine/Widgets/Widget.h"

// A sprite that is uncovered like the face of a clock, from twelve o'clock on. A negative x scale mirrors it.
class RadialProgress : public Widget {
public:
    explicit RadialProgress(Ref<Sprite> sprite = make<Sprite>());
    explicit RadialProgress(const std::string& picture) : RadialProgress(make<Sprite>(picture)) {}
    void setSprite(Ref<Sprite> sprite);
    void setPercent(float percent); // cut to 0...100
    float getPercent() const { return m_percent; }
    void setMidpoint(Vec2 share); // of the picture's size, from the lower left
    enum class Turn { Clockwise, Counterclockwise };
    void setTurn(Turn turn);

    Node* getInnerRenderer() override { return m_sprite.get(); }
    void draw(Renderer& renderer, const Mat4& nodeToWorld) override;

protected:
    Ref<Node> createCloneInstance() const override;
    void copyProperties(const Node& model) override;

private:
    std::vector<Vec2> getOutline() const; // in shares of the picture, the midpoint first
    Part<Sprite> m_sprite{*this, {}};
    Vec2 m_midpoint{0.5f, 0.5f};
    float m_percent = 0;
    Turn m_turn = Turn::Clockwise;
};
