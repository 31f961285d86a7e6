#pragma once
#include "Engine/Render/Sprite.h"
#include "Engine/Widgets/Widget.h"

// A picture that is shown as far as something has come. It is as large as the picture until it is given a size.
class LoadingBar : public Widget {
public:
    LoadingBar();
    explicit LoadingBar(const std::string& picture) : LoadingBar() { setPicture(picture); }
    const char* kind() const override { return "bar"; }
    bool setPicture(const std::string& name); // false: there is none
    const std::string& getPicture() const { return m_sprite->getPicture(); }
    void setPercent(float percent); // cut to 0...100
    float getPercent() const { return m_percent; }

    enum class Side { Left, Right };
    void setFillFrom(Side side);
    Side getFillFrom() const { return m_side; }
    enum class Mode { Clip, Scale }; // cuts the rest of the picture away, or squeezes the whole of it
    void setMode(Mode mode);
    Mode getMode() const { return m_mode; }

    Node* getInnerRenderer() override { return m_sprite.get(); }
    void setContentSize(Size size) override;
    void draw(Renderer& renderer, const Mat4& nodeToWorld) override;

protected:
    Ref<Node> createCloneInstance() const override;
    void copyProperties(const Node& model) override;

private:
    void fill();
    Ref<Sprite> m_sprite = make<Sprite>();
    std::array<Vertex, 4> m_whole; // the picture's corners
    float m_percent = 100;
    Side m_side = Side::Left;
    Mode m_mode = Mode::Clip;
    bool m_hasOwnSize = false;
};
