#pragma once
#include "Engine/Widgets/TextField.h"

// A text field whose limit counts bytes and never cuts a letter.
class CUITextEditor final : public TextField {
public:
    void setLengthLimit(int bytes) { m_mostBytes = bytes; } // negative: none
    int getLengthLimit() const { return m_mostBytes; }
    void setFocusEnabled(bool enabled) { setTouchEnabled(enabled); } // off: no tap opens the keyboard
    void enableMultiline(bool on) { setSingleLine(!on); }
    void setText(const std::string& text) override;

protected:
    void tell(Event event) override;
    Ref<Node> createCloneInstance() const override { return cloneInstance(*this); }

private:
    int m_mostBytes = -1;
    std::string m_before, m_now; // the text before the last change, and since
};
