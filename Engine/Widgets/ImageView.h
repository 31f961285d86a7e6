#pragma once
#include "Engine/Widgets/PictureWidget.h"

// A picture among widgets: a file or a frame of a sheet.
class ImageView : public PictureWidget {
public:
    ImageView() = default;
    explicit ImageView(const std::string& picture) { setPicture(picture); }
    const char* kind() const override { return "image"; }
    bool setPicture(const std::string& name) { return showPicture(name); } // false: there is none
    const std::string& getPicture() const { return getSlices().getPicture(); }

protected:
    Ref<Node> createCloneInstance() const override;
};
