/*
 * Passes the steps of editing on to a delegate, after the text field has handled them itself.
 */
#include "Engine/Widgets/EditBox.h"

void EditBox::tell(Event event)
{
    // The delegate may drop the last reference to the box.
    const Ref<EditBox> alive(this);
    TextField::tell(event);
    if (!m_delegate) return;
    if (event == Event::Attached)
        m_delegate->editBoxEditingDidBegin(*this);
    else if (event == Event::Detached)
        m_delegate->editBoxEditingDidEndWithAction(*this, m_isReturning ? EditBoxDelegate::kReturnKey : 0);
    else
        m_delegate->editBoxTextChanged(*this, getText());
}

void EditBox::onEnterKey()
{
    // Set only while the keyboard closes, so that a Detached told meanwhile reports kReturnKey
    // instead of 0.
    m_isReturning = true;
    closeKeyboard();
    m_isReturning = false;
    if (m_delegate) m_delegate->editBoxReturn(*this);
}

Ref<Node> EditBox::createCloneInstance() const
{
    return make<EditBox>();
}
