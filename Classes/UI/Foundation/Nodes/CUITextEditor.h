#pragma once
#include "Engine/Widgets/TextField.h"

// A text field whose limit counts bytes and never cuts a letter.
class CUITextEditor final : public TextField {
public:
    void setLengthLimit(int bytes) // negative: none
    {
        m_mostBytes = bytes;
        setMaxBytes(size_t(bytes));
    }
    int getLengthLimit() const { return m_mostBytes; }
    void setFocusEnabled(bool enabled) { setTouchEnabled(enabled); } // off: no tap opens the keyboard
    void enableMultiline(bool on) { setSingleLine(!on); }

protected:
    Ref<Node> createCloneInstance() const override { return cloneInstance(*this); }

private:
    int m_mostBytes = -1;
};
