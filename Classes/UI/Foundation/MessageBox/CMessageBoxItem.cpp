#include "UI/Foundation/MessageBox/CMessageBoxItem.h"

#include "Engine/Widgets/Slider.h"
#include "UI/Foundation/Inputs/HeldClicks.h"
#include "UI/Foundation/Inputs/TextInputs.h"

#include <algorithm>

static constexpr Name<Slider> kSlider{"Slider_1"};
static constexpr Name<TextField> kField{"TextField_2"};

void CMessageBoxItem::show(const ItemParam& param, ItemBoxFunction answered)
{
    closeDirectly();
    m_param = param;
    m_answered = std::move(answered);
    if (showUI()) closeWhenOver(ui, m_param.stands, [this] { closeDirectly(); });
}

void CMessageBoxItem::bindController()
{
    ui.click("m_pButtonUse", [this] { onClick(); });
    const auto step = [this](int way) {
        return [this, way](float percent) {
            choose(m_count + way * std::max(1, int(percent * m_param.maximum / 100)));
        };
    };
    AddRepeatClickEventTo(ui.find(Name<Button>("m_pBtnAdd")), step(1));
    AddRepeatClickEventTo(ui.find(Name<Button>("m_pBtnReduck")), step(-1));
    if (Slider* slider = ui.find(kSlider)) {
        slider->setMaximum(std::max(0, m_param.maximum));
        slider->setSlideFunction([this](Slider& sender) { choose(sender.getValue()); });
    }
    if (TextField* field = ui.input(kField))
        typeNumber(*field, [this](int64_t number) { choose(int(std::min<int64_t>(number, INT32_MAX))); });
}

void CMessageBoxItem::initControls()
{
    if (m_param.buttonText) ui.text("m_pButtonUse", m_param.buttonText.get());
    m_message.show(m_param.text, false);
    ui.text("m_pTextNum", "item_ui_maxnum", m_param.maximum);
    choose(m_param.start);
}

void CMessageBoxItem::choose(int count)
{
    m_count = std::clamp(count, 0, std::max(0, m_param.maximum));
    if (Slider* slider = ui.find(kSlider)) slider->setValue(m_count);
    ui.text(kField, "item_ui_num", m_count);
}

void CMessageBoxItem::onClick()
{
    if (isOver(m_param.stands)) return closeDirectly();
    const auto answered = std::exchange(m_answered, nullptr);
    const int count = m_count;
    closeUI();
    if (answered) answered(kBoxConfirmed, count);
}

void CMessageBoxItem::onClose()
{
    if (const auto answered = std::exchange(m_answered, nullptr)) answered(kBoxClosed, m_count);
}
