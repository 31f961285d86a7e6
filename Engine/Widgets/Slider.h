#pragma once
#include "Engine/Render/Sprite.h"
#include "Engine/Widgets/LoadingBar.h"

// Chooses a whole number by a thumb on a track.
class Slider : public PictureWidget {
public:
    Slider();
    const char* kind() const override { return "slider"; }
    void setPictures(const std::string& track, const std::string& bar, const std::string& thumb);
    const std::string& getPicture() const { return getStates().normal; }

    void setInsets(NineSlice::Insets insets) override; // of track and bar

    void setMirrored(bool mirrored) override;
    void setMaximum(int maximum); // 100 at first; a larger value is cut to it
    int getMaximum() const { return m_maximum; }
    void setValue(int value); // raises no event
    int getValue() const { return m_value; }
    Vec2 getThumbPosition() const; // its middle, in the slider's space

    using SlideFunction = std::function<void(Slider& sender)>;
    void setSlideFunction(SlideFunction function) { m_onSlide = std::move(function); } // by the player only

    bool hitTest(Vec2 world) const override; // the thumb may be larger than the track
    void draw(Renderer& renderer, const Mat4& nodeToWorld) override;

protected:
    bool onTouchBegan(Touch& touch) override;
    void onTouchMoved(Touch& touch) override;
    void onSizeChanged() override;
    Ref<Node> createCloneInstance() const override;
    void copyProperties(const Node& model) override;

private:
    void slideTo(Vec2 world);
    float getThumbScale() const;
    float getShare() const { return m_maximum > 0 ? float(m_value) / float(m_maximum) : 0; }
    Part<LoadingBar> m_bar{*this};
    Part<Sprite> m_thumb{*this};
    SlideFunction m_onSlide;
    int m_maximum = 100, m_value = 0;
};
