#pragma once
#include "Engine/Text/Label.h"

// Whatever shows one text: a label, a button's title, a text field, a rich text. Screens address them alike.
class TextHolder {
public:
    virtual ~TextHolder() = default;
    virtual void setText(const std::string& text) = 0;
    virtual std::string getText() const = 0;
    virtual void setTextStyle(const TextStyle& /*style*/) {}
    virtual TextStyle getTextStyle() const { return {}; }
    // What the layout gave it: mostly a text id. It stays when the text changes, and clones have it, too.
    const std::string& getLayoutText() const { return m_layoutText; }
    void setLayoutText(std::string text) { m_layoutText = std::move(text); }

private:
    std::string m_layoutText;
};
