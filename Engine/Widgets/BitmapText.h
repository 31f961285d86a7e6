#pragma once
#include "Engine/Widgets/Text.h"

// A text in letters drawn by an artist. Styles colour it, but only another ".fnt" changes its letters.
class BitmapText final : public Text {
public:
    const char* kind() const override { return "bmtext"; }
    void setFont(const std::string& file);
    void setTextStyle(const TextStyle& style) override;

protected:
    Ref<Node> createCloneInstance() const override;
};
