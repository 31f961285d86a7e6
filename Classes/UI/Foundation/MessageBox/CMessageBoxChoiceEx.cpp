#include "UI/Foundation/MessageBox/CMessageBoxChoiceEx.h"

#include "UI/Foundation/MessageBox/CMessageBoxChoice.h"

// Three buttons in a row, and below them four more: which of them stand for so many answers.
static std::vector<int> buttonsFor(size_t answers)
{
    if (answers == 2) return {5, 6};
    if (answers == 3) return {0, 1, 2};
    if (answers == 4) return {3, 4, 5, 6};
    return {};
}

void CMessageBoxChoiceEx::bindController()
{
    for (int i = 0; i < kButtons; ++i)
        ui.click(numbered("m_pBtn_%d", i), [this, i] { onClick(i < 3 ? i : i - 3); });
}

void CMessageBoxChoiceEx::setParam(const ChoiceButonParam& param, std::function<void(int)> answered)
{
    m_answered = std::move(answered);
    m_closes = param.backKeyCloses;
    for (int i = 0; i < kButtons; ++i)
        ui.hide(numbered("m_pBtn_%d", i));
    for (size_t i = 0; const int button : buttonsFor(param.answers.size())) {
        ui.show(numbered("m_pBtn_%d", button));
        ui.text(numbered("m_pText_%d", button), param.answers[i++].get());
    }
    constexpr float kSecondRow = 70;
    m_message.show(param.text, param.richText, param.answers.size() == 4 ? kSecondRow : 0);
    setMustBeAnswered(*this, !param.backKeyCloses);
}

void CMessageBoxChoiceEx::onClick(int event)
{
    if (!isOpen()) return;
    if (const auto answered = m_answered) answered(event);
    if (m_closes) closeUI();
}

void CMessageBoxChoiceEx::onClose()
{
    if (const auto answered = std::exchange(m_answered, nullptr)) answered(kChoiceClosed);
}
