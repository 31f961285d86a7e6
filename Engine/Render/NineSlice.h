#pragma once
#include "Engine/Render/Renderer.h"
#include "Engine/Render/Sheet.h"
#include "Engine/Scene/Node.h"

// A picture of any size: corners keep theirs, edges and middle stretch. With slicing off it is one stretched sprite.
class NineSlice : public Node {
public:
    NineSlice();
    const char* kind() const override { return "slices"; }
    // false: there is none. The node keeps its size, unless it had none
    bool setPicture(const std::string& name);
    const std::string& getPicture() const { return m_picture; }
    Size getPictureSize() const { return m_frame.size; }
    struct Insets {
        float left = 0, top = 0, right = 0, bottom = 0;
        bool operator==(const Insets&) const = default;
    };
    void setInsets(Insets insets); // of the picture, in pixels; all 0: a third each
    const Insets& getInsets() const { return m_insets; }
    void setSlicing(bool on);
    bool isSlicing() const { return m_slicing; }
    void setFlip(bool x, bool y);
    void setShown(float from, float to); // only this part of its width, in shares from the left
    void setBlend(Blend blend);
    void draw(Renderer& renderer, const Mat4& nodeToWorld) override;

protected:
    Ref<Node> createCloneInstance() const override;
    void copyProperties(const Node& model) override;

private:
    std::string m_picture;
    Frame m_frame;
    Insets m_insets;
    Blend m_blend;
    float m_shownFrom = 0, m_shownTo = 1;
    bool m_slicing = true, m_flipX = false, m_flipY = false;
};
