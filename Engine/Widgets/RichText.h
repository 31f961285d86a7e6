#pragma once
#include "Engine/Render/Sprite.h"
#include "Engine/Text/TextBlock.h"
#include "Engine/Widgets/TextHolder.h"
#include "Engine/Widgets/Widget.h"

// A run of letters of one look, or a picture.
struct RichElement {
    int tag = 0;
    std::string text;
    TextStyle style;     // the colour's alpha is the opacity, of pictures, too
    std::string picture; // a file; then there is no text
    bool endsLine = false;
    std::function<void()> click;
};

// A text of many looks, laid into lines. Changes are laid out before the next drawing, or at once by `layOut`: only
// then are sizes right. By default it is as large as its content, and lines break only where an element ends them.
class RichText : public Widget, public TextHolder {
public:
    RichText();
    const char* kind() const override { return "rich"; }
    void add(RichElement element);
    void clear();
    const std::vector<RichElement>& getElements() const { return m_elements; }
    void setText(const std::string& text) override; // a single element in the text style
    std::string getText() const override { return m_text; }
    void setTextStyle(const TextStyle& style) override { m_style = style; } // of texts set later
    TextStyle getTextStyle() const override { return m_style; }

    // Off: lines wrap at the width that was set, and the height follows.
    void setAdaptToContent(bool on);
    // 0 left, 1 centre, 2 right; 3 and 4: left and right, small letters in the middle of large ones; 16 to 19: left,
    // left, right and centre at the upper edge of the size that was set.
    void setAlignment(int code);
    void setRightToLeft(bool on); // of texts that hold such letters
    bool isRightToLeft() const { return m_rightToLeft; }
    void setExtraLayout(bool) {} // screens set it; every text is laid out alike

    void markForLayout();
    void layOut() override;
    Size getRenderedSize(); // of the content, laid out

    void setContentSize(Size size) override;
    // without a function of its own: only where an element can be clicked
    bool hitTest(Vec2 world) const override;
    void draw(Renderer& renderer, const Mat4& nodeToWorld) override;

protected:
    void onReleased(Touch& touch) override;
    Ref<Node> createCloneInstance() const override;
    void copyProperties(const Node& model) override;

private:
    const RichElement* findClickable(Vec2 world) const;
    std::string m_text;
    TextStyle m_style;
    std::vector<RichElement> m_elements;
    std::vector<Ref<Sprite>> m_pictures; // of the elements that have one
    TextBlock m_block;
    Size m_given; // what was set
    int m_alignment = 0;
    bool m_adapts = true, m_rightToLeft = false, m_isLaidOut = true;
};
