/*
 * A row with an on/off button that keeps its own state. A tap flips the state, redraws the button
 * and then tells the owner through the callback given to show.
 */
#include "UI/Setting/SwitchCell.h"

#include "UI/Foundation/CBaseUIHelper.h"

static constexpr Name<Button> kSwitch{"m_pSwitchBtn"};

void SwitchCell::bindController()
{
    if (Button* button = ui.find(kSwitch)) button->setZoomScale(0); // one that is on looks pressed
    ui.click(kSwitch, [this] {
        m_on = !m_on;
        showState();
        if (m_switched) m_switched(m_on);
    });
}

void SwitchCell::show(const std::string& textId, bool on, Switched switched)
{
    // Setting the state here doesn't call the callback; that is left to taps.
    m_on = on;
    m_switched = std::move(switched);
    ui.text("m_pTextPush", own, textId.empty() ? "" : tr(textId));
    showState();
}

void SwitchCell::showState()
{
    if (Button* button = ui.find(kSwitch)) button->setHighlighted(m_on);
}

void SwitchCell::setClickEnable(bool enabled)
{
    Button* button = ui.find(kSwitch);
    if (!button) return;
    button->setEnabled(enabled);
    SetButtonGrayWithoutBright(button, !enabled); // whether it is on can still be seen
    // The calls above change the button's look, so the highlight is set again last.
    showState();
}
