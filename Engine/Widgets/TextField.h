#pragma once
#include "Engine/App/View.h"
#include "Engine/Text/TextBlock.h"
#include "Engine/Widgets/TextHolder.h"
#include "Engine/Widgets/Widget.h"

// Takes text from the keyboard. A tap opens it and places the caret, which stays in sight; a tap elsewhere, Enter, or
// leaving the scene closes it. In a box with room for two lines long ones wrap, and Enter begins a new one. Text that is
// set by code raises no event, and has the caret behind it.
class TextField : public Widget, public TextHolder {
public:
    TextField();
    ~TextField() override;
    const char* kind() const override { return "field"; }
    void setText(const std::string& text) override;
    std::string getText() const override { return m_block.getText(); }
    void setTextStyle(const TextStyle& style) override;
    TextStyle getTextStyle() const override { return m_block.getStyle(); }
    void setPlaceholder(const std::string& text); // shown while there is no text
    void setPlaceholderColor(Color color);
    void setPlaceholderSize(int size); // 0: as large as the text
    void setAlign(Align align, VerticalAlign vertical = VerticalAlign::Centre);
    Align getAlign() const { return m_align; }
    // What can be typed. More is refused, wherever the caret stands; what is there stays.
    void setMaxLength(int letters) { m_maxLength = letters; } // 0: any
    int getMaxLength() const { return m_maxLength; }
    void setMaxBytes(size_t most) { m_maxBytes = most; }         // of UTF-8
    void setSingleLine(bool always) { m_alwaysSingle = always; } // Enter closes it, however high the box

    enum class Event { Attached, Detached, Inserted, Deleted }; // of the keyboard, and of typed text
    // The function may change the text.
    using EventFunction = std::function<void(TextField& sender, Event event)>;
    void setEventFunction(EventFunction function) { m_onEvent = std::move(function); }

    void openKeyboard(); // in the running scene only
    void closeKeyboard() { View::singleton().closeKeyboard(&m_input); }
    bool hasKeyboard() const { return View::singleton().getTextInput() == &m_input; }

    void click() override;
    void setContentSize(Size size) override;
    void onExit() override;
    void draw(Renderer& renderer, const Mat4& nodeToWorld) override;

protected:
    void onTouchMoved(Touch& touch) override;
    void onReleased(Touch& touch) override;
    virtual void tell(Event event);
    virtual void onEnterKey() { closeKeyboard(); }
    Ref<Node> createCloneInstance() const override;
    void copyProperties(const Node& model) override;

private:
    void type(const std::string& utf8);
    void replace(size_t first, size_t end, const std::u32string& with, Event event);
    void deleteBackward();
    void press(View::EditKey key);
    void keyboardClosed();
    void refresh();
    void setCaret(TextBlock::Caret caret);
    void setCaretAt(Vec2 world);
    bool takesLineFeeds() const { return !m_alwaysSingle && m_block.getWrapWidth() > 0; }
    TextBlock m_block, m_placeholder;
    Color m_placeholderColor{160, 160, 160};
    int m_placeholderSize = 0, m_maxLength = 0;
    Align m_align = Align::Left;
    VerticalAlign m_vertical = VerticalAlign::Centre;
    bool m_alwaysSingle = false, m_showsCaret = false;
    View::TextInput m_input;
    Ref<TouchListener> m_elsewhere; // while the keyboard is open
    EventFunction m_onEvent;
    TextBlock::Caret m_caret;
    size_t m_maxBytes = size_t(-1);
};
