#pragma once
#include "Engine/Widgets/PictureWidget.h"

// A picture that is shown as far as something has come.
class LoadingBar : public PictureWidget {
public:
    LoadingBar() = default;
    explicit LoadingBar(const std::string& picture) { setPicture(picture); }
    const char* kind() const override { return "bar"; }
    bool setPicture(const std::string& name) { return showPicture(name); } // false: there is none
    const std::string& getPicture() const { return getSlices().getPicture(); }
    void setPercent(float percent); // cut to 0...100
    float getPercent() const { return m_percent; }

    enum class Side { Left, Right }; // in a mirrored bar they change places
    void setFillFrom(Side side);
    void setMirrored(bool mirrored) override;
    Side getFillFrom() const { return m_side; }
    enum class Mode { Clip, Scale }; // cuts the rest of the picture away, or squeezes the whole of it
    void setMode(Mode mode);
    Mode getMode() const { return m_mode; }

    void draw(Renderer& renderer, const Mat4& nodeToWorld) override;

protected:
    void fitPicture() override;
    Ref<Node> createCloneInstance() const override;
    void copyProperties(const Node& model) override;

private:
    float m_percent = 100;
    Side m_side = Side::Left;
    Mode m_mode = Mode::Clip;
};
