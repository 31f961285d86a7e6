#pragma once
#include "Engine/Widgets/PictureWidget.h"
#include "Engine/Widgets/TextHolder.h"

// Something to tap, with a title. With the press action on it grows by the zoom scale while it is pressed.
class Button : public PictureWidget, public TextHolder {
public:
    Button();
    const char* kind() const override { return "button"; }

    void setPictures(
        const std::string& normal, const std::string& pressed = {}, const std::string& disabled = {})
    {
        setStates({normal, pressed, disabled});
    }
    const std::string& getPicture() const { return getStates().normal; }

    void setText(const std::string& text) override;
    std::string getText() const override { return m_title->getText(); }
    void setTextStyle(const TextStyle& style) override { m_title->setStyle(style); }
    TextStyle getTextStyle() const override { return m_title->getStyle(); }
    Label& getTitle() const { return *m_title; }

    void setPressAction(bool on) { m_pressAction = on; }
    void setZoomScale(float share) { m_zoomScale = share; } // 0.2: a fifth larger
    float getZoomScale() const { return m_zoomScale; }

    void onExit() override;
    void draw(Renderer& renderer, const Mat4& nodeToWorld) override;

protected:
    void onPressChanged() override;
    void onSizeChanged() override;
    Ref<Node> createCloneInstance() const override;
    void copyProperties(const Node& model) override;

private:
    void zoom(float grown);
    Part<Label> m_title{*this};
    float m_zoomScale = 0, m_grown = 0; // m_grown: by what it is larger now
    bool m_pressAction = false;
};
