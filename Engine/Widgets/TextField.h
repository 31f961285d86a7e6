#pragma once
#include "Engine/App/View.h"
#include "Engine/Text/TextBlock.h"
#include "Engine/Widgets/TextHolder.h"
#include "Engine/Widgets/Widget.h"

// Takes text from the keyboard. A tap opens it; a tap elsewhere, Enter, or leaving the scene closes it. In a box with
// room for two lines Enter begins a new one. Text that is set by code raises no event.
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
    void setMaxLength(int letters) { m_maxLength = letters; } // that can be typed; 0: any
    int getMaxLength() const { return m_maxLength; }
    void setSingleLine(bool always); // however high the box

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
    virtual void tell(Event event);
    virtual void onEnterKey() { closeKeyboard(); }
    Ref<Node> createCloneInstance() const override;
    void copyProperties(const Node& model) override;

private:
    void type(const std::string& utf8);
    void deleteLetter();
    void keyboardClosed();
    void refresh();
    bool isSingleLine() const { return m_block.getWrapWidth() == 0; }
    TextBlock m_block, m_placeholder;
    Color m_placeholderColor{160, 160, 160};
    int m_placeholderSize = 0, m_maxLength = 0;
    Align m_align = Align::Left;
    VerticalAlign m_vertical = VerticalAlign::Centre;
    bool m_alwaysSingle = false, m_showsCaret = false;
    View::TextInput m_input;
    Ref<TouchListener> m_elsewhere; // while the keyboard is open
    EventFunction m_onEvent;
};
