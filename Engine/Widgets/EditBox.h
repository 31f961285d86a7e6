#pragma once
#include "Engine/Widgets/TextField.h"

class EditBox;

// Hears what happens in an edit box. It may change the text.
class EditBoxDelegate {
public:
    static constexpr int kReturnKey = 3; // how editing ended; 0: otherwise
    virtual ~EditBoxDelegate() = default;
    virtual void editBoxEditingDidBegin(EditBox& /*box*/) {}
    virtual void editBoxTextChanged(EditBox& /*box*/, const std::string& /*text*/) {}
    virtual void editBoxEditingDidEndWithAction(EditBox& /*box*/, int /*action*/) {}
    virtual void editBoxReturn(EditBox& /*box*/) {} // after the end, when Enter was pressed
};

// A text field that tells a delegate.
class EditBox final : public TextField {
public:
    const char* kind() const override { return "edit"; }
    // Neither owns the other; a delegate that goes first takes itself away.
    void setDelegate(EditBoxDelegate* delegate) { m_delegate = delegate; }

protected:
    void tell(Event event) override;
    void onEnterKey() override;
    Ref<Node> createCloneInstance() const override;

private:
    EditBoxDelegate* m_delegate = nullptr;
    bool m_isReturning = false;
};
