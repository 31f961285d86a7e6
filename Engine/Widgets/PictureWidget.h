#pragma once
#include "Engine/Render/NineSlice.h"
#include "Engine/Scene/Part.h"
#include "Engine/Widgets/Widget.h"

// A frame that the art's index knows keeps its borders. False: it is none.
bool stretchAsFrame(NineSlice& slices, const std::string& picture);

// Base of widgets that show one picture: as large as the picture until they are given a size, then the picture is
// stretched to it.
class PictureWidget : public Widget {
public:
    PictureWidget();
    void setSlicing(bool on) { m_slices->setSlicing(on); } // off: the whole picture is stretched
    bool isSlicing() const { return m_slices->isSlicing(); }
    virtual void setInsets(NineSlice::Insets insets); // switches slicing on
    void setFlip(bool x, bool y) { m_slices->setFlip(x, y); }
    NineSlice& getSlices() const { return *m_slices; }
    Size getPictureSize() const { return m_slices->getPictureSize(); }

    Node* getInnerRenderer() override { return m_slices.get(); }
    void setContentSize(Size size) override;
    void draw(Renderer& renderer, const Mat4& nodeToWorld) override;

protected:
    // For widgets that look different while pressed or disabled. An empty name means the normal picture; a disabled
    // one without a picture of its own is darker.
    struct States {
        std::string normal, pressed, disabled;
    };
    void setStates(States states);
    const States& getStates() const { return m_states; }
    Color getStateColor() const; // for what else the widget shows
    void onPressChanged() override;
    bool showPicture(const std::string& name); // false: there is none
    virtual void fitPicture() { m_slices->setContentSize(getContentSize()); }
    void copyProperties(const Node& model) override;

private:
    States m_states;
    Part<NineSlice> m_slices{*this};
    bool m_hasOwnSize = false, m_isFrame = false;
};
