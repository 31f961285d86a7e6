#pragma once
#include "Engine/Render/Renderer.h"
#include "Engine/Render/Sheet.h"
#include "Engine/Scene/Node.h"

// A picture. One that is missing leaves the sprite empty.
class Sprite : public Node {
public:
    Sprite();
    explicit Sprite(const std::string& picture);
    explicit Sprite(Ref<Texture> texture);
    const char* kind() const override { return "sprite"; }

    bool setPicture(const std::string& name); // a file or a sheet's frame; false: there is none
    void setFrame(const Frame& frame);
    void setTexture(Ref<Texture> texture);  // the whole of it
    void setTextureAdd(Ref<Texture> alpha); // the alpha channel of a compressed texture
    void setTextureRect(const Rect& px);    // may be larger than a texture that repeats
    Texture* getTexture() const { return m_texture.get(); }
    Texture* getTextureAdd() const { return m_alphaTexture.get(); }
    const std::string& getPicture() const { return m_picture; }
    void setFlip(bool x, bool y);
    bool isFlippedX() const { return m_flipX; }
    bool isFlippedY() const { return m_flipY; }
    void setBlend(Blend blend);
    Blend getBlend() const { return m_blend; }
    // Lower left, lower right, upper left, upper right in node space. What is changed here is drawn until the next
    // change of the picture; the colour comes from the node.
    std::array<Vertex, 4>& getCorners();
    const std::array<Vertex, 4>& getCorners() const { return m_corners; }

    void draw(Renderer& renderer, const Mat4& nodeToWorld) override;

protected:
    Ref<Node> createCloneInstance() const override;
    void copyProperties(const Node& model) override;

private:
    void updateCorners();
    void chooseProgram();
    std::array<Vertex, 4> m_corners;
    Ref<Texture> m_texture, m_alphaTexture;
    Blend m_blend;
    bool m_rotated = false, m_flipX = false, m_flipY = false;
    Rect m_rect;
    Vec2 m_offset;
    std::string m_picture;
};
